// The three pages on the map: one before the second battle, and the two after it that end the tutorial.
#pragma once

#include "client/ui/shell/LockedBars.h"
#include "client/ui/shell/viewBases.h"

class TutorialMapPageBase : public PageBase {
public:
    void dispose() override;

protected:
    explicit TutorialMapPageBase(std::string picture) : _picture(std::move(picture)) {}

    void loadAssets() override;
    void createContents() override;

    std::shared_ptr<ImageWrapper> _mapImage;

private:
    std::string _picture;
    HiddenBars _hiddenBars;
};

// A talk, a zoom into the forest, and the white fade that the battle ends.
class TutorialFieldPage final : public TutorialMapPageBase {
public:
    static constexpr std::string_view NAME = "TutorialFieldPage";
    TutorialFieldPage() : TutorialMapPageBase("bgQuest_001") {}

private:
    void createContents() override;
    void zoom();
};

// The last talk. Opened under a black fade, like the next.
class TutorialProloguePage1 final : public TutorialMapPageBase {
public:
    static constexpr std::string_view NAME = "TutorialProloguePage1";
    TutorialProloguePage1() : TutorialMapPageBase("bgQuest_001") {}

private:
    void createContents() override;
    void talk();
};

// The closing words. Then the server's data takes the place of the canned, and the game goes on as at any start.
class TutorialProloguePage2 final : public TutorialMapPageBase {
public:
    static constexpr std::string_view NAME = "TutorialProloguePage2";
    TutorialProloguePage2() : TutorialMapPageBase("bgQuest_002") {}

    void dispose() override;

private:
    void createContents() override;
    void finish();

    std::shared_ptr<stage::DisplayObject> _telop;
};
