// Somebody who spends.
#pragma once

#include "client/server/api/session/GetAppDataAPI.h"
#include "client/server/data/UserStatusData.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/Footer.h"
#include "client/ui/shell/Header.h"
#include "client/ui/shell/PageController.h"
#include "tests/support/Journey.h"

// Journey's helpers are made public here because the mishaps in purchase.cpp are plain functions
// that get the fixture as an argument and reach it from outside.
class Shopper : public Journey {
public:
    using Journey::hand, Journey::world, Journey::tap, Journey::rest, Journey::waitFor, Journey::loseNextAnswer,
        Journey::folder, Journey::playerOnServer;

    void arrive(const std::string& account) {
        goHome(account);
        closeNews();
    }
    void closeNews() {
        tap("閉じる");
        settle();
    }
    void comeBackFromTheTitle() {
        goHome();
        settle();
    }
    // A new run shows the news again, so it is closed here; the way back from the title within one
    // run has none to close.
    void restart() {
        killAndStartAgain();
        goHome();
        closeNews();
    }
    void visit(const std::string& tab) {
        tap("footerCommon_icon_" + tab);
        settle();
    }
    void settle() { // also what is loaded one file after another
        // One wait for idleness could end in the gap between two loads, so a frame is run and
        // idleness awaited 75 times over.
        for (int frame = 0; frame < 75; ++frame) hand.frames(1), hand.untilIdle();
    }
    void askForThirteen() {
        tap("orb_013");
        tap("購入開始");
    }
    void buyThirteen() {
        askForThirteen();
        tap("購入する");
    }
    // Holds for one request; four calls refuse four requests in a row.
    void refuseNext(const std::string& endpoint, int errorNo) {
        world.next(endpoint, {.error_no = errorNo, .message = "お断りします。"});
    }
    // The mission notes may lag until the fetch; after it they must agree too.
    void expectSameAlsoAfterAFetch() {
        expectSameAsServer({"stamina", "user_mission_note"});
        refreshAppData();
        rest();
        expectSameAsServer({"stamina"});
    }
    void expectNothingInTheWay() {
        rest();
        EXPECT_FALSE(DialogController::currentDialog()) << hand.tree();
        const stage::DisplayObject* const parts[] = {&Header::instance(), &Footer::instance(),
                                                     PageController::currentPage().get()};
        // Alpha has to be exactly 1, so a fade that stopped halfway fails as well.
        for (const auto* part : parts) EXPECT_TRUE(part->visible() && part->touchable() && part->alpha() == 1);
    }
    [[nodiscard]] static int orbs() { return UserStatusData::instance().orb() + UserStatusData::instance().giftOrb(); }

protected:
    explicit Shopper(int width = 0) : Journey(width) {}
};
