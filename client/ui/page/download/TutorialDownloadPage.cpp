/*
 * Once the packs are there, notes the prologue as the tutorial's progress and then opens its page.
 */
#include "client/ui/page/download/TutorialDownloadPage.h"

#include "client/base/TutorialConstant.h"
#include "client/server/api/tutorial/TutorialProgress.h"
#include "client/ui/shell/PageController.h"

void TutorialDownloadPage::completeContentsUpdateCallback() {
    TutorialProgress::record(TutorialConstant::TUTORIAL_TOP_PROLOGUE);
    PageController::openAlone("TutorialTopProloguePage");
}
