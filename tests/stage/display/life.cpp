// Objects are added, moved, clipped and disposed at random, also by their own handlers. Whatever happens, links,
// measured boxes and noted changes must be what a look at the whole tree says.
#include "stage/display/Quad.h"
#include "stage/render/Painter.h"
#include "tests/support/StageTest.h"

#include <random>

using namespace stage;

namespace {

// Notes all that reaches the GPU.
struct Notes final : Painter {
    // Flat numbers, so that two pictures compare as plain sequences. Colours are never negative,
    // which keeps a quad apart from the -1 of a clip's start; a lone -2 is its end.
    std::vector<double> seen;

    void note(const DrawState& state, const Rect& area, double more) {
        const Matrix& m = state.matrix;
        seen.insert(seen.end(),
                    {m.a, m.b, m.c, m.d, m.tx, m.ty, state.alpha, area.x, area.y, area.width, area.height, more});
    }
    void quad(const DrawState& state, const Rect& area, std::uint32_t color) override { note(state, area, color); }
    void image(const DrawState&, const Rect&, const Texture&, const Look&) override {}
    void pushClip(const DrawState& state, const Rect& area) override { note(state, area, -1); }
    void popClip() override { seen.push_back(-2); }
    void pushGroup(const DrawState&) override {}
    void popGroup() override {}
    // Nothing is skipped as out of view, so changes far outside are recorded too.
    [[nodiscard]] bool sees(const DrawState&, const Rect&) const override { return true; }
    [[nodiscard]] double pixelScale() const override { return 1; }
};

class Life : public StageTest {
protected:
    // Handlers hold this and use _random and _all, so the objects are disposed while these members
    // still stand.
    ~Life() override {
        for (const auto& it : _all) it->dispose();
    }

    // Gives 0 to end - 1; end must be above 0.
    int below(int end) { return static_cast<int>(_random() % static_cast<unsigned>(end)); }
    // Picks one of the places from first to 14, so _all has to hold 15 objects. The default spares
    // the root at 0. The reference lets change() put a new object in a place; the old one then
    // lives on only as long as something else holds it.
    std::shared_ptr<DisplayObject>& any(int first = 1) {
        return _all[static_cast<std::size_t>(first + below(15 - first))];
    }
    std::shared_ptr<DisplayObject> made() {
        if (below(2)) return make<Quad>(10 + below(9), 20);
        return make<Container>();
    }

    // Makes one random change. Nothing keeps object and other apart: they may be the same, or one
    // may be inside the other.
    void change() {
        const auto object = any(), other = any(0); // the root stays where it is
        // Null when other is a quad.
        auto* const container = dynamic_cast<Container*>(other.get());
        // Handlers make changes of their own, which can set off more handlers. The count ends this
        // after 20 in a round; the test sets it back to 0.
        const auto again = [this] {
            if (_handled++ < 20) change();
        };
        // Only the chosen entry runs, and it runs before this call returns, so it may refer to the
        // locals. The handlers outlive the call and get a copy of again, which holds nothing but
        // this.
        const std::function<void()> changes[] = {
            [&] { container->addChild(object); },
            [&] { container->addChildAt(object, static_cast<std::size_t>(below(5))); },
            [&] { container->removeChildren(below(3), below(4) - 1, below(10) == 0); },
            [&] { container->setChildIndex(*object, static_cast<std::size_t>(below(5))); },
            [&] {
                container->setClip(below(2) ? std::optional(Rect{0, 0, 10.0 * below(9), 40}) : std::nullopt);
            },
            [&] { object->removeFromParent(below(8) == 0); },
            [&] { object->setX(below(100)); },
            [&] { object->setScaleX(below(5) - 1); },
            [&] { object->setVisible(below(3) > 0); },
            [&] { object->setAlpha(below(4) / 3.0); },
            [&] { object->setWidth(below(200) - 20); },
            [&] { object->on<AddedToStage>(again); },
            [&] { object->on<RemovedFromStage>(again); },
            [&] { object->on<FrameEvent>(again); },
            [&] { object->offAll(); },
            [&] { any() = made(); },
        };
        const int chosen = below(static_cast<int>(std::size(changes)));
        // The first five entries use container and are left out when it is null. An entry that
        // needs it has to stand among them, and the 5 must grow along.
        if (chosen >= 5 || container) changes[chosen]();
    }

    // Works out an object's box afresh from its children, as a measure for what bounds()
    // remembers. No value means nothing to measure, which differs from a box of size zero: that
    // one would pull the joined box towards its own place.
    static std::optional<Rect> measured(const DisplayObject& object) {
        const auto* const container = dynamic_cast<const Container*>(&object);
        if (object.isDisposed()) return std::nullopt;
        if (!container || container->clip()) return object.content();
        std::optional<Rect> all;
        for (const auto& child : container->children()) {
            EXPECT_EQ(child->parent(), container);
            if (const auto box = measured(*child)) {
                // A child's box is in its own coordinates; its matrix brings it into those of the
                // container before the boxes are joined.
                const Rect here = child->matrix().boxOf(*box);
                all = all ? all->joined(here) : here;
            }
        }
        return all;
    }

    // A fixed seed gives the same choices in each run, so a failure can be repeated.
    std::mt19937 _random{1};
    std::vector<std::shared_ptr<DisplayObject>> _all;
    int _handled = 0;
};

TEST_F(Life, LeavesEverythingInOrder) {
    _all.push_back(_root);
    // With the root this makes the 15 that any() counts on.
    for (int i = 0; i < 14; ++i) _all.push_back(made());
    std::vector<double> shown;
    for (int i = 0; i < 20'000 && !HasFailure(); ++i) {
        _handled = 0;
        deliver(Delivery::Timer, [this] { change(); });
        // About one round in twenty also sends a frame, which shares the count of 20 with the
        // change before it.
        if (below(20) == 0) DisplayTree::sendFrame(0.1);
        for (const auto& it : _all) {
            // An object with nothing to measure must answer with the zero box. Position and scale
            // change only along x here, so x and width are what is compared.
            const Rect now = it->bounds(), right = measured(*it).value_or(Rect{});
            EXPECT_NEAR(now.x, right.x, 1e-6);
            EXPECT_NEAR(now.width, right.width, 1e-6);
            EXPECT_TRUE(!it->parent() || it->parent()->childIndex(*it) >= 0);
        }
        Notes notes;
        if (_root->visible() && _root->alpha() > 0) _root->draw(notes, {_root->matrix(), _root->alpha()});
        // If the tree notes no change, drawing it again must give the same numbers as the last
        // picture. The reverse is not asked: a change may be noted without anything looking
        // different.
        EXPECT_TRUE(_root->tree()->changed() || notes.seen == shown);
        if (!_root->tree()->changed()) continue;
        // Clears the note of changes; shown has to be replaced together with it, or later rounds
        // would compare with a picture that is out of date.
        DisplayTree::pictureDrawn();
        shown = notes.seen;
    }
    // Such errors come from the random choice of object and parent and are expected; any others
    // stay in the list.
    std::erase_if(_errors, [](const std::string& it) { return it.starts_with("an object cannot be added to itself"); });
}

} // namespace
