// A player in the middle of the tutorial, at one of its two battles.
#pragma once

#include "app/Newcomer.h"
#include "client/base/ApplicationController.h"
#include "client/database/model/scenarios.h"
#include "client/server/api/tutorial/TutorialProgress.h"
#include "client/tutorial/TutorialData.h"
#include "client/tutorial/battle/TutorialBattlePage.h"
#include "client/tutorial/battle/TutorialBattleScript.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/MainGpuSprite.h"
#include "tests/support/Journey.h"
#include "tests/support/battleScreen.h"

// Stands for the page that follows a battle, which has its own journeys.
template <int BATTLE> class PageAfter final : public PageBase {
public:
    // replacePagesAfter() registers the substitute under this name, so it has to be the name the
    // battle opens next.
    static constexpr std::string_view NAME = BATTLE == 1 ? "TutorialUnitStrengthenPage_1" : "TutorialProloguePage1";
};

// What the tutorial has written by the time of that battle.
inline void reachBattle(int battle, int attribute = 1) {
    MTutorialScenarioModel::insertDefaultData();
    ApplicationController::setDeviceBackKeyEnabled(false);
    // The step just before the battle's first talk: battle 1 reports 8 first, battle 2 reports 34.
    TutorialProgress::record(battle == 1 ? 7 : 33, [attribute](TUserTutorialModelData& row) {
        // The whole row is replaced. Only the step is carried over from the old one, which is read
        // before the assignment; fields not named here fall back to their defaults.
        row = {
            .user_tutorial_id = 1, .current_scene_no = row.current_scene_no, .name = "ミナ", .attribute_id = attribute};
    });
    TutorialData::setUserUnitData1();
    if (battle == 1) return;
    TutorialData::updateUserUnitData();
    TutorialData::setAfterDeckData();
}

class Lessons : public Journey {
protected:
    explicit Lessons(int width = 0) : Journey(width) {}

    void SetUp() override {
        goHome("kayoi");
        rest();
        // A step is noted by its number and any other request by its endpoint. It is noted before
        // its trouble is chosen, so a request whose answer is lost is still heard.
        world.intercept([this](const std::string& endpoint, const sample::Fields& fields) {
            const std::string what = endpoint == "chg_tutorial_status" ? fields["tutorial_id"] : endpoint;
            _heard.push_back(what);
            return troubleWith(what);
        });
        replacePagesAfter();
    }
    void TearDown() override {
        world.stop(); // a late report would be heard by a fixture that has gone
        Journey::TearDown();
    }
    // Also called after a killed game, when a test wants to play on to the next page.
    void replacePagesAfter() {
        // The comma counts the opening first and then hands over the entry.
        Pages::replace(PageAfter<1>::NAME, [this] { return ++pagesAfter, PageController::entry<PageAfter<1>>(); });
        Pages::replace(PageAfter<2>::NAME, [this] { return ++pagesAfter, PageController::entry<PageAfter<2>>(); });
    }

    virtual sample::Trouble troubleWith(const std::string& /*heard*/) { return {}; } // on the server's thread

    // The count and the list are emptied before the page opens, so whatever the page asks for
    // while it opens already belongs to this battle. Returns once the change of pages is over.
    void begin(int battle, int attribute = 1, std::uint64_t seed = 1) {
        reachBattle(battle, attribute);
        pagesAfter = 0;
        world.with([this](auto&) { _heard.clear(); });
        if (battle == 1) PageController::openAlone<TutorialBattle1Page>({.seed = seed});
        if (battle == 2) PageController::openAlone<TutorialBattle2Page>({.seed = seed});
        hand.until([] { return !PageController::isExecuting(); }, "the battle's page");
    }
    void playToTheEnd() {
        // The count rises as soon as the page is asked for, while the change may still be running,
        // so both are awaited.
        newcomer.playUntil([this] { return pagesAfter > 0 && !PageController::isExecuting(); }, "the next page");
    }
    void playUntilShown(std::string_view name) {
        newcomer.playUntil([&] { return hand.shows(name); }, name);
    }
    void playUntilStep(int step) { // the first row of its talk has been shown
        newcomer.playUntil([step] { return TutorialProgress::row().current_scene_no == step; }, "a step");
    }
    void playUntilCursor() {
        newcomer.playUntil([this] { return newcomer.pointedAt().has_value(); }, "the cursor");
    }

    // Steps by their numbers, other requests by their names.
    [[nodiscard]] std::vector<std::string> heard() {
        return world.with([this](auto&) { return _heard; });
    }
    [[nodiscard]] static Battle& battle() { return battles::onScreen()->battle; }
    // The cast is unchecked: only for the tutorial's own battles, not for an ordinary quest.
    [[nodiscard]] static bool isTalking() {
        return static_cast<const TutorialBattleScript&>(*battles::onScreen()->script).talk.isPlaying();
    }
    // Counts direct children that are visible; hidden ones may stay on the layer without being
    // counted.
    [[nodiscard]] static int shownOnLayer60() {
        const auto& children = MainGpuSprite::instance()->getLayerByPriority(DisplayPriorityKey::HIGH).children();
        return static_cast<int>(std::ranges::count_if(children, [](const auto& child) { return child->visible(); }));
    }

    Newcomer newcomer{stage};
    int pagesAfter = 0;

private:
    // Filled on the server's thread, so the tests reach it only through world.with().
    std::vector<std::string> _heard;
};
