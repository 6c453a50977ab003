// Somebody who touches everything, at any moment: too early, twice, in the middle of a change, with the back key under
// a resting finger, while the line is lost. Wherever that leads, there has to be a way home. A feature takes the
// player to its pages among its own journeys:
//
//     TEST_F(RandomPlayer, InTheShop) {
//         play({.account = "otori", .visit = [] { PageController::addPage("ShopPage"); }, .words = {"キャンセル"}});
//     }
//
// For longer, or otherwise: PLAY_MINUTES=60 PLAY_SEED=7 ./test journeys
#pragma once

#include "stage/system/System.h"
#include "tests/support/Journey.h"

#include <deque>
#include <functional>
#include <random>
#include <string>
#include <vector>

class RandomPlayer : public Journey {
protected:
    struct Outing {
        std::string account;            // none: somebody new
        std::function<void()> visit;    // leads from the home page to where each round begins; none: from the title on
        std::vector<std::string> words; // of buttons that lead on or out, beside "OK", "閉じる" and their like
        int moves = 12;                 // in a round, after which the way home has to be found
        int minutes = 2;                // of the game's time
    };
    void play(const Outing& outing);
    void TearDown() override;

private:
    [[nodiscard]] int upTo(int most);
    [[nodiscard]] bool oneIn(int count);
    [[nodiscard]] std::vector<stage::Point> targets() const;
    [[nodiscard]] stage::Point somewhere();
    [[nodiscard]] bool isErrorShown() const;
    void note(const std::string& what);
    void pass(int frames);
    void tapSomewhere();
    void pressAndWait();
    void letAnHourPass();
    void doSomething();
    void goOn();
    void playTutorial();
    void findTheWayHome();

    stage::System::Record _outside; // no mail program and no browser opens
    std::mt19937 _random;
    std::vector<std::string> _words;
    std::deque<std::string> _touches;
    double _played = 0, _nextLoss = 0; // seconds
};
