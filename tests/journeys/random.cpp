// Somebody who touches everything, at any moment: too early, twice, in the middle of a change, while the line is lost.
// Wherever that leads, there has to be a way home.
//
//     PLAY_MINUTES=60 PLAY_SEED=7 ./test journeys
#include "client/database/model/device.h"
#include "client/database/model/player.h"
#include "client/server/data/UserStatusData.h"
#include "client/ui/common/Footer.h"
#include "client/ui/common/Header.h"
#include "client/ui/core/ConnectingView.h"
#include "client/ui/core/DialogController.h"
#include "client/ui/core/LoadingView.h"
#include "client/ui/core/PageController.h"
#include "tests/support/Journey.h"

#include <fmt/format.h>

#include <deque>
#include <random>

namespace {

int fromEnvironment(const char* name, int usual) {
    const char* const text = std::getenv(name);
    return text ? std::atoi(text) : usual;
}

class RandomPlayer : public Journey {
protected:
    void TearDown() override {
        forgetErrors(); // lost downloads
        Journey::TearDown();
    }

    [[nodiscard]] int upTo(int most) { return std::uniform_int_distribution(0, most)(random); }
    [[nodiscard]] bool oneIn(int count) { return upTo(count - 1) == 0; }

    // The middles of everything that hears a finger there.
    [[nodiscard]] std::vector<stage::Point> targets() const {
        std::vector<stage::Point> found;
        const std::function<void(const stage::DisplayObject&)> visit = [&](const stage::DisplayObject& object) {
            if (!object.visible()) return;
            const auto* const container = dynamic_cast<const stage::Container*>(&object);
            if (!container) return;
            if (object.hears<stage::TouchEvent>()) {
                const stage::Rect box = object.bounds(stage.root().get());
                const stage::Point middle{box.x + box.width / 2, box.y + box.height / 2};
                const stage::DisplayObject* const hit = stage.root()->hit(middle);
                if (hit && container->contains(*hit)) found.push_back(middle);
            }
            for (const auto& child : container->children()) visit(*child);
        };
        visit(*stage.root());
        return found;
    }
    [[nodiscard]] stage::Point somewhere() {
        const std::vector<stage::Point> all = targets();
        if (all.empty() || oneIn(4)) return {1.0 * upTo(stage.width()), 1.0 * upTo(640)};
        return all[static_cast<std::size_t>(upTo(static_cast<int>(all.size()) - 1))];
    }

    void note(const std::string& what) {
        touches.push_back(what);
        if (touches.size() > 20) touches.pop_front();
    }
    void tapSomewhere() {
        const stage::Point point = somewhere();
        note(fmt::format("tap {:.0f}, {:.0f}", point.x, point.y));
        hand.tap(point);
    }
    void pass(int frames) {
        hand.frames(frames);
        played += frames / 30.0;
        if (!oneIn(5)) hand.untilIdle();
    }

    // Everything that was received waits again.
    void letAnHourPass() {
        note("an hour passes");
        world.moveClock(3600);
        world.with([](sample::GameServer& game) {
            game.change([&] {
                const int id = UserStatusData::instance().userId();
                for (auto& present : game.realm.players.change(id).presents) present.received = 0;
                for (auto& mission : game.realm.players.change(id).missions) mission.received = 0;
            });
        });
    }

    void doSomething() {
        switch (upTo(15)) {
        case 0:
            note("back");
            goBack();
            break;
        case 1: {
            const stage::Point from = somewhere(), to = somewhere();
            note(fmt::format("drag {:.0f}, {:.0f} to {:.0f}, {:.0f}", from.x, from.y, to.x, to.y));
            hand.drag(from, to, upTo(10) + 1);
            break;
        }
        case 2: {
            const stage::Point point = somewhere();
            note(fmt::format("hold {:.0f}, {:.0f}", point.x, point.y));
            hand.press(point);
            pass(upTo(40));
            hand.lift();
            break;
        }
        case 3:
            tapSomewhere();
            tapSomewhere();
            break;
        case 4:
            if (played < nextLoss) break; // each waits for its request
            note("the next answer is lost");
            world.next("", {.line = sample::Trouble::Line::Lost});
            nextLoss = played + 30;
            break;
        case 5:
            note("out of reach");
            world.stop();
            tapSomewhere();
            pass(upTo(60));
            world.start();
            break;
        case 6:
            if (oneIn(5)) letAnHourPass();
            break;
        case 7:
            note("type");
            hand.type("ミナ");
            break;
        default:
            tapSomewhere();
        }
        pass(upTo(oneIn(3) ? 60 : 6));
    }

    // Lost lines are told, with a way to try again. No other error may come up.
    [[nodiscard]] bool isErrorShown() const {
        return (hand.shows("通信エラー") || hand.shows("エラーが発生しました")) && !hand.shows("リトライ");
    }
    // As somebody who only wants to get on.
    void goOn() {
        for (const char* const words :
             {"リトライ", "閉じる", "同意する", "はじめてプレイする", "お任せ", "OK", "画面をタッチしてください"}) {
            try {
                if (!hand.shows(words)) continue;
                hand.tap(words);
                note(words);
            } catch (const std::runtime_error&) { // something lies above it
            }
        }
    }
    void findTheWayHome() {
        for (int i = 0; i < 100; ++i) {
            rest();
            const bool isClear = !DialogController::currentDialog() && !DialogController::isExecuting() &&
                                 !PageController::isExecuting() && !ConnectingView::instance().isShowing() &&
                                 !LoadingView::instance().isShowing() && !hand.shows("閉じる");
            if (isClear && Footer::instance().isOnStage()) {
                ASSERT_TRUE(Header::instance().touchable() && Footer::instance().touchable()) << "they are locked";
                if (PageController::isCurrent("MyPage")) return;
            }
            if (oneIn(4)) {
                note("back");
                goBack();
            } else if (oneIn(2)) {
                tapSomewhere();
            } else {
                goOn();
            }
        }
        FAIL() << "there is no way home";
    }

    std::mt19937 random;
    std::deque<std::string> touches;
    double played = 0, nextLoss = 0; // seconds
};

TEST_F(RandomPlayer, AlwaysFindsAWayOn) {
    const int seed = fromEnvironment("PLAY_SEED", 1);
    const double seconds = 60 * fromEnvironment("PLAY_MINUTES", 3);
    random.seed(static_cast<unsigned>(seed));
    std::string failure;
    try {
        start();
        if (oneIn(2)) become("kayoi"); // else somebody new
        while (played < seconds && !HasFailure() && failure.empty()) {
            for (int i = 0; i < 40 && failure.empty(); ++i) {
                doSomething();
                if (isErrorShown()) failure = "an error came up";
            }
            if (failure.empty()) findTheWayHome();
        }
    } catch (const std::exception& error) {
        failure = error.what();
    }
    if (failure.empty() && !HasFailure()) return;
    std::string last;
    for (const std::string& touch : touches) last += touch + "\n";
    FAIL() << failure << "\nPLAY_SEED=" << seed << ", after " << played << " seconds and these touches:\n"
           << last << hand.tree();
}

} // namespace
