#include "stage/Stage.h"

#include "stage/base/Retired.h"
#include "stage/base/numbers.h"
#include "stage/data/files.h"
#include "stage/http/Transfer.h"
#include "stage/loop/Timers.h"
#include "stage/loop/Touches.h"
#include "stage/loop/Tweens.h"
#include "stage/render/Renderer.h"
#include "stage/skeletal/SkeletalClock.h"
#include "stage/sound/Sound.h"
#include "stage/text/TextInput.h"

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

Stage* current = nullptr;

struct Call {
    std::function<void()> function;
    Life owner;
    Delivery kind;
};

// Functions from every thread, waiting for the next turn.
class Calls final {
public:
    void add(Call call) {
        const std::lock_guard lock(mutex_);
        waiting_.push_back(std::move(call));
    }
    [[nodiscard]] std::vector<Call> take() {
        const std::lock_guard lock(mutex_);
        return std::exchange(waiting_, {});
    }
    [[nodiscard]] bool empty() const {
        const std::lock_guard lock(mutex_);
        return waiting_.empty();
    }

private:
    mutable std::mutex mutex_;
    std::vector<Call> waiting_;
};

// Threads that run pure functions, started with the first one.
class Workers final {
public:
    ~Workers() { stop(); }
    void stop() {
        {
            const std::lock_guard lock(mutex_);
            ending_ = true;
            waiting_.clear();
        }
        wake_.notify_all();
        for (std::thread& thread : threads_) thread.join();
        threads_.clear();
    }
    void add(std::function<void()> work) {
        {
            const std::lock_guard lock(mutex_);
            waiting_.push_back(std::move(work));
        }
        while (!ending_ && threads_.size() < WORKERS) threads_.emplace_back([this] { run(); });
        wake_.notify_one();
    }

private:
    void run() {
        std::unique_lock lock(mutex_);
        while (true) {
            wake_.wait(lock, [this] { return ending_ || !waiting_.empty(); });
            if (ending_) return;
            std::function<void()> work = std::move(waiting_.front());
            waiting_.pop_front();
            lock.unlock();
            work();
            work = nullptr;
            lock.lock();
        }
    }

    std::mutex mutex_;
    std::condition_variable wake_;
    std::deque<std::function<void()>> waiting_;
    std::vector<std::thread> threads_;
    bool ending_ = false;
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
    bool dirty = true;                   // drawn again whatever the trees say
    bool leaving = false;
    int width = 0, height = 0;
    Calls calls;
    Workers workers; // last, so that the threads end first
};

Stage::Stage(Settings settings) : settings_(std::move(settings)) {
    if (current) throw std::logic_error("there is a stage already");
    const files::Folders folders = files::platformFolders(settings_.title);
    if (settings_.cacheFolder.empty()) settings_.cacheFolder = folders.cache;
    if (settings_.storageFolder.empty()) settings_.storageFolder = folders.storage;
    if (settings_.packagedFolder.empty()) settings_.packagedFolder = folders.packaged;
    if (settings_.byHand) {
        clock_ = std::make_unique<HandClock>();
    } else {
        clock_ = std::make_unique<RealClock>();
    }
    parts_ = std::make_unique<Parts>(*clock_);
    parts_->width = settings_.width;
    parts_->height = settings_.height;
    if (settings_.display == Settings::Display::Window) {
        window_ = openWindow(settings_.title, settings_.width, settings_.height);
        parts_->width = window_->width();
        parts_->height = window_->height();
        renderer_ = createRenderer(window_->handle(), parts_->width, parts_->height);
    }
    random_.seed(settings_.randomSeed ? settings_.randomSeed : std::random_device{}());
    viewPort_ = {0, 0, static_cast<double>(parts_->width), static_cast<double>(parts_->height)};
    parts_->lastFrame = parts_->nextFrame = clock_->run();
    overlay_.setRoot(make<Container>());
    textInput_ = overlay()->addChild(make<TextInput>(
        [this](std::function<void()> call) { later(std::move(call), {}, Delivery::Text); }, window_.get()));
    if (!settings_.arguments.empty()) {
        later(
            [this] {
                Invoked event;
                event.reason = "openUrl";
                event.arguments = settings_.arguments;
                dispatch(event);
            },
            {}, Delivery::System);
    }
    current = this;
}

Stage::~Stage() {
    // Threads first: what they still hold must not call into what goes now.
    parts_->workers.stop();
    deliver(Delivery::Leaving, [this] { main_.setRoot(nullptr); });
    textInput_->dispose();
    deliver(Delivery::Leaving, [this] { overlay_.setRoot(nullptr); });
    dispose();
    http::Transfer::endAll();
    Sound::endAll();
    // Whatever dies with waiting calls may still stop its timers and leave clocks: others stand in for those that go.
    std::exchange(parts_, std::make_unique<Parts>(*clock_)).reset();
    parts_.reset();
    renderer_.reset();
    window_.reset();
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
    return parts_->width;
}
int Stage::height() const {
    return parts_->height;
}
Timers& Stage::timers() {
    return parts_->timers;
}
Tweens& Stage::tweens() {
    return parts_->tweens;
}

SkeletalClock& Stage::skeletalClock() {
    return parts_->skeletalClock;
}

bool Stage::isTouched() const {
    return parts_->touches.isDown();
}

double Stage::random() {
    return static_cast<double>(random_() >> 11) * 0x1.0p-53;
}

void Stage::start(std::function<std::shared_ptr<Container>()> root, std::function<void()> created) {
    later(
        [this, root = std::move(root), created = std::move(created)] {
            main_.setRoot(root());
            created();
        },
        {}, Delivery::Start);
}

void Stage::setViewPort(Rect pixels) {
    viewPort_ = {orZero(pixels.x), orZero(pixels.y), orZero(pixels.width), orZero(pixels.height)};
    parts_->dirty = true;
}

void Stage::setColour(std::uint32_t colour) {
    parts_->dirty = parts_->dirty || colour != colour_;
    colour_ = colour;
}

void Stage::setFrameRate(double framesPerSecond) {
    if (frameRate_ <= 0 && framesPerSecond > 0) parts_->lastFrame = parts_->nextFrame = clock_->run();
    frameRate_ = framesPerSecond;
}

void Stage::loseContext() {
    if (renderer_) renderer_->loseContext();
    parts_->dirty = true;
}

void Stage::later(std::function<void()> call, Life owner, Delivery kind) {
    parts_->calls.add({std::move(call), std::move(owner), kind});
    if (window_) window_->wake();
}

void Stage::begin(std::shared_ptr<Job> job, Life owner) {
    parts_->workers.add([this, job = std::move(job), owner = std::move(owner), busy = Busy()]() mutable {
        std::exception_ptr error;
        try {
            job->work();
        } catch (...) {
            error = std::current_exception();
        }
        later(
            [job = std::move(job), error = std::move(error)] {
                if (error) std::rethrow_exception(error);
                job->done();
            },
            std::move(owner));
    });
}

void Stage::deliverResults() {
    for (Call& call : parts_->calls.take()) {
        if (!call.owner.over()) deliver(call.kind, call.function);
        call.function = nullptr;
    }
}

void Stage::put(Notice notice) {
    parts_->notices.push_back(std::move(notice));
}

bool Stage::isIdle() const {
    return Busy::count == 0 && parts_->calls.empty();
}

void Stage::take(const Notice& notice) {
    if (textInput_->take(notice)) return;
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
        parts_->touches.take(phase, {notice.x, notice.y}, clock_->run(), {{overlay_, all}, {main_, viewPort_}});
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
        parts_->width = static_cast<int>(notice.x);
        parts_->height = static_cast<int>(notice.y);
        if (renderer_) renderer_->resize(width(), height());
        parts_->dirty = true;
        send(Delivery::System, Resized{});
        break;
    case Kind::Shown:
        parts_->dirty = true;
        send(Delivery::System, Activated{});
        break;
    case Kind::Exposed:
        parts_->dirty = true;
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

void Stage::turn(double longestWait) {
    const auto due = [&] {
        return std::min(parts_->timers.nextDue(), frameRate_ > 0 ? parts_->nextFrame : parts_->timers.nextDue());
    };
    std::vector<Notice> notices;
    if (window_) {
        const bool waiting = !settings_.byHand && parts_->notices.empty() && parts_->calls.empty();
        notices = window_->wait(waiting            ? std::clamp(due() - clock_->run(), 0.0, longestWait)
                                : settings_.byHand ? longestWait
                                                   : 0);
    } else if (longestWait > 0) {
        std::this_thread::sleep_for(std::chrono::microseconds(500));
    }
    for (std::size_t i = 0; i < notices.size(); ++i) {
        // Each move may write a settings row: only the last of a turn counts.
        const bool followed = i + 1 < notices.size() && notices[i + 1].kind == Notice::Kind::Move;
        if (notices[i].kind != Notice::Kind::Move || !followed) take(notices[i]);
    }
    for (const Notice& notice : std::exchange(parts_->notices, {})) take(notice);
    parts_->timers.tick();
    deliverResults();

    if (settings_.byHand || frameRate_ <= 0) return;
    const double now = clock_->run(), interval = 1000 / frameRate_;
    if (now < parts_->nextFrame) return;
    // In step while it keeps up; after a late frame the count begins anew, without frames to catch up.
    parts_->nextFrame = now < parts_->nextFrame + interval ? parts_->nextFrame + interval : now + interval;
    const double passed = (now - parts_->lastFrame) / 1000;
    parts_->lastFrame = now;
    frameEvent(passed);
    drawIfChanged();
}

void Stage::frameEvent(double seconds) {
    const double passed = std::clamp(seconds, 0.0, LONGEST_FRAME);
    parts_->tweens.beginFrame();
    DisplayTree::sendFrame(passed);
    parts_->tweens.step(passed);
}

void Stage::run() {
    while (!parts_->leaving) turn(1000);
}

void Stage::leave() {
    if (parts_->leaving) return;
    parts_->leaving = true;
    deliver(Delivery::Leaving, [&] { dispatch(Leaving{}); });
}

void Stage::advance(double milliseconds) {
    auto& clock = dynamic_cast<HandClock&>(*clock_);
    const double end = clock.run() + milliseconds;
    while (parts_->timers.nextDue() <= end) {
        clock.advance(std::max(0.0, parts_->timers.nextDue() - clock.run()));
        parts_->timers.tick();
    }
    clock.advance(end - clock.run());
    turn();
}

void Stage::frame(double seconds) {
    advance(seconds * 1000);
    if (frameRate_ > 0) frameEvent(seconds);
}

void Stage::drawIfChanged() {
    if (!renderer_ || !(parts_->dirty || main_.changed() || overlay_.changed())) return;
    deliver(Delivery::Frame, [this] { // objects draw themselves, clients' own among them
        draw();
        renderer_->show();
    });
}

void Stage::draw() {
    const std::shared_ptr<Container>& root = main_.root();
    if (root && root->scaleX() != 0) renderer_->setPixelScale(std::abs(root->scaleX()));
    DisplayTree::pictureDrawn(); // changes from here on, also those of lazy textures, belong to the next picture
    parts_->dirty = false;
    const auto paint = [](const std::shared_ptr<Container>& tree) {
        return [tree](Painter& painter, const DrawState& state) {
            if (!tree || !tree->visible() || tree->alpha() <= 0 || tree->isDisposed()) return;
            tree->draw(painter, {state.matrix * tree->matrix(), state.alpha * tree->alpha(), state.blend});
        };
    };
    renderer_->begin();
    renderer_->draw({viewPort_, colour_, true}, paint(root));
    renderer_->draw({{0, 0, static_cast<double>(width()), static_cast<double>(height())}, 0, false},
                    paint(overlay_.root()));
    renderer_->finish();
}

Pixels Stage::picture() {
    if (!renderer_) return {};
    draw();
    return renderer_->picture();
}

} // namespace stage
