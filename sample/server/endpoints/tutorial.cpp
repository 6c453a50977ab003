// How far a new player has come.
#include "sample/server/Endpoint.h"
#include "sample/server/people.h"
#include "stage/base/text16.h"

#include <algorithm>

using stage::Value;

namespace sample {

namespace {

// Records how far a new player has come and takes the name and the attribute on the way. Both
// methods move the step through reach, which never lowers it; changeStatus also ends the tutorial,
// and changeData stores its field after the step has been accepted.
constexpr int NAME_STEP = 2, CHOICE_STEP = 6, LAST_STEP = 43;
constexpr std::size_t LONGEST_NAME = 12;

// Reports of the talk scenes may overtake each other.
void reach(Player& player, std::int64_t step) {
    // The range is tested on the wide number, before the cast could cut it.
    if (step < 1 || step > LAST_STEP) complain("there is no such step");
    // A report of step 5 that arrives after step 8 leaves 8.
    player.tutorial_id = std::max(player.tutorial_id, static_cast<int>(step));
}

Value changeStatus(Call& call) {
    reach(call.player, call.fields.number("tutorial_id"));
    // Tests the stored step, not the reported one, so a late report after the last step calls
    // endTutorial again.
    if (call.player.tutorial_id == LAST_STEP) endTutorial(call.player, call.master, call.now);
    return {};
}

Value changeData(Call& call) {
    const std::int64_t step = call.fields.number("tutorial_id"), element = call.fields.number("attribute_id");
    const std::string& name = call.fields["name"];
    const bool isName =
        step == NAME_STEP && element == 0 && !stage::isBlank(name) && stage::length16(name) <= LONGEST_NAME;
    const bool isChoice = step == CHOICE_STEP && name.empty() && element >= 1 && element <= 3;
    // Comes before reach, so a rejected request leaves the step where it was. The two forms
    // exclude each other by their step numbers.
    if (!isName && !isChoice) complain("the fields do not fit together");
    reach(call.player, step);
    if (isName) call.player.status.name = name;
    if (isChoice) call.player.attribute_id = static_cast<int>(element);
    return {{"user_customer_id", call.player.status.user_customer_id}};
}

} // namespace

Feature tutorialFeature() {
    return {.endpoints = {
                {"chg_tutorial_status", Base::Session, {"tutorial_id"}, changeStatus},
                {"chg_tutorial_data", Base::Update, {"tutorial_id", "name", "attribute_id"}, changeData},
            }};
}

} // namespace sample
