// Somebody who touches everything (Roamer.h) while everything goes wrong: answers are lost, the line is dead, the
// window is hidden, the server closes, a single endpoint or file fails for an hour, the data are renewed, the day ends,
// the game is killed. Wherever that leads, there has to be a way home, and there the books have to balance. A feature
// takes the player to its pages among its own journeys:
//
//     TEST_F(RandomPlayer, InTheShop) {
//         play({.account = "otori", .visit = [] { PageController::addPage("ShopPage"); }, .words = {"購入する"}});
//     }
//
// A seed gives the same play on every machine. For longer, or otherwise: PLAY_MINUTES=60 PLAY_SEED=7 ./test journeys
// Such a run also names the pages, dialogs, shows and endpoints that it never reached. PLAY_ALOUD=1 prints every move.
#pragma once

#include "stage/system/System.h"
#include "tests/support/Journey.h"

#include <atomic>
#include <functional>
#include <memory>
#include <set>
#include <string>
#include <vector>

class Roamer;

class RandomPlayer : public Journey {
protected:
    struct Outing {
        std::string account;            // none: somebody new
        std::function<void()> visit;    // leads from the home page to where each round begins; none: any errand
        std::vector<std::string> words; // of buttons that lead on or out, beside "OK", "閉じる" and their like
        std::vector<std::string> ways;  // after the visit it follows one of them (Roamer::follow)
        int moves = 12;                 // in a round, after which the way home has to be found
        int minutes = 2;                // of the game's time
    };
    RandomPlayer();
    ~RandomPlayer() override;
    void play(const Outing& outing);
    void letTimePass(int seconds); // for device and server alike

private:
    void playRound(const Outing& outing);
    void survive(const std::function<void()>& playing);
    void troubleRequests(unsigned seed);
    void causeTrouble();
    void endTroubles();
    std::string anyFile();
    void beginOutage();
    void endOutage();
    void renewData();
    void changePrices();
    void kill();
    void syncAndCheck();
    void checkScreen() const;
    void checkErrors();
    void checkBooks(bool isSynced);
    [[nodiscard]] static bool hasReceipts(); // that are not settled yet
    void settleReceipts();

    stage::System::Record _outside; // no mail program and no browser opens
    std::unique_ptr<Roamer> _roamer;
    int _troubledMoves = 0; // until the line is back and the server open
    bool _mayLoseFiles = false;
    std::string _outage; // an endpoint or a file that fails alone, for an hour
    std::int64_t _outageEnds = 0;
    std::set<int> _players; // by their ids; some take over another account
    // The server's thread uses these too, but only while the game waits for it.
    std::atomic<int> _calm = 0;            // moves or requests between two troubles; 0: there are none
    std::atomic<int> _framesLeft = 0;      // until the game is killed; 0: it is not
    std::atomic<bool> _isOutdated = false; // at the next request
};
