// What the journeys through the unit pages share.
#pragma once

#include "client/database/model/player.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/units/list/UnitListPageBase.h"
#include "tests/support/Steps.h"

#include <gmock/gmock.h>

// Steps for pages that show a grid of units. The helpers for the grid work on the current page, so
// a page with such a list has to be open first.
class Units : public Steps {
protected:
    explicit Units(int width = 0) : Steps(width) {}

    static constexpr const char* UNIT_TAB = "footerCommon_icon_unit";
    static std::string icon(int userUnitId) { return "unit-" + std::to_string(userUnitId); }

    // Without an account it goes home as whoever the device remembers, which is what a test needs
    // after a restart.
    void comeHome(const std::string& account = "") {
        account.empty() ? goHome() : goHome(account);
        closeNews();
    }
    void open(std::string_view menuEntry) {
        tap(UNIT_TAB);
        tap(menuEntry);
        rest();
    }
    // Should a second request follow the next, the game would leave for the title.
    void allowOneRequest(const std::string& endpoint) {
        // Answers are queued in order: the first request is served as usual, and the next one to
        // the same endpoint gets a 500.
        world.next(endpoint, {});
        world.next(endpoint, {.status = 500});
    }
    void tapTwice(std::string_view text) {
        tap(text);
        hand.frames(1);
        // One frame after the first tap the button may be gone or closed to touches. That is a
        // good outcome, so the exception is swallowed.
        try {
            hand.tap(text);
        } catch (const std::runtime_error&) { // it takes no second touch
        }
    }

    static UnitScrollView& grid() {
        // The cast is to a reference, so on a page of another kind it throws and does not hand
        // back a null pointer.
        return *dynamic_cast<UnitListPageBase&>(*PageController::currentPage()).unitScrollView();
    }
    // Gives the ids in the order shown, and a blank cell counts as id 0.
    template <class Holds> static std::vector<int> listed(Holds holds) {
        std::vector<int> ids;
        for (const auto& row : grid().userUnitDataListArray())
            if (holds(*row.icon)) ids.push_back(row.icon->userUnitData().user_unit_id);
        return ids;
    }
    static std::vector<int> listed() {
        return listed([](const UnitIcon&) { return true; });
    }
    static std::vector<int> choosable() {
        return listed([](const UnitIcon& it) { return !it.unselectableColorFlag(); });
    }
    void scrollTo(int userUnitId) {
        rest();
        const double top = grid().iconOf(userUnitId)->y() + grid().currentScrollContainerPosition();
        // The icon's place on the page is its own y plus the position of the container. An icon at
        // 571 in an unscrolled list lies beyond 300, so the container moves to 10 - 571 = -561 and
        // the icon ends 10 below the top.
        if (top < 0 || top > 300) grid().setCurrentScrollContainerPosition(10 - grid().iconOf(userUnitId)->y());
    }
    void tapUnit(int userUnitId) {
        scrollTo(userUnitId);
        tap(icon(userUnitId));
    }

    static TUserUnitModelData ofKind(int mstUnitId) {
        // Throws if the player has no unit of that kind, so a wrong choice of account fails here.
        return TUserUnitModel::findone({{"mst_unit_id", mstUnitId}}).value();
    }
};

// The parameter is the width of the stage, so each picture can be taken at several widths.
class UnitPictures : public Units, public testing::WithParamInterface<int> {
protected:
    UnitPictures() : Units(GetParam()) {}
};
