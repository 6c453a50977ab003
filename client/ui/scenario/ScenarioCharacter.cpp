/*
 * Loads the pack of a figure, builds its animation inside a container sprite, and then fades,
 * moves or hides it on request. Nothing loads before begin is called, and until build has run
 * there is no animation, so canAnimate answers requests at once. _adjustX and _adjustY hold the
 * figure's place within the container, while move shifts the container itself, so the two add up.
 */
#include "client/ui/scenario/ScenarioCharacter.h"

#include "client/filesystem/SkeletalAssetManager.h"
#include "client/ui/scenario/ScenarioPacks.h"
#include "client/ui/widgets/SkeletalAnimation.h"
#include "client/utils/SkeletalUtil.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int REVERSE_DIRECTION_FLAG = 1;
constexpr double DISPLAY_SECONDS = 0.55, HIDE_SECONDS = 0.3;
constexpr double POINTS_A_SECOND = 200; // along the longer axis of a move
constexpr const char* RESTING = "wait";

} // namespace

ScenarioCharacter::ScenarioCharacter(int characterId, int adjustX, int adjustY, std::string animationName,
                                     Loaded loadCompleteCallback, const ScenarioStyle& style)
    : _style(style), _characterId(characterId), _adjustX(adjustX), _adjustY(adjustY),
      _animationName(std::move(animationName)), _loadCompleteCallback(std::move(loadCompleteCallback)) {}

void ScenarioCharacter::begin() {
    const ScenarioFigure figure = _style.figure(_characterId);
    // The local copy keeps the packs alive during request: if the pack is there already, the
    // callback runs inside that call and resets _packs.
    const auto packs = _packs = ScenarioPacks::shared(_style);
    packs->request(
        figure,
        [this, figure](const SkeletalAssetManager& loaded) {
            // Without an armature nothing is built, but the load is still reported below, so the
            // scene goes on without the figure.
            if (auto armature = loaded.buildArmature(figure.pack))
                build(stage::make<SkeletalAnimation>(std::move(armature)), figure);
            _packs.reset();
            // The member is emptied before the call, so a load is reported once at most.
            if (const Loaded callback = std::exchange(_loadCompleteCallback, nullptr)) callback(_characterId);
        },
        life());
}

void ScenarioCharacter::build(std::shared_ptr<SkeletalAnimation> animation, const ScenarioFigure& figure) {
    _container = addChild(stage::make<SpriteWrapper>());
    _animation = _container->addChild(std::move(animation));
    _animation->setPosition(_adjustX, _adjustY);
    // The loaded scale is kept with its sign, so that a later display can mirror the figure and
    // turn it back.
    _animation->setScaleX(_loadedScaleX = figure.scaleX);
    _animation->setScaleY(figure.scaleY);
    play(_animation->armature()->has(_animationName) ? _animationName : RESTING);
    SkeletalUtil::setHeadsHighData(*_animation->armature(), figure.headsHighData);
}

void ScenarioCharacter::setNormalAlphaDisplayAnimation(Callback animationEndCallback, int adjustX, int adjustY,
                                                       const std::string& animationName, int directionFlag) {
    if (!canAnimate(animationEndCallback)) return;
    // The absolute value makes the mirrored side negative whatever was loaded: 0.8 and -0.8 both
    // give -0.8. Other flags bring back the loaded scale.
    _animation->setScaleX(directionFlag == REVERSE_DIRECTION_FLAG ? -std::abs(_loadedScaleX) : _loadedScaleX);
    _animation->setPosition(_adjustX = adjustX, _adjustY = adjustY);
    // The fade starts from nothing even if the figure was visible before.
    _animation->setAlpha(0);
    fadeTo(1, DISPLAY_SECONDS, std::move(animationEndCallback));
    play(animationName);
}

void ScenarioCharacter::setCoordinatesAnimation(Callback animationEndCallback, int targetX, int targetY,
                                                const std::string& animationName) {
    if (!canAnimate(animationEndCallback)) return;
    // A motion that already runs is left alone, as playing it again would start it over.
    if (animationName != _animation->armature()->motion()) play(animationName);
    // The way is measured from the last target, not from where a running move has got to. From (0,
    // 331) to (100, 31) the longer axis is 300, which takes 300 / 200 = 1.5 seconds.
    const double fromX = std::exchange(_adjustX, targetX), fromY = std::exchange(_adjustY, targetY);
    const double distance = std::max(std::abs(targetX - fromX), std::abs(targetY - fromY));
    if (distance > 0) {
        stage::Tween::start(*_animation, distance / POINTS_A_SECOND)
            .x(targetX)
            .y(targetY)
            .then(std::move(animationEndCallback));
    } else if (animationEndCallback) {
        animationEndCallback();
    }
}

void ScenarioCharacter::setAlphaHideAnimation(Callback animationEndCallback) {
    if (canAnimate(animationEndCallback)) fadeTo(0, HIDE_SECONDS, std::move(animationEndCallback));
}

void ScenarioCharacter::move(int posX) {
    if (_container) _container->setX(posX);
}

// One whose pack could not be read holds nobody up.
bool ScenarioCharacter::canAnimate(const Callback& otherwise) const {
    if (_animation) return true;
    // A disposed figure stays silent, since its scene may be gone; one that merely has no
    // animation reports at once.
    if (!isDisposed() && otherwise) otherwise();
    return false;
}

void ScenarioCharacter::play(const std::string& animationName) {
    if (_animation->armature()->has(animationName)) _animation->armature()->play(animationName);
}

void ScenarioCharacter::fadeTo(double alpha, double seconds, Callback done) {
    // Two fades at a time would both write the alpha, so the older one has to end first.
    _fade.cancel();
    _fade = stage::Tween::start(*_animation, seconds).alpha(alpha).then(std::move(done));
}

// Clearing the animation makes canAnimate refuse later requests, and clearing the callback keeps a
// late load from reporting.
void ScenarioCharacter::dispose() {
    _loadCompleteCallback = nullptr;
    _packs.reset();
    _container.reset();
    _animation.reset();
    SpriteWrapper::dispose();
}

void ScenarioCharacter::disposeShared() {
    ScenarioPacks::release(ScenarioStyle::STORY);
}

// Hides the base's static method and does not override it, so the class named in the call decides
// which style's packs are released.
void TutorialScenarioCharacter::disposeShared() {
    ScenarioPacks::release(ScenarioStyle::TUTORIAL);
}
