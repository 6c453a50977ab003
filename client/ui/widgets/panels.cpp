/*
 * Turns names into textures of the shared asset manager, and those into images and captioned
 * boards. A name passes through commonTexture, whether for a plain image, a centred one or a cut
 * panel.
 */
#include "client/ui/widgets/panels.h"

#include "client/base/ViewPort.h"
#include "client/ui/widgets/TextFieldUtil.h"
#include "client/ui/widgets/VantorCommonAssetManager.h"

stage::TexturePtr commonTexture(std::string_view name) {
    return VantorCommonAssetManager::instance().getTexture(name);
}

std::shared_ptr<ImageWrapper> commonImage(std::string_view name) {
    return stage::make<ImageWrapper>(commonTexture(name));
}

std::shared_ptr<ImageWrapper> centeredImage(std::string_view name) {
    auto image = commonImage(name);
    centerPivot(*image);
    return image;
}

std::shared_ptr<ImageWrapper> pageDimming() {
    constexpr double MARGIN = 5;
    const auto image = commonImage("bgShop_dimming");
    // The picture reaches 5 beyond the view port on each side: a width of 960 gives 970, from -5
    // to 965.
    image->setPosition(-MARGIN, -MARGIN);
    image->setWidth(ViewPort::instance().width() + 2 * MARGIN);
    image->setHeight(ViewPort::instance().height() + 2 * MARGIN);
    return image;
}

PlateCaptionBoard::PlateCaptionBoard(const std::string& label, bool backgroundMinusScaleFlag, double stretchedWidth,
                                     std::optional<stage::Rect> labelRect) {
    const auto plate = addChild(stage::make<CommonPanel<Scale3Image, "plateCaptionBoard", 76, 64>>(stretchedWidth));
    if (backgroundMinusScaleFlag) {
        // Scaling by -1 flips the plate to the left of its origin, from -216 to 0 for a width of
        // 216; moving it by that width brings it back to 0 to 216.
        plate->setScaleX(-1);
        plate->setX(stretchedWidth);
    }
    // The text is a child of the board, not of the plate, so the flip does not mirror its letters.
    _captionTextField = addChild(TextFieldUtil::create(
        label, {.place = labelRect.value_or(stage::Rect{backgroundMinusScaleFlag ? 57.0 : 32.0, 19, 104, 30}),
                .hAlign = backgroundMinusScaleFlag ? stage::HAlign::Left : stage::HAlign::Right,
                .vAlign = stage::VAlign::Center,
                .size = TextFieldUtil::TEXT_SIZE_S,
                .color = Color::BROWN}));
}

const std::string& PlateCaptionBoard::label() const {
    return _captionTextField->text();
}

void PlateCaptionBoard::setLabel(const std::string& text) {
    _captionTextField->setText(text);
}
