/*
 * Takes pictures of talk scenes at both widths, of the tutorial and the story with cursors, a
 * fading figure, a silence, colors and three figures at once. Each scene is removed before the
 * next one opens, without being played to its end.
 */
#include "tests/journeys/story/Scenes.h"

namespace {

class ScenePictures : public Scenes, public testing::WithParamInterface<int> {
protected:
    ScenePictures() : Scenes(GetParam()) {}
    void shoot(const std::string& name) {
        awaitRow();
        picture("scene-" + name);
    }
};

TEST_P(ScenePictures, ToBeLookedAt) {
    TutorialCommonImage& overlays = TutorialCommonImage::instance();
    talk<UnionTutorialScenarioBase>(1);
    next();
    overlays.showCursorTapAbove(130, 260);
    overlays.showCursorTapBelow(ViewPort::instance().horizontalPadding() + 750, 400);
    shoot("tutorial");
    scene->removeFromParent(true);
    TutorialCommonImage::hideAll();

    overlays.setCommonBgVisible(true);
    story(11);
    // figures() leaves out those with an alpha of 0, so this stops as a figure begins to show, and
    // five frames later it is still fading.
    hand.until([this] { return !figures().empty(); }, "a figure");
    hand.frames(5);
    pictureNow("scene-fading");
    next(), next(), next();
    shoot("two");
    scene->removeFromParent(true);
    story(14);
    next(), next();
    shoot("silence");
    next();
    shoot("colors");
    scene->removeFromParent(true);

    ScenarioRows rows(2, says("<font color='YELLOW'>三人</font>そろって、鐘を鳴らしましょう。"));
    for (int i = 0; i < 2; ++i) {
        ScenarioStep& row = rows[static_cast<std::size_t>(i)];
        // The first row gets figures 1, 2 and 3, the second 4, 5 and 6, so all three places
        // change.
        row.first_chara_id = 1 + 3 * i, row.second_chara_id = 2 + 3 * i, row.third_chara_id = 3 + 3 * i;
        row.first_chara_direction = 1;
    }
    write(rows);
    story(OWN);
    shoot("three");
    next();
    shoot("three-others");
}
AT_BOTH_WIDTHS(ScenePictures);

} // namespace
