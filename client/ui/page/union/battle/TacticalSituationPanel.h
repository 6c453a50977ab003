// The battle board: the four unions' cards, what their members have just done, and the way to attack and to support.
//
//     _board = create<TacticalSituationPanel>(answer);   …   _board->update(laterAnswer);
#pragma once

#include "client/ui/page/union/battle/TacticalSituation.h"
#include "client/ui/shell/UIContainerBase.h"
#include "stage/data/Value.h"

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
    explicit TacticalSituationPanel(stage::Value responseData) : _responseData(std::move(responseData)) {}

    void update(const stage::Value& responseData);      // of those that come while it loads, the newest counts
    void showSupport(const stage::Value& responseData); // the bonuses and the combo of any answer that has them
    void showOwnPoints(int point);                      // the rank marks wait for the next status
    void dispose() override;

    using Cards = std::vector<std::shared_ptr<UnionInfomationPanel>>;
    [[nodiscard]] const Cards& unionInfoPanelList() const { return _cards; } // by position
    [[nodiscard]] const std::string& supportInfomation() const;

    double yellCorrection = 0, prayCorrection = 0;

private:
    void loadAssets() override;
    void createContents() override;

    void show(const stage::Value& responseData);
    void showTitle();
    void setBattleInfomation(const std::vector<TacticalSituation::Union>& unions);
    [[nodiscard]] UnionInfomationPanel* cardOf(int unionId) const; // none when it is not on the board

    void loadPacks();
    void createSupportEffect();
    void createUnits();
    void replay(const TacticalSituation::Attack& attack);

    void infoPanelTouchHandler(const stage::TouchEvent& event);
    void showDialogByStatus(const UnionInfomationPanel& card);

    stage::Value _responseData; // until the board is built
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
