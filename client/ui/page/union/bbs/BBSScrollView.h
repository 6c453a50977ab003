// The board's list. Only the balloons in its window have panels, so its length costs nothing; at rest it does nothing.
#pragma once

#include "client/ui/page/union/bbs/BBSTabData.h"
#include "client/ui/widgets/VerticalScrollView.h"

class BBSBalloonPanel;
class UnionBBS;

class BBSScrollView final : public VerticalScrollView {
public:
    BBSScrollView(UnionBBS& unionBBS, double clipWidth, double clipHeight);

    void setCurrentTabData(BBSTabData& tabData); // shown with the next call
    void initializeScrollContents();             // shows the tab as it is now, at the place where the reader stood

private:
    void enterFrameHandler(stage::FrameEvent& event) override;
    [[nodiscard]] double contentHeight() const override;
    void fillWindow(bool refreshes);

    UnionBBS& _unionBBS;
    double _windowHeight;
    BBSTabData* _currentTabData = nullptr;
    BBSBalloonList _rows;         // as they were laid out
    std::vector<double> _tops{0}; // of each row, and the bottom of the last
    std::vector<std::shared_ptr<BBSBalloonPanel>> _displayBalloonList;
    std::shared_ptr<TextFieldWrapper> _noContetsText;
};
