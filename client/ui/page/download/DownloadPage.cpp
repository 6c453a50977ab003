#include "client/ui/page/download/DownloadPage.h"

#include "client/ui/page/download/ContentsUpdateView.h"
#include "client/ui/page/title/routeAfterAppData.h"
#include "client/ui/widgets/panels.h"
#include "client/utils/DelayFrameUtil.h"

void DownloadPage::createContents() {
    addAnimated(pageDimming());
    _contentsUpdateView = addAnimated(stage::make<ContentsUpdateView>(
        _parameter->contentsData, whileAlive([this] { completeContentsUpdateCallback(); })));
    PageBase::createContents();
}

// With nothing to fetch it would be over before this page has been opened, and the next one would be dropped.
void DownloadPage::creationCompleteHandler() {
    if (_parameter->contentsData.empty()) {
        UIContainerBase::creationCompleteHandler(); // and nothing to show
    } else {
        PageBase::creationCompleteHandler();
    }
    DelayFrameUtil::call(
        2, [this] { _contentsUpdateView->downloadZip(); }, life());
}

void DownloadPage::completeContentsUpdateCallback() {
    routeAfterDownload();
}
