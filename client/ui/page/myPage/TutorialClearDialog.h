// Congratulates on the end of the tutorial, and tells where its reward waits.
#pragma once

#include "client/ui/shell/LockedBars.h"
#include "client/ui/shell/viewBases.h"

#include <optional>

class TutorialClearDialog final : public PopupDialogBase {
public:
    struct Parameter {
        std::function<void()> completeFunction; // after the player has closed it; may be none
    };
    explicit TutorialClearDialog(std::shared_ptr<Parameter> parameter) : _parameter(std::move(parameter)) {}
    void dispose() override;

protected:
    void initialize() override;
    void createContents() override;

private:
    std::shared_ptr<Parameter> _parameter;
    std::optional<HiddenBars> _hiddenBars;
};
