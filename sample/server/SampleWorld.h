// The game server and the contents server, on one port of this machine. The play command starts it for the game; a test
// has one of its own:
//
//     SampleWorld world;
//     world.start();
//     world.introduce(Settings::instance());
//     world.next("receive_present", {.line = Trouble::Line::Lost});
//
// While it runs, "curl -d 'what=start&status=503' <address>test/next" and its like do the same from outside; GET
// <address>test lists them.
#pragma once

#include "sample/server/GameServer.h"

#include <map>
#include <mutex>
#include <optional>
#include <thread>

namespace httplib {
class Server;
}
struct Settings;

namespace sample {

class SampleWorld final {
public:
    struct Options {
        // Folders. What the client brings along is in no pack. Without any it serves the drawn content, file by file.
        std::string contents, packaged;
        std::string state;          // a file that keeps the players; without one they are forgotten
        int port = 0;               // 0: any that is free
        std::int64_t startTime = 0; // of a world without a state file; 0: the machine's time
        bool clockStands = false;   // it moves only when it is set
    };
    // Credentials are those of the client's settings.
    explicit SampleWorld(const Options& options);
    SampleWorld() : SampleWorld(Options()) {}
    ~SampleWorld();

    void start();
    void stop();                              // nobody answers any more; `start` opens the same port again
    [[nodiscard]] std::string url() const;    // "http://127.0.0.1:8640/"
    void introduce(Settings& settings) const; // tells the client where to find it

    // What goes wrong with the next request of an endpoint, or with the next download: "packs/001.zip". Any, when
    // empty.
    void next(const std::string& what, const Trouble& trouble);
    // All of its requests or downloads, until it is told otherwise. What is set for the next one alone comes first.
    void fail(const std::string& what, const std::optional<Trouble>& trouble);
    // Hears every request before it is answered, on the server's thread, and says what goes wrong with it.
    using Interceptor = std::function<Trouble(const std::string& endpoint, const Fields& fields)>;
    void intercept(Interceptor interceptor);
    void setLineDead(bool on); // as `stop`, but nobody else can take the port meanwhile
    void setMaintenance(bool on);
    void suspend(const std::string& account, bool on);
    void setClock(std::int64_t time); // it runs on from there
    void moveClock(std::int64_t seconds);
    void renewContents(std::size_t packs = 1);
    void addPack(const std::string& path, const stage::Bytes& bytes); // as it stands, however odd
    void putMasterRow(const std::string& table, const stage::Value& row);
    // One member of the configuration. The server goes by it at once, a client from its next login on.
    void configure(const std::string& name, const stage::Value& value);

    // Every world draws the same until it is seeded otherwise. Chance.h tells what an outcome is.
    void seed(std::uint64_t number);
    void fixNext(const std::string& purpose, const std::vector<int>& outcomes); // one a draw; then chance again
    void fix(const std::string& purpose, std::optional<int> outcome);           // every draw; none: chance again

    // The way in for one of the accounts of sample/data/accounts.tsv: "kayoi" of "kayoi@kane.example".
    struct Login {
        std::string unique_id, sha1_id;
    };
    [[nodiscard]] Login login(const std::string& account);

    // The same account as the server has it now, and a change of it behind the client's back.
    [[nodiscard]] Player player(const std::string& account);
    void changePlayer(const std::string& account, const std::function<void(Player&, GameServer&)>& change);

    // Looks at everything, or changes it, while nobody is served.
    template <class Function> auto with(Function function) {
        const std::lock_guard lock(_mutex);
        return function(_game);
    }

private:
    [[nodiscard]] Trouble troubleWith(const std::string& what, std::optional<std::string_view> form = std::nullopt);
    void command(const std::string& name, const Fields& fields);

    int _port;
    GameServer _game;
    std::vector<std::pair<std::string, Trouble>> _troubles;
    std::map<std::string, Trouble> _outages;
    Interceptor _interceptor;
    bool _isLineDead = false;
    std::mutex _mutex;
    std::unique_ptr<httplib::Server> _server;
    std::thread _thread;
};

} // namespace sample
