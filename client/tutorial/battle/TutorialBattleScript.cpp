/*
 * Lays displays and effects over the battle and keeps a shared pointer to each in _laid until
 * dispose() takes them all away. An effect from playEffect() runs through "start", atPeak, "end",
 * removal and gone, in that order; a motion that cannot be played is passed over, but its callback
 * still comes.
 */
#include "client/tutorial/battle/TutorialBattleScript.h"

#include "client/battleSystem/BattleContext.h"
#include "client/battleSystem/utils/BattlePageAssetManager.h"
#include "client/ui/shell/MainGpuSprite.h"

#include <utility>

namespace {

// At once when it cannot be played.
void playThen(SkeletalAnimation& effect, std::string_view motion, const std::function<void()>& ended) {
    if (!BattleContext::play(effect, motion)) return ended();
    effect.armature()->on<stage::MotionComplete>([&effect, ended] {
        // Taking the listener off may destroy this very lambda and its captures, so the callback
        // is copied out first. It is called last because it may play the next motion and add a
        // listener, which off() would otherwise remove.
        const auto call = ended;
        effect.armature()->off<stage::MotionComplete>();
        call();
    });
}

} // namespace

void TutorialBattleScript::lay(const std::shared_ptr<stage::DisplayObject>& display) {
    _laid.push_back(display);
    MainGpuSprite::instance()->addChildAtByPriority(display, DisplayPriorityKey::HIGH);
}

void TutorialBattleScript::loadEffects(const std::string& pack, GoOn loaded) {
    SkeletalAssetManager& packs = _context.assets->skelAssetManager();
    if (packs.getHasDataByName(pack)) return loaded();
    packs.enqueue(ResourceType::TUTORIAL_EFFECT, pack);
    packs.loadQueue(whileAlive([goOn = std::move(loaded)](double share) {
        if (share >= 1) goOn();
    }));
}

std::shared_ptr<SkeletalAnimation> TutorialBattleScript::layEffect(std::string_view pack, std::string_view armature,
                                                                   stage::Point place) {
    const auto effect = _context.buildAnimation(pack, armature);
    effect->setName(std::string(armature));
    effect->setPosition(place.x, place.y);
    BattleContext::play(*effect, "start");
    lay(effect);
    return effect;
}

void TutorialBattleScript::playEffect(const Effect& effect) {
    // A bare pointer is enough for the callbacks: _laid still owns the effect, even once it has
    // left its parent.
    SkeletalAnimation* const shown = layEffect(effect.pack, effect.armature, effect.place).get();
    playThen(*shown, "start", [shown, atPeak = effect.atPeak, gone = effect.gone] {
        atPeak();
        playThen(*shown, "end", [shown, gone] {
            shown->removeFromParent(true);
            if (gone) gone();
        });
    });
}

void TutorialBattleScript::dispose() {
    BattleScript::dispose();
    talk.close();
    // The list is emptied before the loop, so a second dispose() finds nothing to take away.
    for (const auto& display : std::exchange(_laid, {})) {
        display->removeFromParent();
        display->dispose();
    }
}
