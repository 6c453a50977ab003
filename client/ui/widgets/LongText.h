// Long texts that ship with the game, such as the terms of service: a board with a list of fields of twenty lines each,
// since one field for all would be larger than a texture may be.
#pragma once

#include "client/ui/widgets/wrappers.h"

class LongText final : public SpriteWrapper {
public:
    static constexpr double WIDTH = 858, HEIGHT = 435, BUTTON_Y = 357; // below the text there is room for buttons

    explicit LongText(std::string_view text);
};
