/*
 * Gives the quest pages their music and other sounds that outlast a page. The page's own asset
 * manager loads what the common one lacks, and createContents moves it over, so derived classes
 * must name their sounds in loadAssets and call the base version of both. After creation, a unit
 * box that is too full locks the page and brings up an alert.
 */
#include "client/ui/page/quest/QuestPageBase.h"

#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/shell/alerts.h"
#include "client/ui/widgets/VantorCommonAssetManager.h"

void QuestPageBase::enqueueLasting(const std::string& soundFile) {
    if (!VantorCommonAssetManager::instance().sound(stage::AssetManager::nameOf(soundFile).value()))
        _lastingSounds.push_back(_assetManager->enqueue(soundFile));
}

void QuestPageBase::loadAssets() {
    enqueueLasting("sound/bgm/bgm_22.mp3");
    PageBase::loadAssets();
}

void QuestPageBase::createContents() {
    VantorCommonAssetManager& common = VantorCommonAssetManager::instance();
    for (const std::string& soundName : _lastingSounds) {
        // A sound that did not load is passed over, so the common manager still lacks it and the
        // next page tries again.
        if (const stage::SoundPtr sound = _assetManager->sound(soundName)) common.addSound(soundName, sound);
        _assetManager->removeSound(soundName);
    }
    common.playBGM("bgm_22");
    PageBase::createContents();
}

void QuestPageBase::creationCompleteHandler() {
    PageBase::creationCompleteHandler();
    if (!isUnitBoxOver()) return;
    // Touches go off before the animation starts, so no quest can be opened in the time until the
    // alert appears.
    setTouchable(false);
    // The show has only just begun, and without a callback.
    startDisplayAnimation([alert = whileAlive([] { DialogController::addDialog<UnitBoxOverAlertDialog>(); })] {
        DialogController::afterChange(alert);
    });
}

void QuestPageBase::touchTitleBarHandler() {
    PageController::openAlone("MyPage");
}
