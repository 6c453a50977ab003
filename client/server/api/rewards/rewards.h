// Fetches what waits for the player: presents, and the rewards of missions. What the answer brings is the player's at
// once: the header, the units and the items show it.
#pragma once

#include "client/server/core/APIBase.h"

#include <set>

// What an answer gives: whole rows of units, and entries that raise the number of an item. Both may be missing.
void storeGifts(const stage::Value& userUnits, const stage::Value& evolutionItems);

class RewardAPIBase : public UpdateRequestAPIBase {
protected:
    // `errorCallback` runs after a refusal, when the player has read why and the tables are as the server has them.
    RewardAPIBase(Request request, std::function<void()> errorCallback);

    void okStatusProcess() override;

private:
    bool ngStatusProcess() final;

    std::function<void()> _errorCallback;
};

// The server leaves in the box what finds no room.
class ReceivePresentAPI final : public RewardAPIBase {
public:
    [[nodiscard]] static std::set<int> receivedIn(const stage::Value& answer); // the presents' own ids

    explicit ReceivePresentAPI(const std::vector<int>& userPresentIds, Callback completeCallback = nullptr,
                               std::function<void()> errorCallback = nullptr);

private:
    void okStatusProcess() override;
};

class ReceiveMissionBonusAPI final : public RewardAPIBase {
public:
    explicit ReceiveMissionBonusAPI(int userMissionNoteId, Callback completeCallback = nullptr,
                                    std::function<void()> errorCallback = nullptr);

private:
    [[nodiscard]] bool isUsable() const override { return bringsAnything(); }
    void okStatusProcess() override;
};
