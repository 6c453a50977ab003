/*
 * Brings each account to its home page, closes one thing there and measures the unit figures on
 * show. The figures are gathered from the display tree, and each visible part is held against the
 * free area and against the faces of the figures behind it.
 */
#include "client/ui/shell/MainGpuSprite.h"
#include "client/ui/units/UnitFigure.h"
#include "tests/support/Journey.h"

namespace {

class Party : public Journey, public testing::WithParamInterface<const char*> {
protected:
    Party() : Journey(960) {}

    // From the back to the front.
    static void collect(stage::DisplayObject& object, std::vector<UnitFigure*>& figures) {
        // The search stops at a figure, so what lies inside one is not listed.
        if (auto* const figure = dynamic_cast<UnitFigure*>(&object)) return figures.push_back(figure);
        if (auto* const container = dynamic_cast<stage::Container*>(&object))
            for (int i = 0; i < static_cast<int>(container->numChildren()); ++i)
                collect(*container->childAt(i), figures);
    }
};

TEST_P(Party, StandsWholeBetweenTheButtonsWithFreeFaces) {
    goHome(GetParam());
    tap("閉じる");
    picture(std::string("party-") + GetParam());

    MainGpuSprite* const root = MainGpuSprite::instance();
    std::vector<UnitFigure*> figures;
    collect(*root, figures);
    ASSERT_GE(figures.size(), 2U);
    constexpr stage::Rect FREE{120, 80, 584, 470};
    std::vector<stage::Rect> facesBehind;
    for (const UnitFigure* figure : figures) {
        std::vector<stage::Rect> faces;
        for (const stage::Armature::Slot& slot : figure->armature()->slots()) {
            const stage::Rect part = slot.display()->bounds(root);
            if (part.empty() || !slot.display()->visible() || slot.display()->alpha() == 0) continue;
            if (slot.name().starts_with("fl_")) continue; // a glow hides nothing
            EXPECT_TRUE(FREE.contains({part.x, part.y}) && FREE.contains({part.right(), part.bottom()})) << slot.name();
            // The figures come back to front, so each face noted so far lies behind this part,
            // which would cover it where they overlap.
            for (const stage::Rect& face : facesBehind) EXPECT_TRUE(face.cut(part).empty()) << slot.name();
            if (slot.name().ends_with("face")) faces.push_back(part);
        }
        // Without a face here, the overlap check of the figures in front would prove nothing.
        EXPECT_FALSE(faces.empty());
        // Added only after the figure's last slot, so its own parts may overlap its own face.
        facesBehind.insert(facesBehind.end(), faces.begin(), faces.end());
    }
}
INSTANTIATE_TEST_SUITE_P(Accounts, Party, testing::Values("hajime", "kayoi", "otori", "tamekomi", "itadaki"));

} // namespace
