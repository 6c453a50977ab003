// Everything that is new in the game, on a board over the home page.
#pragma once

#include "client/ui/shell/UIContainerBase.h"

class VerticalScrollView;
struct MNewsModelData;

class NewsView final : public UIContainerBase {
public:
    explicit NewsView(std::function<void()> closed) : _closed(std::move(closed)) {}

    [[nodiscard]] static bool hasArticles(); // for now
    void dispose() override;

protected:
    void createContents() override;
    void creationCompleteHandler() override;

private:
    struct Article {
        std::string picture; // its name, empty without one
        std::shared_ptr<SpriteWrapper> content;
    };
    void addArticle(const MNewsModelData& news);
    void loadPictures();
    void layOut();
    void close();

    std::function<void()> _closed;
    std::shared_ptr<VerticalScrollView> _scrollView;
    std::vector<Article> _articles;
};
