/*
 * Runs a talk scene from its rows to its end. The figures and the sounds are loaded side by side,
 * and when both have reported, the strip fades in and the first row is built. From there a row
 * follows one path: buildRow brings the figures, the message fades in, a touch area waits for the
 * tap, and step leads through changeRow back to buildRow, or to end. Callbacks from afterAll join
 * these stages: they count the reports and compare _stepCount, so a late report of a row already
 * left starts nothing.
 */
#include "client/ui/scenario/ScenarioPlayer.h"

#include "client/database/data/ScenarioSlot.h"
#include "client/ui/scenario/ScenarioCharacter.h"
#include "client/ui/scenario/ScenarioPacks.h"
#include "client/ui/widgets/VantorCommonAssetManager.h"
#include "client/utils/ArrayUtil.h"
#include "client/utils/DateUtil.h"
#include "client/utils/DelayFrameUtil.h"
#include "stage/loop/TouchOffer.h"

#include <algorithm>
#include <utility>

namespace {

constexpr double STRIP_Y = 482, STRIP_OVERHANG = 5;
// Across on the central 960 points, down from the top of the strip.
constexpr stage::Point MESSAGE_PLACE{144, 12}, SPEAKER_PLACE{899, 96};
constexpr double SKIP_X = 840;
// By index these belong to SCENARIO_SLOTS and to the places of a Cast, so the three must keep the
// same order.
constexpr std::array<double, 3> SLOT_X = {220, 470, 720};
constexpr double SLOT_Y = 700;

constexpr int OPENING_DELAY_FRAMES = 3;
constexpr double STRIP_SECONDS = 0.2, ICON_SECONDS = 0.7;

// The padding moves a place from the central area to the stage. With a padding of 100 the message,
// at {144, 12}, stands at x 244 and y 494.
void placeAtStrip(stage::DisplayObject& object, stage::Point place) {
    object.setPosition(ViewPort::instance().horizontalPadding() + place.x, STRIP_Y + place.y);
}

// Starts at alpha 0 so that the caller's tween to 1 fades it in. Without that tween the image
// stays unseen.
std::shared_ptr<ImageWrapper> transparentImage(std::string_view textureName) {
    auto image = stage::make<ImageWrapper>(VantorCommonAssetManager::instance().getTexture(textureName));
    image->setAlpha(0);
    return image;
}

// None where the window is open. DateUtil would read either spelling of that as a real date.
std::optional<double> limitOf(const std::string& time) {
    if (time.empty() || time == "0000-00-00 00:00:00") return std::nullopt;
    return static_cast<double>(DateUtil::getUnixTimeFromDateString(time));
}

// A figure that turns round is the same object, but it leaves and enters again.
bool stays(const ScenarioSlot& slot, const ScenarioStep* before, const ScenarioStep& now) {
    return before && before->*slot.id == now.*slot.id && before->*slot.direction == now.*slot.direction;
}

} // namespace

ScenarioPlayer::ScenarioPlayer(const ScenarioStyle& style, Callback playEndCallback, bool skipDisp)
    : _style(style), _playEndCallback(std::move(playEndCallback)), _skipDisp(skipDisp) {}

ScenarioPlayer::~ScenarioPlayer() = default;

// The null past either end is relied on: the first row asks for row -1 and so has no predecessor,
// and step recognises the end by it.
const ScenarioStep* ScenarioPlayer::row(int index) const {
    if (index < 0 || std::cmp_greater_equal(index, masterScenarioDataArray.size())) return nullptr;
    return &masterScenarioDataArray[static_cast<std::size_t>(index)];
}

bool ScenarioPlayer::isWaitingForTap() const {
    return _touchArea && _touchArea->visible() && !_hasEnded;
}

// The answer is to be called `count` times, which may be at once. A step in between makes it void.
UIContainerBase::Callback ScenarioPlayer::afterAll(std::size_t count, Callback then) {
    // The counter is behind a shared pointer because the callback gets copied: the three slots
    // must count down one number, not one each. A call beyond the count does nothing, as the
    // counter has then passed 0.
    return whileAlive(
        [this, missing = std::make_shared<std::size_t>(count), since = _stepCount, all = std::move(then)] {
            if (--*missing == 0 && since == _stepCount) all();
        });
}

// --- Loading ---------------------------------------------------------------------------------------------------------

void ScenarioPlayer::initialize() {
    setMasterScenarioData();
    // Must come before isPlayable, which judges the scene by its first row. Rows with equal
    // numbers keep the order they were fetched in.
    std::ranges::stable_sort(masterScenarioDataArray, {}, &ScenarioStep::display_order);
    if (!isPlayable()) {
        end();
        return;
    }
    // Before the base class goes on, since createContents calls _loaded without asking whether it
    // is set.
    loadCharacters();
    UIContainerBase::initialize();
}

// Only the first row's window counts, and both of its limits are inclusive. A scene without rows,
// or one whose lowest display_order is not 1, is not played.
bool ScenarioPlayer::isPlayable() const {
    const ScenarioStep* const first = row(0);
    if (!first || first->display_order != 1) return false;
    const auto from = limitOf(first->start_time), until = limitOf(first->end_time);
    const double now = DateUtil::currentTime();
    return !(from && *from > now) && !(until && *until < now);
}

void ScenarioPlayer::loadCharacters() {
    std::vector<std::shared_ptr<ScenarioCharacter>> characters;
    const ScenarioStep* before = nullptr;
    for (const ScenarioStep& now : masterScenarioDataArray) {
        Cast cast;
        for (std::size_t i = 0; i < cast.size(); ++i) {
            const ScenarioSlot& slot = SCENARIO_SLOTS[i];
            if (now.*slot.id == 0) continue;
            // One object is kept as long as the same id stays in the same slot from row to row.
            // Ids 5, 5, 0, 5 in a slot make two objects: one for the first two rows and another
            // for the last. A change of direction alone makes no new one.
            if (before && before->*slot.id == now.*slot.id) {
                cast[i] = _casts.back()[i];
            } else {
                // The report looks _loaded up when it arrives, because the member is assigned only
                // after this loop. Reports must therefore not come before begin.
                cast[i] = characters.emplace_back(stage::make<ScenarioCharacter>(
                    now.*slot.id, now.*slot.adjustX, now.*slot.adjustY, now.*slot.animation,
                    whileAlive([this](int) { _loaded(); }), _style));
            }
        }
        _casts.push_back(std::move(cast));
        before = &now;
    }
    // All are counted before the first may report. The one more is for the voices and the music.
    _loaded = afterAll(characters.size() + 1, [this] {
        DelayFrameUtil::call(
            OPENING_DELAY_FRAMES, [this] { displayContents(); }, life());
    });
    // With four characters _loaded waits for five calls, the fifth coming from createContents.
    // Whichever is last starts the opening.
    for (const auto& character : characters) character->begin();
}

void ScenarioPlayer::loadAssets() {
    std::vector<int> bgmIds;
    for (const ScenarioStep& each : masterScenarioDataArray) {
        if (each.bgm_id != 0) bgmIds.push_back(each.bgm_id);
        if (each.voice_id == 0) continue;
        enqueueVoice(each.voice_id);
        _voiceExistsFlag = true;
    }
    // Many rows may name the same music, so the ids are reduced to one each. Voices need no such
    // pass, as enqueueVoice asks the queue.
    ArrayUtil::convertUniqueIntVector(bgmIds);
    for (const int bgmId : bgmIds) {
        if (const auto file = _style.bgmName(bgmId)) _assetManager->enqueue("sound/bgm/" + *file + ".mp3");
    }
    UIContainerBase::loadAssets();
}

// The queue is asked for the bare voice name, while the path with folder and extension is what
// gets enqueued.
void ScenarioPlayer::enqueueVoice(int voiceId) {
    const std::string voice = getStorySeName(voiceId);
    if (!_assetManager->getHasQueueByName(voice))
        _assetManager->enqueue(std::string(_style.voiceFolder) + voice + ".mp3");
}

void ScenarioPlayer::createContents() {
    _loaded();
    UIContainerBase::createContents();
}

// --- The opening -----------------------------------------------------------------------------------------------------

void ScenarioPlayer::displayContents() {
    on(this, &ScenarioPlayer::sceneTouchHandler);
    displayTextBackground();
}

void ScenarioPlayer::displayTextBackground() {
    textBackground = addChild(transparentImage("tutorial_massage_dim"));
    // Overhangs the screen by 5 on both sides: at a width of 960 it runs from -5 to 965.
    textBackground->setPosition(-STRIP_OVERHANG, STRIP_Y);
    textBackground->setWidth(ViewPort::instance().width() + 2 * STRIP_OVERHANG);
    stage::Tween::start(*textBackground, STRIP_SECONDS, "easeOut").alpha(1).then([this] {
        // Taken before the handler goes on, because the touch area is later made in this size.
        _viewPortWidth = static_cast<int>(ViewPort::instance().width());
        _viewPortHeight = static_cast<int>(ViewPort::instance().height());
        removedFromJugglerTextBackgroundHandler();
    });
}

void ScenarioPlayer::removedFromJugglerTextBackgroundHandler() {
    // The icons are put in before the first row, so messageDisplayEndCallback can place the touch
    // area relative to the skip icon.
    displaySpeakerImage();
    if (_skipDisp) {
        _skipButton = addChild(transparentImage("skip_icon_usual"));
        _skipButton->setName(SKIP_BUTTON_NAME);
        _skipButton->setTouchable(true);
        placeAtStrip(*_skipButton, {SKIP_X, _style.skipY});
        stage::Tween::start(*_skipButton, ICON_SECONDS).alpha(1);
    }
    buildRow();
}

void ScenarioPlayer::displaySpeakerImage() {
    if (!_voiceExistsFlag) return;
    speakerImage = addChild(transparentImage("sound_icon"));
    placeAtStrip(*speakerImage, SPEAKER_PLACE);
    _speakerEntrance = stage::Tween::start(*speakerImage, ICON_SECONDS).alpha(1);
}

// --- A row -----------------------------------------------------------------------------------------------------------

void ScenarioPlayer::buildRow() {
    // The index must be inside the scene; step checks that before it leads here, and isPlayable
    // has vouched for row 0.
    const ScenarioStep& now = *row(_currentIndex);
    const Cast& cast = _casts[static_cast<std::size_t>(_currentIndex)];
    _scenarioNoMessageController.displayBackgroundByData(_currentIndex, nullptr);
    // Each slot reports exactly once, an empty one at once. In a row without figures the third
    // empty slot therefore starts the message from inside the loop.
    const Callback shown = afterAll(cast.size(), [this] { displayTextAndPlayVoice(); });
    for (std::size_t i = 0; i < SCENARIO_SLOTS.size(); ++i) {
        const ScenarioSlot& slot = SCENARIO_SLOTS[i];
        if (!cast[i]) {
            shown();
        } else if (stays(slot, row(_currentIndex - 1), now)) {
            cast[i]->setCoordinatesAnimation(shown, now.*slot.adjustX, now.*slot.adjustY, now.*slot.animation);
        } else {
            // Index 0 puts the newcomer behind the strip, the message and the figures that are
            // already there.
            addChildAt(cast[i], 0)->setPosition(ViewPort::instance().horizontalPadding() + SLOT_X[i], SLOT_Y);
            cast[i]->setNormalAlphaDisplayAnimation(shown, now.*slot.adjustX, now.*slot.adjustY, now.*slot.animation,
                                                    now.*slot.direction);
        }
    }
}

void ScenarioPlayer::displayTextAndPlayVoice() {
    createMessageContents(MESSAGE_PLACE);
    // A count of 1 is there for the step check: if the row is left while its lines still fade in,
    // the report must not open the touch area during the change.
    scenarioMessageContents->displayTargetMessageAndPlaySound(_currentIndex,
                                                              afterAll(1, [this] { messageDisplayEndCallback(); }));
}

void ScenarioPlayer::createMessageContents(stage::Point place) {
    // One message box serves all rows. It copies the rows when it is made, so they must be final
    // by now.
    if (scenarioMessageContents) return;
    scenarioMessageContents = addChild(stage::make<ScenarioMessageContents>(*this, _assetManager));
    placeAtStrip(*scenarioMessageContents, place);
}

void ScenarioPlayer::messageDisplayEndCallback() {
    if (!_touchArea) {
        // Goes directly below the skip icon, so that a touch on the icon reaches the icon; without
        // one it goes on top.
        _touchArea = addChildAt(stage::make<QuadWrapper>(_viewPortWidth, _viewPortHeight),
                                _skipButton ? static_cast<std::size_t>(childIndex(*_skipButton)) : numChildren());
        _touchArea->setName(TOUCH_AREA_NAME);
        _touchArea->setAlpha(0);
        _touchArea->setTouchable(true);
    }
    // Its visibility is the state that isWaitingForTap reads, although with alpha 0 nothing is
    // ever seen of it.
    _touchArea->setVisible(true);
}

// --- Going on --------------------------------------------------------------------------------------------------------

void ScenarioPlayer::sceneTouchHandler(stage::TouchEvent& event) {
    // Only the beginning of a touch counts, so one press makes one step.
    if (event.touch.phase != stage::Phase::Began || _hasEnded) return;
    if (_skipButton && event.on(*_skipButton)) {
        skip();
    } else if (isWaitingForTap() && event.on(*_touchArea)) {
        tap();
    }
}

void ScenarioPlayer::tap() {
    step();
    if (scenarioMessageContents) scenarioMessageContents->stopCurrentVoice();
}

void ScenarioPlayer::skip() {
    end();
}

void ScenarioPlayer::step() {
    // Raises the index first, so the test below is about the next row. In a scene of two rows the
    // first tap goes from 0 to 1 and changes the row, the second from 1 to 2 and ends.
    leaveRow();
    if (row(_currentIndex)) {
        changeRow();
    } else {
        end();
    }
}

void ScenarioPlayer::leaveRow() {
    ++_currentIndex;
    // Voids the callbacks that afterAll gave out before. Those for the change must be made after
    // this, or they would be void from the start.
    ++_stepCount;
    // Closed at once, or a second tap during the change would skip a row.
    if (_touchArea) _touchArea->setVisible(false);
}

void ScenarioPlayer::changeRow() {
    const ScenarioStep& now = *row(_currentIndex);
    // The index already names the new row, so the figures that may have to leave are found one
    // before it.
    const Cast& cast = _casts[static_cast<std::size_t>(_currentIndex - 1)];
    // Three slots and two more make five reports. Whatever has nothing to hide must still report,
    // or the next row would never be built.
    const Callback hidden = afterAll(cast.size() + 2, [this] { buildRow(); }); // with the message and the strip
    for (std::size_t i = 0; i < SCENARIO_SLOTS.size(); ++i) {
        if (cast[i] && !stays(SCENARIO_SLOTS[i], row(_currentIndex - 1), now)) {
            cast[i]->setAlphaHideAnimation(hidden);
        } else {
            hidden();
        }
    }
    if (scenarioMessageContents) {
        scenarioMessageContents->hideMessage(hidden);
    } else {
        hidden();
    }
    if (!hasText(now)) _speakerEntrance.cancel(); // it could outlast the fade that hides the icon
    _scenarioNoMessageController.hideBackgroundByData(_currentIndex, hidden);
}

void ScenarioPlayer::end(bool fades) {
    // Skip, the last tap and a subclass may all lead here, and the callback must run once.
    if (std::exchange(_hasEnded, true)) return;
    stage::refuseTouches(*this);
    ScenarioEndController::start(fades ? this : nullptr, std::exchange(_playEndCallback, nullptr));
}

void ScenarioPlayer::dispose() {
    if (std::exchange(_disposedFlag, true)) return;
    // Set before anything is taken apart, so that an end reached from here on does nothing.
    _hasEnded = true;
    _playEndCallback = nullptr;
    ScenarioPacks::release(_style);
    masterScenarioDataArray.clear();
    // A figure of a later row has no parent yet, so disposing the children would miss it. The
    // member is emptied before the figures go.
    ArrayUtil::disposeArrayData(std::exchange(_casts, {})); // some have never been on the stage
    UIContainerBase::dispose();
}
