// The player's party, as it stands in the yard behind the home page.
#pragma once

#include "client/ui/widgets/wrappers.h"

class SkeletalAssetManager;

class HomeParty final : public SpriteWrapper {
public:
    HomeParty();
    ~HomeParty() override;

    void load(std::function<void()> loaded); // calls once everybody is there
    void dispose() override;

private:
    void enter();

    std::vector<int> _members; // by position, as master units; 0: nobody
    std::shared_ptr<SkeletalAssetManager> _assetManager;
};
