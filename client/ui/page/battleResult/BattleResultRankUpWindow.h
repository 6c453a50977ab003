// The board of the results that tells of a new rank, and of what has grown with it.
#pragma once

#include "client/server/data/ClearResult.h"
#include "client/ui/page/battleResult/resultParts.h"

class BattleResultRankUpWindow final : public ResultWindowBase {
public:
    explicit BattleResultRankUpWindow(ClearResult::RankUp before);

private:
    void createContents() override;
    void creationCompleteHandler() override;
    void addProgress();
    void addMessage();

    const ClearResult::RankUp _before;
};
