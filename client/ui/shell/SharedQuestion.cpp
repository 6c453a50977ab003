#include "client/ui/shell/SharedQuestion.h"

#include "client/ui/shell/PageController.h"
#include "client/utils/DelayFrameUtil.h"
#include "stage/Stage.h"

void SharedQuestion::join(Call goOn, const std::function<void(Call answered)>& open) {
    if (!_dialog.expired() && !_asked->isAnswered) {
        _asked->waiting.push_back(std::move(goOn));
        return;
    }
    const auto dialog = std::make_shared<const char>();
    _dialog = dialog;
    _asked = std::make_shared<Asked>();
    _asked->waiting.push_back(std::move(goOn));
    // Not beyond the way to the title, which ends all that was under way.
    const auto& page = PageController::currentPage();
    const auto swept = [asked = _asked, place = page ? page->life() : stage::Life()] {
        if (place.over() && PageController::isCurrent("TitlePage")) asked->waiting.clear(); // what they hold ends, too
        asked->goOn();
    };
    DelayFrameUtil::callWhen([it = _dialog] { return it.expired() && !PageController::isExecuting(); }, swept);
    open([dialog, asked = _asked] { asked->goOn(); });
}

void SharedQuestion::leave() {
    _dialog.reset();
}

void SharedQuestion::Asked::goOn() {
    isAnswered = true;
    for (Call& call : std::exchange(waiting, {}))
        stage::Stage::instance().later(std::move(call)); // each in its own delivery: one may fail at once
}
