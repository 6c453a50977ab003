/*
 * Written motions become a pack of skeletal animation here. Each scene's play function runs on an
 * Act, which samples what is shown frame by frame into places, turns, sizes and opacities, with
 * the moves around it already worked in. Builder then finds a slot with its own bone for each
 * shown piece and turns the frames into keys. It also gathers the pieces by name for the whole
 * pack, and pack() at last draws each of them into a picture.
 */
#include "sample/content/effects/Show.h"

#include "sample/content/draw/Keys.h"
#include "sample/content/draw/Scenery.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <numbers>
#include <stdexcept>

namespace sample::effects {

namespace {

using namespace stage::skeletal;

constexpr double degree = std::numbers::pi / 180;
// Serves twice: as the least sum of width and height in frameOf, and as the least opacity in
// animate, where it is about one step in 255.
constexpr double unseen = 0.004;

// The index wraps, so with three tints piece 4 gets tint 1. The list must hold at least one tint,
// since the remainder is taken by its size.
std::uint32_t pick(const std::vector<std::uint32_t>& tints, int i) {
    return tints[static_cast<std::size_t>(i) % tints.size()];
}

} // namespace

// A motion that hands over to another counts its clock from -seconds up to 0, so that what repeats
// reaches the start of its period at the handover. With 1 second, a period of 0.4 and a move that
// begins at 0, the phase is 0.2 at first and 0 at the end.
Act::Act(const Scene& scene)
    : _seconds(scene.seconds), _clock(scene.next.empty() || scene.next == scene.name ? 0 : -scene.seconds) {}

// Curves are read even outside the life of the move, so they have to bear times before 0 and past
// their end. Only the opacity of 0 says that nothing is there.
Act::Frame Act::frameOf(const Move& move, double time) const {
    double t = time - move.at;
    if (move.every > 0) {
        // For a repeating move the begin only shifts the phase: the wrapped time is not negative,
        // so the piece is there earlier too. The millionth keeps a time that rounding put just
        // short of a full period from counting as its end. A loop closes without a jump if its
        // seconds are a whole multiple of the period.
        t = std::fmod(t + _clock + 1e-6, move.every);
        if (t < 0) t += move.every;
    }
    // A length of its own wins, then the period, then what is left of the motion. Lasting 0.5 in a
    // period of 2 leaves the piece hidden for 1.5 seconds.
    const double lasts = move.lasts > 0 ? move.lasts : move.every > 0 ? move.every : _seconds - move.at;
    const double size = move.size(t);
    Frame frame{move.x(t), move.y(t), move.turn(t), size * move.wide(t), size * move.high(t), move.alpha(t)};
    // The allowance at the end is wider than the millionth added above, so a frame that falls
    // exactly on the end still shows.
    if (t < -1e-6 || t > lasts + 1e-5 || std::abs(frame.wide) + std::abs(frame.high) < unseen) frame.alpha = 0;
    return frame;
}

void Act::show(const Piece& piece, const Move& move, const std::string& slot) {
    // Only the tint of the piece's own move counts; those of the moves around it are not mixed in.
    Shown shown{piece, slot, move.tint, {}};
    std::vector<const Move*> moves;
    for (const Move& around : _around) moves.push_back(&around);
    moves.push_back(&move);
    // Both ends are sampled, which makes one frame more than this count and at least two. Builder
    // needs them when it closes a loop.
    const int count = std::max(1, static_cast<int>(std::lround(_seconds * framesPerSecond)));
    for (int i = 0; i <= count; ++i) {
        Frame all;
        all.alpha = 1;
        for (const Move* it : moves) {
            const Frame own = frameOf(*it, i / framesPerSecond);
            // Moves are joined from the outermost inwards: the inner place is stretched by the
            // sizes so far, then turned, then added. Within an x of 100, a turn of 90 degrees and
            // a width of 2, an inner x of 10 lands at 100, 20.
            const double c = std::cos(all.turn * degree), s = std::sin(all.turn * degree), x = own.x * all.wide,
                         y = own.y * all.high;
            all = {all.x + c * x - s * y, all.y + s * x + c * y, all.turn + own.turn,
                   all.wide * own.wide,   all.high * own.high,   all.alpha * std::clamp(own.alpha, 0.0, 1.0)};
        }
        shown.frames.push_back(all);
    }
    _shown.push_back(std::move(shown));
}

void Act::within(const Move& move, const std::function<void()>& show) {
    _around.push_back(move);
    show();
    _around.pop_back();
}

void Act::burst(const Piece& piece, const Burst& it) {
    Dice dice(it.seed);
    for (int i = 0; i < it.count; ++i) {
        // Each piece keeps to the middle of its own sector, so that chance cannot heap them up.
        // Eight pieces around a full circle have 45 degrees each, and the first flies between 6.75
        // and 38.25.
        const double angle = it.from + (it.to - it.from) * (i + dice.roll(0.15, 0.85)) / it.count,
                     far = it.reach * dice.roll(0.5, 1), life = it.lasts * dice.roll(0.7, 1),
                     size = dice.roll(0.7, 1.2), turned = it.along ? angle : dice.roll(0, 360), spin = it.spin;
        const double c = std::cos(angle * degree), s = std::sin(angle * degree) * it.flat;
        // Fast at first, then slowing: after half its life a piece has gone about 81 percent of
        // its way. The floor of 0 matters because frameOf also asks for times past the life, where
        // a negative base would give no number.
        const auto way = [life, start = it.start, far](double t) {
            return start + far * (1 - std::pow(std::max(0.0, 1 - t / life), 2.4));
        };
        show(piece, {.at = it.at,
                     .lasts = life,
                     .every = it.every,
                     .x = Curve([=, x = it.x](double t) { return x + c * way(t); }),
                     .y = Curve([=, y = it.y, fall = it.fall](double t) {
                         return y + s * way(t) + fall * (t / life) * (t / life);
                     }),
                     .turn = Curve([=](double t) { return turned + spin * t / life; }),
                     .size = Curve([=, over = it.size](double t) { return size * over(t / life); }),
                     .alpha = Curve([=, over = it.alpha](double t) { return over(t / life); }),
                     .tint = pick(it.tints, i)});
    }
}

void Act::drift(const Piece& piece, const Drift& it) {
    Dice dice(it.seed);
    for (int i = 0; i < it.count; ++i) {
        const double x = dice.roll(it.area.x, it.area.right()), y = dice.roll(it.area.y, it.area.bottom()),
                     size = it.size * (1 - it.vary * dice.roll()), start = dice.roll(), turned = dice.roll(0, 360);
        const double every = it.every;
        // The begins are spread over one period and frameOf wraps them, so pieces are on their way
        // from the very first frame.
        const auto share = [every](double t) { return t / every; };
        show(piece,
             {.at = every * (i + dice.roll()) / it.count,
              .every = every,
              .x = Curve([=, way = it.x](double t) { return x + way * share(t); }) + wave(it.sway, every / 2, start),
              .y = Curve([=, way = it.y](double t) { return y + way * share(t); }),
              .turn =
                  it.spin == 0 ? Curve(0) : Curve([=, spin = it.spin](double t) { return turned + spin * share(t); }),
              .size = size,
              .alpha = Curve([=, alpha = it.alpha](double t) {
                  // Nothing is seen at either end of the way, which hides the leap back to the
                  // beginning. Full opacity holds from about 0.22 to 0.78 of the period.
                  return alpha * std::min(1.0, 1.6 * std::sin(share(t) * std::numbers::pi));
              }),
              .tint = pick(it.tints, i)});
    }
}

void Act::rings(const Piece& ring, const Rings& it) {
    // A ring does 55 percent of its widening in the first 30 percent of its life: from 0.1 to 1 it
    // is already at 0.595 by then.
    const double size = it.to - it.from, life = it.lasts;
    for (int i = 0; i < it.count; ++i)
        show(ring, {.at = it.at + i * it.apart,
                    .lasts = life,
                    .every = it.every,
                    .x = it.x,
                    .y = {{0, it.y}, {life, it.y - it.rise}},
                    .size = {{0, it.from}, {life * 0.3, it.from + size * 0.55}, {life, it.to}},
                    .high = it.flat,
                    .alpha = {{0, 0}, {life * 0.1, it.alpha}, {life * 0.4, it.alpha * 0.8}, {life, 0}},
                    .tint = it.tint});
}

// Turns motions into slots, which all motions of an effect share as far as they show the same kinds of things in the
// same order.
class Builder final {
public:
    // The result is moved out at the end, so a Builder is good for one run.
    Built run(const std::vector<Effect>& effects) {
        for (const Effect& effect : effects) {
            _armature = {effect.name, {}, {}, {}};
            for (const Scene& scene : effect.scenes) add(scene);
            _built.pack.armatures.push_back(std::move(_armature));
        }
        return std::move(_built);
    }

private:
    void add(const Scene& scene) {
        Act act(scene);
        scene.play(act);
        const bool loops = scene.next == scene.name;
        Motion motion{scene.name, rounded(scene.seconds), loops ? 0 : 1, loops ? "" : scene.next, {}, {}, {}};
        std::size_t slot = 0;
        for (Act::Shown& shown : act._shown) {
            // The last frame becomes a copy of the first, so that the loop closes even where a
            // curve does not.
            if (loops) shown.frames.back() = shown.frames.front();
            // The search goes on behind the slot used last, so later pieces stay in front and no
            // two share a slot within a motion. If the slots are p_0, fl_1 and p_2, a motion that
            // shows a glowing and a plain piece takes fl_1 and p_2.
            slot = slotFor(shown, slot);
            animate(shown, _armature.slots[slot++], motion);
        }
        std::stable_sort(act._labels.begin(), act._labels.end(), [](auto& a, auto& b) { return a.time < b.time; });
        for (const Label& label : act._labels) motion.labels.push_back({rounded(label.time), label.name});
        _armature.motions.push_back(std::move(motion));
    }

    std::size_t slotFor(const Act::Shown& shown, std::size_t first) {
        const std::string kind = shown.piece.glows ? "fl_" : "p_";
        std::vector<Slot>& slots = _armature.slots;
        while (first < slots.size() &&
               !(shown.slot.empty() ? slots[first].name.starts_with(kind) : slots[first].name == shown.slot))
            ++first;
        if (first == slots.size()) {
            const std::string number = std::to_string(first);
            _armature.bones.push_back({"b_" + number, "", {}});
            slots.push_back({shown.slot.empty() ? kind + number : shown.slot, "b_" + number, {}, -1, 1});
        }
        return first;
    }

    void animate(const Act::Shown& shown, Slot& slot, Motion& motion) {
        std::vector<Transform> ways;
        std::vector<SlotKey> looks;
        const int display = displayOf(shown.piece, slot);
        const double density = shown.piece.density;
        for (const auto& [x, y, turn, wide, high, alpha] : shown.frames) {
            const bool seen = alpha > unseen;
            looks.push_back({0, seen ? display : -1, seen ? alpha : 0, shown.tint});
            // The picture has density times as many pixels, so its scale shrinks by as much: 1
            // becomes 0.5 at a density of 2. A scale of 0 marks the hidden frames for the filling
            // below.
            ways.push_back(seen ? Transform{x, y, turn * degree, wide / density, high / density}
                                : Transform{0, 0, 0, 0, 0});
        }
        // What is not seen may as well stand still.
        const auto hidden = [](const Transform& it) { return it.scaleX == 0 && it.scaleY == 0; };
        const auto first = std::find_if_not(ways.begin(), ways.end(), hidden);
        if (first == ways.end()) return;
        // Hidden frames take the nearest earlier pose, and those at the front take the first one
        // seen: hidden, A, hidden, B becomes A, A, A, B.
        std::fill(ways.begin(), first, *first);
        for (auto it = first; it != ways.end(); ++it)
            if (hidden(*it)) *it = *std::prev(it);

        std::vector<BoneKey> bone = boneKeys(ways);
        if (!atRest(bone)) motion.bones.push_back({slot.bone, std::move(bone)});
        motion.slots.push_back({slot.name, slotKeys(looks)});
    }

    int displayOf(const Piece& piece, Slot& slot) {
        const auto known = std::find_if(slot.displays.begin(), slot.displays.end(),
                                        [&](const Display& it) { return it.region == piece.name; });
        if (known != slot.displays.end()) return static_cast<int>(known - slot.displays.begin());
        const auto drawn = std::find_if(_built.pieces.begin(), _built.pieces.end(),
                                        [&](const Piece& it) { return it.name == piece.name; });
        // A name stands for one look across all effects. Drawings cannot be compared, only their
        // room and density, so a changed look needs a name of its own.
        if (drawn == _built.pieces.end())
            _built.pieces.push_back(piece);
        else if (drawn->width != piece.width || drawn->height != piece.height || drawn->density != piece.density)
            throw std::runtime_error("two different pieces are called " + piece.name);
        slot.displays.push_back({piece.name, ""});
        return static_cast<int>(slot.displays.size()) - 1;
    }

    Built _built;
    Armature _armature;
};

Built build(const std::vector<Effect>& effects) {
    return Builder().run(effects);
}

stage::Bytes pack(const std::vector<Effect>& effects) {
    const Built built = build(effects);
    std::vector<stage::pack::Picture> pictures;
    for (const Piece& piece : built.pieces) {
        Canvas canvas(piece.width, piece.height, piece.density);
        // Pieces draw around their middle, so the origin moves there first. The picture's own
        // middle follows in pixels: 40 wide at a density of 2 gives 40.
        canvas.placed({1, 0, 0, 1, piece.width / 2, piece.height / 2}, [&] { piece.draw(canvas); });
        pictures.push_back(
            {piece.name, canvas.pixels(), piece.width * piece.density / 2, piece.height * piece.density / 2});
    }
    return stage::pack::packSkeleton(built.pack, std::move(pictures));
}

} // namespace sample::effects
