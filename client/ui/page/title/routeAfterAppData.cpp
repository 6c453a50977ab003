/*
 * Chooses the next page from the app data: the download page when packs are listed, otherwise the
 * bonuses or home directly.
 */
#include "client/ui/page/title/routeAfterAppData.h"

#include "client/server/api/session/GetAppDataAPI.h"
#include "client/server/data/bonuses.h"
#include "client/ui/page/download/DownloadPage.h"
#include "client/ui/shell/PageController.h"

void routeAfterAppData(const stage::Value& answer) {
    std::vector<std::string> packs = packsIn(answer);
    if (packs.empty()) {
        routeAfterDownload();
    } else {
        PageController::openAlone<DownloadPage>({std::move(packs)});
    }
}

void routeAfterDownload() {
    // One bonus not yet received is enough; home comes directly only when both have been.
    const bool hasBonus = !LoginBonusData::instance().isReceived || !AccompanyBonusData::instance().isReceived;
    PageController::openAlone(hasBonus ? "LoginBonusPage" : "MyPage");
}
