/*
 * Lays out three animated marks, each with its translated caption below, in one sprite that is
 * finished when the constructor returns. The rows of MARKS drive the loop, so a change to the
 * legend needs only a change to the table.
 */
#include "client/tutorial/battle/TutorialTargetMarkDescription.h"

#include "client/base/ViewPort.h"
#include "client/battleSystem/BattleContext.h"
#include "client/language/getString.h"
#include "client/ui/widgets/TextFieldUtil.h"

namespace {

struct Mark {
    const char* armature;
    stage::Point place; // on the central 960 points
    const char* caption;
};
constexpr Mark MARKS[] = {{"targetMark_3", {240, 180}, "属性が有利"},
                          {"targetMark_2", {480, 330}, "有利でも不利でもない"},
                          {"targetMark_1", {720, 180}, "属性が不利"}};
constexpr double CAPTION_BELOW = 70, CAPTION_SIZE = 22;

} // namespace

TutorialTargetMarkDescription::TutorialTargetMarkDescription(const BattleContext& context) {
    setX(ViewPort::instance().horizontalPadding());
    for (const Mark& row : MARKS) {
        const auto mark = addChild(context.buildAnimation("targetMark", row.armature));
        mark->setPosition(row.place.x, row.place.y);
        BattleContext::play(*mark, "start");
        const auto caption = addChild(TextFieldUtil::create(getString(row.caption), {.size = CAPTION_SIZE}));
        // The caption is centred under its mark: one 100 wide below the middle mark starts at x =
        // 480 - 50 = 430, y = 330 + 70 = 400.
        caption->setPosition(row.place.x - caption->width() / 2, row.place.y + CAPTION_BELOW);
    }
}
