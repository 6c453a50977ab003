/*
 * Draws whole numbers from the stage's random source and rounds with floor.
 */
#include "client/utils/MathUtil.h"

#include "stage/Stage.h"

#include <cmath>

int MathUtil::getRandomNumber(int min, int max) {
    // Reckoned as double, because the count can exceed an int.
    const double count = static_cast<double>(max) - min + 1;
    return static_cast<int>(std::trunc(stage::Stage::instance().random() * count) + min);
}

double MathUtil::getRoundNumber(double number, int digit) {
    const double scale = std::pow(10.0, digit);
    return std::floor(number * scale + 0.5) / scale;
}
