// The server is closed for a while. The only way leads to the title.
#pragma once

#include "client/ui/shell/viewBases.h"

class MaintenancePage final : public PageBase {
public:
    static constexpr std::string_view NAME = "MaintenancePage";

    struct Parameter {
        std::string title, body; // the server's own words
    };
    explicit MaintenancePage(std::shared_ptr<const Parameter> parameter) : _parameter(std::move(parameter)) {}

protected:
    void loadAssets() override;
    void createContents() override;

private:
    void createBoard();

    std::shared_ptr<const Parameter> _parameter;
};
