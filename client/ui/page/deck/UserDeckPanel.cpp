/*
 * Builds the picture of one deck once, in the constructor, from the ids in the deck record and the
 * player's stored units. Each slot adds exactly one entry to the thumbnails, filled or not, so
 * that an index there is a slot number. Places are given in the coordinates of the unpadded
 * layout, and put() shifts them by the screen's horizontal padding. Children added later lie on
 * top, which fixes the order of the calls.
 */
#include "client/ui/page/deck/UserDeckPanel.h"

#include "client/base/ViewPort.h"
#include "client/database/model/player.h"
#include "client/language/getString.h"
#include "client/ui/units/UnitIcon.h"
#include "client/ui/units/detail/UnitDetailDialog.h"
#include "client/ui/units/parameterPanels.h"
#include "client/ui/widgets/TextFieldUtil.h"
#include "client/ui/widgets/panels.h"

namespace {

constexpr stage::Rect BOARD{80, 104, 800, 424};
// The slots begin at x = 144, 328, 512 and 696.
constexpr double SLOTS_X = 144, SLOTS_Y = 172, SLOT_PITCH = 184;
constexpr double BASE_MARGIN = 22, FRAME_MARGIN = 10, PARAMETERS_Y = 308; // the margins: round the icon
constexpr double SKILL_Y = 446;

double slotX(int slot) {
    return SLOTS_X + SLOT_PITCH * slot;
}

} // namespace

std::optional<TUserUnitModelData> UserDeckPanel::getUserUnitData(const TUserDeckModelData& deck, int slot) {
    // A slot outside the deck's positions throws, because of at(). An id without a stored unit
    // gives none, just as an empty slot does.
    return TUserUnitModel::findone({{"user_unit_id", deck.positions().at(static_cast<std::size_t>(slot))}});
}

// Already includes the padding. Passing the result to put() would add it twice.
stage::Point UserDeckPanel::slotPlace(int slot) {
    return {ViewPort::instance().horizontalPadding() + slotX(slot), SLOTS_Y};
}

template <class Child> std::shared_ptr<Child> UserDeckPanel::put(std::shared_ptr<Child> child, stage::Point place) {
    child->setPosition(ViewPort::instance().horizontalPadding() + place.x, place.y);
    return addChild(std::move(child));
}

UserDeckPanel::UserDeckPanel(const TUserDeckModelData& deck, int partyNumber) {
    setTouchable(true);
    put(stage::make<CommonBasePanelB>(BOARD.width, BOARD.height), {BOARD.x, BOARD.y});
    put(stage::make<PlateCaptionBoard>("PARTY" + std::to_string(partyNumber)), {BOARD.right() - 208, BOARD.y - 8});
    // Slots must be added in rising order, since addSlot() appends to the thumbnails.
    for (int slot = 0; slot < SLOTS; ++slot) addSlot(slot, getUserUnitData(deck, slot));
    addLeaderSkill(getUserUnitData(deck, 0).value_or(TUserUnitModelData()));
}

void UserDeckPanel::addSlot(int slot, const std::optional<TUserUnitModelData>& unit) {
    const double left = slotX(slot);
    if (!unit) {
        // The picture takes the icon's place in the list, and is touchable so that an empty slot
        // can be tapped and filled.
        const auto empty = _thumbnails.emplace_back(put(commonImage("slotSelectUnit"), {left, SLOTS_Y}));
        empty->setName("empty-slot-" + std::to_string(slot));
        empty->setTouchable(true);
        return;
    }
    put(commonImage("slotBase"), {left - BASE_MARGIN, SLOTS_Y - BASE_MARGIN});
    // The leader's slot has a frame, added after the base and before the icon so that it lies
    // between them.
    if (slot == 0) {
        // The margin counts on both sides: the frame is 20 wider than the icon and starts 10 to
        // the left of it and 10 above.
        constexpr double SIZE = UnitIcon::UNIT_ICON_WIDTH + 2 * FRAME_MARGIN;
        put(stage::make<CommonPanel<Scale9Image, "rare_wire_9pts", 45, 45, 6, 6>>(SIZE, SIZE),
            {left - FRAME_MARGIN, SLOTS_Y - FRAME_MARGIN});
    }
    const auto icon = put(stage::make<UnitIcon>(*unit), {left, SLOTS_Y});
    icon->setBottomLabelType("level");
    UnitDetailDialog::showOnLongTouch(*icon);
    _thumbnails.push_back(icon);
    // Half the difference of the widths centres the panel below the icon; this also holds if the
    // panel is the wider one, as the offset is then negative.
    put(stage::make<UnitParameterPanel>(*unit, *icon->masterUnitData, UnitParameterPanel::WITH_BONUS),
        {left + (UnitIcon::UNIT_ICON_WIDTH - UnitParameterPanel::WIDTH) / 2, PARAMETERS_Y});
}

void UserDeckPanel::addLeaderSkill(const TUserUnitModelData& leader) {
    const UnitSkill skill = unitSkills(leader, *UnitIcon::masterUnit(leader.mst_unit_id))[UnitSkill::LEADER];
    const auto divider = commonImage("dividerHorizontal");
    // 64 narrower than the board and moved in by 32, so the same gap stays at both ends.
    divider->setWidth(BOARD.width - 64);
    put(divider, {BOARD.x + 32, SKILL_Y - 34});
    put(stage::make<PlateCaptionBoard>(getString("リーダースキル"), true, 216, stage::Rect{56, 17, 128, 30}),
        {BOARD.x + 12, SKILL_Y + 2});
    put(commonImage("iconSkill_leader"), {316, SKILL_Y + 8})->setScale(0.44);
    put(TextFieldUtil::create(skill.name, {.autoSize = stage::AutoSize::Squeeze,
                                           .width = 456,
                                           .height = 30,
                                           .size = TextFieldUtil::TEXT_SIZE_MS,
                                           .color = Color::BROWN,
                                           .decoration = TextFieldUtil::DECORATION_TYPE_GLOW_BROWN}),
        {388, SKILL_Y + 3});
    // The backing goes in before the description, or it would cover the text.
    put(stage::make<CommonTextSpaceBasePanel>(476, 32), {376, SKILL_Y + 32});
    put(TextFieldUtil::create(skill.description, {.autoSize = stage::AutoSize::Squeeze, .width = 452, .height = 24}),
        {388, SKILL_Y + 36});
}
