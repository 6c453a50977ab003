// What the journeys through the friends' pages and the menu share.
#pragma once

#include "client/database/model/friends.h"
#include "client/ui/core/DialogController.h"
#include "client/ui/core/InputTextManager.h"
#include "client/ui/core/MainGpuSprite.h"
#include "client/ui/core/PageController.h"
#include "tests/support/Journey.h"

#include <gmock/gmock.h>

#include <algorithm>

using Names = std::vector<std::string>;

constexpr const char *MUGI = "300799819", *GONTA = "300815657", *KAYOI = "300015838", *HAJIME = "300007919";

// What is visible of that class, from the bottom to the top.
template <class T> std::vector<T*> all(stage::DisplayObject& within = *MainGpuSprite::instance()) {
    std::vector<T*> found;
    if (!within.visible()) return found;
    if (T* const it = dynamic_cast<T*>(&within)) found.push_back(it);
    if (const auto* const container = dynamic_cast<stage::Container*>(&within))
        for (const auto& child : container->children()) std::ranges::copy(all<T>(*child), std::back_inserter(found));
    return found;
}

inline stage::Point middleOf(const stage::DisplayObject& object) {
    const stage::Rect box = object.bounds(&*MainGpuSprite::instance());
    return {box.x + box.width / 2, box.y + box.height / 2};
}

inline Names stack() {
    Names names;
    for (const auto& entry : PageController::getStack()) names.emplace_back(entry.name);
    return names;
}

// The three friend tables, in a line.
inline std::string relations() {
    const auto joined = [](const Names& names) {
        std::string text;
        for (const std::string& name : names) text += " " + name;
        return text;
    };
    return "friends" + joined(TUserFriendListModel::generateList()) + ", requests" +
           joined(TUserFriendRequestModel::generateList()) + ", applications" +
           joined(TUserFriendApplyModel::generateList());
}

template <class Base> class SocialOf : public Base {
protected:
    using Base::hand, Base::rest, Base::tap, Base::goBack, Base::waitFor;

    void arrive(const std::string& account) {
        this->goHome(account);
        rest();
        if (hand.shows("閉じる")) tap("閉じる"); // the news
    }
    // The game is closed, and opened by this player.
    void comeBack(const std::string& account = "") {
        this->killAndStartAgain();
        if (!account.empty()) this->become(account);
        this->goHome();
        rest();
        if (hand.shows("閉じる")) tap("閉じる");
    }
    void open(std::string_view menu, std::string_view entry = {}) {
        rest();
        PageController::addPage(menu, false);
        rest();
        if (!entry.empty()) tap(entry);
        rest();
    }
    void back() {
        rest();
        goBack();
        rest();
    }
    // In place of what stands there.
    void type(std::string_view text, std::size_t area = 0) {
        rest();
        hand.until([&] { return all<InputTextDisplayArea>().size() > area; }, "a text area");
        rest();
        InputTextDisplayArea& field = *all<InputTextDisplayArea>().at(area);
        field.setText("");
        hand.tap(middleOf(field));
        hand.untilIdle();
        hand.type(text);
        back(); // puts the keyboard away
    }
    void search(std::string_view id) {
        open("FriendMenuPage", "フレンド検索");
        type(id);
        tap("検索する");
    }
    void confirm(std::string_view words) {
        waitFor(words);
        tap("OK");
        rest();
    }
    void tapTwice(std::string_view text) {
        waitFor(text);
        rest();
        stage::Point place;
        for (const auto* const field : all<stage::TextField>())
            if (field->text() == text) place = middleOf(*field);
        hand.tap(place);
        hand.tap(place);
    }
};

using Social = SocialOf<Journey>;
