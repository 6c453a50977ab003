#include "app/visit.h"

#include "client/core/MainSprite.h"
#include "client/ui/core/PageController.h"
#include "stage/testing/Hand.h"

#include <cstdio>

void visit(stage::Stage& stage, const std::string& pictures) {
    stage::testing::Hand hand(stage);
    const auto picture = [&](const char* name) {
        hand.savePicture(pictures + "/" + name + ".png");
        std::printf("%s/%s.png\n", pictures.c_str(), name);
    };
    const auto stoodStill = [] { return MainSprite::instance().isNoticeShown(); }; // the start has failed

    hand.frames(2);
    picture("splash");
    hand.until([&] { return stoodStill() || PageController::isCurrent("SplashPage"); }, "the first page");
    hand.frames(45);
    picture("notice");
    hand.until([&] { return stoodStill() || hand.shows("画面をタッチしてください"); }, "the title");
    hand.frames(60);
    picture("title");
    stage.leave();
}
