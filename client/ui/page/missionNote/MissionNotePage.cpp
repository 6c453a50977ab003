/*
 * Shows the missions under two tabs that share one scroll view, the second tab holding those whose
 * reward has been received. The list, the badge and the selected tab are rebuilt together from the
 * local database, so after a change it is enough to call showMissions(). A tap on a row opens a
 * window in place of the guide and its balloon, and closing it brings both back. When a reward is
 * asked for, both callbacks of the request end in the same refresh.
 */
#include "client/ui/page/missionNote/MissionNotePage.h"

#include "client/database/model/device.h"
#include "client/database/model/information.h"
#include "client/database/model/player.h"
#include "client/language/getString.h"
#include "client/server/api/rewards/rewards.h"
#include "client/ui/page/missionNote/MissionNoteWindow.h"
#include "client/ui/shell/CommonPopupDialog.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/NavigatorUnit.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/units/ItemPanel.h"
#include "client/ui/units/items.h"
#include "client/ui/widgets/TabImage.h"
#include "client/ui/widgets/VerticalScrollView.h"
#include "client/ui/widgets/panels.h"

namespace {

const OpensByName<MissionNotePage> byName;

// Joins the master rows with the player's own. A player's row means that the mission is achieved
// and gives it its id; without one the id stays 0, and only then can the mission be new.
std::vector<Mission> missions() {
    std::vector<Mission> all;
    for (const MMissionNoteModelData& note : MMissionNoteModel::find({}, "type, value, mst_mission_note_id")) {
        const int id = note.mst_mission_note_id;
        const auto achieved = TUserMissionNoteModel::findone({{"mst_mission_note_id", id}});
        all.push_back({note});
        if (achieved) {
            all.back().user_mission_note_id = achieved->user_mission_note_id;
            all.back().isReceived = achieved->received == 1;
        } else {
            all.back().isNew = !TUserMissionNoteClientDataModel::findone({{"mst_mission_note_id", id}, {"is_read", 1}});
        }
    }
    return all;
}

} // namespace

void MissionNotePage::createContents() {
    addAnimated(pageDimming());
    _balloon = NavigatorUnit::enter(*this, getString("ミッションを達成して、\n報酬をもらいましょう！"));
    _openTab = addTab("ミッション", 484, 0, false);
    _receivedTab = addTab("達成済み", 660, TabImage::NOT_USE_ICON_BADGE, true);
    _list = put(create<VerticalScrollView>(ItemPanel::LIST_WIDTH, 372), {480, 160},
                UIAnimationData::ANIMATION_TYPE_SLIDE_IN_RIGHT);
    setTitleBar(getString("ミッションノート"));
    showMissions();
    PageBase::createContents();
}

std::shared_ptr<TabImage> MissionNotePage::addTab(const char* label, double x, int badgeCount, bool showsReceived) {
    const auto tab = stage::make<TabImage>(getString(label), TextFieldUtil::TEXT_SIZE_M, badgeCount);
    tab->on<stage::Triggered>([this, showsReceived] {
        _showsReceived = showsReceived;
        // Both tabs fill the same scroll view, so a switch starts again from its top.
        _list->setCurrentPosition(0);
        showMissions();
    });
    return put(tab, {x, 112}, UIAnimationData::ANIMATION_TYPE_SLIDE_IN_RIGHT);
}

void MissionNotePage::showMissions() {
    const std::vector<Mission> all = missions();
    ItemPanel::Rows rows;
    for (const Mission& mission : all) {
        if (mission.isReceived != _showsReceived) continue;
        const auto row = rows.emplace_back(
            stage::make<ItemPanel>(mission.name, "", mission.item_type, mission.item_id, mission.item_num));
        // The handler keeps its own copy, since the vector ends with this call.
        row->on<stage::Triggered>([this, mission] { open(mission); });
        // The two marks exclude each other: a reward needs a player's row, and being new needs
        // that there is none. Received missions get neither.
        if (mission.hasReward() || mission.isNew)
            row->addChild(commonImage(mission.isNew ? "iconCdt_new" : "iconCdt_clear"))->setPosition(-4, -4);
    }
    ItemPanel::show(rows, *_list);
    // Counted over all missions, not over the rows shown: with five missions, two of them with a
    // reward waiting, the badge says 2 under either tab.
    _openTab->setBadgeCount(static_cast<int>(std::ranges::count_if(all, &Mission::hasReward)));
    _openTab->setSelected(!_showsReceived);
    _receivedTab->setSelected(_showsReceived);
}

void MissionNotePage::open(const Mission& mission) {
    if (mission.isNew) {
        // Written before the list is rebuilt, because missions() looks for this very row to decide
        // whether the mark stays.
        TUserMissionNoteClientDataModel::insert({.mst_mission_note_id = mission.mst_mission_note_id, .is_read = 1});
        showMissions();
    }
    // The list stays beside the window, so another note may still be open. Without one this does
    // nothing.
    close();
    _window = stage::make<MissionNoteWindow>(
        mission, [this, mission] { receive(mission); }, [this] { close(); });
    put(_window, {8, 130}, UIAnimationData::ANIMATION_TYPE_SLIDE_IN_LEFT);
    NavigatorUnit::instance().setVisible(false);
    _balloon->setVisible(false);
    startDisplayAnimation();
}

void MissionNotePage::close() {
    if (!_window) return;
    // Needs the window, so it comes before the exchange. That empties the member, and a second
    // call returns at once.
    removeDisplayAnimation(*_window);
    std::exchange(_window, nullptr)->removeFromParent(true);
    NavigatorUnit::instance().setVisible(true);
    _balloon->setVisible(true);
}

void MissionNotePage::touchTitleBarHandler() {
    _window ? close() : PageBase::touchTitleBarHandler();
}

void MissionNotePage::receive(const Mission& mission) {
    const std::function<void()> refresh = whileAlive([this] {
        close();
        showMissions();
    });
    // The first callback holds only copies and does not touch the page. Only the refresh inside it
    // is bound to the page's life.
    send<ReceiveMissionBonusAPI>(
        mission.user_mission_note_id,
        [refresh, mission](const stage::Value&) {
            DialogController::addDialog<CommonAlertDialog>(
                {.body = itemText(mission.item_type, mission.item_id, mission.item_num),
                 .title = getString("受け取りました。")});
            refresh();
        },
        refresh);
}
