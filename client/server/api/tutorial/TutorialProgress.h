// How far a new player has come: the step in this device's row, by which the title resumes, and the server's copy.
//
//     TutorialProgress::pass(TutorialConstant::TUTORIAL_ID_PROLOGUE_2, whileAlive([this] { fadeToLastPage(); }));
#pragma once

#include "client/database/data/device.h"

#include <functional>

class TutorialProgress final {
public:
    using Callback = std::function<void()>;

    [[nodiscard]] static TUserTutorialModelData row(); // a fresh one when none is stored

    // The row keeps what `change` leaves alone.
    static void record(int step, const std::function<void(TUserTutorialModelData&)>& change = nullptr);
    // For each line of a talk: records the step, and tells the server without waiting.
    static void mention(int step);
    // Goes on when the server has heard of it. Nothing is recorded.
    static void report(int step, Callback next);
    // Where a group of pages begins: reports the step, waits, records it in a new row that keeps only the name and the
    // attribute, and goes on. What `writeRows` writes is stored together with the step, or not at all.
    static void pass(int step, Callback next, Callback writeRows = nullptr);
    static void complete(); // a new row as well

    TutorialProgress() = delete;
};
