/*
 * Lists the presents that the local database holds as not yet received, and asks the server for
 * one or all of them. A tap leads to receive(), which holds back friend points over the limit, and
 * the answer to received(), which compares it with what was wanted and reports the result. The
 * rows are not changed one by one: showPresents() reads the database again and builds them anew.
 */
#include "client/ui/page/presentBox/PresentBoxPage.h"

#include "client/base/ApplicationConfig.h"
#include "client/database/model/player.h"
#include "client/language/getString.h"
#include "client/server/api/rewards/rewards.h"
#include "client/server/api/session/GetAppDataAPI.h"
#include "client/server/data/UserStatusData.h"
#include "client/ui/shell/CommonPopupDialog.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/NavigatorUnit.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/units/ItemPanel.h"
#include "client/ui/units/items.h"
#include "client/ui/widgets/VerticalScrollView.h"
#include "client/ui/widgets/commonButtons.h"
#include "client/ui/widgets/panels.h"
#include "client/utils/ItemType.h"
#include "client/utils/amounts.h"

#include <fmt/format.h>

#include <map>
#include <set>

namespace {

const OpensByName<PresentBoxPage> byName;

using Numbers = std::map<std::pair<int, int>, int>; // of items, by kind and id

// What came, as far as a dialog has room for it, and why the other presents are still there.
std::string reportOf(const Numbers& numbers, const std::set<std::string>& reasons) {
    // The reasons take their lines first. With 8 kinds of items and 1 reason the room is 5: four
    // kinds are listed, and the fifth line stands for the other 8 - 5 + 1 = 4. The 1 is the kind
    // that gives up its line to this note.
    constexpr std::size_t MOST_LINES = 6;
    std::vector<std::string> lines;
    for (const auto& [item, number] : numbers) lines.push_back(itemText(item.first, item.second, number));
    // Unsigned, so there must be fewer reasons than lines. received() knows two different ones,
    // which leaves room for at least 4.
    const std::size_t room = MOST_LINES - reasons.size();
    if (lines.size() > room) {
        const auto rest = static_cast<int>(lines.size() - room + 1);
        lines.resize(room - 1);
        lines.push_back(getString("ほか{0}種類", rest));
    }
    for (const std::string& reason : reasons) lines.push_back("<font color='RED'>" + reason + "</font>");
    return fmt::format("{}", fmt::join(lines, "\n"));
}

} // namespace

PresentBoxPage::Presents PresentBoxPage::presents() {
    return TUserPresentBoxModel::find({{"received", 0}}, "user_present_id DESC");
}

void PresentBoxPage::createContents() {
    addAnimated(pageDimming());
    _balloon = NavigatorUnit::enter(*this, getString("{0}件のプレゼントが届いています！"));
    _list = put(create<VerticalScrollView>(ItemPanel::LIST_WIDTH, 340), {480, 116},
                UIAnimationData::ANIMATION_TYPE_SLIDE_IN_RIGHT);
    _receiveAllButton = put(stage::make<CommonBasedButtonS>(getString("まとめて受け取る"), 240), {548, 466},
                            UIAnimationData::ANIMATION_TYPE_SLIDE_IN_RIGHT, 0.04);
    // Reads the presents at the time of the tap, not those from when the page was built.
    _receiveAllButton->on<stage::Triggered>([this] { receive(presents()); });
    _emptyText = put(TextFieldUtil::create(getString("プレゼントはありません。"),
                                           {.place = stage::Rect{0, 0, 460, 40},
                                            .hAlign = stage::HAlign::Center,
                                            .size = TextFieldUtil::TEXT_SIZE_ML,
                                            .decoration = TextFieldUtil::DECORATION_TYPE_OUTLINE_BLACK}),
                     {480, 270});
    setTitleBar(getString("プレゼントBOX"));
    // Only now, since it uses the balloon, the list, the button and the empty text made above.
    showPresents();
    PageBase::createContents();
}

void PresentBoxPage::showPresents() {
    const Presents all = presents();
    ItemPanel::Rows rows;
    for (const TUserPresentBoxModelData& present : all) {
        rows.push_back(stage::make<ItemPanel>(present.title, present.description, present.item_type, present.item_id,
                                              present.item_num));
        // The present is captured by value, because the row outlives the local list it comes from.
        rows.back()->on<stage::Triggered>([this, present] { receive({present}); });
    }
    ItemPanel::show(rows, *_list);
    _balloon->setComment(getString("{0}件のプレゼントが届いています！", static_cast<int>(all.size())));
    _balloon->setVisible(!all.empty());
    _list->setVisible(!all.empty());
    _receiveAllButton->setVisible(!all.empty());
    _emptyText->setVisible(all.empty());
}

// Friend points beyond the limit would be lost, so their presents wait on.
void PresentBoxPage::receive(const Presents& wanted) {
    // A running total of the points as they would be after the presents accepted so far. With 900
    // points, a limit of 1000 and presents of 80, 50 and 20, the first makes 980, the second is
    // passed over at 1030, and the third just fits at 1000.
    int points = UserStatusData::instance().friendPoint();
    std::vector<int> ids;
    for (const TUserPresentBoxModelData& present : wanted) {
        if (present.item_type == ItemType::FRIEND_POINT) {
            const int raised = boundedSum(points, present.item_num);
            if (raised > ApplicationConfig::instance().maxFriendPoint) continue;
            points = raised;
        }
        ids.push_back(present.user_present_id);
    }
    // The button is hidden while there are no presents, so an empty list here comes from friend
    // points that were held back.
    if (ids.empty()) {
        DialogController::addDialog<CommonAlertDialog>({.body = getString("絆ポイントがいっぱいです。")});
        return;
    }
    // Hands on all that was wanted, not just the ids sent, so that received() can also give the
    // reason for the presents held back here.
    send<ReceivePresentAPI>(ids, whileAlive([this, wanted](const stage::Value& answer) { received(wanted, answer); }),
                            whileAlive([this] { showPresents(); }));
}

void PresentBoxPage::received(const Presents& wanted, const stage::Value& answer) {
    const std::set<int> receivedIds = ReceivePresentAPI::receivedIn(answer);
    Numbers numbers;
    std::set<std::string> reasons; // why the others are still there
    for (const TUserPresentBoxModelData& present : wanted) {
        if (!receivedIds.contains(present.user_present_id)) {
            // The answer is only asked for the ids that were received, so the reason is derived
            // from the kind of item. The set keeps each reason once, however many presents share
            // it.
            reasons.insert(getString(present.item_type == ItemType::FRIEND_POINT ? "絆ポイントがいっぱいです。"
                                                                                 : "ユニットBOXがいっぱいです。"));
            continue;
        }
        // A new entry starts at 0, and presents of the same item add up: 3 and 5 become one line
        // with 8.
        int& number = numbers[{present.item_type, present.item_id}];
        number = boundedSum(number, present.item_num);
    }
    // The reasons are dropped in this case, and the list stays as it is until fresh data has come.
    if (numbers.empty()) {
        tellThatNothingCame();
        return;
    }
    DialogController::addDialog<CommonAlertDialog>(
        {.body = reportOf(numbers, reasons), .title = getString("受け取りました。")});
    showPresents();
}

// Though the request was a success. Only the server knows what has become of the presents.
void PresentBoxPage::tellThatNothingCame() {
    // The page is guarded by whileAlive within the callback, since it may be gone when the alert
    // is closed or the data arrives.
    const auto ask = [show = whileAlive([this] { showPresents(); })] {
        DialogController::closeDialog();
        refreshAppData(show);
    };
    DialogController::addDialog<CommonAlertDialog>(
        {.body = getString("プレゼントを受け取れませんでした。"), .callback = ask});
}
