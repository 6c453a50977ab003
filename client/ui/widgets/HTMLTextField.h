// A text whose parts have colors and sizes of their own, by name: "<font color='RED' size='ML'>12</font>個". Sizes are
// XXL to XXS; a color given as "#ff0000" shows white, and a size given as a number is S.
#pragma once

#include "client/ui/widgets/wrappers.h"

class HTMLTextField final : public TextFieldWrapper {
public:
    HTMLTextField(double width, double height, std::string text, std::string font, double size, std::uint32_t color,
                  double leading = 0);

    // What players have written goes through here on its way into such a text, so that it shows as they wrote it.
    [[nodiscard]] static std::string escape(std::string_view text);
};
