/*
 * Draws a deck as two overlapping panels, the party's in front and the helper's behind it. Both
 * are built from the same functions for centred parts, frames and the leader skill. The party
 * shows the skill of the first unit that is found in the database; the helper's is shown only
 * under certain conditions, with a note in its place otherwise. Just the caption of the deck can
 * be changed after construction.
 */
#include "client/ui/page/quest/DeckListItem.h"

#include "client/base/ViewPort.h"
#include "client/database/model/player.h"
#include "client/language/getString.h"
#include "client/ui/page/quest/questRules.h"
#include "client/ui/units/UnitIcon.h"
#include "client/ui/units/player/playerParts.h"
#include "client/ui/units/unitSkills.h"
#include "client/ui/widgets/lines.h"
#include "client/ui/widgets/panels.h"

namespace {

constexpr double SLOT_SIZE = 164, SLOT_PITCH = 168, FRAME_SIZE = 140;
constexpr double SKILL_X = 32, SKILL_WIDTH = 652;

struct SkillLines {
    double top, nameHeight, descriptionHeight, labelSize;
};
// The party's panel covers all but a narrow band of the helper's.
constexpr SkillLines PARTY_SKILL{174, 34, 30, TextFieldUtil::TEXT_SIZE_MS};
// The helper's panel starts 56 below the party's and is 258 high, so 56 + 258 - 255 = 59 points of
// it show underneath. Hence the lower lines: together they take 24 + 25 = 49.
constexpr SkillLines HELPER_SKILL{194, 24, 25, TextFieldUtil::TEXT_SIZE_S};

// The size must be that of the part as it is drawn, since the part is placed by its top left
// corner.
void addCentred(SpriteWrapper& panel, const std::shared_ptr<stage::DisplayObject>& part, double size,
                stage::Point centre) {
    panel.addChild(part)->setPosition(centre.x - size / 2, centre.y - size / 2);
}

void addFrame(SpriteWrapper& panel, std::string_view picture, stage::Point centre) {
    // Only the middle of 6 by 6 is stretched in both directions; the corners of 45 keep their
    // shape at any frame size.
    const Scale9Texture texture(commonTexture(picture), {45, 45, 6, 6});
    addCentred(panel, stage::make<Scale9Image>(texture, FRAME_SIZE, FRAME_SIZE), FRAME_SIZE, centre);
}

// Label and name on one line, the description on a second. Without a leader it has no texts.
void addLeaderSkill(SpriteWrapper& panel, const char* label, const UnitIcon* leader, SkillLines lines) {
    // Aligns the right edge of the name's plate with that of the description: 32 + 652 - 269 =
    // 415.
    constexpr double NAME_WIDTH = 269, NAME_X = SKILL_X + SKILL_WIDTH - NAME_WIDTH;
    constexpr double PLATE_HEIGHT = 44, PLATE_MARGIN = 10, DIVIDER_MARGIN = 36; // the margins are transparent
    constexpr double DIVIDER_ABOVE = 3;
    // The master data of a leader is dereferenced, so an icon passed in here must have it.
    const UnitSkill skill =
        leader ? unitSkills(leader->userUnitData(), *leader->masterUnitData)[UnitSkill::LEADER] : UnitSkill();
    const auto divider = panel.addChild(commonImage("dividerHorizontal"));
    divider->setWidth(SKILL_WIDTH);
    // Moves the picture up by its transparent margin, so that the visible line is 3 above the
    // text. For the party that is 174 - 36 - 3 = 135.
    divider->setPosition(SKILL_X, lines.top - DIVIDER_MARGIN - DIVIDER_ABOVE);

    const auto plate = panel.addChild(stage::make<PlateCaptionBoard>("", true, NAME_WIDTH));
    plate->setScaleY(lines.nameHeight / PLATE_HEIGHT);
    // The margin shrinks with the plate: at a name height of 34 the scale is 34 / 44, about 0.77,
    // and the margin about 7.7. Without the factor the plate would sit too high.
    plate->setPosition(NAME_X, lines.top - PLATE_MARGIN * plate->scaleY());
    panel.addChild(
        brownLine(skill.name, {NAME_X + 40, lines.top, NAME_WIDTH - 56, lines.nameHeight}, TextFieldUtil::TEXT_SIZE_S));
    const auto icon = panel.addChild(commonImage("iconSkill_leader"));
    icon->setWidth(lines.nameHeight);
    icon->setHeight(lines.nameHeight);
    icon->setPosition(SKILL_X + 8, lines.top);
    panel.addChild(brownLine(getString(label), {SKILL_X + 14 + lines.nameHeight, lines.top, 300, lines.nameHeight},
                             lines.labelSize));

    const double descriptionY = lines.top + lines.nameHeight;
    const auto strip = panel.addChild(stage::make<CommonTextSpaceBasePanel>(SKILL_WIDTH));
    // The height is read before the scale is set, while it is still the strip's natural one.
    strip->setScaleY(lines.descriptionHeight / strip->height());
    strip->setPosition(SKILL_X, descriptionY);
    panel.addChild(whiteLine(skill.description, {SKILL_X + 16, descriptionY, SKILL_WIDTH - 32, lines.descriptionHeight},
                             TextFieldUtil::TEXT_SIZE_S));
}

} // namespace

DeckListItem::DeckListItem(const TUserDeckModelData& deckData, const TUserFriendListModelData* accompanyData,
                           bool unionBattleFlag) {
    const stage::Point party{ViewPort::instance().horizontalPadding() + 30.0, unionBattleFlag ? 112.0 : 144.0};
    // The helper has to be added before the party, whose panel is meant to cover most of it.
    addAccompany(accompanyData, unionBattleFlag, {party.x + 184, party.y + 56});
    addParty(deckData, party);
}

void DeckListItem::addParty(const TUserDeckModelData& deck, stage::Point place) {
    constexpr stage::Point FIRST{105, 90};
    const auto panel = addChild(stage::make<CommonBasePanelB>(714, 255));
    panel->setPosition(place.x, place.y);
    std::shared_ptr<UnitIcon> leader;
    stage::Point centre = FIRST;
    for (const int id : deck.positions()) {
        // A position without a unit in the database gets a placeholder and still takes up its
        // place, so the units after it do not move up.
        if (const auto unit = TUserUnitModel::findone({{"user_unit_id", id}})) {
            const auto icon = stage::make<UnitIcon>(*unit);
            icon->setBottomLabelType("level");
            addCentred(*panel, commonImage("slotBase"), SLOT_SIZE, centre);
            // Has to stand before leader is set below, as an empty leader is what marks the first
            // unit found. It also puts the frame under the icon.
            if (!leader) addFrame(*panel, "rare_wire_9pts", FIRST);
            addCentred(*panel, icon, UnitIcon::UNIT_ICON_WIDTH, centre);
            if (!leader) leader = icon;
        } else {
            addCentred(*panel, commonImage("iconChr_0000"), UnitIcon::UNIT_ICON_WIDTH, centre);
        }
        // Slots of 164 at a pitch of 168 leave gaps of 4. The centres are at 105, 273, 441 and
        // 609, and the fourth slot ends at 691, within the panel's 714.
        centre.x += SLOT_PITCH;
    }
    _caption = panel->addChild(stage::make<PlateCaptionBoard>());
    _caption->setPosition(498, -44);
    // With no unit found the leader is null, and the lines are drawn without texts.
    addLeaderSkill(*panel, "リーダースキル", leader.get(), PARTY_SKILL);
}

void DeckListItem::addAccompany(const TUserFriendListModelData* player, bool isUnionBattle, stage::Point place) {
    constexpr stage::Point CENTRE{612, 102};
    const auto panel = addChild(stage::make<CommonBasePanelB>(717, 258));
    panel->setPosition(place.x, place.y);
    panel->addChild(stage::make<PlateCaptionBoard>("助っ人"))->setPosition(504, -44);
    addCentred(*panel, commonImage("slotBase"), SLOT_SIZE, CENTRE);
    addFrame(*panel, "nomal_wire_9pts", CENTRE);
    const auto icon = player ? leaderIcon(*player) : nullptr;
    // Without a helper, or without an icon for one, the framed slot stays empty.
    if (icon) addCentred(*panel, icon, UnitIcon::UNIT_ICON_WIDTH, CENTRE);
    // In a union battle the skill of any helper is shown, elsewhere only that of a friend.
    if (player && (isUnionBattle || isFriend(*player))) {
        addLeaderSkill(*panel, "フレンドリーダースキル", icon.get(), HELPER_SKILL);
        return;
    }
    // In a union battle this point is reached only without a helper. Otherwise the helper is no
    // friend, or there is none, and both cases get the second text.
    const char* const note = isUnionBattle ? "(助っ人を依頼できるユニオンメンバーがいません)"
                                           : "(フレンド以外は、リーダースキルが発動しません)";
    panel->addChild(brownLine(getString(note), {SKILL_X, HELPER_SKILL.top, SKILL_WIDTH, 48},
                              TextFieldUtil::TEXT_SIZE_MS, stage::HAlign::Center));
}

const std::string& DeckListItem::deckCaptionLabel() const {
    return _caption->label();
}

void DeckListItem::setDeckCaptionLabel(const std::string& text) {
    _caption->setLabel(text);
}
