/*
 * Puts a dim on the screen and a touchable sprite on the high layer, into which talks and lit
 * controls are then added. begin() has to come first, since the other methods use that sprite
 * unchecked. Removing the sprite in end() takes with it whatever was lit, together with the cursor
 * and the dim.
 */
#include "client/tutorial/guided/TutorialGuide.h"

#include "client/database/model/player.h"
#include "client/ui/scenario/TutorialCommonImage.h"
#include "client/ui/scenario/TutorialScenarioBase.h"
#include "client/ui/shell/Footer.h"
#include "client/ui/shell/MainGpuSprite.h"
#include "client/ui/units/UnitIcon.h"
#include "client/ui/widgets/VantorCommonAssetManager.h"
#include "client/ui/widgets/panels.h"

namespace {

constexpr stage::Point OVER_TAB{61, -15};

} // namespace

void TutorialGuide::begin() {
    TutorialCommonImage::instance().showBlackBG();
    _lit = stage::make<SpriteWrapper>();
    _lit->setName("lit");
    _lit->setTouchable(true);
    MainGpuSprite::instance()->getLayerByPriority(DisplayPriorityKey::HIGH).addChild(_lit);
}

void TutorialGuide::end() {
    // A tapped button ends the guide and the page's dispose() does so again, so the second call
    // finds null and returns.
    if (!_lit) return;
    std::exchange(_lit, nullptr)->removeFromParent(true);
    TutorialCommonImage::hideAll();
}

// The callback is bound to the lit sprite, not to a page: a talk cut off by end() does not go on
// to its next step.
void TutorialGuide::talk(const Talk& which, Callback ended) {
    _lit->addChild(
        create<TutorialScenarioBase>(which.scene, _lit->whileAlive(std::move(ended)),
                                     TutorialScenarioOptions{.sendTutorialId = which.step, .skipDisp = which.canSkip}));
}

void TutorialGuide::light(const std::shared_ptr<stage::DisplayObject>& control, stage::Point place,
                          stage::Point cursor) {
    _lit->addChild(control)->setPosition(place.x, place.y);
    const int left = static_cast<int>(place.x + cursor.x), top = static_cast<int>(place.y + cursor.y);
    // The sign of cursor.y decides the side. With OVER_TAB, a control at (100, 500) gets its
    // cursor at (161, 485), above it; a positive y puts it beneath, and there the horizontal
    // padding is taken off again.
    if (cursor.y < 0) {
        TutorialCommonImage::instance().showCursorTapBelow(left, top);
    } else {
        TutorialCommonImage::instance().showCursorTapAbove(left - ViewPort::instance().horizontalPadding(), top);
    }
}

void TutorialGuide::lightButton(const std::shared_ptr<stage::DisplayObject>& button, stage::Point place,
                                stage::Point cursor, Callback tapped) {
    light(button, place, cursor);
    button->on<stage::Triggered>([this, next = std::move(tapped)] {
        const Callback goOn = next; // the button goes, and its handler with it
        end();
        goOn();
    });
}

void TutorialGuide::lightUnit(int userUnitId, stage::Point place, stage::Point cursor,
                              std::function<void(UnitIcon&)> pressed, bool isInParty) {
    // value() throws if the player has no such unit, so the canned data must be in the table
    // before the page lights it.
    const auto icon = stage::make<UnitIcon>(TUserUnitModel::findone({{"user_unit_id", userUnitId}}).value());
    icon->setBottomLabelType("level");
    light(icon, place, cursor);
    if (isInParty) icon->setPartyTextImage(_lit->addChild(commonImage("iconExtra_party")));
    // The handler lives in the icon and therefore holds it by plain pointer; a shared one would
    // keep the icon alive for good. Emptying `once` before the call makes a second press do
    // nothing.
    icon->on<stage::TouchEvent>([it = icon.get(), once = std::move(pressed)](const stage::TouchEvent& event) mutable {
        if (event.touch.phase == stage::Phase::Began && once) std::exchange(once, nullptr)(*it);
    });
}

void TutorialGuide::lightUnitTab(Callback tapped) {
    const Footer& footer = Footer::instance();
    // Name and place come from the real footer button, so the new one lies exactly over it
    // wherever the footer stands.
    const FooterButton& real = footer.unitButton();
    lightButton(stage::make<FooterButton>(real.name()), {footer.x() + real.x(), footer.y() + real.y()}, OVER_TAB,
                std::move(tapped));
}

void TutorialGuide::lightEmptySlot(stage::Point place, stage::Point cursor, Callback tapped) {
    const auto slot = stage::make<ButtonWrapper>(
        ButtonStates{.upState = VantorCommonAssetManager::instance().getTexture("slotSelectUnit")});
    slot->setName("lit-slot");
    lightButton(slot, place, cursor, std::move(tapped));
}
