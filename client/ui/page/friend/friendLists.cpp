/*
 * Both pages turn table rows into row widgets and give them to putFriendRows(), which lays them
 * out or shows the text for an empty list. The friend list adds a tap handler to each row and a
 * panel with the count, while the rows of the request page bring their own buttons.
 */
#include "client/ui/page/friend/friendLists.h"

#include "client/database/model/friends.h"
#include "client/language/getString.h"
#include "client/server/data/UserStatusData.h"
#include "client/ui/page/friend/cardPages.h"
#include "client/ui/page/friend/friendRows.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/widgets/panels.h"

#include <map>

namespace {

const OpensByName<FriendListPage> listByName;
const OpensByName<FriendRequestPage> requestsByName;

} // namespace

void FriendListPage::createContents() {
    FriendRows rows;
    for (const TUserFriendListModelData& friendData : TUserFriendListModel::find()) {
        // The handler keeps its own copy of the record, because the loop variable is gone by the
        // time of a tap.
        rows.emplace_back(stage::make<FriendListItem>(friendData))->on<stage::Triggered>([friendData] {
            PageController::addPage<FriendListDetailPage>({friendData});
        });
    }
    putFriendRows(*this, rows, getString("フレンドがいません。"));
    setTitleBar(getString("フレンドリスト"));
    put(stage::make<FriendPossessionNumberPanel>(), {500, 61});
    PageBase::createContents();
}

FriendPossessionNumberPanel::FriendPossessionNumberPanel() {
    addChild(stage::make<CommonButtonSBasePanel>(224))->setPosition(-44, -11);
    addChild(stage::make<CommonTextSpaceBasePanel>(144, 32))->setPosition(-4, 21);
    const auto write = [this](const std::string& text, stage::Rect place, double size, int color) {
        addChild(TextFieldUtil::create(text, {.place = place,
                                              .hAlign = stage::HAlign::Center,
                                              .vAlign = stage::VAlign::Center,
                                              .size = size,
                                              .color = color,
                                              .decoration = TextFieldUtil::DECORATION_TYPE_DROP_SHADOW_BLACK}));
    };
    write("現在 / 最大", {-6, -4, 148, 30}, TextFieldUtil::TEXT_SIZE_S, Color::BEIGE);
    // Reads the table anew when built and writes, say, "12/50". The text does not follow later
    // changes.
    write(std::to_string(TUserFriendListModel::find().size()) + "/" +
              std::to_string(UserStatusData::instance().maxFriendCount()),
          {2, 18, 132, 36}, TextFieldUtil::TEXT_SIZE_MS, Color::WHITE);
}

// Merges two tables into one list by using the creation date as the key of a descending map. The
// keys are compared as text, so "newest first" holds only while the dates are written with the
// largest unit first and a fixed number of digits.
void FriendRequestPage::createContents() {
    // Rows of the same date stay in the order in which they come here.
    std::multimap<std::string, std::shared_ptr<SpriteWrapper>, std::greater<>> newestFirst;
    // Requests go in before applications, so with equal dates a request stands above an
    // application.
    for (const auto& request : TUserFriendRequestModel::find())
        newestFirst.emplace(request.created, stage::make<FriendRequestListItem>(request));
    for (const auto& application : TUserFriendApplyModel::find())
        newestFirst.emplace(application.created, stage::make<FriendRequestListItem>(application));
    FriendRows rows;
    for (const auto& [created, row] : newestFirst) rows.push_back(row);
    putFriendRows(*this, rows, getString("フレンド申請がありません。"));
    setTitleBar(getString("フレンド申請"));
    PageBase::createContents();
}
