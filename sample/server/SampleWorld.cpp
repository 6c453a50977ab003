/*
 * Runs a small HTTP server on this machine around one GameServer and lets a test, or a command
 * from outside, spoil its answers. A handler of the game, the store or the contents first asks
 * `troubleWith` what shall go wrong, sleeps without the lock, lets the game answer inside `with`,
 * and hands the body to `deliver`. One mutex guards the game, the queued troubles, the outages and
 * the interceptor. It is not recursive, so a method that locks must not be called from inside a
 * function given to `with`. `introduce` needs the port that `start` binds.
 */
#include "sample/server/SampleWorld.h"

#include "client/base/Settings.h"
#include "client/utils/DateUtil.h"
#include "sample/server/Store.h"
#include "sample/server/people.h"

#include <fmt/format.h>
#include <httplib.h>

#include <algorithm>
#include <chrono>

namespace sample {

namespace {

constexpr const char* LOOPBACK = "127.0.0.1";
constexpr std::size_t LONGEST_FORM = 1 << 20;
constexpr const char* MAIL = "@kane.example";

std::string formOf(const httplib::ContentReader& read) {
    std::string form;
    read([&](const char* data, std::size_t length) {
        form.append(data, length);
        return true;
    });
    return form;
}

// Compares the shared records first and calls `change` only for the one that matches, so the
// others are neither copied nor marked as unsaved.
Player& playerWith(Realm& realm, const std::string& mail) {
    for (const auto& [id, player] : realm.players)
        if (player->mail == mail) return realm.players.change(id);
    throw Refusal{.message = "No account with " + mail};
}

GameServer::Options completed(const SampleWorld::Options& options) {
    const Settings& settings = Settings::instance();
    GameServer::Options result{options.contents,       options.packaged,      options.state,      settings.basicUser,
                               settings.basicPassword, settings.answerVector, settings.answerKey, options.startTime};
    result.clockStands = options.clockStands;
    if (result.contents.empty()) result.contents = result.packaged = SOURCE_FOLDER "/build/content";
    return result;
}

void deliver(httplib::Response& response, std::string body, const Trouble& trouble) {
    constexpr const char* TYPE = "application/octet-stream"; // nothing in between packs it again
    using Line = Trouble::Line;
    // The providers below run after the handler has returned, so they share ownership of the text
    // by copying this pointer.
    const auto text = std::make_shared<std::string>(std::move(body));
    if (trouble.line == Line::Lost || trouble.line == Line::Cut || trouble.line == Line::Dead) {
        // Half of a small pack would hold all its files, and the client might finish before it learns of the cut.
        const std::size_t end = trouble.line == Line::Cut ? text->size() / 4 : 0;
        // The length announced is one byte more than the text, so even an empty body ends too
        // early. With 1000 bytes and a cut, `end` is 250: the first call sends 250 bytes, the next
        // finds 250 < 250 false and gives up. A lost or dead line has `end` 0 and sends nothing of
        // the body.
        response.set_content_provider(text->size() + 1, TYPE,
                                      [=](std::size_t from, std::size_t, httplib::DataSink& sink) {
                                          return from < end && sink.write(text->data() + from, end - from);
                                      });
    } else if (trouble.line == Line::Endless) {
        response.set_chunked_content_provider(TYPE, [=](std::size_t, httplib::DataSink& sink) {
            sink.write(text->data(), text->size());
            sink.done();
            return true;
        });
    } else {
        response.set_content(*text, TYPE);
    }
}

// The empty name makes a command without `line` a whole answer. Dead has no word here, so a
// command cannot choose it.
constexpr std::pair<const char*, Trouble::Line> LINES[] = {
    {"", Trouble::Line::Whole},          {"lost", Trouble::Line::Lost},       {"cut", Trouble::Line::Cut},
    {"garbled", Trouble::Line::Garbled}, {"foreign", Trouble::Line::Foreign}, {"endless", Trouble::Line::Endless}};

constexpr const char* COMMANDS = R"(curl -d 'what=start&status=503' <this address>/next

next         what=endpoint, path or store/product|charge|order, status, error_no, message, line=lost|cut|garbled|foreign|endless, delay=milliseconds
clock        time=2025-01-03 12:00:00, or seconds=3600 to go on
maintenance  on=1 or 0
suspend      account=kayoi, on=1 or 0
contents     packs=1 to download again
chance       seed=7, or purpose=what is drawn and next=22,30 for its next outcomes; purpose=draw fixes units
)";

} // namespace

SampleWorld::SampleWorld(const Options& options) : _port(options.port), _game(completed(options)) {}

// The thread uses this object, and destroying a thread that is still joinable ends the program.
SampleWorld::~SampleWorld() {
    stop();
}

// Binds in the caller's thread, so that a taken port throws here and the number is known before
// anyone is served. The world must be stopped when this is called, or the old server would be
// destroyed under its own thread.
void SampleWorld::start() {
    _server = std::make_unique<httplib::Server>();
    // The library's own options would let a second server share the port.
    _server->set_socket_options([](socket_t socket) {
        const int yes = 1;
        setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    });
    _server->set_keep_alive_max_count(1); // or `stop` would wait for idle connections
    _server->set_payload_max_length(LONGEST_FORM);

    _server->Post(R"(/api/(\w+))", [this](const httplib::Request& request, httplib::Response& response,
                                          const httplib::ContentReader& read) {
        const std::string form = formOf(read);
        const std::string name = request.matches[1];
        // Only here is the form passed on, so the interceptor hears the game's endpoints but not
        // store questions or downloads.
        const Trouble trouble = troubleWith(name, form);
        // A dead line ends before the game sees the request, so nothing changes; a lost one goes
        // on and loses only the answer.
        if (trouble.line == Trouble::Line::Dead) return deliver(response, "", trouble);
        std::this_thread::sleep_for(std::chrono::milliseconds(trouble.delay));
        GameServer::Answer answer = with([&](GameServer& game) {
            return game.answer(name, request.get_header_value("Authorization"), form, trouble);
        });
        // `delay` is spent before the game acts, `late` after it, when the change is already made.
        // Both sleeps are outside `with`, so other requests go on.
        std::this_thread::sleep_for(std::chrono::milliseconds(trouble.late));
        response.status = answer.status;
        if (trouble.line == Trouble::Line::Garbled) answer.body = "<html><body>Bad Gateway</body></html>";
        deliver(response, std::move(answer.body), trouble);
    });
    _server->Post("/store/(product|charge|order)", [this](const httplib::Request& request, httplib::Response& response,
                                                          const httplib::ContentReader& read) {
        const std::string form = formOf(read);
        const std::string question = request.matches[1];
        const Trouble trouble = troubleWith("store/" + question);
        if (trouble.line == Trouble::Line::Dead) return deliver(response, "", trouble);
        std::this_thread::sleep_for(std::chrono::milliseconds(trouble.delay));
        // A status set from outside returns before `askStore`, so the order is not noted.
        response.status = trouble.status != 0 ? trouble.status : 200;
        if (response.status != 200) return;
        try {
            const stage::Value answer = with([&](GameServer& game) { return askStore(game, question, Fields(form)); });
            deliver(response, stage::writeJson(answer), trouble);
        } catch (const Refusal& refusal) {
            // The exception has left the first `with` and freed the mutex, so it can be locked
            // again.
            with([&](GameServer& game) { game.complaints.push_back("store: " + refusal.message); });
            response.status = 400;
        }
    });
    _server->Get(R"(/contents/[123]/(.+))", [this](const httplib::Request& request, httplib::Response& response) {
        const std::string path = request.matches[1];
        const Trouble trouble = troubleWith(path);
        std::this_thread::sleep_for(std::chrono::milliseconds(trouble.delay));
        const auto file = with([&](GameServer& game) { return game.contents->read(path); });
        response.status = trouble.status != 0 ? trouble.status : file ? 200 : 404;
        if (response.status != 200) return;
        std::string body(file->begin(), file->end());
        // Flips one bit of the middle byte, so the length still fits and only the content is
        // wrong. Of 10 bytes, the one at index 5 changes.
        if (trouble.line == Trouble::Line::Garbled && !body.empty()) body[body.size() / 2] ^= 1;
        deliver(response, std::move(body), trouble);
    });
    _server->Get("/test/?", [](const httplib::Request&, httplib::Response& response) {
        response.set_content(COMMANDS, "text/plain; charset=utf-8");
    });
    _server->Post(R"(/test/(\w+))", [this](const httplib::Request& request, httplib::Response& response,
                                           const httplib::ContentReader& read) {
        try {
            command(request.matches[1], Fields(formOf(read)));
        } catch (const Refusal& refusal) {
            response.status = 400;
            response.set_content(refusal.message + "\n", "text/plain");
        }
    });

    // A port chosen by the system is stored in `_port`. If 0 became 40123, a `start` after `stop`
    // takes the other branch and binds 40123 again.
    const bool isBound =
        _port == 0 ? (_port = _server->bind_to_any_port(LOOPBACK)) > 0 : _server->bind_to_port(LOOPBACK, _port);
    if (!isBound) throw std::runtime_error(fmt::format("Port {} of this machine is taken", _port));
    with([this](GameServer& game) { game.address = url(); });
    // Waiting below until the server runs matters: `stop` on one that does not run yet would have
    // no effect, and the `join` after it would not end.
    _thread = std::thread([this] { _server->listen_after_bind(); });
    while (!_server->is_running()) std::this_thread::sleep_for(std::chrono::microseconds(100));
}

// Can be called twice, as the pointer is empty afterwards. The server is destroyed only when its
// thread has ended. Do not call it while holding the mutex: a handler waiting for that would keep
// `join` waiting too.
void SampleWorld::stop() {
    if (!_server) return;
    _server->stop();
    if (_thread.joinable()) _thread.join(); // none when the port was taken
    _server.reset();
}

std::string SampleWorld::url() const {
    return fmt::format("http://{}:{}/", LOOPBACK, _port);
}

void SampleWorld::introduce(Settings& settings) const {
    settings.environment = "production";
    settings.apiProduction = url() + "api/";
    settings.contentsProduction = url() + "contents/";
    settings.purchaseStore = url() + "store/";
}

void SampleWorld::next(const std::string& what, const Trouble& trouble) {
    with([&](GameServer&) { _troubles.emplace_back(what, trouble); });
}

void SampleWorld::fail(const std::string& what, const std::optional<Trouble>& trouble) {
    with([&](GameServer&) {
        // `emplace` keeps an entry that is there, so the old one has to go first. Names are
        // matched exactly here; an empty one is a wildcard only in `next`.
        _outages.erase(what);
        if (trouble) _outages.emplace(what, *trouble);
    });
}

void SampleWorld::intercept(Interceptor interceptor) {
    with([&](GameServer&) { _interceptor = std::move(interceptor); });
}

// A dead line comes first and uses up nothing, then the oldest fitting entry of the queue, then an
// outage, then what the interceptor said. With "" and "start" queued in that order, the first
// request for start takes "" and the second takes "start".
Trouble SampleWorld::troubleWith(const std::string& what, std::optional<std::string_view> form) {
    const std::lock_guard lock(_mutex);
    if (_isLineDead) return {.line = Trouble::Line::Dead};
    // Called even if a queued trouble or an outage overrules it, and with the mutex locked, so an
    // interceptor must not call methods that lock.
    const Trouble usual = form && _interceptor ? _interceptor(what, Fields(*form)) : Trouble();
    const auto found =
        std::ranges::find_if(_troubles, [&](const auto& it) { return it.first.empty() || it.first == what; });
    if (found == _troubles.end()) return _outages.contains(what) ? _outages.at(what) : usual;
    const Trouble trouble = found->second;
    _troubles.erase(found);
    return trouble;
}

void SampleWorld::setLineDead(bool on) {
    with([&](GameServer&) { _isLineDead = on; });
}

void SampleWorld::setMaintenance(bool on) {
    with([&](GameServer& game) { game.maintenance = on; });
}

void SampleWorld::setClock(std::int64_t time) {
    with([&](GameServer& game) { game.setClock(time); });
}

void SampleWorld::moveClock(std::int64_t seconds) {
    with([&](GameServer& game) { game.setClock(game.now() + seconds); });
}

void SampleWorld::renewContents(std::size_t packs) {
    with([&](GameServer& game) { game.change([&] { game.contents->renew(packs, game.now()); }); });
}

void SampleWorld::addPack(const std::string& path, const stage::Bytes& bytes) {
    with([&](GameServer& game) { game.change([&] { game.contents->add(path, bytes, game.now()); }); });
}

void SampleWorld::putMasterRow(const std::string& table, const stage::Value& row) {
    with([&](GameServer& game) { game.change([&] { game.master.put(table, row, game.now()); }); });
}

void SampleWorld::configure(const std::string& name, const stage::Value& value) {
    with([&](GameServer& game) { game.config.set(name, value); });
}

void SampleWorld::seed(std::uint64_t number) {
    with([&](GameServer& game) { game.chance.seed(number); });
}

void SampleWorld::fixNext(const std::string& purpose, const std::vector<int>& outcomes) {
    with([&](GameServer& game) { game.chance.fixNext(purpose, outcomes); });
}

void SampleWorld::fix(const std::string& purpose, std::optional<int> outcome) {
    with([&](GameServer& game) { game.chance.fix(purpose, outcome); });
}

void SampleWorld::suspend(const std::string& account, bool on) {
    changePlayer(account, [&](Player& it, GameServer&) { it.suspended = on; });
}

Player SampleWorld::player(const std::string& account) {
    return with([&](GameServer& game) { return playerWith(game.realm, account + MAIL); });
}

// The references given to `change` hold only during the call; a record may be replaced once the
// shelf has been copied.
void SampleWorld::changePlayer(const std::string& account, const std::function<void(Player&, GameServer&)>& change) {
    with([&](GameServer& game) { game.change([&] { change(playerWith(game.realm, account + MAIL), game); }); });
}

SampleWorld::Login SampleWorld::login(const std::string& account) {
    Login way;
    changePlayer(account, [&](Player& it, GameServer&) { way = {it.unique_id, renewLogin(it)}; });
    return way;
}

void SampleWorld::command(const std::string& name, const Fields& fields) {
    const auto text = [&](const char* field) { return fields.has(field) ? fields[field] : ""; };
    const auto number = [&](const char* field) {
        return fields.has(field) ? static_cast<int>(fields.number(field)) : 0;
    };
    if (name == "next") {
        const auto line = std::ranges::find(LINES, text("line"), [](const auto& it) { return std::string(it.first); });
        if (line == std::end(LINES)) throw Refusal{.message = "No such line"};
        next(text("what"), {number("status"), number("error_no"), text("message"), line->second, number("delay")});
    } else if (name == "clock") {
        // The time is set first, then moved: 12:00:00 with seconds=3600 gives 13:00:00. Without
        // `seconds` it moves by 0.
        if (fields.has("time")) setClock(DateUtil::getUnixTimeFromDateString(fields["time"]));
        moveClock(number("seconds"));
    } else if (name == "maintenance") {
        setMaintenance(number("on") != 0);
    } else if (name == "suspend") {
        suspend(fields["account"], number("on") != 0);
    } else if (name == "chance") {
        // Not through `number`, which would narrow the seed to an int.
        if (fields.has("seed")) seed(static_cast<std::uint64_t>(fields.number("seed")));
        if (fields.has("purpose")) fixNext(fields["purpose"], fields.numbers("next"));
    } else if (name == "contents") {
        renewContents(fields.has("packs") ? static_cast<std::size_t>(number("packs")) : 1);
    } else {
        throw Refusal{.message = "No such command"};
    }
}

} // namespace sample
