// A row of a list: something that the player can get, what it is called, and what there is to say about it.
#pragma once

#include "client/ui/widgets/buttons.h"

class VerticalScrollView;

class ItemPanel final : public ButtonWrapper {
public:
    // The description may be empty.
    ItemPanel(const std::string& title, const std::string& description, int itemType, int itemId, int itemNum);

    using Rows = std::vector<std::shared_ptr<ItemPanel>>;
    // In place of those that were there. The list stays where it was, as far as it reaches.
    static void show(const Rows& rows, VerticalScrollView& list);

    static constexpr int LIST_WIDTH = 476; // with the scroll bar
};
