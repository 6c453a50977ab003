/*
 * Turns a format into a finished field. The three makers differ in the kind of field, the font and
 * the leading, and share one template for the rest, so a new format option needs handling in one
 * place.
 */
#include "client/ui/widgets/TextFieldUtil.h"

#include "client/ui/widgets/HTMLTextField.h"

namespace {

template <class Field>
std::shared_ptr<Field> make(const std::string& text, const TextFormat& format, const char* font, double leading) {
    // A place overrides the width and height of the format; without one the field stands at 0, 0.
    const stage::Rect place = format.place.value_or(stage::Rect{0, 0, format.width, format.height});
    auto field = stage::make<Field>(place.width, place.height, text, font, format.size,
                                    static_cast<std::uint32_t>(format.color), leading);
    field->setPosition(place.x, place.y);
    // The default would let the field outgrow its place, so sizing is turned off there. Squeezing
    // is kept, as it is meant for a text too long for its box.
    const bool wrapsInPlace = format.place && format.autoSize != stage::AutoSize::Squeeze;
    field->setAutoSize(wrapsInPlace ? stage::AutoSize::None : format.autoSize);
    field->setHAlign(format.hAlign);
    field->setVAlign(format.vAlign);
    field->setShadow(format.decoration);
    return field;
}

} // namespace

std::shared_ptr<TextFieldWrapper> TextFieldUtil::create(const std::string& text, const TextFormat& format) {
    return make<TextFieldWrapper>(text, format, EMBED_FONT_NAME, format.leading);
}

std::shared_ptr<HTMLTextField> TextFieldUtil::createWithHTMLText(const std::string& text, const TextFormat& format,
                                                                 bool useDisplayFont) {
    return make<HTMLTextField>(text, format, useDisplayFont ? EMBED_FONT_NAME_DISPLAY : EMBED_FONT_NAME,
                               format.leading);
}

std::shared_ptr<TextFieldWrapper> TextFieldUtil::createWithMinchoOutlinedBitmapFont(const std::string& text,
                                                                                    const TextFormat& format) {
    // Passes no leading, whatever the format says.
    return make<TextFieldWrapper>(text, format, MINCHO_OUTLINED_BITMAP_FONT_NAME, 0);
}
