// Steps that journeys through more than one feature take, for a `Journey` or a `PicturedJourney`.
#pragma once

#include "client/database/model/friends.h"
#include "client/ui/scenario/ScenarioPlayer.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/InputTextManager.h"
#include "client/ui/shell/PageController.h"
#include "tests/support/Journey.h"
#include "tests/support/sights.h"

// The base is a template parameter, so its members are found here through the using declarations
// or `this->`. The steps wait through `hand.until` and `rest` instead of sleeping, and hand
// `caller` on to the taps and waits that they make.
template <class Base> class StepsOf : public Base {
protected:
    using Base::Base, Base::hand, Base::rest, Base::tap, Base::waitFor;
    using typename Base::Caller;

    void taps(std::initializer_list<std::string_view> texts, Caller caller = {}) {
        for (const std::string_view text : texts) tap(text, caller);
        rest();
        rest(); // the page that an answer has opened
    }
    // Doesn't wait for the name to appear: it taps what can be tapped at this moment and tells
    // whether it did.
    bool tryToTap(std::string_view name, Caller caller = {}) {
        if (!hand.canTap(name)) return false;
        hand.tap(name, caller);
        return true;
    }
    void back(Caller caller = {}) {
        rest();
        this->goBack(caller);
        rest();
    }
    void closeNews(Caller caller = {}) {
        rest();
        if (hand.shows("閉じる")) tap("閉じる", caller);
    }
    void untilPage(std::string_view name, Caller caller = {}) {
        // The name alone is not enough, since the page controller may still be executing when the
        // page is already the current one.
        hand.until([&] { return PageController::isCurrent(name) && !PageController::isExecuting(); }, name, 300,
                   caller);
    }
    // In place of what stands there.
    void type(std::string_view text, std::size_t area = 0, Caller caller = {}) {
        rest();
        // Areas count from 0, so typing into area 1 waits until two of them are there.
        hand.until([&] { return seen<InputTextDisplayArea>().size() > area; }, "a text area", hand.PATIENCE, caller);
        rest();
        InputTextDisplayArea& field = *seen<InputTextDisplayArea>().at(area);
        field.setText("");
        // The tap on the middle of the field comes before the typing, and `untilIdle` lets its
        // effects finish first.
        hand.tap(middleOf(field), caller);
        hand.untilIdle();
        hand.type(text);
        back(caller); // puts the keyboard away
    }

    // Taps through a scene. Answers the number of its messages.
    int listen(const std::function<void(int row)>& each = nullptr, Caller caller = {}) {
        hand.until([] { return !seen<ScenarioPlayer>().empty(); }, "a scene", hand.PATIENCE, caller);
        for (int row = 0;; ++row) {
            // A scene is over when its player has gone or when a dialog has opened. The wait below
            // asks this first, because `front()` needs a player to be there.
            const auto isOver = [] { return seen<ScenarioPlayer>().empty() || DialogController::currentDialog(); };
            hand.until([&] { return isOver() || seen<ScenarioPlayer>().front()->isWaitingForTap(); }, "a message",
                       hand.PATIENCE, caller);
            // Asked again since the wait ends in either case. After three messages, `each` has had
            // rows 0, 1 and 2, and the answer is 3.
            if (isOver()) return row;
            if (each) each(row);
            hand.tap(ScenarioPlayer::TOUCH_AREA_NAME, caller);
        }
    }
    // Past any story, until it holds.
    void goOnUntil(const std::function<bool()>& holds, std::string_view what, Caller caller = {}) {
        hand.until(
            [&] {
                // The check itself acts: each time it is asked, it first skips a story if the
                // button can be tapped, then asks `holds`. So `holds` is asked repeatedly and
                // should not change anything that matters.
                if (hand.shows(ScenarioPlayer::SKIP_BUTTON_NAME)) tryToTap(ScenarioPlayer::SKIP_BUTTON_NAME, caller);
                return holds();
            },
            what, 600, caller);
    }

    void openQuest(int area, int quest, Caller caller = {}) {
        // From `MyPage` the way leads over the quest icon. From elsewhere the area must already be
        // there to tap.
        if (PageController::isCurrent("MyPage")) tap("myPage_icon_quest", caller);
        tap("area-" + std::to_string(area), caller);
        tap("quest-" + std::to_string(quest), caller);
    }
    // The name of the first strip of that kind, scrolled into view.
    std::string findHelper(bool isFriend, Caller caller = {}) {
        constexpr std::string_view STRIP = "accompany-";
        waitFor("助っ人選択", caller);
        rest();
        int place = 0;
        for (const stage::DisplayObject* const strip : everyStrip(STRIP)) {
            const std::string name = strip->name();
            // What follows the prefix in a strip's name is the user's id, which is looked up among
            // the friends in the store.
            const int user = std::stoi(name.substr(STRIP.size()));
            if (TUserFriendListModel::findone({{"user_id", user}}).has_value() == isFriend) {
                // The strips at places 0 to 2 need no scrolling. Each one further down takes a
                // drag of 136 upwards, so place 4 takes two. The rest after each drag lets the
                // list settle before the next.
                for (int above = 2; above < place; ++above) hand.drag({568, 436}, {568, 300}, 8), rest();
                return name;
            }
            ++place;
        }
        throw std::runtime_error("nobody of that kind is offered");
    }
    void chooseHelper(bool isFriend = true, Caller caller = {}) { tap(findHelper(isFriend, caller), caller); }
    void march(bool withFriend = true, Caller caller = {}) {
        chooseHelper(withFriend, caller);
        tap("進軍する", caller);
    }

private:
    // Keeps the order in which `allIn` gives the objects, as `findHelper` counts the places by it.
    static std::vector<stage::DisplayObject*> everyStrip(std::string_view prefix) {
        auto all = allIn<stage::DisplayObject>(*MainGpuSprite::instance());
        std::erase_if(all, [&](const auto* it) { return !it->name().starts_with(prefix); });
        return all;
    }
};

using Steps = StepsOf<Journey>;
