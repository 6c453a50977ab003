// The player's decks, one at a time. A tap on a slot begins its change; the deck that was last looked at is the one
// that goes on quests and stands on the home page.
#pragma once

#include "client/ui/shell/viewBases.h"

class DeckPager;
class UserDeckPanel;

class DeckEditPage : public PageBase {
public:
    static constexpr std::string_view NAME = "DeckEditPage";

protected:
    void createContents() override;
    void creationCompleteHandler() override;
    void touchTitleBarHandler() override;

private:
    void armSlots();
    void editSlot(int deckIndex, int slot);
    void askReset();

    std::shared_ptr<DeckPager> _pager;
    std::vector<std::shared_ptr<UserDeckPanel>> _panels;
    std::shared_ptr<stage::DisplayObject> _resetButton;
};
