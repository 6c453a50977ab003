/*
 * Leaves a page while a finger is still down on its mission, then enters it again the ordinary
 * way, and checks that neither way out disturbs the home page, the loading view or the navigator.
 */
#include "client/ui/shell/LoadingView.h"
#include "client/ui/shell/NavigatorUnit.h"
#include "client/ui/shell/PageController.h"
#include "tests/support/Journey.h"

namespace {

constexpr stage::Point FIRST_MISSION{760, 200}, HOME_TAB{160, 600};

TEST_F(Journey, APageThatIsLeftInTheMiddleLeavesNothingBehind) {
    goHome("kayoi");
    PageController::addPage("MissionNotePage");
    rest();
    hand.press(FIRST_MISSION);
    goBack();
    // The finger lifts only after the way back has begun, so the press ends late.
    hand.lift();
    rest();
    EXPECT_TRUE(PageController::isCurrent("MyPage"));
    EXPECT_FALSE(LoadingView::instance().isShowing());

    PageController::addPage("MissionNotePage");
    rest();
    hand.tap(FIRST_MISSION);
    rest();
    ASSERT_FALSE(NavigatorUnit::instance().visible()) << "the mission stands in her place";
    hand.tap(HOME_TAB);
    rest();
    ASSERT_TRUE(PageController::isCurrent("MyPage"));
    PageController::addPage("PresentBoxPage");
    rest();
    EXPECT_TRUE(NavigatorUnit::instance().isOnStage() && NavigatorUnit::instance().visible());
}

} // namespace
