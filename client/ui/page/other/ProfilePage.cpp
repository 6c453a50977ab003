/*
 * Builds an OtherPlayer from the player's own data and hands it to the card, so the card is filled
 * from the same kind of record as another player's. Two buttons below it open the dialogs for
 * message and name. Both dialogs report to editCompleteCallback, which takes the current values
 * from UserStatusData and puts them on the card.
 */
#include "client/ui/page/other/ProfilePage.h"

#include "client/database/data/friends.h"
#include "client/database/model/player.h"
#include "client/language/getString.h"
#include "client/server/data/UserStatusData.h"
#include "client/ui/page/other/profileDialogs.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/units/player/FriendDetailItem.h"
#include "client/ui/widgets/commonButtons.h"

namespace {

const OpensByName<ProfilePage> byName;

constexpr double CENTER_X = 480;
// PLATE_WIDTH adds the offset on both sides of the button. The left plate starts at 480 - 8 -
// PLATE_WIDTH and so ends at 472, while the right one starts at 488.
constexpr int BUTTON_WIDTH = 200, PLATE_WIDTH = BUTTON_WIDTH + 2 * CommonBasedButtonS::BUTTON_OFFSET_X, GAP = 8;

// That of the first deck, whichever is in use.
LeaderUnit leader() {
    const auto deck = TUserDeckModel::findone();
    // Either record can be missing; the result is then a LeaderUnit with its default values.
    const auto unit = deck ? TUserUnitModel::findone({{"user_unit_id", deck->position_1}}) : std::nullopt;
    if (!unit) return {};
    return {.leader_unit_mst_id = unit->mst_unit_id,
            .leader_unit_level = unit->level,
            .leader_unit_charisma = unit->charisma,
            .leader_unit_hp = unit->hp,
            .leader_unit_attack = unit->attack,
            .leader_unit_defense = unit->defense,
            .leader_unit_speed = unit->speed,
            .leader_unit_bonus_hp = unit->bonus_hp,
            .leader_unit_bonus_attack = unit->bonus_attack,
            .leader_unit_bonus_defense = unit->bonus_defense,
            .leader_unit_bonus_speed = unit->bonus_speed,
            .leader_unit_active_skill_1_level = unit->active_skill_1_level,
            .leader_unit_active_skill_2_level = unit->active_skill_2_level};
}

OtherPlayer asOthersSeeThePlayer() {
    const UserStatusData& status = UserStatusData::instance();
    OtherPlayer player;
    // Assigns just the LeaderUnit part of the record; the player's own fields follow one by one.
    static_cast<LeaderUnit&>(player) = leader();
    player.user_customer_id = status.userCustomerId();
    player.name = status.name();
    player.rank = status.rank();
    player.comment = status.comment();
    return player;
}

} // namespace

void ProfilePage::createContents() {
    setTitleBar(getString("プレイヤー情報"));
    _informationPanel =
        put(stage::make<FriendDetailItem>(asOthersSeeThePlayer()), {CENTER_X - FriendDetailItem::CENTER_X, 200});
    addEditButton<PlayerCommentEditDialog>("メッセージ変更", CENTER_X - GAP - PLATE_WIDTH);
    addEditButton<PlayerNameEditDialog>("名前変更", CENTER_X + GAP);
    PageBase::createContents();
}

template <class Dialog> void ProfilePage::addEditButton(std::string_view label, double x) {
    const auto button = stage::make<CommonBasedButtonS>(getString(label), BUTTON_WIDTH);
    button->on<stage::Triggered>([this] {
        // The page may be gone when the dialog reports back, so the callback is bound to its life.
        DialogController::addDialog<Dialog>({.callback = whileAlive([this] { editCompleteCallback(); })},
                                            {.stackFlag = false});
    });
    put(button, {x, 428});
}

void ProfilePage::editCompleteCallback() {
    // Both are set whichever was edited, since the two dialogs share this callback.
    _informationPanel->setUserName(UserStatusData::instance().name());
    _informationPanel->setUserComment(UserStatusData::instance().comment());
}
