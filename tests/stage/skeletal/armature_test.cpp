/*
 * Steps armatures and their clock through time and compares what they tell and where they stand
 * with values worked out by hand. Each armature goes through the pack writer and reader first:
 * made() packs a described skeleton with two fixed pictures and loads the result. Playing a motion
 * tells nothing by itself; events come from advance(), so a test calls listen(), then play(), then
 * steps the time and reads the collected strings. The tests of bones turn a pose into text with
 * place() instead.
 */
#include "stage/base/Retired.h"
#include "stage/base/delivery.h"
#include "stage/display/Image.h"
#include "stage/pack/writer.h"
#include "stage/skeletal/Armature.h"
#include "stage/skeletal/SkeletalPack.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

#include <cmath>
#include <numbers>

namespace stage {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Opaque throughout, so there is no clear edge to trim and sizes and pivots hold as given.
pack::Picture picture(const char* name, int width, int height, double pivotX, double pivotY) {
    Pixels pixels(width, height);
    std::fill(pixels.rgba.begin(), pixels.rgba.end(), std::uint8_t{255});
    return {.name = name, .pixels = std::move(pixels), .pivotX = pivotX, .pivotY = pivotY};
}

// Both pivots lie in the middle of the lower edge, so a picture stands on its bone.
SkeletalPack made(const skeletal::Pack& pack) {
    return SkeletalPack(pack::packSkeleton(pack, {picture("body", 40, 80, 20, 80), picture("head", 30, 30, 15, 30)}));
}

std::shared_ptr<Armature> figure(std::vector<skeletal::Motion> motions) {
    return made({{{.name = "figure",
                   .bones = {{"root", "", {}}},
                   .slots = {{"body", "root", {{"body"}}}},
                   .motions = std::move(motions)}}})
        .build();
}

// Writes down everything that an armature tells.
std::shared_ptr<std::vector<std::string>> listen(Armature& armature) {
    // Each handler holds a share of the list, so it can still be read when the armature is gone.
    auto told = std::make_shared<std::vector<std::string>>();
    armature.on<MotionStarted>([told](MotionStarted& it) { told->push_back("> " + it.motion); });
    armature.on<MotionLabel>([told](MotionLabel& it) { told->push_back(it.label); });
    armature.on<MotionComplete>([told] { told->emplace_back("complete"); });
    return told;
}

// Where nothing else is given, the tests count on a length of one second and a single turn; plays
// = 0 goes round without end. Labels may lie on either end of a turn.
const std::vector<skeletal::Motion> MOTIONS = {
    {.name = "wait", .seconds = 0.5, .plays = 0, .labels = {{0, "step"}}},
    {.name = "attack", .labels = {{0, "swing"}, {0.4, "hit"}, {0.9, "dmg"}, {1, "end"}}},
    {.name = "damage", .seconds = 0.4, .next = "wait", .labels = {{0.1, "cry"}}},
    {.name = "twice", .seconds = 0.2, .plays = 2, .labels = {{0.1, "beat"}}},
    {.name = "start", .seconds = 0.1, .next = "middle"},
    {.name = "middle", .seconds = 0.1, .next = "attack"},
};

// One long step must tell the same as many short ones, and what is left of a step goes to the next
// motion. "start" with 0.65 ends at 0.1 and "middle" at 0.2, so "attack" gets 0.45: enough for
// "swing" at 0 and "hit" at 0.4, not for "dmg" at 0.9.
TEST(Armature, TellsWhatHappenedInOrderOfTime) {
    const double frame = 1.0 / 30;
    struct Case {
        const char* motion;
        std::vector<double> steps;
        std::vector<std::string> told;
        const char* last;
        bool complete;
    };
    // Twelve frames reach 0.4 and thirty reach 1 only up to rounding, yet the label or end that
    // lies there must be told. "damage" for one second leaves 0.6 to "wait", whose "step" comes at
    // 0 and again at 0.5. An unknown motion tells nothing and counts as complete.
    const Case cases[] = {
        {"attack", {5}, {"> attack", "swing", "hit", "dmg", "end", "complete"}, "attack", true},
        {"attack", {0.4, 0.4, 0.4, 0.4}, {"> attack", "swing", "hit", "dmg", "end", "complete"}, "attack", true},
        {"attack", std::vector(12, frame), {"> attack", "swing", "hit"}, "attack", false},
        {"attack", std::vector(30, frame), {"> attack", "swing", "hit", "dmg", "end", "complete"}, "attack", true},
        {"damage", {0.3}, {"> damage", "cry"}, "damage", false},
        {"damage", {1}, {"> damage", "cry", "> wait", "step", "step"}, "wait", false},
        {"twice", {0.3, 0.3}, {"> twice", "beat", "beat", "complete"}, "twice", true},
        {"start", {0.65}, {"> start", "> middle", "> attack", "swing", "hit"}, "attack", false},
        {"wait", {0.9, 0.2}, {"> wait", "step", "step", "step"}, "wait", false},
        {"nothing", {1}, {}, "", true},
    };
    for (const Case& it : cases) {
        const auto armature = figure(MOTIONS);
        const auto told = listen(*armature);
        armature->play(it.motion);
        EXPECT_THAT(*told, IsEmpty()) << "told within the call";
        for (const double step : it.steps) armature->advance(step);
        EXPECT_EQ(*told, it.told) << it.motion << " in " << it.steps.size() << " steps";
        EXPECT_EQ(armature->motion(), it.last);
        EXPECT_EQ(armature->isComplete(), it.complete) << it.motion;
    }
}

// Plays between two steps replace one another, so "damage" is never told; an empty name leaves the
// earlier request standing.
TEST(Armature, TheLastOfTwoPlaysWinsAndStoppingTellsNothing) {
    const auto armature = figure(MOTIONS);
    const auto told = listen(*armature);
    armature->play("damage");
    armature->play("attack");
    armature->play("");
    armature->advance(0.1);
    armature->stop();
    armature->advance(5);
    EXPECT_THAT(*told, ElementsAre("> attack", "swing"));
    EXPECT_FALSE(armature->isComplete());
    // Takes on the motion without running it, so five seconds of an endless one add no event.
    armature->stopAt("wait");
    armature->advance(5);
    EXPECT_EQ(armature->motion(), "wait");
    EXPECT_EQ(told->size(), 2);
    EXPECT_THAT(armature->motions(), ElementsAre("wait", "attack", "damage", "twice", "start", "middle"));
}

TEST(Armature, BearsWhatHandlersDo) {
    std::vector<std::string> errors;
    setErrorHandler([&](const UncaughtError& it) { errors.push_back(it.message); });
    SkeletalClock clock;
    auto first = figure(MOTIONS);
    auto second = figure(MOTIONS);
    auto third = figure(MOTIONS);
    auto told = listen(*first);
    const auto toldBySecond = listen(*second), toldByThird = listen(*third);
    for (const auto& it : {first, second, third, first}) {
        clock.add(it);
        it->play("attack");
    }

    // A handler that fails keeps neither its own armature's later events nor the others back.
    first->on<MotionLabel>([](MotionLabel& it) {
        if (it.label == "swing") throw std::runtime_error("broken page");
    });
    // One that plays another motion hears no more of the old one.
    second->on<MotionLabel>([&](MotionLabel& it) {
        // The new motion waits for the next advance() and gets nothing of the 0.6 seconds left in
        // this step. The 0.15 seconds that follow tell its start and the "beat" at 0.1, but not
        // the one at 0.3.
        if (it.label == "hit") second->play("twice");
    });
    // One may end everything in the middle.
    third->on<MotionLabel>([&](MotionLabel& it) {
        if (it.label != "hit") return;
        clock.remove(*third);
        third->dispose();
        // Drops the test's only share while the armature is still inside its own advance(), so the
        // caller has to keep it alive until this handler returns.
        third = nullptr;
    });
    clock.advance(1);
    EXPECT_THAT(errors, ElementsAre("broken page"));
    EXPECT_THAT(*told, ElementsAre("> attack", "swing", "hit", "dmg", "end", "complete"));
    EXPECT_THAT(*toldBySecond, ElementsAre("> attack", "swing", "hit"));
    EXPECT_THAT(*toldByThird, ElementsAre("> attack", "swing", "hit"));
    clock.advance(0.15);
    EXPECT_THAT(*toldBySecond, ElementsAre("> attack", "swing", "hit", "> twice", "beat"));

    // The last owner lets go in the armature's own "complete".
    const std::weak_ptr<Armature> seen = first;
    first->on<MotionComplete>([&] {
        clock.remove(*first);
        first->dispose();
        first = nullptr;
    });
    first->play("twice");
    clock.advance(1);
    EXPECT_TRUE(seen.expired());
    // The handler refers to the local list of errors and must not outlive it.
    setErrorHandler(nullptr);
}

TEST(SkeletalClock, AdvancesItsMembersInOrder) {
    struct Member : Advancing {
        std::function<void(double)> step;
        void advance(double seconds) override { step(seconds); }
    };
    SkeletalClock clock;
    std::vector<std::string> told;
    const auto member = [&](const char* name, std::function<void()> extra = {}) {
        const auto it = std::make_shared<Member>();
        it->step = [&told, name, extra](double seconds) {
            told.push_back(fmt::format("{} {}", name, seconds));
            if (extra) extra();
        };
        return it;
    };
    const auto late = member("late"), leaves = member("leaves");
    // The type is written out because the function names the variable it initialises, which is
    // read only once the clock runs. Capturing by reference also keeps the member from owning
    // itself.
    const std::shared_ptr<Member> once = member("once", [&] {
        clock.add(late);
        clock.remove(*leaves);
        clock.remove(*once);
    });
    for (const auto& it : {once, leaves, member("stays")}) clock.add(it);
    clock.setTimeScale(0.5);
    clock.advance(1);
    clock.advance(1);
    // "leaves" is removed before its turn and never called. "late" joins during the first round
    // but waits for the second, where it comes after "stays".
    EXPECT_THAT(told, ElementsAre("once 0.5", "stays 0.5", "stays 0.5", "late 0.5"));
    for (const double scale : {std::nan(""), -1.0}) {
        clock.setTimeScale(scale);
        EXPECT_EQ(clock.timeScale(), 1);
    }
    // Zero is a proper scale, unlike the two above that fall back to 1: it is a pause in which no
    // member is called.
    clock.setTimeScale(0);
    clock.advance(1);
    EXPECT_EQ(told.size(), 4);
}

// Where the bone of a slot's picture stands in the armature, and how large the picture is.
std::string place(Armature& armature, const char* slot) {
    // Read without a check, so even a slot with no picture, as the hat's below, must have a
    // display.
    const DisplayObject& it = *armature.slot(slot)->display();
    // The pivot is the point of the picture that lies on the bone, so its place in the armature is
    // the bone's, however the picture is scaled.
    const Point point = it.convert({it.pivotX(), it.pivotY()}, armature);
    // Adding 0.0 turns a negative zero, which would print as "-0", into a plain one.
    return fmt::format("{:.4g} {:.4g}, {:.4g} x {:.4g}", point.x + 0.0, point.y + 0.0, it.scaleX(), it.scaleY());
}

TEST(Armature, HangsBonesTogetherWithoutPassingScalesOn) {
    using std::numbers::pi;
    const auto armature =
        made({{{.name = "figure",
                .bones = {{"body", "", {.y = -10}}, {"head", "body", {.y = -80}}, {"hat", "head", {.x = 5, .y = -30}}},
                .slots = {{"body", "body", {{"body"}}}, {"head", "head", {{"head"}}}, {"hat", "hat", {}}},
                .motions = {{.name = "bow",
                             .bones = {{"body", {{0, {}}, {1, {.x = 20, .rotation = pi}}}},
                                       {"head", {{0.5, {}}, {1, {.scaleX = 3, .scaleY = 3}}}}}}}}}})
            .build();
    const auto places = [&] {
        return std::vector{place(*armature, "body"), place(*armature, "head"), place(*armature, "hat")};
    };
    EXPECT_THAT(places(), ElementsAre("0 -10, 1 x 1", "0 -90, 1 x 1", "5 -120, 1 x 1"));
    // Half as high a body brings the head down and leaves it as large as it was.
    armature->bone("body")->setOffsetScale(0.9, 0.5);
    // The head now hangs 80 * 0.5 = 40 above the body. The hat stays 30 above the head, since the
    // body's scale reaches only the offsets of its direct children.
    EXPECT_THAT(places(), ElementsAre("0 -10, 0.9 x 0.5", "0 -50, 1 x 1", "5 -80, 1 x 1"));
    armature->play("bow");
    armature->advance(0.5);
    // Half way means x = 10 and a quarter turn. It carries the head's offset 0, -40 to 40, 0 and
    // the hat's 5, -30 to 30, 5, which gives 10 + 40 = 50 and then 50 + 30 = 80. The head's first
    // key lies at 0.5, so its scale is still 1.
    EXPECT_THAT(places(), ElementsAre("10 -10, 0.9 x 0.5", "50 -10, 1 x 1", "80 -5, 1 x 1"));
    armature->advance(7);
    // The last pose stays after the end. The head's scale of 3 makes the hat's offset 15, -90; the
    // half turn makes that -15, 90, so from 20, 30 the hat comes to 5, 120 at its own size.
    EXPECT_THAT(places(), ElementsAre("20 -10, 0.9 x 0.5", "20 30, 3 x 3", "5 120, 1 x 1"));
    EXPECT_EQ(armature->bone("head")->slots().front()->name(), "head");
    EXPECT_EQ(armature->bone("tail"), nullptr);
}

// A slot's key holds a time, an index into the slot's pictures, an alpha and a colour. Alpha and
// colour blend between keys, while the index holds until the next key, and -1 shows nothing.
TEST(Armature, ShowsWhatItsSlotsSay) {
    const auto armature =
        made({{{.name = "figure",
                .bones = {{"root", "", {}}},
                .slots = {{"one", "root", {{"body"}, {"head"}}}, {"marker", "root", {}}},
                .motions = {{.name = "turn",
                             .slots = {{"one",
                                        {{0, 0, 1, 0xFFFFFF}, {0.4, 1, 0.5, 0xFF8000}, {0.8, -1, 0.5, 0xFF8000}}}}}}}}})
            .build();
    Armature::Slot& slot = *armature->slot("one");
    const auto look = [&] {
        const auto image = std::dynamic_pointer_cast<Image>(slot.display());
        return fmt::format("{} {:.4g} {:06x}", image->width(), image->alpha(), image->color());
    };
    const Rect asDrawn = {-20, -80, 40, 80};
    EXPECT_EQ(armature->bounds(), asDrawn) << "an empty slot takes no room";
    armature->play("turn");
    armature->advance(0.2);
    // Half way to the key at 0.4: alpha is (1 + 0.5) / 2, green (255 + 128) / 2 = 191.5 rounds to
    // c0, and blue 127.5 rounds to 80.
    EXPECT_EQ(look(), "40 0.75 ffc080");
    armature->advance(0.2);
    EXPECT_EQ(look(), "30 0.5 ff8000");
    slot.setTint(0x999999);
    // The tint multiplies the motion's colour: 0x99 is 0.6 of 255, so ff becomes 99 and 80 becomes
    // 4d.
    EXPECT_EQ(look(), "30 0.5 994d00");
    armature->advance(0.5);
    EXPECT_EQ(armature->bounds(), Rect{});

    // A picture of the client's follows the bone by its own pivot; motions fade it but never take it back.
    slot.setTint(0xFFFFFF);
    // Set before the portrait is there, and must still apply to it.
    slot.setBlend(Blend::Add);
    const auto portrait = make<Image>(Texture::fromPixels(Pixels(64, 64)));
    portrait->setPivot(32, 32);
    slot.setDisplay(portrait);
    armature->play("turn");
    armature->advance(1);
    EXPECT_EQ(slot.display(), portrait);
    EXPECT_EQ(armature->childIndex(*portrait), 0);
    EXPECT_EQ(portrait->blend(), Blend::Add);
    EXPECT_EQ(armature->bounds(), (Rect{-32, -32, 64, 64}));
    EXPECT_EQ(portrait->alpha(), 0.5);
}

// An armature in a slot advances with its owner and takes up the owner's motions that it has by
// name. The horse has both; the lamp has neither and plays its own "burn", moving one unit a
// second.
TEST(Armature, ArmaturesInSlotsPlayAlong) {
    const auto armature =
        made({{{.name = "rider",
                .bones = {{"root", "", {}}, {"saddle", "root", {.y = -50}}},
                .slots = {{"horse", "root", {{"", "horse"}}}, {"lamp", "saddle", {{"", "lamp"}}}},
                .motions = {{.name = "wait", .plays = 0}, {.name = "jump", .next = "wait"}}},
               {.name = "horse",
                .bones = {{"root", "", {}}},
                .slots = {{"body", "root", {{"body"}}}},
                .motions =
                    {{.name = "wait", .plays = 0},
                     {.name = "jump", .bones = {{"root", {{0, {}}, {1, {.y = -100}}}}}, .labels = {{0, "neigh"}}}}},
               {.name = "lamp",
                .bones = {{"root", "", {}}},
                .slots = {{"light", "root", {{"head"}}}},
                .motions = {{.name = "burn", .seconds = 10, .bones = {{"root", {{0, {}}, {10, {.x = 10}}}}}}}}}})
            .build("rider");
    Armature& horse = *armature->slot("horse")->child();
    Armature& lamp = *armature->slot("lamp")->child();
    const auto told = listen(*armature), toldByHorse = listen(horse);
    armature->play("wait");
    armature->advance(1);
    armature->play("jump");
    armature->advance(0.5);
    EXPECT_EQ(horse.motion(), "jump");
    EXPECT_EQ(place(horse, "body"), "0 -50, 1 x 1");
    EXPECT_EQ(place(lamp, "light"), "1.5 0, 1 x 1") << "the lamp burns on through all motions of its rider";
    armature->advance(1);
    EXPECT_EQ(horse.motion(), "wait");
    EXPECT_THAT(*told, ElementsAre("> wait", "> jump", "> wait"));
    // The horse's "neigh" was passed, but an armature in a slot keeps its events to itself.
    EXPECT_THAT(*toldByHorse, IsEmpty());
    EXPECT_EQ(armature->slot("lamp")->display(), armature->slot("lamp")->child());
    EXPECT_EQ(lamp.y(), -50);
    armature->stop();
    armature->advance(1);
    // Stopping the rider stops the lamp too: 1 + 0.5 + 1 seconds had brought it to 2.5 before.
    EXPECT_EQ(place(lamp, "light"), "2.5 0, 1 x 1");
}

} // namespace
} // namespace stage
