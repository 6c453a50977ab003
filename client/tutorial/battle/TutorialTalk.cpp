/*
 * Shows one scenario scene at a time on the main sprite, over a dim that can outlast it. play()
 * takes the former scene away, sets the dim and builds the new scene, whose end lifts the dim
 * unless the cue leaves it, and then goes on.
 */
#include "client/tutorial/battle/TutorialTalk.h"

#include "client/ui/scenario/TutorialCommonImage.h"
#include "client/ui/shell/MainGpuSprite.h"

#include <utility>

void TutorialTalk::play(const Cue& cue, std::function<void()> goOn, TutorialScenarioOptions options) {
    removeScene();
    setDim(cue.dim);
    options.sendTutorialId = cue.step;
    options.skipDisp = cue.hasSkipIcon;
    const auto ended = [this, leavesDim = cue.leavesDim, next = std::move(goOn)] {
        // Flag and dim are settled before next(), which may start another talk. Done afterwards,
        // they would undo what that talk has just set.
        _isPlaying = false;
        if (!leavesDim) setDim(Dim::None);
        if (next) next();
    };
    _isPlaying = true;
    _scene = create<TutorialScenarioBase>(cue.id, ended, std::move(options));
    MainGpuSprite::instance()->addChildAtByPriority(_scene, DisplayPriorityKey::HIGH);
}

void TutorialTalk::setDim(Dim dim) {
    const Dim before = std::exchange(_dim, dim);
    // A talk that follows with the same dim keeps the overlay as it stands, without a flash.
    if (before == dim) return;
    TutorialCommonImage& overlays = TutorialCommonImage::instance();
    if (before == Dim::Black) overlays.hideBlackBG();
    if (before == Dim::Gray) overlays.hideGrayBG();
    if (dim == Dim::Black) overlays.showBlackBG();
    if (dim == Dim::Gray) overlays.showGrayBG();
}

void TutorialTalk::removeScene() {
    _isPlaying = false;
    const auto scene = std::exchange(_scene, nullptr);
    if (!scene) return;
    scene->removeFromParent();
    scene->dispose();
}

void TutorialTalk::close() {
    removeScene();
    if (TutorialCommonImage::exists()) setDim(Dim::None);
}
