// What the results of quests and of union attacks are put together from.
#pragma once

#include "client/database/data/player.h"
#include "client/ui/shell/UIContainerBase.h"

#include <optional>

class SkeletalAnimation;

constexpr double RESULT_BOARD_WIDTH = 864, RESULT_BOARD_HEIGHT = 472;
constexpr double RESULT_ITEM_SIZE = 80, RESULT_ITEM_PITCH = 88;

// One board of the results. Its pivot is its centre, and the board is all of it that takes touches.
class ResultWindowBase : public UIContainerBase {
public:
    void dispose() override;

protected:
    ResultWindowBase(double boardWidth, double boardHeight, std::string soundFile);

    void loadAssets() override;
    void creationCompleteHandler() override; // also fades the board in
    void whenBuilt(Callback call);           // at once, or when the sound has loaded
    void playWindowSound();

    const std::shared_ptr<SpriteWrapper> _board;

private:
    const std::string _soundFile;
    std::string _soundName;
    Callback _waiting;
    bool _isBuilt = false;
};

[[nodiscard]] std::shared_ptr<SpriteWrapper> resultTitle(const std::string& text); // at the top of the screen
// Over a divider, across the middle of a board.
[[nodiscard]] std::shared_ptr<SpriteWrapper> resultHeading(const std::string& text, double y);
[[nodiscard]] std::shared_ptr<SpriteWrapper> resultValue(const std::string& text, stage::HAlign align); // 200 × 40
[[nodiscard]] std::shared_ptr<SkeletalAnimation> soulOf(int mstUnitId); // round its origin, and moving

[[nodiscard]] std::optional<TUserUnitModelData> leaderOfPrimaryDeck();
