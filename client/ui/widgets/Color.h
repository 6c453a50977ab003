// The named colors. Most can also be named in rich texts; see HTMLTextField.
#pragma once

#include <string>

// Names the client's colors as integers of the form 0xRRGGBB and turns such a number into the text
// that markup takes. HTMLTextField has its own table of names, so a color added here can be named
// in markup only once it is entered there too.
class Color final {
public:
    static constexpr int WHITE = 0xFFFFFF;
    static constexpr int BLACK = 0x000000;
    static constexpr int RED = 0xFF3050;
    static constexpr int ORANGE = 0xFFB058;
    static constexpr int YELLOW = 0xFFFF30;
    static constexpr int GREEN = 0x30FF50;
    static constexpr int AQUA = 0x30F0FF;
    static constexpr int BLUE = 0x6080FF;
    static constexpr int PURPLE = 0xC850FF;
    static constexpr int BROWN = 0x382830; // on panels, titles and menus
    static constexpr int GRAY50 = 0x808080;
    // Lighter than GRAY50 in spite of its name: 169 against 128 in each channel.
    static constexpr int DARK_GRAY = 0xA9A9A9;
    static constexpr int BEIGE = 0xE5D6B5;
    static constexpr int LIGHT_BROWN = 0x605048; // body texts of dialogs and windows
    static constexpr int LIGHT_YELLOW = 0xFBF3CD;
    static constexpr int DARK_RED = 0x881010;
    static constexpr int DARK_ORANGE = 0x885010;
    static constexpr int DARK_GREEN = 0x186810;
    static constexpr int DARK_BLUE = 0x384890;
    // This color and the two cursor colors below have no entry in HTMLTextField's table, so they
    // can be used from code but not by name in markup.
    static constexpr int TEXT_EFF_LIGHT = 0xC4CDB5;
    static constexpr int EVOLUTION_ITEM_CURSOR_LIT = 0x60F0FF;
    static constexpr int EVOLUTION_ITEM_CURSOR_DIM = 0x888878;
    static constexpr int UNION_TOP_PANEL_WHITE = 0xFFF0E8;
    static constexpr int UNION_TOP_PANEL_BLUE = 0x78D0FF;
    static constexpr int UNION_TOP_PANEL_RED = 0xFFA0A0;
    static constexpr int UNION_TOP_PANEL_GREEN = 0xA0F0C0;

    // Zeros fill up small values: BLACK gives #000000, not #0.
    [[nodiscard]] static std::string toCSSStyleString(int color); // "#0000ff"
    Color() = delete;
};
