// What a won union attack has brought, over the dimmed battle: merit points, and a treasure box each for the leader and
// for the accompanying unit. One touch opens the boxes, the next closes the view. It only shows.
#pragma once

#include "client/server/data/ClearResult.h"
#include "client/ui/shell/UIContainerBase.h"

#include <optional>

struct QuestData;
struct QuestUnitData;
struct TUserUnitModelData;

class UnionBattleResultView final : public UIContainerBase {
public:
    // Calls back once, and then disposes itself. Its owner may do that at any time.
    UnionBattleResultView(ClearResult result, const QuestData& questData, Callback completeCallback);

    void dispose() override; // also leaves its parent

private:
    struct Box {
        std::shared_ptr<stage::DisplayObject> image, content;
    };

    void createContents() override;
    void creationCompleteHandler() override;
    void addPlayer(int side, const std::string& playerName, const TUserUnitModelData* unit);
    void addBox(int side);
    void touchHandler(stage::TouchEvent& event) override;
    void openBoxes(stage::FrameEvent& event);

    const ClearResult _result;
    const std::shared_ptr<const QuestUnitData> _friendUnitData;
    const std::string _friendName;
    Callback _completeCallback;
    std::shared_ptr<SpriteWrapper> _basePanel;
    std::vector<Box> _closedBoxes;
};
