// The player's own union with its strategy, and for the master the ways to hand it over and to change it.
#pragma once

#include "client/server/data/UnionData.h"
#include "client/ui/shell/viewBases.h"

class UnionStatusPage final : public PageBase {
public:
    static constexpr std::string_view NAME = "UnionStatusPage";
    struct Parameter {
        UnionData unionData;
    };
    explicit UnionStatusPage(std::shared_ptr<Parameter> parameter) : _parameter(std::move(parameter)) {}

protected:
    void createContents() override;

private:
    void addMasterButtons();

    std::shared_ptr<Parameter> _parameter;
};
