// Makes every text on screen, in the two fonts of the game or in the outlined one made of pictures.
//
//     addChild(TextFieldUtil::create(name, {.size = TextFieldUtil::TEXT_SIZE_M, .color = Color::BROWN}));
//
// A text takes the size that it needs, unless `autoSize` says otherwise or it has a place of its own. A name or another
// single line that may be too long for its place gets `.autoSize = stage::AutoSize::Squeeze`.
#pragma once

#include "client/ui/widgets/Color.h"
#include "client/ui/widgets/wrappers.h"

class HTMLTextField;

struct TextFormat {
    std::optional<stage::Rect> place = std::nullopt; // stands there, in a box of that size, whatever the text
    stage::HAlign hAlign = stage::HAlign::Left;
    stage::VAlign vAlign = stage::VAlign::Top;
    stage::AutoSize autoSize = stage::AutoSize::BothDirections;
    double width = 1, height = 1;
    double size = 16;
    int color = Color::WHITE;
    double leading = 0; // between lines; negative tightens them
    std::optional<stage::TextShadow> decoration = std::nullopt;
};

class TextFieldUtil final {
public:
    static constexpr const char* EMBED_FONT_NAME = "mincho";
    static constexpr const char* EMBED_FONT_NAME_DISPLAY = "display";
    static constexpr const char* MINCHO_OUTLINED_BITMAP_FONT_NAME = "minchoOutlinedBitmapFont";

    static constexpr int TEXT_SIZE_XXL = 64;
    static constexpr int TEXT_SIZE_XL = 40;
    static constexpr int TEXT_SIZE_L = 32;
    static constexpr int TEXT_SIZE_ML = 24;
    static constexpr int TEXT_SIZE_M = 22;
    static constexpr int TEXT_SIZE_MS = 20;
    static constexpr int TEXT_SIZE_S = 16;
    static constexpr int TEXT_SIZE_XS = 12;
    static constexpr int TEXT_SIZE_XXS = 10;

    // Distance, color, alpha, blur across and down, strength.
    static constexpr stage::TextShadow DECORATION_TYPE_DROP_SHADOW_BLACK{2, 0x000000, 1, 0, 0, 2};
    static constexpr stage::TextShadow DECORATION_TYPE_GLOW_BROWN{0, 0x382830, 0.4, 4, 4, 0.3};
    static constexpr stage::TextShadow DECORATION_TYPE_OUTLINE_BLACK{0, 0x000000, 1, 4, 4, 5};
    static constexpr stage::TextShadow DECORATION_TYPE_OUTLINE_BROWN{0, 0x382830, 1, 4, 4, 5};
    static constexpr stage::TextShadow DECORATION_TYPE_OUTLINE_LIGHT{0, 0xC4CDB5, 1, 4, 4, 5};
    static constexpr stage::TextShadow DECORATION_TYPE_OUTLINE_WHITE{0, 0xFFFFFF, 1, 4, 4, 2};
    static constexpr stage::TextShadow DECORATION_TYPE_OUTLINE_BLACK_STRONG{0, 0x000000, 1, 6, 6, 32};
    static constexpr stage::TextShadow DECORATION_TYPE_OUTLINE_LIGHT_YELLOW{0, 0xFBF3CD, 1, 4, 4, 50};
    static constexpr stage::TextShadow DECORATION_TYPE_OUTLINE_GACHA_TELOP{0, 0x200E54, 1, 4, 4, 5};

    [[nodiscard]] static std::shared_ptr<TextFieldWrapper> create(const std::string& text,
                                                                  const TextFormat& format = {});
    [[nodiscard]] static std::shared_ptr<HTMLTextField>
    createWithHTMLText(const std::string& text, const TextFormat& format = {}, bool useDisplayFont = false);
    // Its letters have their outline already: decorations and leading change nothing.
    [[nodiscard]] static std::shared_ptr<TextFieldWrapper>
    createWithMinchoOutlinedBitmapFont(const std::string& text, const TextFormat& format = {});

    static void setDecoration(stage::TextField& textField, const stage::TextShadow& type) { textField.setShadow(type); }

    TextFieldUtil() = delete;
};
