/*
 * Draws the splash picture and a plain notice with one button, using only a packaged picture,
 * coloured quads and text, so that it works before other pictures are loaded. At most one notice
 * exists at a time, held in _notice, and that pointer also tells whether one is shown.
 * showNotice() replaces a notice that has other words, while offerRetry() gives way to whichever
 * is there.
 */
#include "client/ui/shell/MainSprite.h"

#include "client/base/ViewPort.h"
#include "client/error/GameError.h"
#include "stage/Stage.h"
#include "stage/data/files.h"
#include "stage/display/Button.h"

#include <cstdio>

namespace {

// Never a downloaded one: what is shown first of all must not depend on what a server has sent.
stage::TexturePtr splashPicture() {
    const std::string picture = stage::Stage::instance().settings().packagedFolder + "/assets/splashLogo.png";
    try {
        return stage::Texture::fromPicture(stage::files::read(picture));
    } catch (const std::exception& error) {
        std::fprintf(stderr, "splash picture: %s\n", error.what());
        return nullptr; // the game begins without it
    }
}

std::shared_ptr<TextFieldWrapper> text(const std::string& words, double width, double height) {
    auto field = stage::make<TextFieldWrapper>(width, height, words, "mincho", 26, 0xFFFFFFu);
    field->setHAlign(stage::HAlign::Center);
    field->setVAlign(stage::VAlign::Center);
    return field;
}

} // namespace

MainSprite::MainSprite() : _splashImage(stage::make<ImageWrapper>(splashPicture())) {
    setTouchable(true);
}

void MainSprite::showSplashImage() {
    _splashImage->setX(ViewPort::instance().stageViewPort().x);
    // At the bottom, so that a notice already shown stays above the picture.
    addChildAt(_splashImage, 0);
}

void MainSprite::hideSplashImage() {
    _splashImage->removeFromParent();
}

void MainSprite::setViewPort() {
    const stage::Rect pixels = ViewPort::instance().pixels();
    setScale(ViewPort::instance().scale());
    setPosition(pixels.x, pixels.y);
}

void MainSprite::showNotice(const std::string& words, const std::string& button, std::function<void()> triggered) {
    constexpr double BUTTON_WIDTH = 240, BUTTON_HEIGHT = 72, BUTTON_Y = 480;
    if (_notice) {
        if (_notice->name() == words) return; // an error of every frame would never let anybody tap the button
        _notice->removeFromParent(true);
    }
    _notice = addChild(stage::make<SpriteWrapper>());
    // The name keeps the words, for the comparison above when the next notice comes.
    _notice->setName(words);
    _notice->setTouchable(true);
    const double width = ViewPort::instance().width(), height = ViewPort::instance().height();
    // The quad takes touches over the whole view port, so taps beside the button do not reach what
    // lies below.
    _notice->addChild(stage::make<QuadWrapper>(width, height, 0x1F2A44))->setTouchable(true);
    // The field is as high as the button's top edge, which centres the words in the 480 points
    // above it.
    _notice->addChild(text(words, width, BUTTON_Y));
    const auto face =
        _notice->addChild(stage::make<stage::Button>(stage::Texture::transparent(BUTTON_WIDTH, BUTTON_HEIGHT)));
    face->addChild(stage::make<QuadWrapper>(BUTTON_WIDTH, BUTTON_HEIGHT, 0x5F9C86));
    face->addChild(text(button, BUTTON_WIDTH, BUTTON_HEIGHT));
    // With a width of 640 the button starts at x = 200 and leaves 200 on its right.
    face->setPosition((width - BUTTON_WIDTH) / 2, BUTTON_Y);
    face->on<stage::Triggered>([this, triggered = std::move(triggered)] {
        // _notice is emptied before the callback runs, so that the callback can show the next
        // notice, and a retry that fails at once can offer itself again.
        std::exchange(_notice, nullptr)->removeFromParent(true);
        triggered();
    });
}

void MainSprite::offerRetry(const GameError& error, std::function<void()> retry) {
    if (!_notice) showNotice(error.what(), "リトライ", std::move(retry));
}
