/*
 * Types out blocks of text letter by letter and plays the voice that belongs to each. The rows and
 * their voices are loaded first, then the touch area is laid and the first block begins.
 * displayBlock() fills a queue with placed letters, and displayLetter() empties it one fade at a
 * time. A touch on the finished block leads back to displayBlock(), until no row is left and the
 * callback is called.
 */
#include "client/tutorial/closing/TutorialPrologueTelop.h"

#include "client/database/model/scenarios.h"
#include "client/filesystem/VantorAssetManager.h"
#include "client/ui/scenario/ScenarioPlayer.h"
#include "client/ui/widgets/HTMLTextField.h"
#include "client/ui/widgets/TextFieldUtil.h"
#include "client/ui/widgets/buttons.h"
#include "client/ui/widgets/panels.h"
#include "stage/base/text16.h"

namespace {

constexpr int SCENE = 34;
constexpr double LETTER_PITCH = 25, LINE_PITCH = 40, LETTER_SECONDS = 0.2;
constexpr stage::Point SPEAKER_PLACE{899, 550};

} // namespace

void TutorialPrologueTelop::loadAssets() {
    _blocks = findScenarioRows<MTutorialScenarioModel>(SCENE);
    for (const ScenarioStep& block : _blocks) {
        if (block.voice_id == 0) continue;
        _assetManager->enqueue(std::string(ScenarioStyle::TUTORIAL.voiceFolder) +
                               ScenarioStyle::voiceName(block.voice_id) + ".mp3");
    }
    UIContainerBase::loadAssets();
}

void TutorialPrologueTelop::createContents() {
    const ViewPort& viewPort = ViewPort::instance();
    addChild(commonImage("sound_icon"))->setPosition(viewPort.horizontalPadding() + SPEAKER_PLACE.x, SPEAKER_PLACE.y);
    _touchArea = addChild(screenQuad());
    _touchArea->setName(ScenarioPlayer::TOUCH_AREA_NAME);
    // Unseen but still open to touches; it is setVisible() that shuts them out while a block is
    // being typed.
    _touchArea->setAlpha(0);
    _touchArea->setTouchable(true);
    onPress(*_touchArea, [this] { displayBlock(); });
    UIContainerBase::createContents();
    displayBlock();
}

void TutorialPrologueTelop::displayBlock() {
    // Hidden until the queue is empty, or a touch would mix the letters of the next block into
    // this one.
    _touchArea->setVisible(false);
    if (_text) _text->removeFromParent(true);
    // With no rows at all this holds on the first call, and the callback comes while
    // createContents() is still running.
    if (_nextBlock == _blocks.size()) {
        setVisible(false); // not disposed: the last voice speaks on
        _callBackFunc();
        return;
    }
    const ScenarioStep& block = _blocks[_nextBlock++];
    _text = addChild(stage::make<SpriteWrapper>());
    _text->setPosition(ViewPort::instance().horizontalPadding() + _start.x, _start.y);
    double top = 0;
    for (const std::string& line : {block.fist_line_text, block.second_line_text, block.third_line_text}) {
        double left = 0;
        for (std::string& letter : stage::letters(line)) {
            // Places count from the corner of the block: the third letter of the second line
            // stands at x = 2 * 25 = 50, y = 40.
            _letters.push_back({std::move(letter), {left, top}});
            left += LETTER_PITCH;
        }
        top += LINE_PITCH;
    }
    if (block.voice_id != 0 && !_letters.empty()) _assetManager->playVoice(ScenarioStyle::voiceName(block.voice_id));
    displayLetter();
}

void TutorialPrologueTelop::displayLetter() {
    if (_letters.empty()) {
        _touchArea->setVisible(true);
        return;
    }
    const Letter& letter = _letters.front();
    const auto field = _text->addChild(TextFieldUtil::createWithHTMLText(
        letter.text,
        {.place = stage::Rect{letter.place.x, letter.place.y, 2 * LETTER_PITCH, LINE_PITCH},
         .size = TextFieldUtil::TEXT_SIZE_ML,
         .decoration = TextFieldUtil::DECORATION_TYPE_DROP_SHADOW_BLACK},
        true));
    // The reference letter points into the queue, so its entry may go only after the field has
    // been made.
    _letters.pop_front();
    field->setAlpha(0);
    // Each letter waits for the one before it to fade in, so a block of 30 takes about 30 * 0.2 =
    // 6 seconds.
    stage::Tween::start(*field, LETTER_SECONDS).alpha(1).then([this] { displayLetter(); });
}
