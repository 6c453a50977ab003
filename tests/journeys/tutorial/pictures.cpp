// Every station of the tutorial but the battles, for the eye.
#include "tests/journeys/tutorial/FirstDay.h"

namespace {

class Stations : public FirstDay, public testing::WithParamInterface<int> {
protected:
    Stations() : FirstDay(GetParam()) {}

    void pictureOfTalk(const std::string& name) {
        waitFor(ScenarioPlayer::TOUCH_AREA_NAME);
        picture("tutorial-" + name);
    }
    // Each control that is lit, at the moment at which the finger touches it.
    void walkThrough(const std::string& name, int controls) {
        for (int control = 1; control <= controls; ++control) {
            playUntilPointedAt();
            for (int frame = 0; frame < 101; ++frame) { // thumbnails come one after another
                hand.untilIdle();
                hand.frames(1);
            }
            pictureNow("tutorial-" + name + "-" + std::to_string(control));
            EXPECT_THAT(hand.flaws(), testing::IsEmpty());
            newcomer.goOn();
        }
    }
};
AT_BOTH_WIDTHS(Stations);

TEST_P(Stations, Opening) {
    signUp();
    hand.until([] { return TutorialProgress::row().current_scene_no == 4; }, "the last phrase");
    pictureNow("tutorial-prologue");
    pictureOfTalk("fire");
    playUntilShown("take-along");
    for (const char* const name : {"21", "24", "27"}) {
        picture(std::string("tutorial-choice-") + name);
        tap("left-arrow");
    }
}

TEST_P(Stations, Strengthening) {
    signUp();
    resumeAt(18);
    pictureOfTalk("home");
    walkThrough("strengthen", 8);
    waitForPage("TutorialUnitStrengthenPage_7");
    pictureOfTalk("strengthened");
}

TEST_P(Stations, DeckAndMap) {
    signUp();
    resumeAt(25);
    walkThrough("deck", 5);
    pictureOfTalk("deck-done");
    newcomer.playUntilPage("TutorialFieldPage");
    pictureOfTalk("field");
    hand.tap(ScenarioPlayer::SKIP_BUTTON_NAME);
    hand.frames(60);
    pictureNow("tutorial-zoomed");
    resumeAt(42);
    pictureOfTalk("closing-words");
}

} // namespace
