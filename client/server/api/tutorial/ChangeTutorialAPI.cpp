/*
 * Sends the tutorial step to the server, either alone or with the player's name and attribute.
 * Success closes the dialogs unless the report was asynchronous, and a refused name can be handed
 * back to the page that asked for it.
 */
#include "client/server/api/tutorial/ChangeTutorialAPI.h"

#include "client/server/core/codes.h"

ChangeTutorialStatusAPI::ChangeTutorialStatusAPI(int tutorialId, Callback completeCallback, bool isAsync)
    : AuthenticateAPIBase({.file = "chg_tutorial_status",
                           .urlVariables = {{"tutorial_id", tutorialId}},
                           .completeCallback = std::move(completeCallback),
                           .isAsync = isAsync,
                           .mayOverlap = true}) {}

void ChangeTutorialStatusAPI::okStatusProcess() {
    // An asynchronous report may be answered while the player has some other dialog open, which
    // must not be closed under their hands.
    if (!isAsync()) RequestScreen::closeDialog(0);
}

ChangeTutorialDataAPI::ChangeTutorialDataAPI(int tutorialId, Callback completeCallback, const std::string& userName,
                                             int selectedUnitAttribute,
                                             std::function<void(const std::string& message)> errorCallback)
    : UpdateRequestAPIBase(
          {.file = "chg_tutorial_data",
           .urlVariables = {{"tutorial_id", tutorialId}, {"name", userName}, {"attribute_id", selectedUnitAttribute}},
           .completeCallback = std::move(completeCallback),
           .mayOverlap = true}),
      _errorCallback(std::move(errorCallback)) {}

std::string ChangeTutorialDataAPI::customerIdIn(const stage::Value& answer) {
    return answer["data"]["user_customer_id"].toText();
}

void ChangeTutorialDataAPI::okStatusProcess() {
    RequestScreen::closeDialog(0);
}

bool ChangeTutorialDataAPI::ngStatusProcess() {
    // Without an `errorCallback` even a refused name returns false and is left to the base class,
    // as is every other error.
    if (errorNo() != ErrorCode::NG_WORD_INPUT || !_errorCallback) return false;
    _errorCallback(message());
    return true;
}
