/*
 * Draws a dimmed screen with a board whose contents change between a waiting line and an offer
 * with two buttons. `ask` stores the callback and shows the offer; a button or the back key leads
 * to `answer`, which brings the waiting line back before it calls out. The back key is borrowed
 * from the game while the sheet lives, and `dispose` returns it.
 */
#include "client/native/purchase/PurchaseSheet.h"

#include "client/base/ApplicationController.h"
#include "client/base/ViewPort.h"
#include "client/utils/TextUtil.h"
#include "stage/Stage.h"
#include "stage/display/Button.h"
#include "stage/display/Quad.h"
#include "stage/loop/TouchOffer.h"
#include "stage/loop/Tween.h"
#include "stage/text/TextField.h"

namespace {

constexpr double WIDTH = 680, HEIGHT = 420, HEAD_HEIGHT = 64, BUTTON_WIDTH = 280, BUTTON_HEIGHT = 68;
constexpr std::uint32_t PAPER = 0xF7F8FA, INK = 0x20262E, FAINT_INK = 0x5A6470, ACCENT = 0x24705A, WHITE = 0xFFFFFF;
constexpr double APPEARING = 0.4; // seconds

void addLine(stage::Container& parent, const std::string& words, stage::Rect place, double size, std::uint32_t color) {
    const auto line =
        parent.addChild(stage::make<stage::TextField>(place.width, place.height, words, "mincho", size, color));
    line->setPosition(place.x, place.y);
    line->setHAlign(stage::HAlign::Center);
    line->setVAlign(stage::VAlign::Center);
    line->setAutoSize(stage::AutoSize::Squeeze);
}

} // namespace

// The game's handler is read in the initialiser, before the body replaces it; afterwards it could
// not be got back.
PurchaseSheet::PurchaseSheet() : _gamesBackKey(ApplicationController::onTriggeredDeviceBackKey()) {
    const ViewPort& view = ViewPort::instance();
    addChild(stage::make<stage::Quad>(view.width(), view.height(), 0u))->setAlpha(0.6);
    const auto board = addChild(stage::make<stage::Container>());
    board->setPosition((view.width() - WIDTH) / 2, (view.height() - HEIGHT) / 2);
    board->addChild(stage::make<stage::Quad>(WIDTH, HEIGHT, PAPER));
    board->addChild(stage::make<stage::Quad>(WIDTH, HEAD_HEIGHT, INK));
    addLine(*board, "サンプルストア", {0, 0, WIDTH, HEAD_HEIGHT}, 26, WHITE);
    _contents = board->addChild(stage::make<stage::Container>());
    wait();
    fitToScreen();
    on<stage::FrameEvent>([this] { fitToScreen(); }); // the window may be resized
    stage::Stage::instance().cancelTouch();
    ApplicationController::setOnTriggeredDeviceBackKey(whileAlive([this] { answer(false); }));
}

void PurchaseSheet::fitToScreen() {
    const stage::Rect pixels = ViewPort::instance().pixels();
    // The children are laid out once, in view units. Only the scale and the origin of the whole
    // sheet follow the window.
    setScale(ViewPort::instance().scale());
    setPosition(pixels.x, pixels.y);
}

void PurchaseSheet::wait() {
    _contents->removeChildren(0, -1, true);
    addLine(*_contents, "ストアと通信しています…", {0, HEAD_HEIGHT, WIDTH, HEIGHT - HEAD_HEIGHT}, 24, FAINT_INK);
}

void PurchaseSheet::ask(const std::string& product, int price, std::function<void(bool)> answered) {
    _answered = std::move(answered);
    _contents->removeChildren(0, -1, true);
    addLine(*_contents, product, {20, 92, WIDTH - 40, 56}, 36, INK);
    addLine(*_contents, "￥" + TextUtil::formatToCurrencyString(price), {20, 152, WIDTH - 40, 64}, 44, ACCENT);
    addLine(*_contents, "これはサンプルのストアです。実際のお金は動きません。", {20, 244, WIDTH - 40, 36}, 22,
            FAINT_INK);
    // Buying sits on the left at 44, cancelling at 680 - 44 - 280 = 356, which leaves a gap of 32
    // between them.
    for (const bool buys : {true, false}) {
        const auto button =
            _contents->addChild(stage::make<stage::Button>(stage::Texture::transparent(BUTTON_WIDTH, BUTTON_HEIGHT)));
        button->face()->addChild(stage::make<stage::Quad>(BUTTON_WIDTH, BUTTON_HEIGHT, buys ? ACCENT : FAINT_INK));
        addLine(*button->face(), buys ? "購入する" : "キャンセル", {0, 0, BUTTON_WIDTH, BUTTON_HEIGHT}, 26, WHITE);
        button->setPosition(buys ? 44 : WIDTH - 44 - BUTTON_WIDTH, 316);
        button->on<stage::Triggered>([this, buys] { answer(buys); });
        if (buys) stage::awaitQuiet(*button);
    }
    _contents->setAlpha(0);
    stage::Tween::start(*_contents, APPEARING).alpha(1);
}

void PurchaseSheet::answer(bool buys) {
    // Taking the callback out first makes a second answer, or the back key during a wait, do
    // nothing. The local copy also keeps the function alive when `dispose` clears the member.
    const auto answered = std::exchange(_answered, nullptr);
    if (!answered) return;
    // This has to come before the callback, which may remove the sheet or ask anew; afterwards it
    // would wipe out the new question.
    wait();
    answered(buys);
}

void PurchaseSheet::dispose() {
    // A second call must not put the old handler back over one that was set since.
    if (isDisposed()) return;
    if (ViewPort::exists()) ApplicationController::setOnTriggeredDeviceBackKey(_gamesBackKey); // else the run has ended
    _answered = nullptr;
    Container::dispose();
}
