// Presents a unit that the player has just got: a burst and a logo by its rarity, its figure, a jingle and its first
// words. It shows itself above everything, waits for a touch, and goes.
//
//     UnitAcquisitionEffectBase::show({.masterUnitData = unit, .effectEndedCallback = whileAlive([this] { … })});
#pragma once

#include "client/database/data/units.h"
#include "client/ui/shell/LayerViewBase.h"

class SkeletalAnimation;

class UnitAcquisitionEffectBase : public LayerViewBase {
public:
    struct Parameter {
        MUnitModelData masterUnitData;
        Callback effectEndedCallback;                   // two frames after it has gone
        bool footerAndHeaderAndPageDisableFlag = false; // they are locked from now on, and hidden behind it
        bool playsVoice = true;
    };
    static std::shared_ptr<UnitAcquisitionEffectBase> show(Parameter parameter);
    explicit UnitAcquisitionEffectBase(Parameter parameter);

protected:
    void initialize() override;
    void loadAssets() override;
    void createContents() override;

private:
    [[nodiscard]] std::string voiceName() const;
    void start();
    void awaitTouch();

    const Parameter _parameter;
    const int _rarity; // the unit's, or the nearest that has a burst and a logo
    std::vector<std::shared_ptr<SkeletalAnimation>> _effects;
};
