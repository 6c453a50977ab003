// The fire in the belfry, the choice of a companion, and the way into the first battle. Whoever has chosen already
// begins with the last of its three talks.
#pragma once

#include "client/ui/shell/viewBases.h"

#include <array>

class TutorialCharaAttributeAndName;
class TutorialCharaSelectScenarioBase;
class TutorialScenarioCharacter;

class TutorialCharaSelectPage final : public PageBase {
public:
    static constexpr std::string_view NAME = "TutorialCharaSelectPage";

    void dispose() override;

protected:
    void initialize() override;
    void loadAssets() override;
    void createContents() override;

private:
    void talk(int scene, int step, Callback ended);
    void startScenario1();
    void startScenario2();
    void startScenario3();

    void charaLoad();
    void showChoice();
    void addArrow(const char* name, double left, int direction);
    void turn(int direction);
    void arrangeCharas(double seconds);
    void touchOkButtonHandler();

    std::shared_ptr<QuadWrapper> _darkness; // the prologue's, until the fire has loaded
    std::shared_ptr<SpriteWrapper> _choice; // holds all that follows
    std::shared_ptr<SpriteWrapper> _carousel;
    std::array<std::shared_ptr<TutorialScenarioCharacter>, 3> _charas;
    std::shared_ptr<TutorialCharaSelectScenarioBase> _introduction;
    std::shared_ptr<TutorialCharaAttributeAndName> _plate;
    std::size_t _charaLoadCount = 0;
    std::size_t _center = 1; // who stands in the middle, or is on the way there
    bool _isTurning = false;
};
