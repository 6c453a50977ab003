/*
 * Draws the small panel of a unit: hit point bar, attribute, status icons and turn icons. It keeps
 * no battle values, so each setter must be called again when its value changes. Status icons are
 * rebuilt as a whole, because an icon's number is fixed when it is made. Turn icons instead pile
 * up, one for each call, until they are removed.
 */
#include "client/battleSystem/unit/StatusPanel.h"

#include "client/battleSystem/rules/constants.h"
#include "client/ui/widgets/TextFieldUtil.h"
#include "client/ui/widgets/VantorCommonAssetManager.h"
#include "client/ui/widgets/panels.h"

#include <algorithm>

namespace {

// ICON_LEFT also bounds the attribute icon, which gets 29 - 2 = 27 in width and height.
constexpr double ICON_LEFT = 29, ICON_TOP = 13, ICON_GAP = 2;
constexpr std::size_t ICONS_SHOWN = 4;
constexpr stage::Rect BAR{30, 3, 94, 6};

const char* pictureOf(int type, int detailType) {
    constexpr const char* ABNORMAL[] = {"icon_poison", "icon_silence", "icon_stun", "icon_petrified",
                                        "icon_invincible"};
    constexpr const char* CHANGES[] = {"icon_attack_up", "icon_attack_down", "icon_defense_up", "icon_defense_down",
                                       "icon_speed_up",  "icon_speed_down",  "icon_critical_up"};
    // Both lists follow the code order from 1, so detail 5 is invincible as a state but a speed
    // rise as a change. Code 0 wraps to a huge index and gives null.
    const auto index = static_cast<std::size_t>(detailType - 1);
    if (type == StatusIcon::ABNORMAL_STATUS && index < std::size(ABNORMAL)) return ABNORMAL[index];
    return type == StatusIcon::STATUS_CHANGE && index < std::size(CHANGES) ? CHANGES[index] : nullptr;
}

bool isDown(int statusChangeType) {
    return statusChangeType == StatusChangeType::ATTACK_DOWN || statusChangeType == StatusChangeType::DEFENSE_DOWN ||
           statusChangeType == StatusChangeType::SPEED_DOWN;
}

// Tints the green of the bar.
std::uint32_t colorOf(double ratio) {
    // The bounds belong to the lower step: exactly 0.5 already gets the middle tint, exactly 0.2
    // the last.
    return ratio > 0.5 ? 0xFFFFFF : ratio > 0.2 ? 0xFFC860 : 0xFF6040;
}

} // namespace

StatusIcon::StatusIcon(int type, int detailType, int duration) {
    // An unknown code leaves the icon with its number alone.
    if (const char* picture = pictureOf(type, detailType)) addChild(commonImage(picture));
    addChild(TextFieldUtil::createWithMinchoOutlinedBitmapFont(std::to_string(duration)));
}

StatusPanel::StatusPanel() {
    addChild(commonImage("battleStatus_panel"));
    _hitPointBar = addChild(commonImage("battleStatus_bar"));
    _hitPointBar->setPosition(BAR.x, BAR.y);
    _hitPointBar->setHeight(BAR.height);
    _attribute = addChild(stage::make<ImageWrapper>(nullptr));
    _statusIcons = addChild(stage::make<SpriteWrapper>());
    _statusIcons->setPosition(ICON_LEFT, ICON_TOP);
    _turnIcons = addChild(stage::make<SpriteWrapper>());
    // Starts with a full bar until the first real values arrive.
    setHitPoint(1, 1);
}

void StatusPanel::setAttribute(int attribute) {
    _attribute->setTexture(VantorCommonAssetManager::instance().getAttributeIconTexture(attribute));
    _attribute->setWidth(ICON_LEFT - ICON_GAP);
    _attribute->setHeight(ICON_LEFT - ICON_GAP);
}

void StatusPanel::setHitPoint(int hitPoint, int maxHitPoint) {
    // A maximum of 0 gives an empty bar instead of a division by zero. 30 of 120 is 0.25, a width
    // of 23.5 in the middle tint.
    const double ratio = maxHitPoint > 0 ? std::clamp(1.0 * hitPoint / maxHitPoint, 0.0, 1.0) : 0;
    _hitPointBar->setWidth(BAR.width * ratio);
    _hitPointBar->setVisible(ratio > 0);
    _hitPointBar->setColor(colorOf(ratio));
}

void StatusPanel::setStatusIcon(const std::optional<AdditionalEffectData>& abnormalStatus,
                                const std::vector<AdditionalEffectData>& statusChanges) {
    removeStatusIcons();
    const auto add = [&](int type, const AdditionalEffectData& state) {
        // The place is the count of icons already there, so entries passed over leave no gap.
        // Icons 20 wide stand at 0, 22, 44 and 66.
        const std::size_t place = _statusIcons->numChildren();
        if (place == ICONS_SHOWN) return;
        const auto icon = _statusIcons->addChild(stage::make<StatusIcon>(type, state.skillType, state.duration));
        icon->setX((icon->width() + ICON_GAP) * static_cast<double>(place));
    };
    // Added first, so the limit of four can only cut off status changes, the last in the list.
    if (abnormalStatus) add(StatusIcon::ABNORMAL_STATUS, *abnormalStatus);
    // Falls have no effect on an invincible unit, as UnitState::raised leaves them out, so they
    // are not shown either.
    const bool isInvincible = abnormalStatus && abnormalStatus->skillType == AbnormalStatusType::INVINCIBLE;
    for (const AdditionalEffectData& change : statusChanges)
        if (!isInvincible || !isDown(change.skillType)) add(StatusIcon::STATUS_CHANGE, change);
}

void StatusPanel::setTurnIcon(const std::shared_ptr<ImageWrapper>& icon, int index, bool canSkillAttack) {
    const auto turn = _turnIcons->addChild(stage::make<SpriteWrapper>());
    // The index serves only for the name; the position comes from the number of icons present.
    turn->setName("turn " + std::to_string(index + 1));
    turn->addChild(icon);
    if (canSkillAttack) {
        const auto star = turn->addChild(commonImage("iconExtra_rare"));
        star->setScale(0.6);
        // Read after scaling, so that the star's right edge meets the icon's.
        star->setX(icon->width() - star->width());
    }
    // The new one is already counted, hence the - 1: the second icon, 30 wide, stands at 29 + 32 =
    // 61. The negative height lifts it above the panel's upper edge.
    turn->setPosition(ICON_LEFT + (icon->width() + ICON_GAP) * static_cast<double>(_turnIcons->numChildren() - 1),
                      -icon->height());
}
