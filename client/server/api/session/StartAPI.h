// Opens a session. It is also how a new player registers, and how one is taken over from another device.
#pragma once

#include "client/database/data/player.h"
#include "client/server/core/APIBase.h"

#include <optional>

class StartAPI final : public APIBase {
public:
    static constexpr const char* FILE = "start";
    static constexpr int INIT_FLAG_MEMBER = 0, INIT_FLAG_INIT = 1, INIT_FLAG_MIGRATION = 2;

    // Where it is asked for. An account that is gone is forgotten only at the title: in a game the pages still read its
    // tables, so there the player is led to the title, which asks again.
    enum class Place { Title, Game };

    // Without an account the server makes one. Whoever was known here is forgotten for it, and for one that is taken
    // over. `errorCallback` takes the whole answer of a suspended account, or of one that has moved to another device
    // or whose take-over came too late: then nobody is known here any more. Without it the player is told.
    explicit StartAPI(const std::optional<TUserBasicModelData>& userBasicData, Callback completeCallback = nullptr,
                      Callback errorCallback = nullptr, Place place = Place::Game);

private:
    [[nodiscard]] bool isUsable() const override;
    void okStatusProcess() override;
    bool ngStatusProcess() override;

    Callback _errorCallback;
    Place _place;
};
