/*
 * Draws one message as a balloon and can be given another at any time. The constructor makes every
 * part once; setBalloonData then sizes, places and fills them, and borrows the icons from the
 * shared pool. Work that depends on the record's identity is done when a different record arrives,
 * while texts, colours, buttons and the time are renewed on each call. The record's playerUserId
 * and leaderUserId must be set before, since the side, the colour and the delete button follow
 * from them. Touches go out through the public handlers, which the owner must fill: calling an
 * empty std::function throws.
 */
#include "client/ui/page/union/bbs/BBSBalloonPanel.h"

#include "client/language/getString.h"
#include "client/ui/page/union/bbs/BBSBalloonIconPool.h"
#include "client/ui/page/union/common/UnionUtil.h"
#include "client/ui/page/union/common/unionParts.h"
#include "client/ui/units/UnitIcon.h"
#include "client/ui/widgets/HTMLTextField.h"
#include "client/ui/widgets/commonButtons.h"
#include "client/utils/DateUtil.h"
#include "client/utils/ItemType.h"
#include "client/utils/TextUtil.h"

using Data = BBSBalloonData;

namespace {

constexpr int ADMIN_USER_ICON_ID = -1;
// The body starts 41 into its row and is 35 shorter than the row, so it ends 6 beyond it. The next
// body starts 41 into the next row, which leaves the 35 as the gap between two bodies.
constexpr double BODY_WIDTH = 663, BODY_TOP = 41, ROW_MARGIN = 35, FRAME_SCALE = 0.95, DECK_SCALE = 0.65;
constexpr double ITEM_ICON_IMAGE_WIDTH = BBSBalloonIconPool::ITEM_ICON_SIZE, UNIT_ICON_IMAGE_WIDTH = 82;
constexpr double REWARDS_CENTER = 424;
constexpr int LONGEST_POST = 400; // far more than the box shows; laying out the rest would cost frames

// Of what is mirrored, the right end.
struct Side {
    double iconFrame, icon, body, namePlate, title, text, timeStrip, time, deleteButton, deckCenter;
};
// With a body of 663, LEFT spans 130 to 793 and RIGHT, mirrored, 26 to 689. The name plate of 374
// is mirrored on the left instead: 138 to 512 there, 299 to 673 on the right.
constexpr Side LEFT{3, 11, 130, 512, 205, 192, 445, 588, 733, 480};
constexpr Side RIGHT{662.5, 671, 689, 299, 350, 60, 38, 130, 599, 346};

bool isLeftSide(const Data& data) {
    return !data.isMine() || data.type == Data::DATA_TYPE_FRIEND_REWARD;
}

} // namespace

BBSBalloonPanel::BBSBalloonPanel(BBSBalloonIconPool& unitIconPool) : _unitIconPool(unitIconPool) {
    const auto addText = [this](const TextFormat& format) {
        return addChild(TextFieldUtil::createWithHTMLText("", format));
    };
    const auto addContainer = [this](bool takesTouches) {
        const auto container = addChild(stage::make<SpriteWrapper>());
        container->setTouchable(takesTouches);
        return container;
    };
    setTouchable(true);
    _timeDisplayPanel = addAt(*this, stage::make<CaptionBase>(328, 24), {0, 17});
    _unionPanelBase = addAt(*this, stage::make<UnionPanelBase>(BODY_WIDTH), {0, BODY_TOP});
    _unionPanelFrame = addAt(*this, stage::make<UnionPanelBaseFrame>(BODY_WIDTH), {0, BODY_TOP});
    _namePlateImage =
        addAt(*this, stage::make<CommonPanel<Scale3Image, "plateCaptionBoard", 76, 64>>(374, 64), {0, -2});
    _selectingCursol = addChild(commonImage("iconExtra_cursorPointing"));
    _selectingCursol->setScale(FRAME_SCALE);
    _systemIcon = addChild(commonImage("navigator_icon"));
    _unitIconContainer = addContainer(true);
    _titleTextField = addText({.place = stage::Rect{0, 14, 261, 37},
                               .autoSize = stage::AutoSize::Squeeze,
                               .size = TextFieldUtil::TEXT_SIZE_MS,
                               .color = Color::BROWN});
    _bodyTextField = addText({.place = stage::Rect{0, 50, 520, 99},
                              .size = TextFieldUtil::TEXT_SIZE_MS,
                              .color = Color::BROWN,
                              .leading = -7});
    _timeTextField = addText({.place = stage::Rect{0, 13, 113, 36},
                              .hAlign = stage::HAlign::Center,
                              .autoSize = stage::AutoSize::Squeeze,
                              .size = TextFieldUtil::TEXT_SIZE_MS,
                              .color = OTHER_BALLOON_COLOR});
    _deckUnitIconContainer = addContainer(true);
    _friendRewardIconContainer = addContainer(false);

    const stage::TexturePtr pressed = commonTexture("delet_button_over");
    _deleteButton = addAt(
        *this, stage::make<ButtonWrapper>(ButtonStates{commonTexture("delet_button"), pressed, pressed}), {0, 114});
    // This and the receive button read _balloonData when they are triggered, not when they are
    // made, so a reused panel reports the message it shows now.
    _deleteButton->on<stage::Triggered>([this] { triggeredDeleteButtonHandler(_balloonData->chatId); });
    _receiveButton = addAt(*this, stage::make<CommonButtonS>(getString("受け取る"), 121), {636, 127});
    _receiveButton->on<stage::Triggered>([this] { triggeredRewardRecieveButtonHandler(*_balloonData); });
}

void BBSBalloonPanel::setBalloonData(std::shared_ptr<const Data> balloonData) {
    if (!balloonData) return;
    // Records are compared by pointer, not by content. One that was changed in place counts as the
    // same, and its deck and reward icons are not built again.
    const bool isAnother = _balloonData != balloonData;
    _balloonData = std::move(balloonData);
    const Data& data = *_balloonData;
    if (isAnother) {
        // The height comes first, because setLeftSide, setDeckUnitsIcon and setItemIcon place
        // things by bodyBottom(). A message with icons has 187 - 35 = 152 and ends at 193, one
        // without has 111 and ends at 152.
        for (const auto& panel : {_unionPanelBase, _unionPanelFrame})
            panel->setStretchedHeight(data.contentsHeight() - ROW_MARGIN);
        setLeftSide(isLeftSide(data));
        // Emptied before new icons are requested: without a parent the old ones are free again,
        // and the pool can hand them straight back.
        _deckUnitIconContainer->removeChildren();
        _friendRewardIconContainer->removeChildren();
        setDeckUnitsIcon();
        setItemIcon();
        // No message yields the id 0, so setMainIcon is sure to rebuild the icon, with the name
        // and listener of the new message, even if the unit is the same.
        _mainIconId = 0;
    }
    const bool isPost = data.type == Data::DATA_TYPE_MEMBER_CHAT;
    const int postColor = data.isMine() ? MY_BALLOON_COLOR : OTHER_BALLOON_COLOR;
    _unionPanelBase->setColor(isPost ? postColor : NORMAL_BALLOON_COLOR);
    _deleteButton->setName("delete-" + data.chatId);
    // The master may delete the posts of others too, but no one gets the button on a notice.
    _deleteButton->setVisible(isPost && (data.isMine() || data.isLeader()));

    const bool isTaken = data.received == Data::CHARISMA_REWARD_HAS_RECEIVED;
    _receiveButton->setVisible(data.type == Data::DATA_TYPE_FRIEND_REWARD);
    if (_receiveButton->enabled() == isTaken) _receiveButton->setEnabled(!isTaken);
    _receiveButton->setLabel(getString(isTaken ? "受取済み" : "受け取る"));
    setTexts();
    setMainIcon();
    updateTimeLabel();
}

double BBSBalloonPanel::bodyBottom() const {
    return BODY_TOP + _unionPanelBase->stretchedHeight();
}

void BBSBalloonPanel::setLeftSide(bool isLeft) {
    const Side& side = isLeft ? LEFT : RIGHT;
    for (const auto& panel : {_unionPanelBase, _unionPanelFrame}) {
        panel->setScaleX(isLeft ? 1 : -1);
        panel->setX(side.body);
    }
    _namePlateImage->setScaleX(isLeft ? -1 : 1);
    _namePlateImage->setX(side.namePlate);
    _selectingCursol->setPosition(side.iconFrame, bodyBottom() + 10 - _selectingCursol->height());
    // Takes its y from the frame, and the system icon takes it from this container, so the frame
    // has to be placed first.
    _unitIconContainer->setPosition(side.icon, _selectingCursol->y() + 8.5);
    _systemIcon->setPosition(side.icon, _unitIconContainer->y());
    _titleTextField->setX(side.title);
    _bodyTextField->setX(side.text);
    _timeDisplayPanel->setX(side.timeStrip);
    _timeTextField->setX(side.time);
    _deleteButton->setX(side.deleteButton);
}

// What players have written shows as they wrote it. Only the server's own notices are markup.
void BBSBalloonPanel::setTexts() {
    const Data& data = *_balloonData;
    const bool isPost = data.type == Data::DATA_TYPE_MEMBER_CHAT;
    const bool startsAtTop =
        isPost || (data.type >= Data::DATA_TYPE_BATTLE_YELL && data.type <= Data::DATA_TYPE_FRIEND_REWARD);
    _titleTextField->setHAlign(isPost ? stage::HAlign::Left : stage::HAlign::Center);
    _titleTextField->setText(HTMLTextField::escape(UnionUtil::oneLine(data.title())));
    _bodyTextField->setVAlign(startsAtTop ? stage::VAlign::Top : stage::VAlign::Center);
    // Cut first and escaped afterwards: the other way round the cut could split an entity such as
    // &amp; and leave broken markup.
    _bodyTextField->setText(isPost ? HTMLTextField::escape(TextUtil::getLimitedLengthText(data.body, LONGEST_POST))
                                   : data.body);
}

void BBSBalloonPanel::updateTimeLabel() {
    // Needs a message, so this may not be called before setBalloonData has been given one.
    _timeTextField->setText(DateUtil::getLastLoginString(_balloonData->time, false, true));
}

void BBSBalloonPanel::setMainIcon() {
    const auto& leader = _balloonData->leaderUnitData;
    // Without a leader's unit the system icon stands in. Past the return for that case below,
    // leader is known to be set.
    const int id = leader && leader->mst_unit_id > 0 ? leader->mst_unit_id : ADMIN_USER_ICON_ID;
    // The same id again leaves the icon in place, and with it a touch that is under way.
    if (std::exchange(_mainIconId, id) == id) return;
    _unitIconContainer->removeChildren();
    _systemIcon->setVisible(id == ADMIN_USER_ICON_ID);
    if (id == ADMIN_USER_ICON_ID) return;
    const auto icon = addAt(*_unitIconContainer, _unitIconPool.getUnitIcon(id), {0, 0});
    icon->setName("leader-" + _balloonData->chatId);
    // The pool may return an icon that was last in a deck, still at 0.65.
    icon->setScale(1);
    // The copied pointer keeps the unit's data alive as long as the listener.
    icon->on<LongTouched>([this, leader] { triggeredLeaderUnitIconHandler(*leader); });
}

void BBSBalloonPanel::setDeckUnitsIcon() {
    constexpr double SIZE = UnitIcon::UNIT_ICON_WIDTH * DECK_SCALE;
    double x = 0;
    for (const TUserUnitModelData& unit : _balloonData->deckUnitData) {
        const auto icon = addAt(*_deckUnitIconContainer, _unitIconPool.getUnitIcon(unit.mst_unit_id), {x, 0});
        icon->setName("deckUnit");
        icon->setScale(DECK_SCALE);
        // The icon knows just the kind of unit, so the listener holds a copy of the full data for
        // the handler.
        icon->on<LongTouched>([this, unit] { triggeredDeckUnitIconHandler(unit); });
        x += UNIT_ICON_IMAGE_WIDTH;
    }
    const double center = (isLeftSide(*_balloonData) ? LEFT : RIGHT).deckCenter;
    // After n icons x is 82n, but the last takes SIZE and not a whole step. Three icons are
    // therefore 164 + SIZE wide, and half of that lies on each side of the centre.
    _deckUnitIconContainer->setPosition(center - (x - UNIT_ICON_IMAGE_WIDTH + SIZE) / 2, bodyBottom() - 10 - SIZE);
}

void BBSBalloonPanel::setItemIcon() {
    double x = 0;
    for (const TUserPresentBoxModelData& item : _balloonData->friendRewardData) {
        if (item.item_type == ItemType::UNIT) {
            addAt(*_friendRewardIconContainer, _unitIconPool.getUnitIcon(item.item_id), {x, 0})
                ->setScale(ITEM_ICON_IMAGE_WIDTH / UnitIcon::UNIT_ICON_WIDTH);
        } else {
            addAt(*_friendRewardIconContainer, _unitIconPool.getItemIcon(item.item_type, item.item_id), {x, 0});
        }
        x += ITEM_ICON_IMAGE_WIDTH;
    }
    // Here each icon fills its step of 60: three are 180 wide and start at 424 - 90 = 334. One
    // centre is enough, as rewards stand on the left for everybody.
    _friendRewardIconContainer->setPosition(REWARDS_CENTER - x / 2, bodyBottom() - 13 - ITEM_ICON_IMAGE_WIDTH);
}
