#include "client/server/core/Errand.h"

#include "client/base/Run.h"
#include "client/server/core/RequestScreen.h"
#include "client/utils/DelayFrameUtil.h"

#include <algorithm>
#include <vector>

namespace {

struct Errands {
    std::vector<Errand*> all;                                // that are not over, in the order in which they were sent
    std::optional<stage::Disposable> planned{std::in_place}; // those that are to follow them
};
std::vector<Errand*>& all() {
    return runState<Errands>().all;
}

} // namespace

Errand::~Errand() {
    if (_step != Step::Over) std::erase(all(), this);
}

void Errand::begin() {
    all().push_back(this);
    enter(Step::Waiting);
}

void Errand::enter(Step step) {
    const auto self = weak_from_this().lock(); // the last that holds it may be what was put off
    _stay.emplace();
    _step = step;
    if (step == Step::Over) std::erase(all(), this);
    // Beneath a question, or while something is renewed, the player must reach what that shows.
    const auto isWaitedFor = [](const Errand* it) {
        return it->_manner.isAwaited && (it->_step == Step::OnLine || it->_step == Step::Pausing);
    };
    if (_manner.isAwaited) RequestScreen::setConnecting(std::ranges::any_of(all(), isWaitedFor));
}

void Errand::when(std::function<bool()> isTime, std::function<void()> call) {
    if (isTime()) return call();
    DelayFrameUtil::callWhen(std::move(isTime), atThisStep(std::move(call)), _stay->life());
}

bool Errand::maySetOut() const {
    bool isEarlier = true;
    for (const Errand* const it : all()) {
        if (it == this) {
            isEarlier = false;
            continue;
        }
        const bool isOfKind = it->_manner.kind == _manner.kind && !_manner.mayOverlap && !it->_manner.mayOverlap;
        if (isOfKind && it->isOut() && !it->_hasMadeWay) return false;
        if (!_manner.takesTurns || !it->_manner.takesTurns) continue;
        if (it->_step == Step::OnLine || (isEarlier && it->isIdle())) return false;
    }
    return true;
}

// A question may be swept away, and then its page asks anew. But what is asked for again and again would pile up, an
// update would be paid twice, and a second session would end the first.
bool Errand::holdsItsKind() const {
    if (_hasMadeWay) return false;
    const bool letsAnotherOut = _manner.isAwaited && !_manner.takesTurns && !_manner.renewsSession;
    return !letsAnotherOut || (_step != Step::Renewing && _step != Step::Asking);
}

bool Errand::isUnderWay(const std::string& kind) {
    return std::ranges::any_of(all(), [&](const Errand* it) { return it->_manner.kind == kind && it->holdsItsKind(); });
}

void Errand::whenFree(const std::string& kind, std::function<void()> call) {
    DelayFrameUtil::callWhen([kind] { return !isUnderWay(kind); }, std::move(call),
                             runState<Errands>().planned->life());
}

void Errand::dropIdle() {
    runState<Errands>().planned.emplace();
    for (Errand* const it : std::vector(all()))
        if (it->isIdle()) it->enter(Step::Over);
}

void Errand::dropSession() {
    for (Errand* const it : std::vector(all()))
        if (it->_manner.isInSession && (it->isIdle() || it->_step == Step::OnLine)) it->enter(Step::Over);
}
