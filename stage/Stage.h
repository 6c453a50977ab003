// The stage itself: one window, two display trees, the clocks, and the loop that delivers everything to the client.
// There is one at a time, and nothing of it outlives it: a test ends it and makes another.
#pragma once

#include "stage/base/Bytes.h"
#include "stage/base/delivery.h"
#include "stage/display/DisplayTree.h"
#include "stage/loop/Clock.h"
#include "stage/system/Window.h"

#include <atomic>
#include <functional>
#include <memory>
#include <random>
#include <string>
#include <vector>

namespace stage {

class Renderer;
class SkeletalClock;
class TextInput;
class Timers;
class Tweens;

struct Settings {
    enum class Display { Window, None }; // None: everything but drawing works

    std::string name = "stage";     // of the folders in which the platform keeps its files
    std::string title, icon;        // of the window; the icon is a picture in the packaged folder, or none
    int width = 1136, height = 640; // pixels of the window
    Display display = Display::Window;
    bool byHand = false;                                    // clocks and frames move only when told; for tests
    std::string cacheFolder, storageFolder, packagedFolder; // empty: the platform's own
    std::string platform = "Linux";                         // how the system describes itself
    std::vector<std::string> arguments;                     // how it was started
    std::uint64_t randomSeed = 0;                           // 0: another one each time
};

// Dispatched on the stage.
struct Activated : Event {};   // shown again
struct Deactivated : Event {}; // hidden or minimised
struct Resized : Event {};     // the drawable has another size
struct Invoked : Event {       // by a link, also at the start
    std::string reason;        // "openUrl"
    std::vector<std::string> arguments;
};
struct Leaving : Event {}; // the last delivery before the end

class Stage final : public Dispatcher {
public:
    explicit Stage(Settings settings);
    ~Stage() override;
    [[nodiscard]] static Stage& instance(); // throws when there is none
    [[nodiscard]] static bool exists();

    // Before this everything but the main tree works. In a later turn the factory makes the display root, then
    // `created` runs.
    void start(std::function<std::shared_ptr<Container>()> root, std::function<void()> created);
    void run();                        // turns until the window is closed or `leave` is called
    void turn(double longestWait = 0); // one pass: notices, timers, results, and a frame when it is due
    void leave();

    [[nodiscard]] const Settings& settings() const { return _settings; }
    [[nodiscard]] const Clock& clock() const { return *_clock; }
    [[nodiscard]] double random();   // uniform on [0, 1)
    [[nodiscard]] int width() const; // of the drawable, in pixels
    [[nodiscard]] int height() const;

    // The main tree's global space: pixels from the top left of the view port. The client scales the root itself.
    [[nodiscard]] const std::shared_ptr<Container>& root() const { return _main.root(); } // none before it was created
    void setViewPort(Rect pixels); // any reals; outside it is black
    [[nodiscard]] const Rect& viewPort() const { return _viewPort; }
    void setColor(std::uint32_t color); // fills the view port; black at first
    [[nodiscard]] std::uint32_t color() const { return _color; }

    // Above everything, in drawing and in touches; its global space is the whole drawable.
    [[nodiscard]] const std::shared_ptr<Container>& overlay() const { return _overlay.root(); }
    // The one field into which players type. It stands on the overlay, hidden until someone places and shows it.
    [[nodiscard]] const std::shared_ptr<TextInput>& textInput() const { return _textInput; }

    // A finger is down. Who follows it asks: it is not told of the end when what was touched has gone, or
    // when the touch has been cancelled.
    [[nodiscard]] bool isTouched() const;
    // The finger that is down, if any, does nothing more: no move and no lift of it comes as a TouchEvent.
    void cancelTouch();
    // Whether a touch of the object would be told now (TouchOffer.h); with a place in pixels, also as a second tap.
    [[nodiscard]] bool wouldTell(DisplayObject& object, std::optional<Point> pixel = {}) const;

    void setFrameRate(double framesPerSecond); // 0: no frames come, while all else goes on

    // Throws away everything on the GPU and restores it.
    void loseContext();

    // Calls in a later turn; the one operation that any thread may use. With an owner, only while that lives.
    void later(std::function<void()> call, Life owner = {}, Delivery kind = Delivery::Result);

    // Runs a pure function on a worker thread, frees it there, and delivers its result, or throws its error in the
    // delivery.
    template <class Work, class Done> void work(Work work, Done done, const Life& owner = {});

    [[nodiscard]] Timers& timers();
    [[nodiscard]] Tweens& tweens();
    [[nodiscard]] SkeletalClock& skeletalClock(); // the client advances it
    [[nodiscard]] Window* window() { return _window.get(); }

    // --- What tests take hold of ------------------------------------------------------------------------------------

    void put(Notice notice);               // as if it had come from the window; delivered in the next turn
    [[nodiscard]] bool isIdle() const;     // no worker, load or request is under way, and no result waits
    [[nodiscard]] int underWay() const;    // workers, loads and requests
    void advance(double milliseconds);     // by hand: due timers fire in order, each at its own time
    void frame(double seconds = 1.0 / 30); // by hand: clocks move by this, then one frame that took exactly this
    [[nodiscard]] Pixels picture();        // of the whole drawable, as it stands now

    // Something is under way elsewhere, for isIdle. May be held and let go by any thread.
    class Busy final {
    public:
        Busy() { ++count; }
        Busy(const Busy&) { ++count; }
        Busy& operator=(const Busy&) = default;
        ~Busy() { --count; }

    private:
        friend class Stage;
        static inline std::atomic<int> count = 0;
    };

private:
    struct Parts;
    struct Job {
        virtual ~Job() = default;
        virtual void work() = 0; // on another thread
        virtual void done() = 0;
    };
    void begin(std::shared_ptr<Job> job, Life owner);
    void take(const Notice& notice);
    void deliverResults();
    void frameEvent(double seconds);
    void drawIfChanged();
    void draw();

    Settings _settings;
    std::unique_ptr<Clock> _clock;
    std::unique_ptr<Window> _window;
    std::unique_ptr<Renderer> _renderer;
    std::unique_ptr<Parts> _parts;
    std::mt19937_64 _random;
    DisplayTree _main, _overlay;
    std::shared_ptr<TextInput> _textInput;
    Rect _viewPort;
    std::uint32_t _color = 0;
    double _frameRate = 30;
};

template <class Work, class Done> void Stage::work(Work work, Done done, const Life& owner) {
    // The callback must be destroyed on the client's thread, even when the work fails.
    struct TheJob final : Job {
        TheJob(Work&& it, Done&& then) : function(std::move(it)), call(std::move(then)) {}
        void work() override {
            result.emplace((*function)());
            function.reset();
        }
        void done() override { call(std::move(*result)); }

        std::optional<Work> function;
        std::optional<std::invoke_result_t<Work&>> result;
        Done call;
    };
    begin(std::make_shared<TheJob>(std::move(work), std::move(done)), owner);
}

} // namespace stage
