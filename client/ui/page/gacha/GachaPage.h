// Three tabs: the draws for orbs, those for friend points, and the medal exchange.
#pragma once

#include "client/ui/shell/viewBases.h"

class ButtonWrapper;
class ExchangeMedalForItemPanel;
class GachaPanel;
class VerticalScrollView;

class GachaPage final : public PageBase {
public:
    static constexpr std::string_view NAME = "GachaPage";
    enum Tab { TYPE_RARE_GACHA = 1, TYPE_FRIEND_GACHA, TYPE_EXCHANGE_GAME_ITEM };

    void dispose() override;

protected:
    void initialize() override;
    void loadAssets() override;
    void createContents() override;
    void creationCompleteHandler() override;
    void touchTitleBarHandler() override;

private:
    struct Draws { // of one kind
        std::vector<int> categoryIds;
        std::vector<std::shared_ptr<GachaPanel>> panels;
        std::shared_ptr<VerticalScrollView> list;
    };

    void addDraws(bool isRareGacha);
    void addTabs();
    void selectTab(Tab tab);
    void completeGachaCallback(bool isRareGacha);

    Draws _rare, _friend;
    std::shared_ptr<ExchangeMedalForItemPanel> _exchangeGameItemView;
    std::shared_ptr<stage::DisplayObject> _gachaTitleBase, _leftGachaSelectCursor, _rightGachaSelectCursor;
    std::shared_ptr<stage::TextField> _gachaTitleTextField;
    std::vector<std::shared_ptr<ButtonWrapper>> _tabButtons;
};
