// Somebody who follows a list of steps as fast as the game lets them, and finds the way out of whatever comes of it.
#pragma once

#include "stage/testing/Hand.h"

#include <functional>
#include <string>
#include <vector>

namespace hostile {

class Player;

struct Step {
    Step(const char* words); // a tap on what shows this text or has this name
    Step(std::string itsName, std::function<bool(Player&)> itsAttempt)
        : name(std::move(itsName)), attempt(std::move(itsAttempt)) {}

    std::string name;
    std::function<bool(Player&)> attempt; // false: not yet
    int patience = 6;                     // attempts, each after a rest
};
using Steps = std::vector<Step>;
[[nodiscard]] Steps operator+(Steps first, const Steps& second);

[[nodiscard]] Step back();
[[nodiscard]] Step open(const char* page);                           // a short cut past the menus
[[nodiscard]] Step see(const char* words);                           // waits for them
[[nodiscard]] Step type(const char* text, std::size_t area = 0);     // into one of those on show
[[nodiscard]] Step first(const char* beginning, bool holds = false); // of the things whose names begin so
[[nodiscard]] Step reach(const char* name);                          // further down in a list
[[nodiscard]] Step at(double x, double y);
[[nodiscard]] Step touchUntil(const char* words); // through a show
[[nodiscard]] Step pass(int seconds);
[[nodiscard]] Step act(const char* name, std::function<void()> deed);
[[nodiscard]] Step awaitCommand(); // of a battle, past any story
[[nodiscard]] Step fightUntil(const char* words, bool wins = true);
[[nodiscard]] Step goHome(); // from the title too; an interrupted quest is given up

class Player final {
public:
    explicit Player(stage::Stage& itsStage) : stage(itsStage), hand(itsStage) {}

    [[nodiscard]] bool take(const Step& step); // false when it cannot be done
    void rest();
    bool tryToTap(std::string_view words);

    // Puts away what is shown, by touch. True at the title, on the pages of a newcomer, and at home.
    [[nodiscard]] bool findTheWayOut();
    void goOn();
    [[nodiscard]] bool isAtHome() const;
    [[nodiscard]] bool isToldOfError() const;

    stage::Stage& stage;
    stage::testing::Hand hand;

private:
    int _moves = 0;
};

} // namespace hostile
