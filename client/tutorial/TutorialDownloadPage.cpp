/*
 * Once the contents are updated, puts the prologue's scene number into the tutorial's row, or a
 * new row with id 1, before calling finishTutorial().
 */
#include "client/tutorial/TutorialDownloadPage.h"

#include "client/database/model/device.h"
#include "client/tutorial/TutorialConstant.h"
#include "client/tutorial/finishTutorial.h"

void TutorialDownloadPage::completeContentsUpdateCallback() {
    TUserTutorialModelData row = TUserTutorialModel::findone().value_or(TUserTutorialModelData{.user_tutorial_id = 1});
    row.current_scene_no = TutorialConstant::TUTORIAL_TOP_PROLOGUE;
    TUserTutorialModel::replace(row);
    finishTutorial(*this);
}
