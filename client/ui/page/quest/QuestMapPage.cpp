/*
 * Shows the areas of the chosen difficulty on a map that the player turns with arrows. The symbols
 * lie in one group per page outside the slide view, so a turn hides them, slides the picture and
 * shows the group of the new page when the slide is complete. Filling the groups also finds the
 * last unlocked page, which limits the arrows and dots, so it has to come before these are
 * updated. The difficulty is kept in the player state rather than in the page, so a page built
 * later finds it again.
 */
#include "client/ui/page/quest/QuestMapPage.h"

#include "client/base/playerState.h"
#include "client/language/getString.h"
#include "client/ui/page/quest/questControls.h"
#include "client/ui/page/quest/questListDialogs.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/widgets/HorizontalSlideView.h"
#include "client/ui/widgets/VantorCommonAssetManager.h"
#include "client/ui/widgets/commonButtons.h"

namespace {

const OpensByName<QuestMapPage> byName;

struct Place {
    std::size_t page;
    double x, y; // on the design stage
};
// The index here is the index in the list of areas: 0 to 3 lie on page 0, 4 to 6 on page 1 and 7
// to 12 on page 2. Entries of one page must stay together, because showAreas finds a page's first
// area by comparing an entry with the one before it.
constexpr Place PLACES[] = {{0, 556, 424}, {0, 124, 336}, {0, 708, 296}, {0, 404, 192}, {1, 728, 416},
                            {1, 228, 368}, {1, 536, 232}, {2, 728, 424}, {2, 452, 400}, {2, 164, 368},
                            {2, 156, 220}, {2, 444, 244}, {2, 724, 192}};
constexpr int MAP_WIDTH = 1136, MAP_HEIGHT = 640;
constexpr double ARROW_MARGIN = 36, CONTROLS_Y = 84;

struct Remembered { // for the run
    bool isHard = false;
};

// Pages count from 0 and pictures from 1, so page 2 is bgQuest_003. The name serves both the file
// to load and the texture to fetch.
std::string mapPicture(int page) {
    return "bgQuest_00" + std::to_string(page + 1);
}

} // namespace

void QuestMapPage::loadAssets() {
    for (int page = 0; page < PAGE_COUNT; ++page)
        _assetManager->enqueue("ui/page/questPage/" + mapPicture(page) + ".png");
    enqueueLasting("sound/se/commonSE_3.mp3");
    QuestPageBase::loadAssets();
}

void QuestMapPage::createContents() {
    addMap();
    _dots = put(stage::make<PageControllBar>(0), {200, 532});
    _leftArrow = addArrow(true);
    _rightArrow = addArrow(false);
    _difficultyPanel = put(stage::make<DifficultySelectPanel>(), {368, CONTROLS_Y});
    _difficultyPanel->on<stage::Triggered>([this] { changeDifficulty(); });
    put(stage::make<EventQuestButton>(), {720, CONTROLS_Y})->on<stage::Triggered>([] {
        PageController::openAlone("EventQuestMainPage");
    });
    setTitleBar(getString("クエスト"));

    // The groups, dots and panel must exist before this call, since it writes to all of them. The
    // page then opens on the furthest unlocked map, and the last two calls read the page set here.
    showAreas();
    _map->setPage(_lastPage);
    showPlace();
    showSymbols(true);
    QuestPageBase::createContents();
}

void QuestMapPage::addMap() {
    const double left = ViewPort::instance().stageViewPort().x;
    HorizontalSlideView::Pages pages;
    for (int page = 0; page < PAGE_COUNT; ++page) {
        pages.push_back(stage::make<SpriteWrapper>());
        pages.back()->addChild(stage::make<ImageWrapper>(_assetManager->getTexture(mapPicture(page))));
    }
    _map = addChild(stage::make<HorizontalSlideView>(MAP_WIDTH, MAP_HEIGHT, std::move(pages)));
    _map->setX(left);
    // With touches off, the arrows are the player's way to turn the map. The slide view holds all
    // three pages, so it is the hidden right arrow that keeps locked ones out of reach.
    _map->setTouchable(false);
    _map->on<SlideComplete>([this] { showSymbols(true); });
    for (auto& group : _symbols) {
        group = stage::make<SpriteWrapper>();
        // The same shift as the map's, so that the places match the picture beneath.
        group->setX(left);
        group->setTouchable(true);
        addAnimated(group);
    }
}

std::shared_ptr<stage::DisplayObject> QuestMapPage::addArrow(bool pointsLeft) {
    const ViewPort& screen = ViewPort::instance();
    const auto arrow = stage::make<CommonArrowButton>();
    arrow->setName(pointsLeft ? "previous-map" : "next-map");
    arrow->setScaleX(pointsLeft ? 1 : -1);
    arrow->setPosition(pointsLeft ? ARROW_MARGIN : screen.width() - ARROW_MARGIN, screen.centerPoint().y);
    arrow->on<stage::Triggered>([this, pointsLeft] {
        // Hidden before the slide starts, or the symbols would stand still while the picture moves
        // away under them. The SlideComplete handler brings them back.
        showSymbols(false);
        VantorCommonAssetManager::instance().playSE("commonSE_3");
        pointsLeft ? _map->slideLeft() : _map->slideRight();
        showPlace();
    });
    return addAnimated(arrow, pointsLeft ? UIAnimationData::ANIMATION_TYPE_SLIDE_IN_LEFT
                                         : UIAnimationData::ANIMATION_TYPE_SLIDE_IN_RIGHT);
}

// A page of the map is unlocked with its first area.
void QuestMapPage::showAreas() {
    const bool isHard = playerState<Remembered>().isHard;
    _difficultyPanel->setDifficultyType(getString(isHard ? DIFFICULTY_HARD : DIFFICULTY_NORMAL));
    // The groups stay and are emptied, as this runs again at each change of difficulty.
    for (const auto& group : _symbols) group->removeChildren(0, -1, true);
    _lastPage = 0;
    const auto areas = listAreas(isHard ? 2 : 1);
    for (std::size_t i = 0; i < std::min(areas.size(), std::size(PLACES)); ++i) {
        // A gap keeps its index, so the areas after it still stand at their own places.
        if (!areas[i]) continue;
        const Place& place = PLACES[i];
        // Holds for entries 4 and 7, the first of pages 1 and 2. If area 5 is listed but area 4 is
        // not, its symbol is added while this line leaves the page locked. Entry 0 has none before
        // it and needs no check, as page 0 is the default.
        if (i > 0 && PLACES[i - 1].page != place.page) _lastPage = static_cast<int>(place.page);
        const auto symbol = _symbols[place.page]->addChild(stage::make<QuestListSymbolButton>(*areas[i]));
        symbol->setPosition(place.x, place.y);
        // The area is copied, because the list is local and gone by the time of the press.
        onPress(*symbol, [listed = *areas[i]] { DialogController::addDialog<QuestListDialog>({.area = listed.area}); });
    }
    _dots->setMaxPageIndex(_lastPage);
    _dots->setVisible(_lastPage > 0);
}

void QuestMapPage::changeDifficulty() {
    if (_map->slideMovingFlag()) return; // it could not jump, and might end on a page that is locked
    playerState<Remembered>().isHard = !playerState<Remembered>().isHard;
    showAreas();
    // The other difficulty may have fewer pages. From page 2 with page 0 as the last, the map
    // jumps to page 1 and slides to 0, a single step. The jump target exists, as it is never
    // beyond the current page. Without a slide, the refilled group is still visible and needs no
    // call.
    if (_map->currentPage() > _lastPage) {
        _map->setPage(_lastPage + 1);
        _map->slideLeft();
    }
    showPlace();
}

void QuestMapPage::showPlace() {
    const int page = _map->currentPage();
    _dots->setCurrentPageIndex(page);
    _leftArrow->setVisible(page > 0);
    _rightArrow->setVisible(page < _lastPage);
}

void QuestMapPage::showSymbols(bool areVisible) {
    for (int page = 0; const auto& group : _symbols) group->setVisible(page++ == _map->currentPage() && areVisible);
}
