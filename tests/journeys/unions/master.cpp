/*
 * Plays the union pages as the account "otori", the master of union 7, by tapping on the words the
 * pages show. Preparations go through onServer, which hands a test the server's realm, and the
 * checks read both the visible page and that realm. The tests cover the ordinary duties of a
 * master, a union with no place left, the slow effects of expulsion and leaving, and each listed
 * endpoint under refusal, empty answer, double tap and lost answer. Server data that a page needs
 * is changed before that page is opened.
 */
#include "client/server/api/union/board.h"
#include "client/server/api/union/unions.h"
#include "tests/journeys/unions/Unions.h"

namespace {

using sample::Realm;

TEST_F(Unions, TheMasterRunsTheUnionAndHandsItOver) {
    // No midnight comes between an expulsion and its cancellation.
    world.setClock(sample::startOfDay(world.with([](auto& game) { return game.now(); })) + sample::DAY + 43200);
    std::vector<int> applicants;
    onServer([&](Realm& realm, auto) { applicants = sample::applicantsOf(realm, 7); });
    // An ASSERT, because the ids are used by index below and a shorter list would be read past its
    // end.
    ASSERT_EQ(applicants.size(), 3U);
    // Asks the server for the player's union, so a page that merely looks right does not satisfy
    // the checks.
    const auto unionOf = [&](int id) {
        return world.with([=](auto& game) { return game.realm.players.get(id).union_id; });
    };

    arrive("otori");
    taps({"ユニオンステータス", "設定"});
    // The same text goes into both fields. The status page must later show it once masked as "***"
    // and once as typed, which tells the two treatments apart.
    fill("unionComment", "www.");
    fill("unionMemo", "www.");
    // The refusal must leave the settings page open. The next OK therefore sends the same form
    // again, and the one after it closes the message of success.
    refuseNext("chg_union", 204);
    taps({"select-ユニオン方針", "OK"});
    EXPECT_TRUE(isOn("UnionSettingPage"));
    taps({"OK", "OK", "ユニオンステータス"});
    EXPECT_TRUE(hand.shows("***") && hand.shows("www.") && hand.shows("本気モード"));
    back();

    taps({"ユニオン加入希望者", "承認-" + std::to_string(applicants[0]), "はい", "OK"});
    taps({"ユニオン加入希望者", "削除-" + std::to_string(applicants[1]), "はい", "OK"});
    EXPECT_EQ(unionOf(applicants[0]), 7);
    EXPECT_EQ(unionOf(applicants[1]), 0);

    const int wisher = applicants[1];
    reach("ユニオンメンバー勧誘");
    // Which wishers are listed depends on the id modulo 5, and one more press than the remainder
    // brings up the right group. For id 107 the remainder is 2, so the button is pressed three
    // times. Of 107 and 108 at most one can then be listed, and not if it was accepted above.
    for (int press = 0; press <= wisher % 5; ++press) tap("表示");
    for (const int other : {107, 108})
        EXPECT_EQ(hand.shows("勧誘-" + std::to_string(other)), other % 5 == wisher % 5 && other != applicants[0]);
    taps({"勧誘-" + std::to_string(wisher), "はい", "OK"});
    // The invited player needs some time to answer, so the union is checked after thirty seconds.
    pass(30);
    EXPECT_EQ(unionOf(wisher), 7);

    // A refused expulsion keeps the member page open, so the same button can be pressed again at
    // once. The second attempt succeeds and is then cancelled.
    refuseNext("delete_union_member", 204);
    taps({"ユニオンメンバー", "除名-168", "はい"});
    EXPECT_TRUE(isOn("UnionMemberPage"));
    taps({"除名-168", "はい", "OK", "ユニオンメンバー", "取消-168", "はい", "OK"});
    taps({"掲示板"});
    // The id is kept because the delete button is named after it and the post is looked for again
    // at the end.
    const std::string post = messages().front()->chatId;
    taps({"メンバー"});
    hand.drag({600, 150}, {600, 550}, 3);
    taps({"delete-" + post, "はい", "OK"});
    EXPECT_EQ(std::ranges::count(messages(), post, &BBSBalloonData::chatId), 0);

    taps({"closeBoard", "ユニオンステータス", "マスター交代"});
    // reach also presses what it finds, so the question is already open when the next tap says
    // yes.
    reach("交代-168");
    taps({"はい", "OK"});
    // Having handed the union over, the player stays a member but loses the master's entry for
    // applicants.
    EXPECT_TRUE(isOn("UnionJoinedTopPage") && !hand.shows("ユニオン加入希望者"));
}

TEST_F(Unions, TheLastOfTwentyCanBePressed) {
    onServer([](Realm& realm, auto) {
        // Fifteen more players fill the union to its limit, so accepting and inviting must both
        // end with the message that it is full.
        for (int id = 133; id < 148; ++id) realm.players.change(id).union_id = 7;
        realm.of<sample::Membership>(171).point = 0;
    });
    arrive("otori");
    taps({"ユニオンメンバー"});
    reach("除名-171");
    // Both questions are answered with no. A real expulsion would free a place and spoil the
    // checks for a full union.
    taps({"いいえ", "footerCommon_icon_union", "ユニオンステータス", "マスター交代"});
    reach("交代-171");
    taps({"いいえ", "footerCommon_icon_union", "ユニオン加入希望者", "承認", "はい"});
    EXPECT_TRUE(hand.shows("このユニオンは満員です。"));
    taps({"OK", "footerCommon_icon_union"});
    reach("ユニオンメンバー勧誘");
    reach("勧誘-179");
    taps({"はい"});
    EXPECT_TRUE(hand.shows("このユニオンは満員です。"));
}

TEST_F(Unions, ExpulsionsSuccessionAndLongAbsences) {
    arrive("otori");
    taps({"ユニオンメンバー", "除名-168", "はい", "OK"});
    // Counted after the expulsion was asked for, so the ten posts expected below are those that
    // three days add.
    const std::size_t posts = messages().size();
    pass(3 * sample::DAY);
    EXPECT_EQ(messages(BBSTabData::TAB_TYPE_INFO).front()->body, "カリヨンさんが除名されました。");
    EXPECT_EQ(messages().size(), posts + 10);
    onServer([](Realm& realm, auto now) {
        // The points are raised before the master leaves, since the successor is settled within
        // that call.
        realm.of<sample::Membership>(170).point = 99999;
        sample::leave(realm, 3, now);
        EXPECT_EQ(realm.unions.get(7).master_id, 170);
        // Once player 106 has left, union 6 must be gone from the realm and not remain without
        // members.
        sample::leave(realm, 106, now);
        EXPECT_FALSE(realm.unions.has(6));
    });
}

// The server complains of every field that is missing or too much.
TEST_F(Unions, EveryEndpointBearsARefusalAnEmptyAnswerADoubleTapAndALostAnswer) {
    arrive("otori");
    PageController::addPage("MyPage"); // nothing polls there
    rest();
    int applicant = 0;
    onServer([&](Realm& realm, auto now) {
        applicant = sample::applicantsOf(realm, 7).front();
        sample::leaveReward(realm, 3, "", {{.item_type = 5, .item_id = 3, .item_num = 2}}, now);
    });
    std::string reward, post;
    onServer([&](Realm& realm, auto) {
        // The reward was left last, so its post stands at the back. The front one is a different
        // post, which can be deleted without losing the reward.
        const auto& chats = realm.of<sample::Board>(7).chats;
        reward = std::to_string(chats.back().chat_id);
        post = std::to_string(chats.front().chat_id);
    });
    using To = const UnionCallbacks&;
    const std::vector<TUserPresentBoxModelData> nothing;
    // The order of the rows matters, because the last round of each row really changes the server.
    // The union is handed to 168 before the player leaves it, and the rows for a player without a
    // union come after that. The invitation goes to whichever of 107 and 108 is not the applicant
    // accepted in the next row.
    const std::pair<const char*, std::function<bool(To)>> cases[] = {
        {"get_union_status", [](To to) { return send<GetUnionStatusAPI>(to); }},
        {"chg_union", [](To to) { return send<ChgUnionAPI>("鐘", 1, 2, "a", "b", to); }},
        {"get_union_member_list", [](To to) { return send<GetUnionMemberListAPI>(to); }},
        {"delete_union_member", [](To to) { return send<DeleteUnionMemberAPI>(171, to); }},
        {"cancel_delete_union_member", [](To to) { return send<CancelDeleteUnionMemberAPI>(169, to); }},
        {"get_union_member_request_list", [](To to) { return send<GetUnionMemberRequestListAPI>(to); }},
        {"search_union_member", [](To to) { return send<SearchUnionMemberAPI>(to); }},
        {"exec_union_member_invitation",
         [&](To to) { return send<ExecUnionMemberInvitationAPI>(applicant == 107 ? 108 : 107, to); }},
        {"put_union_member_request", [&](To to) { return send<PutUnionMemberRequestAPI>(applicant, 1, to); }},
        {"exec_union_chat", [](To to) { return send<ExecUnionChatAPI>("一度だけ", to); }},
        {"delete_union_chat", [&](To to) { return send<DeleteUnionChatAPI>(post, to); }},
        {"receive_union_attack_charisma_items",
         [&](To to) { return send<ReceiveUnionAttackCharismaItemsAPI>(reward, reward, nothing, to); }},
        {"chg_union_leader", [](To to) { return send<ChgUnionLeaderAPI>(168, to); }},
        {"secession_union", [](To to) { return send<SecessionUnionAPI>(to); }},
        {"search_union", [](To to) { return send<SearchUnionAPI>("", 0, 0, to); }},
        {"set_union_invitation", [](To to) { return send<SetUnionInvitationAPI>(0, to); }},
        {"get_union_member_invitation_list", [](To to) { return send<GetUnionMemberInvitationList>(to); }},
        {"create_union_member_apply", [](To to) { return send<CreateUnionMemberApplyAPI>(5, to); }},
        {"create_union", [](To to) { return send<CreateUnionAPI>("新", 1, 1, "", to); }},
    };
    for (const auto& [endpoint, sendIt] : cases) {
        SCOPED_TRACE(endpoint);
        std::string heard;
        // Each answer leaves one word in this text, so a callback that is missing, doubled or out
        // of order shows in the comparison at the end of the round.
        const UnionCallbacks to{[&](const Value& answer) { heard += answer["status"].toText() + " "; },
                                [&] { heard += "refused ", DialogController::closeAll(); }};
        refuseNext(endpoint);
        sendIt(to);
        waitFor("だめです。");
        taps({"OK"});
        world.next(endpoint,
                   {.status = 204, .rewrite = [](Value answer) {
                        answer.set("data", Value{{"charisma_items", Value::map()}}); // a reward has to say so much
                        return answer;
                    }});
        EXPECT_TRUE(sendIt(to));
        // The first request is still under way, so the second must be turned down without calling
        // back. Otherwise "204 " would be heard twice.
        EXPECT_FALSE(sendIt(to));
        rest();
        // The server has done the work but the client does not hear of it. The retry must bring
        // the ordinary answer without doing the work again.
        loseNextAnswer(endpoint);
        sendIt(to);
        taps({"リトライ"});
        EXPECT_EQ(heard, "refused 204 200 ");
    }
    onServer([](Realm& realm, auto) {
        // The chat line was sent in several rounds, yet the board may hold it once.
        EXPECT_EQ(std::ranges::count(realm.of<sample::Board>(7).chats, "一度だけ", &sample::Chat::text), 1);
    });
    expectSameAsServer();
}

} // namespace
