// The hands of the random player: somebody who touches everything, at any moment, and prefers what is new. Knows the
// screen alone; what befalls the line, the server and the process is the business of RandomPlayer.
#pragma once

#include "stage/loop/Lockstep.h"
#include "stage/testing/Hand.h"

#include <deque>
#include <functional>
#include <map>
#include <random>
#include <set>
#include <string>
#include <vector>

[[nodiscard]] int fromEnvironment(const char* name, int usual);

class Roamer final {
public:
    Roamer(stage::Stage& stage, unsigned seed) : _stage(stage), _random(seed) {}

    // One move: mostly a tap where it has an effect, else one too early, two at once, a drag, the back key under a
    // resting finger. Line and disk are slow now and then.
    void roam();
    // Follows a way, mostly to its end: "icon_friend フレンド検索 =300799819 検索する". A step is a part of the class,
    // name or words of a control, of which any is tapped; those with "=" fill the text fields in turn.
    void follow(const std::string& steps);
    // As somebody who only wants to get home. Throws when that takes longer than any quest or the tutorial.
    void findTheWayHome();
    void findTheWayBack(); // the same from the title, but an interrupted quest or the tutorial is far enough
    [[nodiscard]] bool isHome() const; // nothing lies over it, and nothing is under way
    [[nodiscard]] static std::string_view pageName();

    void pass(int frames);
    void hideFor(int seconds); // the window
    void tapSomewhere();

    template <class List> [[nodiscard]] const auto& anyOf(const List& list) {
        return list[static_cast<std::size_t>(upTo(static_cast<int>(std::size(list)) - 1))];
    }
    [[nodiscard]] int upTo(int most);
    [[nodiscard]] bool oneIn(int count) { return upTo(count - 1) == 0; }
    void note(const std::string& what);
    [[nodiscard]] std::string lastMoves() const;
    [[nodiscard]] std::size_t digest() const { return _digest; }   // of all moves so far
    [[nodiscard]] double played() const { return _frames / 30.0; } // seconds with the window shown

    std::vector<std::string> words;           // of buttons that lead on or out, beside "OK", "閉じる" and their like
    std::function<void(int)> secondsPassed;   // also while the window is hidden
    std::function<void()> framePassed;        // may throw, to end a move in its middle
    std::function<void()> looked;             // before each move
    static inline std::set<std::string> seen; // by everybody in this process: names of pages, classes of other views

private:
    struct Target {
        stage::Point place;
        std::string name;
        stage::Point reach = {}; // from the middle of a board or a list, whose parts may not listen themselves
    };
    [[nodiscard]] std::vector<Target> targets(std::string_view partOfName = "") const;
    [[nodiscard]] Target within(Target target);
    [[nodiscard]] Target somewhere();
    [[nodiscard]] std::string where() const;
    void look();
    void settle();
    void waitUntilFree();
    void press(stage::Point place);
    void lift();
    void tap(const Target& target);
    bool tap(const std::string& text);
    void goBack();
    void drag();
    void drag(stage::Point from, stage::Point to);
    void pressAndWait();
    void type();
    void type(const std::string& text);
    bool takeStep(const std::string& step, std::size_t field);
    bool fight();
    bool followTutorial();
    void goOn(bool givesUp);

    stage::Stage& _stage;
    stage::testing::Hand _hand{_stage};
    stage::Lockstep _lockstep;
    std::mt19937 _random;
    std::map<std::string, int> _touched; // how often, by page, dialog and control
    std::deque<std::string> _lastMoves;
    std::size_t _digest = 0;
    int _frames = 0;
    int _lineStalls = 0, _diskStalls = 0; // for so many frames more
};
