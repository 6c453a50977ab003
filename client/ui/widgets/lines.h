// Single lines of text in a box of their own, centred in its height. One that is too long is squeezed.
#pragma once

#include "client/ui/widgets/TextFieldUtil.h"

// For light boards.
[[nodiscard]] std::shared_ptr<TextFieldWrapper> brownLine(const std::string& text, stage::Rect place, double size,
                                                          stage::HAlign align = stage::HAlign::Left);
// For dark plates.
[[nodiscard]] std::shared_ptr<TextFieldWrapper> whiteLine(const std::string& text, stage::Rect place, double size,
                                                          stage::HAlign align = stage::HAlign::Left);
[[nodiscard]] std::shared_ptr<TextFieldWrapper> coloredLine(const std::string& text, stage::Rect place, double size,
                                                            stage::HAlign align, int color,
                                                            const stage::TextShadow& decoration);
