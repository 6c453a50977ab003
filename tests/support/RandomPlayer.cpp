/*
 * Plays the game at random for a set time while the line, the server, files, prices and the clock
 * make trouble, and checks that client and server still agree. play() connects a Roamer to the
 * world and repeats playRound() until the time is up, then syncs and checks once more. A sudden
 * end is a countdown in _framesLeft: the frame hook throws Killed, and survive() starts the game
 * again and repeats what was interrupted. Checks throw as well, and play() turns that into a
 * failure with the seed and the last moves.
 */
#include "tests/support/RandomPlayer.h"

#include "client/database/data/quests.h"
#include "client/database/data/shop.h"
#include "client/error/GameErrorCode.h"
#include "client/payment/PayLogManager.h"
#include "client/server/core/codes.h"
#include "client/server/data/UserStatusData.h"
#include "sample/server/Endpoint.h"
#include "sample/server/Store.h"
#include "sample/world/values.h"
#include "tests/support/Roamer.h"
#include "tests/support/differences.h"
#include "tests/support/errands.h"
#include "tests/support/outages.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <random>
#include <regex>

namespace {

// Filled by the interceptor in troubleRequests() and read by neverReached().
std::set<std::string> asked; // endpoints, by everybody in this process

// Not derived from std::exception, so the handler in play() does not take it for a failure. It is
// meant for survive().
struct Killed {};

struct Views {
    std::set<std::string> pages;
    std::map<std::string, std::string> bases; // of every class

    [[nodiscard]] bool isA(const std::string& name, const std::string& base) const {
        // Climbs from class to base until the name fits or no base is known. With A from B and B
        // from DialogBase, A is a DialogBase after two steps.
        return name == base || (bases.contains(name) && isA(bases.at(name), base));
    }
};

// Nothing in the running game lists its dialogs, so the source is read.
Views viewsOfTheClient() {
    // Works line by line: a class is found only when its name and first base stand on one line
    // that begins with class or struct. Group 2 is the optional "final", so the base is group 3.
    const std::regex page(R"re(NAME = "(\w*(Page|Union)\w*)")re"),
        derived(R"(^(?:class|struct) (\w+)( final)? : (?:public )?(\w+))");
    Views views;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(SOURCE_FOLDER "/client")) {
        if (!entry.is_regular_file()) continue;
        std::ifstream file(entry.path());
        std::smatch found;
        for (std::string line; std::getline(file, line);) {
            // The plain search spares the slower expression on lines that cannot match.
            if (line.find(" : ") != line.npos && std::regex_search(line, found, derived))
                views.bases[found[1]] = found[3];
            if (line.find(" NAME = ") != line.npos && std::regex_search(line, found, page))
                views.pages.insert(found[1]);
        }
    }
    return views;
}

// By anybody in this process.
std::vector<std::string> neverReached() {
    const Views views = viewsOfTheClient();
    std::set<std::string> all = views.pages;
    all.erase("SplashPage"); // has gone before anybody looks
    for (const auto& [name, base] : views.bases)
        if (views.isA(base, "DialogBase") || views.isA(base, "LayerViewBase")) all.insert(name);
    std::vector<std::string> missed;
    // A class counts as reached when something derived from it was seen, so a common base need not
    // appear itself.
    for (const std::string& name : all)
        if (std::ranges::none_of(Roamer::seen, [&](const std::string& it) { return views.isA(it, name); }))
            missed.push_back(name);
    for (const sample::Feature& feature : sample::allFeatures())
        for (const sample::Endpoint& endpoint : feature.endpoints)
            if (!asked.contains(endpoint.name)) missed.push_back(endpoint.name);
    return missed;
}

} // namespace

// Nothing is drawn, and the world's clock stands. It moves when the roamer reports seconds, so
// time on the server follows the play and not the machine.
RandomPlayer::RandomPlayer() : Journey(0, true) {}

RandomPlayer::~RandomPlayer() {
    // The interceptor holds `this`, and the world outlives this part of the object, so it has to
    // go first. The game itself ends later, in ~Journey().
    world.intercept(nullptr);
    stage::Lockstep::dropWaiting(); // while the game that asked for it is still there
}

// --- What goes wrong -------------------------------------------------------------------------------------------------

// Everything that was received waits again.
void RandomPlayer::letTimePass(int seconds) {
    // The time passes first; then the marks are cleared on the server alone, so the client learns
    // of it only from a later answer.
    _roamer->hideFor(seconds);
    const int id = UserStatusData::instance().userId();
    world.with([id](sample::GameServer& game) {
        game.change([&] {
            if (!game.realm.players.has(id)) return; // nobody has logged in yet
            for (auto& present : game.realm.players.change(id).presents) present.received = 0;
            for (auto& mission : game.realm.players.change(id).missions) mission.received = 0;
        });
    });
}

void RandomPlayer::renewData() {
    if (_roamer->oneIn(4)) {
        _roamer->note("new contents");
        return world.renewContents();
    }
    _roamer->note("new master data");
    // upTo() includes its bound, so the ids run from 9000 to 9009 and may come up again.
    world.putMasterRow("mst_tips",
                       {{"mst_tips_id", 9000 + _roamer->upTo(9)}, {"title", "新着"}, {"body", "新しい話。"}});
}

void RandomPlayer::changePrices() {
    _roamer->note("new prices");
    // The scale is set to 1 or 3, never added to, so repeated changes do not drift. The same step
    // goes to the free function of this name.
    const int step = _roamer->oneIn(2) ? 1 : -1;
    world.configure("unit_strengthen_cost_scale", 2 + step);
    ::changePrices(world, step);
}

void RandomPlayer::kill() {
    _roamer->note("killed");
    // Cleared first, or what is left of the countdown could throw Killed in the middle of the
    // restart, where nothing here catches it.
    _framesLeft = 0;
    killAndStartAgain();
}

// Goes on with it after each new start.
void RandomPlayer::survive(const std::function<void()>& playing) {
    // `playing` may run many times, each time from the title after a kill, so it must not count on
    // where it was before. Other exceptions pass through and end the play.
    while (true) {
        try {
            return playing();
        } catch (const Killed&) {
            kill();
        }
    }
}

// Most is at stake right after the server has changed something.
void RandomPlayer::troubleRequests(unsigned seed) {
    // The generator is the interceptor's own, and `mutable` lets its state go on from request to
    // request. Its draws do not shift the roamer's choices.
    world.intercept(
        [this, random = std::mt19937(seed)](const std::string& endpoint, const sample::Fields& fields) mutable {
            asked.insert(endpoint);
            // The exchange takes the flag down, so just one request is refused.
            if (_isOutdated.exchange(false)) return sample::Trouble{.status = StatusCode::BAD_VERSION};
            // A count of 0 means never: with _calm at 0 no request is troubled.
            const auto oneIn = [&](int count) { return count > 0 && random() % static_cast<unsigned>(count) == 0; };
            // With _calm at 8, requests with a token get 4 and others 16. Answers are then lost
            // once in 4 or 16 requests, and the game is killed after one in 12 or 48.
            const int calm = fields.has("token") ? _calm / 2 : _calm * 2;
            // The end comes 1 to 30 frames after the request, so it may fall before, during or
            // after the handling of the answer. A countdown already running is replaced.
            if (oneIn(3 * calm)) _framesLeft = 1 + static_cast<int>(random() % 30);
            return sample::Trouble{.line = oneIn(calm) ? sample::Trouble::Line::Lost : sample::Trouble::Line::Whole};
        });
}

// Any that was downloaded: the game can go on without each, and what it cannot do without is packaged with it. A folder
// is chosen first: there are hundreds of voices, and few pictures of pages.
std::string RandomPlayer::anyFile() {
    const std::filesystem::path contents = folder.path + "/cache/contents";
    std::map<std::string, std::vector<std::string>> folders;
    std::error_code none; // at first nothing has been downloaded
    for (const auto& entry : std::filesystem::recursive_directory_iterator(contents, none)) {
        // A picture in contents/ui/common gives "ui/common"; what lies directly in contents gives
        // ".".
        const std::string within = entry.path().parent_path().lexically_relative(contents).string();
        if (entry.is_regular_file() && within != ".") // the error log lies there
            folders[within].push_back(within + "/" + entry.path().filename().string());
    }
    if (folders.empty()) return "";
    std::vector<std::string>& files =
        std::next(folders.begin(), _roamer->upTo(static_cast<int>(folders.size()) - 1))->second;
    // A directory is listed in no particular order. Sorting makes the same seed pick the same
    // file; the map already keeps the folders sorted.
    std::ranges::sort(files);
    return _roamer->anyOf(files);
}

// A file is lost on the device as well.
void RandomPlayer::beginOutage() {
    const std::string file = _roamer->oneIn(2) ? anyFile() : "";
    // There is one outage at a time, so the old one is lifted before _outage takes a new name.
    endOutage();
    _outage = file.empty() ? _roamer->anyOf(DISPENSABLE_ENDPOINTS) : file;
    _outageEnds = world.with([](auto& game) { return game.now(); }) + 3600;
    _roamer->note(_outage + " fails for an hour");
    if (!file.empty()) std::filesystem::remove(folder.path + "/cache/contents/" + file);
    // Stays true once set: the game may note the lost file long after the outage is over.
    _mayLoseFiles = _mayLoseFiles || !file.empty();
    world.fail(_outage, _roamer->anyOf(OUTAGES));
    if (_outage == "exec_payment") // a receipt has to wait
        survive([this] { _roamer->follow("icon_shop オーブ購入 OrbMenuListItem 購入開始 購入する"); });
}

void RandomPlayer::endOutage() {
    // The name is emptied in the same step, so a second call does nothing.
    if (!_outage.empty()) world.fail(std::exchange(_outage, ""), {});
}

void RandomPlayer::causeTrouble() {
    using Line = sample::Trouble::Line;
    // Only one outage runs at a time, so while it lasts this falls through to the other troubles.
    if (_outage.empty() && _roamer->oneIn(6)) return beginOutage();
    // Nine equal chances, 0 to 8: hiding has two of them, and 8 goes to the default, a kill within
    // 61 frames.
    switch (_roamer->upTo(8)) {
    case 0:
        _roamer->note("the next answer or file is lost");
        world.next("", {.line = _roamer->oneIn(2) ? Line::Cut : Line::Lost});
        _mayLoseFiles = true;
        break;
    case 1:
        _roamer->note("the line is dead");
        world.setLineDead(true);
        _mayLoseFiles = true;
        // Lasts 1 to 6 moves, counted down in playRound(). A later trouble that sets the count
        // anew replaces it, and endTroubles() ends both.
        _troubledMoves = 1 + _roamer->upTo(5);
        break;
    case 2:
        if (_roamer->oneIn(4)) {
            _roamer->note("the server asks for a newer program, once");
            _isOutdated = true;
            break;
        }
        _roamer->note("maintenance");
        world.setMaintenance(true);
        _troubledMoves = 1 + _roamer->upTo(8);
        break;
    case 3:
    case 4:
        _roamer->hideFor(1 + _roamer->upTo(_roamer->oneIn(4) ? 900 : 20));
        break;
    case 5:
        renewData();
        break;
    case 6:
        // One time in three nearly a day passes, shorter by 0 to 6 hours; otherwise one hour.
        letTimePass(_roamer->oneIn(3) ? sample::DAY - _roamer->upTo(6) * 3600 : 3600);
        break;
    case 7:
        changePrices();
        break;
    default:
        _framesLeft = 1 + _roamer->upTo(60);
    }
}

void RandomPlayer::endTroubles() {
    // Ends everything but an outage, which goes by the world's clock, and a countdown to a kill.
    world.setLineDead(false);
    world.setMaintenance(false);
    _isOutdated = false;
    _troubledMoves = 0;
}

// --- What has to hold ------------------------------------------------------------------------------------------------

// Lost lines are told, with a way to try again, and refusals in the server's words.
void RandomPlayer::checkScreen() const {
    // An error message is accepted only together with the button to try again.
    if (hand.shows("エラーが発生しました") && !hand.shows("リトライ")) throw std::runtime_error("an error came up");
}

// The game notes a file that did not arrive. Nothing else is this player's doing.
void RandomPlayer::checkErrors() {
    const std::vector<std::string> complaints =
        world.with([](auto& game) { return std::exchange(game.complaints, {}); });
    if (!complaints.empty())
        throw std::runtime_error(fmt::format("the server complains: {}", fmt::join(complaints, "\n")));
    const std::string noted = forgetErrors();
    // An entry is a line with date and time and then its message, such as "2026/12/26 20:10:00"
    // followed by "GameError …". Group 1 is the first line of the message.
    const std::regex head(R"(\d{4}/\d\d/\d\d \d\d:\d\d:\d\d\n(.*))");
    const std::regex lostFile(fmt::format("GameError (0x{:x}|0x{:x}|0x{:x}|0x{:x}) .*|GameError 0x0 : battle: no .*",
                                          GameErrorCode::DL_CANT_DOWNLOAD, GameErrorCode::DL_NOT_FOUND,
                                          GameErrorCode::DL_SVR_INTERNAL_ERR, GameErrorCode::VAM_DL_FAIL));
    const std::sregex_iterator first(noted.begin(), noted.end(), head);
    const auto isCaused = [&](const std::smatch& it) { return _mayLoseFiles && std::regex_match(it.str(1), lostFile); };
    // Text without any such head fails too; otherwise each entry must be a lost file, and
    // something must have happened that can lose files.
    if (!noted.empty() && (first == std::sregex_iterator() || !std::all_of(first, {}, isCaused)))
        throw std::runtime_error("the game has noted errors:\n" + noted);
}

void RandomPlayer::checkBooks(bool isSynced) {
    // settleReceipts() needs to know whether more than one account has played.
    _players.insert(UserStatusData::instance().userId());
    const std::int64_t now = world.with([](auto& game) { return game.now(); });
    // Between syncs some tables may lag behind the server and are left out. Right after a sync
    // they have to agree as well.
    std::vector<std::string> except = isSynced ? std::vector<std::string>() : LAGGING_TABLES;
    if (hasReceipts()) except.emplace_back("orb"); // they may have been credited, and the answer lost
    const std::vector<std::string> found = differences(playerOnServer(), now, except);
    if (!found.empty()) throw std::runtime_error(fmt::format("the books do not balance:\n{}", fmt::join(found, "\n")));
}

bool RandomPlayer::hasReceipts() {
    return !PayLogManager::instance().getFileIDs(PayLogManager::getOSCode()).empty();
}

// Whatever was paid is credited, however long it had to wait. Where players have changed, it may wait for the other.
void RandomPlayer::settleReceipts() {
    const auto areCredited = [this] {
        return world.with([](sample::GameServer& game) {
            // An order with a receipt but nobody credited is paid and still open.
            return std::ranges::none_of(game.realm.shelf<sample::Order>(), [](const auto& it) {
                return !it.second->receipt.empty() && it.second->credited_to == 0;
            });
        });
    };
    // With one player, the device must hold no receipts and the server no open orders. With
    // several, only the device is asked. The wait steps frames, so the game settles them itself.
    hand.until([&] { return !hasReceipts() && (_players.size() > 1 || areCredited()); }, "the orbs that were paid for");
}

// --- The play --------------------------------------------------------------------------------------------------------

void RandomPlayer::playRound(const Outing& outing) {
    if (outing.visit) {
        _roamer->note("sets out");
        outing.visit();
        _roamer->pass(30);
    }
    // One move in 8 or in 40 brings trouble. The round before left 0 here, so a visit above goes
    // undisturbed.
    _calm = _roamer->oneIn(2) ? 8 : 40; // it takes some calm to get far
    // Looked at only between rounds, so an outage can last longer than its hour.
    if (world.with([](auto& game) { return game.now(); }) >= _outageEnds) endOutage();
    if (!outing.ways.empty()) survive([&] { _roamer->follow(_roamer->anyOf(outing.ways)); });
    if (!outing.visit && _roamer->isHome()) survive([this] { runErrand(*_roamer); });
    for (int move = 0; move < outing.moves; ++move) {
        if (_roamer->oneIn(_calm)) causeTrouble();
        survive([this] { _roamer->roam(); });
        // The move right after the trouble began already counts: a count of 1 ends with it.
        if (_troubledMoves > 0 && --_troubledMoves == 0) endTroubles();
        if (_roamer->isHome()) checkBooks(false);
    }
    // Line and server are restored before the way home, which could not be finished without them.
    // Requests can still lead to a kill, hence survive().
    endTroubles();
    survive([this] { _roamer->findTheWayHome(); });
    // From here on no request is troubled and no countdown runs, so the checks, which stand
    // outside survive(), are not interrupted.
    _calm = _framesLeft = 0;
    checkErrors();
    checkBooks(false);
    if (_roamer->oneIn(8)) syncAndCheck();
}

void RandomPlayer::syncAndCheck() {
    // The new start makes the client fetch its data afresh, which is why the books are then
    // checked without the lagging tables.
    kill();
    _roamer->findTheWayHome();
    // During an outage a payment may be unable to go through, and the wait would be in vain.
    // checkBooks() then leaves the orbs out while receipts remain.
    if (_outage.empty()) settleReceipts();
    checkErrors();
    checkBooks(true);
}

void RandomPlayer::play(const Outing& outing) {
    // One seed feeds the world, the roamer and the troubled requests, so a failure can be played
    // again by setting PLAY_SEED to the number in its message.
    const int seed = fromEnvironment("PLAY_SEED", 1);
    const double seconds = 60 * fromEnvironment("PLAY_MINUTES", outing.minutes);
    world.seed(static_cast<unsigned>(seed));
    _roamer = std::make_unique<Roamer>(stage, static_cast<unsigned>(seed));
    _roamer->words = outing.words;
    _roamer->secondsPassed = [this](int count) { world.moveClock(count); };
    _roamer->looked = [this] { checkScreen(); };
    _roamer->framePassed = [this] {
        // A count of 1 throws at the next frame; 0 means that no end is planned.
        if (_framesLeft > 0 && --_framesLeft == 0) throw Killed();
    };
    troubleRequests(static_cast<unsigned>(seed));
    try {
        start();
        if (!outing.account.empty()) become(outing.account);
        if (outing.visit) _roamer->findTheWayHome();
        while (_roamer->played() < seconds) playRound(outing);
        // Lifted first, as syncAndCheck() settles receipts only when there is no outage.
        endOutage();
        syncAndCheck();
        fmt::print("played {:.0f} seconds, digest {:016x}\n", _roamer->played(), _roamer->digest());
        // The default here is 0, so the list is printed only when PLAY_MINUTES was set by hand,
        // and not for the outing's own length.
        if (fromEnvironment("PLAY_MINUTES", 0) > 0) fmt::print("never reached: {}\n", fmt::join(neverReached(), " "));
    } catch (const std::exception& error) {
        // Tells the seed, the last moves and the controls on the screen, which together show where
        // the play stopped.
        FAIL() << error.what() << "\nPLAY_SEED=" << seed << ", after these moves:\n"
               << _roamer->lastMoves() << hand.tree();
    }
}
