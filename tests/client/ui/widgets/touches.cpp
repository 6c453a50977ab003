/*
 * Puts buttons of several kinds through the same touches and checks which of them count as a tap,
 * a long touch or nothing, then how buttons and sprites show their states, tints and swelling. The
 * parameterized fixture builds a fresh board for each case: something touchable at the bottom, a
 * holder above it, and the button in the holder. Taps and long touches are heard at the holder, so
 * they must travel up from the button. What happened is gathered in one string and compared at the
 * end of the case.
 */
#include "client/ui/shell/ConnectingView.h"
#include "client/ui/shell/MainGpuSprite.h"
#include "client/ui/widgets/slicedButtons.h"
#include "tests/support/GameTest.h"

namespace {

stage::TexturePtr picture(int width = 100, int height = 60) {
    return stage::Texture::fromPixels(stage::Pixels(width, height));
}

// Every kind of button as the player meets it.
struct Kind {
    const char* name;
    // Builds the button only when called, inside a running test, so that each case gets its own
    // button and textures.
    std::function<std::shared_ptr<stage::Container>()> make;
    // Where this is false, holding for long gives neither a long touch nor a tap.
    bool hasLongTouch;
};
// Lets the test framework print a parameter by its name.
std::ostream& operator<<(std::ostream& out, const Kind& kind) {
    return out << kind.name;
}

// Declared before the table whose builders use it.
const ButtonLabel LABEL{.label = "OK", .bounds = {0, 0, 100, 60}};

const Kind KINDS[] = {
    {"plain", [] { return stage::make<ButtonWrapper>(ButtonStates{.upState = picture()}); }, true},
    {"mounted",
     [] {
         return stage::make<ToggleTextureMountedButton>(
             ButtonStates{.upState = picture(), .downState = picture(), .disableState = picture()}, picture(20, 20));
     },
     true},
    {"labelled",
     [] {
         return stage::make<TextFieldMountedButton>(ButtonStates{.upState = picture(), .downState = picture()}, LABEL);
     },
     true},
    {"nine pieces",
     [] {
         const Scale9Texture texture(picture(30, 30), {10, 10, 10, 10});
         return stage::make<Scale9ButtonBase>(SlicedStates<Scale9Image>{texture, texture, texture}, 100, 60);
     },
     false},
    {"three pieces",
     [] {
         const Scale3Texture texture(picture(30, 60), 10, 10);
         return stage::make<TextFieldMountedScale3Button>(SlicedStates<Scale3Image>{texture, texture}, 100, 60, LABEL);
     },
     false},
};

class Buttons : public GameTest, public testing::WithParamInterface<Kind> {
protected:
    // A new button over something else that can be touched.
    void place() {
        told.clear();
        const auto board = MainGpuSprite::instance()->addChildAtByPriority(stage::make<SpriteWrapper>(),
                                                                           DisplayPriorityKey::VERY_HIGH);
        board->setTouchable(true);
        // Lies under the button and reports a touch only if the button lets it through.
        const auto below = board->addChild(stage::make<QuadWrapper>(400, 400));
        below->setTouchable(true);
        below->on<stage::TouchEvent>([this](const stage::TouchEvent& event) {
            if (event.touch.phase == stage::Phase::Began) told += "below ";
        });
        holder = board->addChild(stage::make<SpriteWrapper>());
        holder->setTouchable(true);
        holder->on<stage::Triggered>([this] { told += "tap "; });
        holder->on<LongTouched>([this] { told += "long "; });
        button = holder->addChild(GetParam().make());
        // With a size of 100 x 60 the button covers 100 to 200 across and 100 to 160 down, so the
        // default press at (150, 130) meets its middle.
        button->setPosition(100, 100);
    }
    void enable(bool value) const {
        // The plain and the sliced buttons are reached through different types, and only the
        // matching cast has an effect.
        if (auto* const plain = dynamic_cast<ButtonWrapper*>(button.get())) plain->setEnabled(value);
        if (auto* const sliced = dynamic_cast<SlicedButton*>(button.get())) sliced->setEnabled(value);
    }

    void press(double x = 150, double y = 130) { hand.press(at = {x, y}); }
    void move(double x, double y = 0) { hand.move(at = {at.x + x, at.y + y}); }
    // Steps of an eighth of a second are exact in binary, so 0.5 is four frames and ends right at
    // the limit for a long touch.
    void hold(double seconds) { hand.frames(static_cast<int>(seconds * 8), 0.125); }

    std::shared_ptr<SpriteWrapper> holder;
    std::shared_ptr<stage::Container> button;
    stage::Point at;
    std::string told;
};

// Counts how often the button is told of a tap that was used up although its touch had been
// cancelled.
struct Listening final : stage::Button {
    Listening() : Button(picture()) {}
    void spentTap() override { ++sounds; }
    int sounds = 0;
};

TEST_F(GameTest, OnlyThePressThatBeganAChangeIsHeardAtItsLift) {
    start();
    const auto button =
        MainGpuSprite::instance()->addChildAtByPriority(stage::make<Listening>(), DisplayPriorityKey::VERY_HIGH);
    for (const bool isOwn : {false, true}) {
        // In the second round the cancelling happens while the press itself is being handled. The
        // button then stays down until the lift and is told once; in the first round it comes up
        // at the cancel and hears nothing.
        if (isOwn) button->on<stage::TouchEvent>([this] { stage.cancelTouch(); });
        hand.press({50, 30});
        stage.cancelTouch();
        EXPECT_EQ(button->isDown(), isOwn);
        hand.lift();
        EXPECT_FALSE(button->isDown());
        EXPECT_EQ(button->sounds, isOwn ? 1 : 0);
    }
}

TEST_P(Buttons, TellTapsFromAllElse) {
    start();
    using Do = std::function<void()>;
    const Do down = [this] { press(); }, up = [this] { hand.lift(); };
    const auto moved = [this](double x, double y = 0) { return Do([=, this] { move(x, y); }); };
    const auto held = [this](double seconds) { return Do([=, this] { hold(seconds); }); };
    const auto enabled = [this](bool value) { return Do([=, this] { enable(value); }); };
    // Taking away without disposing leaves the button usable, since the fixture still holds it.
    const Do takenAway = [this] { button->removeFromParent(); }, putBack = [this] { holder->addChild(button); };
    const Do thrownAway = [this] { button->removeFromParent(true); };
    // Shown and hidden within one step, so the veil is gone again before the lift; the press under
    // it is lost all the same.
    const Do veil = [] {
        ConnectingView::instance().show();
        ConnectingView::instance().hide();
    };
    const Do veilAtPress = [&] { holder->on<stage::TouchEvent>(veil); };
    // Kinds without a long touch are expected to stay silent, so one table serves all of them.
    const std::string longTouch = GetParam().hasLongTouch ? "long " : "";

    // A finger may leave the button, from 195 to 220 past the edge at 200, and still tap. Going 20
    // out and 15 back spoils it, though that ends 5 from the start. Holding for 0.375 seconds is
    // still a tap, 0.5 is a long touch, told once however long it lasts. A press that was broken
    // must not come back to life, neither by enabling the button nor by putting it back.
    const struct {
        const char* what;
        std::vector<Do> touches;
        std::string told;
    } CASES[] = {
        {"a tap", {down, up}, "tap "},
        {"two taps", {down, up, down, up}, "tap tap "},
        {"a trembling finger", {down, moved(10), moved(-10, 5), up}, "tap "},
        {"a finger that ends beside it", {[this] { press(195); }, moved(25), up}, "tap "},
        {"there and back, too far", {down, moved(20), moved(-15), up}, ""},
        {"a drag, then a tap", {down, moved(30), moved(-30), up, down, up}, "tap "},
        {"a slow tap", {down, held(0.375), up}, "tap "},
        {"a long touch", {down, held(0.5), held(1), up}, longTouch},
        {"a long touch, then a tap", {down, held(0.5), up, down, up}, longTouch + "tap "},
        {"disabled", {enabled(false), down, held(0.5), up}, "below "},
        {"disabled under the finger", {down, enabled(false), held(0.5), up}, ""},
        {"disabled and enabled under the finger", {down, enabled(false), enabled(true), held(0.5), up}, ""},
        {"enabled once more", {down, enabled(true), up}, "tap "},
        {"enabled again", {enabled(false), enabled(true), down, up}, "tap "},
        {"taken away under the finger", {down, takenAway, up, putBack, held(0.5), down, up}, "tap "},
        {"a veil under the finger", {down, veil, up}, ""},
        {"a veil under a finger that stays", {down, veil, held(1), up, down, up}, "tap "},
        {"a press that brings a veil", {veilAtPress, down, up}, ""},
        {"a long press that brings a veil", {veilAtPress, down, held(1), up}, ""},
        {"thrown away under the finger", {down, thrownAway, held(0.5), up}, ""},
    };
    for (const auto& it : CASES) {
        SCOPED_TRACE(it.what);
        place();
        for (const Do& touch : it.touches) touch();
        EXPECT_EQ(told, it.told);
        // The holder's parent is the board, so this clears the whole case away before the next
        // one.
        holder->parent()->removeFromParent(true);
    }
}

// A button closes its dialog, and its own last steps must still find it.
TEST_P(Buttons, MayEndInTheirOwnTap) {
    start();
    place();
    button->on<stage::Triggered>([this] {
        // Disposes the holder and with it the button whose event is still running; the reset then
        // gives up the fixture's own hold on it. The holder must hear no tap afterwards.
        holder->removeFromParent(true);
        button.reset();
    });
    press();
    hand.lift();
    EXPECT_EQ(told, "");
}
INSTANTIATE_TEST_SUITE_P(AllKinds, Buttons, testing::ValuesIn(KINDS));

using Looks = GameTest;

TEST_F(Looks, ATexturedButtonShowsItsStates) {
    start();
    const stage::TexturePtr up = picture(), down = picture(), disabled = picture(), selected = picture(),
                            later = picture();
    const auto button = stage::make<ToggleTextFieldMountedButton>(
        ButtonStates{.upState = up, .downState = down, .disableState = disabled, .selectedState = selected}, LABEL);
    button->setEnabled(false);
    // The disabled look lies as a further picture on top of the face, and enabling takes it off
    // again.
    EXPECT_EQ(std::dynamic_pointer_cast<ImageWrapper>(button->face()->children().back())->texture(), disabled);
    button->setEnabled(true);
    EXPECT_EQ(button->face()->numChildren(), 1u);

    button->setSelected(true);
    EXPECT_EQ(button->background()->texture(), selected);
    button->setOriginalUpState(later);
    // A new up state is only remembered while the button is selected, and appears once the
    // selection ends.
    EXPECT_EQ(button->background()->texture(), selected);
    button->setSelected(false);
    EXPECT_EQ(button->background()->texture(), later);
    button->setOriginalUpState(up);
    EXPECT_EQ(button->background()->texture(), up);
}

TEST_F(Looks, ATintRunsDownToAllPictures) {
    start();
    const auto sprite = stage::make<SpriteWrapper>();
    // Each addChild returns the child that was added, so board is the sliced image, two levels
    // below the sprite.
    const auto board = sprite->addChild(stage::make<SpriteWrapper>())
                           ->addChild(stage::make<Scale3Image>(Scale3Texture(picture(30, 30), 10, 10), 100));
    const auto button =
        sprite->addChild(stage::make<TextureMountedButton>(ButtonStates{.upState = picture()}, picture()));
    const auto text = sprite->addChild(TextFieldUtil::create("a"));
    const auto colorOf = [](const auto& object) { return std::dynamic_pointer_cast<stage::Quad>(object)->color(); };
    sprite->setColor(0x123456);
    // Stretching after the tint must not lose it on the pieces.
    board->setStretchedWidth(50);
    EXPECT_EQ(colorOf(board->children().back()), 0x123456u);
    // The tint of a container passes by texts and buttons; a button takes a color only when it is
    // set on the button itself.
    EXPECT_EQ(text->color(), 0xFFFFFFu);
    EXPECT_EQ(colorOf(button->background()), 0xFFFFFFu);
    // One above the largest color, so it is cut to white, and -1 is cut to black. The button hands
    // its color on to its background and to the picture mounted on it.
    button->setColor(0x1000000);
    EXPECT_EQ(button->color(), 0xFFFFFF);
    button->setColor(-1);
    EXPECT_EQ(colorOf(button->background()), 0u);
    EXPECT_EQ(colorOf(button->children().back()), 0u);
}

// Growing, shrinking, and then the tap.
TEST_F(Looks, AButtonMaySwellBeforeItsFirstTap) {
    start();
    const Scale3Texture piece(picture(30, 60), 10, 10);
    const std::shared_ptr<stage::Container> buttons[] = {
        stage::make<ButtonWrapper>(ButtonStates{.upState = picture(), .useSelectedAnimationFlag = true}),
        stage::make<Scale3ButtonBase>(
            SlicedStates<Scale3Image>{.upState = piece, .downState = piece, .useSelectedAnimationFlag = true}, 100,
            60)};
    for (const auto& button : buttons) {
        hand.frames(30);
        MainGpuSprite::instance()->addChildAtByPriority(button, DisplayPriorityKey::VERY_HIGH);
        int taps = 0;
        button->on<stage::Triggered>([&] { ++taps; });
        hand.tap({50, 30});
        // It grows to 1.1 within 0.1 seconds, fast at first: halfway through the time it already
        // has 0.0875 of the 0.1. Half of the shrinking is then done after 0.025 seconds.
        for (const double scale : {1.0875, 1.1, 1.05}) {
            EXPECT_EQ(taps, 0);
            hand.frames(1, scale == 1.05 ? 0.025 : 0.05);
            EXPECT_NEAR(button->scaleX(), scale, 1e-9);
            // It swells around its middle, so at 1.1 it moves left by 0.1 * 50 = 5.
            EXPECT_NEAR(button->x(), (1 - scale) * 50, 1e-9);
        }
        // Slightly more than the 0.025 seconds that remain, so that the end is surely passed; only
        // then is the tap told.
        hand.frames(1, 0.026);
        EXPECT_EQ(taps, 1);
        EXPECT_NEAR(button->scaleX(), 1, 1e-9);
        hand.tap({50, 30});
        // The second tap counts at once, with no swelling before it.
        EXPECT_EQ(taps, 2);
        button->removeFromParent(true);
    }
}

TEST_F(Looks, AContainerTellsALongTouchOnce) {
    start();
    int calls = 0;
    const auto sprite =
        MainGpuSprite::instance()->addChildAtByPriority(stage::make<SpriteWrapper>(), DisplayPriorityKey::VERY_HIGH);
    sprite->addChild(stage::make<QuadWrapper>(100, 100))->setTouchable(true);
    sprite->setTouchable(true);
    sprite->setLongTouchCallback([&] { calls += 100; });
    // A new callback replaces the one before it, so the 100 never shows up in the count.
    sprite->setLongTouchCallback([&] { ++calls; });
    const auto touch = [&](double seconds, double moved = 0) {
        hand.press({50, 50});
        if (moved != 0) hand.move({50 + moved, 50});
        // Rounded, because a product such as 0.69 * 100 can come out just below the whole number
        // and would lose a frame.
        hand.frames(static_cast<int>(std::round(seconds * 100)), 0.01);
        hand.lift();
        return std::exchange(calls, 0);
    };
    EXPECT_EQ(touch(0.69), 0);
    EXPECT_EQ(touch(2), 1);
    // A move of a single point is enough to rule out the long touch here.
    EXPECT_EQ(touch(2, 1), 0);
    sprite->setLongTouchCallback(nullptr);
    EXPECT_EQ(touch(2), 0);
}

} // namespace
