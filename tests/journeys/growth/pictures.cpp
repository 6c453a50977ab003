// Every page, dialog and show, for the eye.
#include "tests/journeys/growth/Growth.h"

namespace {

class GrowthPictures : public Growth, public testing::WithParamInterface<int> {
protected:
    GrowthPictures() : Growth(GetParam()) {}

    void pictureShow(const std::string& name, int materials) {
        awaitShow();
        hand.frames(27 + 5 * materials);
        pictureNow(name + "-lights");
        hand.frames(43);
        pictureNow(name + "-success");
    }
};
AT_BOTH_WIDTHS(GrowthPictures);

TEST_P(GrowthPictures, Strengthening) {
    const int precious = give("kayoi", 31, 5), full = give("kayoi", 21, 30);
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
    hand.frames(4);
    pictureNow("growth-result-running");
    tap("スキップ");
    picture("growth-result");
    tap("OK");
    world.fix("great success", false);
    fillSlots({idsOf(PORON)[0]});
    tap("合成開始");
    pictureShow("growth-fusion1", 1);
}

} // namespace
