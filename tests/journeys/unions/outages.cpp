// What the client asks of the server by itself fails, each endpoint alone and for good. The player goes on.
#include "client/server/api/session/GetMyPageDataAPI.h"
#include "tests/journeys/unions/Unions.h"

using sample::Trouble;

namespace {

// Runs the same journey once for each way a request can fail, given as the test's parameter.
class Outage : public Unions, public testing::WithParamInterface<Trouble> {};

TEST_P(Outage, OfOneEndpointHoldsNobodyUp) {
    // With the flag at 0 the tutorial is still due, so the client has a reason to call the
    // endpoint that stores it.
    world.changePlayer("otori", [](sample::Player& player, auto&) { player.status.unionTutorialFlg = 0; });
    goHome("otori");
    closeNews();
    for (const char* const endpoint :
         {"chg_gvg_tutorial_status", "get_mypage_data", "get_union_chat", "get_union_battle_status"}) {
        SCOPED_TRACE(endpoint);
        world.fail(endpoint, GetParam());
        taps({"footerCommon_icon_union"});
        // The scene may come again for as long as its end could not be stored, so it is heard out
        // when it is there and not demanded.
        if (!seen<ScenarioPlayer>().empty()) listen();
        // Forty seconds let the client's own polling run into the failure while the page is open.
        pass(40);
        EXPECT_TRUE(isOn("UnionJoinedTopPage"));
        taps({"掲示板"});
        // The endpoint's name serves as the message, so the four rounds leave four different
        // posts, which the count at the end relies on.
        fill("chatInput", endpoint);
        taps({"送信", "closeBoard"});            // it needs the token
        GetMyPageDataAPI::lastGetDataTime() = 0; // as after an hour
        taps({"footerCommon_icon_home"});
        EXPECT_TRUE(isOn("MyPage"));
        // An empty trouble ends the outage, so the next round has a single broken endpoint again.
        world.fail(endpoint, {});
    }
    taps({"footerCommon_icon_union"});
    // With the line whole again, a last visit must store the flag that failed earlier.
    EXPECT_EQ(playerOnServer().status.unionTutorialFlg, 1);
    EXPECT_THAT(messages(), testing::SizeIs(testing::Ge(4U)));
    expectSameAsServer();
}
INSTANTIATE_TEST_SUITE_P(Way, Outage,
                         testing::Values(Trouble{.status = 404}, Trouble{.status = 408}, Trouble{.status = 500},
                                         Trouble{.status = 503}, Trouble{.line = Trouble::Line::Garbled},
                                         Trouble{.line = Trouble::Line::Lost}, Trouble{.line = Trouble::Line::Dead}),
                         [](const auto& it) {
                             // GoogleTest wants a distinct name for each parameter. The three
                             // troubles of the line share one status, so the kind of line has to
                             // be part of the name.
                             return "Status" + std::to_string(it.param.status) + "Line" +
                                    std::to_string(static_cast<int>(it.param.line));
                         });

} // namespace
