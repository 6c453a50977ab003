// What becomes of a request, step by step, and which of all that are under way may set out. It knows nothing of fields,
// answers and ways out: those are APIBase, which derives from it. docs/architecture.md has the steps in a table.
//
// An errand lives for as long as something holds it that will call it. What nobody will call any more is over.
#pragma once

#include "stage/base/Disposable.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>

class Errand : public std::enable_shared_from_this<Errand> {
public:
    enum class Step {
        Waiting,  // for its turn, or for another of its kind
        Renewing, // the session or the data here, which the server calls old
        OnLine,   // only here does an answer count
        Answered, // the answer, or the failure, is being dealt with
        Storing,  // which takes more than this frame
        Asking,   // the player, whether to try again
        Pausing,  // before another attempt
        Over
    };
    struct Manner {
        std::string kind;        // there is one of a kind at a time
        bool mayOverlap = false; // but for these
        bool isAwaited = true;   // the player waits for it, and touches nothing meanwhile
        bool isInSession = false;
        bool takesTurns = false; // with all others that do, in the order in which they were sent
        bool renewsSession = false;
    };

    Errand(const Errand&) = delete;
    Errand& operator=(const Errand&) = delete;

    [[nodiscard]] static bool isUnderWay(const std::string& kind);
    // Calls once no request of this kind is under way any more, never at once. `dropIdle` drops it, too.
    static void whenFree(const std::string& kind, std::function<void()> call);

protected:
    explicit Errand(Manner manner) : _manner(std::move(manner)) {}
    ~Errand();

    [[nodiscard]] Step step() const { return _step; }
    [[nodiscard]] const Manner& manner() const { return _manner; }

    void begin();          // from now on it is counted, and Waiting
    void enter(Step step); // the only change of step: what was put off at the last one never runs
    // Wraps a late call: it does nothing once another step has been entered.
    template <class Function> [[nodiscard]] auto atThisStep(Function function) {
        return [self = shared_from_this(), stay = _stay->life(), call = std::move(function)](auto&&... args) {
            if (!stay.over()) call(std::forward<decltype(args)>(args)...);
        };
    }
    // At once if it is time already.
    void when(std::function<bool()> isTime, std::function<void()> call);

    // Never beside another of its kind. Of those that take turns the first that has no answer yet goes, and keeps its
    // turn through all failures.
    [[nodiscard]] bool maySetOut() const;
    void makeWay() { _hasMadeWay = true; } // another of its kind may be sent already

    static void dropIdle();    // all that are neither on the line nor have their answer
    static void dropSession(); // those of a session that have no answer yet

private:
    [[nodiscard]] bool isOut() const { return _step >= Step::OnLine && _step <= Step::Storing; }
    [[nodiscard]] bool isIdle() const { return _step != Step::Over && !isOut(); }
    [[nodiscard]] bool holdsItsKind() const;

    const Manner _manner;
    Step _step = Step::Over;
    std::optional<stage::Disposable> _stay; // at this step
    bool _hasMadeWay = false;
};
