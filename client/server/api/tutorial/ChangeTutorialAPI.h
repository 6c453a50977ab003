// Both tell the server how far a new player has come. The success of a report that the player waits for closes every
// dialog, and so ends their locks on header and footer.
#pragma once

#include "client/server/core/APIBase.h"

class ChangeTutorialStatusAPI final : public AuthenticateAPIBase {
public:
    // With `isAsync` nobody waits for it, and nothing on the screen changes, whatever comes of it: a later step tells
    // the server as much.
    explicit ChangeTutorialStatusAPI(int tutorialId, Callback completeCallback = nullptr, bool isAsync = false);

private:
    void okStatusProcess() override;
    bool ngStatusProcess() override { return isAsync(); }
    bool ioErrorHandler() override { return isAsync(); }
};

// With what the player has chosen at that step: the name, or the element of the first unit.
class ChangeTutorialDataAPI final : public UpdateRequestAPIBase {
public:
    [[nodiscard]] static std::string customerIdIn(const stage::Value& answer); // by which others find the player

    // `errorCallback` takes the server's message when it does not accept the name.
    explicit ChangeTutorialDataAPI(int tutorialId, Callback completeCallback = nullptr,
                                   const std::string& userName = "", int selectedUnitAttribute = 0,
                                   std::function<void(const std::string& message)> errorCallback = nullptr);

private:
    void okStatusProcess() override;
    bool ngStatusProcess() override;

    std::function<void(const std::string& message)> _errorCallback;
};
