/*
 * Finds, measures and changes the messages of one tab, and works out where its list should stand
 * after a change. Heights are sums of contentsHeight() plus a small surplus, and the same sum must
 * be used for lastScrollHeight, since the place follows from the difference of the two.
 */
#include "client/ui/page/union/bbs/BBSTabData.h"

#include <algorithm>

namespace {

// A place that was reset lies this much beyond the last row, and so falls back to the top, not to the bottom.
constexpr double SURPLUS = 0.01;

} // namespace

BBSBalloonList::const_iterator BBSTabData::find(const std::string& chatId) const {
    return std::ranges::find(balloonDataList, chatId, &BBSBalloonData::chatId);
}

double BBSTabData::getScrollHeightFromBalloonData(int endIndex, const std::string& chatId) const {
    // An unknown id counts all rows, as an empty one does. With both limits given, the smaller
    // count holds.
    auto count = (chatId.empty() ? balloonDataList.end() : find(chatId)) - balloonDataList.begin();
    if (endIndex >= 0 && endIndex < count) count = endIndex + 1;
    double rows = 0;
    for (auto it = balloonDataList.begin(); count > 0; --count, ++it) rows += (*it)->contentsHeight();
    return SURPLUS + rows;
}

std::optional<BBSInitializeScrollData> BBSTabData::getInitializeScrollData(double currentScrollHeight) const {
    if (balloonDataList.empty()) return std::nullopt;
    // A list at -200 that grows by a row of 146 moves to -346, which brings the same message into
    // view.
    const double position = lastScrollContainerPositionY - (currentScrollHeight - lastScrollHeight);
    double top = 0;
    for (const auto& balloon : balloonDataList) {
        const double bottom = top + balloon->contentsHeight();
        if (position + bottom >= 0) return BBSInitializeScrollData{balloon, SURPLUS + top, position};
        top = bottom;
    }
    return BBSInitializeScrollData{balloonDataList.front(), 0, 0};
}

std::shared_ptr<BBSBalloonData> BBSTabData::getNextUnionBalloonData(const std::string& chatId) const {
    const auto found = find(chatId);
    // The distance is 0 for an unknown id and 1 for the last message; neither has a next one.
    return balloonDataList.end() - found < 2 ? nullptr : *(found + 1);
}

std::shared_ptr<BBSBalloonData> BBSTabData::getPrevUnionBalloonData(const std::string& chatId) const {
    const auto found = find(chatId);
    return found == balloonDataList.end() || found == balloonDataList.begin() ? nullptr : *(found - 1);
}

void BBSTabData::deleteBalloonData(const std::string& chatId) {
    if (const auto found = find(chatId); found != balloonDataList.end()) balloonDataList.erase(found);
}

void BBSTabData::updateReceiveFlag(const std::string& chatId, int received) {
    // Changed in place, so whoever shares the record sees the new flag.
    if (const auto found = find(chatId); found != balloonDataList.end()) (*found)->received = received;
}
