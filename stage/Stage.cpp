/*
 * Runs the application's main loop: it gathers input, timers, finished jobs and frames into turns
 * and draws two display trees, the main one and an overlay with the text input. Other threads hand
 * in functions through later, which wait in Calls until a turn delivers them on the stage's
 * thread. Jobs run on worker threads and report back the same way. With a real clock, run repeats
 * turn until leave; by hand, advance and frame move the time instead. One stage exists at a time,
 * reached through instance.
 */
#include "stage/Stage.h"

#include "stage/base/Retired.h"
#include "stage/base/numbers.h"
#include "stage/data/files.h"
#include "stage/http/Transfer.h"
#include "stage/loop/Lockstep.h"
#include "stage/loop/Timers.h"
#include "stage/loop/Touches.h"
#include "stage/loop/Tweens.h"
#include "stage/render/Renderer.h"
#include "stage/skeletal/SkeletalClock.h"
#include "stage/sound/Sound.h"
#include "stage/text/TextInput.h"

#include <malloc.h>

#include <algorithm>
#include <cmath>
#include <condition_variable>
#include <deque>
#include <limits>
#include <mutex>
#include <stdexcept>
#include <thread>

namespace stage {
namespace {

constexpr int WORKERS = 3;
constexpr double LONGEST_FRAME = 1; // seconds: after a stall the game goes on, it does not leap
constexpr double TRIM_PERIOD = 10;  // seconds

// Set at the end of the constructor and cleared at the end of the destructor, so it stays null if
// construction throws and still works while the parts are torn down.
Stage* current = nullptr;

// Pictures and packs are large, short-lived and made on several threads. Left to itself, the allocator soon takes them
// from those threads' heaps, and each heap then keeps the most that it ever held.
void giveLargeBlocksBack() {
    // Blocks from 512 KiB up get a mapping of their own, which goes back to the system when freed.
    // Setting a threshold by hand also stops glibc from raising it by itself.
    constexpr int LARGE = 512 * 1024, KEPT_FREE = 4 * 1024 * 1024;
    mallopt(M_MMAP_THRESHOLD, LARGE);
    mallopt(M_TRIM_THRESHOLD, KEPT_FREE);
}

// The owner is asked at delivery, not when the call is added, so a call can lapse while it waits.
struct Call {
    std::function<void()> function;
    Life owner;
    Delivery kind;
};

// Functions from every thread, waiting for the next turn.
class Calls final {
public:
    void add(Call call) {
        const std::lock_guard lock(_mutex);
        _waiting.push_back(std::move(call));
    }
    [[nodiscard]] std::vector<Call> take() {
        const std::lock_guard lock(_mutex);
        // Taken as a whole under the lock and run outside it, so a function may add further calls
        // without a deadlock. Those wait for the next turn.
        return std::exchange(_waiting, {});
    }
    [[nodiscard]] bool empty() const {
        const std::lock_guard lock(_mutex);
        return _waiting.empty();
    }

private:
    mutable std::mutex _mutex;
    std::vector<Call> _waiting;
};

// Threads that run pure functions, started with the first one.
class Workers final {
public:
    ~Workers() { stop(); }
    // Work that has not begun is dropped, work that runs is waited for. A second call finds no
    // threads and does nothing more, which lets the destructor follow an earlier stop.
    void stop() {
        {
            const std::lock_guard lock(_mutex);
            _ending = true;
            _waiting.clear();
        }
        _wake.notify_all();
        for (std::thread& thread : _threads) thread.join();
        _threads.clear();
    }
    // The list of threads is not guarded by the lock, so add and stop belong on the same thread.
    // Work added after stop is not run.
    void add(std::function<void()> work) {
        {
            const std::lock_guard lock(_mutex);
            _waiting.push_back(std::move(work));
        }
        while (!_ending && _threads.size() < WORKERS) _threads.emplace_back([this] { run(); });
        _wake.notify_one();
    }

private:
    void run() {
        std::unique_lock lock(_mutex);
        while (true) {
            _wake.wait(lock, [this] { return _ending || !_waiting.empty(); });
            if (_ending) return;
            std::function<void()> work = std::move(_waiting.front());
            _waiting.pop_front();
            // Unlocked while the work runs, so that other threads can take work and new work can
            // be added.
            lock.unlock();
            work();
            // Frees what the function holds now, outside the lock, rather than when the next work
            // arrives. Job and Busy would otherwise live on in a sleeping thread.
            work = nullptr;
            lock.lock();
        }
    }

    std::mutex _mutex;
    std::condition_variable _wake;
    std::deque<std::function<void()>> _waiting;
    std::vector<std::thread> _threads;
    bool _ending = false;
};

} // namespace

struct Stage::Parts {
    explicit Parts(const Clock& clock) : timers(clock) {}

    Timers timers;
    Tweens tweens;
    SkeletalClock skeletalClock;
    Touches touches;
    std::vector<Notice> notices;         // put by hand
    double lastFrame = 0, nextFrame = 0; // run clock
    double sinceTrim = 0;                // seconds
    bool dirty = true;                   // drawn again whatever the trees say
    bool leaving = false;
    int width = 0, height = 0;
    Calls calls;
    Workers workers; // last, so that the threads end first
};

Stage::Stage(Settings settings) : _settings(std::move(settings)) {
    if (current) throw std::logic_error("there is a stage already");
    giveLargeBlocksBack();
    const files::Folders folders = files::platformFolders(_settings.name);
    // A folder named in the settings goes before the platform's own.
    if (_settings.cacheFolder.empty()) _settings.cacheFolder = folders.cache;
    if (_settings.storageFolder.empty()) _settings.storageFolder = folders.storage;
    if (_settings.packagedFolder.empty()) _settings.packagedFolder = folders.packaged;
    if (_settings.byHand) {
        _clock = std::make_unique<HandClock>();
    } else {
        _clock = std::make_unique<RealClock>();
    }
    _parts = std::make_unique<Parts>(*_clock);
    _parts->width = _settings.width;
    _parts->height = _settings.height;
    // Without a window there is no renderer either; the methods that draw test for it.
    if (_settings.display == Settings::Display::Window) {
        _window = openWindow(_settings.title, _settings.packagedFolder + "/" + _settings.icon, _settings.width,
                             _settings.height);
        // The window's real size counts, which may differ from the size asked for.
        _parts->width = _window->width();
        _parts->height = _window->height();
        _renderer = createRenderer(_window->handle(), _parts->width, _parts->height);
    }
    // A seed of 0 asks for a different sequence in each run, another seed for a repeatable one.
    _random.seed(_settings.randomSeed ? _settings.randomSeed : std::random_device{}());
    _viewPort = {0, 0, static_cast<double>(_parts->width), static_cast<double>(_parts->height)};
    // Both start at the present, so the first frame is not charged with the time before the stage
    // existed.
    _parts->lastFrame = _parts->nextFrame = _clock->run();
    _overlay.setRoot(make<Container>());
    _textInput = overlay()->addChild(make<TextInput>(
        [this](std::function<void()> call) { later(std::move(call), {}, Delivery::Text); }, _window.get()));
    if (!_settings.arguments.empty()) {
        // Waits for the first turn, as nobody can have registered a listener while the constructor
        // still runs.
        later(
            [this] {
                Invoked event;
                event.reason = "openUrl";
                event.arguments = _settings.arguments;
                dispatch(event);
            },
            {}, Delivery::System);
    }
    current = this;
}

Stage::~Stage() {
    // The threads end first, so that their jobs cannot call into destroyed parts.
    _parts->workers.stop();
    // The main tree goes while overlay, timers and renderer still exist, because its objects may
    // use them as they leave.
    deliver(Delivery::Leaving, [this] { _main.setRoot(nullptr); });
    _textInput->dispose();
    deliver(Delivery::Leaving, [this] { _overlay.setRoot(nullptr); });
    dispose();
    Lockstep::dropWaiting();
    http::Transfer::endAll();
    Sound::endAll();
    // Objects freed with the waiting calls may still use timers and clocks, so empty ones replace those that go.
    std::exchange(_parts, std::make_unique<Parts>(*_clock)).reset();
    // Once more, for whatever the freed parts left waiting.
    Lockstep::dropWaiting();
    _parts.reset();
    // The renderer was made from the window's handle, so it goes first.
    _renderer.reset();
    _window.reset();
    current = nullptr;
}

Stage& Stage::instance() {
    if (!current) throw std::logic_error("there is no stage");
    return *current;
}

bool Stage::exists() {
    return current != nullptr;
}

int Stage::width() const {
    return _parts->width;
}
int Stage::height() const {
    return _parts->height;
}
Timers& Stage::timers() {
    return _parts->timers;
}
Tweens& Stage::tweens() {
    return _parts->tweens;
}

SkeletalClock& Stage::skeletalClock() {
    return _parts->skeletalClock;
}

bool Stage::isTouched() const {
    return _parts->touches.isLive();
}

bool Stage::wouldTell(DisplayObject& object, std::optional<Point> pixel) const {
    return _parts->touches.wouldTell(object, _clock->run(), pixel);
}

void Stage::cancelTouch() {
    _parts->touches.cancel();
}

double Stage::random() {
    // Shifting by 11 leaves 53 bits of a 64-bit number, as many as a double holds exactly. Times 2
    // to the power -53 this gives at least 0 and less than 1.
    return static_cast<double>(_random() >> 11) * 0x1.0p-53;
}

void Stage::start(std::function<std::shared_ptr<Container>()> root, std::function<void()> created) {
    // Runs in a later turn, and sets the root before calling created, so that created finds the
    // tree in place.
    later(
        [this, root = std::move(root), created = std::move(created)] {
            _main.setRoot(root());
            created();
        },
        {}, Delivery::Start);
}

void Stage::setViewPort(Rect pixels) {
    _viewPort = {orZero(pixels.x), orZero(pixels.y), orZero(pixels.width), orZero(pixels.height)};
    _parts->dirty = true;
}

void Stage::setColor(std::uint32_t color) {
    // The same color again causes no new picture; a mark already set is kept.
    _parts->dirty = _parts->dirty || color != _color;
    _color = color;
}

void Stage::setFrameRate(double framesPerSecond) {
    // When frames resume after a standstill, both times restart, so the pause does not count as
    // time passed. A change between two positive rates leaves them alone.
    if (_frameRate <= 0 && framesPerSecond > 0) _parts->lastFrame = _parts->nextFrame = _clock->run();
    _frameRate = framesPerSecond;
}

void Stage::loseContext() {
    if (_renderer) _renderer->loseContext();
    _parts->dirty = true;
}

void Stage::later(std::function<void()> call, Life owner, Delivery kind) {
    _parts->calls.add({std::move(call), std::move(owner), kind});
    // Ends a wait in turn early, so the call need not wait for the next timer or frame.
    if (_window) _window->wake();
}

// The job passes three stations: Lockstep starts it, a worker runs work, and the stage's thread
// runs done in a later turn. If the owner is over by then, done is skipped.
void Stage::begin(std::shared_ptr<Job> job, Life owner) {
    auto run = [this, job = std::move(job), owner = std::move(owner)]() mutable {
        std::exception_ptr error;
        try {
            job->work();
        } catch (...) {
            // An exception must not leave the worker's thread, which would end the program. It
            // travels with the result and is thrown again at delivery, in place of done.
            error = std::current_exception();
        }
        later(
            [job = std::move(job), error = std::move(error)] {
                if (error) std::rethrow_exception(error);
                job->done();
            },
            std::move(owner));
    };
    Lockstep::begin(Lockstep::Kind::Work, [this, run = std::move(run)]() mutable {
        // Busy lives as long as this function, which the worker frees after run has queued the
        // result. The job thus counts as under way until its call is waiting.
        _parts->workers.add([run = std::move(run), busy = Busy()]() mutable { run(); });
    });
}

void Stage::deliverResults() {
    for (Call& call : _parts->calls.take()) {
        if (!call.owner.over()) deliver(call.kind, call.function);
        // Frees what the call holds before the next one runs, also when the owner was over and it
        // was skipped.
        call.function = nullptr;
    }
}

void Stage::put(Notice notice) {
    _parts->notices.push_back(std::move(notice));
}

bool Stage::isIdle() const {
    // The order matters: a worker queues its result before its Busy ends. With the count read
    // first, a 0 means that the result is already in the queue or delivered; the other way round,
    // a job finishing in between would be missed.
    return underWay() == 0 && _parts->calls.empty();
}

int Stage::underWay() const {
    return Busy::count;
}

void Stage::take(const Notice& notice) {
    // The text input is asked first, and what it takes goes no further.
    if (_textInput->take(notice)) return;
    using Kind = Notice::Kind;
    const auto send = [&]<class E>(Delivery kind, E event) { deliver(kind, [&] { dispatch(event); }); };
    switch (notice.kind) {
    case Kind::Press:
    case Kind::Move:
    case Kind::Lift: {
        const Phase phase = notice.kind == Kind::Press  ? Phase::Began
                            : notice.kind == Kind::Move ? Phase::Moved
                                                        : Phase::Ended;
        const Rect all{0, 0, static_cast<double>(width()), static_cast<double>(height())};
        // The areas match those of draw: the overlay has all pixels, the main tree its view port.
        _parts->touches.take(phase, {notice.x, notice.y}, _clock->run(), {{_overlay, all}, {_main, _viewPort}});
        break;
    }
    case Kind::KeyDown: {
        KeyDown event;
        event.code = notice.code;
        send(Delivery::Key, event);
        break;
    }
    case Kind::KeyUp: {
        KeyUp event;
        event.code = notice.code;
        send(Delivery::Key, event);
        break;
    }
    case Kind::Resized:
        // The size changes before the event goes out, so listeners that ask for width and height
        // get the new ones.
        _parts->width = static_cast<int>(notice.x);
        _parts->height = static_cast<int>(notice.y);
        if (_renderer) _renderer->resize(width(), height());
        _parts->dirty = true;
        send(Delivery::System, Resized{});
        break;
    case Kind::Shown:
        _parts->dirty = true;
        send(Delivery::System, Activated{});
        break;
    case Kind::Exposed:
        _parts->dirty = true;
        break;
    case Kind::Hidden:
        send(Delivery::System, Deactivated{});
        break;
    case Kind::Closed:
        leave();
        break;
    case Kind::Text:
    case Kind::Composing:
    case Kind::FocusLost:
        break; // only the text field cares
    }
}

// One round in a fixed order: input from the window, notices put by hand, timers, queued calls,
// then at most one frame. A timer's queued call can thus run in the same turn and show in its
// frame.
void Stage::turn(double longestWait) {
    // The next moment with something to do: a timer, or the next frame while frames run.
    const auto due = [&] {
        return std::min(_parts->timers.nextDue(), _frameRate > 0 ? _parts->nextFrame : _parts->timers.nextDue());
    };
    std::vector<Notice> notices;
    if (_window) {
        // Sleeping is allowed just when nothing waits already; otherwise the window is merely
        // asked for what it has.
        const bool waiting = !_settings.byHand && _parts->notices.empty() && _parts->calls.empty();
        notices = _window->wait(waiting            ? std::clamp(due() - _clock->run(), 0.0, longestWait)
                                : _settings.byHand ? longestWait
                                                   : 0);
    } else if (longestWait > 0) {
        // No window means nothing to wake the thread, so it sleeps briefly and looks again.
        std::this_thread::sleep_for(std::chrono::microseconds(500));
    }
    for (std::size_t i = 0; i < notices.size(); ++i) {
        // Each move may write a settings row: only the last of a turn counts.
        const bool followed = i + 1 < notices.size() && notices[i + 1].kind == Notice::Kind::Move;
        // Press, Move, Move, Lift becomes Press, the second Move, Lift. Moves with another notice
        // between them are both kept, so the order of a gesture stays intact.
        if (notices[i].kind != Notice::Kind::Move || !followed) take(notices[i]);
    }
    // Emptied before the loop, so a notice put by a listener waits for the next turn and cannot
    // disturb the iteration.
    for (const Notice& notice : std::exchange(_parts->notices, {})) take(notice);
    _parts->timers.tick();
    deliverResults();

    // By hand, frames come from frame instead, and nothing is drawn here.
    if (_settings.byHand || _frameRate <= 0) return;
    // In milliseconds: 50 frames per second make 20. With a frame due at 100, arriving at 105 sets
    // the next to 120, but arriving at 125 sets it to 145.
    const double now = _clock->run(), interval = 1000 / _frameRate;
    if (now < _parts->nextFrame) return;
    // In step while it keeps up; after a late frame the count begins anew, without frames to catch up.
    _parts->nextFrame = now < _parts->nextFrame + interval ? _parts->nextFrame + interval : now + interval;
    const double passed = (now - _parts->lastFrame) / 1000;
    _parts->lastFrame = now;
    frameEvent(passed);
    drawIfChanged();
}

void Stage::frameEvent(double seconds) {
    // A clock difference below 0 counts as 0. Frame listeners and tweens get the same limited
    // time, so they stay in step with each other.
    const double passed = std::clamp(seconds, 0.0, LONGEST_FRAME);
    _parts->tweens.beginFrame();
    DisplayTree::sendFrame(passed);
    _parts->tweens.step(passed);
    // The limited times are added up, so long stalls count as one second each.
    if ((_parts->sinceTrim += passed) < TRIM_PERIOD) return;
    _parts->sinceTrim = 0;
#ifndef __SANITIZE_ADDRESS__                     // which has an allocator of its own
    // Done by a worker, so the frame need not wait for it. It holds no Busy and does not keep the
    // stage from being idle.
    _parts->workers.add([] { malloc_trim(0); }); // the gaps that pages leave in the heaps would add up
#endif
}

void Stage::run() {
    while (!_parts->leaving) turn(1000);
}

void Stage::leave() {
    if (_parts->leaving) return;
    // Set before the event, so a listener that calls leave again returns at once and the event
    // goes out one time.
    _parts->leaving = true;
    deliver(Delivery::Leaving, [&] { dispatch(Leaving{}); });
}

void Stage::advance(double milliseconds) {
    // Needs a stage that is run by hand; with the real clock the cast throws std::bad_cast.
    auto& clock = dynamic_cast<HandClock&>(*_clock);
    const double end = clock.run() + milliseconds;
    // Stops at each due time, so timers see the moment they were set for. With timers at 10 and
    // 30, advancing by 50 from 0 ticks at 10 and 30, then goes on to 50. Timers set on the way are
    // included, and an overdue one does not turn the clock back.
    while (_parts->timers.nextDue() <= end) {
        clock.advance(std::max(0.0, _parts->timers.nextDue() - clock.run()));
        _parts->timers.tick();
    }
    clock.advance(end - clock.run());
    // Queued calls are delivered here, after the whole span has passed.
    turn();
}

void Stage::frame(double seconds) {
    // The clock moves by the full time, while frameEvent limits what listeners and tweens get.
    advance(seconds * 1000);
    if (_frameRate > 0) frameEvent(seconds);
}

void Stage::drawIfChanged() {
    // Draws when something outside the trees marked the picture dirty or when either tree changed.
    if (!_renderer || !(_parts->dirty || _main.changed() || _overlay.changed())) return;
    deliver(Delivery::Frame, [this] { // objects draw themselves, clients' own among them
        draw();
        _renderer->show();
    });
}

void Stage::draw() {
    const std::shared_ptr<Container>& root = _main.root();
    // A mirrored root has a negative scale, hence the absolute value. A scale of 0 keeps the pixel
    // scale set before.
    if (root && root->scaleX() != 0) _renderer->setPixelScale(std::abs(root->scaleX()));
    DisplayTree::pictureDrawn(); // changes from here on, also those of lazy textures, belong to the next picture
    // Cleared before painting, so a mark set by an object while it draws leads to another picture.
    _parts->dirty = false;
    const auto paint = [](const std::shared_ptr<Container>& tree) {
        // The returned function holds the tree itself, so it lives through the drawing even if the
        // root is replaced meanwhile.
        return [tree](Painter& painter, const DrawState& state) {
            if (!tree || !tree->visible() || tree->alpha() <= 0 || tree->isDisposed()) return;
            // The root's own matrix and alpha are applied here, on top of the state that comes in.
            tree->draw(painter, {state.matrix * tree->matrix(), state.alpha * tree->alpha(), state.blend});
        };
    };
    _renderer->begin();
    // The main tree first, within the view port; the overlay comes second and so lies on top.
    _renderer->draw({_viewPort, _color, true}, paint(root));
    _renderer->draw({{0, 0, static_cast<double>(width()), static_cast<double>(height())}, 0, false},
                    paint(_overlay.root()));
    _renderer->finish();
}

Pixels Stage::picture() {
    if (!_renderer) return {};
    // Draws anew even if nothing has changed, and does not show the result in the window. Without
    // a renderer the picture is empty.
    draw();
    return _renderer->picture();
}

} // namespace stage
