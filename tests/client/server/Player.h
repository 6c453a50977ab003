// A player at the title of the real game, with the sample world at the other end of the line.
#pragma once

#include "client/database/model/player.h"
#include "client/server/api/session/GetAppDataAPI.h"
#include "client/server/api/session/StartAPI.h"
#include "client/server/data/UserStatusData.h"
#include "client/ui/shell/ConnectingView.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/PageController.h"
#include "sample/server/SampleWorld.h"
#include "tests/support/GameTest.h"

#include <gmock/gmock.h>

using sample::Trouble;
using stage::Value;

// Any endpoint, with nothing of its own.
template <class Base> class Ask final : public Base {
public:
    Ask(std::string file, Value fields, APIBase::Callback done)
        : Base({.file = std::move(file), .urlVariables = std::move(fields), .completeCallback = std::move(done)}) {}
};
using Change = Ask<UpdateRequestAPIBase>;

// An answer that lacks something.
[[nodiscard]] inline Value without(const char* member, Value answer) {
    answer.remove(member);
    return answer;
}

class PlayerTest : public GameTest {
protected:
    PlayerTest() {
        world.start();
        world.introduce(Settings::instance());
        start();
    }
    void TearDown() override {
        hand.until(isAtRest, "the end of what was begun");
        EXPECT_THAT(world.with([](auto& game) { return game.complaints; }), testing::IsEmpty());
        GameTest::TearDown();
    }

    // Sends it and waits for its answer.
    template <class API, class... Args> Value ask(Args&&... args) {
        Value result;
        EXPECT_TRUE(send<API>(std::forward<Args>(args)..., [&](const Value& answer) { result = answer; }));
        hand.until([&] { return !result.isNone(); }, "an answer");
        return result;
    }
    void signUp() {
        ask<StartAPI>(std::nullopt);
        ask<Change>("chg_tutorial_data", Value{{"tutorial_id", 2}, {"name", "カノン"}, {"attribute_id", 0}});
        ask<Ask<AuthenticateAPIBase>>("chg_tutorial_status", Value{{"tutorial_id", 43}});
        ask<GetAppDataAPI>();
    }
    // No page, dialog or request is on its way.
    [[nodiscard]] static bool isAtRest() {
        return !DialogController::isExecuting() && !PageController::isExecuting() &&
               !ConnectingView::instance().isShowing();
    }
    void tapSoon(const std::string& text) {
        hand.until([&] { return hand.shows(text) && isAtRest(); }, text);
        hand.frames(20); // dialogs grow into view
        hand.tap(text);
    }
    [[nodiscard]] static TUserBasicModelData user() { return TUserBasicModel::findone().value(); }

    TemporaryFolder served;
    sample::SampleWorld world{{.contents = served.path}};
};
