// The way to everything that can be done with units.
#pragma once

#include "client/ui/shell/viewBases.h"

class UnitMenuPage : public MenuPageBase {
public:
    static constexpr std::string_view NAME = "UnitMenuPage";

protected:
    void initialize() override;
    void createContents() override;
    void touchTitleBarHandler() override;
};
