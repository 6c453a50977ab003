// Presents and missions.
#include "client/database/data/information.h"
#include "sample/server/Endpoint.h"

#include <algorithm>

using stage::Value;

namespace sample {

namespace {

// Hands over presents from the player's box and the rewards of missions, each guarded by the
// received mark on its own row. Both methods give through a Gifts object, which reports whether
// there was room and afterwards writes what was given into the answer. receivePresent takes
// several ids and passes over what does not fit, while receiveMissionBonus has a single reward and
// refuses when it does not fit.
Value receivePresent(Call& call) {
    Gifts gifts = call.gifts();
    Value received = Value::list();
    int tooMany = 0; // the kind of what found no room, which waits on in the box
    for (const int id : call.fields.numbers("user_present_id")) {
        const auto present = std::ranges::find(call.player.presents, id, &TUserPresentBoxModelData::user_present_id);
        // An id that is sent twice is refused at its second turn, since the first has set the
        // mark.
        if (present == call.player.presents.end() || present->received)
            refuse(ErrorCode::PRESENT_NOT_FOUND, "このプレゼントは、もう受け取り済みです。");
        if (!gifts.give(present->item_type, present->item_id, present->item_num)) {
            tooMany = present->item_type;
            continue;
        }
        present->received = 1;
        received.add(id);
    }
    // One present that fitted makes the call a success; the client learns from received_ids which
    // ones.
    if (received.size() == 0) refuseForWantOfRoom(tooMany, ErrorCode::PRESENT_NOT_RECEIVED);
    Value data{{"received_ids", received}};
    gifts.tell(data);
    return data;
}

Value receiveMissionBonus(Call& call) {
    const int id = call.fields.integer("user_mission_note_id");
    const auto note = std::ranges::find(call.player.missions, id, &TUserMissionNoteModelData::user_mission_note_id);
    if (note == call.player.missions.end()) complain("nobody has this mission");
    if (note->received) refuse(ErrorCode::MISSION_NOTE_REWARD_ALREADY_RECEIVED, "この報酬は、もう受け取り済みです。");
    const auto mission = call.master.get<MMissionNoteModelData>(note->mst_mission_note_id);
    Gifts gifts = call.gifts();
    if (!gifts.give(mission.item_type, mission.item_id, mission.item_num))
        refuseForWantOfRoom(mission.item_type, ErrorCode::PRESENT_NOT_RECEIVED);
    // Set after the gift has found room, so a reward that did not fit can be asked for again.
    note->received = 1;
    Value data;
    gifts.tell(data);
    return data;
}

} // namespace

Feature rewardsFeature() {
    return {.endpoints = {
                {"receive_present", Base::Update, {"user_present_id"}, receivePresent},
                {"receive_mission_bonus", Base::Update, {"user_mission_note_id"}, receiveMissionBonus},
            }};
}

} // namespace sample
