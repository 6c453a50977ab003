/*
 * Builds the row of tabs and turns presses into page changes. One table gives each tab its icon,
 * page and music; a press looks up the page there, while `updateSelection` goes the other way,
 * from the page on top of the stack to the tab. The union tab depends on `UnionStatusData` as
 * well: it shows a lock, and its press may lead to a notice or to another page.
 */
#include "client/ui/shell/Footer.h"

#include "client/base/ApplicationConfig.h"
#include "client/database/model/quests.h"
#include "client/language/getString.h"
#include "client/server/data/UnionStatusData.h"
#include "client/ui/shell/CommonPopupDialog.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/shell/layers.h"
#include "client/ui/widgets/VantorCommonAssetManager.h"
#include "client/ui/widgets/buttons.h"
#include "client/ui/widgets/panels.h"

namespace {

struct Tab {
    std::string_view icon, page, music; // without one, the current music goes on
};
// The position in this table is the tab's number everywhere: it has to agree with the index
// constants of `Footer` and with what `Pages::footerTab` returns, and each button needs a row.
constexpr Tab TABS[] = {
    {"footerCommon_icon_home", "MyPage", "bgm_2"},
    {"footerCommon_icon_unit", "UnitMenuPage", "bgm_2"},
    {"footerCommon_icon_shop", "ShopPage", "bgm_2"},
    {"footerCommon_icon_gacha", "GachaPage", ""},
    {"footerCommon_icon_friend", "FriendMenuPage", "bgm_2"},
    {"footerCommon_icon_union", "UnionJoinedTopPage", "bgm_25"},
    {"footerCommon_icon_other", "OtherMenuPage", "bgm_2"},
};

void tellThatUnionsAreLocked() {
    const auto quest =
        MQuestModel::findone({{"mst_quest_id", ApplicationConfig::instance().unionUnlockRequiredQuestId}});
    DialogController::addDialog<CommonAlertDialog>(
        {.body = getString("ユニオン機能ロック中文言", quest ? quest->name : "")},
        {.displayPriority = DisplayPriorityKey::HIGH});
}

// A finger at the edge of the screen lands above the picture as often as on it. But what the page has there to be
// touched comes first: the player sees that, and not this.
class TouchArea final : public stage::Quad {
public:
    // Reaches from -20 to 80 in the button's height and is 132 wide. Buttons stand 136 apart, so
    // the areas of two neighbours leave a gap of 4 and do not compete for a touch.
    TouchArea() : Quad(132, ABOVE + 80) {
        setPosition(-6, -ABOVE);
        setAlpha(0);
    }
    // The point is in the area's own coordinates: a y of 10 lies 10 above the button's origin.
    // Null there lets the touch go on to the page.
    [[nodiscard]] stage::DisplayObject* hit(stage::Point point) override {
        return point.y < ABOVE && isForThePage(point) ? nullptr : Quad::hit(point);
    }

private:
    static constexpr double ABOVE = 20;

    [[nodiscard]] bool isForThePage(stage::Point point) const {
        // A container may listen on behalf of a picture inside it, so the search climbs from the
        // object met to the first listener. Without one, the footer keeps the touch.
        const stage::DisplayObject* met = hitBehind(Footer::instance(), toGlobal(point));
        while (met && !met->hears<stage::TouchEvent>()) met = met->parent();
        return met;
    }
};

} // namespace

FooterButton::FooterButton(std::string_view icon)
    : Toggle({.upState = commonTexture("footerCommon_buttonA_usual"),
              .downState = commonTexture("footerCommon_buttonA_over"),
              .selectedState = commonTexture("footerCommon_buttonA_selected")},
             commonTexture(icon)),
      _badge(addChild(stage::make<IconBadge>())) {
    setName(std::string(icon));
    _badge->setPosition(72, -6);
    _badge->setBadgeLabel("!");
    _badge->setVisible(false);
    addChildAt(stage::make<TouchArea>(), 0);
}

FooterUnionButton::FooterUnionButton()
    : FooterButton(TABS[Footer::UNION_BUTTON_INDEX].icon),
      _lock(addChild(commonImage("footerCommon_icon_union_lock"))) {
    _lock->setVisible(false);
}

Footer::Footer() : _unionButton(stage::make<FooterUnionButton>()) {
    setTouchable(true);
    const auto shadow = addChild(commonImage("bg_drop_shadw_bottom"));
    shadow->setPosition(-88, -89);
    shadow->setScaleX(8);
    addChild(stage::make<CommonPanel<Scale3Image, "footer_panel_base_3pt", 88, 76>>(1136))->setPosition(-88, -80);
    addChild(commonImage("footer_button_base_panel"))->setPosition(-23, -83);
    for (int i = 0; i < static_cast<int>(_buttons.size()); ++i) {
        auto& button = _buttons[i];
        // Kept in both places, so that the loops treat it like the others while `unionButton` can
        // still reach its lock.
        button = i == UNION_BUTTON_INDEX ? _unionButton : stage::make<FooterButton>(TABS[i].icon);
        addChild(button)->setPosition(12 + 136 * i, -80);
        onPress(*button, [i] { open(i); });
    }
}

void Footer::initialize() {
    const auto showUnion = [this] { _unionButton->setLocked(UnionStatusData::instance().isLocked()); };
    UnionStatusData::instance().on<UnionStatusData::Changed>(
        whileAlive([showUnion](const stage::Event&) { showUnion(); }));
    showUnion();
}

void Footer::open(int index) {
    std::string_view page = TABS[index].page;
    if (index == UNION_BUTTON_INDEX) {
        const int status = UnionStatusData::instance().status();
        if (status == UnionStatusData::STATUS_LOCKED) {
            tellThatUnionsAreLocked();
            return;
        }
        if (status == UnionStatusData::STATUS_NOT_JOINED) page = "UnionNotJoinedTopPage";
    }
    // Pressing the tab of the current page does nothing, unless a dialog is open.
    if (!PageController::isCurrent(page) || DialogController::currentDialog()) PageController::openAlone(page);
}

void Footer::updateSelection() {
    // Needs at least one page on the stack. A negative tab lights no button and leaves the music
    // as it is.
    const int tab = Pages::footerTab(PageController::getStack().back().name);
    for (int i = 0; i < static_cast<int>(_buttons.size()); ++i) _buttons[i]->setSelected(i == tab);
    if (tab >= 0 && !TABS[tab].music.empty())
        VantorCommonAssetManager::instance().playBGM(std::string(TABS[tab].music));
}
