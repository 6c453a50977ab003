// Codes for presents. On the right stands what is running now; on the left the guide, who gives way to the window of
// the entry that is chosen.
#pragma once

#include "client/database/data/information.h"
#include "client/ui/page/other/sideMenu.h"
#include "client/ui/shell/viewBases.h"

class InputTextDisplayArea;
class VerticalScrollView;

class CampaignPage final : public PageBase {
public:
    static constexpr std::string_view NAME = "CampaignPage";

    void startHideAnimation(Callback callback = nullptr) override;

protected:
    void createContents() override;
    void creationCompleteHandler() override;
    void touchTitleBarHandler() override;

private:
    enum MenuType { MENU_TYPE_TOP, MENU_TYPE_CAMPAIGN_WINDOW, MENU_TYPE_INVITATION_WINDOW };

    void addEntries();
    void addEntry(const std::string& label, MenuType menuType, int campaignId = 0);
    void turnTo(MenuType menuType);
    void returnToCampaignTopPage();
    void resetContents();
    void displayTextInput();
    void hideTextInput();
    void submit();
    void completeAPICallback();
    void errorAPICallback(const std::string& message);

    MenuType _menuType = MENU_TYPE_TOP;
    int _selectedCampaignId = 0;
    MInvitationModelData _invitationData;
    SideMenu _menu;
    std::shared_ptr<ImageWrapper> _dimming;
    std::shared_ptr<VerticalScrollView> _scrollView;
    std::vector<std::shared_ptr<SpriteWrapper>> _onTheLeft; // the guide and her balloon, or a window
    std::shared_ptr<InputTextDisplayArea> _inputTextDisplayArea;
};
