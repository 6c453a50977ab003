// All that the client knows of the board. Each answer is merged into it; a message that comes again is held once.
#pragma once

#include "client/ui/page/union/bbs/BBSTabData.h"

#include <map>

class BBSTabDataManager final {
public:
    [[nodiscard]] const std::string& lastChatId() const { return _lastChatId; } // the next fetch goes on from it
    [[nodiscard]] BBSTabData& getTabData(int tabType);                          // lives as long as the store
    [[nodiscard]] BBSTabData& getCurrentTabData() { return getTabData(currentTabType); }

    void generateTabData(const stage::Value& jsonData); // the whole answer; what it lacks counts as empty
    void updateReceiveFlag(const std::string& chatId, int received);
    void initializeScrollPosData(int tabType = -1); // all other tabs open at their top again
    void clear();

    int currentTabType = 0; // that the board shows

private:
    struct UserData {
        std::string userName;
        std::shared_ptr<TUserUnitModelData> leaderUnitData = std::make_shared<TUserUnitModelData>();
    };
    void addChats(BBSTabData& tab, const stage::Value& chats);
    void rebuildAllTab();

    std::map<int, BBSTabData> _tabs;
    std::map<int, UserData> _users;
    std::string _lastChatId = "0";
};
