/*
 * Takes pictures of the friend pages and of the menu, at both widths. Each test logs in once and
 * then walks from page to page, so a picture depends on what the steps before it left behind. Rows
 * are changed directly in the client's tables to reach states the sample player doesn't have, and
 * the emptying of tables comes last because the earlier pictures need their content.
 */
#include "client/database/model/player.h"
#include "client/ui/page/friend/cardPages.h"
#include "stage/system/System.h"
#include "tests/journeys/friends/Social.h"

namespace {

using SocialPictures = SocialOf<PicturedJourney>;
AT_BOTH_WIDTHS(SocialPictures);

TEST_P(SocialPictures, OfFriends) {
    arrive("otori");
    open("FriendMenuPage");
    picture("friend-menu");
    tap("フレンド招待");
    picture("friend-invite");
    open("FriendMenuPage", "フレンド検索");
    type(MUGI);
    picture("friend-search", {{"character_00004", "her feet are behind the footer"}});
    tap("検索する");
    waitFor("申請する");
    picture("friend-found");
    tap("申請する");
    confirm("フレンド申請が完了しました");
    open("FriendMenuPage", "フレンド申請");
    picture("friend-requests");
    tap("削除");
    picture("friend-question");

    // Both start as copies of a real friend, so whatever isn't set below stays plausible. One gets
    // the long texts and a rank of three digits, the other a leader whose kind isn't meant to be
    // found.
    TUserFriendListModelData longest = *TUserFriendListModel::findone(), unknown = longest;
    longest.user_friend_list_id = unknown.user_friend_list_id = 0;
    longest.name = "鐘鐘鐘鐘鐘鐘鐘鐘鐘鐘鐘鐘";
    longest.comment = "響響響響響響響響響響響響響響響";
    longest.rank = 999;
    unknown.leader_unit_mst_id = 99999;
    TUserFriendListModel::del({{"name", "すみれ"}});
    TUserFriendListModel::insert(longest);
    TUserFriendListModel::insert(unknown);
    open("FriendMenuPage", "フレンドリスト");
    picture("friend-list");
    tap(longest.name);
    picture("friend-longest");
    // Opened directly with the record, without a tap in the list.
    PageController::addPage<FriendListDetailPage>({unknown});
    picture("friend-unknown-leader");

    TUserFriendListModel::delAll();
    TUserFriendRequestModel::delAll();
    TUserFriendApplyModel::delAll();
    open("FriendListPage");
    picture("friend-list-empty");
    open("FriendRequestPage");
    picture("friend-requests-empty");
}

TEST_P(SocialPictures, OfTheMenu) {
    arrive("kayoi");
    // Opens the page anew for each picture, so a dialog from the picture before isn't in the way.
    const auto show = [this](const char* menu, const char* entry, const std::string& name) {
        open(menu, entry);
        picture("menu-" + name);
    };
    show("OtherMenuPage", "", "top");
    show("ProfilePage", "", "profile");
    show("ProfilePage", "名前変更", "name");
    show("ProfilePage", "メッセージ変更", "message");
    show("OptionPage", "", "sound");
    show("OptionPage", "プッシュ通知", "push");
    show("OptionPage", "アカウント登録", "account");
    // Goes on in the account dialog that the line above has opened and pictured.
    tap("開始");
    type("a.very.long.address.indeed@kane.example", 0);
    type("ABCDEFGHIJKLMNOP", 1);
    picture("menu-register");
    tap("登録");
    waitFor("アカウント登録完了");
    picture("menu-registered");
    show("CampaignPage", "", "campaigns");
    show("CampaignPage", "おさそいの鐘", "invitation");
    // Tapped while the invitation is open, so the code dialog takes its place.
    tap("キャンペーンコード");
    type("DINGDONG2020DINGDONG");
    picture("menu-code");
    show("HelpCategoryListPage", "", "help");
    show("HelpCategoryListPage", "クエスト", "help-entry");
    show("SupportMenuPage", "", "support");
    show("SupportMenuPage", "購入について", "support-mail");
    show("OtherPage", "", "other");
    show("TermsOfServicePage", "", "terms");
    show("PrivacyPolicyPage", "", "privacy");
    show("ActOnSettlementSignagePage", "", "settlement");
    show("ActOnSCTSignagePage", "", "transactions");
    show("PurchaseInformationPage", "", "purchases");
    // Comes last, since the profile further up is pictured with its deck.
    TUserDeckModel::delAll();
    show("ProfilePage", "", "profile-without-deck");
}

} // namespace
