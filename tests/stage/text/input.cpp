/*
 * Drives a text input with notices, as a player would, and compares its text, what it shows and
 * the events it tells. The input hands its events to a queue instead of calling listeners at once,
 * and heard() runs that queue and returns what the listeners wrote. Whether take() returns true
 * matters as much as the text, since it says if the input kept the notice for itself. The last
 * test repeats the essentials on a whole stage, where keys and taps go through the stage first.
 */
#include "Canvas.h"
#include "stage/base/Retired.h"
#include "stage/loop/Touch.h"
#include "stage/system/System.h"
#include "stage/testing/Hand.h"
#include "stage/text/TextInput.h"

#include <SDL_keycode.h>
#include <gtest/gtest.h>

namespace stage {
namespace {

using Kind = Notice::Kind;

class TextInputTest : public ::testing::Test {
protected:
    TextInputTest() {
        input->setBox(300, 63);
        input->on<TextInput::Activated>([this] { told += "activated "; });
        input->on<TextInput::Changed>([this] { told += input->text() + " "; });
        input->on<TextInput::Deactivated>([this] { told += "deactivated "; });
    }

    bool type(std::string text) { return input->take({.kind = Kind::Text, .text = std::move(text)}); }
    bool key(int code, Kind kind = Kind::KeyDown) { return input->take({.kind = kind, .code = code}); }
    // What has been told since the last call.
    std::string heard() {
        // The queue is emptied before it is run, so a call that is added meanwhile waits for the
        // next heard().
        for (const auto& call : std::exchange(calls, {})) call();
        return std::exchange(told, "");
    }

    std::vector<std::function<void()>> calls;
    std::string told;
    // Declared after the queue and the string its callbacks write to, so it is destroyed before
    // them.
    std::shared_ptr<TextInput> input =
        make<TextInput>([this](std::function<void()> call) { calls.push_back(std::move(call)); });
};

TEST_F(TextInputTest, TellsLaterWhatThePlayerDoes) {
    EXPECT_FALSE(type("x"));
    EXPECT_FALSE(key('x'));
    input->setText("あい");
    input->activate();
    EXPECT_EQ(told, "");
    EXPECT_EQ(heard(), "activated ");
    input->activate();
    EXPECT_EQ(heard(), "activated ");

    EXPECT_TRUE(type("う"));
    key(SDLK_LEFT), key(SDLK_LEFT), key(SDLK_BACKSPACE);
    // The listener reads the text when it is run, not when the change was made. Typing and
    // deleting are two changes, but both tell the final text.
    EXPECT_EQ(heard(), "いう いう ");
    key(SDLK_HOME), key(SDLK_DELETE), key(SDLK_END), key(SDLK_DELETE);
    // Delete at the end of the text changes nothing, so only the first one is told.
    EXPECT_EQ(heard(), "う ");
    System::Record system;
    system.clipboard = "え\nお";
    input->take({.kind = Kind::KeyDown, .code = SDLK_v, .control = true});
    // The line break of the clipboard is dropped, as the field has one line.
    EXPECT_EQ(heard(), "うえお ");
    EXPECT_TRUE(key(SDLK_RETURN));
    EXPECT_EQ(heard(), "deactivated ");
    EXPECT_TRUE(key(SDLK_RETURN, Kind::KeyUp)); // its press was not for the page
    EXPECT_FALSE(key(SDLK_RETURN));
}

TEST_F(TextInputTest, LimitsHoldForThePlayerOnly) {
    struct Case {
        const char* restriction;
        int most;
        const char *set, *typed, *expected;
    };
    // The limit counts an emoji as two, and 0 means no limit: "ab" and the emoji make 4, so d and
    // e stay out. After "abc" the emoji would make 5, and typing stops there, though d alone would
    // fit. In a restriction a hyphen makes a range unless it is escaped or stands last.
    constexpr Case cases[] = {
        {nullptr, 0, "長いお名前", "😀です\n", "長いお名前😀です"},
        {nullptr, 4, "abc", "😀de", "abc"},
        {nullptr, 4, "ab", "😀de", "ab😀"},
        {nullptr, 2, "abcdef", "g", "abcdef"},
        {"0-9a-f", 0, "X", "g9Ａa-fF0", "X9af0"},
        {"a\\-z\\\\", 0, "", "abc-z\\", "a-z\\"},
        {"a-", 0, "", "ab-", "a-"},
        {"", 0, "", "a", ""},
    };
    input->activate();
    for (const Case& it : cases) {
        input->setRestriction(it.restriction ? std::optional<std::string>(it.restriction) : std::nullopt);
        input->setMaxChars(it.most);
        input->setText(it.set);
        type(it.typed);
        EXPECT_EQ(input->text(), it.expected) << it.typed;
    }
}

TEST_F(TextInputTest, WhatIsComposedIsShownButCountsOnlyWhenItIsEntered) {
    input->setText("勇者");
    input->activate();
    key(SDLK_HOME);
    // Home has put the caret in front, so the composed text is shown before the two letters while
    // text() stays as it was.
    input->take({.kind = Kind::Composing, .text = "ひかり", .caret = 3});
    EXPECT_EQ(input->shown(), "ひかり勇者");
    EXPECT_EQ(input->text(), "勇者");
    EXPECT_TRUE(key(SDLK_RETURN)); // chooses a candidate
    EXPECT_TRUE(input->isActive());
    type("光");
    EXPECT_EQ(input->text(), "光勇者");
    EXPECT_EQ(heard(), "activated 光勇者 ");

    // A player who taps elsewhere expects to keep what stands there.
    input->take({.kind = Kind::Composing, .text = "の"});
    // The press lies outside the 300 wide box. It enters the composed text first, then
    // deactivates, and returns false so that the page gets it too.
    EXPECT_FALSE(input->take({.kind = Kind::Press, .x = 500, .y = 10}));
    EXPECT_EQ(heard(), "光の勇者 deactivated ");
}

TEST_F(TextInputTest, IsDrawnWithItsCaretInSight) {
    testing::Canvas page(320, 280);
    page.quad({}, {0, 0, 320, 280}, 0xF0E8D8);
    input->activate();
    const auto draw = [&](double y) { page.draw(*input, 10, y); };
    input->setText("短い名前");
    draw(0);
    input->take({.kind = Kind::Composing, .text = "へんかん", .caret = 4});
    draw(70);
    input->setText("とても長い名前のユニオン");
    draw(140);
    // Drawing left the input at 10, 140; at 0, 0 the press is measured from the corner of the box.
    input->setPosition(0, 0);
    input->take({.kind = Kind::Press, .x = 1, .y = 30}); // on the first letter in sight
    type("X");
    // The long text is scrolled to its caret, so the first letter in sight is not the first of the
    // text. The 12 bytes are four kana of three bytes: X must stand further from the end than
    // that.
    EXPECT_GT(input->text().find('X'), 0U);
    EXPECT_LT(input->text().find('X'), input->text().size() - 12);
    input->setText("secret");
    input->setMasked(true);
    draw(210);
    EXPECT_EQ(input->shown(), "●●●●●●");
    page.save("text-input");

    input->dispose();
    // The activation and the typed X are still queued here; once the input is disposed, running
    // them tells nothing.
    EXPECT_EQ(heard(), "");
    EXPECT_FALSE(type("x"));
}

TEST(TextInputOnStage, HasEveryKeyWhileItIsActive) {
    Stage stage({.display = Settings::Display::None, .byHand = true});
    testing::Hand hand(stage);
    int keys = 0;
    stage.on<KeyDown>([&] { ++keys; });
    stage.textInput()->setBox(300, 63);
    stage.textInput()->setVisible(true);
    stage.textInput()->activate();
    hand.type("名前");
    hand.key(SDLK_BACKSPACE);
    // The first back key is kept by the input and closes it; the second one reaches the stage and
    // is counted.
    hand.key(BACK_KEY);
    EXPECT_EQ(stage.textInput()->text(), "名");
    EXPECT_EQ(keys, 0);
    hand.key(BACK_KEY);
    EXPECT_EQ(keys, 1);

    stage.textInput()->activate();
    hand.tap(Point{10, 10});
    EXPECT_TRUE(stage.textInput()->isActive());
    hand.tap(Point{10, 100});
    EXPECT_FALSE(stage.textInput()->isActive());
}

} // namespace
} // namespace stage
