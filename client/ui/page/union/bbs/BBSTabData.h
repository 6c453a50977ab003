// One tab of the board: its messages, newest first, and the place at which the reader stands.
#pragma once

#include "client/ui/page/union/bbs/BBSBalloonData.h"

#include <optional>

using BBSBalloonList = std::vector<std::shared_ptr<BBSBalloonData>>;

struct BBSInitializeScrollData {
    std::shared_ptr<BBSBalloonData> bbsBalloonData; // the first in view
    double y = 0;                                   // the top of its row
    double scrollY = 0;
};

struct BBSTabData {
    static constexpr int TAB_TYPE_MEMBER = 1, TAB_TYPE_INFO = 2, TAB_TYPE_BATTLE = 3, TAB_TYPE_FRIEND = 4,
                         TAB_TYPE_ALL = 5;

    explicit BBSTabData(int type) : tabType(type) {}

    const int tabType;
    BBSBalloonList balloonDataList;
    // As the list was last laid out and seen. With both at 0 the tab opens at its top.
    double lastScrollHeight = 0, lastScrollContainerPositionY = 0;

    // Of all rows, of those up to and with `endIndex`, or of those above the message.
    [[nodiscard]] double getScrollHeightFromBalloonData(int endIndex = -1, const std::string& chatId = "") const;
    // Where the list stands so that the reader sees the same messages, whatever has arrived above. None without any.
    [[nodiscard]] std::optional<BBSInitializeScrollData> getInitializeScrollData(double currentScrollHeight) const;

    [[nodiscard]] std::shared_ptr<BBSBalloonData> getNextUnionBalloonData(const std::string& chatId) const;
    [[nodiscard]] std::shared_ptr<BBSBalloonData> getPrevUnionBalloonData(const std::string& chatId) const;
    void deleteBalloonData(const std::string& chatId);
    void updateReceiveFlag(const std::string& chatId, int received);

private:
    [[nodiscard]] BBSBalloonList::const_iterator find(const std::string& chatId) const;
};
