#include "client/server/core/renewSession.h"

#include "client/database/model/player.h"
#include "client/server/api/session/StartAPI.h"
#include "client/utils/DateUtil.h"

using stage::Value;

void renewSession(const std::string& earlier, std::function<void()> renewed) {
    // The home page tells of a new day by the one on which the player came.
    const auto opened = [day = DateUtil::startDate(), renewed](const Value&) {
        DateUtil::setStartDate(day);
        renewed();
    };
    const auto refused = [](const Value&) { RequestScreen::openTitle(); }; // which says why
    APIBase::whenFree(StartAPI::FILE, [=] {
        // Somebody else was first. Yet another session would end that one, with all that is on its way in it.
        if (AuthenticateAPIBase::sessionId() != earlier) return renewed();
        // Forgotten meanwhile: the server would make another account.
        if (const auto user = TUserBasicModel::findone()) send<StartAPI>(user, opened, refused);
    });
}
