/*
 * Lays out board, prompt, input frame and send button in the base class, while the subclasses
 * supply title and prompt.
 */
#include "client/ui/page/other/codeWindows.h"

#include "client/language/getString.h"
#include "client/ui/page/other/sideMenu.h"
#include "client/ui/widgets/commonButtons.h"
#include "client/ui/widgets/panels.h"

CodeInputWindow::CodeInputWindow(const std::string& title, const std::string& prompt)
    : _board(addChild(stage::make<TitledBoard>(472, 408, title))) {
    setTouchable(true);
    _board->setPosition(-8, -8);
    TextFormat format = boardText({18, 120, 420, 30});
    format.autoSize = stage::AutoSize::Squeeze;
    addChild(TextFieldUtil::create(prompt, format));
    // INPUT must stay inside this frame: it spans 24 to 431 across, the frame 16 to 440.
    addChild(stage::make<CommonInputBasePanel>(424))->setPosition(16, 176);
    addChild(stage::make<CommonButtonM>(getString("送信")))->setPosition(144, 288);
}

CampaignCodeInputWindow::CampaignCodeInputWindow()
    : CodeInputWindow(getString("キャンペーンコード"), getString("キャンペーンコードを入力してください")) {}

// The title stays empty until setInvitationData puts the invitation's name there.
InvitaionCodeInputWindow::InvitaionCodeInputWindow() : CodeInputWindow("", getString("招待コードを入力してください")) {}

void InvitaionCodeInputWindow::setInvitationData(MInvitationModelData value) {
    _invitationData = std::move(value);
    _board->setTitle(_invitationData.name);
}
