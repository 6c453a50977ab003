// The first board of the results: treasure boxes for the clear, and one for the leader's charisma.
#pragma once

#include "client/server/data/ClearResult.h"
#include "client/ui/page/battleResult/resultParts.h"

class BattleClearBonusWindow final : public ResultWindowBase {
public:
    explicit BattleClearBonusWindow(ClearResult result);

    void startOpenAnimation(Callback completeCallback); // calls back when the contents begin to show

private:
    struct Box {
        std::shared_ptr<stage::DisplayObject> image;
        ClearResult::Item item;
    };

    void createContents() override;
    void addBox(ClearResult::Item item, double x, double y);
    void showContents();

    const ClearResult _result;
    std::vector<Box> _boxes;
};
