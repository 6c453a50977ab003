// What the map and the event page share: their music, the way home, and that nobody sets out with more units than the
// box holds.
#pragma once

#include "client/ui/shell/viewBases.h"

class QuestPageBase : public PageBase {
protected:
    // In `loadAssets`. It is loaded once for the run, and is then the common asset manager's.
    void enqueueLasting(const std::string& soundFile);

    void loadAssets() override;
    void createContents() override;
    void creationCompleteHandler() override;
    void touchTitleBarHandler() override;

private:
    std::vector<std::string> _lastingSounds;
};
