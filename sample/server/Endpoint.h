// What the game server can be asked. A feature is one file in "endpoints/" and one line in features.cpp:
//
//     struct Wishes {                                     // what only this feature keeps; saved like all else
//         static constexpr const char* SHELF = "wishes";
//         int count = 0;
//     };
//     FIELDS(Wishes, count)
//
//     Value wish(Call& call) {
//         const auto unit = call.master.get<MUnitModelData>(call.fields.integer("unit_id"));
//         if (++call.own<Wishes>().count > 3) refuse(0, "願いは三つまでです。");
//         payOrbs(call.player, 1);
//         Gifts gifts = call.gifts();
//         if (call.chance.happens("wish", 10)) gifts.giveBeyondRoom(ItemType::UNIT, unit.mst_unit_id, 1);
//         return gifts.units();
//     }
//
//     Feature wellFeature() {
//         return {.endpoints = {{"exec_wish", Base::Update, {"unit_id"}, wish}}};
//     }
//
// What the function gives back is the answer's "data". Of a refused request nothing stays, so it may change and check
// in any order. Look into rules.h before writing a rule: what features share stands there.
#pragma once

#include "sample/server/Chance.h"
#include "sample/server/Fields.h"
#include "sample/server/MasterData.h"
#include "sample/server/Realm.h"
#include "sample/server/rules.h"

#include <functional>
#include <string>
#include <vector>

namespace sample {

class GameServer;

struct Call {
    const std::string& endpoint;
    const Fields& fields;
    Realm& realm;
    Player& player; // who asks; with Base::Open nobody, and forgotten afterwards
    const MasterData& master;
    const stage::Value& config; // as clients are sent it
    Chance& chance;
    std::int64_t now;
    GameServer& server; // for sessions and contents; its realm is the one from before this request

    // What a feature keeps of the player who asks. It begins blank.
    template <class Record> [[nodiscard]] Record& own() const { return realm.of<Record>(player.id()); }
    [[nodiscard]] Gifts gifts() const { return {player, master, now}; }
};

enum class Base { Open, Session, Update }; // without a session; in one; with a token that serves once

struct Endpoint {
    std::string name;
    Base base = Base::Session;
    std::vector<std::string> fields; // its own; "name?" may be missing
    std::function<stage::Value(Call&)> answer;
};

// Any of these may be left out.
struct Feature {
    std::vector<Endpoint> endpoints;
    stage::Value config; // its members of the configuration

    // At every start, when the players and unions of sample/data are there. The world may have been played in:
    // `realm.isNew("board/7")` tells what it has not been given yet.
    std::function<void(Realm&, const MasterData&, std::int64_t now)> seed;
    // Before every request in a session, to work out what has happened since the last. Stamina has recovered by then.
    std::function<void(Call&)> catchUp;
    // Its share of the home data, which the app data holds too.
    std::function<void(Call&, stage::Value& data)> addToHome;
};

[[nodiscard]] std::vector<Feature> allFeatures();

} // namespace sample
