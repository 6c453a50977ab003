// Fetches what a new player needs, and then begins the tutorial.
#pragma once

#include "client/ui/page/download/DownloadPage.h"

class TutorialDownloadPage final : public DownloadPage {
public:
    static constexpr std::string_view NAME = "TutorialDownloadPage";
    using DownloadPage::DownloadPage;

protected:
    void completeContentsUpdateCallback() override;
};
