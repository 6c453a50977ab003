// The story of a quest, played after its clear. ScenarioPlayer tells what the owner has to know.
#pragma once

#include "client/ui/scenario/ScenarioPlayer.h"

class ScenarioBase final : public ScenarioPlayer {
public:
    // The type is one of MScenarioModel's. A quest without a story shows nothing and calls back after half a second.
    ScenarioBase(int questId, int questType, Callback playEndCallback)
        : ScenarioPlayer(ScenarioStyle::STORY, std::move(playEndCallback)), _questId(questId), _questType(questType) {}

    [[nodiscard]] static std::optional<std::string> getScenarioBgmName(int bgmId) {
        return ScenarioStyle::STORY.bgmName(bgmId);
    }

private:
    void setMasterScenarioData() override;

    int _questId, _questType;
};
