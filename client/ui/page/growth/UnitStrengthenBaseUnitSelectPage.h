// Which unit shall be strengthened. `placeOfUnit` tells where its icon stands.
#pragma once

#include "client/ui/page/growth/strengthening.h"
#include "client/ui/units/list/UnitListPageBase.h"

class UnitStrengthenBaseUnitSelectPage : public UnitListPageBase {
public:
    static constexpr std::string_view NAME = "UnitStrengthenBaseUnitSelectPage";
    // For a change of base: what the strengthening page held, to which the way back leads then.
    struct Parameter {
        std::optional<TUserUnitModelData> base;
        Materials materials;
    };
    explicit UnitStrengthenBaseUnitSelectPage(std::shared_ptr<Parameter> parameter)
        : _parameter(std::move(parameter)) {}

protected:
    void createContents() override;
    void touchTitleBarHandler() override;

    const std::shared_ptr<Parameter> _parameter;
};
