// The boards, fields and strips that every screen is put together from: each one picture of the common atlas, cut as it
// must be, and drawn at any size.
//
//     addChild(stage::make<CommonBasePanelA>(976, 492));
#pragma once

#include "client/ui/widgets/sliced.h"

#include <algorithm>

class TextFieldWrapper;

// Pictures that every screen shares. One that the atlas lacks is none, and shows nothing.
[[nodiscard]] stage::TexturePtr commonTexture(std::string_view name);
[[nodiscard]] std::shared_ptr<ImageWrapper> commonImage(std::string_view name);
[[nodiscard]] std::shared_ptr<ImageWrapper> centeredImage(std::string_view name); // its place is its centre
[[nodiscard]] std::shared_ptr<ImageWrapper> pageDimming();                        // what stands behind a page's boards

template <std::size_t SIZE> struct PictureName {
    consteval PictureName(const char (&name)[SIZE]) { std::copy_n(name, SIZE, text); }
    char text[SIZE];
};

// CUT is the centre that stretches (x, y, width, height), or the first and the middle piece.
template <class Image, PictureName NAME, int... CUT> class CommonPanel : public Image {
public:
    // NAN: as the picture.
    explicit CommonPanel(double width = NAN, double height = NAN) : Image(texture(), width, height) {}

private:
    static typename Image::Texture texture() {
        if constexpr (sizeof...(CUT) == 4) {
            return {commonTexture(NAME.text), {CUT...}};
        } else {
            return {commonTexture(NAME.text), CUT...};
        }
    }
};

using CommonBasePanelA = CommonPanel<Scale9Image, "commonBaseA_9pts", 90, 90, 44, 44>; // lists, decks, units
class CommonBasePanelB final : public CommonPanel<Scale9Image, "commonBaseB_9pts", 96, 96, 32, 32> { // popups, forms
public:
    explicit CommonBasePanelB(double width = 656, double height = 376) : CommonPanel(width, height) {}
};

using CommonTextSpaceLScale9BasePanel = CommonPanel<Scale9Image, "textSpaceL_9pts", 30, 30, 30, 30>; // long texts
using CommonTextSpaceLBasePanel = CommonPanel<Scale3Image, "textSpaceL_3pts", 48, 8>;                // rows
using CommonTextSpaceBasePanel = CommonPanel<Scale3Image, "textSpace_3pts", 24, 8>;                  // small values
using CommonInputBasePanel = CommonPanel<Scale3Image, "inputField_3pts", 48, 8>;

class CommonButtonSBasePanel final : public CommonPanel<Scale3Image, "commonButtonS_base_3pts", 80, 8> {
public:
    explicit CommonButtonSBasePanel(double width) : CommonPanel(width, 72) {}
};

// The union's message board
using UnionPanelBase = CommonPanel<Scale9Image, "union_panel_base_9pt", 51, 1, 9, 111>;
using UnionPanelBaseFrame = CommonPanel<Scale9Image, "union_panel_base_frame_9pt", 51, 1, 9, 111>; // over it
using UnionMetalbase = CommonPanel<Scale3Image, "union_metalbase_3pt", 16, 1>;
using CaptionBase = CommonPanel<Scale3Image, "captionBase_3pts", 7, 314>;

using ConnectArrowScale3Image = CommonPanel<Scale3Image, "connectArrow_3pts", 25, 44>; // from one board to the next

// A plate with a few words. Mirrored, it faces the other way, and so do its words.
class PlateCaptionBoard final : public SpriteWrapper {
public:
    static constexpr bool MIRRORED = true;
    explicit PlateCaptionBoard(const std::string& label = "", bool backgroundMinusScaleFlag = false,
                               double stretchedWidth = 216, std::optional<stage::Rect> labelRect = std::nullopt);

    [[nodiscard]] const std::string& label() const;
    void setLabel(const std::string& text);

private:
    std::shared_ptr<TextFieldWrapper> _captionTextField;
};
