/*
 * Closes the tutorial in three steps, each started by the one before. The server is told the
 * finishing status, the app data is then fetched, and complete() marks the local row as completed
 * and routes on with the fetched data. The fetch and what follows it are bound to the page, so the
 * chain stops if the page goes in between.
 */
#include "client/tutorial/finishTutorial.h"

#include "client/base/TutorialConstant.h"
#include "client/database/model/device.h"
#include "client/native/adTrack/AdTrackManager.h"
#include "client/server/api/session/GetAppDataAPI.h"
#include "client/server/api/tutorial/ChangeTutorialAPI.h"
#include "client/ui/core/viewBases.h"
#include "client/ui/page/title/routeAfterAppData.h"

namespace {

constexpr int COMPLETED = 97; // a step beyond all others

void complete(const stage::Value& appData) {
    AdTrackManager::instance().sendLtvWithAdid(AdTrackManager::LTV_TUTORIAL_CLEAR);
    // The row is replaced as a whole, so name and attribute are carried over from the old one;
    // without an old row they take their defaults.
    const TUserTutorialModelData played = TUserTutorialModel::findone().value_or(TUserTutorialModelData());
    TUserTutorialModel::replace(TUserTutorialModelData{.user_tutorial_id = 1,
                                                       .current_scene_no = COMPLETED,
                                                       .name = played.name,
                                                       .attribute_id = played.attribute_id,
                                                       .completed = 1});
    routeAfterAppData(appData);
}

} // namespace

void finishTutorial(const PageBase& page) {
    const auto fetch = page.whileAlive([fetched = page.whileAlive(complete)] { send<GetAppDataAPI>(fetched); });
    send<ChangeTutorialStatusAPI>(TutorialConstant::TUTORIAL_ID_FINISH, [fetch](const stage::Value&) mutable {
        APIBase::whenFree(GetAppDataAPI::FILE, fetch);
    });
}
