// What the journeys through strengthening, evolution and contract share.
#pragma once

#include "client/ui/core/LayerViewBase.h"
#include "client/ui/core/MainGpuSprite.h"
#include "sample/server/Endpoint.h"
#include "tests/journeys/units/UnitsJourney.h"

class Growth : public Units {
protected:
    explicit Growth(int width = 0) : Units(width) {}

    static constexpr int KYLE = 22, RIKORO = 44, HINOKO = 121, PORON = 129, HP_BELL = 140; // kinds

    // Before the login. Answers the new unit's id.
    int give(const std::string& account, int kind, int level,
             const std::function<void(TUserUnitModelData&)>& change = nullptr) {
        int id = 0;
        world.changePlayer(account, [&](sample::Player& player, sample::GameServer& server) {
            auto& unit = sample::addUnit(player, server.master.get<MUnitModelData>(kind), level, 1500000000);
            if (change) change(unit);
            id = unit.user_unit_id;
            player.status.max_unit += 1;
        });
        return id;
    }
    static std::vector<int> idsOf(int kind, int level = 1) {
        std::vector<int> ids;
        for (const auto& it : TUserUnitModel::find({{"mst_unit_id", kind}, {"level", level}}))
            ids.push_back(it.user_unit_id);
        return ids;
    }
    static TUserUnitModelData unit(int id) { return TUserUnitModel::findone({{"user_unit_id", id}}).value(); }

    void chooseBase(int id) {
        open("強化合成");
        tapUnit(id);
        tap("これにする");
        waitFor("合成開始");
    }
    void fillSlots(const std::vector<int>& ids) {
        tap("slot-5");
        waitFor("選択クリア");
        for (const int id : ids) tapUnit(id);
        tap("OK");
        waitFor("合成開始");
    }
    void chooseForEvolution(int id) {
        open("進化合成/幻獣契約");
        tapUnit(id);
        waitFor("必要素材");
    }

    template <class Found> static Found* onStage() {
        const auto all = allIn<Found>(*MainGpuSprite::instance());
        return all.empty() ? nullptr : all.front();
    }
    void awaitShow() {
        hand.until([] { return onStage<LayerViewBase>() != nullptr; }, "a show");
    }
};
