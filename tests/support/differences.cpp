/*
 * Compares the state the client holds with that of a player on the sample server, and gives a
 * sentence for each thing that differs. Both statuses are first carried to the same moment and
 * compared field by field, then the header is held against the client's own status, and at last
 * the stored tables are matched with the player's lists. A `Comparison` gathers the findings and
 * passes over the names in `except`. An empty result means that nothing compared differs.
 */
#include "tests/support/differences.h"

#include "client/database/model/friends.h"
#include "client/database/model/player.h"
#include "client/server/data/UserStatusData.h"
#include "client/ui/shell/Header.h"
#include "client/utils/DateUtil.h"
#include "sample/server/Player.h"
#include "sample/world/values.h"

#include <algorithm>
#include <iterator>
#include <set>

using stage::Value;

namespace {

constexpr int SECONDS_PER_STAMINA = 180;

// `values` is for single values and `rows` for whole tables. Both add to `found` and both ask
// `counts` first, so an exception can name a field of the status, the header or a table.
class Comparison final {
public:
    explicit Comparison(const std::vector<std::string>& except) : _except(except) {}

    void values(const std::string& name, const std::string& here, const std::string& there) {
        if (here != there && counts(name)) found.push_back(name + ": the client has " + here + ", not " + there);
    }
    // `describe` gives what matters of a row, or none for one that does not count.
    template <class Here, class There, class Describe>
    void rows(const std::string& table, const Here& here, const There& there, Describe describe) {
        if (!counts(table)) return;
        // Rows are compared as JSON text, so their order in the store or on the server doesn't
        // matter. A row that differs in one field is told twice, once for each side.
        const Rows mine = described(here, describe), theirs = described(there, describe);
        tellMissing(table + ": only the client has ", mine, theirs);
        tellMissing(table + ": only the server has ", theirs, mine);
    }

    std::vector<std::string> found;

private:
    using Rows = std::multiset<std::string>;

    template <class List, class Describe> static Rows described(const List& list, Describe describe) {
        Rows result;
        for (const auto& row : list)
            if (const Value value = describe(row); !value.isNone()) result.insert(stage::writeJson(value));
        return result;
    }
    void tellMissing(const std::string& words, const Rows& these, const Rows& those) {
        std::vector<std::string> missing;
        // Needs both sides sorted, which a multiset is. It also counts copies: a row held twice on
        // one side and once on the other is told once.
        std::ranges::set_difference(these, those, std::back_inserter(missing));
        for (const std::string& row : missing) found.push_back(words + row);
    }
    [[nodiscard]] bool counts(const std::string& name) const { return std::ranges::count(_except, name) == 0; }

    // A reference, so the list must outlive the comparison.
    const std::vector<std::string>& _except;
};

template <class Row> Value without(const Row& row, std::initializer_list<const char*> fields) {
    Value value = sample::toValue(row);
    for (const char* const field : fields) value.remove(field);
    return value;
}

// Both sides credit stamina by their own clocks, so it is compared as it will be at one moment.
Value statusAt(TUserStatusModelData status, std::int64_t time) {
    if (status.stamina_timestamp > 0 && status.stamina < status.max_stamina) {
        const std::int64_t points = std::max<std::int64_t>(0, time - status.stamina_timestamp) / SECONDS_PER_STAMINA;
        status.stamina = static_cast<int>(std::min<std::int64_t>(status.stamina + points, status.max_stamina));
    }
    // The stamp is left out because its effect is already in the points.
    return without(status, {"user_status_id", "stamina_timestamp"});
}

// The first text of each panel, from the left, without the commas of large numbers.
std::string headerNumbers() {
    std::string numbers;
    for (const auto& child : Header::instance().children()) {
        const auto* const panel = dynamic_cast<const stage::Container*>(child.get());
        if (!panel) continue;
        // Panels without any text are passed over, so they don't shift the numbers. The space
        // after each number matches `numbersOf`, as the two strings are compared whole.
        const auto text = std::ranges::find_if(panel->children(), [](const auto& it) { return !it->shown().empty(); });
        if (text != panel->children().end()) numbers += (*text)->shown() + " ";
    }
    std::erase(numbers, ',');
    return numbers;
}

std::string numbersOf(const TUserStatusModelData& status) {
    std::string numbers;
    // The order must be that of the header's panels. Both kinds of orbs are added up into one
    // number.
    for (const int number : {status.rank, status.stamina, status.union_cp, status.gold, status.orb + status.gift_orb})
        numbers += std::to_string(number) + " ";
    return numbers;
}

// Clear rows keep the quest's id as text, while the player's lists hold numbers, so it is
// converted here. `quest` says which field holds it, which lets one function serve normal and
// event quests.
template <class Model, class Quest> std::vector<int> cleared(Quest Model::ModelData::*quest) {
    std::vector<int> ids;
    for (const auto& row : Model::find({{"status", TUserQuestClearStatusModel::STATUS_CLEARED}}))
        ids.push_back(std::stoi(row.*quest));
    return ids;
}

} // namespace

std::vector<std::string> differences(const sample::Player& player, std::int64_t serverTime,
                                     const std::vector<std::string>& except) {
    Comparison compare(except);
    const TUserStatusModelData& status = UserStatusData::instance().modelData();
    // The later of the two clocks, so that points due on either side by then are counted on both.
    const std::int64_t time = std::max(serverTime, static_cast<std::int64_t>(DateUtil::currentTime()));
    const Value here = statusAt(status, time), there = statusAt(player.status, time);
    // Walking through the client's fields is enough, since both statuses are of one type and lose
    // the same fields.
    for (const auto& [field, value] : here.members()) compare.values(field, value.toText(), there[field].toText());
    // Held against the client's own status, not the server's: this finds a header that was not
    // refreshed after the status changed.
    compare.values("header", headerNumbers(), numbersOf(status));

    compare.rows("user_unit", TUserUnitModel::find(), player.units,
                 [](const auto& unit) { return sample::toValue(unit); });
    compare.rows("user_deck", TUserDeckModel::find(), player.decks,
                 [](const auto& deck) { return without(deck, {"primary_flg"}); }); // the device's own choice
    compare.rows("user_evolution_item", TUserEvolutionItemModel::find(), player.items, [](const auto& item) {
        // An item used up to 0 equals one with no row, so either side may keep or drop such rows.
        return item.num == 0 ? Value() : without(item, {"user_evolution_item_id", "user_id"});
    });
    // Presents already received don't count, so it makes no difference if one side still keeps
    // them.
    compare.rows("user_box", TUserPresentBoxModel::find(), player.presents,
                 [](const auto& present) { return present.received ? Value() : sample::toValue(present); });
    compare.rows("user_mission_note", TUserMissionNoteModel::find(), player.missions,
                 [](const auto& mission) { return sample::toValue(mission); });

    const auto quest = [](int id) { return Value(id); };
    compare.rows("user_quest_clear_status",
                 cleared<TUserQuestClearStatusModel>(&TUserQuestClearStatusModelData::mst_quest_id), player.quests,
                 quest);
    compare.rows("user_event_quest_clear_status",
                 cleared<TUserEventQuestClearStatusModel>(&TUserEventQuestClearStatusModelData::mst_event_quest_id),
                 player.event_quests, quest);

    // Friends, applies and requests are matched by the other user's id alone, so differences in
    // their remaining fields are not told.
    const auto other = [](const auto& row) { return Value(row.user_id); };
    compare.rows("user_friend_list", TUserFriendListModel::find(), player.friends, other);
    compare.rows("user_friend_apply", TUserFriendApplyModel::find(), player.applies, other);
    compare.rows("user_friend_request", TUserFriendRequestModel::find(), player.requests, other);
    return compare.found;
}
