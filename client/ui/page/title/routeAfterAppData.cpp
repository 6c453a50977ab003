#include "client/ui/page/title/routeAfterAppData.h"

#include "client/server/data/bonuses.h"
#include "client/ui/page/download/DownloadPage.h"
#include "client/ui/shell/PageController.h"

void routeAfterAppData(const stage::Value& answer) {
    DownloadPage::Parameter packs = DownloadPage::packsOf(answer);
    if (packs.contentsData.empty()) {
        routeAfterDownload();
    } else {
        PageController::openAlone<DownloadPage>(std::move(packs));
    }
}

void routeAfterDownload() {
    const bool hasBonus = !LoginBonusData::instance().isReceived || !AccompanyBonusData::instance().isReceived;
    PageController::openAlone(hasBonus ? "LoginBonusPage" : "MyPage");
}
