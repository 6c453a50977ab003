// Brings the game up, always in the same order, and fits it to its window from then on.
#pragma once

class Vantor final {
public:
    // Once the stage stands. Whatever fails is said on the screen.
    static void start();
    // For the system: whether the game was closed because it could not begin.
    [[nodiscard]] static int exitCode();
    Vantor() = delete;
};
