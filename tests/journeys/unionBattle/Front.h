// What the journeys through the union battle share. They begin on one day, in the third window.
#pragma once

#include "client/server/api/union/unionBattle.h"
#include "client/ui/page/union/battle/TacticalSituationPanel.h"
#include "client/ui/page/union/battle/boardParts.h"
#include "sample/server/unionFront.h"
#include "tests/journeys/unions/Unions.h"

#include <mutex>

// Sets the stage for journeys through the union battle: a fixed clock, a count of requests, a line
// that can be cut, and made-up statuses to show on a board. FrontOf installs the clock and the
// intercept callback in SetUp(); a test then arrives at the board and moves on by setTime() or
// seconds(). The builders of values make a status that showBoard() can display without the server.
// What the battle has changed is read from the server's own state. The board counts as present
// only once its union panels are there.
inline TacticalSituationPanel* battleBoard() {
    const auto boards = seen<TacticalSituationPanel>();
    return boards.empty() || boards.front()->unionInfoPanelList().empty() ? nullptr : boards.front();
}

inline int commandPoints() {
    return UserStatusData::instance().unionCP();
}

// A status of the unions 12 (the player's), 7, 19 and 30.
inline Value statusWith(const Value::List& commands, const std::string& ownName = "十三番鐘") {
    const auto entry = [](int id, const std::string& name, int point) {
        return Value{{"union_id", id}, {"name", name}, {"point", point}};
    };
    // The player's union and union 7 are tied at 900, and the list is not in the order of the
    // points, so a board has to deal with both.
    return {{"data", Value{{"my_union_id", 12},
                           {"yell_correction", 0.125},
                           {"pray_correction", 15},
                           {"combo_num", 1234},
                           {"ranking", Value::list({entry(30, "三十", 100), entry(12, ownName, 900),
                                                    entry(7, "七", 900), entry(19, "十九", 500)})},
                           {"command_history", Value::list(commands)}}}};
}
// By default a won or lost attack differs only in the result, and the user is 999, so pass another
// one where it matters who attacks.
inline Value attackOf(int from, int to, int unit = 22, int result = 1, int user = 999) {
    return {{"command", 3},    {"union_id", from},       {"to_union_id", to},
            {"user_id", user}, {"leader_unit_id", unit}, {"result", result}};
}
inline Value supportOf(int command, int unionId) {
    return {{"command", command}, {"union_id", unionId}};
}

// A template so that the same front can stand on different journeys. Members of the dependent base
// are found only through the using lines or through this->.
template <class Base> class FrontOf : public UnionsOf<Base> {
protected:
    using Base::hand, Base::rest, Base::tap, Base::world;

    void SetUp() override {
        // The day after the server's present one, so setting the clock moves it forward. Every
        // later time counts from this midnight: 13:00 is 46800 seconds after it.
        _day = sample::startOfDay(world.with([](auto& game) { return game.now(); })) + sample::DAY;
        setTime(13, 0);
        world.intercept([this](const std::string& endpoint, const sample::Fields&) {
            const std::lock_guard lock(_mutex);
            // Counted before the line is considered, so requests that are lost while offline are
            // included.
            ++_asked[endpoint];
            return _isOffline ? sample::Trouble{.line = sample::Trouble::Line::Lost} : sample::Trouble();
        });
    }
    void TearDown() override {
        // The callback refers to this object and its mutex, so it has to go before the base takes
        // the rest down.
        world.intercept(nullptr);
        Base::TearDown();
    }
    void setTime(int hours, int minutes, int seconds = 0) {
        world.setClock(_day + hours * 3600 + minutes * 60 + seconds);
    }
    void setOffline(bool value) {
        const std::lock_guard lock(_mutex);
        _isOffline = value;
    }
    [[nodiscard]] int asked(const std::string& endpoint) {
        const std::lock_guard lock(_mutex);
        // Not const, because an endpoint that was never asked for is entered with 0 and gives 0.
        return _asked[endpoint];
    }

    void untilBoard() {
        // The board can be there while the page change still runs, and touches made then might be
        // lost; both are waited for.
        hand.until([] { return battleBoard() && !PageController::isExecuting(); }, "the board", 600);
        rest();
    }
    void arriveAtBoard(const std::string& account = "otori") {
        this->arrive(account);
        untilBoard();
    }
    // In place of the page's own, which would hear the server's answers.
    TacticalSituationPanel& showBoard(const Value& status) {
        TacticalSituationPanel& own = *battleBoard();
        const auto board =
            own.parent()->addChild(create<TacticalSituationPanel>(GetUnionBattleStatusAPI::situationIn(status)));
        // The page's board is only hidden, since the page may still use it. The new one stands
        // beside it and belongs to the same parent, which keeps the returned reference valid.
        own.setVisible(false);
        return *board;
    }
    void seconds(double count) {
        // Thirty frames to the second; half a second is 15 frames. Waiting for idleness after each
        // lets answers arrive in between.
        for (int frame = 0; frame < count * 30; ++frame) hand.frames(1), hand.untilIdle();
    }
    [[nodiscard]] int pointsOnServer(int unionId = 7) {
        return world.with([&](auto& game) { return game.realm.template of<sample::Front>(unionId).sides.at(0).point; });
    }
    // What the player has contributed: unlike the union's points, nobody else changes it.
    [[nodiscard]] int merit() {
        const int id = UserStatusData::instance().userId();
        return world.with([&](auto& game) { return sample::membershipOf(game.realm, id).point; });
    }
    // Goes as far as the button that sends the attack and leaves that touch to the caller, who can
    // change the clock or the line before it.
    void chooseAttack(int position = 2) {
        tap("union-card-" + std::to_string(position));
        this->waitFor("助っ人選択");
        rest();
        hand.tap({640, 180});
        this->waitFor("進軍する");
    }

private:
    std::int64_t _day = 0;
    // Guards the count and the offline flag, which the callback and the test both use.
    std::mutex _mutex;
    std::map<std::string, int> _asked;
    bool _isOffline = false;
};

class Front : public FrontOf<Journey> {};
