// What the journeys through the unions share.
#pragma once

#include "client/database/model/device.h"
#include "client/server/data/UserStatusData.h"
#include "client/ui/page/union/bbs/BBSBalloonPanel.h"
#include "client/ui/page/union/bbs/BBSScrollView.h"
#include "client/ui/page/union/bbs/BBSTabDataPeriodicGetter.h"
#include "client/ui/scenario/ScenarioPlayer.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/InputTextManager.h"
#include "client/ui/shell/MainGpuSprite.h"
#include "client/ui/shell/PageController.h"
#include "client/utils/DateUtil.h"
#include "sample/server/unionRules.h"
#include "tests/support/Steps.h"

#include <gmock/gmock.h>

using stage::Value;

inline BBSTabDataPeriodicGetter& poller() {
    return BBSTabDataPeriodicGetter::instance();
}

// Refers to the live list in the poller's store, with the highest id first. A poll may shift what
// an index means, so copy an id before anything new can come.
inline const BBSBalloonList& messages(int tab = BBSTabData::TAB_TYPE_MEMBER) {
    return poller().tabDataManager().getTabData(tab).balloonDataList;
}

template <class Base> class UnionsOf : public StepsOf<Base> {
protected:
    using Steps = StepsOf<Base>;
    using Steps::hand, Steps::rest, Steps::tap, Steps::taps, Steps::closeNews, Steps::world;

    // No union battle: what it writes on the board depends on the hour.
    void SetUp() override { world.configure("union_battle_period", Value::list()); }
    // On the union's top page, with the tutorial behind.
    void arrive(const std::string& account) {
        // Set on the server before the login, so the client already finds the tutorial done when
        // the union's page opens.
        world.changePlayer(account, [](sample::Player& player, auto&) { player.status.unionTutorialFlg = 1; });
        this->goHome(account);
        closeNews();
        taps({"footerCommon_icon_union"});
    }
    void fill(std::string_view area, std::string_view text) {
        rest();
        // Fills each area of that name. If there is none, nothing happens here, and the test fails
        // only at a later step.
        for (InputTextDisplayArea* const each : seen<InputTextDisplayArea>())
            if (each->name() == area) each->setText(text);
    }
    void search(std::string_view name) {
        tap("ユニオン検索");
        fill("unionName", name);
        for (int i = 0; i < 4; ++i) tap("select-ユニオン方針");
        taps({"select-加入制限", "select-加入制限", "検索する"});
    }
    // Drags the list up until the button can be pressed.
    void reach(std::string_view name) {
        rest();
        // In view means that the lower edge lies above 525. A button that is merely present
        // further down the list does not count.
        const auto isInView = [&] {
            return std::ranges::any_of(seen<stage::DisplayObject>(), [&](const auto* it) {
                return it->name() == name && it->bounds(MainGpuSprite::instance()).bottom() < 525;
            });
        };
        // Gives up after 20 drags of 250 each, with 25 frames for the list to settle after each
        // one. The tap below is tried in either case, so a missing button shows up there.
        for (int drags = 0; drags < 20 && !isInView(); ++drags) {
            hand.drag({700, 450}, {700, 200}, 3);
            hand.frames(25);
        }
        tap(name);
    }
    // On the server's clock and on the stage's.
    void pass(int seconds) {
        world.moveClock(seconds);
        // The server's clock jumps the whole way, but the stage runs eleven rounds at most:
        // pass(3600) is an hour for the server and eleven rounds here. That still leaves room for
        // a poll, which the tests expect within ten. Waiting for idle in each round lets an answer
        // arrive before the next second begins.
        for (int second = 0; second < std::min(seconds, 11); ++second) hand.frames(1, 1), hand.untilIdle();
        rest();
    }
    void onServer(const std::function<void(sample::Realm&, std::int64_t now)>& change) {
        // Changes the server alone; the client learns of it when it next asks.
        world.with([&](auto& game) { change(game.realm, game.now()); });
    }
    void refuseNext(const std::string& endpoint, int status = 500) {
        world.next(endpoint, {.status = status, .message = "だめです。"});
    }
    // Where the sample server would send no list at all.
    void emptyNext(const std::string& endpoint) {
        // Only the data is replaced, by an empty list; the rest of the server's answer stays as it
        // was.
        world.next(endpoint, {.rewrite = [](Value answer) {
                       answer.set("data", Value::list());
                       return answer;
                   }});
    }
    // A dialog on top counts as not being there, so this also shows that no alert was left open.
    static bool isOn(std::string_view page) {
        return PageController::isCurrent(page) && !DialogController::currentDialog();
    }
};

class Unions : public UnionsOf<Journey> {};
