/*
 * Lays out a table of four rows, each with a battle's hours and its two rewards, all read from
 * ApplicationConfig. createContents() passes the same number and top to addWindow() and
 * addRewards(), so both halves of a row line up. The numbers 1 to 4 are the keys of both
 * configuration maps, and a key without an entry leaves its part of the row blank beside the
 * label. Whether a battle is over is judged once, while the dialog is built.
 */
#include "client/ui/page/union/battle/UnionTimeDialog.h"

#include "client/base/ApplicationConfig.h"
#include "client/language/getString.h"
#include "client/ui/page/union/common/unionParts.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/units/items.h"
#include "client/ui/widgets/commonButtons.h"
#include "client/ui/widgets/lines.h"
#include "client/utils/DateUtil.h"
#include "client/utils/ItemType.h"

using stage::HAlign;

namespace {

constexpr int WINDOWS = 4;
constexpr double WIDTH = 600, HEIGHT = 412, MARGIN = 44, HEADINGS_Y = 36, ROWS_Y = 100, PITCH = 54, BUTTON_Y = 316;
// The caption lies to the left of the times, so the tag frame itself begins at MARGIN + 12 = 56.
constexpr double TIMES_X = MARGIN + 12 + UnionTagFrame::CAPTION_WIDTH, TIMES_WIDTH = 232;
constexpr double REWARDS_X = 420, REWARD_PITCH = 52, REWARD_SIZE = 40;

} // namespace

void UnionTimeDialog::createContents() {
    addPopupContent(stage::make<CommonBasePanelB>(WIDTH, HEIGHT));
    addAt(*_popupContents, stage::make<UnionTitleFrame>(WIDTH - 2 * MARGIN), {MARGIN, HEADINGS_Y});
    addPopupContent(whiteLine(getString("開催時間"), {TIMES_X, HEADINGS_Y, TIMES_WIDTH, 40},
                              TextFieldUtil::TEXT_SIZE_ML, HAlign::Center));
    addPopupContent(whiteLine(getString("カリスマ報酬"), {REWARDS_X - 14, HEADINGS_Y, 120, 40},
                              TextFieldUtil::TEXT_SIZE_S, HAlign::Center));
    // The tops are 100, 154, 208 and 262. One more pitch gives 316, which is BUTTON_Y, so a fifth
    // row would run into the button.
    for (int number = 1; number <= WINDOWS; ++number) {
        addWindow(number, ROWS_Y + PITCH * (number - 1));
        addRewards(number, ROWS_Y + PITCH * (number - 1));
    }
    // Set before the button is made, because the button takes a copy of this same handler.
    _onTriggeredDeviceBackKey = [] { DialogController::closeDialog(-1); };
    const auto button = stage::make<CommonButtonM>(getString("OK"));
    addAt(*_popupContents, button, {(WIDTH - button->width()) / 2, BUTTON_Y})
        ->on<stage::Triggered>(_onTriggeredDeviceBackKey);
    PopupDialogBase::createContents();
}

void UnionTimeDialog::addWindow(int number, double top) {
    addAt(*_popupContents, stage::make<UnionTagFrame>("第" + std::to_string(number) + "回", "", TIMES_WIDTH),
          {TIMES_X - UnionTagFrame::CAPTION_WIDTH, top});
    const auto& windows = ApplicationConfig::instance().unionBattlePeriod;
    if (!windows.contains(number)) return;
    const auto& [start, end] = windows.at(number);
    // The end is only a time of day, so today's date is put in front to compare it with the
    // present. For display, the first five characters are kept: 12:30:00 would read 12:30.
    const bool isOver = DateUtil::judgeTimeHasPassed(DateUtil::getCurrentDateString() + " " + end);
    addPopupContent(unionLine(start.substr(0, 5) + "～" + end.substr(0, 5),
                              {TIMES_X, top, TIMES_WIDTH, UnionTagFrame::HEIGHT}, TextFieldUtil::TEXT_SIZE_M,
                              isOver ? Color::DARK_GRAY : Color::BLACK, HAlign::Center));
}

void UnionTimeDialog::addRewards(int number, double top) {
    const auto& all = ApplicationConfig::instance().unionCharismaItem;
    if (!all.contains(number) || all.at(number).size() != 2) return;
    // A copy, since the swap below must not reorder the configuration.
    auto rewards = all.at(number);
    // The lower id goes to the left: of ids 7 and 3, 3 stands at x 420 and 7 at 472.
    if (rewards[1].item_id < rewards[0].item_id) std::swap(rewards[0], rewards[1]);
    double x = REWARDS_X;
    for (const auto& [type, id, rate] : rewards) {
        if (type <= ItemType::EVOLUTION_ITEM && !itemName(type, id).empty())
            addAt(*_popupContents, itemPicture(type, id, REWARD_SIZE),
                  {x, top + (UnionTagFrame::HEIGHT - REWARD_SIZE) / 2});
        // Moves on even when a reward has no picture, so the other one keeps its own column.
        x += REWARD_PITCH;
    }
}
