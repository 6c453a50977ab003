// The steps of a quest, from the home page back to the map. Battles are made short: they have journeys of their own.
#pragma once

#include "client/database/model/device.h"
#include "client/database/model/friends.h"
#include "client/database/model/player.h"
#include "client/server/data/UserStatusData.h"
#include "client/ui/scenario/ScenarioPlayer.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/PageController.h"
#include "client/utils/DateUtil.h"
#include "tests/support/Steps.h"
#include "tests/support/battleScreen.h"

constexpr const char *WEDNESDAY = "2027-01-06 10:00:00", *FRIDAY_NOON = "2027-01-08 12:30:00",
                     *SATURDAY = "2027-01-09 10:00:00", *SATURDAY_EVENING = "2027-01-09 18:00:00";

class Road : public Steps {
protected:
    // Two matters of chance are fixed for the whole journey, so that results do not differ from
    // run to run on their account.
    explicit Road(int width = 0) : Steps(width) { world.fix("drop", 99), world.fix("charisma bonus", false); }

    // The clock is set before the game starts, so that the home page already opens on the wanted
    // day.
    void arrive(const std::string& account, const char* time = WEDNESDAY) {
        world.setClock(DateUtil::getUnixTimeFromDateString(time));
        goHome(account);
        tap("閉じる"); // the news
    }

    // The units are changed once the battle awaits its first command and before "AUTO" takes over,
    // so no blow is struck with their real strength.
    void fight(bool wins) {
        goOnUntil([&] { return battles::onScreen() && battles::awaitsCommand(hand); }, "the first command");
        arm(wins);
        hand.tap("autoBattleButton");
    }
    // Needs a battle on screen. Writes through the pointers into the running battle: a winner gets
    // full health and 100,000 for attack and defense, a loser 1 for all three. The enemies stay as
    // they are.
    static void arm(bool wins) {
        const QuestData& quest = *battles::onScreen()->battle.quest;
        for (const auto& unit : {quest.position1UnitData, quest.position2UnitData, quest.position3UnitData,
                                 quest.position4UnitData, quest.friendUnitData}) {
            // Positions without a unit, and a missing helper, are null.
            if (!unit) continue;
            unit->attack = wins ? 100'000 : 1;
            unit->hitPoint = wins ? unit->maxHitPoint : 1;
            unit->defense = wins ? 100'000 : 1;
        }
    }
    void untilShown(std::string_view text) {
        goOnUntil([&] { return hand.shows(text); }, text);
    }
    void win() {
        fight(true);
        untilShown("クリアボーナス");
    }
    // Through whatever the results show; a friend request is declined.
    void leaveResults(std::string_view page = "QuestMapPage") {
        // Tries the refusal first, then the story's skip button, and touches the screen only if
        // neither is there. After forty rounds the wait for the page below decides.
        for (int taps = 0; taps < 40 && PageController::isCurrent("BattlePage"); ++taps) {
            rest();
            if (!tryToTap("申請しない") && !tryToTap(ScenarioPlayer::SKIP_BUTTON_NAME) && battles::onScreen())
                hand.tap({stage.width() / 2.0, 140});
        }
        untilPage(page);
    }

    [[nodiscard]] static int stamina() { return UserStatusData::instance().stamina(); }
    // Counts the helpers the server has noted, taking one for each quest started.
    [[nodiscard]] std::size_t startsOnServer() { return playerOnServer().accompanied.size(); }
};
