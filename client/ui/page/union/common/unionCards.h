// One union as others see it: its card in a list, its detail, and the dialog that shows the detail.
#pragma once

#include "client/server/data/UnionData.h"
#include "client/ui/shell/viewBases.h"

class UnionContainer final : public SpriteWrapper {
public:
    using Chosen = std::function<void(const UnionData&)>; // to join it, or to apply
    UnionContainer(const UnionData& unionData, const Chosen& callBackFunction);

private:
    void setButton(const UnionData& unionData, const Chosen& callBackFunction);
};

class UnionDetail final : public SpriteWrapper {
public:
    static constexpr double WIDTH = 605, HEIGHT = 259, INDENT = 10;
    explicit UnionDetail(const UnionData& unionData);
};

class UnionDetailDialog final : public PopupDialogBase {
public:
    struct Parameter {
        UnionData unionData;
    };
    explicit UnionDetailDialog(std::shared_ptr<Parameter> parameter) : _parameter(std::move(parameter)) {}

protected:
    void createContents() override;

private:
    std::shared_ptr<Parameter> _parameter;
};
