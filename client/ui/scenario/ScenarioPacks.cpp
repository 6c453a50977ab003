/*
 * Gathers the requests of a scene's figures into shared loads. A request whose pack is not there
 * yet is queued and a load is scheduled; the load enqueues what is missing, and once it completes
 * its requests are answered and another load is tried for those that came in meanwhile.
 */
#include "client/ui/scenario/ScenarioPacks.h"

#include "client/base/Run.h"
#include "client/filesystem/SkeletalAssetManager.h"
#include "stage/Stage.h"

#include <map>

namespace {

// Keyed by the address of the style, so a style must be one lasting object like
// ScenarioStyle::STORY. A copy would get packs of its own.
struct Shared {
    std::map<const ScenarioStyle*, std::shared_ptr<ScenarioPacks>> byStyle;
};

} // namespace

std::shared_ptr<ScenarioPacks> ScenarioPacks::shared(const ScenarioStyle& style) {
    std::shared_ptr<ScenarioPacks>& packs = runState<Shared>().byStyle[&style];
    if (!packs) packs = stage::make<ScenarioPacks>();
    return packs;
}

void ScenarioPacks::release(const ScenarioStyle& style) {
    runState<Shared>().byStyle.erase(&style);
}

ScenarioPacks::ScenarioPacks() : _manager(stage::make<SkeletalAssetManager>()) {}

ScenarioPacks::~ScenarioPacks() {
    _manager->dispose();
}

void ScenarioPacks::request(const ScenarioFigure& figure, Ready ready, stage::Life owner) {
    if (_manager->getHasDataByName(figure.pack)) {
        ready(*_manager);
        return;
    }
    _requests.push_back({figure.resourceType, figure.pack, std::move(ready), std::move(owner)});
    // Not at once: the other characters of the scene are about to ask too.
    stage::Stage::instance().later([this] { load(); }, life());
}

// Three requests in a row schedule this three times. The first run takes them all, and the others
// find nothing waiting or a load already under way.
void ScenarioPacks::load() {
    std::erase_if(_requests, [](const Request& waiting) { return waiting.owner.over(); });
    if (_requests.empty() || _manager->getIsLoading()) return;
    for (Request& waiting : _requests) {
        waiting.isInLoad = true;
        if (!_manager->getHasDataByName(waiting.pack) && !_manager->getHasQueueByName(waiting.pack))
            _manager->enqueue(waiting.resourceType, waiting.pack);
    }
    _manager->loadQueue(whileAlive([this](double progress) {
        if (progress >= 1) serve();
    }));
}

// Also those whose pack could not be read: their scene goes on without the figure.
void ScenarioPacks::serve() {
    // The list is swapped out first because `ready` may call `request`, which would grow the
    // vector during the loop.
    for (Request& waiting : std::exchange(_requests, {})) {
        if (!waiting.isInLoad && !_manager->getHasDataByName(waiting.pack)) {
            _requests.push_back(std::move(waiting));
        } else if (!waiting.owner.over()) {
            waiting.ready(*_manager);
        }
    }
    load();
}
