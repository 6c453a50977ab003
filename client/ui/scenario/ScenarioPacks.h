// The skeletal packs that the characters of one style share. What is asked for in one go comes in one load, and each
// pack is read once. Whoever waits holds the loader, so it outlives `release` until the last of them is served.
#pragma once

#include "client/ui/scenario/ScenarioStyle.h"
#include "stage/base/Disposable.h"

#include <functional>

class SkeletalAssetManager;

class ScenarioPacks final : public stage::Disposable {
public:
    using Ready = std::function<void(const SkeletalAssetManager& packs)>;

    [[nodiscard]] static std::shared_ptr<ScenarioPacks> shared(const ScenarioStyle& style);
    static void release(const ScenarioStyle& style); // the next `shared` is a new one

    ScenarioPacks();
    ~ScenarioPacks() override;

    // Inside the call when the pack is there already; never once the owner has gone.
    void request(const ScenarioFigure& figure, Ready ready, stage::Life owner);

private:
    struct Request {
        std::string_view resourceType;
        std::string pack;
        Ready ready;
        stage::Life owner;
        bool isInLoad = false;
    };

    void load();
    void serve();

    std::shared_ptr<SkeletalAssetManager> _manager;
    std::vector<Request> _requests;
};
