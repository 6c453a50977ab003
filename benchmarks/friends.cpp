// The longest friend list that a rank allows, and a volume slider under a finger.
#include "client/database/model/friends.h"

#include "benchmarks/PlayedGame.h"
#include "client/database/LocalDB.h"
#include "client/ui/shell/PageController.h"

#include <cmath>

namespace {

constexpr int MOST_FRIENDS = 129;

// Takes a row that the account already has as the pattern and changes only number, name and
// leader. The account must therefore have at least one friend.
void fillFriendList() {
    TUserFriendListModelData row = *TUserFriendListModel::findone();
    LocalDB::transaction([&] {
        for (int id = 1; id <= MOST_FRIENDS; ++id) {
            row.user_friend_list_id = id;
            row.name = "ともだち" + std::to_string(id);
            // Runs through twelve units, 21 to 32: row 1 has 22, row 11 has 32, row 12 has 21
            // again.
            row.leader_unit_mst_id = 21 + id % 12;
            TUserFriendListModel::insert(row);
        }
    });
}

// The page is built in one frame, so that is the longest one.
void openingTheList(benchmark::State& state) {
    PlayedGame game("otori");
    fillFriendList();
    PageController::addPage("FriendListPage");
    // Nothing waits between addPage and here, so that the building falls into the measured frames.
    // The limit of 9 is 9 times 33, or 297 milliseconds.
    game.measureFrames(state, {.limit = 9, .count = 45, .quantile = 1});
}
BENCHMARK(openingTheList)->Name("Friend list, building 129 rows")->Apply(PlayedGame::once);

void scrollingTheList(benchmark::State& state) {
    PlayedGame game("otori");
    fillFriendList();
    PageController::addPage("FriendListPage");
    for (int i = 0; i < 3; ++i) game.rest();
    double y = 500;
    game.hand.press({600, y});
    // The finger stays down and goes 40 points further up in each of the 90 frames, 3600 in all,
    // so the list has to move all the time.
    game.measureFrames(state, {.limit = 0.5, .before = [&] { game.hand.move({600, y -= 40}); }});
}
BENCHMARK(scrollingTheList)->Name("Friend list, scrolling")->Apply(PlayedGame::once);

void draggingASlider(benchmark::State& state) {
    constexpr stage::Point KNOB{398, 244};
    PlayedGame game("otori");
    PageController::addPage("OptionPage");
    game.rest();
    double angle = 0;
    game.hand.press(KNOB);
    game.measureFrames(state, {.limit = 0.5, .before = [&] {
                                   // Swings up to 100 points to either side of the knob, x from
                                   // 298 to 498. 90 steps of 0.2 make 18 radians, nearly three
                                   // full swings.
                                   game.hand.move({KNOB.x + 100 * std::sin(angle += 0.2), KNOB.y});
                               }});
}
BENCHMARK(draggingASlider)->Name("Volume slider, dragged")->Apply(PlayedGame::once);

} // namespace
