// The new-unit effect, the panels' texts, and the pictures of all unit pages.
#include "client/database/model/units.h"
#include "client/filesystem/GameSound.h"
#include "client/ui/shell/Footer.h"
#include "client/ui/shell/Header.h"
#include "client/ui/shell/LockedBars.h"
#include "client/ui/units/UnitAcquisitionEffectBase.h"
#include "client/ui/units/UnitLevelProgressSetPanel.h"
#include "client/ui/units/detail/UnitDetailDialog.h"
#include "client/ui/units/list/listPanels.h"
#include "client/ui/units/parameterPanels.h"
#include "tests/journeys/units/UnitsJourney.h"

namespace {

using testing::Contains;
using testing::ElementsAre;

// Takes the first row findone gives for that rarity, so the tests name no unit. A rarity without a
// row ends the test at value().
MUnitModelData ofRarity(int rarity) {
    return MUnitModel::findone({{"def_rarity", rarity}}).value();
}

// Counts those of header, footer and current page that are both visible and touchable: 3 means the
// player has the whole screen back, 0 that none of them can be used. The page is asked for anew on
// each call, so a change of page between calls is noticed.
int usableOfThree() {
    const stage::DisplayObject* all[] = {&Header::instance(), &Footer::instance(), PageController::currentPage().get()};
    return static_cast<int>(std::ranges::count_if(all, [](auto* it) { return it->visible() && it->touchable(); }));
}

TEST_F(Units, ANewUnitIsPresentedUntilATouch) {
    comeHome("kayoi");
    open("ユニット一覧");
    for (const bool hides : {false, true}) {
        for (const int rarity : {1, 3, 6}) {
            int ended = 0;
            const auto effect = UnitAcquisitionEffectBase::show({ofRarity(rarity), [&] { ++ended; }, hides});
            // No frame has run since show, so the bars and the page must be taken away within the
            // call itself, not when the effect reaches the stage.
            EXPECT_EQ(usableOfThree(), hides ? 0 : 3);
            hand.until([&] { return effect->isOnStage(); }, "the effect");
            EXPECT_EQ(GameSound::playingCount(GameSound::SE), rarity >= 3 ? 1U : 0U);
            hand.tap(stage::Point{500, 300});
            hand.until([] { return GameSound::playingCount(GameSound::VOICE) == 1; }, "its first words");
            // The first tap may hurry the effect on to the voice but must not end it. After the
            // rest it still has to be on stage, or the second tap would test nothing.
            rest();
            ASSERT_TRUE(effect->isOnStage()) << "that touch came during the fade";
            EXPECT_EQ(Header::instance().visible(), !hides);
            hand.tap(stage::Point{5, 300});
            // Checked before the effect is gone: the closing touch gives the screen back at once,
            // while disposal follows later.
            EXPECT_EQ(usableOfThree(), 3);
            hand.until([&] { return effect->isDisposed(); }, "its end");
            // The callback must not run along with the disposal. It comes within the next two
            // frames, and once.
            EXPECT_EQ(ended, 0);
            hand.frames(2);
            EXPECT_EQ(ended, 1);
        }
    }
    // Disposes of the effect from outside after 0, 2, 4 and so on up to 28 frames. The tap at
    // frame 22 happens just in the runs of 24, 26 and 28 frames, so both an untouched and an
    // already closing effect are cut short. None may call back, and the screen must be usable
    // again after all of them.
    for (int frames = 0; frames < 30; frames += 2) {
        const auto effect = UnitAcquisitionEffectBase::show({ofRarity(3), [] { ADD_FAILURE(); }, true});
        for (int frame = 0; frame < frames; ++frame) {
            hand.frames(1);
            hand.untilIdle();
            if (frame == 22) hand.tap(stage::Point{5, 300});
        }
        effect->dispose();
        rest();
        EXPECT_EQ(usableOfThree(), 3) << frames;
    }
}

TEST_F(Units, PanelsCapAndColorTheirNumbers) {
    comeHome("kayoi");
    // Collects the texts in the order allIn finds the fields, so the expectations below depend on
    // the order of the fields in a panel.
    const auto texts = [](const std::shared_ptr<SpriteWrapper>& panel) {
        std::vector<std::string> all;
        for (const auto* field : allIn<stage::TextField>(*panel)) all.push_back(field->text());
        return all;
    };
    const MUnitModelData master{
        .def_rarity = 7, .max_level = 50, .max_exp = 1000000, .max_bonus_hp = 500, .max_bonus_speed = 4};
    TUserUnitModelData unit{.charisma = 150, .hp = 12000, .attack = 10000, .defense = 5, .speed = 6};
    unit.bonus_hp = 500, unit.bonus_defense = -5, unit.bonus_speed = 3;
    // Rarity 7 reads 6 and charisma 150 reads 100. A value is capped before its bonus is added: hp
    // 12000 becomes 9999, and 500 more make 10499. Attack 10000 becomes 9999 and stays uncolored
    // for want of a bonus. A bonus of -5 leaves defense at 5, and speed is 6 + 3 = 9.
    EXPECT_THAT(texts(stage::make<UnitParameterPanel>(unit, master, UnitParameterPanel::WITH_BONUS)),
                ElementsAre("6", "100", testing::_,
                            "<font color='DARK_GREEN'>10499</font>\n9999\n5\n<font color='DARK_GREEN'>9</font>"));
    // A bonus that has reached the master row's maximum is GREEN (hp, 500 of 500), one below it
    // DARK_GREEN (speed, 3 of 4). The negative defense bonus leaves a blank line, so the lines
    // still stand beside their values.
    EXPECT_THAT(UnitParameterBonusPanel::bonusLines(unit, master),
                testing::AllOf(testing::StartsWith("<font color='GREEN'> +500<"),
                               testing::EndsWith("'> </font>\n<font color='DARK_GREEN'> +3</font>")));
    // Here the bonuses count but the cap does not: hp is 12000 + 500 = 12500 against 12501, hence
    // up by 1, and attack falls from 10000 to 0. Defense 5 - 5 equals 0 and speed 6 + 3 equals 9,
    // so both lines stay empty.
    EXPECT_THAT(texts(stage::make<UnitStatusDiffPanel>(unit, TUserUnitModelData{.hp = 12501, .speed = 9})),
                ElementsAre("<font color='DARK_RED'>↑1</font>\n<font color='DARK_BLUE'>↓10000</font>\n\n"));

    const MUnitModelData stored = MUnitModel::findone().value();
    const TUserUnitModelData fresh{.mst_unit_id = stored.mst_unit_id, .level = 1};
    // Without a master row the panel has to find the one belonging to mst_unit_id itself, and must
    // then show the same as when it is handed over.
    EXPECT_EQ(texts(stage::make<UnitLevelProgressSetPanel>(fresh, 5)),
              texts(stage::make<UnitLevelProgressSetPanel>(fresh, 5, stored)));
    const auto box = stage::make<UnitPossessionNumberPanel>();
    box->setCurrentUnitCount(31);
    box->setMaxUnitCount(30);
    EXPECT_THAT(texts(box), Contains("31/30"));

    const auto almost =
        stage::make<UnitLevelProgressSetPanel>(TUserUnitModelData{.level = 19, .exp = 16549}, 5, master);
    EXPECT_THAT(texts(almost), Contains("1"));
    // Just before the next level the first bar stands at 326, so the second, at 330, still shows
    // beyond it. At max_level the first takes the full 330 and the second is hidden.
    EXPECT_EQ(almost->levelProgressBar->normalRatioFrontImage->stretchedWidth(), 326);
    EXPECT_EQ(almost->levelProgressBar->differentRatioFrontImage->stretchedWidth(), 330);
    const auto last = stage::make<UnitLevelProgressSetPanel>(TUserUnitModelData{.level = 50, .exp = 176776}, 5, master);
    EXPECT_EQ(last->levelProgressBar->normalRatioFrontImage->stretchedWidth(), 330);
    EXPECT_FALSE(last->levelProgressBar->differentRatioFrontImage->visible());
    std::vector<double> alphas;
    PageController::currentPage()->addChild(last)->on<LevelBarPulsed>(
        [&](const LevelBarPulsed& event) { alphas.push_back(event.alpha); });
    hand.frames(30);
    // The listener writes into a local vector, so the panel must be gone before the test returns.
    last->removeFromParent(true);
    // The pulse has to dip to about 0.28 and be nearly opaque again by its 29th event, all within
    // thirty frames.
    EXPECT_NEAR(std::ranges::min(alphas), 0.28, 0.04);
    EXPECT_GT(alphas.at(28), 0.9);
}

AT_BOTH_WIDTHS(UnitPictures);

TEST_P(UnitPictures, Pages) {
    // Changed before the player comes home, so the client loads it that way. The zero in
    // position_2 makes the empty slot tapped further down. Kind 22 gets its bonuses whatever its
    // id, as both its details and the comparison are pictured.
    world.changePlayer("otori", [](sample::Player& player, sample::GameServer&) {
        player.decks[0].position_2 = 0;
        for (TUserUnitModelData& unit : player.units) {
            unit.locked = unit.user_unit_id % 4 == 0;
            if (unit.user_unit_id % 2 == 0 || unit.mst_unit_id == 22)
                unit.bonus_hp = unit.bonus_speed = 9999, unit.bonus_attack = 12, unit.active_skill_1_level = 3;
        }
    });
    comeHome("otori");
    tap(UNIT_TAB);
    picture("unit-menu");
    tap("ユニット一覧");
    for (int frame = 0; frame < 60; ++frame) { // the icons come in batches
        hand.frames(1);
        hand.untilIdle();
    }
    picture("unit-list");
    for (const int kind : {22, 104, 129}) {
        const std::string name = "unit-detail-" + std::to_string(kind);
        tapUnit(ofKind(kind).user_unit_id);
        waitFor("voice");
        picture(name);
        // Kind 129 has no second picture to switch to, so its turn is used for the alert that its
        // lock brings up.
        EXPECT_EQ(hand.shows("switch"), kind != 129);
        if (kind == 129) {
            tap("lock");
            picture(name + "-alert");
            tap("OK");
        } else {
            tap("switch");
            picture(name + "-picture");
        }
        back();
    }

    open("売却");
    const std::vector<int> free = choosable();
    // Runs from index 9 down to 0, so the order of choice is the reverse of the grid's. At i == 4
    // six units are chosen, at the end ten.
    for (std::size_t i = 10; i-- > 0;) {
        tapUnit(free[i]);
        if (i == 4) picture("unit-sale-some");
    }
    picture("unit-sale");
    tap("sell");
    picture("unit-sale-question");
    goBack();
    open("編成");
    picture("unit-deck");
    tap("empty-slot-1");
    picture("unit-deck-choice");
    tapUnit(ofKind(22).user_unit_id);
    picture("unit-comparison");
    open("進化アイテム");
    picture("unit-items");
    tap("craft-4");
    picture("unit-crafting");
}

TEST_P(UnitPictures, Effects) {
    world.changePlayer("kayoi", [](sample::Player& player, auto&) { player.status.stamina = 3; }); // counts down
    comeHome("kayoi");
    tap(UNIT_TAB);
    rest();
    for (int rarity = 1; rarity <= 6; ++rarity) {
        const auto effect = UnitAcquisitionEffectBase::show({ofRarity(rarity)});
        hand.until([&] { return effect->isOnStage(); }, "the effect");
        picture("unit-new-" + std::to_string(rarity));
        effect->dispose();
    }
    for (const int tall : {82, 120}) {
        const auto effect = UnitAcquisitionEffectBase::show({MUnitModel::findone({{"mst_unit_id", tall}}).value()});
        hand.until([&] { return effect->isOnStage(); }, "the effect");
        picture("unit-new-tall-" + std::to_string(tall));
        effect->dispose();
        // A row made up on the spot, with no user_unit_id: the dialog is opened for a unit the
        // player need not own.
        DialogController::addDialog<UnitDetailDialog>({TUserUnitModelData{.mst_unit_id = tall, .level = 1}});
        waitFor("voice");
        picture("unit-detail-tall-" + std::to_string(tall));
        DialogController::closeDialog();
        rest();
    }
    // A named object, so that it lives through the dialog and its picture. A temporary would be
    // destroyed at the end of this line.
    const HiddenBars asAfterABattle;
    DialogController::addDialog<UnitDetailDialog>({TUserUnitModel::find().front(), false, true});
    waitFor("voice");
    picture("unit-detail-new");
}

} // namespace
