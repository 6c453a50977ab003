// A yell raises the own union's bonus at attack, a prayer that at defense. Both cost command points.
#pragma once

#include "client/ui/shell/viewBases.h"

#include <array>
#include <optional>

class SkeletalAnimation;
class TacticalSituationPanel;

class UnionSupportDialog final : public PopupDialogBase {
public:
    static constexpr int YELL = 1, PRAYER = 2;
    struct Parameter {
        std::string unionName;
        std::weak_ptr<TacticalSituationPanel> board; // knows the bonuses, and is told the new ones
    };
    explicit UnionSupportDialog(std::shared_ptr<const Parameter> parameter) : _parameter(std::move(parameter)) {}

    void dispose() override;

private:
    void loadAssets() override;
    void createContents() override;
    void addColumn(int type);
    void showBonuses();

    void support(int type);
    void showOutcome(int type);
    void executeSupportAnimation(int type, double supportCorrection);

    std::shared_ptr<const Parameter> _parameter;
    std::array<std::shared_ptr<TextFieldWrapper>, 2> _bonusTexts;
    std::optional<int> _waitingOutcome; // of an answer that came while the dialog was loading
    // On the layer above the dialogs
    std::shared_ptr<SkeletalAnimation> _animation;
    std::shared_ptr<TextFieldWrapper> _message;
};
