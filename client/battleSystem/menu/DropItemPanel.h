// How much has been collected in this quest: souls, rare souls, materials and gold. It is only shown.
#pragma once

#include "client/ui/widgets/wrappers.h"

#include <array>
#include <string_view>

class DropItemPanel final : public SpriteWrapper {
public:
    enum Counter { NORMAL_SOUL, RARE_SOUL, UNIT_MATERIAL, GOLD, COUNTERS };

    explicit DropItemPanel(std::string_view emptyCounter); // what a counter shows until something is added, even 0

    void addItemNum(Counter counter, int num);
    [[nodiscard]] int itemNum(Counter counter) const { return _dropItemsNum[counter]; }
    [[nodiscard]] stage::Point iconCenter(Counter counter) const; // the panel stands at the stage's origin

private:
    std::array<std::shared_ptr<ImageWrapper>, COUNTERS> _icons;
    std::array<std::shared_ptr<TextFieldWrapper>, COUNTERS> _dropItemTexts;
    std::array<int, COUNTERS> _dropItemsNum{};
};
