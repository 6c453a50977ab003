/*
 * Decides what the first button of a mission's window does. It receives a waiting reward, leads to
 * the page where the mission is taken up, or, when there is neither, is simply the way back. The
 * labels, the callback and the button handler must agree on this order.
 */
#include "client/ui/page/missionNote/MissionNoteWindow.h"

#include "client/database/model/information.h"
#include "client/language/getString.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/units/items.h"
#include "client/ui/widgets/TextFieldUtil.h"
#include "client/utils/TextUtil.h"

namespace {

// The way back is always last. A waiting reward gives two buttons, an open quest mission also two,
// and anything else leaves the way back alone at index 0.
std::vector<std::string> labels(const Mission& mission) {
    std::vector<std::string> result{getString("戻る")};
    if (mission.hasReward()) {
        result.insert(result.begin(), getString("受け取る"));
    } else if (!mission.page().empty()) {
        result.insert(result.begin(), getString("挑戦する"));
    }
    return result;
}

} // namespace

std::string_view Mission::page() const {
    // An achieved mission has no page, so index 0 never means both a reward and a page.
    if (user_mission_note_id != 0) return "";
    // The views point to literals, so the window may keep one after the mission is gone.
    return type == MMissionNoteModel::TYPE_QUEST         ? "QuestMapPage"
           : type == MMissionNoteModel::TYPE_EVENT_QUEST ? "EventQuestMainPage"
                                                         : "";
}

MissionNoteWindow::MissionNoteWindow(const Mission& mission, std::function<void()> receive, std::function<void()> close)
    : CommonWindow("", mission.description, labels(mission),
                   [isReward = mission.hasReward(), receive = std::move(receive), close = std::move(close)](int index) {
                       // With a reward, index 0 receives and index 1 closes. Without one, index 0
                       // closes too.
                       isReward&& index == 0 ? receive() : close();
                   }),
      _page(mission.page()) {
    _titleTextField->setText(mission.name);
    addChild(itemPicture(mission.item_type, mission.item_id, 80))->setPosition(120, 196);
    addChild(TextFieldUtil::create(itemName(mission.item_type, mission.item_id) + "\n" +
                                       getString("×{0}", TextUtil::formatToCurrencyString(mission.item_num)),
                                   {.place = stage::Rect{212, 204, 220, 64},
                                    .vAlign = stage::VAlign::Center,
                                    .size = TextFieldUtil::TEXT_SIZE_MS,
                                    .color = Color::BROWN}));
}

void MissionNoteWindow::triggeredButtonHandler(int index) {
    if (index == 0 && !_page.empty()) {
        PageController::addPage(_page);
    } else {
        CommonWindow::triggeredButtonHandler(index);
    }
}
