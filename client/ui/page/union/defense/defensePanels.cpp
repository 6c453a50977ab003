/*
 * Draws the units of the defense in three forms: the two that the player has dispatched, the
 * union's party to look at, and the party to edit. They share the helpers at the top, which decide
 * whether a place is filled and build its icon, base and leader's frame. The data come from
 * UnionDefenseDeckData, for the dispatched units by way of a lookup by id. Taps on a dispatched
 * unit or on a place in the editor open a selection page, which receives the present unit and, for
 * the party, the position.
 */
#include "client/ui/page/union/defense/defensePanels.h"

#include "client/database/model/player.h"
#include "client/language/getString.h"
#include "client/ui/page/union/common/unionParts.h"
#include "client/ui/page/union/defense/defenseChoice.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/units/UnitIcon.h"
#include "client/ui/units/detail/UnitDetailDialog.h"
#include "client/ui/units/parameterPanels.h"
#include "client/ui/units/unitSkills.h"
#include "client/ui/widgets/commonButtons.h"
#include "client/ui/widgets/lines.h"

using stage::Point;
using Unit = UnionDefenseDeckData::Unit;

namespace {

constexpr double SLOT_PITCH = 176, BASE_MARGIN = 22, FRAME_MARGIN = 10; // the margins: round the icon
constexpr double CAPTION_Y = -22;

// A place counts as empty in two cases: the optional has no value, or it holds a unit whose
// mst_unit_id is 0 or less. The optional has to be tested first, since the second test reads
// through it.
bool isFilled(const Unit& unit) {
    return unit && unit->mst_unit_id > 0;
}

// Returns the icon because callers go on to use it: its masterUnitData feeds the parameter panel,
// and in the editor it is also the button of the place.
std::shared_ptr<UnitIcon> addIcon(SpriteWrapper& panel, const TUserUnitModelData& unit, Point place) {
    const auto icon = addAt(panel, stage::make<UnitIcon>(unit), place);
    icon->setBottomLabelType("level");
    UnitDetailDialog::showOnLongTouch(*icon);
    return icon;
}

// The children go in from back to front: base, frame, icon. Position 1 is the leader and alone
// gets the frame, which is 20 wider than the icon and starts 10 to its left and above, so that it
// shows evenly on every side.
std::shared_ptr<UnitIcon> addPartyUnit(SpriteWrapper& panel, int position, const TUserUnitModelData& unit,
                                       Point place) {
    addAt(panel, commonImage("slotBase"), {place.x - BASE_MARGIN, place.y - BASE_MARGIN});
    if (position == 1) {
        constexpr double SIZE = UnitIcon::UNIT_ICON_WIDTH + 2 * FRAME_MARGIN;
        addAt(panel, stage::make<CommonPanel<Scale9Image, "rare_wire_9pts", 45, 45, 6, 6>>(SIZE, SIZE),
              {place.x - FRAME_MARGIN, place.y - FRAME_MARGIN});
    }
    return addIcon(panel, unit, place);
}

} // namespace

UnionDefenseUnitStatusPanel::UnionDefenseUnitStatusPanel(const Unit& unit) {
    setTouchable(true);
    if (isFilled(unit)) {
        const auto icon = addIcon(*this, *unit, {});
        // The icon must exist before this panel, which takes the master data that the icon holds.
        addAt(*this, stage::make<UnitParameterPanel>(*unit, *icon->masterUnitData, UnitParameterPanel::WITH_BONUS),
              {140, 8});
    } else {
        addChild(commonImage("iconChr_0000"));
    }
    addAt(*this, stage::make<CommonButtonS>(getString("変更"), 120), {0, 124});
}

UnionDefenseUnitPanel::UnionDefenseUnitPanel() {
    constexpr double WIDTH = 744, HEIGHT = 228;
    setTouchable(true);
    addChild(stage::make<CommonBasePanelB>(WIDTH, HEIGHT));
    const auto divider = commonImage("dividerVertical");
    divider->setHeight(HEIGHT - 48);
    addAt(*this, divider, {(WIDTH - divider->width()) / 2, 24});

    const UnionDefenseDeckData& defense = UnionDefenseDeckData::instance();
    int position = 0;
    for (const int id : {defense.position1UnitId, defense.position2UnitId}) {
        const Unit unit = TUserUnitModel::findone({{"user_unit_id", id}});
        // The index is still 0-based here and is raised in the next line for the name: the first
        // half stands at x = 44 as "dispatch-1", the second at 44 + 356 = 400 as "dispatch-2".
        const auto half = addAt(*this, stage::make<UnionDefenseUnitStatusPanel>(unit), {44 + 356.0 * position, 32});
        half->setName("dispatch-" + std::to_string(++position));
        // The unit is captured by value, because the loop's variable is gone by the time of the
        // tap.
        half->on<stage::Triggered>([unit] { PageController::addPage<UnionDefenseUnitSelectPage>({unit}); });
    }
    addAt(*this, stage::make<PlateCaptionBoard>(getString("派兵中ユニット")), {WIDTH - 208, CAPTION_Y});
}

UnionDefenseDeckPanel::UnionDefenseDeckPanel() {
    setTouchable(true);
    update();
}

// Builds everything anew, so it can be called again whenever the data have changed; the
// constructor does so for the first time. The old children have to go first, or the new ones would
// be laid over them. Taking child 0 each time works because the rest move up.
void UnionDefenseDeckPanel::update() {
    constexpr double WIDTH = 936, HEIGHT = 178;
    while (numChildren() > 0) childAt(0)->removeFromParent(true);
    addChild(stage::make<CommonBasePanelB>(WIDTH, HEIGHT));
    int position = 0;
    for (const Unit& unit : UnionDefenseDeckData::instance().party()) {
        // Places stand 176 apart: x is 44, 220, 396 and so on. The index is raised after this,
        // since addPartyUnit expects positions from 1.
        const Point place{44 + SLOT_PITCH * position, 29};
        ++position;
        if (isFilled(unit)) {
            addPartyUnit(*this, position, *unit, place);
        } else {
            addAt(*this, commonImage("iconChr_0000"), place);
        }
    }
    addAt(*this,
          stage::make<PlateCaptionBoard>(getString("ユニオン防衛パーティ"), false, 280, stage::Rect{32, 19, 168, 30}),
          {WIDTH - 272, CAPTION_Y});
}

UnionDefenseDeckEditPanel::UnionDefenseDeckEditPanel() {
    setTouchable(true);
    addChild(stage::make<CommonBasePanelB>(WIDTH, HEIGHT));
    const UnionDefenseDeckData::Party party = UnionDefenseDeckData::instance().party();
    int position = 0;
    // A unit without a usable id becomes nullopt here, so addSlot and the selection page need to
    // test just the optional.
    for (const Unit& unit : party) addSlot(++position, isFilled(unit) ? unit : std::nullopt);
    // front() requires a party with at least one place. If the leader's place has no value, a
    // default unit is used for the skill.
    addLeaderSkill(party.front().value_or(TUserUnitModelData()));
}

// Position 1 stands at x = 65, position 2 at 241. Filled or not, the place ends as one object,
// which then gets the name and the tap.
void UnionDefenseDeckEditPanel::addSlot(int position, const Unit& unit) {
    const Point place{65 + SLOT_PITCH * (position - 1), 26};
    std::shared_ptr<stage::DisplayObject> slot;
    if (unit) {
        const auto icon = addPartyUnit(*this, position, *unit, place);
        constexpr double SCALE = 0.8; // between the slot and the leader's skill
        // Centres the shrunken panel under the icon. With an icon 100 wide and a panel 200 wide,
        // the panel is shown 160 wide and starts (100 - 160) / 2 = -30 from the icon's left edge.
        addAt(*this, stage::make<UnitParameterPanel>(*unit, *icon->masterUnitData, UnitParameterPanel::WITH_BONUS),
              {place.x + (UnitIcon::UNIT_ICON_WIDTH - UnitParameterPanel::WIDTH * SCALE) / 2, place.y + 136})
            ->setScale(SCALE);
        slot = icon;
    } else {
        const stage::TexturePtr picture = commonTexture("slotSelectUnit");
        slot = addAt(*this, stage::make<ButtonWrapper>(ButtonStates{picture, picture}), place);
    }
    slot->setName("defense-" + std::to_string(position));
    // Both values are copied: the reference to the unit leads into the constructor's local party,
    // which no longer exists when the tap comes.
    slot->on<stage::Triggered>([position, unit] {
        PageController::addPage<UnionDefenseDeckUnitSelectPage>({position, unit});
    });
}

void UnionDefenseDeckEditPanel::addLeaderSkill(const TUserUnitModelData& leader) {
    constexpr double TOP = 274, TEXT_X = 96, STRIP_WIDTH = 652;
    const UnitSkill skill = unitSkills(leader, *UnitIcon::masterUnit(leader.mst_unit_id))[UnitSkill::LEADER];
    addAt(*this, commonImage("dividerHorizontal"), {32, TOP - 45})->setWidth(WIDTH - 64);
    addAt(*this, stage::make<PlateCaptionBoard>(getString("リーダースキル"), true, 216, stage::Rect{56, 17, 128, 30}),
          {TEXT_X - 4, TOP - 12})
        ->setScale(56.0 / 64);
    const auto icon = addAt(*this, commonImage("iconSkill_leader"), {32, TOP + 8});
    // Brings the picture to a width of 52 whatever its own size: one 104 wide gets the scale 0.5.
    icon->setScale(52 / icon->width());
    addChild(brownLine(skill.name, {TEXT_X + 196, TOP + 1, STRIP_WIDTH - 196, 30}, TextFieldUtil::TEXT_SIZE_M));
    addAt(*this, stage::make<CommonTextSpaceBasePanel>(STRIP_WIDTH), {TEXT_X, TOP + 34});
    addChild(whiteLine(skill.description, {TEXT_X + 12, TOP + 34, STRIP_WIDTH - 24, 32}, TextFieldUtil::TEXT_SIZE_S));
}
