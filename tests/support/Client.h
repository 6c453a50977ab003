// A client of a few lines that speaks the protocol by itself.
#pragma once

#include "client/base/Settings.h"
#include "client/server/core/Envelope.h"
#include "sample/server/SampleWorld.h"

#include <gtest/gtest.h>
#include <httplib.h>

using stage::Value;

// Holds what a player's device would: the login, the session, the token for the next change and
// the times of its data. start() fills in the session and the token, so it comes before read() and
// change().
class Client final {
public:
    using Fields = std::map<std::string, std::string>;

    // The closing slash of the address is cut off, because the paths below begin with one.
    explicit Client(const sample::SampleWorld& world) : http(world.url().substr(0, world.url().size() - 1)) {
        http.set_basic_auth(Settings::instance().basicUser, Settings::instance().basicPassword);
    }

    Value start(Fields fields) {
        // merge leaves keys that are already there, so a test can override these values by passing
        // its own.
        fields.merge(Fields{{"app_version", "1002.001"},
                            {"device_type", "2"},
                            {"device_info", "null"},
                            {"os_version", "-1"},
                            {"device_token", ""}});
        const Value answer = ask("start", std::move(fields));
        const Value& data = answer["data"];
        // A refused start leaves the session, token and login of before in place.
        if (data.isNone()) return answer;
        _session = data["session_id"].toText();
        token = data["token"].toText();
        // The login is replaced only when the answer brings one, so a later start() with no fields
        // returns as the same player.
        if (data.has("unique_id")) login = {data["unique_id"].toText(), data["sha1_id"].toText()};
        return answer;
    }
    Value start() { return start({{"init_flg", "0"}, {"unique_id", login.unique_id}, {"sha1_id", login.sha1_id}}); }
    Value startAnew() { return start({{"init_flg", "1"}}); }

    // Without a session, in one, and with a token. None when the line broke.
    Value ask(const std::string& endpoint, Fields fields = {}) {
        fields["file"] = endpoint;
        httplib::Params form(fields.begin(), fields.end());
        const auto answer = http.Post("/api/" + endpoint, form);
        if (!answer) return {};
        // A wrong status is noted as a failure, but the body is still opened and returned.
        EXPECT_EQ(answer->status, 200);
        return opened(answer->body);
    }
    Value read(const std::string& endpoint, Fields fields = {}) {
        fields.merge(
            Fields{{"session_id", _session}, {"mst_timestamp", time(master)}, {"contents_timestamp", time(contents)}});
        return ask(endpoint, std::move(fields));
    }
    Value change(const std::string& endpoint, Fields fields = {}) {
        fields["token"] = token;
        const Value answer = read(endpoint, std::move(fields));
        // Each answer brings the token for the next change. When the line broke, the old one is
        // kept, so the same change can be sent again.
        if (!answer.isNone()) token = answer["token"].toText();
        return answer;
    }
    // As the game does it: what it holds is as new as the answer.
    Value fetch(const std::string& endpoint = "get_app_data") {
        const Value answer = read(endpoint);
        master = answer["current_time"].toInt64();
        // The contents count as renewed only when the answer lists some; otherwise their old time
        // is sent again.
        if (answer["data"]["contents_data"].size() > 0) contents = master;
        return answer["data"];
    }
    httplib::Result download(const std::string& path) { return http.Get("/contents/2/" + path + "?1"); }

    httplib::Client http;
    sample::SampleWorld::Login login;
    std::string token;
    std::int64_t master = 0, contents = 0;

private:
    // Nothing fetched yet is sent as ten zeros, the length of a present-day time in seconds.
    static std::string time(std::int64_t seconds) { return seconds > 0 ? std::to_string(seconds) : "0000000000"; }

    // With the player's key, or else with the one for everybody.
    [[nodiscard]] Value opened(const std::string& body) const {
        const Settings& settings = Settings::instance();
        // The player's key goes first, and a key that does not fit shows by an exception from
        // decode, which leads on to the next.
        for (const std::string& key :
             {Envelope::playerKey(login.unique_id), Envelope::defaultKey(2000, settings.answerKey)}) {
            try {
                return Envelope::decode(body, settings.answerVector, key);
            } catch (const std::exception&) {
            }
        }
        // A body that neither key opens becomes a status of its own, which a test can compare like
        // any other answer.
        return {{"status", 444}};
    }

    std::string _session;
};
