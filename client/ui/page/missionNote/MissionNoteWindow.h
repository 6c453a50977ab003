// What a mission asks for and what it gives, with the way to either.
#pragma once

#include "client/database/data/information.h"
#include "client/ui/widgets/CommonWindow.h"

struct Mission : MMissionNoteModelData {
    int user_mission_note_id = 0; // 0: not achieved yet
    bool isReceived = false, isNew = false;

    [[nodiscard]] bool hasReward() const { return user_mission_note_id != 0 && !isReceived; }
    [[nodiscard]] std::string_view page() const; // where to take it up; empty for one that comes by itself
};

class MissionNoteWindow final : public CommonWindow {
public:
    MissionNoteWindow(const Mission& mission, std::function<void()> receive, std::function<void()> close);

private:
    void triggeredButtonHandler(int index) override;

    std::string_view _page; // of the first button, when it leads there
};
