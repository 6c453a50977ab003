// The medal exchange: the offers that are open, units on one tab and all else on the other.
#pragma once

#include "client/ui/widgets/wrappers.h"

class ExchangeItemPanelBase;
class TabImage;
class VerticalScrollView;

class ExchangeMedalForItemPanel final : public SpriteWrapper {
public:
    static constexpr int TAB_TYPE_UNIT = 1, TAB_TYPE_ITEM = 2;
    static constexpr int SCROLL_WINDOW_HEIGHT = 380;

    ExchangeMedalForItemPanel();

    void createContents(); // builds the offers, the first time
    void updateMedalNumText(int medalNum);
    void dispose() override;

private:
    using Panels = std::vector<std::shared_ptr<ExchangeItemPanelBase>>;

    void selectTab(int tabType);

    std::vector<std::shared_ptr<TabImage>> _tabs;
    std::shared_ptr<TextFieldWrapper> _medalNumText, _emptyText;
    std::shared_ptr<VerticalScrollView> _scrollView;
    Panels _unitPanels, _itemPanels;
    bool _isInitialized = false;
};
