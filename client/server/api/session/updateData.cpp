#include "client/server/core/updateData.h"

#include "client/base/Run.h"
#include "client/database/model/device.h"
#include "client/server/api/session/GetAppDataAPI.h"
#include "client/server/core/RequestScreen.h"
#include "client/utils/SimpleTimer.h"

#include <memory>
#include <vector>

using stage::Value;

namespace {

// Held by whatever it waits for: the request, then the download.
struct Update {
    std::vector<std::function<void()>> waiting;
    bool isDownloading = false, isGivenUp = false;
};
using UpdatePtr = std::shared_ptr<Update>;

std::weak_ptr<Update>& current() {
    return runState<std::weak_ptr<Update>>();
}

void finish(const UpdatePtr& update) {
    if (update->isGivenUp) return;
    RequestScreen::endDownload();
    current().reset();
    for (const auto& done : std::exchange(update->waiting, {})) done();
}

void fetchContents(const UpdatePtr& update, const Value& answer) {
    if (update->isGivenUp) return;
    update->isDownloading = true;
    RequestScreen::beginDownload(packsIn(answer), [update] { SimpleTimer([update] { finish(update); }, 1); });
}

template <class API> void fetch(const UpdatePtr& update) {
    const bool isSent = send<API>([update](const Value& answer) { fetchContents(update, answer); });
    // Whoever is fetching them already sees to the contents, too.
    if (!isSent) APIBase::whenFree(API::FILE, [update] { finish(update); });
}

// During the tutorial the server has no units for the player: its answer would empty the tables of the canned ones.
void fetchData(const UpdatePtr& update) {
    if (update->isGivenUp) return;
    const auto tutorial = TUserTutorialModel::findone();
    tutorial && tutorial->completed == 0 ? fetch<GetMasterDataAPI>(update) : fetch<GetAppDataAPI>(update);
}

} // namespace

void updateData(std::function<void()> done) {
    if (const UpdatePtr running = current().lock()) {
        running->waiting.push_back(std::move(done));
        return;
    }
    const auto update = std::make_shared<Update>();
    update->waiting.push_back(std::move(done));
    current() = update;
    SimpleTimer([update] { fetchData(update); }, 1);
}

bool isUpdatingData() {
    return !current().expired();
}

void giveUpDataUpdate() {
    const UpdatePtr update = std::exchange(current(), {}).lock();
    if (!update) return;
    update->isGivenUp = true;
    update->waiting.clear();
    if (update->isDownloading) RequestScreen::endDownload();
}
