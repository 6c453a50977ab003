/*
 * Shows the text lines of one scenario row with their colours, voice and music, and a pulsing
 * marker once they have appeared. A display fills the lines while they are invisible, fades them
 * in and then, if wanted, brings the marker; hideMessage fades both out. Steps are chained through
 * the ends of the fades, and a new fade cancels the running one on the same target. After dispose,
 * calls to display or hide do nothing.
 */
#include "client/ui/scenario/ScenarioMessageContents.h"

#include "client/database/model/scenarios.h"
#include "client/ui/scenario/ScenarioPlayer.h"
#include "client/ui/widgets/HTMLTextField.h"
#include "client/ui/widgets/TextFieldUtil.h"
#include "client/ui/widgets/VantorCommonAssetManager.h"

#include <charconv>
#include <utility>

namespace {

constexpr double DISPLAY_ANIMATION_TIME = 0.3, HIDE_ANIMATION_TIME = 0.3, MARKER_DISPLAY_TIME = 0.4;
constexpr double LINE_HEIGHT = 40, LINE_DISTANCE = 36, MARKER_Y = 13;
constexpr double MARKER_MINIMUM_ALPHA = 0.3, ALPHA_CHANGE_VALUE = 0.03, ALPHA_TURNING_POINT = 0.99;

// Pointers to members let one loop fill all lines from differently named columns. Their order in
// COLUMNS is that of _lines from top to bottom.
struct LineColumns {
    std::string ScenarioStep::*text, ScenarioStep::*color;
};
constexpr std::array<LineColumns, 3> COLUMNS = {{{&ScenarioStep::fist_line_text, &ScenarioStep::first_line_color},
                                                 {&ScenarioStep::second_line_text, &ScenarioStep::second_line_color},
                                                 {&ScenarioStep::third_line_text, &ScenarioStep::third_line_color}}};

// As far as the text is hexadecimal: black when it is not at all.
std::uint32_t colorOf(std::string_view text) {
    if (text.empty()) return Color::WHITE;
    std::uint64_t color = 0;
    // Reading stops at the first character that is no hexadecimal digit: "FF8800" is read whole,
    // "12xz" gives 0x12, and a leading "#" leaves 0.
    std::from_chars(text.data(), text.data() + text.size(), color, 16);
    // Only the lower 24 bits count, so "80FF0000" gives FF0000.
    return static_cast<std::uint32_t>(color & 0xFFFFFF);
}

} // namespace

void ScenarioNextImage::startAlphaAnimation(double minimumAlpha) {
    _minimumAlpha = minimumAlpha;
    on(this, &ScenarioNextImage::enterFrameHandler);
}

void ScenarioNextImage::endAlphaAnimation() {
    off(this, &ScenarioNextImage::enterFrameHandler);
}

// Between the limits the direction stays as it was. From 1, 24 steps of 0.03 lead to 0.28, which
// is below the minimum of 0.3, so the marker brightens again until it passes 0.99.
void ScenarioNextImage::enterFrameHandler(stage::FrameEvent&) {
    if (alpha() > ALPHA_TURNING_POINT) _adjustValue = -1;
    if (alpha() < _minimumAlpha) _adjustValue = 1;
    setAlpha(alpha() + ALPHA_CHANGE_VALUE * _adjustValue);
}

ScenarioMessageContents::ScenarioMessageContents(const ScenarioPlayer& scenarioBase,
                                                 std::shared_ptr<VantorAssetManager> assetManager)
    : _style(scenarioBase.style()), _rows(scenarioBase.masterScenarioDataArray),
      _assetManager(std::move(assetManager)) {
    double top = 0;
    for (Line& line : _lines) {
        line.field =
            addChild(TextFieldUtil::createWithHTMLText("",
                                                       {.place = stage::Rect{0, top, _style.lineWidth, LINE_HEIGHT},
                                                        .size = TextFieldUtil::TEXT_SIZE_ML,
                                                        .decoration = TextFieldUtil::DECORATION_TYPE_DROP_SHADOW_BLACK},
                                                       true));
        line.field->setAlpha(0);
        // The tops are 0, 36 and 72, so the fields, 40 high, overlap by 4.
        top += LINE_DISTANCE;
    }
}

void ScenarioMessageContents::displayTargetMessageAndPlaySound(int targetIndex, Callback displayEndCallBack,
                                                               bool isNextImage) {
    // A negative index or one past the last row leaves the present message standing and reports
    // nothing. cmp_greater_equal compares the signed index with the unsigned size without
    // converting either.
    if (isDisposed() || targetIndex < 0 || std::cmp_greater_equal(targetIndex, _rows.size())) return;
    const ScenarioStep& row = _rows[static_cast<std::size_t>(targetIndex)];
    for (std::size_t i = 0; i < _lines.size(); ++i) {
        HTMLTextField& field = *_lines[i].field;
        field.setText(_style.fillIn(row.*COLUMNS[i].text));
        field.setColor(colorOf(row.*COLUMNS[i].color));
        // Hidden before the fade, or the new text would flash up at the opacity of the old one.
        field.setAlpha(0);
    }
    // A row without text reports after the 0.3 seconds of the line fade. With text and marker the
    // report comes after the marker's fade too, at about 0.7 seconds. With text but no marker,
    // afterLines stays empty and there is no report.
    Callback afterLines;
    if (!hasText(row)) {
        afterLines = std::move(displayEndCallBack);
    } else if (isNextImage) {
        afterLines = [this, done = std::move(displayEndCallBack)] { showNextImage(done); };
    }
    fadeLines(1, DISPLAY_ANIMATION_TIME, std::move(afterLines));
    playSound(row);
}

void ScenarioMessageContents::playSound(const ScenarioStep& row) {
    // Stops the old voice even if this row has none, so that it does not speak on over the next
    // text.
    stopCurrentVoice();
    if (row.voice_id != 0) _voice = _assetManager->playVoice(ScenarioStyle::voiceName(row.voice_id));
    // 0 means no change: the music that is playing goes on, as it does for an id without a name.
    if (row.bgm_id == 0) return;
    if (const auto name = _style.bgmName(row.bgm_id)) _assetManager->playBGM(*name);
}

void ScenarioMessageContents::showNextImage(Callback done) {
    // Made at the first need and then used again. Index 0 puts it before the lines among the
    // children.
    if (!_nextImage) {
        _nextImage = addChildAt(
            stage::make<ScenarioNextImage>(VantorCommonAssetManager::instance().getTexture("scenarioNextImage")), 0);
        _nextImage->setPosition(_style.markerX, MARKER_Y);
        _nextImage->setAlpha(0);
    }
    // The pulse waits for the fade to end, because both write the alpha.
    fadeNextImage(1, MARKER_DISPLAY_TIME, [this, shown = std::move(done)] {
        _nextImage->startAlphaAnimation(MARKER_MINIMUM_ALPHA);
        if (shown) shown();
    });
}

void ScenarioMessageContents::hideMessage(Callback hideEndCallback) {
    if (isDisposed()) return;
    fadeLines(0, HIDE_ANIMATION_TIME, std::move(hideEndCallback));
    if (!_nextImage) return;
    // The pulse has to stop first, or its handler would work against the fade on each frame. If
    // the marker is still fading in, the cancelled fade never reports, so the pulse does not start
    // afterwards.
    _nextImage->endAlphaAnimation();
    fadeNextImage(0, HIDE_ANIMATION_TIME, nullptr);
}

void ScenarioMessageContents::hideNextImage(double hideAnimationTime, Callback hideEndCallback) {
    if (isDisposed()) return;
    if (_nextImage) {
        fadeNextImage(0, hideAnimationTime, std::move(hideEndCallback));
    } else if (hideEndCallback) {
        hideEndCallback();
    }
}

// Only the last line carries the callback, so the caller hears once and not once a line.
void ScenarioMessageContents::fadeLines(double alpha, double seconds, Callback done) {
    for (Line& line : _lines) {
        line.fade.cancel();
        line.fade = stage::Tween::start(*line.field, seconds).alpha(alpha);
    }
    _lines.back().fade.then(std::move(done)); // the last to move, so that all three have arrived
}

// Needs the marker to exist: showNextImage makes it beforehand, and the two hiding methods check
// for it.
void ScenarioMessageContents::fadeNextImage(double alpha, double seconds, Callback done) {
    _nextImageFade.cancel();
    _nextImageFade = stage::Tween::start(*_nextImage, seconds).alpha(alpha).then(std::move(done));
}

void ScenarioMessageContents::stopCurrentVoice() {
    // The member is cleared before the stop, so a second call finds nothing to stop.
    if (const auto voice = std::exchange(_voice, nullptr)) voice->stop();
}

void ScenarioMessageContents::setScenarioData(int id) {
    // An id without rows keeps the present ones, so there is still something to show.
    ScenarioRows rows = findScenarioRows<MTutorialScenarioModel>(id);
    if (!rows.empty()) _rows = std::move(rows);
}

void ScenarioMessageContents::dispose() {
    _voice.reset();
    _assetManager.reset();
    SpriteWrapper::dispose();
}
