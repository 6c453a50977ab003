// What the journeys through the unions share.
#pragma once

#include "client/database/model/device.h"
#include "client/server/data/UserStatusData.h"
#include "client/ui/core/DialogController.h"
#include "client/ui/core/InputTextManager.h"
#include "client/ui/core/MainGpuSprite.h"
#include "client/ui/core/PageController.h"
#include "client/ui/page/union/bbs/BBSBalloonPanel.h"
#include "client/ui/page/union/bbs/BBSScrollView.h"
#include "client/ui/page/union/bbs/BBSTabDataPeriodicGetter.h"
#include "client/ui/scenario/ScenarioPlayer.h"
#include "client/utils/DateUtil.h"
#include "sample/server/unionRules.h"
#include "tests/support/Journey.h"

#include <gmock/gmock.h>

using stage::Value;

// What is visible of that class.
template <class T> std::vector<T*> seen(stage::DisplayObject& within = *MainGpuSprite::instance()) {
    std::vector<T*> found;
    if (!within.visible()) return found;
    if (T* const it = dynamic_cast<T*>(&within)) found.push_back(it);
    if (const auto* const container = dynamic_cast<stage::Container*>(&within))
        for (const auto& child : container->children())
            for (T* const it : seen<T>(*child)) found.push_back(it);
    return found;
}

inline bool showsPart(std::string_view part) {
    return std::ranges::any_of(seen<stage::TextField>(),
                               [&](const auto* text) { return text->shown().find(part) != std::string::npos; });
}

inline BBSTabDataPeriodicGetter& poller() {
    return BBSTabDataPeriodicGetter::instance();
}

inline const BBSBalloonList& messages(int tab = BBSTabData::TAB_TYPE_MEMBER) {
    return poller().tabDataManager().getTabData(tab).balloonDataList;
}

template <class Base> class UnionsOf : public Base {
protected:
    using Base::hand, Base::rest, Base::tap, Base::waitFor, Base::world;

    // No union battle: what it writes on the board depends on the hour.
    void SetUp() override { world.configure("union_battle_period", Value::list()); }
    void closeNews() {
        rest();
        if (hand.shows("閉じる")) tap("閉じる");
    }
    // On the union's top page, with the tutorial behind.
    void arrive(const std::string& account) {
        world.changePlayer(account, [](sample::Player& player, auto&) { player.status.unionTutorialFlg = 1; });
        this->goHome(account);
        closeNews();
        taps({"footerCommon_icon_union"});
    }
    void taps(std::initializer_list<std::string_view> texts) {
        for (const std::string_view text : texts) tap(text);
        rest();
        rest(); // the page that an answer has opened
    }
    void back() {
        rest();
        this->goBack();
        rest();
    }
    void fill(std::string_view area, std::string_view text) {
        rest();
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
        const auto isInView = [&] {
            return std::ranges::any_of(seen<stage::DisplayObject>(), [&](const auto* it) {
                return it->name() == name && it->bounds(MainGpuSprite::instance()).bottom() < 525;
            });
        };
        for (int drags = 0; drags < 20 && !isInView(); ++drags) {
            hand.drag({700, 450}, {700, 200}, 3);
            hand.frames(25);
        }
        tap(name);
    }
    // Taps through a scene. Answers the number of its messages.
    int listen(const std::function<void(int row)>& each = nullptr) {
        hand.until([] { return !seen<ScenarioPlayer>().empty(); }, "a scene");
        for (int row = 0;; ++row) {
            const auto isOver = [] { return seen<ScenarioPlayer>().empty() || DialogController::currentDialog(); };
            hand.until([&] { return isOver() || seen<ScenarioPlayer>().front()->isWaitingForTap(); }, "a message");
            if (isOver()) return row;
            if (each) each(row);
            hand.tap(ScenarioPlayer::TOUCH_AREA_NAME);
        }
    }
    // On the server's clock and on the stage's.
    void pass(int seconds) {
        world.moveClock(seconds);
        for (int second = 0; second < std::min(seconds, 11); ++second) hand.frames(1, 1), hand.untilIdle();
        rest();
    }
    void onServer(const std::function<void(sample::Realm&, std::int64_t now)>& change) {
        world.with([&](auto& game) { change(game.realm, game.now()); });
    }
    void refuseNext(const std::string& endpoint, int status = 500) {
        world.next(endpoint, {.status = status, .message = "だめです。"});
    }
    static bool isOn(std::string_view page) {
        return PageController::isCurrent(page) && !DialogController::currentDialog();
    }
};

class Unions : public UnionsOf<Journey> {};
