/*
 * Builds text fields for single lines. The brown and the white variant only choose a colour and a
 * decoration and pass the rest on to coloredLine, so a change to the fitting or the vertical
 * alignment there reaches all three.
 */
#include "client/ui/widgets/lines.h"

std::shared_ptr<TextFieldWrapper> brownLine(const std::string& text, stage::Rect place, double size,
                                            stage::HAlign align) {
    return coloredLine(text, place, size, align, Color::BROWN, TextFieldUtil::DECORATION_TYPE_GLOW_BROWN);
}

std::shared_ptr<TextFieldWrapper> whiteLine(const std::string& text, stage::Rect place, double size,
                                            stage::HAlign align) {
    return coloredLine(text, place, size, align, Color::WHITE, TextFieldUtil::DECORATION_TYPE_DROP_SHADOW_BLACK);
}

std::shared_ptr<TextFieldWrapper> coloredLine(const std::string& text, stage::Rect place, double size,
                                              stage::HAlign align, int color, const stage::TextShadow& decoration) {
    // The given size holds for a text that fits its place; Squeeze deals with a longer one, so
    // callers need not measure first.
    return TextFieldUtil::create(text, {.place = place,
                                        .hAlign = align,
                                        .vAlign = stage::VAlign::Center,
                                        .autoSize = stage::AutoSize::Squeeze,
                                        .size = size,
                                        .color = color,
                                        .decoration = decoration});
}
