/*
 * Loads the player's decks, has a page made for each and lets the player slide between them. Decks
 * and pages share their index, which is also that of the dots. Arrows and touches start a slide;
 * when it completes, the deck shown is stored as primary, unless one was chosen explicitly since
 * the last move. The arrows and dots belong to the surrounding view and do not slide along.
 */
#include "client/ui/units/DeckPager.h"

#include "client/database/model/player.h"
#include "client/ui/shell/UIContainerBase.h"
#include "client/ui/widgets/commonButtons.h"

namespace {

constexpr double ARROW_MARGIN = 36; // from the edge of the screen to its centre

} // namespace

std::shared_ptr<DeckPager> DeckPager::enter(UIContainerBase& view, const MakePage& makePage,
                                            const DeckPagerOptions& options) {
    std::vector<TUserDeckModelData> decks = TUserDeckModel::find({}, "user_deck_id");
    Pages pages;
    int primary = -1;
    for (const TUserDeckModelData& deck : decks) {
        const int index = static_cast<int>(pages.size());
        pages.push_back(makePage(deck, index));
        // With the flag on decks 1 and 3, the default ends with 3, as later ones overwrite;
        // opensOnFirstPrimary keeps 1.
        if (deck.primary_flg == 1 && (primary < 0 || !options.opensOnFirstPrimary)) primary = index;
    }
    // The decks are moved only here, after makePage has read them all.
    auto pager = view.addAnimated(stage::make<DeckPager>(std::move(decks), std::move(pages)));
    pager->setPage(primary);
    pager->addArrow(view, true, options);
    pager->addArrow(view, false, options);
    // Clamped so that an empty list does not pass a negative number; the dots are then hidden as
    // well.
    pager->_dots = stage::make<PageControllBar>(std::max(0, pager->maxPage()));
    pager->_dots->setPosition(ViewPort::instance().centerPoint().x, options.dotsY);
    pager->_dots->setVisible(!pager->_decks.empty());
    view.addAnimated(pager->_dots);
    // Comes last because it uses the dots and both arrows without a check.
    pager->showPlace();
    return pager;
}

DeckPager::DeckPager(std::vector<TUserDeckModelData> decks, Pages pages)
    : HorizontalSlideView(static_cast<int>(ViewPort::instance().width()),
                          static_cast<int>(ViewPort::instance().height()), std::move(pages)),
      _decks(std::move(decks)) {
    on<SlideComplete>([this] { settled(); });
}

void DeckPager::addArrow(UIContainerBase& view, bool pointsLeft, const DeckPagerOptions& options) {
    const auto arrow = stage::make<CommonArrowButton>();
    arrow->setName(pointsLeft ? "previous-deck" : "next-deck");
    // One picture serves both directions; a scale of -1 mirrors it for the right.
    arrow->setScaleX(pointsLeft ? 1 : -1);
    arrow->setPosition(pointsLeft ? ARROW_MARGIN : ViewPort::instance().width() - ARROW_MARGIN, options.arrowsY);
    const auto turn = [this, pointsLeft] {
        // Moving on by arrow ends an explicit choice, so the deck reached becomes primary again.
        // Arrows and dots are updated at once, without waiting for the end of the slide.
        _isChosen = false;
        pointsLeft ? slideLeft() : slideRight();
        showPlace();
    };
    if (options.arrowsActOnPress) {
        onPress(*arrow, turn);
    } else {
        arrow->on<stage::Triggered>(turn);
    }
    (pointsLeft ? _leftArrow : _rightArrow) =
        view.addAnimated(arrow, pointsLeft ? UIAnimationData::ANIMATION_TYPE_SLIDE_IN_LEFT
                                           : UIAnimationData::ANIMATION_TYPE_SLIDE_IN_RIGHT);
}

const TUserDeckModelData* DeckPager::currentDeck() const {
    return _decks.empty() ? nullptr : &_decks[static_cast<std::size_t>(currentPage())];
}

void DeckPager::choose(int index) {
    // An index outside the decks throws here, before the flag is set.
    TUserDeckModel::setPrimaryFlagById(_decks.at(static_cast<std::size_t>(index)).user_deck_id);
    _isChosen = true;
}

void DeckPager::touchHandler(stage::TouchEvent& event) {
    // A new touch ends the explicit choice, before the base can start a slide from it.
    if (event.touch.phase == stage::Phase::Began) _isChosen = false;
    HorizontalSlideView::touchHandler(event);
}

void DeckPager::showPlace() {
    _dots->setCurrentPageIndex(currentPage());
    _leftArrow->setVisible(currentPage() > 0);
    _rightArrow->setVisible(currentPage() < maxPage());
}

void DeckPager::settled() {
    showPlace();
    // If the player slides towards deck 3 and deck 1 is chosen on the way, the slide still ends on
    // 3, but 1 stays primary.
    if (!_isChosen) TUserDeckModel::setPrimaryFlagById(currentDeck()->user_deck_id);
}
