// The home page at which each walkthrough begins. It tells nothing of what waits for somebody who arrives.
#pragma once

#include "client/tutorial/guided/TutorialGuide.h"
#include "client/ui/page/myPage/MyPage.h"

class GuidedHomePage : public GuidedPage<MyPage> {
private:
    void displayNewsDialog() final {}
};
