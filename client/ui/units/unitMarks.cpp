/*
 * Builds an icon with a number on it as one sprite. The two public functions differ only in the
 * picture that they hand to the shared helper.
 */
#include "client/ui/units/unitMarks.h"

#include "client/ui/widgets/TextFieldUtil.h"
#include "client/ui/widgets/panels.h"

namespace {

// The number is printed as it comes, so any upper limit is up to the caller. Its box runs from 32
// to 80, and Squeeze is there to fit longer numbers into that width.
std::shared_ptr<SpriteWrapper> mark(std::string_view picture, int number) {
    auto made = stage::make<SpriteWrapper>();
    made->addChild(commonImage(picture));
    made->addChild(TextFieldUtil::create(std::to_string(number), {.place = stage::Rect{32, -2, 48, 32},
                                                                  .vAlign = stage::VAlign::Center,
                                                                  .autoSize = stage::AutoSize::Squeeze,
                                                                  .size = TextFieldUtil::TEXT_SIZE_M,
                                                                  .color = Color::BROWN}));
    return made;
}

} // namespace

std::shared_ptr<SpriteWrapper> rarityMark(int rarity) {
    return mark("iconExtra_rare", rarity);
}

std::shared_ptr<SpriteWrapper> charismaMark(int charisma) {
    return mark("iconExtra_luck", charisma);
}
