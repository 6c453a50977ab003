#include "tests/support/RandomPlayer.h"

#include "app/Newcomer.h"
#include "client/database/model/device.h"
#include "client/database/model/player.h"
#include "client/server/data/UserStatusData.h"
#include "client/ui/common/Footer.h"
#include "client/ui/common/Header.h"
#include "client/ui/core/ConnectingView.h"
#include "client/ui/core/DialogController.h"
#include "client/ui/core/LayerViewBase.h"
#include "client/ui/core/LoadingView.h"
#include "client/ui/core/MainGpuSprite.h"
#include "client/ui/core/PageController.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstdlib>

namespace {

int fromEnvironment(const char* name, int usual) {
    const char* const text = std::getenv(name);
    return text ? std::atoi(text) : usual;
}

// A show locks header and footer for as long as it lasts.
bool isInShow() {
    for (const int layer : {DisplayPriorityKey::MEDIUM_HIGH, DisplayPriorityKey::HIGH})
        for (const auto& it : MainGpuSprite::instance()->getLayerByPriority(layer).children())
            if (dynamic_cast<LayerViewBase*>(it.get())) return true;
    return false;
}

} // namespace

void RandomPlayer::TearDown() {
    forgetErrors(); // lost downloads
    Journey::TearDown();
}

int RandomPlayer::upTo(int most) {
    return std::uniform_int_distribution(0, most)(_random);
}
bool RandomPlayer::oneIn(int count) {
    return upTo(count - 1) == 0;
}

// The middles of everything that hears a finger there.
std::vector<stage::Point> RandomPlayer::targets() const {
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
stage::Point RandomPlayer::somewhere() {
    const std::vector<stage::Point> all = targets();
    if (all.empty() || oneIn(4)) return {1.0 * upTo(stage.width()), 1.0 * upTo(640)};
    return all[static_cast<std::size_t>(upTo(static_cast<int>(all.size()) - 1))];
}

void RandomPlayer::note(const std::string& what) {
    _touches.push_back(what);
    if (_touches.size() > 20) _touches.pop_front();
}
void RandomPlayer::tapSomewhere() {
    const stage::Point point = somewhere();
    note(fmt::format("tap {:.0f}, {:.0f}", point.x, point.y));
    hand.tap(point);
}
void RandomPlayer::pass(int frames) {
    hand.frames(frames);
    _played += frames / 30.0;
    if (!oneIn(5)) hand.untilIdle();
}

// Everything that was received waits again.
void RandomPlayer::letAnHourPass() {
    note("an hour passes");
    world.moveClock(3600);
    world.with([](sample::GameServer& game) {
        game.change([&] {
            const int id = UserStatusData::instance().userId();
            if (!game.realm.players.has(id)) return; // nobody has logged in yet
            for (auto& present : game.realm.players.change(id).presents) present.received = 0;
            for (auto& mission : game.realm.players.change(id).missions) mission.received = 0;
        });
    });
}

// Much may happen between a press and its lift, also in one that is short enough to be a tap.
void RandomPlayer::pressAndWait() {
    const stage::Point point = somewhere();
    if (oneIn(3)) tapSomewhere(); // what it asks of the server arrives under the finger
    note(fmt::format("press {:.0f}, {:.0f}", point.x, point.y));
    hand.press(point);
    if (oneIn(2)) hand.untilIdle();
    if (oneIn(2)) {
        note("back");
        goBack();
    }
    pass(upTo(oneIn(3) ? 40 : 8));
    note("lift");
    hand.lift();
}

void RandomPlayer::doSomething() {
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
    case 2:
    case 8:
    case 9:
        pressAndWait();
        break;
    case 3:
        tapSomewhere();
        tapSomewhere();
        break;
    case 4:
        if (_played < _nextLoss) break; // each waits for its request
        note("the next answer is lost");
        world.next("", {.line = sample::Trouble::Line::Lost});
        _nextLoss = _played + 30;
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
bool RandomPlayer::isErrorShown() const {
    return (hand.shows("通信エラー") || hand.shows("エラーが発生しました")) && !hand.shows("リトライ");
}
// As somebody who only wants to get on.
void RandomPlayer::goOn() {
    for (const std::string& words : _words) {
        try {
            if (!hand.shows(words)) continue;
            hand.tap(words);
            note(words);
        } catch (const std::runtime_error&) { // something lies above it
        }
    }
}
// With a stray touch now and then. A question about the line is for the caller to answer.
void RandomPlayer::playTutorial() {
    Newcomer newcomer(stage);
    const auto isOver = [&] {
        if (!newcomer.isInTutorial() || hand.shows("リトライ")) return true;
        if (oneIn(20)) oneIn(4) ? goBack() : tapSomewhere();
        return false;
    };
    newcomer.playUntil(isOver, "the end of the tutorial");
}
void RandomPlayer::findTheWayHome() {
    for (int i = 0; i < 100; ++i) {
        rest();
        for (int frame = 0; frame < 300 && !stage.isIdle(); ++frame) { // a battle downloads its files one by one
            hand.untilIdle();
            hand.frames(1);
        }
        playTutorial();
        if (!Footer::instance().touchable()) rest(); // a show that is still loading is not on its layer yet
        const bool isClear = !DialogController::currentDialog() && !DialogController::isExecuting() &&
                             !PageController::isExecuting() && !ConnectingView::instance().isShowing() &&
                             !LoadingView::instance().isShowing() && !hand.shows("閉じる") && !isInShow();
        if (isClear && !Newcomer(stage).isInTutorial() && Footer::instance().isOnStage()) {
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

void RandomPlayer::play(const Outing& outing) {
    const int seed = fromEnvironment("PLAY_SEED", 1);
    const double seconds = 60 * fromEnvironment("PLAY_MINUTES", outing.minutes);
    _random.seed(static_cast<unsigned>(seed));
    _words = outing.words;
    _words.insert(_words.end(),
                  {"リトライ", "閉じる", "同意する", "はじめてプレイする", "お任せ", "OK", "画面をタッチしてください"});
    std::string failure;
    try {
        start();
        if (!outing.account.empty()) become(outing.account);
        if (outing.visit) goHome();
        while (_played < seconds && !HasFailure() && failure.empty()) {
            if (outing.visit) {
                note("sets out");
                outing.visit();
                rest();
            }
            for (int i = 0; i < outing.moves && failure.empty(); ++i) {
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
    for (const std::string& touch : _touches) last += touch + "\n";
    FAIL() << failure << "\nPLAY_SEED=" << seed << ", after " << _played << " seconds and these touches:\n"
           << last << hand.tree();
}
