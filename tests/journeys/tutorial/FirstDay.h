// A new player, from the first start or from any step of the tutorial on.
#pragma once

#include "app/Newcomer.h"
#include "client/database/model/device.h"
#include "client/database/model/player.h"
#include "client/server/api/tutorial/TutorialProgress.h"
#include "client/server/data/UserStatusData.h"
#include "client/tutorial/TutorialData.h"
#include "client/ui/shell/MainGpuSprite.h"
#include "tests/support/Journey.h"

#include <gmock/gmock.h>

// Drives the client through the tutorial as a new player would and reads the outcome from the
// client's own tables. A test calls signUp() first, which ends on the prologue page; resumeAt()
// may then jump to any step, because it writes the progress row and the canned rows itself before
// it touches the title. From there the newcomer follows the cursor until a condition holds, while
// the hand serves for single touches and waits. The static readers turn the unit and deck tables
// into lists of master ids that can be compared directly.
class FirstDay : public Journey {
protected:
    static constexpr const char *TITLE = "画面をタッチしてください", *WELCOME = "チュートリアルを突破しました！";
    static constexpr const char *PROLOGUE = "TutorialTopProloguePage", *CHOICE = "TutorialCharaSelectPage";

    explicit FirstDay(int width = 0) : Journey(width) {}
    ~FirstDay() override { world.intercept(nullptr); } // it may refer to the test

    void signUp() {
        start();
        for (const char* const words : {TITLE, "同意する", "はじめてプレイする", "お任せ", "OK"}) tap(words);
        waitForPage(PROLOGUE);
    }
    // By way of the title, with the rows that somebody has who has come so far.
    void resumeAt(int step, int attributeId = 1) {
        // The pages go first, and the progress row is written before the title is touched, since
        // the title decides by that row where to lead. Old canned rows are deleted before new ones
        // are laid, so calls can follow each other within one test.
        PageController::reset();
        TutorialProgress::record(step, [&](TUserTutorialModelData& row) { row.attribute_id = attributeId; });
        TutorialData::delTutorialData();
        // The thresholds add up: step 25 with an attribute gets the battle's rows and the
        // strengthened unit and loses the materials, but has no finished deck until step 31.
        // Attribute 0 stands for a player without a companion, who gets none of the rows that
        // depend on one.
        if (step >= 9 && attributeId != 0) (void)TutorialData::setUpBattle1();
        if (step >= 23 && attributeId != 0) TutorialData::updateUserUnitData();
        if (step >= 25) TutorialData::delMaterials();
        if (step >= 31 && attributeId != 0) TutorialData::setAfterDeckData();
        tap(TITLE);
        hand.until([&] { return newcomer.isInTutorial() && !PageController::isExecuting(); }, "the tutorial");
    }
    void waitForPage(std::string_view name) {
        hand.until([&] { return PageController::isCurrent(name); }, name);
    }
    void playUntilShown(std::string_view text) {
        newcomer.playUntil([&] { return hand.shows(text); }, text);
    }
    void playUntilPointedAt() {
        newcomer.playUntil([&] { return newcomer.pointedAt().has_value(); }, "the cursor");
    }
    void playToTheEnd() {
        newcomer.playUntil([&] { return !newcomer.isInTutorial(); }, "the end of the tutorial");
        passBonuses();
    }
    void passBonuses() {
        hand.until([&] { return hand.shows(WELCOME) || PageController::isCurrent("LoginBonusPage"); }, "the welcome");
        // There may be several bonus pages in a row, or none. The welcome is looked for first, so
        // that its own OK is not touched here and stays for the caller.
        while (!hand.shows(WELCOME) && PageController::isCurrent("LoginBonusPage")) {
            tap("OK");
            rest();
        }
        waitFor(WELCOME);
    }

    [[nodiscard]] static std::string_view page() { return PageController::getStack().back().name; }
    [[nodiscard]] static std::vector<int> ownedUnits() { // by their master rows
        std::vector<int> ids;
        // Sorted by master id and with duplicates kept, so two units of one kind appear twice, as
        // 129 does after the first battle.
        for (const TUserUnitModelData& unit : TUserUnitModel::find({}, "mst_unit_id")) ids.push_back(unit.mst_unit_id);
        return ids;
    }
    [[nodiscard]] static std::vector<int> party() {
        std::vector<int> ids;
        // Without a deck row a default one is used. A position for which no unit is found adds
        // nothing, so a deck with two filled places gives two ids, in the order of the places.
        const auto deck = TUserDeckModel::findone().value_or(TUserDeckModelData());
        for (const int id : {deck.position_1, deck.position_2, deck.position_3, deck.position_4})
            if (const auto unit = TUserUnitModel::findone({{"user_unit_id", id}})) ids.push_back(unit->mst_unit_id);
        return ids;
    }
    void expectNoGuidance() {
        for (const char* const name : {"blackBackground", "grayBackground", "background", "cursorTapBelow",
                                       "cursorTapAbove", "lit", ScenarioPlayer::TOUCH_AREA_NAME})
            EXPECT_FALSE(hand.shows(name)) << name << " is left";
        EXPECT_EQ(MainGpuSprite::instance()->numChildren(), 7U) << "more than the layers stands on the root";
    }

    Newcomer newcomer{stage};
};
