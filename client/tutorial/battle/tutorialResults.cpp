/*
 * Adds the guide's voice and talk to the ordinary result screens by overriding single steps of
 * them. The voice is fetched when the start animation has ended, and its channel is kept so that
 * the friend application window can silence it. For a new unit, the first battle's window opens an
 * effect and a detail dialog of its own.
 */
#include "client/tutorial/battle/tutorialResults.h"

#include "client/filesystem/VantorAssetManager.h"
#include "client/ui/shell/DialogController.h"

void TutorialBattleResultViewBase::completeStartDisplayAnimationCallback() {
    // Registered before the loading begins, so that even an early failure finds it.
    _assetManager->on<DownloadError>([this] { _assetManager->skipCurrentDownload(); }); // not worth a question
    _assetManager->enqueue(std::string("tutorial/voice/") + voiceName() + ".mp3");
    _assetManager->loadQueue(whileAlive([this](double share) {
        // Called with the share loaded so far; the voice waits for the full 1, while the view
        // below goes on without it.
        if (share >= 1) _currentSoundChannel = _assetManager->playVoice(voiceName());
    }));
    BattleResultView::completeStartDisplayAnimationCallback();
}

void TutorialBattleResultViewBase::showFriendApplyWindow() {
    if (_currentSoundChannel) _currentSoundChannel->stop();
    BattleResultView::showFriendApplyWindow();
}

std::shared_ptr<BattleResultWindow> TutorialBattleResultView::createBattleResultWindow() {
    return create<TutorialBattleResultWindow>(_result);
}

void TutorialBattleResultWindow::showNewUnitEffect(const MUnitModelData& master, Callback ended) {
    LayerViewBase::open<TutorialUnitAcquisitionEffectBase>(master, std::move(ended));
}

void TutorialBattleResultWindow::showUnitDetailDialog(const TUserUnitModelData& unit, Callback closed) {
    DialogController::addDialog<TutorialUnitDetailDialog>({.userUnitData = unit,
                                                           .isShowLockButton = false,
                                                           .isShowNewUnitTitle = true,
                                                           .completeCallback = std::move(closed)});
}

void TutorialUnitDetailDialog::creationCompleteHandler() {
    _talk.play({.id = 14, .dim = TutorialTalk::Dim::Black}, nullptr);
    UnitDetailDialog::creationCompleteHandler();
}

void TutorialUnitDetailDialog::dispose() {
    // The scene hangs on the main sprite, not on this dialog, and would otherwise outlast it.
    _talk.close();
    UnitDetailDialog::dispose();
}
