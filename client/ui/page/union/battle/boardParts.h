// What stands still on the battle board. A union's place on it is its position, from 1 to 4.
#pragma once

#include "client/server/data/TacticalSituation.h"
#include "client/ui/shell/UIContainerBase.h"

#include <array>

// The board itself, with a heading and a picture of the field. Its layers are listed from the lowest up.
class TacticalSituationBasePanel final : public SpriteWrapper {
public:
    static constexpr double WIDTH = 460, HEIGHT = 430;
    static constexpr stage::Point PICTURE{24, 54};
    TacticalSituationBasePanel(const std::string& title, stage::TexturePtr picture);

    void setTitle(const std::string& text) { _title->setText(text); }

    [[nodiscard]] SpriteWrapper& baseLayer() const { return *_layers.front(); }
    [[nodiscard]] SpriteWrapper& unionLayer(int position) const; // those in front lie over those behind
    [[nodiscard]] SpriteWrapper& effectLayer() const { return *_layers[5]; }
    [[nodiscard]] SpriteWrapper& uiLayer() const { return *_layers.back(); }

private:
    std::array<std::shared_ptr<SpriteWrapper>, 7> _layers;
    std::shared_ptr<TextFieldWrapper> _title;
};

// One union's card, at the place of its position. Its name is "union-card-" and the position.
class UnionInfomationPanel final : public SpriteWrapper {
public:
    explicit UnionInfomationPanel(const TacticalSituation::Union& shown);

    void setParams(const std::string& name, int ranking, int point);
    void setPoint(int point);
    [[nodiscard]] const std::string& unionName() const { return _nameText->text(); }
    [[nodiscard]] const std::string& pointText() const { return _pointText->text(); }

    const int unionId, position;

private:
    std::shared_ptr<TextFieldWrapper> _nameText, _pointText;
    std::shared_ptr<ImageWrapper> _rankingImage;
};

// In place of the board, when there is no battle for the player; the heading says why. It fades in when it has loaded.
class NoMatchingPanel final : public UIContainerBase {
public:
    explicit NoMatchingPanel(std::string title) : _title(std::move(title)) {}

private:
    void loadAssets() override;
    void createContents() override;

    std::string _title;
};
