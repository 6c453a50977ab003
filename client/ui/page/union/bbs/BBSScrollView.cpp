#include "client/ui/page/union/bbs/BBSScrollView.h"

#include "client/language/getString.h"
#include "client/ui/page/union/bbs/BBSBalloonPanel.h"
#include "client/ui/page/union/bbs/UnionBBS.h"
#include "client/ui/page/union/common/unionParts.h"

#include <algorithm>

namespace {

constexpr double PANEL_X = 51, MARGIN = 20; // a balloon's icon reaches beyond its row

} // namespace

BBSScrollView::BBSScrollView(UnionBBS& unionBBS, double clipWidth, double clipHeight)
    : VerticalScrollView(clipWidth, clipHeight), _unionBBS(unionBBS), _windowHeight(clipHeight),
      _noContetsText(addChild(unionLine(getString("表示する情報がありません。"), {0, 0, clipWidth, clipHeight},
                                        TextFieldUtil::TEXT_SIZE_L, Color::WHITE, stage::HAlign::Center))) {
    _noContetsText->setVisible(false);
}

void BBSScrollView::setCurrentTabData(BBSTabData& tabData) {
    _currentTabData = &tabData;
    _rows.clear();
}

void BBSScrollView::initializeScrollContents() {
    if (!_currentTabData) return;
    const double height = _currentTabData->getScrollHeightFromBalloonData();
    const auto start = _currentTabData->getInitializeScrollData(height);
    const bool opens = _rows.empty() || _currentTabData->lastScrollHeight == 0;
    const bool hasShrunk = height < _currentTabData->lastScrollHeight;
    _currentTabData->lastScrollHeight = start ? height : 0; // the first messages open it at its top
    _rows = _currentTabData->balloonDataList;
    _tops.assign(1, 0);
    for (const auto& row : _rows) _tops.push_back(_tops.back() + row->contentsHeight());
    _noContetsText->setVisible(!start);

    const double position = start ? start->scrollY : 0;
    if (opens) {
        setCurrentScrollContainerPosition(position);
    } else {
        shift(position - currentScrollContainerPosition());
    }
    // A deletion leaves no gap, not even for a moment: the finger may be on its way to the next post. For the same
    // reason what comes moves no balloon: above a list that fits its window it waits for the next touch.
    if (opens || hasShrunk) setCurrentPosition(currentPosition());
    updateContentsBounds();
    fillWindow(true);
}

double BBSScrollView::contentHeight() const {
    return _tops.back() + MARGIN;
}

void BBSScrollView::enterFrameHandler(stage::FrameEvent& event) {
    if (_rows.empty()) return; // the text does not scroll
    VerticalScrollView::enterFrameHandler(event);
    fillWindow(false);
}

// A panel whose message stays in the window stays with it, and keeps the finger that rests on it.
void BBSScrollView::fillWindow(bool refreshes) {
    const double top = -currentScrollContainerPosition();
    const auto first = std::upper_bound(_tops.begin() + 1, _tops.end(), top - MARGIN) - _tops.begin() - 1;
    const auto end = std::lower_bound(_tops.begin(), _tops.end() - 1, top + _windowHeight + MARGIN) - _tops.begin();
    std::erase_if(_displayBalloonList, [&](const auto& panel) {
        const bool stays =
            std::find(_rows.begin() + first, _rows.begin() + end, panel->unionBalloonData()) != _rows.begin() + end;
        if (!stays) panel->removeFromParent();
        return !stays;
    });
    for (auto index = static_cast<std::size_t>(first); index < static_cast<std::size_t>(end); ++index) {
        const std::shared_ptr<BBSBalloonData>& row = _rows[index];
        const auto shown = std::ranges::find_if(_displayBalloonList,
                                                [&](const auto& panel) { return panel->unionBalloonData() == row; });
        const bool isNew = shown == _displayBalloonList.end();
        if (!isNew && !refreshes) continue;
        const auto panel =
            isNew ? _displayBalloonList.emplace_back(_container->addChild(_unionBBS.getUnionBalloonPanel())) : *shown;
        row->leaderUserId = _unionBBS.getLeaderUserId();
        row->playerUserId = _unionBBS.getPlayerUserId();
        panel->setBalloonData(row);
        panel->setPosition(PANEL_X, _tops[index]);
    }
    _currentTabData->lastScrollContainerPositionY = -top;
}
