// How the day's union battle stands, and what a member does in it. The end of an attack is with the battle's requests.
#pragma once

#include "client/server/core/APIBase.h"
#include "stage/base/Disposable.h"

class GetUnionBattleStatusAPI final : public AuthenticateAPIBase {
public:
    static constexpr const char* FILE = "get_union_battle_status";
    // A failure after the asker's end shows nothing.
    explicit GetUnionBattleStatusAPI(Callback completeCallback = nullptr, stage::Life asker = {});
};

class GetUnionAttackAccompanyListAPI final : public AuthenticateAPIBase {
public:
    explicit GetUnionAttackAccompanyListAPI(Callback completeCallback = nullptr);
};

// What costs command points. No answer tells the balance, so they are taken off here. Failures show among the ordinary
// dialogs, and a member who is too new only has to wait.
class UnionActionAPIBase : public UpdateRequestAPIBase {
protected:
    UnionActionAPIBase(Request request, int cost) : UpdateRequestAPIBase(std::move(request)), _cost(cost) {}

private:
    void okStatusProcess() override;
    bool ngStatusProcess() override;

    const int _cost;
};

class StartUnionAttackAPI final : public UnionActionAPIBase {
public:
    StartUnionAttackAPI(Callback completeCallback, int difficulty, int unionId, int deckId, int accompanyUserId = 0,
                        int accompanyUserUnitId = 0, int accompanyUserPositionId = 0);

private:
    [[nodiscard]] bool isUsable() const override {
        return brings({"union_battle_token"}) && !data()["enemy_data"].isNone();
    }
};

class ExecuteUnionYellAPI : public UnionActionAPIBase {
public:
    explicit ExecuteUnionYellAPI(Callback completeCallback = nullptr);
};

class ExecuteUnionPrayAPI : public UnionActionAPIBase {
public:
    explicit ExecuteUnionPrayAPI(Callback completeCallback = nullptr);
};
