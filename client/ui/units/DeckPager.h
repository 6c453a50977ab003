// The player's decks side by side, one at a time, with arrows and dots. It opens on the primary deck, and the deck on
// which it comes to rest becomes the primary one.
//
//     _pager = DeckPager::enter(*this, [](const TUserDeckModelData& deck, int index) { return stage::make<…>(…); });
#pragma once

#include "client/database/data/player.h"
#include "client/ui/widgets/HorizontalSlideView.h"

class UIContainerBase;

struct DeckPagerOptions {
    double arrowsY = 320, dotsY = 500; // of their centres
    bool arrowsActOnPress = false;     // else on a tap
    bool opensOnFirstPrimary = false;  // else on the last, should there be several
};

class DeckPager final : public HorizontalSlideView {
public:
    // A page is as large as the screen, and its origin the screen's. Icons on it hear long touches if it is touchable.
    using MakePage = std::function<std::shared_ptr<SpriteWrapper>(const TUserDeckModelData& deck, int index)>;
    // Adds pages, arrows and dots to the view, with their show animations.
    static std::shared_ptr<DeckPager> enter(UIContainerBase& view, const MakePage& makePage,
                                            const DeckPagerOptions& options = {});
    DeckPager(std::vector<TUserDeckModelData> decks, Pages pages);

    [[nodiscard]] const std::vector<TUserDeckModelData>& decks() const { return _decks; } // by their id
    [[nodiscard]] const TUserDeckModelData* currentDeck() const; // on which it rests, or will; none without decks

    // Makes this deck the primary one now. A slide that is under way does not change that when it ends.
    void choose(int index);

private:
    void touchHandler(stage::TouchEvent& event) override;
    void addArrow(UIContainerBase& view, bool pointsLeft, const DeckPagerOptions& options);
    void showPlace();
    void settled();

    const std::vector<TUserDeckModelData> _decks;
    std::shared_ptr<stage::DisplayObject> _leftArrow, _rightArrow;
    std::shared_ptr<PageControllBar> _dots;
    bool _isChosen = false; // until the player moves the pages again
};
