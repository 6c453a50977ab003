// Sells up to ten units at a time for gold.
#pragma once

#include "client/ui/units/list/UnitListPageBase.h"

class UnitSellPage final : public UnitPickPageBase {
public:
    static constexpr std::string_view NAME = "UnitSellPage";
    static constexpr int MAX_SELECTABLE_COUNT = 10;

private:
    void createContents() override;
    void showPicks() override;
    [[nodiscard]] std::int64_t price() const;
    void ask();

    std::shared_ptr<TextFieldWrapper> _priceTextField;
};
