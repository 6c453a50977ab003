// In place of app/visit.cpp this makes the program vantor_roaming: the game as it is shipped, in a process of its own,
// with the random player for a visitor. "--visit SEED" plays until it is killed, and tells of it line by line:
//
//     seconds 1           so much time has passed
//     at MyPage           another page has opened; "fight" while a quest is being fought
//     arrived MyPage      the start has led home, or back into a quest or the tutorial
//     home 612            after so many seconds of play
//     megabytes 251.3     of memory, at that moment
#include "app/visit.h"
#include "client/database/model/device.h"
#include "stage/system/System.h"
#include "tests/support/Roamer.h"
#include "tests/support/errands.h"

#include <fmt/format.h>
#include <unistd.h>

#include <fstream>

namespace {

void tell(const std::string& line) {
    if (std::puts(line.c_str()) < 0 || std::fflush(stdout) != 0) throw std::runtime_error("nobody listens any more");
}

double residentMegabytes() {
    double all = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> all >> resident;
    return resident * getpagesize() / 1e6;
}

// A union attack does not count: it may be over by the next start.
bool isFighting(const stage::testing::Hand& hand) {
    if (Roamer::pageName() != "BattlePage" || !hand.canTap("pauseButton")) return false;
    const auto stored = TUserQuestResumeDataModel::load();
    return !stored || stored->limit_time.empty();
}

} // namespace

void visit(stage::Stage& stage, const std::string& seed) {
    constexpr int MOVES_A_ROUND = 20, FRAMES_A_PICTURE = 30;
    const stage::System::Record outside;
    stage::testing::Hand hand(stage);
    Roamer roamer(stage, static_cast<unsigned>(std::stoi(seed)));
    std::string page;
    roamer.secondsPassed = [](int count) { tell(fmt::format("seconds {}", count)); };
    roamer.framePassed = [&, frames = 0]() mutable {
        if (++frames % FRAMES_A_PICTURE == 0) (void)stage.picture(); // textures take memory once they are drawn
        const std::string_view now = isFighting(hand) ? "fight" : Roamer::pageName();
        if (!now.empty() && now != page) tell("at " + (page = now));
    };
    try {
        hand.until([&] { return hand.shows("画面をタッチしてください"); }, "the title");
        roamer.findTheWayBack();
        tell(fmt::format("arrived {}", Roamer::pageName()));
        while (true) {
            if (roamer.isHome()) runErrand(roamer);
            for (int move = 0; move < MOVES_A_ROUND; ++move) {
                if (roamer.oneIn(80)) roamer.hideFor(1 + roamer.upTo(900));
                roamer.roam();
            }
            roamer.findTheWayHome();
            tell(fmt::format("home {:.0f}", roamer.played()));
            (void)stage.picture(); // which frees the textures of the pages that have gone
            tell(fmt::format("megabytes {:.1f}", residentMegabytes()));
        }
    } catch (const std::exception& error) {
        throw std::runtime_error(
            fmt::format("{}, after these moves:\n{}{}", error.what(), roamer.lastMoves(), hand.tree()));
    }
}
