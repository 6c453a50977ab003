// A quest or an event quest on its way from a list to the start. Its cost is the one that the list has shown: a
// campaign may have lowered it in the record.
#pragma once

#include "client/database/data/quests.h"

#include <optional>
#include <variant>

struct ChosenQuest {
    std::variant<MQuestModelData, MEventQuestModelData> record;

    [[nodiscard]] const MQuestModelData* normal() const { return std::get_if<MQuestModelData>(&record); }
    [[nodiscard]] const MEventQuestModelData* event() const { return std::get_if<MEventQuestModelData>(&record); }
    [[nodiscard]] int id() const { return normal() ? normal()->mst_quest_id : event()->mst_event_quest_id; }
    [[nodiscard]] const AnyQuest& row() const {
        return std::visit([](const AnyQuest& quest) -> const AnyQuest& { return quest; }, record);
    }
    // What it costs at this moment; none when there is no such quest any more.
    [[nodiscard]] std::optional<int> staminaCostNow() const;
};

// Of all campaigns only the first of a list counts. Its last second still does for an area, but not for an event.
[[nodiscard]] std::optional<Campaign> runningCampaignOf(const MQuestListModelData& area);
[[nodiscard]] std::optional<Campaign> runningCampaignOf(const MEventQuestListModelData& event);
