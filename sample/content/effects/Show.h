// How effects are written: pieces, each with the way it moves, gathered into motions.
#pragma once

#include "sample/content/draw/Canvas.h"
#include "sample/content/effects/Curve.h"
#include "stage/pack/writer.h"
#include "stage/skeletal/data.h"

#include <functional>
#include <string>
#include <vector>

namespace sample::effects {

// A small picture that effects are made of. Its origin lies in the middle of its room.
struct Piece {
    std::string name; // says how it looks: pieces of one name are drawn once a pack
    double width = 0, height = 0;
    std::function<void(Canvas&)> draw;
    bool glows = false; // added to what lies behind it
    double density = 1; // pixels a point
};

struct Move {
    double at = 0;    // when it begins, in seconds of the motion
    double lasts = 0; // 0: to the end
    double every = 0; // begins anew each time so much has passed, and has always done so: for loops
    Curve x, y;
    Curve turn;     // degrees, clockwise
    Curve size = 1; // sizes everything; the next two only across and down
    Curve wide = 1, high = 1;
    Curve alpha = 1;
    std::uint32_t tint = 0xFFFFFF; // multiplied
};

// Pieces that fly apart.
struct Burst {
    double at = 0, lasts = 0.5, every = 0;
    int count = 8;
    double x = 0, y = 0;
    double reach = 100;              // how far they fly; each takes another way
    double from = 0, to = 360;       // degrees, clockwise from the right
    double start = 0;                // how far from the middle they begin
    double fall = 0;                 // how far they sink on the way
    double flat = 1;                 // less: seen from the side
    double spin = 0;                 // degrees
    bool along = false;              // they point where they fly
    Curve size = {{0, 1}, {1, 0.2}}; // over their life, 0 to 1
    Curve alpha = {{0, 1}, {0.6, 1}, {1, 0}};
    std::uint64_t seed = 1;
    std::vector<std::uint32_t> tints = {0xFFFFFF};
};

// Pieces that float by for ever.
struct Drift {
    double every = 3; // seconds from one end of their way to the other
    int count = 8;
    Rect area;             // where they begin
    double x = 0, y = -60; // their way
    double sway = 0;
    double size = 1, vary = 0.5;
    double alpha = 1;
    double spin = 0;
    std::uint64_t seed = 1;
    std::vector<std::uint32_t> tints = {0xFFFFFF};
};

// Sound made visible: it widens and fades.
struct Rings {
    double at = 0, lasts = 0.6, every = 0;
    int count = 1;
    double apart = 0.15; // seconds
    double x = 0, y = 0;
    double from = 0.1, to = 1; // of its drawn size
    double flat = 1;           // less: it lies on the ground
    double rise = 0;
    double alpha = 1;
    std::uint32_t tint = 0xFFFFFF;
};

class Act;

struct Scene {
    std::string name;
    double seconds = 1;
    std::function<void(Act&)> play;
    std::string next = ""; // what follows by itself; its own name: it goes on for ever
};

struct Effect {
    std::string name;
    std::vector<Scene> scenes;
};

// One motion while it is written. What is shown later lies in front.
class Act final {
public:
    explicit Act(const Scene& scene);

    [[nodiscard]] double seconds() const { return _seconds; }
    void show(const Piece& piece, const Move& move,
              const std::string& slot = ""); // a name only where others ask for it
    void label(double time, const std::string& name) { _labels.push_back({time, name}); }
    void within(const Move& move, const std::function<void()>& show); // all that is shown there moves along

    void burst(const Piece& piece, const Burst& burst);
    void drift(const Piece& piece, const Drift& drift);
    void rings(const Piece& ring, const Rings& rings);

private:
    friend class Builder;
    struct Frame {
        double x = 0, y = 0, turn = 0, wide = 1, high = 1, alpha = 1; // 0: it is not there
    };
    struct Shown {
        Piece piece;
        std::string slot;
        std::uint32_t tint;
        std::vector<Frame> frames;
    };
    [[nodiscard]] Frame frameOf(const Move& move, double time) const;

    double _seconds;
    double _clock; // of what goes on for ever: the motion that follows takes over at 0
    std::vector<Move> _around;
    std::vector<Shown> _shown;
    std::vector<stage::skeletal::Label> _labels;
};

struct Built {
    stage::skeletal::Pack pack;
    std::vector<Piece> pieces; // all that it shows, each once
};
[[nodiscard]] Built build(const std::vector<Effect>& effects);
[[nodiscard]] stage::Bytes pack(const std::vector<Effect>& effects);

} // namespace sample::effects
