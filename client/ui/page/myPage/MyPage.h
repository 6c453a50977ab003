// The home page: the party in its yard, and the ways to everything that may be new. Whoever arrives is told first what
// has happened meanwhile; until then header and footer take no touches.
#pragma once

#include "client/ui/shell/viewBases.h"

class ButtonWrapper;
class HomeParty;
class IconBadge;
class LockedBars;
class NewsView;
class UnionTutorial;

class MyPage : public PageBase {
public:
    static constexpr std::string_view NAME = "MyPage";

    MyPage();
    ~MyPage() override;
    void dispose() override;

protected:
    void initialize() override;
    void loadAssets() override;
    void createContents() override;
    void creationCompleteHandler() override;

    virtual void displayNewsDialog(); // begins to tell it
    virtual void checkPurchase();     // when all is told

private:
    std::shared_ptr<ButtonWrapper> addIcon(std::string_view name, stage::Point place, UIAnimationData::Type way,
                                           double delay);
    void showWhatWaits();

    void continueArrival(stage::FrameEvent& event);
    void congratulate();
    void fetchHomeData();
    void showNews();

    std::shared_ptr<HomeParty> _party;
    std::shared_ptr<ButtonWrapper> _bossIcon;
    std::shared_ptr<ImageWrapper> _eventMark;
    std::shared_ptr<IconBadge> _bossBadge, _presentBadge, _missionBadge;
    std::shared_ptr<NewsView> _news; // while it is open
    std::shared_ptr<UnionTutorial> _unionTutorial;
    std::unique_ptr<LockedBars> _lockedBars;
    bool _isPausing = false, _hasFetched = false;
};
