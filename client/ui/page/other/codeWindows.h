// Where a code is entered. The page lays its text area over the frame, and hears the button as stage::Triggered.
#pragma once

#include "client/database/data/information.h"
#include "client/ui/widgets/wrappers.h"

class TitledBoard;

class CodeInputWindow : public SpriteWrapper {
public:
    static constexpr stage::Rect INPUT{24, 190, 407, 36};

protected:
    CodeInputWindow(const std::string& title, const std::string& prompt);

    std::shared_ptr<TitledBoard> _board;
};

class CampaignCodeInputWindow final : public CodeInputWindow {
public:
    CampaignCodeInputWindow();
};

class InvitaionCodeInputWindow final : public CodeInputWindow {
public:
    InvitaionCodeInputWindow();

    [[nodiscard]] const MInvitationModelData& invitationData() const { return _invitationData; }
    void setInvitationData(MInvitationModelData value); // its name becomes the title

private:
    MInvitationModelData _invitationData;
};
