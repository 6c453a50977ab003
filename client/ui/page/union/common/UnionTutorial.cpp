/*
 * Plays the opening scenario of the union pages and then lights up a footer button that leads to
 * the fitting top page. While a tutorial exists the back key is off and the dark background is up;
 * dispose undoes both and removes everything that was lit.
 */
#include "client/ui/page/union/common/UnionTutorial.h"

#include "client/base/ApplicationController.h"
#include "client/database/model/device.h"
#include "client/server/data/UnionStatusData.h"
#include "client/server/data/UserStatusData.h"
#include "client/ui/scenario/TutorialCommonImage.h"
#include "client/ui/scenario/TutorialScenarioBase.h"
#include "client/ui/shell/Footer.h"
#include "client/ui/shell/MainGpuSprite.h"
#include "client/ui/shell/PageController.h"

bool UnionTutorial::isDue(Section section) {
    const auto row = TUserTutorialModel::findone();
    // A section is due only if a row exists, its own flag is 0 and the user status has no tutorial
    // flag set. Without a row nothing is played.
    return row && (*row).*section == 0 && UserStatusData::instance().unionTutorialFlg() == 0;
}

void UnionTutorial::complete(Section section) {
    if (auto row = TUserTutorialModel::findone()) {
        (*row).*section = 1;
        TUserTutorialModel::replace(*row);
    }
}

std::shared_ptr<UnionTutorial> UnionTutorial::playOpening() {
    if (UnionStatusData::instance().isLocked() || !isDue(FIRST)) return nullptr;
    const auto tutorial = stage::make<UnionTutorial>();
    // The plain pointer is enough, since play wraps the callback so that it runs only while the
    // tutorial lives. The caller must hold the result.
    tutorial->play(OPENING, [it = tutorial.get()] { it->pointAtFooter(); });
    return tutorial;
}

UnionTutorial::UnionTutorial() {
    ApplicationController::setDeviceBackKeyEnabled(false);
    TutorialCommonImage::instance().showBlackBG();
}

void UnionTutorial::light(std::shared_ptr<stage::DisplayObject> object) {
    // Remembered as well as shown, so that dispose can take it off the stage.
    _shown.push_back(MainGpuSprite::instance()->addChildAtByPriority(std::move(object), DisplayPriorityKey::HIGH));
}

void UnionTutorial::play(Scene scene, std::function<void()> ended, std::function<void()> progress) {
    // The opening fades out, since the tutorial goes on where it stood. It can be skipped: it comes uncalled, and again
    // on every device to which the account is moved.
    const bool isOpening = scene == OPENING;
    light(create<UnionTutorialScenarioBase>(
        scene, whileAlive(std::move(ended)),
        TutorialScenarioOptions{.endProcess = isOpening, .progress = std::move(progress), .skipDisp = isOpening}));
}

void UnionTutorial::pointAtFooter() {
    const int padding = ViewPort::instance().horizontalPadding();
    const auto button = stage::make<FooterUnionButton>();
    button->setName("unionTutorialButton");
    button->setPosition(padding + 692, 560);
    button->on<stage::Triggered>([this] {
        // Read into a local before dispose, which also disposes the button that runs this handler.
        // Nothing of the tutorial is used afterwards.
        const bool isMember = UnionStatusData::instance().status() >= UnionStatusData::STATUS_MEMBER;
        dispose();
        PageController::addPage(isMember ? "UnionJoinedTopPage" : "UnionNotJoinedTopPage");
    });
    light(button);
    // The cursor points 61 to the right of the button's left edge and 15 above its top.
    TutorialCommonImage::instance().showCursorTapBelow(padding + 753, 545);
}

void UnionTutorial::dispose() {
    if (isDisposed()) return;
    Disposable::dispose();
    // The list is emptied first, so nothing that happens during the removal finds half-disposed
    // objects in it.
    for (const auto& object : std::exchange(_shown, {})) {
        object->removeFromParent();
        object->dispose();
    }
    TutorialCommonImage::hideAll();
    ApplicationController::setDeviceBackKeyEnabled(true);
}
