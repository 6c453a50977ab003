/*
 * Shows a number over a unit as a text on the effect layer, driven by the skeletal clock through
 * advance(). It first grows, then fades, and finally removes itself. A critical hit also carries a
 * sign, a child of the text that plays its own motion and leaves by LimitedSkillEffectAnimation.
 */
#include "client/battleSystem/components/NumberText.h"

#include "client/battleSystem/BattleContext.h"
#include "client/battleSystem/components/LimitedSkillEffectAnimation.h"
#include "client/battleSystem/layers/BattlePageContainer.h"
#include "client/ui/widgets/TextFieldUtil.h"
#include "stage/Stage.h"

#include <algorithm>

namespace {

constexpr double TEXT_SHOW_DURATION = 0.6, TEXT_ALPHA_DURATION = 0.2;
constexpr double BASE_FONT_SIZE = 30;
constexpr double CRITICAL_SIGN_Y = -30;

struct Look {
    int color;
    double growth;
};
// The order must follow the values of NumberKind, which index this table directly.
constexpr Look LOOKS[] = {{0xFF0000, 0.3}, {0xFFFF00, 0.5}, {0x00FF00, 0.3}}; // by NumberKind

const Look& lookOf(NumberKind kind) {
    return LOOKS[static_cast<std::size_t>(kind)];
}

} // namespace

void NumberText::show(BattleContext& context, const BattleUnit& target, int number, NumberKind kind) {
    const auto text = context.container->getEffectLayer().addChild(stage::make<NumberText>(number, kind));
    text->setPosition(target.middle().x, target.middle().y);
    stage::Stage::instance().skeletalClock().add(text);
    if (kind != NumberKind::Critical) return;
    const auto sign = text->addChild(context.buildAnimation("criticalCharacter", "criticalCharacter"));
    sign->setY(CRITICAL_SIGN_Y);
    LimitedSkillEffectAnimation::playOut(sign, "show");
}

NumberText::NumberText(int number, NumberKind kind)
    : _expandScale(lookOf(kind).growth),
      _damageTextField(addChild(TextFieldUtil::create(std::to_string(number),
                                                      {.size = BASE_FONT_SIZE,
                                                       .color = lookOf(kind).color,
                                                       .decoration = TextFieldUtil::DECORATION_TYPE_OUTLINE_BLACK}))) {
    // It hangs from its place, and grows from the middle of its bottom edge.
    const double textHeight = _damageTextField->height();
    // With the pivot on the bottom edge and y equal to the height, the text's top starts at the
    // sprite's origin and growth goes upwards. At a height of 36 and a scale of 1.5 the bottom
    // stays at 36 while the top rises to -18.
    _damageTextField->setPivot(_damageTextField->width() / 2, textHeight);
    _damageTextField->setY(textHeight);
}

// One timer serves both phases. With a growth of 0.3, 0.3 seconds give ratio 0.5 and scale 1.15;
// in the fade, 0.05 seconds give alpha 0.75. Time beyond the end of the growth is dropped, so the
// fade starts from zero.
void NumberText::advance(double seconds) {
    _processPassedTime += seconds;
    const double ratio = std::min(_processPassedTime / (_isFading ? TEXT_ALPHA_DURATION : TEXT_SHOW_DURATION), 1.0);
    _isFading ? _damageTextField->setAlpha(1 - ratio) : _damageTextField->setScale(1 + _expandScale * ratio);
    if (ratio < 1) return;
    // Removal may free this object, so nothing of it may be touched afterwards.
    if (_isFading) return removeFromParent(true);
    _isFading = true;
    _processPassedTime = 0;
}
