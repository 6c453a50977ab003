// What a won quest has brought, over the dimmed battle: the bonuses, the spoils, a new rank, a friend request. A touch
// on each board leads to the next. It only shows; all has been stored by then.
//
//     MainGpuSprite::instance()->addChildAtByPriority(create<BattleResultView>(result, *quest, closed), 50);
#pragma once

#include "client/database/data/friends.h"
#include "client/server/data/ClearResult.h"
#include "client/ui/shell/UIContainerBase.h"

class BattleClearBonusWindow;
class BattleResultWindow;
struct QuestData;

class BattleResultView : public UIContainerBase {
public:
    // Calls back once, when it has faded out, and then disposes itself. Its owner may do that at any time.
    BattleResultView(ClearResult result, const QuestData& questData, Callback completeCallback);

    void dispose() override; // also leaves its parent

protected:
    void loadAssets() override;
    void createContents() override;
    void creationCompleteHandler() override;

    // The steps, in their order.
    [[nodiscard]] virtual std::shared_ptr<BattleResultWindow> createBattleResultWindow(); // the view places it
    virtual void playSound();                             // the jingle, and later the loop
    virtual void completeStartDisplayAnimationCallback(); // the view has faded in
    virtual void silenceForLoop();                        // the loop has begun, whichever window shows
    virtual void showFriendApplyWindow();                 // or ends, when there is nobody to ask
    void hide();

    const ClearResult _result;

private:
    using Window = std::shared_ptr<UIContainerBase>;

    void showResultWindow();
    void showRankUpWindow();
    void fadeIn(const Window& window, Callback shown);
    void fadeOut(const Window& window, Callback gone);
    void fadeOutOnTouch(const Window& window, Callback gone);

    const std::shared_ptr<const Friend> _friendApplyData;
    Callback _completeCallback;
    std::shared_ptr<SpriteWrapper> _title;
    std::shared_ptr<BattleClearBonusWindow> _clearBonusWindow;
    std::shared_ptr<BattleResultWindow> _resultWindow;
    Window _friendApplyWindow;
};
