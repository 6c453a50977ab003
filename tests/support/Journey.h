// Somebody plays: the real game with its real content, and the sample world at the other end of the line. Frames are
// stepped by hand, so a journey runs as fast as the machine allows. A feature's journeys are a folder of
// tests/journeys, and so a program of their own.
//
//     TEST_F(Journey, …) {
//         goHome("kayoi"); // an account of sample/data/accounts.tsv
//         loseNextAnswer("receive_present");
//         tap("まとめて受け取る");
//         killAndStartAgain();
//         goHome();
//         expectSameAsServer();
//     }
#pragma once

#include "sample/server/SampleWorld.h"
#include "stage/testing/Hand.h"
#include "tests/support/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <optional>

class Journey : public testing::Test {
    std::optional<stage::Stage> _stage; // made anew in the same place when the game is killed

protected:
    using Meant = stage::testing::Hand::Meant;
    using Caller = stage::testing::Caller;

    // 0: nothing is drawn, which is much faster. A clock of the world that stands moves only when it is set.
    explicit Journey(int width = 0, bool clockStands = false);
    ~Journey() override;
    // Fails on complaints of the server and on errors that the game has noted, and tells where a failed test stood.
    void TearDown() override;
    std::string forgetErrors(); // for those that are expected; gives their text

    void start(Caller caller = {});                              // as far as the title
    void become(const std::string& account);                     // the device has played before, with this account
    void goHome(Caller caller = {});                             // from the title, past the bonuses
    void goHome(const std::string& account, Caller caller = {}); // all three

    void waitFor(std::string_view text, Caller caller = {});
    void rest(); // until everything has arrived and stands still
    // As people do: when it is there and stands still. By its text or its name.
    void tap(std::string_view text, Caller caller = {});
    void hold(std::string_view text, Caller caller = {});
    void goBack(Caller caller = {});

    // The server does the work of the endpoint's next request, and its answer never arrives.
    void loseNextAnswer(const std::string& endpoint);
    // The game ends without a last word, and starts on the store as it was at that moment, as far as the title.
    void killAndStartAgain();

    [[nodiscard]] sample::Player playerOnServer();
    // The header and the local tables equal the server's player. What the client cannot know before its next fetch is
    // left out by the name of its table or status field: {"user_mission_note"}.
    void expectSameAsServer(const std::vector<std::string>& except = {});

    // Rests, and saves build/pictures/NAME-WIDTH.png when the journey is drawn. Fails on a text that has lost lines and
    // on a control outside the screen, but for those that are meant: {{"UnitIcon", "the row slides in from there"}}.
    void picture(const std::string& name, const std::vector<Meant>& meant = {});
    // In the middle of a movement, where controls may be anywhere.
    void pictureNow(const std::string& name, const std::vector<Meant>& meant = {});

    TemporaryFolder folder;
    const std::string errors = folder.path + "/cache/contents/errlog.dat";
    sample::SampleWorld world;
    stage::Stage& stage;
    stage::testing::Hand hand{stage};

private:
    void save(const std::string& name, const std::vector<std::string>& flaws);
    void endGame();
};

// Drawn on the widest and on the narrowest screen:
//
//     class UnitList : public PicturedJourney {};
//     AT_BOTH_WIDTHS(UnitList);
//     TEST_P(UnitList, …) { … picture("unit-list"); }
class PicturedJourney : public Journey, public testing::WithParamInterface<int> {
protected:
    PicturedJourney() : Journey(GetParam()) {}
};
#define AT_BOTH_WIDTHS(Fixture)                                                                                        \
    INSTANTIATE_TEST_SUITE_P(Width, Fixture, testing::Values(960, 1136), testing::PrintToStringParamName())
