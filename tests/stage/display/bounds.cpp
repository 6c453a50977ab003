/*
 * Checks the boxes, conversions and child lists of display objects. The fixture hangs the
 * container _box on the root, and quad() puts rectangles into it. The tests change one thing at a
 * time and ask again, so a measured box that was kept too long shows up as a wrong answer.
 */
#include "stage/display/Quad.h"
#include "tests/support/StageTest.h"

#include <numbers>

using namespace stage;

namespace {

class Bounds : public StageTest {
protected:
    std::shared_ptr<Container> _box = _root->addChild(make<Container>());
    std::shared_ptr<Quad> quad(double x, double y, double width, double height) {
        auto quad = _box->addChild(make<Quad>(width, height, 0xFFFFFF));
        quad->setPosition(x, y);
        return quad;
    }
};

// Turning by a quarter goes through sines and cosines that are not exact, so equality would be too
// strict.
void expectNear(const Rect& a, const Rect& b) {
    EXPECT_NEAR(a.x, b.x, 1e-9);
    EXPECT_NEAR(a.y, b.y, 1e-9);
    EXPECT_NEAR(a.width, b.width, 1e-9);
    EXPECT_NEAR(a.height, b.height, 1e-9);
}

TEST_F(Bounds, OfContainers) {
    EXPECT_EQ(_box->bounds(), (Rect{0, 0, 0, 0}));
    const auto a = quad(10, 20, 30, 40);
    const auto unseen = quad(100, 0, 10, 10);
    unseen->setVisible(false);
    unseen->setAlpha(0);
    _box->addChild(make<Container>())->setPosition(-500, -500); // empty ones add nothing
    // Unseen objects count too: x runs from 10 to 110 and y from 0 to 60.
    EXPECT_EQ(_box->bounds(), (Rect{10, 0, 100, 60}));

    // a now reaches to x = 70, still within the 110 of the other, so the box shows the new width
    // only once the other is disposed.
    a->setWidth(60);
    EXPECT_EQ(_box->bounds(), (Rect{10, 0, 100, 60}));
    unseen->dispose();
    EXPECT_EQ(_box->bounds(), (Rect{10, 20, 60, 40}));

    _box->setClip(Rect{0, 0, 5, 1000});
    // A clip takes the place of the content's box, even though a lies wholly outside it.
    EXPECT_EQ(_box->bounds(), (Rect{0, 0, 5, 1000}));
    a->setHeight(4000);
    _box->setClip(std::nullopt);
    EXPECT_EQ(_box->bounds(), (Rect{10, 20, 60, 4000})) << "what changed behind the clip was not forgotten";
}

TEST_F(Bounds, WidthsSetTheScale) {
    const auto a = quad(0, 0, 50, 10);
    // After this the scale is 0, so the next width has to be worked out from the unscaled 50: 100
    // / 50 = 2.
    _box->setWidth(0);
    EXPECT_EQ(_box->width(), 0);
    EXPECT_EQ(a->width(), 50);
    _box->setWidth(100);
    EXPECT_EQ(_box->scaleX(), 2);
    _box->setWidth(-100);
    EXPECT_EQ(_box->scaleX(), -2);
    EXPECT_EQ(_box->width(), 100);
    _box->setWidth(0.0 / 0.0);
    EXPECT_EQ(_box->scaleX(), 0);
    const auto empty = _root->addChild(make<Container>());
    // Without content there is no width to divide by, and the scale stays as it was.
    empty->setWidth(70);
    EXPECT_EQ(empty->scaleX(), 1);
}

TEST_F(Bounds, TurnAndScaleAboutThePivot) {
    const auto a = quad(100, 100, 20, 10);
    a->setPivot(10, 5);
    a->setRotation(std::numbers::pi / 2);
    a->setScale(2);
    // About its pivot the quad spans -10 to 10 by -5 to 5. Doubled and turned by a quarter this is
    // -10 to 10 by -20 to 20, and the position adds 100 to both.
    expectNear(a->bounds(_box.get()), {90, 80, 20, 40});
    _root->setScale(3);
    _box->setPosition(7, 7);
    // Only the 7, 7 of _box is added: the root's own scale does not count inside the root.
    expectNear(a->bounds(_root.get()), {97, 87, 20, 40});
    const auto other = _root->addChild(make<Container>());
    other->setPosition(90, 80);
    const Point p = a->convert({0, 10}, *other); // the corner at the lower left turns to the upper left
    EXPECT_NEAR(p.x, 7, 1e-9);
    EXPECT_NEAR(p.y, 7, 1e-9);
    other->setScaleX(0);
    EXPECT_EQ(a->convert({0, 0}, *other), (Point{0, 0})) << "what cannot be undone gives a point, not a fault";

    other->setScaleX(1);
    // The way from a to other must turn round at the root without passing through its matrix,
    // since a scale of 0 could not be undone.
    _root->setScale(0); // a page that opens from nothing lays itself out all the same
    expectNear(a->bounds(other.get()), {7, 7, 20, 40});
    EXPECT_NEAR(a->convert({0, 10}, *other).x, 7, 1e-9);
}

TEST_F(Bounds, ChildrenKeepTheirOrder) {
    const auto a = quad(0, 0, 1, 1), b = quad(0, 0, 1, 1), c = quad(0, 0, 1, 1);
    // Adding a child again moves it to the end: b, c, a. The index 1 then gives b, a, c.
    _box->addChild(a);
    EXPECT_EQ(_box->childIndex(*a), 2);
    _box->setChildIndex(*a, 1);
    EXPECT_EQ(_box->childIndex(*c), 2);
    EXPECT_EQ(_box->removeChild(*_root), nullptr);
    EXPECT_THROW(_box->addChild(_root), std::invalid_argument);
    EXPECT_THROW(_box->addChild(_box), std::invalid_argument);
    EXPECT_THROW(_box->addChild(std::make_shared<Container>()), std::invalid_argument) << "would go in its own handler";
    b->on<RemovedFromStage>([&] { _box->addChild(b); }); // wants to stay; whoever takes it has it alone
    // b's handler puts it back into _box in the middle of this move; the move to the root must win
    // and leave only a and c there.
    _root->addChild(b);
    EXPECT_EQ(_box->childIndex(*b), -1);
    EXPECT_EQ(_box->numChildren(), 2u);
    b->off<RemovedFromStage>();
    _box->addChildAt(b, 0);
    _box->removeChildren(1);
    EXPECT_EQ(_box->numChildren(), 1u);
    EXPECT_EQ(b->parent(), _box.get());
}

} // namespace
