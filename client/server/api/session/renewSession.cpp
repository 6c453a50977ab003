#include "client/server/core/renewSession.h"

#include "client/database/model/player.h"
#include "client/server/api/session/StartAPI.h"
#include "client/utils/DateUtil.h"

using stage::Value;

void renewSession(std::function<void()> renewed, std::function<void()> failed) {
    // The home page tells of a new day by the one on which the player came.
    const auto opened = [day = DateUtil::startDate(), goOn = std::move(renewed)](const Value&) {
        DateUtil::setStartDate(day);
        goOn();
    };
    const auto refused = [](const Value&) { RequestScreen::openTitle(); }; // which says why
    APIBase::whenFree(StartAPI::FILE, [=, failed = std::move(failed)] {
        const auto user = TUserBasicModel::findone();
        if (!user) return; // forgotten meanwhile: the server would make another account
        const auto start = stage::make<StartAPI>(user, opened, refused);
        failed ? start->sendQuietly(failed) : start->send();
    });
}
