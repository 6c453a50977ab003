/*
 * Plays tutorial talks through the real client against a sample server and checks what they
 * record, show and play. A test writes rows or picks a scenario number, starts it with `talk` or
 * `open`, taps on with `next`, `skip` or `playThrough`, and then compares the callbacks, the local
 * tutorial row and the server's player with what it expects. `ends`, `scene` and `wasGoneAtItsEnd`
 * come from the fixture and are shared by the talks of one test, so counts run on from talk to
 * talk. The later part reuses the scenario classes piecemeal, outside a whole talk.
 */
#include "client/filesystem/GameSound.h"
#include "client/server/data/UserStatusData.h"
#include "client/ui/shell/ConnectingView.h"
#include "client/ui/shell/DialogController.h"
#include "tests/journeys/story/Scenes.h"
#include "tests/support/sights.h"

using testing::ElementsAre;

namespace {

class Talk : public Scenes {
protected:
    // Stored and reported since the last call.
    std::pair<int, int> takeSteps() {
        // Waits first, because the step is stored and sent while the game runs on; reading earlier
        // could miss it.
        hand.untilIdle();
        const auto row = TUserTutorialModel::findone();
        // Both places are set back to 0, here and by the exchange below, so the next call reports
        // only what was written after this one.
        TUserTutorialModel::update({}, {{"current_scene_no", 0}});
        return {row ? row->current_scene_no : 0, world.with([](auto& game) {
                    return std::exchange(game.realm.players.change(UserStatusData::instance().userId()).tutorial_id, 0);
                })};
    }
};

TEST_F(Talk, RecordsItsStepWithEachRow) {
    takeSteps();
    talk(28, {.sendTutorialId = 36});
    // Since `takeSteps` zeroes both sides, 36 can only turn up again if the scene has stored and
    // sent it anew.
    EXPECT_EQ(playThrough([&] { EXPECT_EQ(takeSteps(), std::pair(36, 36)); }), 3);
    EXPECT_EQ(TUserTutorialModel::findone()->completed, 1) << "the rest of the row stays";

    talk(28);
    playThrough();
    // Neither a talk without `sendTutorialId` nor a union tutorial that is given one may record a
    // step, hence (0, 0) after both.
    talk<UnionTutorialScenarioBase>(1, {.sendTutorialId = 36});
    playThrough();
    EXPECT_EQ(takeSteps(), std::pair(0, 0));

    // With the row deleted and the server stopped, the step must still be stored locally in a new
    // row, giving (36, 0), and the failed sending must show neither the connecting view nor a
    // dialog.
    TUserTutorialModel::del({{"user_tutorial_id", 1}});
    world.stop();
    talk(28, {.sendTutorialId = 36});
    EXPECT_EQ(playThrough([&] {
                  EXPECT_FALSE(ConnectingView::instance().isShowing());
                  hand.untilIdle();
                  EXPECT_FALSE(DialogController::currentDialog());
              }),
              3);
    EXPECT_EQ(takeSteps(), std::pair(36, 0));
}

TEST_F(Talk, JumpsOnceAndIsDisposedInsideItsLastTap) {
    // The skip is tried both before the first row has appeared and after it; both passes must give
    // the same counts.
    for (const bool isEarly : {false, true}) {
        int taps = 0;
        std::vector<int> changes;
        const auto player = open(create<TutorialScenarioBase>(
                                     27,
                                     [this] {
                                         ++ends;
                                         EXPECT_TRUE(scene->parent() && scene->alpha() == 1);
                                         // The fixture's pointer is emptied before the scene goes,
                                         // so nothing can reach the removed scene through it. This
                                         // runs inside the tap that ends the talk.
                                         std::exchange(scene, nullptr)->removeFromParent(true);
                                     },
                                     Options{.endProcess = false, .progress = [&] { ++taps; }, .skipPosition = 3}))
                                .get();
        player->on<TutorialScenarioBase::Change>([&] { changes.push_back(player->getCurrentIndex()); });
        waitFor(ScenarioPlayer::SKIP_BUTTON_NAME);
        if (!isEarly) awaitRow();
        skip();
        awaitRow();
        EXPECT_EQ(lines()[0]->shown(), "でも、このままでは森が黙ってしまう！");
        EXPECT_EQ(figures().size(), 1U);
        next(), next();
        EXPECT_EQ(ends, 1);
        EXPECT_EQ(taps, 3);
        EXPECT_THAT(changes, ElementsAre(4, 5));
        awaitEnd();
    }
}

TEST_F(Talk, WithoutTheFadeItStaysAndIsDeaf) {
    const auto player = talk(28, {.endProcess = false});
    playThrough();
    hand.tap(middleOf(*named(ScenarioPlayer::SKIP_BUTTON_NAME).at(0))); // nobody listens any more
    player->gotoAt(1);
    awaitEnd();
    // With `endProcess` false the finished scene stays in place at full opacity, so the test has
    // to remove it itself.
    EXPECT_TRUE(scene->parent() && scene->alpha() == 1 && lines()[0]->alpha() == 1);
    scene->removeFromParent(true);

    // Two steps lead beyond position 1, so there is nothing left to jump to and the skip button
    // ends the talk.
    talk(27, {.endProcess = false, .skipPosition = 1});
    next(), next(), awaitRow();
    skip(); // past the position: it ends, and that always fades
    awaitEnd();
    EXPECT_TRUE(wasGoneAtItsEnd);

    talk(28, {.skipDisp = false});
    awaitRow();
    EXPECT_FALSE(hand.shows(ScenarioPlayer::SKIP_BUTTON_NAME));
    EXPECT_EQ(playThrough(), 3);
}

TEST_F(Talk, PlaysItsMusicListFromTheHead) {
    std::vector<int> heard;
    int taps = 0;
    const auto player = talk(27, {.bgmPlayList = {{1, 130, [&] { heard.push_back(-1); }}, {2, 131}, {5, 132}},
                                  .progress = [&] { ++taps; },
                                  .playBattleBGM = [&](int fileId) { heard.push_back(fileId); }});
    next();
    hand.frames(3);
    // Step 1 has played 130 and then run its callback, which gives -1. The jump to 4 passes over
    // the entry for 2, which stays at the head of the list, so 132 is not played at 5 either.
    player->gotoAt(4); // in the middle of a change, and over an entry, which then blocks the next
    EXPECT_EQ(playThrough(), 2);
    EXPECT_THAT(heard, ElementsAre(130, -1));
    EXPECT_EQ(taps, 3);

    // The callback removes the scene in the middle of the music change. The tap is still counted,
    // from 3 to 4, but no end is reported.
    talk(27, {.bgmPlayList = {{1, 130, [&] { scene->removeFromParent(true); }}}, .progress = [&] { ++taps; }});
    next();
    rest();
    EXPECT_EQ(taps, 4);
    EXPECT_EQ(ends, 0);
}

TEST_F(Talk, ARowNamesItsMusicByNumber) {
    ScenarioStep row = says("♪");
    row.bgm_id = 25;
    write({row});
    talk(OWN);
    awaitRow();
    EXPECT_EQ(GameSound::currentBGMName(), "bgm_25");
}

TEST_F(Talk, ShowsTheNameAsItWasTyped) {
    UserStatusData::instance().setName("a<b&c{rank}");
    // The name's `<` and `&` must come out as plain characters both inside and outside the font
    // tag, while the `{rank}` in it is filled in like the one in the row: 15.
    write({says("<font color='RED'>{userName}</font>と{userName}、{rank}")});
    talk(OWN);
    awaitRow();
    EXPECT_EQ(lines()[0]->shown(), "a<b&c15とa<b&c15、15");
}

// What the choice of a companion makes of the player: one row at a time, no marker, no touches.
class Introduction final : public TutorialScenarioBase {
public:
    Introduction() : TutorialScenarioBase(4, nullptr) {}
    // Only the scenario data is exchanged; `_currentIndex` stays, and the new text is shown at
    // once without building the scene again.
    void changeId(int id) {
        scenarioMessageContents->setScenarioData(id);
        displayTextAndPlayVoice();
    }

private:
    void loadAssets() override {
        // The voices join the queue before the base class does its own loading.
        for (const int voice : {4, 5, 6}) enqueueVoice(voice);
        TutorialScenarioBase::loadAssets();
    }
    // Only the background is shown here. Speaker and text follow from the handler below, once the
    // background has left the juggler.
    void displayContents() override { displayTextBackground(); }
    void removedFromJugglerTextBackgroundHandler() override {
        displaySpeakerImage();
        displayTextAndPlayVoice();
    }
    void displayTextAndPlayVoice() override {
        createMessageContents({170, 16});
        // The callback must not run while a row is merely displayed, so a call fails the test.
        scenarioMessageContents->displayTargetMessageAndPlaySound(
            _currentIndex, [] { ADD_FAILURE(); }, false);
    }
};

TEST_F(Talk, ItsPartsServeTheChoiceOfACompanion) {
    const auto box = open(create<Introduction>());
    waitFor("カイル");
    // The ids follow one another with no frame between them; one playing voice each time shows
    // that the previous one was stopped.
    for (const int id : {3, 5, OWN}) {
        box->changeId(id);
        EXPECT_EQ(GameSound::playingCount(GameSound::VOICE), 1U);
    }
    rest();
    EXPECT_THAT(lines()[0]->shown(), testing::HasSubstr("セシル"));
    // `row(0)` still holds the name from the start, although the text on screen is by now that of
    // the last id.
    EXPECT_THAT(box->row(0)->fist_line_text, testing::HasSubstr("カイル"));
    EXPECT_FALSE(box->scenarioMessageContents->nextImage());

    std::vector<int> loaded;
    const auto make = [&](int id) {
        return layer().addChild(
            create<TutorialScenarioCharacter>(id, 0, 331, "attack", [&](int it) { loaded.push_back(it); }));
    };
    const std::array companions = {make(27), make(21), make(24)};
    hand.until([&] { return !loaded.empty(); }, "the companions"); // all in one load
    // No wait follows: a companion whose parts are already loaded must report itself at once, as
    // the fourth entry.
    make(21);
    EXPECT_THAT(loaded, ElementsAre(27, 21, 24, 21));
    // Giving up the shared parts must not harm companions that exist already: they still move,
    // stay mirrored (negative scale) and keep their waiting motion.
    TutorialScenarioCharacter::disposeShared();
    for (const auto& companion : companions) {
        companion->move(200);
        EXPECT_EQ(companion->getCharaAndName()->x(), 200);
        EXPECT_LT(companion->getChara()->scaleX(), 0);
        EXPECT_EQ(companion->getChara()->armature()->motion(), "wait");
    }
}

} // namespace
