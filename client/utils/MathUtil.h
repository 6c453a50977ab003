// Random and rounded numbers, and a clamp that bears crossed bounds.
#pragma once

struct MathUtil {
    [[nodiscard]] static int getRandomNumber(int min, int max); // both included
    // To so many decimal places; halves go up, also below zero: 2.5 gives 3, -2.5 gives -2.
    [[nodiscard]] static double getRoundNumber(double number, int digit);
    MathUtil() = delete;
};

[[nodiscard]] constexpr double range(double number, double min, double max) {
    return number < min ? min : number > max ? max : number;
}
