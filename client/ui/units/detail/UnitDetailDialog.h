// One unit over the whole screen: its figure or its picture, its numbers and skills, its voice, and for the player's
// own the toggle that protects it. A touch beside the figure and the buttons closes it.
//
//     UnitDetailDialog::show(unit);
//     DialogController::addDialog<UnitDetailDialog>({.userUnitData = unit, .isShowLockButton = false, …});
#pragma once

#include "client/database/data/player.h"
#include "client/database/data/units.h"
#include "client/ui/shell/viewBases.h"
#include "client/ui/units/unitSkills.h"
#include "stage/loop/Tween.h"

class LockButton;
class UnitDetailAlertWindow;
class UnitIcon;

class UnitDetailDialog : public DialogBase {
public:
    struct Parameter {
        TUserUnitModelData userUnitData; // for somebody else's unit, a record of the same form
        bool isShowLockButton = true;
        bool isShowNewUnitTitle = false;
        // Once, when the player has closed the dialog and it has been disposed; not when another dialog comes back from
        // under it, or the page changes. No dialog can be added in it yet: see DialogController::afterChange.
        Callback completeCallback;
    };
    // Without the toggle. Nothing happens for a blank record, or a unit that the master table lacks.
    static void show(const TUserUnitModelData& unit);
    static void showOnLongTouch(UnitIcon& icon);

    explicit UnitDetailDialog(std::shared_ptr<Parameter> parameter);

protected:
    void initialize() override;
    void loadAssets() override;
    void createContents() override;
    void creationCompleteHandler() override; // arms the back key, and starts the show animation

    const std::shared_ptr<Parameter> _parameter;

private:
    [[nodiscard]] std::string fileName(std::string_view suffix) const;
    void addEffect(std::string_view armature);
    void addFigure();
    void addPicture();
    void addPanels();
    void addAlert();

    void playVoice();
    void switchLook();
    void toggleLock();
    void showStoredLock();
    void showAlert();
    void hideAlert();
    void close();

    MUnitModelData _master;
    UnitSkills _skills;
    bool _hasPicture = false;
    std::shared_ptr<stage::DisplayObject> _dimming, _figure, _picture, _alertBackdrop;
    std::shared_ptr<LockButton> _lockButton;
    std::shared_ptr<UnitDetailAlertWindow> _alertWindow;
    stage::Tween _fade; // between figure and picture
};
