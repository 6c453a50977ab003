// Fetches the packs that the server has listed; then come the bonuses and the home page.
#pragma once

#include "client/ui/shell/viewBases.h"

class ContentsUpdateView;

class DownloadPage : public PageBase {
public:
    static constexpr std::string_view NAME = "DownloadPage";

    struct Parameter {
        std::vector<std::string> contentsData; // the packs' paths
    };

    explicit DownloadPage(std::shared_ptr<const Parameter> parameter) : _parameter(std::move(parameter)) {}

protected:
    void createContents() override;
    void creationCompleteHandler() override;
    virtual void completeContentsUpdateCallback();

private:
    std::shared_ptr<const Parameter> _parameter;
    std::shared_ptr<ContentsUpdateView> _contentsUpdateView;
};
