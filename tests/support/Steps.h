// Steps that journeys through more than one feature take, for a `Journey` or a `PicturedJourney`.
#pragma once

#include "client/database/model/friends.h"
#include "client/ui/scenario/ScenarioPlayer.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/InputTextManager.h"
#include "client/ui/shell/PageController.h"
#include "tests/support/Journey.h"
#include "tests/support/sights.h"

template <class Base> class StepsOf : public Base {
protected:
    using Base::Base, Base::hand, Base::rest, Base::tap, Base::waitFor;

    void taps(std::initializer_list<std::string_view> texts) {
        for (const std::string_view text : texts) tap(text);
        rest();
        rest(); // the page that an answer has opened
    }
    bool tryToTap(std::string_view name) {
        if (!hand.canTap(name)) return false;
        hand.tap(name);
        return true;
    }
    void back() {
        rest();
        this->goBack();
        rest();
    }
    void closeNews() {
        rest();
        if (hand.shows("閉じる")) tap("閉じる");
    }
    void untilPage(std::string_view name) {
        hand.until([&] { return PageController::isCurrent(name) && !PageController::isExecuting(); }, name, 300);
    }
    // In place of what stands there.
    void type(std::string_view text, std::size_t area = 0) {
        rest();
        hand.until([&] { return seen<InputTextDisplayArea>().size() > area; }, "a text area");
        rest();
        InputTextDisplayArea& field = *seen<InputTextDisplayArea>().at(area);
        field.setText("");
        hand.tap(middleOf(field));
        hand.untilIdle();
        hand.type(text);
        back(); // puts the keyboard away
    }

    // Taps through a scene. Answers the number of its messages.
    int listen(const std::function<void(int row)>& each = nullptr) {
        hand.until([] { return !seen<ScenarioPlayer>().empty(); }, "a scene");
        for (int row = 0;; ++row) {
            const auto isOver = [] { return seen<ScenarioPlayer>().empty() || DialogController::currentDialog(); };
            hand.until([&] { return isOver() || seen<ScenarioPlayer>().front()->isWaitingForTap(); }, "a message");
            if (isOver()) return row;
            if (each) each(row);
            hand.tap(ScenarioPlayer::TOUCH_AREA_NAME);
        }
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

    void openQuest(int area, int quest) {
        if (PageController::isCurrent("MyPage")) tap("myPage_icon_quest");
        tap("area-" + std::to_string(area));
        tap("quest-" + std::to_string(quest));
    }
    // The name of the first strip of that kind, scrolled into view.
    std::string findHelper(bool isFriend) {
        constexpr std::string_view STRIP = "accompany-";
        waitFor("助っ人選択");
        rest();
        int place = 0;
        for (const stage::DisplayObject* const strip : everyStrip(STRIP)) {
            const std::string name = strip->name();
            const int user = std::stoi(name.substr(STRIP.size()));
            if (TUserFriendListModel::findone({{"user_id", user}}).has_value() == isFriend) {
                for (int above = 2; above < place; ++above) hand.drag({568, 436}, {568, 300}, 8), rest();
                return name;
            }
            ++place;
        }
        throw std::runtime_error("nobody of that kind is offered");
    }
    void chooseHelper(bool isFriend = true) { tap(findHelper(isFriend)); }
    void march(bool withFriend = true) {
        chooseHelper(withFriend);
        tap("進軍する");
    }

private:
    static std::vector<stage::DisplayObject*> everyStrip(std::string_view prefix) {
        auto all = allIn<stage::DisplayObject>(*MainGpuSprite::instance());
        std::erase_if(all, [&](const auto* it) { return !it->name().starts_with(prefix); });
        return all;
    }
};

using Steps = StepsOf<Journey>;
