/*
 * Holds what the result boards share: a base window that owns the board and its sound, and
 * builders for titles, headings, values and souls, with a lookup of the deck's leader. The board
 * exists from the constructor on, so subclasses can fill it in createContents(), but it joins the
 * window in creationCompleteHandler(). loadAssets() has to run before playWindowSound(), because
 * it obtains the name to play.
 */
#include "client/ui/page/battleResult/resultParts.h"

#include "client/battleSystem/rules/DropItemType.h"
#include "client/database/model/player.h"
#include "client/ui/widgets/SkeletalAnimation.h"
#include "client/ui/widgets/VantorCommonAssetManager.h"
#include "client/ui/widgets/lines.h"
#include "client/ui/widgets/panels.h"
#include "client/utils/ItemType.h"

using stage::HAlign;

ResultWindowBase::ResultWindowBase(double boardWidth, double boardHeight, std::string soundFile)
    : _board(stage::make<CommonBasePanelB>(boardWidth, boardHeight)), _soundFile(std::move(soundFile)) {
    // With the pivot in the middle, a window is placed by its centre and shrinks towards it when
    // scaled.
    setPivot(boardWidth / 2, boardHeight / 2);
    _board->setTouchable(true);
    _board->setName("result-board");
}

void ResultWindowBase::loadAssets() {
    _soundName = _assetManager->enqueue(_soundFile);
    UIContainerBase::loadAssets();
}

void ResultWindowBase::creationCompleteHandler() {
    addAnimated(_board);
    _isBuilt = true;
    UIContainerBase::creationCompleteHandler();
    startDisplayAnimation();
    // Released last, when the board is a child and _isBuilt is set, so the call finds the window
    // complete and may itself use whenBuilt().
    if (const Callback call = std::exchange(_waiting, nullptr)) call();
}

void ResultWindowBase::whenBuilt(Callback call) {
    if (_isBuilt) {
        call();
    } else {
        // There is room for one call: another one before the window is built replaces it.
        _waiting = std::move(call);
    }
}

void ResultWindowBase::playWindowSound() {
    _assetManager->playSE(_soundName);
}

void ResultWindowBase::dispose() {
    _waiting = nullptr;
    _board->dispose(); // it is no child before the window is built
    UIContainerBase::dispose();
}

std::shared_ptr<SpriteWrapper> resultTitle(const std::string& text) {
    constexpr stage::Rect PLATE{0, 0, 640, 64};
    auto title = stage::make<SpriteWrapper>();
    title->addChild(commonImage("title_line_base"));
    title->addChild(whiteLine(text, PLATE, TextFieldUtil::TEXT_SIZE_L, HAlign::Center));
    title->setPosition(ViewPort::instance().centerPoint().x - PLATE.width / 2, 14);
    return title;
}

std::shared_ptr<SpriteWrapper> resultHeading(const std::string& text, double y) {
    auto heading = stage::make<SpriteWrapper>();
    const auto divider = heading->addChild(commonImage("dividerHorizontal"));
    divider->setScaleX(1.5);
    // The width is read after the scaling, since the stretched divider is what has to be centred.
    divider->setPosition((RESULT_BOARD_WIDTH - divider->width()) / 2, 8);
    heading->addChild(brownLine(text, {0, 0, RESULT_BOARD_WIDTH, 34}, TextFieldUtil::TEXT_SIZE_ML, HAlign::Center));
    heading->setY(y);
    return heading;
}

std::shared_ptr<SpriteWrapper> resultValue(const std::string& text, HAlign align) {
    auto value = stage::make<SpriteWrapper>();
    value->addChild(commonImage("missionTitle_frame"));
    value->addChild(whiteLine(text, {16, 2, 168, 36}, TextFieldUtil::TEXT_SIZE_ML, align));
    return value;
}

std::shared_ptr<SkeletalAnimation> soulOf(int mstUnitId) {
    auto soul = VantorCommonAssetManager::instance().getItemAnimation(
        DropItemType::getDropItemTypeByItemData(ItemType::UNIT, mstUnitId), false);
    // A soul without an armature is returned as it is, just without its animation.
    if (soul->armature()) soul->armature()->play("start");
    return soul;
}

std::optional<TUserUnitModelData> leaderOfPrimaryDeck() {
    const auto deck = TUserDeckModel::primary();
    // Empty in two cases: there is no primary deck, or no unit has the id at its first position.
    // Callers have to check before they use it.
    return deck ? TUserUnitModel::findone({{"user_unit_id", deck->position_1}}) : std::nullopt;
}
