/*
 * Plays talk scenes of the story and the tutorials and checks rows, figures, voices, music and the
 * call at their end. Most tests write their own rows under OWN or take shipped ones, open a scene
 * and go through it with next() or playThrough(). The rest look at what happens around a scene: a
 * touch or removal at any frame, failed downloads, and several scenes that share their packs.
 */
#include "client/database/data/ScenarioSlot.h"
#include "client/filesystem/GameSound.h"
#include "client/filesystem/LocalFileController.h"
#include "client/server/data/UserStatusData.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/widgets/HTMLTextField.h"
#include "client/ui/widgets/TextFieldUtil.h"
#include "client/utils/DateUtil.h"
#include "tests/journeys/story/Scenes.h"

namespace {

std::size_t voices() {
    return GameSound::playingCount(GameSound::VOICE);
}

TEST_F(Scenes, AQuestIsTappedThroughSkippedOrHasNoStory) {
    const std::string musicBefore = GameSound::currentBGMName();
    story(14);
    awaitRow();
    EXPECT_EQ(lines()[0]->shown(), "鳴りました！ 鈴蘭が、");
    EXPECT_EQ(voices(), 1U);
    next();
    EXPECT_EQ(voices(), 0U);
    next();
    awaitRow(); // the silence
    // The sum is 0 only if both are hidden, as it is 2 further down only if both are fully shown.
    EXPECT_EQ(scene->textBackground->alpha() + scene->speakerImage->alpha(), 0);
    EXPECT_EQ(scene->scenarioMessageContents->nextImage()->alpha(), 0);
    EXPECT_EQ(GameSound::currentBGMName(), ScenarioBase::getScenarioBgmName(120));
    next();
    awaitRow();
    EXPECT_EQ(scene->textBackground->alpha() + scene->speakerImage->alpha(), 2);
    ASSERT_EQ(figures().size(), 1U);
    EXPECT_EQ(figures()[0]->getChara()->x(), -70);
    EXPECT_EQ(lines()[0]->color(), 0xC9B6E8U);
    // Three rows are tapped away above, so the fourth and fifth are left; a sixth would mean that
    // the disabled row plays.
    EXPECT_EQ(playThrough(), 2) << "the last row is disabled";
    awaitEnd();
    EXPECT_TRUE(wasGoneAtItsEnd);
    EXPECT_TRUE(GameSound::isBGMPlaying() && GameSound::currentBGMName() != musicBefore);

    story(14);
    awaitRow();
    skip();
    EXPECT_EQ(voices(), 1U) << "it speaks until the player has gone";
    awaitEnd();
    EXPECT_TRUE(wasGoneAtItsEnd);

    // Even a scene without rows does not call back at once: the owner hears of the end only after
    // more than 14 frames.
    story(0, 0);
    hand.frames(14);
    EXPECT_EQ(ends, 0);
    awaitEnd();
    EXPECT_TRUE(wasGoneAtItsEnd);
}

TEST_F(Scenes, TheFirstRowDecidesWhetherItPlays) {
    // The clock stands at 2030-01-01 12:00:00. Both bounds are inclusive, an unreadable start lets
    // the scene play and an unreadable end does not. Without a row of order 1 nothing plays. The
    // later row has an end in 2001 and is shown all the same, because only the first one is asked.
    const struct {
        int order;
        const char *start, *end;
        bool plays;
    } cases[] = {{1, "", "", true},
                 {1, "0000-00-00 00:00:00", "0000-00-00 00:00:00", true},
                 {1, "2030-01-01 12:00:00", "2030-01-01 12:00:00", true},
                 {1, "soon", "", true},
                 {1, "", "never", false},
                 {1, "2030-01-01 12:00:01", "", false},
                 {1, "", "2030-01-01 11:59:59", false},
                 {2, "", "", false}};
    for (const auto& it : cases) {
        ScenarioStep first = says("一"), later = says("二");
        first.display_order = it.order, first.start_time = it.start, first.end_time = it.end;
        later.display_order = 7, later.end_time = "2001-01-01 00:00:00";
        // Written in reverse, so the order of playing has to come from display_order.
        write({later, first});
        DateUtil::setCurrentTime(static_cast<double>(DateUtil::getUnixTimeFromDateString("2030-01-01 12:00:00")));
        story(OWN);
        EXPECT_EQ(playThrough(), it.plays ? 2 : 0) << it.order << ", " << it.start << " to " << it.end;
    }
}

TEST_F(Scenes, FiguresStayMoveAndTurn) {
    ScenarioRows rows = {says("一", 1), says("二", 1), says("三", 1), says("四"), says("五", 1)};
    rows[0].first_chara_direction = rows[1].first_chara_direction = 1;
    rows[0].first_chara_animation = "surprise";
    rows[1].first_chara_animation = "joy";
    rows[2].first_chara_animation = "no such motion";
    rows[1].first_chara_adjust_x = 100, rows[1].first_chara_adjust_y = -40;
    rows[1].first_line_color = "00ff00 and more", rows[1].second_line_color = "xyz";
    write(rows);
    story(OWN);
    awaitRow();
    const auto figure = figures().at(0)->getChara();
    EXPECT_EQ(figure->scaleX(), -0.8);
    EXPECT_FALSE(scene->speakerImage);

    next();
    int moving = 0;
    hand.until(
        [&] {
            // A figure that is also in the next row slides to its new place without fading. Only
            // frames strictly between 0 and 100 are counted as moving.
            EXPECT_EQ(figure->alpha(), 1);
            moving += figure->x() > 0 && figure->x() < 100;
            return scene->isWaitingForTap();
        },
        "the move");
    EXPECT_NEAR(moving, 15, 1);
    EXPECT_EQ(figure->y(), -40);
    EXPECT_EQ(figure->armature()->motion(), "joy");
    // A color is read as far as its hex digits go: trailing words are dropped, "xyz" gives 0, and
    // a line without a color is white.
    EXPECT_THAT((std::vector{lines()[0]->color(), lines()[1]->color(), lines()[2]->color()}),
                testing::ElementsAre(0x00FF00, 0, 0xFFFFFF));

    next();
    // A change of direction fades the figure out and in again, but it stays the same object. The
    // unknown motion of this row leaves "joy" running.
    hand.until([&] { return figure->alpha() < 0.01; }, "the turn");
    hand.frames(3);
    EXPECT_EQ(figure->armature()->motion(), "joy");
    awaitRow();
    EXPECT_EQ(figures().at(0)->getChara(), figure);
    EXPECT_EQ(figure->scaleX(), 0.8);

    next(), next(), awaitRow();
    ASSERT_EQ(figures().size(), 1U);
    // The fourth row had no figure, so the old one has left and the fifth brings a new one, which
    // starts with "wait".
    EXPECT_NE(figures()[0]->getChara(), figure);
    EXPECT_EQ(figures()[0]->getChara()->armature()->motion(), "wait");
}

TEST_F(Scenes, AllThatShipPlayToTheirEndAndCanBeRead) {
    UserStatusData::instance().setName("國國國國國國國國國國國國"); // the longest
    const auto check = [this] {
        const ScenarioStep& row = *scene->row(scene->getCurrentIndex());
        SCOPED_TRACE(row.fist_line_text);
        for (const stage::TextField* const line : lines()) {
            // Lays the same text out without breaks, to measure whether the line ends before the
            // place of the marker.
            const auto unbroken = TextFieldUtil::createWithHTMLText(line->text(), {.size = line->size()}, true);
            EXPECT_LE(unbroken->width(), scene->style().markerX);
            EXPECT_EQ(line->shown().find('{'), std::string::npos);
        }
        EXPECT_THAT(hand.cutTexts({}), testing::IsEmpty());
        const auto shown = figures();
        std::size_t count = 0;
        for (const ScenarioSlot& slot : SCENARIO_SLOTS) {
            // figures() goes from left to right, so the slots must be listed in that order for
            // count to find the right figure. An empty slot takes none.
            if (row.*slot.id == 0) continue;
            const auto& armature = shown.at(count++)->getChara()->armature();
            EXPECT_TRUE((row.*slot.animation).empty() || armature->has(row.*slot.animation));
        }
        EXPECT_EQ(shown.size(), count);
        EXPECT_EQ(voices(), row.voice_id != 0 ? 1U : 0U);
        if (row.bgm_id != 0) {
            EXPECT_EQ(GameSound::currentBGMName(), scene->style().bgmName(row.bgm_id));
        }
    };
    const auto playAll = [&](const auto& rows, const auto& start) {
        std::size_t played = 0;
        for (const auto& row : rows) {
            // A scene is started once, at its row of order 1, while played adds up all its rows.
            // If the sum equals the number of rows, none was left out or belongs to a scene that
            // does not start. The check for more than 0 keeps an empty table from passing.
            if (row.display_order != 1) continue;
            start(row);
            played += static_cast<std::size_t>(playThrough(check));
        }
        EXPECT_GT(played, 0U);
        EXPECT_EQ(played, rows.size());
    };
    MScenarioModel::update({}, {{"start_time", ""}, {"end_time", ""}});
    playAll(MScenarioModel::find({{"disabled", 0}}), [&](const auto& row) { story(row.target_id, row.type); });
    playAll(MTutorialScenarioModel::find(), [&](const auto& row) { talk(row.target_id); });
    playAll(MUnionTutorialScenarioModel::find(),
            [&](const auto& row) { talk<UnionTutorialScenarioBase>(row.target_id); });
}

enum class Deed { Tap, DoubleTap, Skip, DoubleSkip, Dispose };

// Runs for the story and the tutorial with each deed, and does the deed once at every frame of a
// scene.
class EveryFrame : public Scenes, public testing::WithParamInterface<std::tuple<bool, Deed>> {};

TEST_P(EveryFrame, EndsWell) {
    const bool isTutorial = std::get<0>(GetParam());
    const Deed deed = std::get<1>(GetParam());
    // A figure that enters and stays, a silence, and a last row, which is where the tutorial's skip leads.
    write({says("一", 1, isTutorial ? 101 : 111), says("", 1), says("三")});
    const stage::Point anywhere{400, 300}, icon{ViewPort::instance().horizontalPadding() + 890.0, 465};
    const std::size_t armatures = stage.skeletalClock().size();
    int cutShort = 0;

    // Each turn opens a new scene and does the deed at frame moment. frame keeps the length of the
    // last run, so the sweep stops once moment has passed the end: after a run of 120 frames, 120
    // is still tried and 121 is not.
    for (int moment = 0, frame = 0; moment <= frame; ++moment) {
        SCOPED_TRACE("frame " + std::to_string(moment));
        isTutorial ? void(talk(OWN, {.skipPosition = 1})) : void(story(OWN));
        std::vector<int> shown;
        int waited = 0;
        bool isDisposed = false;
        for (frame = 0; ends == 0 && !isDisposed; ++frame) {
            ASSERT_LT(frame, 200) << "it hangs";
            const auto look = [&] {
                // Counts the frames for which the current row has been waiting. At 1 the row is
                // noted; above 1 the ordinary tap further down moves the scene on, so that it can
                // reach its end.
                waited = scene->isWaitingForTap() ? waited + 1 : 0;
                if (waited == 1) shown.push_back(scene->getCurrentIndex());
            };
            look();
            if (frame == moment) {
                isDisposed = deed == Deed::Dispose;
                if (isDisposed) scene->removeFromParent(true);
                const bool isTwice = deed == Deed::DoubleTap || deed == Deed::DoubleSkip;
                for (int i = 0; i < (isTwice ? 2 : 1); ++i)
                    hand.tap(deed == Deed::Skip || deed == Deed::DoubleSkip ? icon : anywhere);
            } else if (waited > 1) {
                hand.tap(anywhere);
            }
            // As long as there is no text background the scene is still waiting for its files.
            if (!scene->textBackground) hand.untilIdle();
            hand.frames(1);
        }
        // Leaves time for a late call, which a disposed scene must not make and an ended one must
        // not repeat.
        hand.frames(isDisposed ? 25 : 16);
        EXPECT_EQ(ends, isDisposed ? 0 : 1);
        if (deed == Deed::Tap || deed == Deed::DoubleTap) {
            EXPECT_THAT(shown, testing::ElementsAre(0, 1, 2));
        }
        // Finds a row that is shown twice or after a later one; the indices must strictly rise.
        EXPECT_TRUE(std::ranges::adjacent_find(shown, std::greater_equal()) == shown.end());
        EXPECT_EQ(voices(), 0U);
        EXPECT_EQ(stage.skeletalClock().size(), armatures);
        // Gives up the test's own hold on the scene. If it has not expired then, something else
        // still keeps it alive.
        const std::weak_ptr<ScenarioPlayer> memory = std::exchange(scene, nullptr);
        EXPECT_TRUE(memory.expired());
        if (HasFailure()) return;
        cutShort += shown.size() < 3;
    }
    if (deed != Deed::Tap && deed != Deed::DoubleTap) {
        // Makes sure that the skips and removals really cut scenes short and did not all come too
        // late.
        EXPECT_GT(cutShort, 30);
    }
}
INSTANTIATE_TEST_SUITE_P(StoryAndTutorial, EveryFrame,
                         testing::Combine(testing::Bool(), testing::Values(Deed::Tap, Deed::DoubleTap, Deed::Skip,
                                                                           Deed::DoubleSkip, Deed::Dispose)));

// A short gap in the line is bridged, a longer one asked about.
TEST_F(Scenes, FailedDownloadsAreOneQuestion) {
    // With one failure per file the scene starts without a question. With two, both files fail
    // again, and a single retry must be enough for the two of them.
    for (const int failures : {1, 2}) {
        for (const char* const file : {"sound/voice/scenario/141.mp3", "scenario/character_00003.skel"}) {
            LocalFileController::deleteContent(file);
            // The files must be gone first, or the scene would not ask for them and the failures
            // would not be used up.
            ASSERT_EQ(LocalFileController::getContentURL(file), "");
            for (int time = 0; time < failures; ++time) world.next(file, {.status = 500});
        }
        story(14);
        if (failures > 1) {
            waitFor("ダウンロード失敗");
            rest();
            EXPECT_FALSE(scene->textBackground);
            tap("リトライ");
        }
        awaitRow();
        rest();
        EXPECT_FALSE(DialogController::currentDialog());
        EXPECT_EQ(childrenOf<ImageWrapper>(*scene).size(), 3U) << "one strip and two icons";
        EXPECT_EQ(playThrough(), 5);
    }
    forgetErrors();
}

TEST_F(Scenes, OneSceneDoesNotTakeThePacksOfAnother) {
    const auto first = talk(27);
    awaitRow();
    talk(28); // its figure is there already
    awaitRow();
    EXPECT_EQ(childrenOf<ImageWrapper>(*scene).size(), 3U) << "one strip and two icons";
    const auto second = scene;

    talk(1); // one of its figures is not
    // The two older scenes are removed while the third still waits for a figure. That must not
    // take away its download or the figures it shares with them.
    first->removeFromParent(true);
    stage.turn();
    second->removeFromParent(true);
    next();
    awaitRow();
    EXPECT_EQ(figures().size(), 1U);
    // Clearing the figures of the story must leave those of the running tutorial alone, so its
    // remaining four rows still play.
    ScenarioCharacter::disposeShared(); // those of the story
    EXPECT_EQ(playThrough(), 4);
}

} // namespace
