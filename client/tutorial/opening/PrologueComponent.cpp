/*
 * Creates one text field and starts its tween at once. TYPE_MOVE slides it from the component's
 * origin to `moving`; any other type fades it in from alpha 0 and ignores `moving`. Either way
 * completeFunction is handed to the tween's end.
 */
#include "client/tutorial/opening/PrologueComponent.h"

#include "client/ui/widgets/TextFieldUtil.h"
#include "stage/loop/Tween.h"

PrologueComponent::PrologueComponent(const std::string& message, int size, double seconds, Type type,
                                     stage::Point moving, std::function<void()> completeFunction) {
    const auto text = addChild(
        TextFieldUtil::create(message, {.place = stage::Rect{0, 0, 500, 150}, .size = static_cast<double>(size)}));
    if (type == TYPE_MOVE) {
        stage::Tween::start(*text, seconds).x(moving.x).y(moving.y).then(std::move(completeFunction));
    } else {
        text->setAlpha(0);
        stage::Tween::start(*text, seconds, "easeIn").alpha(1).then(std::move(completeFunction));
    }
}
