// The results of the two battles: the ordinary ones, with a word of the guide.
#pragma once

#include "client/filesystem/GameSound.h"
#include "client/tutorial/battle/TutorialTalk.h"
#include "client/ui/page/battleResult/BattleResultView.h"
#include "client/ui/page/battleResult/BattleResultWindow.h"
#include "client/ui/units/UnitAcquisitionEffectBase.h"
#include "client/ui/units/detail/UnitDetailDialog.h"

// The guide's voice sounds from the first board to the last. One that cannot be fetched is done without.
class TutorialBattleResultViewBase : public BattleResultView {
public:
    using BattleResultView::BattleResultView;

protected:
    [[nodiscard]] virtual const char* voiceName() const = 0;

private:
    void completeStartDisplayAnimationCallback() override;
    void showFriendApplyWindow() override;

    GameSound::Channel _currentSoundChannel;
};

class TutorialBattleResultView final : public TutorialBattleResultViewBase {
public:
    using TutorialBattleResultViewBase::TutorialBattleResultViewBase;

private:
    [[nodiscard]] const char* voiceName() const override { return "21"; }
    [[nodiscard]] std::shared_ptr<BattleResultWindow> createBattleResultWindow() override;
    void silenceForLoop() override {} // the guide may be speaking
};

class TutorialBattleResultView2 final : public TutorialBattleResultViewBase {
public:
    using TutorialBattleResultViewBase::TutorialBattleResultViewBase;

private:
    [[nodiscard]] const char* voiceName() const override { return "49"; }
};

class TutorialBattleResultWindow final : public BattleResultWindow {
public:
    using BattleResultWindow::BattleResultWindow;

private:
    void showNewUnitEffect(const MUnitModelData& master, Callback ended) override;
    void showUnitDetailDialog(const TUserUnitModelData& unit, Callback closed) override;
};

// Without the unit's voice.
class TutorialUnitAcquisitionEffectBase final : public UnitAcquisitionEffectBase {
public:
    TutorialUnitAcquisitionEffectBase(const MUnitModelData& master, Callback ended)
        : UnitAcquisitionEffectBase(
              {.masterUnitData = master, .effectEndedCallback = std::move(ended), .playsVoice = false}) {}
};

// It cannot be closed before the guide has introduced the unit.
class TutorialUnitDetailDialog final : public UnitDetailDialog {
public:
    using UnitDetailDialog::UnitDetailDialog;
    void dispose() override;

private:
    void creationCompleteHandler() override;

    TutorialTalk _talk;
};
