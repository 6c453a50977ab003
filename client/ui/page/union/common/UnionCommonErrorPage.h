// A title and one message: what stands in place of a union's list that is empty.
#pragma once

#include "client/ui/shell/viewBases.h"

class UnionCommonErrorPage final : public PageBase {
public:
    static constexpr std::string_view NAME = "UnionCommonErrorPage";
    struct Parameter {
        std::string title, message; // language keys
    };
    explicit UnionCommonErrorPage(std::shared_ptr<Parameter> parameter) : _parameter(std::move(parameter)) {}

protected:
    void createContents() override;

private:
    std::shared_ptr<Parameter> _parameter;
};
