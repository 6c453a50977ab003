/*
 * Pictures the maintenance page, opened through PageController, and the contents update, built on
 * a gallery page above a dimming layer.
 */
#include "client/ui/page/download/ContentsUpdateView.h"
#include "client/ui/page/maintenance/MaintenancePage.h"
#include "tests/client/gallery/Gallery.h"

namespace {

INSTANTIATE_TEST_SUITE_P(Server, Gallery, testing::Values(960, 1136), testing::PrintToStringParamName());

TEST_P(Gallery, Maintenance) {
    std::string body = "ただいま、港の灯りを点検しています。\n\n点検の時間：12:00〜15:00\n";
    // Makes twelve lines in all, with the empty one: three from above and nine here.
    for (int i = 1; i <= 9; ++i) body += "・新しい物語をお届けします。\n";
    PageController::openAlone<MaintenancePage>({.title = "メンテナンス", .body = body});
    hand.frames(60);
    // Frames pass before and after the wait, so work that has just ended can still reach the
    // screen.
    hand.untilIdle();
    hand.frames(60);
    picture("maintenance");
}

TEST_P(Gallery, Update) {
    show({"", "", [](GalleryPage& page) {
              page.addAnimated(pageDimming());
              page.addAnimated(stage::make<ContentsUpdateView>(std::vector<std::string>(7, "a.zip"), nullptr));
          }});
    picture("update");
}

} // namespace
