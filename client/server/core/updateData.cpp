/*
 * Runs one update at a time for all who ask. `updateData` joins the one under way or starts
 * another by timer; then `fetchData` sends the request, `fetchContents` downloads the packs behind
 * a panel, and `finish` clears the screen and calls everyone who waits. The run state has only a
 * weak pointer, so the update lives through the callbacks that hold it.
 */
#include "client/server/core/updateData.h"

#include "client/base/Run.h"
#include "client/server/api/session/GetAppDataAPI.h"
#include "client/ui/core/MainGpuSprite.h"
#include "client/ui/page/download/ContentsUpdateView.h"
#include "client/ui/page/download/DownloadPage.h"
#include "client/ui/utils/VantorCommonAssetManager.h"
#include "client/utils/SimpleTimer.h"

#include <memory>
#include <vector>

using stage::Value;

namespace {

// Held by whatever it waits for: the request, then the view. When the player leaves both for the title, it is over.
struct Update {
    std::vector<std::function<void()>> waiting;
    std::weak_ptr<SpriteWrapper> panel;
};
using UpdatePtr = std::shared_ptr<Update>;

std::weak_ptr<Update>& current() {
    return runState<std::weak_ptr<Update>>();
}

void finish(const UpdatePtr& update) {
    if (const auto panel = update->panel.lock()) MainGpuSprite::instance()->removeChild(*panel, true);
    MainGpuSprite::instance()->setTouchable(true);
    // Cleared before the calls: a callback that asks for another update then starts a new one,
    // instead of adding to the list that this loop is going through.
    current().reset();
    for (const auto& done : update->waiting) done();
}

void fetchContents(const UpdatePtr& update, std::vector<std::string> packs) {
    MainGpuSprite::instance()->setTouchable(false);
    // The timer lets the view return from its own call before `finish` removes the panel it sits
    // in.
    const auto finishSoon = [update] { SimpleTimer([update] { finish(update); }, 1); };
    if (packs.empty()) {
        finishSoon();
        return;
    }
    const auto panel = stage::make<SpriteWrapper>();
    panel->setTouchable(true);
    panel->addChild(VantorCommonAssetManager::instance().createQuadImage())->setTouchable(true);
    const auto view = panel->addChild(stage::make<ContentsUpdateView>(std::move(packs), finishSoon));
    update->panel = MainGpuSprite::instance()->addChildAtByPriority(panel, DisplayPriorityKey::HIGH);
    view->downloadZip();
}

void fetchData(const UpdatePtr& update) {
    const bool isSent = send<GetAppDataAPI>(
        [update](const Value& answer) { fetchContents(update, DownloadPage::packsOf(answer).contentsData); });
    // Whoever is fetching them already sees to the contents, too.
    if (!isSent) APIBase::whenFree(GetAppDataAPI::FILE, [update] { finish(update); });
}

} // namespace

void updateData(std::function<void()> done) {
    // An update that nothing holds any more cannot be locked, so it does not block a new one.
    if (const UpdatePtr running = current().lock()) {
        running->waiting.push_back(std::move(done));
        return;
    }
    const auto update = std::make_shared<Update>();
    update->waiting.push_back(std::move(done));
    current() = update;
    SimpleTimer([update] { fetchData(update); }, 1);
}
