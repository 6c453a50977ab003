/*
 * Keeps the tutorial step in a single local row and reports it to the server. record() alters the
 * row, whereas pass() and complete() write it anew; pass() does so only after the server has
 * answered.
 */
#include "client/server/api/tutorial/TutorialProgress.h"

#include "client/base/TutorialConstant.h"
#include "client/database/LocalDB.h"
#include "client/database/model/device.h"
#include "client/server/api/tutorial/ChangeTutorialAPI.h"

namespace {

constexpr int ROW_ID = 1;
constexpr int COMPLETED = 97; // a step beyond all others

// Not by `replace`: the name is in its stored form already.
void recordAnew(int step) {
    // Read before the insert, which writes the same id. Fields not named below fall back to their
    // defaults.
    const TUserTutorialModelData played = TutorialProgress::row();
    TUserTutorialModel::insert({.user_tutorial_id = ROW_ID,
                                .current_scene_no = step,
                                .name = played.name,
                                .attribute_id = played.attribute_id,
                                .completed = step == COMPLETED ? 1 : 0});
}

} // namespace

TUserTutorialModelData TutorialProgress::row() {
    TUserTutorialModelData stored =
        TUserTutorialModel::findone({{"user_tutorial_id", ROW_ID}}).value_or(TUserTutorialModelData());
    // A default row would not carry this id, and record() would then insert it under another one.
    stored.user_tutorial_id = ROW_ID;
    return stored;
}

void TutorialProgress::record(int step, const std::function<void(TUserTutorialModelData&)>& change) {
    TUserTutorialModelData changed = row();
    changed.current_scene_no = step;
    // Runs after the step is set, so `change` sees the new step and could still replace it.
    if (change) change(changed);
    TUserTutorialModel::insert(changed);
}

void TutorialProgress::mention(int step) {
    record(step);
    send<ChangeTutorialStatusAPI>(step, nullptr, true);
}

void TutorialProgress::report(int step, Callback next) {
    // `next` is called unchecked and must not be empty.
    send<ChangeTutorialStatusAPI>(step, [goOn = std::move(next)](const stage::Value&) { goOn(); });
}

void TutorialProgress::pass(int step, Callback next, Callback writeRows) {
    report(step, [step, goOn = std::move(next), write = std::move(writeRows)] {
        LocalDB::transaction([&] {
            recordAnew(step);
            if (write) write();
        });
        // Outside the transaction, so the next page starts when the step is already stored.
        goOn();
    });
}

void TutorialProgress::complete() {
    recordAnew(COMPLETED);
}
