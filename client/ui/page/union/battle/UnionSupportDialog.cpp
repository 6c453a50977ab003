/*
 * Builds a dialog with two columns, each of which spends command points on one kind of support and
 * then animates the outcome. A press goes to support(), which checks the points and sends the
 * request. The answer is written to the board first, and the support dialog that is current by
 * then reads the new bonus back from the board. An outcome that comes before the columns exist
 * waits in _waitingOutcome until createContents() has built them. The animation and its message
 * hang on a layer outside the dialog, so dispose() has to take them away itself.
 */
#include "client/ui/page/union/battle/UnionSupportDialog.h"

#include "client/filesystem/SkeletalAssetManager.h"
#include "client/language/getString.h"
#include "client/server/api/union/unionBattle.h"
#include "client/server/data/TacticalSituationUtil.h"
#include "client/server/data/UnionConstant.h"
#include "client/ui/page/union/battle/TacticalSituationPanel.h"
#include "client/ui/page/union/battle/attackDialogs.h"
#include "client/ui/page/union/common/unionParts.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/MainGpuSprite.h"
#include "client/ui/widgets/SkeletalAnimation.h"
#include "client/ui/widgets/commonButtons.h"
#include "client/ui/widgets/lines.h"

using stage::HAlign;

namespace {

constexpr const char* PACK = "guildSuportAnimation";

struct Kind {
    const char *label, *description, *caption, *message; // language keys
    const char *icon, *sound, *armature;
    double x, buttonX;
    int cost;
    bool (*request)(const APIBase::Callback&);
    double TacticalSituationPanel::*bonus;
};
// The order counts: the row index is the type less YELL, and showBonuses() pairs the same index
// with _bonusTexts. A new kind needs its row, its constant and its place in that array together.
const Kind KINDS[] = {
    {"エール", "エール説明文", "攻撃時", "エール実行時文言", "union_yell_icon", "commandSE_2", "yellAnimation", 190,
     202, UnionConstant::CP_USE_YELL, send<ExecuteUnionYellAPI>, &TacticalSituationPanel::yellCorrection},
    {"祈り", "祈り説明文", "防御時", "祈り実行時文言", "union_inori_icon", "skillSE_ex_22", "prayerAnimation", 390, 405,
     UnionConstant::CP_USE_PRAY, send<ExecuteUnionPrayAPI>, &TacticalSituationPanel::prayCorrection},
};

// The type must be YELL or PRAYER, as nothing is checked here: PRAYER is 2, so 2 - 1 picks the
// second row.
const Kind& kindOf(int type) {
    return KINDS[type - UnionSupportDialog::YELL];
}

std::shared_ptr<TextFieldWrapper> outlinedLine(const std::string& text, stage::Rect place, double size, HAlign align) {
    constexpr stage::TextShadow OUTLINE{0, Color::WHITE, 1, 4, 4, 16}; // solid, since headings lie on a dark slot
    return coloredLine(text, place, size, align, Color::BROWN, OUTLINE);
}

// The member is emptied before the removal, so a second call finds null and does nothing. The
// label, the end of the motion and dispose() can therefore all call it in any order.
template <class Shown> void takeAway(std::shared_ptr<Shown>& shown) {
    if (const auto gone = std::exchange(shown, nullptr)) gone->removeFromParent(true);
}

} // namespace

// The sounds of both kinds are queued, since either button may be pressed once the dialog is open.
void UnionSupportDialog::loadAssets() {
    for (const Kind& kind : KINDS) _assetManager->enqueue(std::string("sound/se/") + kind.sound + ".mp3");
    packs().enqueue(ResourceType::UNION_EMBED, PACK);
    PopupDialogBase::loadAssets();
}

// The base panel goes in first, so that the columns lie on top of it. showBonuses() needs the
// texts that addColumn() makes, and a waiting outcome comes last because showOutcome() would only
// store it again if the texts were missing.
void UnionSupportDialog::createContents() {
    setTitleBar(getString("所属ユニオン支援"));
    addPopupContent(stage::make<CommonBasePanelB>(740, 420));
    addColumn(YELL);
    addColumn(PRAYER);
    showBonuses();
    PopupDialogBase::createContents();
    if (_waitingOutcome) showOutcome(*_waitingOutcome);
}

void UnionSupportDialog::addColumn(int type) {
    const Kind& kind = kindOf(type);
    const double left = kind.x;
    addAt(*_popupContents, commonImage("slotBase"), {left, 20});
    addAt(*_popupContents, commonImage("dividerHorizontal"), {left + 25, 23})->setScaleX(0.25);
    addAt(*_popupContents, commonImage(kind.icon), {left + 12, 75});
    addPopupContent(
        outlinedLine(getString(kind.label), {left + 40, 28, 80, 30}, TextFieldUtil::TEXT_SIZE_ML, HAlign::Center));
    addPopupContent(TextFieldUtil::create(getString(kind.description), {.place = stage::Rect{left, 210, 165, 120},
                                                                        .hAlign = HAlign::Center,
                                                                        .size = TextFieldUtil::TEXT_SIZE_MS,
                                                                        .color = Color::BROWN,
                                                                        .leading = -8}));
    addPopupContent(
        outlinedLine(getString(kind.caption), {left, 305, 70, 30}, TextFieldUtil::TEXT_SIZE_M, HAlign::Left));
    // Left empty here and filled by showBonuses(). The first of these texts also tells
    // showOutcome() whether the contents have been built.
    _bonusTexts.at(static_cast<std::size_t>(type - YELL)) =
        addPopupContent(outlinedLine("", {left + 65, 305, 120, 30}, TextFieldUtil::TEXT_SIZE_M, HAlign::Center));
    const auto button =
        addAt(*_popupContents, stage::make<CommonButtonS>(getString(kind.label), 134), {kind.buttonX, 345});
    button->on<stage::Triggered>([this, type] { support(type); });
}

// Each row's member pointer reads its own bonus from the board. When the board is gone, the loop
// never starts and the texts stay as they are.
void UnionSupportDialog::showBonuses() {
    const auto board = _parameter->board.lock();
    for (std::size_t i = 0; board && i < _bonusTexts.size(); ++i)
        _bonusTexts[i]->setText("+" + TacticalSituationUtil::percentText((*board).*KINDS[i].bonus) + "%");
}

void UnionSupportDialog::support(int type) {
    const Kind& kind = kindOf(type);
    // The check opens its own warning when the points fall short, so a plain return is enough.
    // While an animation plays, a press sends nothing.
    if (!checkUnionCP(kind.cost) || _animation) return;
    _assetManager->playSE(kind.sound);
    // After a retry this dialog is gone, and one built anew shows the outcome.
    kind.request([type, weakBoard = _parameter->board](const stage::Value& answer) {
        // Only the type and a weak board are captured, not this dialog, which may no longer exist
        // when the answer comes.
        const auto board = weakBoard.lock();
        if (!board || board->isDisposed()) return;
        // The board has to learn the new bonuses before showOutcome() runs, because the text and
        // the message take their numbers from it.
        board->showSupport(UnionBonuses::in(answer));
        board->showOwnPoints(UnionActionAPIBase::pointIn(answer));
        // The current dialog is looked up inside the callback, not when the answer arrives. If it
        // is of another class, the cast gives null and only the board shows the change.
        DialogController::afterChange([type] {
            if (const auto dialog = std::dynamic_pointer_cast<UnionSupportDialog>(DialogController::currentDialog()))
                dialog->showOutcome(type);
        });
    });
}

void UnionSupportDialog::showOutcome(int type) {
    // No text yet means that createContents() has not run, so the type is kept for its last step.
    if (!_bonusTexts.front()) {
        _waitingOutcome = type;
    } else if (const auto board = _parameter->board.lock()) {
        showBonuses();
        executeSupportAnimation(type, (*board).*kindOf(type).bonus);
    }
}

// Returns without a message when the armature cannot be built or another animation is still up;
// the bonus texts were already renewed by showOutcome().
void UnionSupportDialog::executeSupportAnimation(int type, double supportCorrection) {
    const Kind& kind = kindOf(type);
    const auto armature = packs().buildArmature(PACK, kind.armature);
    if (!armature || _animation) return;
    SpriteWrapper& layer = MainGpuSprite::instance()->getLayerByPriority(DisplayPriorityKey::HIGH);
    const stage::Point centre = ViewPort::instance().centerPoint();
    _animation = addAt(layer, stage::make<SkeletalAnimation>(armature), centre);
    // The line is as wide as twice the centre's x, so centred text lands in the middle of the
    // view.
    _message = layer.addChild(coloredLine(_parameter->unionName + getString(kind.message) +
                                              TacticalSituationUtil::percentText(supportCorrection) + "%" +
                                              getString("アップ"),
                                          {0, 540, 2 * centre.x, 50}, TextFieldUtil::TEXT_SIZE_XL, HAlign::Center,
                                          Color::WHITE, TextFieldUtil::DECORATION_TYPE_OUTLINE_BLACK_STRONG));
    // The motion's "del" label removes the message ahead of the figure. Should the label not come,
    // the end of the motion clears both.
    armature->on<stage::MotionLabel>([this](const stage::MotionLabel& event) {
        if (event.label == "del") takeAway(_message);
    });
    // Emptying _animation also lets support() accept a press again.
    armature->on<stage::MotionComplete>([this] {
        takeAway(_message);
        takeAway(_animation);
    });
    armature->play("start");
}

void UnionSupportDialog::dispose() {
    takeAway(_message);
    takeAway(_animation);
    PopupDialogBase::dispose();
}
