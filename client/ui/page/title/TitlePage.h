// Where the game begins, and where it comes back to after every error.
#pragma once

#include "client/ui/shell/viewBases.h"

struct TUserTutorialModelData;
namespace stage {
class Value;
}

class TitlePage final : public PageBase {
public:
    static constexpr std::string_view NAME = "TitlePage";

protected:
    void initialize() override;
    void loadAssets() override;
    void createContents() override;
    void creationCompleteHandler() override;

private:
    void createTouchArea();
    void createRecoveryButton();

    void touched();
    void started();
    void refused(const stage::Value& answer);
    // Called for a stored tutorial that is not completed; chooses the page by the step and the
    // name in the row.
    void resumeTutorial(const TUserTutorialModelData& progress);
    void fetchAppData();

    // Kept because its visibility is decided twice: when it is made, and again after each refused
    // start.
    std::shared_ptr<stage::DisplayObject> _recoveryButton;
};
