// The home of a union's members: the day's battle on the left, on the right the message board and the menu of the
// player's role. The first visit plays the end of the union's tutorial.
#pragma once

#include "client/base/ApplicationController.h"
#include "client/ui/shell/viewBases.h"
#include "client/utils/SimpleTimer.h"

struct TacticalSituation;
class TacticalSituationPanel;
class UnionBBS;
class UnionTutorial;

class UnionJoinedTopPage final : public PageBase {
public:
    static constexpr std::string_view NAME = "UnionJoinedTopPage";

    void dispose() override;

protected:
    void loadAssets() override;
    void createContents() override;
    void touchTitleBarHandler() override;

private:
    void addLeftArea();
    void addButtons();
    void openBoard();
    void playTutorial();

    void startPolling();
    void awaitNextPoll();
    bool askForStatus(); // false while an earlier request is under way
    void showStatus(const TacticalSituation& situation);
    void showNoMatching(bool isMember);

    std::shared_ptr<SpriteWrapper> _leftArea;
    std::shared_ptr<TacticalSituationPanel> _battleBoard; // from the first answer on that tells of opponents
    SimpleTimer _pollTimer;
    ApplicationController::Function _onActivate, _onDeactivate;
    std::weak_ptr<UnionBBS> _unionBBS; // while it is open; it goes with the page
    std::shared_ptr<UnionTutorial> _tutorial;
};
