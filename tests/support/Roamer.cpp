/*
 * Turns a seeded random sequence into taps, drags, keys and typed text on a stage, and moves the
 * stage's time on between them. roam makes one free move, follow works through given steps, and
 * the two searches for a way repeat goOn and waitUntilFree until a goal is reached or patience
 * ends. Touches are chosen from what targets finds within reach. Time passes in pass, and settle
 * lets loads and requests run their course within a frame, unless a stall holds them back. Since
 * all chance comes from upTo, the order of its calls is part of the play.
 */
#include "tests/support/Roamer.h"

#include "app/Newcomer.h"
#include "client/ui/shell/ConnectingView.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/Footer.h"
#include "client/ui/shell/Header.h"
#include "client/ui/shell/LayerViewBase.h"
#include "client/ui/shell/LoadingView.h"
#include "client/ui/shell/MainGpuSprite.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/units/UnitIcon.h"
#include "stage/text/TextInput.h"

#include <cxxabi.h>
#include <fmt/format.h>

#include <algorithm>
#include <cstdlib>
#include <iterator>
#include <sstream>
#include <thread>

using stage::Container;
using stage::DisplayObject;
using stage::Lockstep;
using stage::Point;

namespace {

constexpr int RETURN_KEY = 13, BACKSPACE_KEY = 8;
constexpr const char* HOME_TAB = "footerCommon_icon_home";
// Touched seldom, or the player would never stay in a page, a battle or a union.
constexpr const char* LEAVING[] = {"footerCommon", "Header", "pauseButton", "リタイア", "脱退"};

// What is worth typing on a page; elsewhere, and now and then here too, any of the last line.
const std::map<std::string_view, std::vector<std::string>> TEXTS{
    {"FriendSearchPage", {"300799819", "300815657"}},
    {"CampaignPage", {"SUZURAN", "RINRIN", "YUZUYU", "300799819"}},
    {"InitDataMigrationPage", {"hajime@kane.example", "dongdong"}},
    {"UnionSearchPage", {"鐘", "鈴の音隊"}},
    {"",
     {"ミナ", "mina@kane.example", "suzuran1", "<b>&'\"%", "あいうえおかきくけこさしすせそたちつてとなにぬねの", " "}}};

// The bare class name: "stage::List<game::Row>" becomes "List". The template's arguments are cut
// off first, or the last colon would be found inside them. A name without a namespace stays whole.
std::string typeName(const DisplayObject& object) {
    char* const text = abi::__cxa_demangle(typeid(object).name(), nullptr, nullptr, nullptr);
    std::string name = text;
    std::free(text);
    name.resize(std::min(name.size(), name.find('<')));
    return name.substr(name.rfind(':') + 1);
}

// Parents come before their children, and an invisible object hides all that is below it.
void walk(const DisplayObject& object, const std::function<void(const DisplayObject&)>& visit) {
    if (!object.visible()) return;
    visit(object);
    if (const auto* const container = dynamic_cast<const Container*>(&object))
        for (const auto& child : container->children()) walk(*child, visit);
}

// An icon that does not listen itself is answered for by the nearest parent that does. Any other
// object has to listen itself, or there is null.
const DisplayObject* listenerFor(const DisplayObject& object) {
    const auto listens = [](const DisplayObject& it) { return it.touchable() && it.hears<stage::TouchEvent>(); };
    const DisplayObject* it = &object;
    if (dynamic_cast<const UnitIcon*>(it))
        while (it->parent() && !listens(*it)) it = it->parent();
    return listens(*it) ? it : nullptr;
}

// The rows of a list are all the same to somebody who looks for what is new; buttons differ by their words.
std::string nameOf(const DisplayObject& control) {
    std::string name = control.name();
    if (name.empty() && dynamic_cast<const stage::Button*>(&control))
        walk(control, [&](const DisplayObject& part) { name += part.shown(); });
    // "quest_12" and "quest_7" both become "quest_", so touching one makes the other less
    // attractive too.
    std::erase_if(name, [](char it) { return it >= '0' && it <= '9'; });
    return typeName(control) + " " + name;
}

// A show locks header and footer for as long as it lasts.
const DisplayObject* show() {
    if (!MainGpuSprite::instance()) return nullptr;
    // The higher layer is searched first, so of two shows the upper one is named.
    for (const int layer : {DisplayPriorityKey::HIGH, DisplayPriorityKey::MEDIUM_HIGH})
        for (const auto& it : MainGpuSprite::instance()->getLayerByPriority(layer).children())
            if (dynamic_cast<LayerViewBase*>(it.get())) return it.get();
    return nullptr;
}

// Stalls are not among these; isHome asks for them separately.
bool isWaiting() {
    return DialogController::isExecuting() || PageController::isExecuting() || ConnectingView::instance().isShowing() ||
           LoadingView::instance().isShowing();
}

} // namespace

// Text that is no number counts as 0, not as the usual value.
int fromEnvironment(const char* name, int usual) {
    const char* const text = std::getenv(name);
    return text ? std::atoi(text) : usual;
}

std::string_view Roamer::pageName() {
    // Without a page the name is empty, which is also the key of the common texts in TEXTS.
    return PageController::currentPage() && !PageController::getStack().empty() ? PageController::getStack().back().name
                                                                                : "";
}

// The distributions of the standard library differ from one to the next.
int Roamer::upTo(int most) {
    // Both ends are included: upTo(19) has twenty outcomes. The argument must not be negative, as
    // -1 would divide by zero; anyOf therefore needs a list that is not empty.
    return static_cast<int>(_random() % static_cast<unsigned>(most + 1));
}

std::string Roamer::where() const {
    // A dialog goes before a show. The result begins the keys of _touched, so the same control is
    // new again in another dialog.
    const DisplayObject* const above =
        DialogController::currentDialog() ? DialogController::currentDialog().get() : show();
    return std::string(pageName()) + (above ? "/" + typeName(*above) : "");
}

void Roamer::note(const std::string& what) {
    const std::string line = fmt::format("{:.2f} {}: {}", played(), where(), what);
    if (std::getenv("PLAY_ALOUD")) std::puts(line.c_str());
    // Each line is hashed together with the digest before it, so the order of the moves counts,
    // and so do the time and place in each line.
    _digest = std::hash<std::string>()(std::to_string(_digest) + line);
    _lastMoves.push_back(line);
    if (_lastMoves.size() > 30) _lastMoves.pop_front();
}

std::string Roamer::lastMoves() const {
    std::string lines;
    for (const std::string& line : _lastMoves) lines += line + "\n";
    return lines;
}

void Roamer::look() {
    walk(*_stage.root(), [](const DisplayObject& object) {
        if (dynamic_cast<const UIContainerBase*>(&object)) seen.insert(typeName(object));
    });
    if (looked) looked();
}

// --- Time ------------------------------------------------------------------------------------------------------------

// All that may begin does so and ends, before the game's time moves on.
void Roamer::settle() {
    while (true) {
        // The limit is in real time and starts anew for each thing that was let begin, so many
        // short loads in a row do not exceed it.
        const auto limit = std::chrono::steady_clock::now() + std::chrono::minutes(2);
        while (!_stage.isIdle()) {
            if (std::chrono::steady_clock::now() > limit) throw std::runtime_error("a load or a request never ends");
            std::this_thread::sleep_for(std::chrono::microseconds(50));
            _stage.turn();
        }
        // A stalled disk holds back work and transfers alike, a stalled line only transfers.
        if (_diskStalls > 0) return;
        // Work goes first, and whatever it sets off is finished before a transfer may begin.
        if (Lockstep::letBegin(Lockstep::Kind::Work)) continue;
        if (_lineStalls > 0 || !Lockstep::letBegin(Lockstep::Kind::Transfer)) return;
        if (oneIn(12)) (oneIn(2) ? _lineStalls : _diskStalls) = upTo(20); // the next request, or this answer, is late
    }
}

void Roamer::pass(int frames) {
    for (int i = 0; i < frames; ++i) {
        _stage.frame();
        // Counted down before settle, so that what was held back can begin in the very frame in
        // which its stall ends.
        _lineStalls = std::max(0, _lineStalls - 1);
        _diskStalls = std::max(0, _diskStalls - 1);
        // Thirty frames make a second. The count runs on from call to call, so two passes of 15
        // frames report one second together.
        if (++_frames % 30 == 0 && secondsPassed) secondsPassed(1);
        settle();
        seen.emplace(pageName()); // some pass between two looks
        // Last, so that a hook which throws finds the frame complete.
        if (framePassed) framePassed();
    }
}

void Roamer::hideFor(int seconds) {
    note(fmt::format("hidden for {} seconds", seconds));
    _stage.put({stage::Notice::Kind::Hidden});
    _stage.turn();
    // Only pass counts the stalls down, and it does not run here; left standing, they would hold
    // everything back for the whole time.
    _lineStalls = _diskStalls = 0;
    // An hour becomes 60 steps of one second and then a single leap of 3540 seconds. None of it
    // counts in played().
    const int awake = std::min(seconds, 60);
    for (int i = 0; i < awake; ++i) {
        settle();
        _stage.advance(1000);
        if (secondsPassed) secondsPassed(1);
    }
    // Then the machine sleeps: no timer runs, and all are late afterwards.
    const_cast<stage::HandClock&>(dynamic_cast<const stage::HandClock&>(_stage.clock()))
        .advance(1000.0 * (seconds - awake));
    if (secondsPassed) secondsPassed(seconds - awake);
    _stage.put({stage::Notice::Kind::Shown});
    _stage.turn();
    settle();
}

// A dialog may ask something while its page is still waited for.
void Roamer::waitUntilFree() {
    // Gives up after 90 frames, or three seconds, so the caller may still find something under
    // way.
    for (int frames = 0; frames < 90 && isWaiting(); ++frames) pass(1);
    pass(4 + upTo(8));
}

// --- Touches ---------------------------------------------------------------------------------------------------------

// All of these that a finger in their middle reaches. The units of a grid count, though only the grid listens.
std::vector<Roamer::Target> Roamer::targets(std::string_view partOfName) const {
    std::vector<Target> found;
    const Container& root = *_stage.root();
    // The places come back in the root's coordinates for both trees, because that is where the
    // hand presses.
    for (Container* const tree : {_stage.overlay().get(), _stage.root().get()}) {
        walk(*tree, [&](const DisplayObject& object) {
            const DisplayObject* const listener = listenerFor(object);
            if (!listener) return;
            const stage::Rect box = object.bounds();
            const Point half{box.width / 2, box.height / 2}, global = object.toGlobal({box.x + half.x, box.y + half.y});
            // The object hit may be a part of the control, so its parents are searched for the
            // listener. If something else covers the middle, the search ends at null and the
            // control is left out.
            const DisplayObject* hit = tree->hit(tree->fromGlobal(global));
            while (hit && hit != listener) hit = hit->parent();
            if (hit)
                found.push_back(
                    {root.fromGlobal(global), nameOf(object), half.x > 150 && half.y > 100 ? half : Point()});
        });
        if (!found.empty()) break; // the store's sheet lies over all
    }
    // Sorted out only after the choice of the tree: if the sheet lacks the name, nothing is found,
    // rather than a control beneath it.
    std::erase_if(found, [&](const Target& it) { return it.name.find(partOfName) == std::string::npos; });
    return found;
}

// Up to 90 percent of the reach to either side, which counts for at most 400 across and 200 down.
// A reach of 300 gives -270 to 270, one of 500 gives -360 to 360. Small controls have a reach of
// zero and are met in the middle.
Roamer::Target Roamer::within(Target target) {
    target.place.x += std::min(target.reach.x, 400.0) * (upTo(180) - 90) / 100;
    target.place.y += std::min(target.reach.y, 200.0) * (upTo(180) - 90) / 100;
    return target;
}

// A control is the less attractive the more often it was touched here. Those of the bars count as one.
Roamer::Target Roamer::somewhere() {
    const std::vector<Target> all = targets();
    // One touch in ten goes anywhere, also beside all controls, and so does each one when there
    // are no controls.
    if (all.empty() || oneIn(10)) return {{1.0 * upTo(_stage.width()), 1.0 * upTo(640)}, "anywhere"};
    const std::string here = where();
    std::map<std::string, int> alike;
    for (const Target& it : all) ++alike[it.name];
    std::vector<double> sums;
    for (const Target& it : all) {
        const bool leaves =
            std::ranges::any_of(LEAVING, [&](const char* part) { return it.name.find(part) != std::string::npos; });
        const double times = 1 + _touched[here + it.name];
        // Ten equal rows weigh 0.1 each and together as much as a single button. After one touch
        // the weight is halved, after two it is a third. The list holds running sums for the draw
        // below.
        sums.push_back((sums.empty() ? 0 : sums.back()) + (leaves ? 0.03 : 1) / (times * alike[it.name]));
    }
    // Draws a point strictly between zero and the total and takes the first sum that reaches it,
    // so the index stays in the list. With sums of 1 and 1.5, a draw of 0.75 gives the first
    // target and 1.2 the second.
    const Target& chosen = all[static_cast<std::size_t>(
        std::ranges::lower_bound(sums, sums.back() * (upTo(9998) + 1) / 10000) - sums.begin())];
    ++_touched[here + chosen.name];
    return within(chosen);
}

// Settles at once, so that what the touch sets off can begin before the next frame.
void Roamer::press(Point place) {
    _hand.press(place);
    settle();
}

void Roamer::lift() {
    _hand.lift();
    settle();
}

void Roamer::tap(const Target& target) {
    note(fmt::format("tap {:.0f}, {:.0f} {}", target.place.x, target.place.y, target.name));
    press(target.place);
    lift();
}

void Roamer::tapSomewhere() {
    tap(somewhere());
}

// False means that nothing was touched, so callers can join several with || and make just the
// first tap that is possible.
bool Roamer::tap(const std::string& text) {
    if (!_hand.canTap(text)) return false;
    note("tap " + text);
    _hand.tap(text);
    settle();
    return true;
}

void Roamer::goBack() {
    note("back");
    _hand.key(stage::BACK_KEY);
    settle();
}

void Roamer::drag() {
    const Point from = somewhere().place;
    const double way = upTo(800) - 400;
    // A third of the drags lead to another control, a third go sideways and a third up or down, by
    // at most 400.
    const Point to = oneIn(3)   ? somewhere().place
                     : oneIn(2) ? Point{from.x + way, from.y}
                                : Point{from.x, from.y + way};
    drag(from, to);
}

void Roamer::drag(Point from, Point to) {
    note(fmt::format("drag {:.0f}, {:.0f} to {:.0f}, {:.0f}", from.x, from.y, to.x, to.y));
    press(from);
    // One to eleven steps with a frame for each; the last one lies exactly on the goal.
    for (int step = 1, steps = upTo(10) + 1; step <= steps; ++step) {
        _hand.move({from.x + (to.x - from.x) * step / steps, from.y + (to.y - from.y) * step / steps});
        pass(1);
    }
    lift();
}

// Much may happen between a press and its lift, also in one that is short enough to be a tap.
void Roamer::pressAndWait() {
    // Chosen before the other tap, so by the time of the press something else may lie at this
    // place.
    const Target target = somewhere();
    if (oneIn(3)) tapSomewhere(); // what it asks of the server arrives under the finger
    note(fmt::format("press {:.0f}, {:.0f} {}", target.place.x, target.place.y, target.name));
    press(target.place);
    if (oneIn(3)) goBack();
    pass(upTo(oneIn(2) ? 40 : 8));
    note("lift");
    lift();
}

void Roamer::type() {
    const auto own = TEXTS.find(pageName());
    // Pages without texts of their own always take the common ones, the others one time in five.
    type(anyOf(own == TEXTS.end() || oneIn(5) ? TEXTS.at("") : own->second));
}

void Roamer::type(const std::string& text) {
    note("type " + text);
    // The length is taken once at the start, as the text shrinks with every key.
    for (std::size_t left = _stage.textInput()->text().size(); left > 0; --left) _hand.key(BACKSPACE_KEY);
    _hand.type(text);
    _hand.key(RETURN_KEY);
    pass(oneIn(5) ? 2 : 20);
}

// One command, if the battle waits for any.
bool Roamer::fight() {
    if (!PageController::isCurrent("BattlePage") || DialogController::currentDialog()) return false;
    // When this command cannot be tapped, the mark below is tried all the same.
    if (oneIn(3)) tap("command " + std::to_string(upTo(2)));
    const std::vector<Target> marks = targets(" mark ");
    if (marks.empty()) return false;
    tap(anyOf(marks));
    return true;
}

bool Roamer::followTutorial() {
    Newcomer newcomer(_stage);
    // While a retry is offered the tutorial cannot go on, so this leaves the move to the caller,
    // who may tap the button.
    if (!newcomer.isInTutorial() || _hand.shows("リトライ")) return false;
    note("does as told");
    newcomer.goOn();
    settle();
    return true;
}

void Roamer::roam() {
    look();
    // Up to 45 frames, or a second and a half, in which answers or loads stay out while the
    // touches go on.
    if (oneIn(10)) (oneIn(2) ? _lineStalls : _diskStalls) = upTo(45);
    if (_stage.textInput()->visible() && !oneIn(8)) return type();
    // Tutorial and battles are long; stray touches alone would never reach their ends.
    for (int steps = upTo(12); steps > 0 && (followTutorial() || fight()); --steps) {
        pass(8);
        look();
    }
    // Of twenty outcomes one is the back key, two are drags, two long presses, one a pair of taps,
    // one a double tap, and the other thirteen a single tap.
    switch (upTo(19)) {
    case 0:
        goBack();
        break;
    case 1:
    case 2:
        drag();
        break;
    case 3:
    case 4:
        pressAndWait();
        break;
    case 5:
        // No frame passes between these two, so the second comes before the screen could move on.
        tapSomewhere();
        tapSomewhere();
        break;
    case 6: {
        // The place is kept, so the second tap meets whatever has come to lie there in up to six
        // frames.
        const Target twice = somewhere();
        tap(twice);
        pass(upTo(6));
        tap(twice);
        break;
    }
    default:
        tapSomewhere();
    }
    // One time in four the next move does not wait for dialogs, pages or connections to finish.
    oneIn(4) ? pass(upTo(8)) : waitUntilFree();
}

bool Roamer::takeStep(const std::string& step, std::size_t field) {
    if (step.starts_with('=')) {
        // A field that is already open is used as it is; otherwise the one with this number is
        // tapped, and if there are too few, the step counts as not found.
        if (!_stage.textInput()->visible()) {
            const std::vector<Target> fields = targets("TextFieldWrapper");
            if (field >= fields.size()) return false;
            tap(fields[field]);
            pass(10);
        }
        if (_stage.textInput()->visible()) type(step.substr(1));
        return true;
    }
    const std::vector<Target> found = targets(step);
    // Names have lost their digits in nameOf, so the hand's own search by words gets a chance as
    // well.
    if (found.empty()) return tap(step);
    tap(within(anyOf(found)));
    return true;
}

// Not every question is asked every time, so a step that does not come, nor further down in a list, is left out.
void Roamer::follow(const std::string& steps) {
    constexpr int LOOKS = 3, MOST_MISSED = 3;
    std::istringstream text(steps);
    std::vector<std::string> way{std::istream_iterator<std::string>(text), {}};
    // One time in four only a first part of the way is gone, at least one step of it. The way must
    // not be empty.
    if (oneIn(4)) way.resize(1 + static_cast<std::size_t>(upTo(static_cast<int>(way.size()) - 1)));
    std::size_t field = 0;
    int missed = 0;
    for (const std::string& step : way) {
        // Counts failed looks only: after a tap on the retry button the step is tried again
        // without using one up.
        int looks = 0;
        do {
            // Before the last look the list is pulled up by 300, in case the control lies further
            // down.
            if (looks == LOOKS - 1) drag({700, 450}, {700, 150});
            pass(10);
            waitUntilFree();
            look();
        } while (!takeStep(step, field) && (tap("リトライ") || ++looks < LOOKS));
        // Text steps in a row fill the fields 0, 1, 2 and so on; any other step between them
        // starts at 0 again.
        field = step.starts_with('=') ? field + 1 : 0;
        missed = looks < LOOKS ? 0 : missed + 1;
        if (looks == LOOKS) note("misses " + step);
        // Three misses in a row mean that the way is lost. A step that is found sets the count
        // back to 0.
        if (missed == MOST_MISSED) return;
    }
    waitUntilFree();
    look();
}

// --- The way home ----------------------------------------------------------------------------------------------------

bool Roamer::isHome() const {
    // A stalled request could still change the page although nothing shows it yet, so both stalls
    // have to be over.
    return pageName() == "MyPage" && !DialogController::currentDialog() && !isWaiting() && !show() &&
           _lineStalls + _diskStalls == 0 && Header::instance().touchable() && Footer::instance().touchable() &&
           _hand.canTap("myPage_icon_quest");
}

void Roamer::goOn(bool givesUp) {
    // An open text field is dealt with before anything else, and each call makes a single move;
    // findTheWayHome comes back for the next one.
    if (_stage.textInput()->visible()) return type();
    if (_hand.canTap("リトライ") && oneIn(5) && tap("タイトルへ")) return; // what fails for long is left behind
    if (tap("リトライ") || followTutorial()) return;
    if (PageController::isCurrent("BattlePage")) {
        // Read from the end: the first call opens the pause menu, a later one taps the retreat in
        // it and another confirms. Whoever does not give up fights on, or else goes back.
        if (givesUp ? tap("リタイア") || tap("はい") || tap("pauseButton") : fight() || tap("戻る")) return;
        if (!givesUp && _hand.canTap("pauseButton")) return; // the others' turn
    }
    // A stray move now and then leads out of places where the fixed order below would repeat
    // itself forever.
    if (oneIn(8)) return oneIn(2) ? goBack() : tapSomewhere();
    if (pageName() != "MyPage" && tap(HOME_TAB)) return;
    std::vector<std::string> all = words;
    all.insert(all.end(), {"画面をタッチしてください", "タイトルへ", "閉じる", "同意する", "はじめてプレイする",
                           "お任せ", "OK", "はい", "いいえ", "キャンセル", "戻る", "closeBoard", "result-board",
                           ScenarioPlayer::SKIP_BUTTON_NAME, ScenarioPlayer::TOUCH_AREA_NAME});
    std::erase_if(all, [&](const std::string& it) { return !_hand.canTap(it); });
    // Going back might undo what another button would finish, so it is left for when nothing else
    // can be tapped.
    if (all.size() > 1) std::erase(all, "戻る");
    if (!all.empty()) {
        tap(anyOf(all));
    } else if (pageName() != "MyPage") {
        oneIn(3) ? goBack() : tapSomewhere();
    }
}

void Roamer::findTheWayHome() {
    constexpr double PATIENCE = 1200, FIGHTING_SPIRIT = 240; // seconds
    note("wants to go home");
    const double since = played();
    // One in four abandons a battle from the start, the others only after 240 seconds.
    const bool givesUp = oneIn(4);
    // Measured in frames played, so 1200 seconds are 36000 frames, however fast the machine is.
    while (played() < since + PATIENCE) {
        look();
        if (isHome()) {
            // Home has to hold for half a second: both checks must succeed, or the search goes on.
            pass(15); // the next notice may be about to come
            if (isHome()) return;
        }
        goOn(givesUp || played() > since + FIGHTING_SPIRIT);
        waitUntilFree();
    }
    throw std::runtime_error("there is no way home");
}

void Roamer::findTheWayBack() {
    constexpr double PATIENCE = 600; // seconds, with terms, name and download
    const auto isBack = [this] {
        // A battle or the tutorial may end the search even if a stall is still running; only
        // isHome asks for that.
        return isHome() || (!isWaiting() && (pageName() == "BattlePage" || Newcomer(_stage).isInTutorial()));
    };
    for (const double since = played(); !isBack(); waitUntilFree()) {
        if (played() > since + PATIENCE) throw std::runtime_error("there is no way back");
        // No stray touch at the title: its data recovery gives the quest up too.
        if (_hand.shows("中断したクエストがあります")) {
            // Agrees to take up the interrupted quest, which leads to the battle page that isBack
            // accepts.
            tap("はい");
        } else if (pageName() == "TitlePage" && !DialogController::currentDialog()) {
            tap("画面をタッチしてください");
        } else {
            goOn(false);
        }
    }
}
