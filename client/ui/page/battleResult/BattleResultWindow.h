// The second board of the results: gold, experience, items, and souls that turn into the units won, one by one.
#pragma once

#include "client/server/data/ClearResult.h"
#include "client/ui/page/battleResult/resultParts.h"

class UnitIcon;
struct MUnitModelData;

class BattleResultWindow : public ResultWindowBase {
public:
    explicit BattleResultWindow(ClearResult result);

    // Calls back when the last soul has been revealed and every new unit introduced; without souls at once.
    void startOpenAnimation(Callback completeCallback);
    void dispose() override;

protected:
    // The two shows for a unit that the player has never had.
    virtual void showNewUnitEffect(const MUnitModelData& master, Callback ended);
    virtual void showUnitDetailDialog(const TUserUnitModelData& unit, Callback closed);

private:
    struct Soul {
        std::shared_ptr<SkeletalAnimation> animation;
        std::shared_ptr<UnitIcon> icon;
    };

    void createContents() override;
    void addAmount(const char* picture, const std::string& label, int amount, double x);
    void addCommonItems();
    bool addOtherItems(); // whether there are any
    void addSouls(double y);
    void openSoul();
    void showUnit();

    ClearResult _result; // a new unit leaves its list once it has been introduced
    std::vector<Soul> _souls;
    std::shared_ptr<SkeletalAnimation> _revealingAnimation;
    std::size_t _currentOpenSoulIndex = 0;
    Callback _completeOpenSoulCallback;
};
