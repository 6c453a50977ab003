// All missions, and the rewards of those that the player has achieved.
#pragma once

#include "client/ui/shell/viewBases.h"

class CharacterBalloon;
class MissionNoteWindow;
class TabImage;
class VerticalScrollView;
struct Mission;

class MissionNotePage final : public PageBase {
public:
    static constexpr std::string_view NAME = "MissionNotePage";

protected:
    void createContents() override;
    void touchTitleBarHandler() override; // from an open note back to the list

private:
    std::shared_ptr<TabImage> addTab(const char* label, double x, int badgeCount, bool showsReceived);
    void showMissions();
    void open(const Mission& mission);
    void close();
    void receive(const Mission& mission);

    std::shared_ptr<TabImage> _openTab, _receivedTab;
    std::shared_ptr<VerticalScrollView> _list;
    std::shared_ptr<CharacterBalloon> _balloon;
    std::shared_ptr<MissionNoteWindow> _window; // in place of the guide
    bool _showsReceived = false;
};
