#include "client/ui/core/PageController.h"
#include "tests/support/RandomPlayer.h"

TEST_F(RandomPlayer, WhoIsNewFindsAWayOn) {
    play({.moves = 40});
}

TEST_F(RandomPlayer, WhoComesBackFindsAWayOn) {
    play({.account = "kayoi", .moves = 40});
}

TEST_F(RandomPlayer, InTheMissionNotes) {
    play({.account = "kayoi", .visit = [] { PageController::addPage("MissionNotePage"); }, .moves = 6});
}

TEST_F(RandomPlayer, InThePresentBox) {
    play({.account = "kayoi", .visit = [] { PageController::addPage("PresentBoxPage"); }, .moves = 6});
}
