// What the game server can be asked. A feature adds a file in "endpoints/" with a table of its own, and names it below:
//
//     Value extendBox(Call& call) {
//         TUserStatusModelData& status = call.player.status;
//         if (status.orb == 0) throw Refusal{.error_no = ErrorCode::ORB_SHORTAGE, .message = "…"};
//         --status.orb;
//         return {{"box", status.max_unit += 5}};
//     }
//     Endpoints shopEndpoints() {
//         return {{"exec_item_box_extend", {Base::Update, {}, extendBox}}};
//     }
//
// What the function gives back is the answer's "data". Of a refused request nothing stays.
#pragma once

#include "client/server/core/codes.h"
#include "sample/server/Contents.h"
#include "sample/server/Realm.h"

#include <functional>
#include <string>
#include <string_view>

namespace sample {

struct Refusal {
    int status = StatusCode::INTERNAL_SERVER_ERROR, error_no = 0;
    std::string message;
    stage::Value data;
};

// The form that came with a request.
class Fields final {
public:
    explicit Fields(std::string_view form);

    [[nodiscard]] const std::string& operator[](std::string_view name) const; // refuses the request when it is missing
    [[nodiscard]] bool has(std::string_view name) const { return _fields.contains(name); }
    [[nodiscard]] std::int64_t number(std::string_view name) const;      // refuses what is none
    [[nodiscard]] std::vector<int> numbers(std::string_view name) const; // joined by ","
    [[nodiscard]] const auto& all() const { return _fields; }

private:
    std::map<std::string, std::string, std::less<>> _fields;
};

struct Session {
    int user_id = 0;
    std::string id, token;
    // The latest request that changed something. When its answer was lost it comes again, and gets the same one.
    std::string lastRequest;
    stage::Value lastAnswer;
};

struct Call {
    const Fields& fields;
    Realm& realm;
    Player& player; // who asks; with Base::Open nobody, and forgotten afterwards
    const MasterData& master;
    const Contents& contents;
    std::int64_t now;
    const std::string& address;                     // of this server, with "/" at its end
    const std::function<const Session&(int)>& open; // a new session for a player, which ends the one before
    std::vector<std::string>& clientErrors;

    [[nodiscard]] Gifts gifts() const { return {player, master, now}; }
};

enum class Base { Open, Session, Update }; // without a session; in one; with a token that serves once

struct Endpoint {
    Base base = Base::Session;
    std::vector<std::string> fields; // its own; "name?" may be missing
    std::function<stage::Value(Call&)> answer;
};
using Endpoints = std::map<std::string, Endpoint, std::less<>>;

Endpoints accountEndpoints();
Endpoints appDataEndpoints();
Endpoints tutorialEndpoints();
Endpoints rewardEndpoints();

} // namespace sample
