// The three shows in which a unit grows: it stands among its materials, each turns into a light and flies into it, and
// the screen turns white. They cannot be skipped. When their page goes first, they end without calling back.
//
//     LayerViewBase::open<UnitEvolutionAnimationBase>(unit, items, whileAlive([this] { … }));
#pragma once

#include "client/database/data/units.h"
#include "client/ui/shell/LayerViewBase.h"

#include <optional>

class SkeletalAnimation;

class UnitGrowthAnimationBase : public LayerViewBase {
public:
    struct Staging;

protected:
    // Materials beyond the places of the staging are not shown.
    UnitGrowthAnimationBase(const Staging& staging, MUnitModelData base, std::vector<MUnitModelData> materialUnits,
                            std::vector<MEvolutionItemModelData> materialItems, Callback completeEffectCallback);

    void initialize() override;
    void loadAssets() override;
    void createContents() override;
    virtual void addBehindUnits() {}
    virtual void startSuccessAnimation();
    virtual void startOverallHideAnimation();
    virtual void finish();

    std::shared_ptr<SkeletalAnimation> addFigure(const MUnitModelData& unit, stage::Point fromBase); // hidden

    const Callback _completeEffectCallback;
    std::string_view _successLightName;
    std::shared_ptr<SkeletalAnimation> _magicCircles;

private:
    std::shared_ptr<SkeletalAnimation> addEffect(std::string_view armature, stage::Point place); // hidden
    void addMaterial(std::size_t index);
    void showUnits();
    void setSourceLightAnimation();
    void startSourceLightAnimation(std::size_t index);
    void startWhiteout();

    const Staging& _staging;
    const MUnitModelData _base;
    std::vector<MUnitModelData> _materialUnits;
    std::vector<MEvolutionItemModelData> _materialItems;
    std::vector<std::shared_ptr<stage::DisplayObject>> _materials;
    std::vector<std::shared_ptr<SkeletalAnimation>> _sourceLights;
    std::shared_ptr<SkeletalAnimation> _baseFigure, _successLight;
    std::shared_ptr<QuadWrapper> _whiteoutQuad;
};

// The three shows. None is a base of anything, in spite of their names: the real base is the class above.
//
// Leaves its page hidden: the callback opens the result.
class UnitStrengthenAnimationBase final : public UnitGrowthAnimationBase {
public:
    UnitStrengthenAnimationBase(MUnitModelData base, std::vector<MUnitModelData> materials,
                                Callback completeEffectCallback, bool greatSuccessFlag);

private:
    void startOverallHideAnimation() override;
};

class UnitEvolutionAnimationBase final : public UnitGrowthAnimationBase {
public:
    UnitEvolutionAnimationBase(MUnitModelData base, std::vector<MEvolutionItemModelData> items,
                               Callback completeEffectCallback);
};

// The last form of the first beast rises behind the unit. It calls back before it is released.
class UnitContractAnimationBase final : public UnitGrowthAnimationBase {
public:
    UnitContractAnimationBase(MUnitModelData base, const std::vector<MUnitModelData>& materials,
                              Callback completeEffectCallback);

private:
    void loadAssets() override;
    void addBehindUnits() override;
    void startSuccessAnimation() override;
    void finish() override;

    const std::optional<MUnitModelData> _lastForm;
    std::shared_ptr<SkeletalAnimation> _overlapBossFigure;
};
