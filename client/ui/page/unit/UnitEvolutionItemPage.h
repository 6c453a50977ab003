// The player's evolution items on a map, whose arrows craft each into the next higher one.
#pragma once

#include "client/ui/shell/viewBases.h"

#include <map>

class EvolutionItem;
struct MEvolutionItemModelData;

class UnitEvolutionItemPage final : public PageBase {
public:
    static constexpr std::string_view NAME = "UnitEvolutionItemPage";

    [[nodiscard]] const std::map<int, std::shared_ptr<EvolutionItem>>& items() const { return _items; } // by their id

private:
    void createContents() override;
    void showCounts();
    void ask(const MEvolutionItemModelData& item);

    std::map<int, std::shared_ptr<EvolutionItem>> _items;
};
