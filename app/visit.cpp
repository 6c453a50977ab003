/*
 * Walks through the game from the first notice to the home page, as a new player would, and leaves
 * a PNG of each stage of the way. Each step waits for a text on the screen, lets the page settle,
 * and only then takes a picture or taps, so the steps must stand in the order in which the game
 * shows its pages. The tutorial is left to a Newcomer, which touches while this code looks on and
 * takes pictures. Both have a hand of their own on the one stage. An exception ends the visit
 * early.
 */
#include "app/visit.h"

#include "app/Newcomer.h"
#include "client/ui/shell/MainSprite.h"
#include "stage/testing/Hand.h"

#include <cstdio>
#include <set>
#include <stdexcept>

namespace {

class Visitor final {
public:
    Visitor(stage::Stage& stage, std::string pictures) : _stage(stage), _pictures(std::move(pictures)) {}

    void picture(const std::string& name) {
        const std::string file = _pictures + "/" + name + ".png";
        _hand.savePicture(file);
        std::printf("%s\n", file.c_str());
        // The path is out at once, even when a later step fails.
        std::fflush(stdout);
    }
    void waitFor(std::string_view text) {
        // A notice ends the wait too, or a failed start would be waited on until the hand gives
        // up. The check below tells the two apart: without the text, it was the notice.
        _hand.until([&] { return _hand.shows(text) || MainSprite::instance().isNoticeShown(); }, text);
        if (!_hand.shows(text)) throw std::runtime_error("The game could not begin.");
        settle();
    }
    void see(std::string_view text, const char* name) {
        waitFor(text);
        picture(name);
    }
    void tap(std::string_view text) {
        waitFor(text);
        _hand.tap(text);
    }
    // What soon passes is caught in real time, and may be missed.
    void glimpse(std::string_view text, const char* name) {
        // At most 1000 rounds; after that the visit goes on without this picture.
        for (int frames = 0; !_hand.shows(text); ++frames) {
            if (frames == 1000) return;
            _stage.turn(10);
            _stage.frame();
        }
        picture(name);
    }
    // Of each page, the moments that ask for something: its first talk, its first cursor, the choice.
    void playTutorial() {
        Newcomer newcomer(_stage);
        _hand.until([] { return PageController::isCurrent("TutorialTopProloguePage"); }, "the opening words");
        waitFor("幻獣");
        _hand.frames(45); // the last word fades in slowly
        picture("prologue");
        std::set<std::string> taken;
        // Handed to playUntil as its condition, so it is asked before each frame and sees a moment
        // before the newcomer touches it away.
        const auto look = [&] {
            const char* const moment = _hand.shows(ScenarioPlayer::TOUCH_AREA_NAME) ? "-talk"
                                       : newcomer.pointedAt()                       ? "-cursor"
                                       : _hand.shows("take-along")                  ? "-choice"
                                                                                    : nullptr;
            const std::string page(PageController::getStack().back().name);
            // The set lets each pair of page and moment through once, such as
            // "TutorialFieldPage-talk". The test for null has to come first, since a null moment
            // cannot be joined to the name.
            if (moment && taken.insert(page + moment).second) {
                settle();
                picture(page + moment);
            }
            // Asked only after the picture, as settling lets frames pass in which the tutorial may
            // move on.
            return !newcomer.isInTutorial();
        };
        newcomer.playUntil(look, "the end of the tutorial");
    }

private:
    void settle() {
        _hand.frames(45); // until everything has slid into its place
        _hand.untilIdle();
        _hand.frames(30);
    }

    stage::Stage& _stage;
    std::string _pictures;
    stage::testing::Hand _hand{_stage};
};

} // namespace

void visit(stage::Stage& stage, const std::string& pictures) {
    Visitor visitor(stage, pictures);
    visitor.see("強い光の演出があります。", "notice");
    visitor.see("画面をタッチしてください", "title");
    visitor.tap("画面をタッチしてください");
    visitor.see("同意する", "terms");
    visitor.tap("同意する");
    visitor.see("はじめてプレイする", "begin");
    visitor.tap("はじめてプレイする");
    visitor.tap("お任せ");
    visitor.see("お任せ", "name");
    visitor.tap("OK");
    visitor.glimpse("2/", "download");
    visitor.playTutorial();
    visitor.see("チュートリアルを突破しました！", "welcome");
    visitor.tap("OK");
    visitor.see("閉じる", "news");
    visitor.tap("閉じる");
    visitor.see("ホーム", "home");
    stage.leave();
}
