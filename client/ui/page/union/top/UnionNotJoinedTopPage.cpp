/*
 * Builds the home page of a player without a union: a board of sliding banners, and a menu for
 * founding, searching, asking for an invitation and viewing invitations. Founding first tests the
 * player's rank, and the list of invitations first asks the server; the other two entries open
 * their pages directly. While the first tutorial is due, copies of the menu's panels are laid over
 * the same places and lit in turn. The banners' images are queued in loadAssets and fetched by
 * name in addBanners, so both must use bannerName.
 */
#include "client/ui/page/union/top/UnionNotJoinedTopPage.h"

#include "client/base/ApplicationConfig.h"
#include "client/filesystem/VantorAssetManager.h"
#include "client/language/getString.h"
#include "client/server/api/union/unions.h"
#include "client/server/data/UserStatusData.h"
#include "client/ui/page/union/common/UnionCommonErrorPage.h"
#include "client/ui/page/union/common/UnionTutorial.h"
#include "client/ui/page/union/common/unionFlows.h"
#include "client/ui/page/union/common/unionParts.h"
#include "client/ui/page/union/entrance/UnionFoundationPage.h"
#include "client/ui/page/union/entrance/searchPages.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/widgets/HorizontalSlideView.h"
#include "client/ui/widgets/VerticalScrollView.h"
#include "client/ui/widgets/commonButtons.h"

namespace {

const OpensByName<UnionNotJoinedTopPage> byName;

// BANNERS also sets how many images and messages are needed: a higher number calls for a further
// picture and a further language key.
constexpr int BANNERS = 3, BANNER_WIDTH = 415, BANNER_HEIGHT = 340;
constexpr stage::Point MENU{476, 130};

// The zero is fixed, so 3 gives union_top_banner_03 and the pattern holds two digits up to 9.
std::string bannerName(int number) {
    return "union_top_banner_0" + std::to_string(number);
}

void openFoundation() {
    const int required = ApplicationConfig::instance().unionCreateRequiredRank;
    // Tested when the entry is pressed, and the required rank itself is enough: with 10 required,
    // rank 10 opens the page and rank 9 gets the message.
    if (UserStatusData::instance().rank() >= required) {
        PageController::addPage<UnionFoundationPage>();
    } else {
        tellResult(getString("ユニオン結成エラー文言", required), "ユニオン設立制限");
    }
}

void openInvitations() {
    const auto open = [](const stage::Value& answer) {
        // Without a list in the answer the player sees a page with a message in place of an empty
        // list.
        if (bringsList(answer)) {
            PageController::addPage<InvitationUnionList>({unionsIn(answer)});
        } else {
            PageController::addPage<UnionCommonErrorPage>({"勧誘ユニオン一覧", "現在、勧誘依頼はありません。"});
        }
    };
    send<GetUnionMemberInvitationList>(
        UnionCallbacks{.completeCallback = open, .subscribedCallBack = openUnionHomeAsNewMember});
}

} // namespace

void UnionNotJoinedTopPage::loadAssets() {
    for (int number = 1; number <= BANNERS; ++number)
        _assetManager->enqueue("ui/page/unionPage/" + bannerName(number) + ".png");
    PageBase::loadAssets();
}

void UnionNotJoinedTopPage::createContents() {
    const std::vector<UnionMenuEntry> entries{
        {getString("ユニオン結成ボタン文言", ApplicationConfig::instance().unionCreateRequiredRank), openFoundation},
        {getString("ユニオン検索"), [] { PageController::addPage<UnionSearchPage>(); }},
        {getString("勧誘依頼"), [] { PageController::addPage<UnionInvitationRequest>(); }},
        {getString("勧誘ユニオン一覧"), openInvitations}};
    addBanners();
    put(unionMenu(entries, 409), MENU);
    // The tutorial gets the same entries as the menu, so that its copies agree with it in label
    // and order.
    if (UnionTutorial::isDue(UnionTutorial::FIRST)) playTutorial(entries);
    setTitleBar(getString("ユニオン"));
    PageBase::createContents();
}

void UnionNotJoinedTopPage::addBanners() {
    // Relative to the board, as are the arrows' places, which are derived from it.
    constexpr stage::Point WINDOW{22, 68};
    const auto board = put(unionTopBoard(getString("ユニオンに入ろう！")), {10, 110});
    HorizontalSlideView::Pages banners;
    for (int number = 1; number <= BANNERS; ++number) {
        const auto& banner = banners.emplace_back(stage::make<SpriteWrapper>());
        banner->addChild(stage::make<ImageWrapper>(_assetManager->getTexture(bannerName(number))));
        banner->addChild(
            TextFieldUtil::create(getString("ユニオンバナーメッセージ" + std::to_string(number)),
                                  {.place = stage::Rect{32, 222, 370, 100}, .color = Color::BLACK, .leading = 4}));
    }
    // A bare pointer is enough, because the board owns the view as well as the arrows whose
    // handlers use it. A shared pointer in the view's own handler would keep the view alive for
    // ever.
    HorizontalSlideView* const view =
        addAt(*board, stage::make<HorizontalSlideView>(BANNER_WIDTH, BANNER_HEIGHT, banners), WINDOW).get();

    // The right arrow is the left one mirrored by a negative scaleX. The height takes the absolute
    // value, so -0.7 turns it sideways but not upside down. Both stand at y = 68 + 340 / 2 = 238,
    // at the window's edges x = 22 and x = 437.
    const auto addArrow = [&](double x, double scaleX, void (HorizontalSlideView::*slide)()) {
        const auto arrow = addAt(*board, stage::make<CommonArrowButton>(), {x, WINDOW.y + BANNER_HEIGHT / 2.0});
        arrow->setScaleX(scaleX);
        arrow->setScaleY(std::abs(scaleX));
        onPress(*arrow, [view, slide] { (view->*slide)(); });
        return arrow.get();
    };
    CommonArrowButton* const left = addArrow(WINDOW.x, 0.7, &HorizontalSlideView::slideLeft);
    CommonArrowButton* const right = addArrow(WINDOW.x + BANNER_WIDTH, -0.7, &HorizontalSlideView::slideRight);
    right->setName("nextBanner");
    // Hides the arrow that would lead past an end: the left one on page 0, the right one once
    // currentPage has reached maxPage.
    const auto showArrows = [=] {
        left->setVisible(view->currentPage() > 0);
        right->setVisible(view->currentPage() < view->maxPage());
    };
    board->on<stage::TouchEvent>(showArrows);
    view->on<SlideComplete>(showArrows);
    // Sets the arrows for the first page, before any touch or slide has called the function.
    showArrows();
}

// Each tap lights the entry that the next message tells of; the last one stays.
void UnionNotJoinedTopPage::playTutorial(const std::vector<UnionMenuEntry>& entries) {
    std::vector<std::shared_ptr<UnionMenuPanel>> panels;
    for (const UnionMenuEntry& entry : entries) {
        const auto panel = stage::make<UnionMenuPanel>(entry.label, 1, UnionMenuPanel::MENU_SCALE_Y);
        // The padding is added by hand, since these panels go to the tutorial and not through put.
        // The size of panels before the push serves as the index: the third panel stands two
        // pitches below MENU.y and is named lit-3.
        panel->setPosition(ViewPort::instance().horizontalPadding() + MENU.x,
                           MENU.y + UnionMenuPanel::MENU_PITCH * static_cast<double>(panels.size()));
        panel->setName("lit-" + std::to_string(panels.size() + 1));
        // The copies are there to be seen; a tap on one must not count as a press on a menu entry.
        panel->setTouchable(false);
        panel->setVisible(false);
        panels.push_back(panel);
    }
    // The count starts at 0 and lives behind a shared pointer, so copies of this function go on
    // from the same number. With four entries, calls one to four each show one panel and hide the
    // rest, and a fifth returns before it could read past the end.
    const auto lightNext = [panels, next = std::make_shared<std::size_t>()] {
        if (*next == panels.size()) return;
        for (const auto& panel : panels) panel->setVisible(panel == panels[*next]);
        ++*next;
    };
    // Runs at the end of the talk. If the page is left earlier, dispose closes the tutorial
    // without marking it complete.
    const auto ended = [this] {
        UnionTutorial::complete(UnionTutorial::FIRST);
        _tutorial->dispose();
    };
    _tutorial = stage::make<UnionTutorial>();
    for (const auto& panel : panels) _tutorial->light(panel); // behind the speaker, whose face they would cut
    _tutorial->play(UnionTutorial::ENTRANCE, ended, lightNext);
}

void UnionNotJoinedTopPage::touchTitleBarHandler() {
    PageController::displayDefaultPage();
}

void UnionNotJoinedTopPage::dispose() {
    // Null unless the tutorial was due when the page was built.
    if (_tutorial) _tutorial->dispose();
    PageBase::dispose();
}
