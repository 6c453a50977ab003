#include "client/server/core/renewSession.h"

#include "client/database/model/player.h"
#include "client/server/api/session/StartAPI.h"
#include "client/utils/DateUtil.h"

using stage::Value;

void renewSession(std::function<void()> renewed, std::function<void()> failed) {
    // The home page tells of a new day by the one on which the player came.
    const auto opened = [day = DateUtil::startDate(), goOn = renewed](const Value&) {
        DateUtil::setStartDate(day);
        goOn();
    };
    const auto refused = [](const Value&) { RequestScreen::openTitle(); }; // which says why
    APIBase::whenFree(StartAPI::FILE, [=, earlier = AuthenticateAPIBase::sessionId(), failed = std::move(failed)] {
        // Somebody else was first. Yet another session would end that one, with all that is on its way in it.
        if (AuthenticateAPIBase::sessionId() != earlier) return renewed();
        const auto user = TUserBasicModel::findone();
        if (!user) return; // forgotten meanwhile: the server would make another account
        const auto start = stage::make<StartAPI>(user, opened, refused);
        failed ? start->sendQuietly(failed) : start->send();
    });
}
