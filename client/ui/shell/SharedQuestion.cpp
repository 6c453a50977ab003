#include "client/ui/shell/SharedQuestion.h"

#include "client/ui/shell/PageController.h"
#include "client/utils/DelayFrameUtil.h"
#include "stage/Stage.h"

void SharedQuestion::join(Call goOn, const std::function<void(const Answer& answer)>& open) {
    if (!_dialog.expired() && !_asked->isAnswered) {
        _asked->waiting.push_back(std::move(goOn));
        return;
    }
    const auto dialog = std::make_shared<const char>();
    _dialog = dialog;
    _asked = std::make_shared<Asked>();
    _asked->waiting.push_back(std::move(goOn));
    // A change of pages may be the way to the title, where nobody goes on.
    DelayFrameUtil::callWhen([it = _dialog] { return it.expired() && !PageController::isExecuting(); },
                             [asked = _asked] { asked->answer(true); });
    open([dialog, asked = _asked](bool isYes) { asked->answer(isYes); });
}

void SharedQuestion::leave() {
    _dialog.reset();
}

void SharedQuestion::Asked::answer(bool isYes) {
    isAnswered = true;
    for (Call& call : std::exchange(waiting, {}))
        if (isYes) stage::Stage::instance().later(std::move(call)); // each in its own delivery: one may fail at once
}
