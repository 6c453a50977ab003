// The units that members lend to their union's defense, and the party that the master makes of them.
#pragma once

#include "client/server/core/APIBase.h"
#include "client/server/data/UnionDefenseDeckData.h"

// These requests read and change the units that members lend to a union's defense. The two that
// fetch decks build on the authenticated base, the two that change them on the update base, and
// the party is handed over whole when the change request is made.
class GetDefenseUnionDeckAPI final : public AuthenticateAPIBase {
public:
    explicit GetDefenseUnionDeckAPI(Callback completeCallback = nullptr);

private:
    void okStatusProcess() override;
};

class GetDefenseUnionDeckListAPI final : public AuthenticateAPIBase {
public:
    explicit GetDefenseUnionDeckListAPI(Callback completeCallback = nullptr);
    // Static, so a callback that holds just the answer can read the units without the request
    // object.
    [[nodiscard]] static std::vector<TUserUnitModelData> unitsIn(const stage::Value& responseData);
};

class ChangeRequestDefenseUnionDeckAPI final : public UpdateRequestAPIBase {
public:
    ChangeRequestDefenseUnionDeckAPI(int position1, int position2, Callback completeCallback = nullptr);

private:
    void okStatusProcess() override;
};

class ChangeDefenseUnionDeckAPI final : public UpdateRequestAPIBase {
public:
    explicit ChangeDefenseUnionDeckAPI(UnionDefenseDeckData::Party party, Callback completeCallback = nullptr);

private:
    void okStatusProcess() override;

    // Const, so the party that okStatusProcess sees is the one given at construction.
    const UnionDefenseDeckData::Party _party;
};
