/*
 * Plays lessons 1 and 2 at both widths and takes named pictures on the way. Each test goes to a
 * step, a shown name or the next cursor, lets a fixed number of frames pass and takes the picture.
 * The stops follow the order in which the lesson reaches them, so one moved out of turn would wait
 * for something already gone.
 */
#include "tests/journeys/lessons/Lessons.h"

namespace {

class LessonPictures : public Lessons, public testing::WithParamInterface<int> {
protected:
    LessonPictures() : Lessons(GetParam()) {}

    void after(int frames, const std::string& name) {
        for (int frame = 0; frame < frames; ++frame) hand.untilIdle(), hand.frames(1);
        pictureNow("lesson-" + name);
    }
    // The picture comes before goOn(), which answers the cursor and would take it off the screen.
    void nextCursor(const std::string& name) {
        playUntilCursor();
        after(20, name);
        newcomer.goOn();
    }
};
AT_BOTH_WIDTHS(LessonPictures);

TEST_P(LessonPictures, FirstBattle) {
    begin(1);
    playUntilStep(8);
    after(5, "1a-opening");
    nextCursor("1b-attack");
    playUntilStep(11);
    after(10, "1c-legend");
    nextCursor("1d-mark");
    nextCursor("1e-skill");
    nextCursor("1f-skill-mark");
    playUntilShown("戦利品");
    hand.until([] { return shownOnLayer60() > 0; }, "the new unit");
    after(60, "1g-new-unit");
    playUntilShown(ScenarioPlayer::TOUCH_AREA_NAME);
    after(45, "1h-details");
    newcomer.playUntil([] { return !DialogController::currentDialog(); }, "the spoils");
    after(20, "1i-result");
    hand.tap("result-board");
    after(60, "1j-rank");
}

TEST_P(LessonPictures, SecondBattle) {
    begin(2);
    playUntilShown("bossIn");
    after(55, "2a-entrance");
    playUntilShown("bossRoar");
    after(20, "2b-roar");
    playUntilShown("storyHitEffect");
    after(6, "2c-story-hit");
    nextCursor("2d-friend");
    playUntilStep(38);
    after(5, "2e-dragon");
    playUntilShown("bossOut");
    after(45, "2f-out");
    playUntilShown("戦利品");
    after(30, "2g-result");
    playUntilStep(40);
    after(5, "2h-last-talk");
}

} // namespace
