// For a player without a union: three banners that tell of unions, and the four ways into one. The first visit walks
// through them.
#pragma once

#include "client/ui/shell/viewBases.h"

class UnionTutorial;
struct UnionMenuEntry;

class UnionNotJoinedTopPage final : public PageBase {
public:
    static constexpr std::string_view NAME = "UnionNotJoinedTopPage";

    void dispose() override;

protected:
    void loadAssets() override;
    void createContents() override;
    void touchTitleBarHandler() override;

private:
    void addBanners();
    void playTutorial(const std::vector<UnionMenuEntry>& entries);

    std::shared_ptr<UnionTutorial> _tutorial;
};
