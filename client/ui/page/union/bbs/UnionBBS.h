// The union's message board, over the whole screen: five tabs of the poller's store, and a line to write in.
//
//     LayerViewBase::open<UnionBBS>()->updateLeaderUserId(master);
#pragma once

#include "client/ui/page/union/bbs/BBSBalloonIconPool.h"
#include "client/ui/page/union/bbs/BBSTabDataPeriodicGetter.h"
#include "client/ui/shell/LayerViewBase.h"

class BBSBalloonPanel;
class BBSScrollView;
class InputTextDisplayArea;
class TabImage;

class UnionBBS final : public LayerViewBase, public IBBSDataUpdateObserver {
public:
    void close(); // as its button does; `dispose` ends it at once
    void dispose() override;
    void updateLeaderUserId(int userId) { _leaderUserId = userId; } // for the balloons that are placed from now on
    void onBBSDataUpdate(BBSTabDataManager& tabDataManager) override;

    // For its list
    [[nodiscard]] int getLeaderUserId() const { return _leaderUserId; }
    [[nodiscard]] int getPlayerUserId() const { return _playerUserId; }
    [[nodiscard]] std::shared_ptr<BBSBalloonPanel> getUnionBalloonPanel(); // one that is free

private:
    void createContents() override;
    void addTabs(SpriteWrapper& board);
    void addInput(SpriteWrapper& board);
    void displayAnimationCallBack();
    void selectTab(int tabType);
    void giveScreenBack();

    void triggeredSendButtonHandler();
    void triggeredDeleteButtonHandler(const std::string& chatId);
    void triggeredRewardRecieveButtonHandler(const BBSBalloonData& reward);
    void displayUnitDetailDialog(const TUserUnitModelData& unit);

    std::shared_ptr<BBSScrollView> _scrollView;
    std::shared_ptr<InputTextDisplayArea> _inputTextDisplayArea;
    std::vector<std::shared_ptr<TabImage>> _tabImages;
    std::vector<std::shared_ptr<BBSBalloonPanel>> _poolingBalloonList;
    BBSBalloonIconPool _unitIconPool;
    BBSTabDataManager* _tabDataManager = nullptr; // once the board has grown to its size
    int _leaderUserId = -1, _playerUserId = -1;
    bool _isClosing = false;
};
