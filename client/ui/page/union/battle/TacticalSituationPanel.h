// The battle board: the four unions' cards, what their members have just done, and the way to attack and to support.
//
//     _board = create<TacticalSituationPanel>(situation);   …   _board->update(laterOne);
#pragma once

#include "client/server/data/TacticalSituation.h"
#include "client/ui/shell/UIContainerBase.h"

#include <set>

class HTMLTextField;
class TacticalSituationBasePanel;
class TacticalSituationUnitFactory;
class UnionInfomationPanel;
namespace stage {
class Timer;
}

class TacticalSituationPanel final : public UIContainerBase {
public:
    explicit TacticalSituationPanel(TacticalSituation situation) : _situation(std::move(situation)) {}

    void update(const TacticalSituation& situation); // of those that come while it loads, the newest counts
    void showSupport(const UnionBonuses& bonuses);
    void showOwnPoints(int point); // the rank marks wait for the next status
    void dispose() override;

    using Cards = std::vector<std::shared_ptr<UnionInfomationPanel>>;
    [[nodiscard]] const Cards& unionInfoPanelList() const { return _cards; } // by position
    [[nodiscard]] const std::string& supportInfomation() const;

    double yellCorrection = 0, prayCorrection = 0;

private:
    void loadAssets() override;
    void createContents() override;

    void show(const TacticalSituation& situation);
    void showTitle();
    void setBattleInfomation(const std::vector<TacticalSituation::Union>& unions);
    [[nodiscard]] UnionInfomationPanel* cardOf(int unionId) const; // none when it is not on the board

    void loadPacks();
    void createSupportEffect();
    void createUnits();
    void replay(const TacticalSituation::Attack& attack);

    void infoPanelTouchHandler(const stage::TouchEvent& event);
    void showDialogByStatus(const UnionInfomationPanel& card);

    TacticalSituation _situation; // until the board is built
    std::shared_ptr<TacticalSituationBasePanel> _base;
    std::shared_ptr<HTMLTextField> _supportInfomation;
    Cards _cards;

    // What waits for its packs
    std::vector<TacticalSituation::Support> _supports;
    std::vector<TacticalSituation::Attack> _attacks;
    std::set<std::string> _askedPacks; // also those that could not be read, so that none is loaded twice
    bool _isLoadingPacks = false;

    std::vector<std::shared_ptr<stage::Timer>> _replayTimers;
    std::vector<std::shared_ptr<TacticalSituationUnitFactory>> _replays;
};
