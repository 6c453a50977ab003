// How the day's union battle stands, and what a member does in it. The end of an attack is with the battle's requests.
#pragma once

#include "client/database/data/friends.h"
#include "client/server/core/APIBase.h"
#include "client/server/data/TacticalSituation.h"

struct QuestData;

class GetUnionBattleStatusAPI final : public AuthenticateAPIBase {
public:
    static constexpr const char* FILE = "get_union_battle_status";
    explicit GetUnionBattleStatusAPI(Callback completeCallback = nullptr);
    [[nodiscard]] static TacticalSituation situationIn(const stage::Value& answer);
};

class GetUnionAttackAccompanyListAPI final : public AuthenticateAPIBase {
public:
    explicit GetUnionAttackAccompanyListAPI(Callback completeCallback = nullptr);
    [[nodiscard]] static std::vector<TUserFriendListModelData> lentUnitsIn(const stage::Value& answer);
};

// What costs command points. No answer tells the balance, so they are taken off here. Failures show among the ordinary
// dialogs, and a member who is too new only has to wait.
class UnionActionAPIBase : public UpdateRequestAPIBase {
public:
    [[nodiscard]] static int pointIn(const stage::Value& answer); // the union's, after a yell or a prayer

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
    // As far as the answer tells of it: the enemies, and what both unions have gained.
    [[nodiscard]] static std::shared_ptr<QuestData> questIn(const stage::Value& answer, int background);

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
