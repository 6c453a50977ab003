/*
 * Lays out a player's card once, in the constructor: first the strip and its divider, then the
 * leader's icon with numbers and name on the left, the player's name, rank and message beside
 * them, and the ID above the board. Later children lie on top of earlier ones, so the backgrounds
 * have to be added first. Only the fields for name and message are kept, for the accessors in the
 * header.
 */
#include "client/ui/units/player/FriendDetailItem.h"

#include "client/database/data/friends.h"
#include "client/database/data/units.h"
#include "client/ui/units/UnitIcon.h"
#include "client/ui/units/parameterPanels.h"
#include "client/ui/units/player/playerParts.h"
#include "client/ui/widgets/TextFieldUtil.h"
#include "client/ui/widgets/panels.h"

FriendDetailItem::FriendDetailItem(const OtherPlayer& friendData) {
    // The strip begins at -8 and is 904 wide, so its middle is at -8 + 452 = 444. That is CENTER_X
    // in the header, which has to follow any change here.
    addChild(stage::make<Scale9Image>(friendStrip(), 904, 184))->setX(-8);
    const auto divider = addChild(commonImage("dividerHorizontal"));
    divider->setPosition(8, 110);
    divider->setScaleX(0.7);

    const auto icon = addChild(leaderIcon(friendData));
    icon->setPosition(16, 14);
    // Taken from the icon and not looked up by friendData, because leaderIcon turns an unknown
    // unit into unit 0. Numbers and name then belong to the same unit as the picture.
    const MUnitModelData& master = *icon->masterUnitData;
    addChild(stage::make<UnitParameterPanel>(icon->userUnitData(), master, UnitParameterPanel::WITH_BONUS))
        ->setPosition(140, 10);
    addChild(TextFieldUtil::create(master.name, {.place = stage::Rect{32, 144, 256, 36},
                                                 .hAlign = stage::HAlign::Center,
                                                 .autoSize = stage::AutoSize::Squeeze,
                                                 .size = TextFieldUtil::TEXT_SIZE_MS,
                                                 .color = Color::BROWN}));

    const auto write = [this](const std::string& text, stage::Rect place, double size, int color) {
        return addChild(TextFieldUtil::create(
            text,
            {.place = place, .size = size, .color = color, .decoration = TextFieldUtil::DECORATION_TYPE_GLOW_BROWN}));
    };
    _userName = write(friendData.name, {331, 10, 300, 44}, TextFieldUtil::TEXT_SIZE_ML, Color::BROWN);
    write("Rank." + std::to_string(friendData.rank), {648, 15, 112, 36}, TextFieldUtil::TEXT_SIZE_MS,
          Color::LIGHT_BROWN);
    _userComment = write(friendData.comment, {336, 72, 428, 86}, TextFieldUtil::TEXT_SIZE_M, Color::LIGHT_BROWN);
    // The white letters stand above the board, where the sky may be as bright as they are.
    addChild(stage::make<CommonTextSpaceBasePanel>(160))->setPosition(738, -33);
    // The field is 8 narrower than its plate on either side: it runs from 746 to 890, the plate
    // from 738 to 898.
    addChild(TextFieldUtil::create("ID: " + friendData.user_customer_id,
                                   {.place = stage::Rect{746, -29, 144, 30},
                                    .hAlign = stage::HAlign::Center,
                                    .decoration = TextFieldUtil::DECORATION_TYPE_DROP_SHADOW_BLACK}));
}
