/*
 * Turns short descriptions of what to do into touches on the running game. Each function that
 * makes a step captures its words in an attempt, and Player::take() repeats that attempt, with a
 * rest after each, until it succeeds, the patience is used up or an error dialog shows. goOn()
 * makes a single move to put away what covers the screen, and goHome() and findTheWayOut() repeat
 * it until they recognise a place to stop. Most decisions are read afresh from the display tree
 * and the page stack, so rest() has to let changes finish first.
 */
#include "tests/journeys/hostile/Player.h"

#include "client/ui/scenario/ScenarioPlayer.h"
#include "client/ui/shell/ConnectingView.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/Footer.h"
#include "client/ui/shell/Header.h"
#include "client/ui/shell/InputTextManager.h"
#include "client/ui/shell/LayerViewBase.h"
#include "client/ui/shell/LoadingView.h"
#include "client/ui/shell/MainGpuSprite.h"
#include "tests/support/battleScreen.h"

namespace hostile {

namespace {

constexpr const char* TITLE = "画面をタッチしてください";
constexpr double FRAME = 0.1; // seconds; long ones, since thousands of answers are played through

using Objects = std::vector<stage::DisplayObject*>;

// A hidden object hides its whole subtree. Parents come before their children, so an index into
// the result follows the order of the tree.
void collect(stage::DisplayObject& object, Objects& found) {
    if (!object.visible()) return;
    found.push_back(&object);
    if (const auto* const container = dynamic_cast<stage::Container*>(&object))
        for (const auto& child : container->children()) collect(*child, found);
}

template <class Kind = stage::DisplayObject> std::vector<Kind*> onShow() {
    Objects all;
    if (MainGpuSprite::instance()) collect(*MainGpuSprite::instance(), all);
    std::vector<Kind*> found;
    for (stage::DisplayObject* const object : all)
        if (auto* const it = dynamic_cast<Kind*>(object)) found.push_back(it);
    return found;
}

// Climbs the parents, and ends with false at the null parent above the root.
bool isWithin(const stage::DisplayObject* part, const stage::DisplayObject* whole) {
    return part && (part == whole || isWithin(part->parent(), whole));
}

// No current page counts as a change too, so whoever asks this first may then read the page stack.
bool isChanging() {
    return !PageController::currentPage() || PageController::isExecuting() || DialogController::isExecuting() ||
           ConnectingView::instance().isShowing() || LoadingView::instance().isShowing();
}

Step patient(Step step, int attempts) {
    step.patience = attempts;
    return step;
}

// One blow decides, for or against the party. The enemies stay as the server has sent them.
void arm(bool wins) {
    const QuestData& quest = *battles::onScreen()->battle.quest;
    for (const auto& unit :
         {quest.position1UnitData, quest.position2UnitData, quest.position3UnitData, quest.position4UnitData}) {
        if (!unit) continue;
        // A winning party keeps its hit points and gains the rest; a losing one has 1 in all four.
        unit->attack = unit->defense = unit->speed = wins ? 100'000 : 1;
        if (!wins) unit->hitPoint = 1;
    }
    // The helper is only ever weakened, lest he win a battle that is to be lost.
    if (const auto& helper = quest.friendUnitData; helper && !wins)
        helper->attack = helper->defense = helper->hitPoint = 1;
}

} // namespace

// --- Steps -----------------------------------------------------------------------------------------------------------

Step::Step(const char* words) : Step(words, [words](Player& player) { return player.tryToTap(words); }) {}

Steps operator+(Steps first, const Steps& second) {
    first.insert(first.end(), second.begin(), second.end());
    return first;
}

Step back() {
    return {"the back key", [](Player& player) { return player.hand.key(stage::BACK_KEY), true; }};
}

// Fails, and so is tried again, while the footer is off the stage. The attempt keeps the bare
// pointer, so the text must outlive the step, as a literal does.
Step open(const char* page) {
    return {page, [page](Player& player) {
                if (!Footer::instance().isOnStage() || player.isToldOfError()) return false;
                PageController::openAlone(page);
                return true;
            }};
}

Step see(const char* words) {
    return patient({words, [words](Player& player) { return player.hand.shows(words); }}, 20);
}

// The area is an index among the visible ones in tree order; one that is out of range means not
// yet.
Step type(const char* text, std::size_t area) {
    return {text, [=](Player&) {
                const auto areas = onShow<InputTextDisplayArea>();
                if (area < areas.size()) areas[area]->setText(text);
                return area < areas.size();
            }};
}

Step first(const char* beginning, bool holds) {
    return {beginning, [=](Player& player) {
                for (const stage::DisplayObject* const it : onShow()) {
                    if (!it->name().starts_with(beginning)) continue;
                    const stage::Rect box = it->bounds(MainGpuSprite::instance());
                    const stage::Point middle{box.x + box.width / 2, box.y + box.height / 2};
                    const stage::DisplayObject* hit = MainGpuSprite::instance()->hit(middle);
                    // The touch must land on the thing itself, on something inside it or on
                    // something around it. Otherwise another object lies above its middle, and the
                    // next candidate is looked at.
                    if (!hit || !(isWithin(hit, it) || isWithin(it, hit))) continue;
                    player.hand.press(middle);
                    if (holds) player.hand.frames(10, FRAME);
                    player.hand.lift();
                    return true;
                }
                return false;
            }};
}

Step reach(const char* name) {
    return patient({name,
                    [name](Player& player) {
                        if (player.tryToTap(name)) return true;
                        // Moves the finger 250 up, so that the next attempt finds what lay further
                        // down.
                        player.hand.drag({700, 450}, {700, 200}, 3);
                        player.rest();
                        return false;
                    }},
                   12);
}

Step at(double x, double y) {
    return {"a tap", [=](Player& player) { return player.hand.tap(stage::Point{x, y}), true; }};
}

Step touchUntil(const char* words) {
    return patient({words,
                    [words](Player& player) {
                        if (player.hand.shows(words)) return true;
                        player.hand.tap(stage::Point{480, 320});
                        return false;
                    }},
                   40);
}

Step pass(int seconds) {
    return {"a wait", [seconds](Player& player) {
                // Half a second a frame: pass(3) plays 6 frames, and waits after each for what it
                // has set off.
                for (int i = 0; i < 2 * seconds; ++i) player.hand.frames(1, 0.5), player.hand.untilIdle();
                return true;
            }};
}

Step act(const char* name, std::function<void()> deed) {
    return {name, [deed](Player&) { return deed(), true; }};
}

Step awaitCommand() {
    return patient({"the first command",
                    [](Player& player) {
                        player.tryToTap(ScenarioPlayer::SKIP_BUTTON_NAME);
                        return battles::awaitsCommand(player.hand);
                    }},
                   40);
}

Step fightUntil(const char* words, bool wins) {
    return patient({words,
                    [=](Player& player) {
                        if (battles::awaitsCommand(player.hand)) {
                            // Armed anew at each command, before the automatic battle is switched
                            // on with these values.
                            arm(wins);
                            player.tryToTap("autoBattleButton");
                        }
                        player.tryToTap(ScenarioPlayer::SKIP_BUTTON_NAME);
                        return player.hand.shows(words);
                    }},
                   120);
}

Step goHome() {
    return patient({"the way home",
                    [](Player& player) {
                        if (player.isAtHome()) return true;
                        // At the title a question is declined before the title itself is touched;
                        // goOn() is left for when neither can be tapped.
                        const bool isAsked = PageController::isCurrent("TitlePage") && player.tryToTap("いいえ");
                        if (!isAsked && !player.tryToTap(TITLE)) player.goOn();
                        return false;
                    }},
                   80);
}

// --- Player ----------------------------------------------------------------------------------------------------------

bool Player::take(const Step& step) {
    // An error dialog ends the step even before its first attempt. The rest comes before the
    // result is looked at, so the next step starts on a settled screen after a success too.
    for (int attempts = 0; attempts < step.patience && !isToldOfError(); ++attempts) {
        const bool isDone = step.attempt(*this);
        rest();
        if (isDone) return true;
    }
    return false;
}

// Wants 6 frames in a row without a change, since one change often sets off the next, and any
// change starts the count again. It gives up after 300 frames, which are 30 seconds of the game,
// so a screen that never settles does not hold the caller.
void Player::rest() {
    constexpr int CALM_FRAMES = 6, MOST_FRAMES = 300;
    for (int frames = 0, calm = 0; calm < CALM_FRAMES && frames < MOST_FRAMES; ++frames) {
        calm = isChanging() ? 0 : calm + 1;
        if (!stage.isIdle()) hand.untilIdle();
        hand.frames(1, FRAME);
    }
}

bool Player::tryToTap(std::string_view words) {
    try {
        if (!hand.shows(words)) return false;
        hand.tap(words);
        return true;
    } catch (const std::runtime_error&) { // something lies above it
        return false;
    }
}

bool Player::isToldOfError() const {
    // The question whether to return to the title offers the title as well, but is no error.
    return DialogController::currentDialog() && hand.shows("タイトルへ") && !hand.shows("タイトルへ戻りますか");
}

bool Player::isAtHome() const {
    // The order matters: isChanging() is false only with a current page, and only then is the top
    // of the stack read.
    return !isChanging() && PageController::getStack().back().name == "MyPage" && !DialogController::currentDialog() &&
           Header::instance().touchable() && Footer::instance().touchable() && !hand.shows("閉じる") &&
           onShow<LayerViewBase>().empty();
}

void Player::goOn() {
    const bool isRetiring = battles::onScreen() && !hand.shows("コンティニュー？");
    // In a battle the confirmation is tried before the button that asks for it, so two calls in a
    // row give up the quest. The question whether to continue is left to the words below.
    if (isRetiring && (tryToTap("はい") || tryToTap("リタイア"))) return;
    // Before "OK", which on a page may be that of a form that is refused again and again.
    if (!PageController::isCurrent("MyPage") && tryToTap("footerCommon_icon_home")) return;
    for (const char* const words : {"タイトルへ", "OK", "閉じる", "申請しない", "いいえ", "closeBoard", "result-board",
                                    ScenarioPlayer::SKIP_BUTTON_NAME, ScenarioPlayer::TOUCH_AREA_NAME})
        if (tryToTap(words)) return;
    // Nothing known could be tapped, so the moves alternate: the first such call taps the page,
    // the second presses the back key.
    ++_moves % 2 == 0 ? hand.key(stage::BACK_KEY) : hand.tap(stage::Point{568, 140});
}

bool Player::findTheWayOut() {
    constexpr int MOST_MOVES = 600; // each of a long list of new units wants its touch
    for (int moves = 0; moves < MOST_MOVES; ++moves) {
        if (!isChanging() && !DialogController::currentDialog()) {
            const std::string_view page = PageController::getStack().back().name;
            // At the title and on the first pages it is not enough to have arrived: the page must
            // also take touches, or the player would be locked there.
            if (page == "TitlePage" || page.starts_with("Init")) {
                if (PageController::currentPage()->touchable()) return true;
            } else if (isAtHome() || (page.starts_with("Tutorial") && page != "TutorialDownloadPage")) {
                return true;
            }
        }
        if (hand.shows("ダウンロード失敗")) return true; // a file that nobody has: this offers only another attempt
        goOn();
        rest();
    }
    return false;
}

} // namespace hostile
