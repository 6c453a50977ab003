/*
 * Runs the game against a sample server in the same process and offers the steps of a player. The
 * constructor makes the stage and starts the world, start() leads to the title, become() puts an
 * account on the device, and goHome() goes on from there. Taps and holds first wait for their text
 * and then for rest, all by stepping frames through `hand`. A restart replaces the stage but keeps
 * the world, so the server remembers what the game has lost. TearDown() asks both the server and
 * the game's log for errors.
 */
#include "tests/support/Journey.h"

#include "client/base/Run.h"
#include "client/base/Settings.h"
#include "client/core/Vantor.h"
#include "client/database/model/device.h"
#include "client/database/model/player.h"
#include "client/server/data/UserStatusData.h"
#include "client/ui/shell/PageController.h"
#include "stage/data/files.h"
#include "tests/support/differences.h"
#include "tests/support/failure.h"

#include <gmock/gmock.h>

#include <filesystem>

namespace {

constexpr const char* TITLE = "画面をタッチしてください";

// 20:10 in Japan on 26 December 2026. On the machine's clock a journey would pass at some hours only.
constexpr std::int64_t SATURDAY_EVENING = 1798283400;

// A width of 0 turns the display off, a positive one sets the width, and a negative one leaves
// both at their defaults. The cache lies inside the storage folder, which is why storedIn() has to
// leave it out.
stage::Settings settingsFor(int width, const std::string& folder) {
    stage::Settings settings;
    if (width == 0) settings.display = stage::Settings::Display::None;
    if (width > 0) settings.width = width;
    settings.byHand = true;
    settings.randomSeed = 1;
    settings.storageFolder = folder;
    settings.cacheFolder = folder + "/cache";
    settings.packagedFolder = BUILD_FOLDER "/app";
    return settings;
}

// All but the downloads, which are written whole or not at all.
std::vector<std::filesystem::path> storedIn(const std::string& folder) {
    // Only the top level is listed; folders are removed and copied whole by copyStore(). The list
    // is complete before copyStore() removes anything, so no iteration runs over a folder that is
    // changing.
    std::vector<std::filesystem::path> found;
    for (const auto& entry : std::filesystem::directory_iterator(folder))
        if (entry.path().filename() != "cache") found.push_back(entry.path());
    return found;
}

// The target is emptied first, so that files which came into being since the copy was taken
// disappear too. The cache on either side stays untouched.
void copyStore(const std::string& from, const std::string& to) {
    for (const auto& path : storedIn(to)) std::filesystem::remove_all(path);
    for (const auto& path : storedIn(from))
        std::filesystem::copy(path, to / path.filename(), std::filesystem::copy_options::recursive);
}

} // namespace

// `stage` refers to the object inside _stage. A later emplace() builds the new stage in the same
// storage, so this reference and the one in `hand` stay good after a restart.
Journey::Journey(int width, bool clockStands)
    : world({.startTime = SATURDAY_EVENING, .clockStands = clockStands}),
      stage(_stage.emplace(settingsFor(width, folder.path))) {
    world.start();
    world.introduce(Settings::instance());
}

Journey::~Journey() {
    // _stage is declared before the folder and would outlive it, so it is taken down here, while
    // the folder and the world still exist.
    endGame();
}

void Journey::endGame() {
    // The game ends while its stage is still there; the other way round it would end on a
    // destroyed one.
    Run::end();
    _stage.reset();
}

void Journey::TearDown() {
    EXPECT_THAT(world.with([](auto& game) { return game.complaints; }), testing::IsEmpty());
    EXPECT_EQ(forgetErrors(), "") << "the game has noted errors";
    if (HasFailure()) tellOfFailure(hand);
}

// The log is emptied as soon as the server has it, so both are asked.
std::string Journey::forgetErrors() {
    std::string noted;
    // Reports are taken out of the server, not copied, so a second call gives only what has come
    // since.
    for (const std::string& report : world.with([](auto& game) { return std::exchange(game.clientErrors, {}); }))
        noted += report;
    if (stage::files::exists(errors)) {
        const stage::Bytes text = stage::files::read(errors);
        noted.append(text.begin(), text.end());
        stage::files::remove(errors);
    }
    return noted;
}

void Journey::start(Caller caller) {
    Vantor::start();
    waitFor(TITLE, caller);
}

void Journey::become(const std::string& account) {
    // Called between the title and the first tap on it, as goHome(account) does. The rows of the
    // device are replaced, not added to, so an account from before is gone.
    const sample::SampleWorld::Login login = world.login(account);
    TUserBasicModel::replace(TUserBasicModelData{.unique_id = login.unique_id, .sha1_id = login.sha1_id});
    TUserTutorialModel::replace(TUserTutorialModelData{.user_tutorial_id = 1,
                                                       .current_scene_no = 97,
                                                       .completed = 1,
                                                       .clearDialogIsOpend = 1,
                                                       .unionTutorialFirstCompleted = 1});
}

void Journey::goHome(Caller caller) {
    tap(TITLE, caller);
    // The page must be current and no change of page under way.
    const auto tellsOfBonus = [] {
        return PageController::isCurrent("LoginBonusPage") && !PageController::isExecuting();
    };
    hand.until([&] { return tellsOfBonus() || hand.shows("ホーム"); }, "a bonus or the home page", hand.PATIENCE,
               caller);
    // That of the day, and that for a unit which others took along.
    for (int bonus = 0; bonus < 2 && tellsOfBonus(); ++bonus) tap("OK", caller);
    waitFor("ホーム", caller);
}

void Journey::goHome(const std::string& account, Caller caller) {
    start(caller);
    become(account);
    goHome(caller);
}

void Journey::waitFor(std::string_view text, Caller caller) {
    hand.until([&] { return hand.shows(text); }, text, hand.PATIENCE, caller);
}

void Journey::rest() {
    // Something just set off may not have begun yet, and the game would look idle at once; hence
    // the frames before. Those after cover what begins on arrival. A rest takes at least 75
    // frames.
    hand.frames(45);
    hand.untilIdle();
    hand.frames(30);
}

void Journey::tap(std::string_view text, Caller caller) {
    waitFor(text, caller);
    rest();
    hand.tap(text, caller);
}

void Journey::hold(std::string_view text, Caller caller) {
    waitFor(text, caller);
    rest();
    hand.hold(text, 1, caller);
}

void Journey::goBack(Caller caller) {
    hand.key(stage::BACK_KEY, caller);
}

void Journey::loseNextAnswer(const std::string& endpoint) {
    world.next(endpoint, {.line = sample::Trouble::Line::Lost});
}

// A game in this process has to be taken down in order. Whatever it stores meanwhile is undone.
void Journey::killAndStartAgain() {
    // A copy, since endGame() destroys the stage that holds the settings.
    const stage::Settings settings = stage.settings();
    const TemporaryFolder asItWas;
    // The store is saved before endGame(), which may still write, and put back after it. Downloads
    // are in neither copy and stay as the ended game left them.
    copyStore(folder.path, asItWas.path);
    endGame();
    copyStore(asItWas.path, folder.path);
    _stage.emplace(settings);
    world.introduce(Settings::instance());
    start();
}

sample::Player Journey::playerOnServer() {
    const int id = UserStatusData::instance().userId();
    // The player is copied inside with(), so callers compare a snapshot that the server no longer
    // changes. An id the server does not know, as before a login, throws.
    return world.with([id](auto& game) {
        const sample::Player* const player = game.realm.players.find(id);
        if (!player) throw std::runtime_error("the server knows no player " + std::to_string(id));
        return *player;
    });
}

void Journey::expectSameAsServer(const std::vector<std::string>& except) {
    const std::int64_t now = world.with([](auto& game) { return game.now(); });
    // Each difference is a failure of its own and does not stop the test, so one run shows them
    // all.
    for (const std::string& difference : differences(playerOnServer(), now, except)) ADD_FAILURE() << difference;
}

void Journey::picture(const std::string& name, const std::vector<Meant>& meant) {
    rest();
    // One wait may not do, as new loads can begin once others have arrived. Five rounds take at
    // least ten frames.
    for (int helping = 0; helping < 5; ++helping) { // in which thumbnails come
        hand.untilIdle();
        hand.frames(2);
    }
    save(name, hand.flaws(meant));
}

void Journey::pictureNow(const std::string& name, const std::vector<Meant>& meant) {
    // Only texts are checked here, not positions, and nothing rests first.
    save(name, hand.cutTexts(meant));
}

void Journey::save(const std::string& name, const std::vector<std::string>& flaws) {
    // "unit-list" at a width of 960 becomes "unit-list-960.png". Flaws fail the test even when
    // there is no window and so no picture.
    const std::string file = name + "-" + std::to_string(stage.width()) + ".png";
    if (stage.window()) hand.savePicture(SOURCE_FOLDER "/build/pictures/" + file);
    for (const std::string& flaw : flaws) ADD_FAILURE() << file << ": " << flaw;
}
