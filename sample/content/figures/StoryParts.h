// What the speakers of the story have in common.
#pragma once

#include "sample/content/figures/Brush.h"
#include "sample/content/figures/Story.h"

namespace sample::figures {

inline constexpr Finish bold = {.outline = 3.4, .soft = 16, .shadow = 0.32, .light = 0.3, .rim = 0.16};
inline constexpr Finish mild = {.outline = 2.6, .soft = 9, .shadow = 0.3, .light = 0.28};
inline constexpr Finish slight = {.outline = 2, .soft = 5, .shadow = 0.28, .light = 0.28};

void bodyJoints(Puppet& it, const Build& build);

enum class Gaze { Open, Half, Shut, Smiling, Wide, Worried };
enum class Speech { Smile, Talking, Laughing, Round, Wavering, Small, Lamenting };

struct BigFace {
    Color skin, iris, brow;
    Rect far = {-49, -7, 25, 41}, near = {0, -8, 35, 43};
    double lashes = 1; // 0: none to speak of
    double browWidth = 5.5;
    Color lips = 0x8A3A38;
    Color blush = {0xF0705A, 0.42};
    bool freckles = false;
    Speech calm = Speech::Smile; // the mouth at rest
    double lids = 0;             // how far they hang
    bool reserved = false;       // never laughs aloud
};
// Heads are 62 in radius.
// Head, nose, cheeks, eyes ("eyes"), mouth ("mouth") and the two brows on joints of their own.
void bigFace(Puppet& it, Point at, const BigFace& face, const Shape& outline);
[[nodiscard]] Shape softHead();
[[nodiscard]] Draw onHead(Point at, const Draw& draw); // round the middle of the head

// A lock of hair, in the order in which a comb would lay them.
void lock(Canvas& canvas, const std::vector<Knot>& outline, const Color& color,
          const std::vector<std::vector<Point>>& strands = {}, double outlineWidth = 2.8);

// A hand with its fingers forward, round the wrist; it points down.
void hand(Canvas& canvas, Point wrist, double degrees, const Color& skin, double size = 1, bool mirrored = false);
void pointingHand(Canvas& canvas, Point wrist, double degrees, const Color& skin, double size = 1,
                  bool mirrored = false);

// An arm's upper piece with a round shoulder.
void upperSleeve(Canvas& canvas, Point shoulder, Point elbow, double width, const Color& color);

// Legs in trousers or stockings, and boots up to that height.
void longLegs(Puppet& it, double width, const Color& leg, const Color& boot, double height);
// A plain sleeve with a cuff; `hand` draws what comes out of it, round the wrist.
struct LongSleeve {
    double width;
    Color upper, lower, cuff;
    std::function<void(Canvas&, Point)> hand;
    double flare = 1.1;
};
void longSleeve(Puppet& it, const std::string& side, const LongSleeve& sleeve);

// Sizes the head with all that hangs on it.
void sizeHead(Puppet& it, double size);

// Larger by that much, on legs shorter by `less` points: what is seen on most pages ends above the knees.
[[nodiscard]] Puppet nearer(Puppet it, double size, double less);

// The client sizes some joints of each speaker when it shows them. They are stored the other way round, so that what is
// seen is what was drawn.
void undo(Puppet& it, const std::string& joint, double x, double y);
void undoBody(Puppet& it, double x, double y, std::vector<std::string> more); // all that everybody has, and `more`

// What the body does; the face is the same with all of them.
struct Temper {
    std::string wait, joy, surprise, worry;
};
[[nodiscard]] std::vector<Script> gestures(const Temper& temper);

} // namespace sample::figures
