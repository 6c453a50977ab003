// One request to its answer: who may ask, in which session, with which token, and which data the client must fetch
// first. It knows nothing of sockets.
#pragma once

#include "sample/server/Contents.h"
#include "sample/server/Endpoint.h"

#include <memory>

namespace sample {

class StateFile;

struct Session {
    int user_id = 0;
    std::string id, token;
    // The latest request that changed something. When its answer was lost it comes again, and gets the same one.
    std::string lastRequest;
    stage::Value lastAnswer;
};

// What is to go wrong with a request or a download.
struct Trouble {
    // The answer is this instead of any work. For a file it is the status of HTTP.
    int status = 0, error_no = 0;
    std::string message;
    // After the work was done:
    enum class Line {
        Whole,
        Lost,    // no answer comes
        Cut,     // it ends after a quarter
        Garbled, // nobody can read it; a file has one wrong byte
        Foreign, // written with another key
        Endless, // does not say how long it is
        Dead,    // no work was done: not even the request arrives
    } line = Line::Whole;
    int delay = 0, late = 0; // milliseconds: before the work, and from then to the answer
    // Gives what is sent in place of the whole answer. It is called on the server's thread.
    std::function<stage::Value(const stage::Value& answer)> rewrite = nullptr;
};

class GameServer final {
public:
    struct Options {
        std::string contents, packaged;          // folders; what the client brings along is in no pack
        std::string state;                       // a file; without one all is forgotten in the end
        std::string user, password, vector, key; // shared with the client, as its settings tell
        std::int64_t startTime = 0;              // of a world without a state file; 0: the machine's time
        bool clockStands = false;                // it moves only when it is set
    };
    explicit GameServer(const Options& options);
    ~GameServer();

    // Those of features.cpp are there from the start. Throws when a name of an endpoint or of the configuration is
    // taken.
    void add(const Feature& feature);
    [[nodiscard]] const std::vector<Feature>& features() const { return _features; }

    struct Answer {
        int status = 200; // of HTTP
        std::string body;
    };
    [[nodiscard]] Answer answer(const std::string& endpoint, const std::string& authorization, std::string_view form,
                                const Trouble& trouble = {});

    [[nodiscard]] std::int64_t now() const;
    void setClock(std::int64_t time); // it runs on from there

    // Whatever comes from outside the requests. It has its second for itself, or those who have just fetched everything
    // would seem to know of it.
    template <class Change> void change(Change change) {
        setClock(now() + 1);
        change();
        setClock(now() + 1);
        save(realm);
        saveDownloads();
    }

    const Session& open(int userId); // a new session for a player, which ends the one before

    Realm realm;
    MasterData master;
    std::unique_ptr<Contents> contents;
    Chance chance;
    stage::Value config; // what clients are sent, and what the rules go by
    std::string address; // with "/" at its end
    bool maintenance = false;
    std::vector<std::string> complaints; // about requests that no client should send
    std::vector<std::string> clientErrors;

private:
    struct Asked {
        Session* session = nullptr;
        bool hasToken = false, isRepeated = false;
        std::string request; // when its answer is to be kept
    };
    [[nodiscard]] stage::Value ask(const std::string& name, std::string_view form, const Trouble& trouble,
                                   Asked& asked);
    [[nodiscard]] stage::Value work(const Endpoint& endpoint, const Fields& fields, const Session* session);
    [[nodiscard]] Answer closed(const stage::Value& answer, const Session* session, const Trouble& trouble) const;
    void refuseOutdated(const Fields& fields) const;
    [[nodiscard]] Session& sessionOf(const Fields& fields);
    void save(Realm& next);
    void saveDownloads(); // master data and contents, with their dates

    std::string _authorization, _vector, _key;
    std::vector<Feature> _features;
    std::map<std::string, Endpoint, std::less<>> _endpoints;
    std::map<std::string, Session, std::less<>> _sessions;
    std::int64_t _clockAhead = 0;
    bool _clockStands;
    std::unique_ptr<StateFile> _state;
};

} // namespace sample
