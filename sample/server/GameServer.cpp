/*
 * Turns one request into one enveloped answer. answer() checks the authorisation and hands over to
 * ask(), which checks the fields, the session and the token before work() runs the endpoint on a
 * copy of the realm; closed() encodes the result. A refusal at any of these steps is thrown and
 * becomes an ordinary answer in answer(). The session keeps the latest updating request with its
 * answer, so that a resend is answered without doing the work twice.
 */
#include "sample/server/GameServer.h"

#include "client/server/core/Envelope.h"
#include "client/server/core/codes.h"
#include "client/utils/DateUtil.h"
#include "sample/server/StateFile.h"
#include "sample/server/people.h"
#include "sample/server/secrets.h"
#include "stage/data/codecs.h"

#include <algorithm>
#include <ctime>
#include <stdexcept>

using stage::Value;

namespace sample {

namespace {

const std::vector<std::string> COMMON_FIELDS{"file"},
    SESSION_FIELDS{"session_id", "mst_timestamp", "contents_timestamp"}, UPDATE_FIELDS{"token"};

// The client then asks once more, with the token that it had.
bool comesAgain(const Value& answer) {
    const int status = answer["status"].toInt32();
    return answer["error_no"].toInt32() == ErrorCode::CAMPAIGN_CODE_EXPIRED || status == StatusCode::REQUEST_TIMEOUT ||
           status == StatusCode::CONTENTS_VERSION_UP || status == StatusCode::MASTER_DATA_VERSION_UP;
}

// A client that sends too much or too little has a fault that players would meet with the real server.
void check(const std::string& name, const Endpoint& endpoint, const Fields& fields) {
    std::vector<std::string> known = COMMON_FIELDS;
    if (endpoint.base != Base::Open) known.insert(known.end(), SESSION_FIELDS.begin(), SESSION_FIELDS.end());
    if (endpoint.base == Base::Update) known.insert(known.end(), UPDATE_FIELDS.begin(), UPDATE_FIELDS.end());
    known.insert(known.end(), endpoint.fields.begin(), endpoint.fields.end());
    for (std::string& field : known) {
        // A "?" at the end marks a field that may be absent. It is cut off here, because the
        // search for unknown fields below compares bare names.
        if (field.ends_with('?')) {
            field.pop_back();
        } else if (!fields.has(field)) {
            complain(field + " is missing");
        }
    }
    for (const auto& [field, value] : fields.all())
        if (std::ranges::find(known, field) == known.end()) complain(field + " does not belong here");
    if (fields["file"] != name) complain("file names another endpoint");
    if (endpoint.base == Base::Open) return;
    // Zero must be written as ten zeros, and any other time without a leading zero: "1700000000"
    // passes, "0" and "01700000000" do not.
    for (const char* const field : {"mst_timestamp", "contents_timestamp"})
        if (fields.number(field) <= 0 ? fields[field] != "0000000000" : fields[field].starts_with('0'))
            complain(std::string(field) + " is written wrongly");
}

// What makes two requests the same one: all but the timestamps, which are read anew before it is sent again.
std::string identity(const Fields& fields) {
    // The fields come sorted from the map, so the order in which they were sent does not matter.
    // The token is part of the text: the same wish with a newer token is another request.
    std::string text;
    for (const auto& [name, value] : fields.all())
        if (!name.ends_with("_timestamp")) text += name + '=' + value + '\n';
    return text;
}

} // namespace

// What was stored must be back before takeFiles() compares the files with it, or every row would
// seem new and be dated now. The features come last, since their seeds find the realm and the
// master data filled.
GameServer::GameServer(const Options& options)
    : _vector(options.vector), _key(options.key), _clockStands(options.clockStands) {
    const std::string login = options.user + ":" + options.password;
    _authorization = "Basic " + stage::toBase64(stage::Bytes(login.begin(), login.end()));

    // The clock comes first: all that is new is dated by it.
    if (options.startTime > 0) _clockAhead = options.startTime - now();
    if (!options.state.empty()) {
        _state = std::make_unique<StateFile>(options.state);
        // With a state file this replaces what startTime gave.
        _clockAhead = _state->read("clock/ahead").toInt64();
        for (const auto& [table, rows] : _state->readAll("master")) master.restore(table, rows);
        _state->restore(realm);
    }
    contents = std::make_unique<Contents>(options.contents, options.packaged, now());
    const bool hasNewFiles = _state && contents->restore(_state->read("contents/files"));
    // Kept apart from the test below: inside one || this call would be skipped whenever there are
    // new files.
    const bool hasNewRows = master.takeFiles(now());
    try {
        populate(realm, master, now());
        for (const Feature& feature : allFeatures()) add(feature);
    } catch (const Refusal& refusal) { // a row names what does not exist, and there is no request to refuse
        throw std::runtime_error("sample/data: " + refusal.message);
    }
    // Even an empty change steps the clock past the second in which the new rows were dated, and
    // writes the downloads, which save() alone does not.
    if (hasNewFiles || hasNewRows) change([] {});
    save(realm);
}

// It stands here because the header only declares StateFile, and deleting one needs the whole
// type.
GameServer::~GameServer() = default;

void GameServer::add(const Feature& feature) {
    for (const Endpoint& endpoint : feature.endpoints)
        if (!_endpoints.emplace(endpoint.name, endpoint).second)
            throw std::logic_error("Two endpoints are called " + endpoint.name);
    for (const auto& [name, value] : feature.config.members()) {
        if (config.has(name)) throw std::logic_error("Two features configure " + name);
        config.set(name, value);
    }
    _features.push_back(feature);
    // A seed works on the realm itself, not on a copy as requests do. add() saves nothing; the
    // constructor does so once after all features.
    if (feature.seed) feature.seed(realm, master, now());
}

std::int64_t GameServer::now() const {
    // When the clock stands, _clockAhead is the time itself; otherwise it is the distance to the
    // machine's time.
    return (_clockStands ? 0 : std::time(nullptr)) + _clockAhead;
}

void GameServer::setClock(std::int64_t time) {
    // Asked before the next line, since now() follows _clockAhead. With 100 ahead and now() at
    // 1100, setting 1500 makes it 500 ahead.
    const bool isBack = time < now();
    _clockAhead += time - now();
    if (_state) _state->write({{"clock/ahead", _clockAhead}});
    // Nobody could ever hold what is newer than now: the client would fetch it again and again.
    if (!isBack) return;
    master.forgetFuture(time);
    contents->forgetFuture(time);
    saveDownloads();
}

GameServer::Answer GameServer::answer(const std::string& name, const std::string& authorization, std::string_view form,
                                      const Trouble& trouble) {
    if (authorization != _authorization) {
        complaints.push_back(name + ": the authorisation is missing or wrong");
        return {401, ""};
    }
    Asked asked;
    Value answer;
    try {
        Value data = ask(name, form, trouble, asked);
        // The kept answer goes out as it was, with its old current_time and the token that was new
        // then, so a client that lost it can go on from there.
        if (asked.isRepeated) return closed(asked.session->lastAnswer, asked.session, trouble);
        answer = {{"status", StatusCode::OK}, {"data", std::move(data)}};
    } catch (const Refusal& refusal) {
        if (refusal.status == StatusCode::BAD_REQUEST) complaints.push_back(name + ": " + refusal.message);
        answer = {{"status", refusal.status},
                  {"error_no", refusal.error_no},
                  {"message", refusal.message},
                  {"data", refusal.data}};
    } catch (const std::exception& error) {
        complaints.push_back(name + ": " + error.what());
        answer = {{"status", StatusCode::INTERNAL_SERVER_ERROR}};
    }
    answer.set("current_time", now());
    // A refusal is final too: it uses up the token and is kept for a resend. Only where the client
    // asks again by itself does the old token stay valid. Endpoints that are not updates leave the
    // request empty.
    const bool isDone = !asked.request.empty() && !comesAgain(answer);
    // The token must change before it is put into the answer, and the answer is kept only after
    // that, so that a resend carries the same new token.
    if (isDone) asked.session->token = randomId();
    if (asked.hasToken) answer.set("token", asked.session->token);
    if (isDone) {
        asked.session->lastRequest = std::move(asked.request);
        asked.session->lastAnswer = answer;
    }
    return closed(answer, asked.session, trouble);
}

Value GameServer::ask(const std::string& name, std::string_view form, const Trouble& trouble, Asked& asked) {
    const auto found = _endpoints.find(name);
    if (found == _endpoints.end()) complain("nobody answers this yet");
    const Endpoint& endpoint = found->second;
    const Fields fields(form);
    check(name, endpoint, fields);
    // The pointer holds until open() ends this player's session.
    if (endpoint.base != Base::Open) asked.session = &sessionOf(fields);
    const bool isRefused = trouble.status != 0 || trouble.error_no != 0; // also when it comes again
    if (endpoint.base == Base::Update) {
        asked.hasToken = true;
        asked.request = identity(fields);
        // This comes before the check of the token, because a resend bears the one that its first
        // arrival used up. A new session has an empty lastRequest, which matches no request.
        asked.isRepeated = !isRefused && asked.request == asked.session->lastRequest;
        if (asked.isRepeated) return {};
        if (!isRefused && fields["token"] != asked.session->token) complain("the token was used before");
    }
    if (isRefused)
        throw Refusal{trouble.status != 0 ? trouble.status : StatusCode::INTERNAL_SERVER_ERROR, trouble.error_no,
                      trouble.message};
    // A resend was already answered above, so it gets its result even during maintenance.
    if (maintenance)
        throw Refusal{.status = StatusCode::SERVICE_UNAVAILABLE,
                      .data = {{"title", "鐘楼の点検中"}, {"message", "ただいま、鐘をみがいています。"}}};
    // An outdated client is turned away before any work. Its token stays, as comesAgain() knows
    // both statuses.
    if (asked.session && name != "get_app_data" && name != "get_master_data") refuseOutdated(fields);
    return work(endpoint, fields, asked.session);
}

GameServer::Answer GameServer::closed(const Value& answer, const Session* session, const Trouble& trouble) const {
    // The machine's time and not now(), so setting the clock leaves the default key alone.
    const int year = DateUtil::getDate(static_cast<double>(std::time(nullptr))).year;
    const std::string key = trouble.line == Trouble::Line::Foreign ? "nobody has this."
                            : session ? Envelope::playerKey(realm.players.get(session->user_id).unique_id)
                                      : Envelope::defaultKey(year, _key);
    // Only what is sent is rewritten; the answer kept in the session stays whole.
    return {200, Envelope::encode(trouble.rewrite ? trouble.rewrite(answer) : answer, _vector, key)};
}

Value GameServer::work(const Endpoint& endpoint, const Fields& fields, const Session* session) {
    // All changes go to copies, of the chance as well. When anything below throws, the realm and
    // the chance remain as they were.
    Realm next = realm;
    Player nobody;
    // Without a session the endpoint gets a blank player, who is dropped afterwards.
    Player& player = session ? next.players.change(session->user_id) : nobody;
    Chance nextChance = chance;
    Call call{endpoint.name, fields, next, player, master, config, nextChance, now(), *this};
    if (session) {
        // Brought up to date first, so that the endpoint sees the player as of call.now.
        recoverStamina(player, call.now);
        for (const Feature& feature : _features)
            if (feature.catchUp) feature.catchUp(call);
    }
    Value data = endpoint.answer(call);
    // Saved before it takes effect: if writing throws, the request fails and the old realm stays.
    save(next);
    realm = std::move(next);
    chance = std::move(nextChance);
    return data;
}

// A client that has fetched nothing yet is about to do so.
void GameServer::refuseOutdated(const Fields& fields) const {
    // With 500 as the newest, 499 is outdated, while 500 and 0 pass.
    const auto isOutdated = [&](const char* field, std::int64_t newest) {
        return fields.number(field) > 0 && fields.number(field) < newest;
    };
    if (isOutdated("contents_timestamp", contents->newest())) throw Refusal{.status = StatusCode::CONTENTS_VERSION_UP};
    if (isOutdated("mst_timestamp", master.newest())) throw Refusal{.status = StatusCode::MASTER_DATA_VERSION_UP};
}

Session& GameServer::sessionOf(const Fields& fields) {
    // Sessions are not part of what is saved, so after a restart each player has to log in anew.
    const auto session = _sessions.find(fields["session_id"]);
    if (session == _sessions.end())
        throw Refusal{.status = StatusCode::UNAUTHORIZED,
                      .message = "セッションが切れました。タイトルからやり直してください。"};
    if (realm.players.get(session->second.user_id).suspended)
        throw Refusal{.status = StatusCode::FORBIDDEN, .message = "このアカウントは停止されています。"};
    return session->second;
}

const Session& GameServer::open(int userId) {
    std::erase_if(_sessions, [&](const auto& entry) { return entry.second.user_id == userId; });
    const std::string id = randomId();
    return _sessions[id] = {.user_id = userId, .id = id, .token = randomId()};
}

void GameServer::save(Realm& next) {
    // The marks are cleared even without a state file.
    if (_state) _state->save(next);
    next.markSaved();
}

void GameServer::saveDownloads() {
    if (!_state) return;
    StateFile::Documents documents{{"contents/files", contents->document()}};
    // Each table is written whole, under the prefix by which the constructor reads it back.
    for (const auto& [table, rows] : master.tables()) documents["master/" + table] = master.document(table);
    _state->write(documents);
}

} // namespace sample
