// Every page, dialog and show, for the eye.
#include "tests/journeys/growth/Growth.h"

namespace {

class GrowthPictures : public Growth, public testing::WithParamInterface<int> {
protected:
    GrowthPictures() : Growth(GetParam()) {}

    // Hides the function of the base class and waits longer before it calls it. The qualified name
    // is needed, as a plain call would recurse.
    void picture(const std::string& name) {
        rest();
        settle();
        Growth::picture(name);
    }
    // Counts frames instead of waiting for rest, because the show has to be caught while it runs,
    // and more materials make it longer. With 5 the pictures fall on frames 37 and 97, with 1 on
    // frames 29 and 77. A wrong number of materials gives pictures of another moment.
    void pictureShow(const std::string& name, int materials) {
        awaitShow();
        hand.frames(27 + 2 * materials);
        pictureNow(name + "-lights");
        hand.frames(45 + 3 * materials);
        pictureNow(name + "-success");
    }
};
AT_BOTH_WIDTHS(GrowthPictures);

TEST_P(GrowthPictures, Strengthening) {
    // Given before the login, so the client receives them with the player's data. One serves as a
    // material that calls for a warning, the other as a base that does.
    const int precious = give("kayoi", 31, 5), full = give("kayoi", 21, 30);
    // Takes chance out of the result, so the wait for the skill message further down can be met.
    world.fix("great success", true);
    comeHome("kayoi");
    open("強化合成");
    picture("growth-base");
    tapUnit(full);
    picture("growth-base-short");
    tap("これにする");
    picture("growth-base-warning");
    tap("いいえ");
    tapUnit(ofKind(KYLE).user_unit_id);
    picture("growth-base-tall");
    tap("これにする");
    waitFor("合成開始");
    picture("growth-empty");
    tap("slot-1");
    for (const int id : {precious, idsOf(HP_BELL)[0], idsOf(HP_BELL)[1], idsOf(HINOKO)[0], idsOf(PORON)[0]})
        tapUnit(id);
    picture("growth-materials");
    tap("OK");
    waitFor("合成開始");
    picture("growth-full");
    tap("合成開始");
    picture("growth-warning");
    tap("はい");
    pictureShow("growth-fusion5", 5);
    waitFor("Skill 1UP!!");
    // A fixed number of frames after the message, while the numbers are still running.
    hand.frames(4);
    pictureNow("growth-result-running");
    tap("スキップ");
    picture("growth-result");
    tap("OK");
    world.fix("great success", false);
    // Looked up again, since the unit used before has been consumed.
    fillSlots({idsOf(PORON)[0]});
    tap("合成開始");
    pictureShow("growth-fusion1", 1);
}

TEST_P(GrowthPictures, EvolutionAndContract) {
    // The two rows give recipes with a single material, for the short form of the shows. They are
    // put in place before the login.
    world.putMasterRow("mst_evolution_cost", {{"mst_evolution_cost_id", 2},
                                              {"mst_unit_id", KYLE},
                                              {"after_unit_id", 23},
                                              {"require_items", R"([{"mst_evolution_item_id": 4, "num": 10}])"},
                                              {"gold", 100}});
    world.putMasterRow("mst_contract_cost", {{"mst_contract_cost_id", 2},
                                             {"mst_unit_id", 26},
                                             {"after_unit_id", 52},
                                             {"require_items", R"([{"mst_unit_id": 123, "charisma": 3}])"},
                                             {"gold", 100},
                                             {"transform_flg", 1}});
    const int cecil = give("otori", 26, 50);
    // The contract asks for charisma 3, so this one is good enough.
    give("otori", 123, 1, [](auto& it) { it.charisma = 5; });
    give("otori", RIKORO, 1);
    const int auri = give("otori", 30, 50);
    comeHome("otori");
    open("進化合成/幻獣契約");
    picture("recipe-base");
    const auto play = [&](const std::string& name, int materials) {
        tap("start-recipe");
        picture(name + "-question");
        tap("はい");
        pictureShow(name, materials);
        passNewUnit();
    };
    // There are two units of this kind and level, one for the contract and one, auri, for the
    // evolution.
    tapUnit(idsOf(30, 50)[0]);
    picture("recipe-evolution");
    tap("幻獣契約");
    picture("recipe-contract");
    tap(icon(ofCharisma(HINOKO, 5)));
    picture("recipe-beasts");
    tapUnit(ofCharisma(HINOKO, 5));
    play("recipe-contract4", 4);
    tapUnit(auri);
    play("recipe-evolution4", 4);
    tapUnit(cecil);
    play("recipe-contract1", 1);
    tapUnit(idsOf(KYLE, 40)[0]);
    play("recipe-evolution1", 1);
}

TEST_P(GrowthPictures, Shortages) {
    // Level 49 is one below the units that the test above evolves.
    const int auri = give("kayoi", 30, 49);
    comeHome("kayoi");
    chooseForEvolution(auri);
    picture("recipe-short-evolution");
    tap("幻獣契約");
    picture("recipe-short-contract");
    back();
    tapUnit(ofKind(KYLE).user_unit_id);
    picture("recipe-short-alone");
}

} // namespace
