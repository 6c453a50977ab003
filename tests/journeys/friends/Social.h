// What the journeys through the friends' pages and the menu share.
#pragma once

#include "client/database/model/friends.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/InputTextManager.h"
#include "client/ui/shell/MainGpuSprite.h"
#include "client/ui/shell/PageController.h"
#include "tests/support/Steps.h"

#include <gmock/gmock.h>

#include <algorithm>

using Names = std::vector<std::string>;

// Ids are text, as they are typed into the search field and compared with the clipboard.
constexpr const char *MUGI = "300799819", *GONTA = "300815657", *KAYOI = "300015838", *HAJIME = "300007919";

// From the lowest page to the one on top, so back() is the page being shown.
inline Names stack() {
    Names names;
    for (const auto& entry : PageController::getStack()) names.emplace_back(entry.name);
    return names;
}

// The three friend tables, in a line.
inline std::string relations() {
    // Each name brings its own leading space, so an empty table leaves just its label: "friends
    // すみれ 月見, requests, applications".
    const auto joined = [](const Names& names) {
        std::string text;
        for (const std::string& name : names) text += " " + name;
        return text;
    };
    return "friends" + joined(TUserFriendListModel::generateList()) + ", requests" +
           joined(TUserFriendRequestModel::generateList()) + ", applications" +
           joined(TUserFriendApplyModel::generateList());
}

// The base depends on a template parameter, so its members must be named by a using or through
// this->, or they are not found.
template <class Base> class SocialOf : public StepsOf<Base> {
protected:
    using StepsOf<Base>::hand, StepsOf<Base>::rest, StepsOf<Base>::tap, StepsOf<Base>::waitFor;

    void arrive(const std::string& account) {
        this->goHome(account);
        this->closeNews();
    }
    // The game is closed, and opened by this player.
    void comeBack(const std::string& account = "") {
        // With no account given, the same player comes back.
        this->killAndStartAgain();
        if (!account.empty()) this->become(account);
        this->goHome();
        this->closeNews();
    }
    // openAlone replaces the whole stack, so the menu becomes its lowest page. Without an entry it
    // stays at the menu.
    void open(std::string_view menu, std::string_view entry = {}) {
        rest();
        PageController::openAlone(menu);
        rest();
        if (!entry.empty()) tap(entry);
        rest();
    }
    void search(std::string_view id) {
        open("FriendMenuPage", "フレンド検索");
        this->type(id);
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
        // The place is found once and touched twice, so the second touch falls on whatever lies
        // there by then. If several fields carry the text, the last one counts.
        stage::Point place;
        for (const auto* const field : seen<stage::TextField>())
            if (field->text() == text) place = middleOf(*field);
        hand.tap(place);
        hand.tap(place);
    }
};

using Social = SocialOf<Journey>;
