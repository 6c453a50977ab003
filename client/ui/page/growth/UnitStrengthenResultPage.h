// What a strengthening has brought: the level and the skill chance count up, and "OK" leads back to go on.
#pragma once

#include "client/database/data/player.h"
#include "client/ui/shell/viewBases.h"

namespace stage {
class Value;
}
class SkeletalAnimation;
class UnitStrengthenResultLevelProgressSetPanel;
class UnitStrengthenResultSkillProgressSetPanel;

class UnitStrengthenResultPage : public PageBase {
public:
    static constexpr std::string_view NAME = "UnitStrengthenResultPage";
    struct Parameter {
        TUserUnitModelData before, after;
        bool greatSuccessFlag = false;
    };
    [[nodiscard]] static Parameter resultOf(const TUserUnitModelData& before, const stage::Value& answer);

    explicit UnitStrengthenResultPage(std::shared_ptr<Parameter> parameter) : _parameter(std::move(parameter)) {}

protected:
    void loadAssets() override;
    void createContents() override;
    void creationCompleteHandler() override;
    virtual void triggeredSkipButtonHandler(); // without it the bars end by themselves

    const std::shared_ptr<Parameter> _parameter;

private:
    [[nodiscard]] std::shared_ptr<SkeletalAnimation> effect(std::string_view armature);
    void addButtons();
    void startBars();
    void showOk();

    std::shared_ptr<UnitStrengthenResultLevelProgressSetPanel> _levelProgressSetPanel;
    std::shared_ptr<UnitStrengthenResultSkillProgressSetPanel> _skillProgressSetPanel; // none if no skill ever rises
    std::shared_ptr<SkeletalAnimation> _greatSuccessSkeletalAnimation;
    std::shared_ptr<stage::DisplayObject> _skipButton, _okButton;
    int _runningBars = 0;
};
