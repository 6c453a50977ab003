// The steps of a quest, from the home page back to the map. Battles are made short: they have journeys of their own.
#pragma once

#include "client/database/model/device.h"
#include "client/database/model/friends.h"
#include "client/database/model/player.h"
#include "client/server/data/UserStatusData.h"
#include "client/ui/core/DialogController.h"
#include "client/ui/core/PageController.h"
#include "client/ui/scenario/ScenarioPlayer.h"
#include "client/utils/DateUtil.h"
#include "tests/support/Journey.h"
#include "tests/support/battleScreen.h"

#include <regex>

constexpr const char *WEDNESDAY = "2027-01-06 10:00:00", *FRIDAY_NOON = "2027-01-08 12:30:00",
                     *SATURDAY = "2027-01-09 10:00:00", *SATURDAY_EVENING = "2027-01-09 18:00:00";

class Road : public Journey {
protected:
    explicit Road(int width = 0) : Journey(width) { world.fix("drop", 99), world.fix("charisma bonus", false); }

    void arrive(const std::string& account, const char* time = WEDNESDAY) {
        world.setClock(DateUtil::getUnixTimeFromDateString(time));
        goHome(account);
        tap("閉じる"); // the news
    }
    void untilPage(std::string_view name) {
        hand.until([&] { return PageController::isCurrent(name) && !PageController::isExecuting(); }, name, 300);
    }
    void openQuest(int area, int quest) {
        if (PageController::isCurrent("MyPage")) tap("myPage_icon_quest");
        tap("area-" + std::to_string(area));
        tap("quest-" + std::to_string(quest));
    }

    // The name of the first strip of that kind, scrolled into view.
    std::string findHelper(bool isFriend) {
        waitFor("助っ人選択");
        rest();
        const std::string tree = hand.tree();
        const std::regex strip("accompany-(\\d+)");
        int place = 0;
        for (std::sregex_iterator it(tree.begin(), tree.end(), strip), end; it != end; ++it, ++place) {
            if (TUserFriendListModel::findone({{"user_id", std::stoi((*it)[1])}}).has_value() != isFriend) continue;
            for (int above = 2; above < place; ++above) hand.drag({568, 436}, {568, 300}, 8), rest();
            return it->str();
        }
        throw std::runtime_error("nobody of that kind is offered");
    }
    void chooseHelper(bool isFriend = true) { tap(findHelper(isFriend)); }
    void march(bool withFriend = true) {
        chooseHelper(withFriend);
        tap("進軍する");
    }

    // Past any story, until it holds.
    void goOnUntil(const std::function<bool()>& holds, std::string_view what) {
        hand.until(
            [&] {
                if (hand.shows(ScenarioPlayer::SKIP_BUTTON_NAME)) tryToTap(ScenarioPlayer::SKIP_BUTTON_NAME);
                return holds();
            },
            what, 600);
    }
    bool tryToTap(std::string_view name) {
        try {
            hand.tap(name);
            return true;
        } catch (const std::runtime_error&) {
            return false;
        }
    }
    void fight(bool wins) {
        goOnUntil([&] { return battles::onScreen() && battles::awaitsCommand(hand); }, "the first command");
        arm(wins);
        hand.tap("autoBattleButton");
    }
    static void arm(bool wins) {
        const QuestData& quest = *battles::onScreen()->battle.quest;
        for (const auto& unit : {quest.position1UnitData, quest.position2UnitData, quest.position3UnitData,
                                 quest.position4UnitData, quest.friendUnitData}) {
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
        for (int taps = 0; taps < 40 && PageController::isCurrent("BattlePage"); ++taps) {
            rest();
            if (!tryToTap("申請しない") && !tryToTap(ScenarioPlayer::SKIP_BUTTON_NAME) && battles::onScreen())
                hand.tap({stage.width() / 2.0, 140});
        }
        untilPage(page);
    }

    [[nodiscard]] static int stamina() { return UserStatusData::instance().stamina(); }
    [[nodiscard]] std::size_t startsOnServer() { return playerOnServer().accompanied.size(); }
};
