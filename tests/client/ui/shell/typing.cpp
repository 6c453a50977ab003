/*
 * Types into text areas through simulated touches, keys and input method events, and checks what
 * is entered, what is shown and who gets touches and the back key meanwhile. A tap on an area
 * opens the strip, which is the stage's text input; text being composed appears only there, and
 * committed text reaches the area. Ending takes some frames after the strip has gone, and until
 * then input is still held back from the page and the application.
 */
#include "client/base/ApplicationController.h"
#include "client/ui/shell/InputTextManager.h"
#include "client/ui/shell/MainGpuSprite.h"
#include "stage/loop/Touch.h"
#include "stage/text/TextInput.h"
#include "tests/support/GameTest.h"

#include <SDL_keycode.h>

namespace {

class Typing : public GameTest {
protected:
    // The first call also starts the game and builds the page, so a test has to make an area
    // before it uses the hand.
    std::shared_ptr<InputTextDisplayArea> area(InputTextFormat format = {}, const std::string& text = "") {
        if (!page) {
            start();
            page = MainGpuSprite::instance()->addChildAtByPriority(stage::make<SpriteWrapper>(),
                                                                   DisplayPriorityKey::MEDIUM_HIGH);
            page->setTouchable(true);
            // Fills the page, so that a tap beside the areas hits it too and is counted.
            page->addChild(stage::make<QuadWrapper>(1136, 640))->setTouchable(true);
            page->on<stage::TouchEvent>([this] { ++touches; });
        }
        format.width = 400, format.height = 40;
        auto made = page->addChild(InputTextManager::instance().createTextArea(text, format));
        // Covers 300 to 700 by 300 to 340, so the point {500, 320} used by tap() is its middle.
        made->setPosition(300, 300);
        return made;
    }
    void tap() {
        hand.tap({500, 320});
        hand.untilIdle();
        // The tap that opened the strip does not count.
        touches = 0;
    }
    void end() {
        hand.key(SDLK_RETURN);
        hand.untilIdle();
    }
    [[nodiscard]] bool isStripShown() const { return stage.textInput()->visible(); }

    std::shared_ptr<SpriteWrapper> page;
    int touches = 0;
};

TEST_F(Typing, JapaneseGoesIntoTheTappedArea) {
    const auto name = area({.maxChars = 7}, "旅");
    tap();
    EXPECT_TRUE(isStripShown());
    hand.compose("に");
    hand.compose("にほん");
    hand.untilIdle();
    EXPECT_TRUE(hand.shows("旅にほん")); // in the strip
    EXPECT_EQ(name->text(), "旅");
    hand.type("日本");
    // One character, then two, then five would make eight; the limit of seven cuts the last one
    // off.
    hand.type("の空と海と");
    hand.untilIdle();
    EXPECT_EQ(name->text(), "旅日本の空と海");
    hand.compose("ひと");
    hand.key(SDLK_BACKSPACE); // the input method's own
    hand.compose("");
    // With nothing being composed, this one deletes from the text and leaves six characters. There
    // is then room for one of the two composed next.
    hand.key(SDLK_BACKSPACE);
    hand.compose("うみ");
    hand.tap({100, 500}); // what is still being composed is entered, as far as it fits
    hand.untilIdle();
    EXPECT_EQ(name->text(), "旅日本の空とう");
    EXPECT_FALSE(isStripShown());
    hand.type("x");
    hand.untilIdle();
    EXPECT_EQ(name->text(), "旅日本の空とう");
}

TEST_F(Typing, EachAreaHasItsRules) {
    // Complete tags are dropped, while a "<" that opens none stays. A ">" inside quotes does not
    // end a tag. "a12 3456" is reduced to its digits and then to four. Beyond six characters, five
    // and "..." are shown, though the text is kept whole.
    const struct {
        InputTextFormat format;
        const char *typed, *text, *shown;
    } CASES[] = {{{}, "a<b>c<", "ac<", "ac<"},
                 {{}, "<a href=\">\">x<\">", "x<\">", "x<\">"},
                 {{.maxChars = 4, .restrict = "0-9"}, "a12 3456", "1234", "1234"},
                 {{.displayMaxChars = 6}, "abcdef", "abcdef", "abcdef"},
                 {{.displayMaxChars = 6}, "abcdefg", "abcdefg", "abcde..."},
                 {{.isMasked = true}, "pass1", "pass1", "●●●●●"}};
    for (const auto& it : CASES) {
        const auto field = area(it.format);
        tap();
        hand.type(it.typed);
        hand.untilIdle();
        // The strip shows the text as typed, tags included, unless the area masks or restricts it.
        EXPECT_EQ(hand.shows(it.typed), !it.format.isMasked && !it.format.restrict);
        end();
        EXPECT_EQ(field->text(), it.text);
        EXPECT_EQ(field->childAt(0)->shown(), it.shown);
        EXPECT_EQ(stage.textInput()->text(), ""); // nothing stays behind
        hand.frames(30);
        // The next area takes the same place and must be the one tapped.
        field->removeFromParent(true);
    }
}

TEST_F(Typing, TouchesAndTheBackKeyWaitUntilItHasEnded) {
    const auto field = area();
    // Lies under {500, 500}, so a tap there would open the strip again if it got through.
    area()->setY(480); // no touch gets there either
    int backs = 0;
    ApplicationController::setOnTriggeredDeviceBackKey([&] { ++backs; });
    tap();
    hand.key(stage::BACK_KEY);
    hand.untilIdle();
    EXPECT_FALSE(isStripShown());
    hand.frames(10);
    hand.key(stage::BACK_KEY);
    hand.tap({500, 500});
    hand.untilIdle();
    EXPECT_FALSE(isStripShown());
    EXPECT_EQ(backs + touches, 0);

    // Typing again before that has passed keeps the strip.
    InputTextManager::instance().setTextArea(*field);
    hand.untilIdle();
    hand.frames(60);
    EXPECT_TRUE(isStripShown() && InputTextManager::isTyping());
    hand.tap({500, 500}); // beside the strip
    hand.untilIdle();
    EXPECT_FALSE(isStripShown());
    hand.frames(30);
    EXPECT_FALSE(InputTextManager::isTyping());
    hand.key(stage::BACK_KEY);
    hand.tap({100, 500});
    EXPECT_EQ(backs, 1);
    EXPECT_EQ(touches, 2);
}

TEST_F(Typing, EndsWhenItsDimIsDisposed) {
    area();
    int backs = 0;
    ApplicationController::setOnTriggeredDeviceBackKey([&] { ++backs; });
    // Once in the middle of typing and once while the end is already running.
    for (const bool isClosing : {false, true}) {
        tap();
        EXPECT_TRUE(isStripShown());
        if (isClosing) end();
        SpriteWrapper& layer = MainGpuSprite::instance()->getLayerByPriority(DisplayPriorityKey::HIGH);
        // The dim is the topmost child of this layer while the strip is open.
        layer.childAt(layer.numChildren() - 1)->removeFromParent(true);
        hand.frames(1);
        hand.untilIdle();
        EXPECT_FALSE(isStripShown());
        hand.key(stage::BACK_KEY);
        // Reads the count and clears it for the next round. The key must reach the application
        // again.
        EXPECT_EQ(std::exchange(backs, 0), 1);
        hand.frames(60); // a second press so soon would be ignored
    }
}

TEST_F(Typing, EndsWithThePageOfItsArea) {
    // Held here, so the text can still be read after the page has been disposed.
    const auto field = area();
    tap();
    page->removeFromParent(true);
    hand.type("x");
    hand.untilIdle();
    EXPECT_EQ(field->text(), "");
    hand.frames(1);
    hand.untilIdle();
    EXPECT_FALSE(isStripShown());
    hand.frames(30);
    EXPECT_FALSE(InputTextManager::isTyping());
}

} // namespace
