#include "client/ui/page/download/TutorialDownloadPage.h"

#include "client/base/TutorialConstant.h"
#include "client/database/model/device.h"
#include "client/tutorial/finishTutorial.h"

void TutorialDownloadPage::completeContentsUpdateCallback() {
    TUserTutorialModelData row = TUserTutorialModel::findone().value_or(TUserTutorialModelData{.user_tutorial_id = 1});
    row.current_scene_no = TutorialConstant::TUTORIAL_TOP_PROLOGUE;
    TUserTutorialModel::replace(row);
    finishTutorial(*this);
}
