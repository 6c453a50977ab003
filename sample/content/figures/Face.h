// Eyes, brows and mouths of the small figures.
#pragma once

#include "sample/content/draw/Canvas.h"

namespace sample::figures {

enum class Look { Calm, Blink, Fierce, Hurt, Glad, Sheepish };
inline constexpr Look allLooks[] = {Look::Calm, Look::Blink, Look::Fierce, Look::Hurt, Look::Glad, Look::Sheepish};

// Where all this lies on a head whose middle is the origin and whose radius is 36. The far eye is the left one.
struct Features {
    Color iris = 0x4A7A3A;
    Color brow = 0x5A3A24; // clear: none
    double slant = 0;      // brows: above 0 stern, below 0 mild
    double sleepy = 0;     // how far the lids hang, 0 to 1
    bool freckles = false;
    Rect far = {-29.25, -4.75, 13.5, 21.5}, near = {-2.75, -5, 17.5, 22};
    Point mouth = {-9, 21};
    double smile = 1;   // size of the mouth; 0: none to be seen
    bool whites = true; // beasts have none
};

void drawFace(Canvas& canvas, const Features& features, Look look);

} // namespace sample::figures
