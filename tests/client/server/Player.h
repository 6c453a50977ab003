// A player at the title of the real game, with the sample world at the other end of the line.
#pragma once

#include "client/database/model/player.h"
#include "client/server/GetAppDataAPI.h"
#include "client/server/StartAPI.h"
#include "client/server/UserStatusData.h"
#include "sample/server/SampleWorld.h"
#include "tests/support/GameTest.h"

#include <gmock/gmock.h>

using sample::Trouble;
using stage::Value;

// Gives the reward of a mission, once.
class ReceiveMissionBonusAPI final : public UpdateRequestAPIBase {
public:
    explicit ReceiveMissionBonusAPI(int userMissionNoteId, Callback completeCallback = nullptr)
        : UpdateRequestAPIBase({.file = "receive_mission_bonus",
                                .urlVariables = {{"user_mission_note_id", userMissionNoteId}},
                                .completeCallback = std::move(completeCallback)}) {}

private:
    void okStatusProcess() override { UserStatusData::instance().parseData(data()["user_status"]); }
};

class ChangeTutorialAPI final : public UpdateRequestAPIBase {
public:
    explicit ChangeTutorialAPI(Callback done)
        : UpdateRequestAPIBase({.file = "chg_tutorial_data",
                                .urlVariables = {{"tutorial_id", 2}, {"name", "カノン"}, {"attribute_id", 0}},
                                .completeCallback = std::move(done)}) {}
};
class EndTutorialAPI final : public AuthenticateAPIBase {
public:
    explicit EndTutorialAPI(Callback done)
        : AuthenticateAPIBase({.file = "chg_tutorial_status",
                               .urlVariables = {{"tutorial_id", 43}},
                               .completeCallback = std::move(done)}) {}
};

class PlayerTest : public GameTest {
protected:
    PlayerTest() {
        world.start();
        world.introduce(Settings::instance());
        start();
    }
    void TearDown() override {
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
        ask<ChangeTutorialAPI>();
        ask<EndTutorialAPI>();
        ask<GetAppDataAPI>();
    }
    [[nodiscard]] static TUserBasicModelData user() { return TUserBasicModel::findone().value(); }

    TemporaryFolder served;
    sample::SampleWorld world{{.contents = served.path}};
};
