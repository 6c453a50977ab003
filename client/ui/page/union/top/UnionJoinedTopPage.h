// The home of a union's members: the day's battle on the left, on the right the message board and the menu of the
// player's role. The first visit plays the end of the union's tutorial.
#pragma once

#include "client/ui/core/viewBases.h"

class UnionBBS;
class UnionTutorial;

class UnionJoinedTopPage final : public PageBase {
public:
    static constexpr std::string_view NAME = "UnionJoinedTopPage";

    void dispose() override;

protected:
    void loadAssets() override;
    void createContents() override;
    void touchTitleBarHandler() override;

private:
    void addLeftArea();
    void addButtons();
    void openBoard();
    void playTutorial();

    std::shared_ptr<SpriteWrapper> _leftArea;
    std::weak_ptr<UnionBBS> _unionBBS; // while it is open; it goes with the page
    std::shared_ptr<UnionTutorial> _tutorial;
};
