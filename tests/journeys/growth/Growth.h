// What the journeys through strengthening, evolution and contract share.
#pragma once

#include "client/ui/shell/MainGpuSprite.h"
#include "client/ui/units/UnitAcquisitionEffectBase.h"
#include "client/ui/units/detail/UnitDetailDialog.h"
#include "sample/server/Endpoint.h"
#include "tests/journeys/units/UnitsJourney.h"

// Prepares players on the server side and leads the client through strengthening, evolution and
// contract. The usual order is give() and change() first, then the login, then one of the choose
// functions, and last the functions that wait for a show and pass it.
class Growth : public Units {
protected:
    explicit Growth(int width = 0) : Units(width) {}

    static constexpr int KYLE = 22, RIKORO = 44, HINOKO = 121, PORON = 129, HP_BELL = 140; // kinds

    // Before the login. Answers the new unit's id.
    int give(const std::string& account, int kind, int level,
             const std::function<void(TUserUnitModelData&)>& adjust = nullptr) {
        int id = 0;
        // The callback has to run before changePlayer returns, as it fills in the id that is
        // answered. The unit is adjusted before the id is read.
        world.changePlayer(account, [&](sample::Player& player, sample::GameServer& server) {
            auto& unit = sample::addUnit(player, server.master.get<MUnitModelData>(kind), level, 1500000000);
            if (adjust) adjust(unit);
            id = unit.user_unit_id;
            // The limit grows with each unit given, so the account has as much free room as
            // before.
            player.status.max_unit += 1;
        });
        return id;
    }
    void change(const std::string& account, const std::function<void(sample::Player&)>& how) {
        world.changePlayer(account, [&](sample::Player& player, auto&) { how(player); });
    }
    // Behind the client's back the material is first protected, then put into a deck, and then free again.
    void refuseTwice(const std::string& account, int material, const std::function<void()>& attempt) {
        change(account, [&](sample::Player& player) { sample::unitOf(player, material).locked = 1; });
        attempt();
        waitFor("保護されているユニットが含まれています。");
        tap("OK");
        int member = 0;
        change(account, [&](sample::Player& player) {
            sample::unitOf(player, material).locked = 0;
            // Remembers who stood in that place, so that the deck can be put back after the
            // refusal. Without this the comparison with the server at the end would find a changed
            // deck.
            member = std::exchange(player.decks.back().position_4, material);
        });
        attempt();
        waitFor("パーティやユニオンの防衛に出ているユニットが含まれています。");
        tap("OK");
        change(account, [&](sample::Player& player) { player.decks.back().position_4 = member; });
        expectSameAsServer();
    }
    static std::vector<int> idsOf(int kind, int level = 1) {
        std::vector<int> ids;
        for (const auto& it : TUserUnitModel::find({{"mst_unit_id", kind}, {"level", level}}))
            ids.push_back(it.user_unit_id);
        return ids;
    }
    static int ofCharisma(int kind, int charisma) {
        // value() throws when no such unit exists, so a wrong assumption about the account ends
        // the test here and not in a later step.
        return TUserUnitModel::findone({{"mst_unit_id", kind}, {"charisma", charisma}}).value().user_unit_id;
    }
    static TUserUnitModelData unit(int id) { return TUserUnitModel::findone({{"user_unit_id", id}}).value(); }

    void settle() { // also for what is loaded in several goes
        // One load can start the next a frame later, when the client already looked idle. Hence
        // twelve rounds of one frame and a wait, instead of a single wait.
        for (int i = 0; i < 12; ++i) hand.frames(1), hand.untilIdle();
    }
    void chooseBase(int id) {
        open("強化合成");
        tapUnit(id);
        tap("これにする");
        waitFor("合成開始");
    }
    void fillSlots(const std::vector<int>& ids) {
        tap("slot-5");
        // This button marks the page of materials. Tapping units before it is there would still
        // meet the page of the slots.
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
        // Looks at the first match in the tree and gives null when there is none, so it can be
        // asked again and again while waiting.
        const auto all = allIn<Found>(*MainGpuSprite::instance());
        return all.empty() ? nullptr : all.front();
    }
    void awaitShow() {
        hand.until([] { return onStage<LayerViewBase>() != nullptr; }, "a show");
    }
    // Touches on the way back, the footer and the middle, and the back key, from its first frame on.
    void disturbShow() {
        awaitShow();
        const auto page = PageController::currentPage();
        // Three taps and one back key in each of 80 frames, 320 attempts in all. The page under
        // the show must be the same one afterwards and not on its way out.
        for (int frame = 0; frame < 80; ++frame) {
            for (const stage::Point point : {stage::Point{150, 56}, {160, 600}, {560, 340}}) hand.tap(point);
            goBack();
            hand.frames(1);
        }
        EXPECT_TRUE(PageController::currentPage() == page && !page->isLeaving());
    }
    void touchNewUnit() {
        hand.until([] { return onStage<UnitAcquisitionEffectBase>() != nullptr; }, "the new unit");
        // The effect is on the stage a little before it is touched.
        hand.frames(12);
        hand.tap(stage::Point{480, 320});
    }
    // From the show of an evolution or a contract to the choice of the next base.
    void passNewUnit() {
        touchNewUnit();
        hand.until([] { return onStage<UnitDetailDialog>() != nullptr; }, "its details");
        // The details have to finish loading before the back key closes them.
        settle();
        back();
        waitFor("進化元選択");
    }
};
