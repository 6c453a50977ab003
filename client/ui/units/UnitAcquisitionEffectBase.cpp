/*
 * Plays the full-screen scene for a unit the player receives. Sounds, figure and two animations
 * are enqueued first; the contents are then built, and after a short delay jingle, animations and
 * fade-in start together. Once the fade-in is done, the voice plays and a touch is awaited, which
 * fades the scene out and calls the caller's callback. The clamped rarity picks the jingle and
 * both animations, so loading and playing have to use the same names.
 */
#include "client/ui/units/UnitAcquisitionEffectBase.h"

#include "client/database/model/units.h"
#include "client/filesystem/SkeletalAssetManager.h"
#include "client/ui/units/UnitFigure.h"
#include "client/ui/widgets/Color.h"
#include "client/utils/DelayFrameUtil.h"

namespace {

constexpr double FADE_IN = 0.25, FADE_OUT = 0.3; // seconds
constexpr int DELAY_FRAMES = 2;
constexpr double FEET_BELOW_CENTER = 176, TOP_MARGIN = 16;

struct Effect { // both names end in the rarity
    const char *pack, *armature;
};
constexpr Effect EFFECTS[] = {{"unitGetEffect", "getNewUnit_base_"}, {"unitGetLogo", "getNewUnit_logo_"}};

// Takes a rarity from 1 to 6. The lowest two have no jingle, shown by an empty name that callers
// must test; 5 and 6 share one.
std::string jingleOf(int rarity) {
    constexpr const char* JINGLES[] = {"", "", "Jingle2", "Jingle3", "Jingle4", "Jingle4"};
    return JINGLES[rarity - 1];
}

} // namespace

std::shared_ptr<UnitAcquisitionEffectBase> UnitAcquisitionEffectBase::show(Parameter parameter) {
    return open<UnitAcquisitionEffectBase>(std::move(parameter));
}

UnitAcquisitionEffectBase::UnitAcquisitionEffectBase(Parameter parameter)
    : _parameter(std::move(parameter)),
      _rarity(std::clamp(_parameter.masterUnitData.def_rarity, MUnitModel::RARITY_NORMAL, MUnitModel::RARITY_GALAXY)) {}

std::string UnitAcquisitionEffectBase::voiceName() const {
    return _parameter.masterUnitData.mst_unit_file_id + "_1";
}

void UnitAcquisitionEffectBase::initialize() {
    if (_parameter.footerAndHeaderAndPageDisableFlag) lockPage();
    LayerViewBase::initialize();
}

void UnitAcquisitionEffectBase::loadAssets() {
    // All files are enqueued before the base's loadAssets is called, and under the conditions that
    // are tested again when playing.
    if (!jingleOf(_rarity).empty()) _assetManager->enqueue("sound/jingle/" + jingleOf(_rarity) + ".mp3");
    if (_parameter.playsVoice) _assetManager->enqueue("sound/voice/" + voiceName() + ".mp3");
    UnitFigure::enqueue(packs(), _parameter.masterUnitData);
    for (const Effect& effect : EFFECTS)
        packs().enqueue(ResourceType::UNIT_EFFECT_ANIMATION, effect.pack + std::to_string(_rarity));
    LayerViewBase::loadAssets();
}

void UnitAcquisitionEffectBase::createContents() {
    const ViewPort& view = ViewPort::instance();
    const stage::Point center = view.centerPoint();
    // Added first, so it lies behind everything else; being touchable, it takes the touches that
    // the effects and the figure leave.
    addChild(screenQuad(Color::BLACK))->setTouchable(true);
    for (const Effect& effect : EFFECTS) {
        const std::string rarity = std::to_string(_rarity);
        _effects.push_back(addChild(
            stage::make<SkeletalAnimation>(packs().buildArmature(effect.pack + rarity, effect.armature + rarity))));
        _effects.back()->setPosition(center.x, center.y);
    }
    const auto figure = addChild(stage::make<UnitFigure>(packs(), _parameter.masterUnitData, UnitFigure::LARGE));
    figure->setPosition(center.x, center.y + FEET_BELOW_CENTER);
    // The figure stands on its y, so this limits its height to end 16 below the top edge: with the
    // centre at 320, the feet are at 496 and 480 remain.
    figure->keepWithin(figure->y() - TOP_MARGIN);
    DelayFrameUtil::call(
        DELAY_FRAMES, [this] { start(); }, life());
}

void UnitAcquisitionEffectBase::start() {
    if (!jingleOf(_rarity).empty()) _assetManager->playSE(jingleOf(_rarity));
    for (const auto& effect : _effects) effect->playAll("start");
    fadeIn(FADE_IN, [this] { awaitTouch(); });
}

void UnitAcquisitionEffectBase::awaitTouch() {
    if (_parameter.playsVoice) _assetManager->playVoice(voiceName());
    // Only after the fade-in, when the black covers the page and its vanishing goes unseen.
    if (_parameter.footerAndHeaderAndPageDisableFlag) hidePage();
    // Registered only now, so touches during the fade-in do not end the scene.
    on<stage::TouchEvent>([this](const stage::TouchEvent& event) {
        if (event.touch.phase != stage::Phase::Began) return;
        // Before the fade-out, so that the page is back by the time the black gives way.
        releasePage();
        fadeOut(FADE_OUT, [this] { close(_parameter.effectEndedCallback, DELAY_FRAMES); });
    });
}
