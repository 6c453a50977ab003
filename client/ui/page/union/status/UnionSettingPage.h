// The master changes the union's name, policy, joining limit, introduction and strategy.
#pragma once

#include "client/server/data/UnionData.h"
#include "client/ui/shell/viewBases.h"

class InputTextDisplayArea;
class UnionUserInputForm;

class UnionSettingPage final : public PageBase {
public:
    static constexpr std::string_view NAME = "UnionSettingPage";
    struct Parameter {
        UnionData unionData;
    };
    explicit UnionSettingPage(std::shared_ptr<Parameter> parameter) : _parameter(std::move(parameter)) {}

protected:
    void createContents() override;

private:
    void okButtonHandler();

    // Shared ownership keeps the union data in place for the form, which is given a pointer to it.
    std::shared_ptr<Parameter> _parameter;
    std::shared_ptr<UnionUserInputForm> _form;
    // Set in createContents before the OK button is made, so okButtonHandler can use them without
    // a test for null.
    std::shared_ptr<InputTextDisplayArea> _introduction, _memo;
};
