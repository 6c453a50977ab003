/*
 * Plays the shows of strengthening, evolution and contract as one chain of steps that a Staging
 * table fits to each of them. loadAssets() queues what the table names, createContents() builds
 * figures and effects hidden, and then each step starts the next: the figures fade in, a light
 * leaves each material for the base, the success light plays, the screen goes white, and the white
 * clears before the show finishes. Subclasses choose the table and override single steps.
 * Materials, places and lights share one index.
 */
#include "client/ui/page/growth/growthAnimations.h"

#include "client/database/model/units.h"
#include "client/filesystem/SkeletalAssetManager.h"
#include "client/ui/units/UnitFigure.h"
#include "client/ui/units/items.h"
#include "client/ui/widgets/Color.h"
#include "client/utils/DelayFrameUtil.h"
#include "client/utils/SimpleTimer.h"
#include "stage/loop/Tween.h"

#include <algorithm>
#include <span>

// What sets one show apart from another. The number of places caps how many materials appear, and
// drawingOrder must name each index below that number once, plus BASE, or a material would have no
// object when showUnits() reaches it.
struct UnitGrowthAnimationBase::Staging {
    struct Place {
        stage::Point material, light; // from the base's feet
        // The whole way of the light, not its end point; it is covered in five equal steps.
        stage::Point flight;
    };
    const char *pack, *magicCircles, *sourceLight, *successLight;
    const char *folder, *picture;
    const char* successSound;
    std::span<const Place> places;
    std::span<const int> drawingOrder; // of base and materials, from the back
    int framesToWhiteout;
};

namespace {

using Staging = UnitGrowthAnimationBase::Staging;

constexpr int BASE = -1;
// For five, the order follows the heights of the places: 2 and 3 at y -64 come first, then the
// base at 0, then 1 and 4 at 26, and 0 at 88 in front. Greater y lies lower on the screen.
constexpr int ORDER_OF_FIVE[] = {2, 3, BASE, 1, 4, 0}, ORDER_OF_FOUR[] = {1, 2, BASE, 0, 3};

// Light and flight add up to (0, -72) for each place, so the lights meet at one point above the
// feet of the base: {-296, -48} plus {296, -24} in the second.
constexpr Staging::Place STRENGTHEN_PLACES[] = {
    {{0, 88}, {0, 16}, {0, -88}},           {{-296, 26}, {-296, -48}, {296, -24}},
    {{-160, -64}, {-160, -136}, {160, 64}}, {{160, -64}, {160, -136}, {-160, 64}},
    {{296, 26}, {296, -48}, {-296, -24}},
};
constexpr Staging::Place EVOLUTION_PLACES[] = {
    {{-256, -24}, {-256, -24}, {256, -48}},
    {{-160, -136}, {-160, -136}, {160, 64}},
    {{160, -136}, {160, -136}, {-160, 64}},
    {{256, -24}, {256, -24}, {-256, -48}},
};
constexpr Staging::Place CONTRACT_PLACES[] = {
    {{-256, 48}, {-256, -34}, {256, -48}},
    {{-160, -64}, {-160, -136}, {160, 64}},
    {{160, -64}, {160, -136}, {-160, 64}},
    {{256, 48}, {256, -34}, {-256, -48}},
};

constexpr Staging STRENGTHEN{.pack = "unitStrengthenAnimation",
                             .magicCircles = "synth_magicCircles",
                             .sourceLight = "synth_sourceLight",
                             .successLight = "synth_successLight_normal",
                             .folder = "ui/page/unitStrengthenPage/",
                             .picture = "synthUnitBG",
                             .successSound = "compositionSE_2",
                             .places = STRENGTHEN_PLACES,
                             .drawingOrder = ORDER_OF_FIVE,
                             .framesToWhiteout = 11};
constexpr Staging EVOLUTION{.pack = "unitEvolutionAnimation",
                            .magicCircles = "evolve_magicCircles",
                            .sourceLight = "evolve_sourceLight",
                            .successLight = "evolve_successLight",
                            .folder = "ui/page/unitEvolutionAndContractPage/",
                            .picture = "evolveUnitBG",
                            .successSound = "compositionSE_3",
                            .places = EVOLUTION_PLACES,
                            .drawingOrder = ORDER_OF_FOUR,
                            .framesToWhiteout = 11};
constexpr Staging CONTRACT{.pack = "unitContractAnimation",
                           .magicCircles = "contract_magicCircles",
                           .sourceLight = "contract_successLight",
                           .successLight = "contract_successLight",
                           .folder = "ui/page/unitEvolutionAndContractPage/",
                           .picture = "contractUnitBG",
                           .successSound = "compositionSE_4",
                           .places = CONTRACT_PLACES,
                           .drawingOrder = ORDER_OF_FOUR,
                           .framesToWhiteout = 20};

constexpr const char *LIGHTS_SOUND = "compositionSE_1", *RISING_SOUND = "compositionSE_5";
constexpr double FEET_BELOW_CENTER = 120, ITEM_SIZE = 80;
// Seconds.
constexpr double FADE_IN = 0.3, LIGHT_FADE = 0.25, MATERIAL_FADE = 0.2, RISING_FADE = 0.45, WHITEOUT = 0.25,
                 FADE_OUT = 0.35;
constexpr int FRAMES_TO_DISPLAY = 2, FRAMES_TO_LIGHTS = 7, SOURCE_LIGHT_FRAME_INTERVAL = 5, FRAMES_IN_WHITE = 5;
constexpr double RISING_SOUND_MILLISECONDS = 133;

std::string soundFile(const std::string& name) {
    return "sound/se/" + name + ".mp3";
}

// Offsets count from the feet of the base, 120 below the center, so {0, -72} lies 48 below the
// center.
stage::Point besideBase(stage::Point offset) {
    const stage::Point center = ViewPort::instance().centerPoint();
    return {center.x + offset.x, center.y + FEET_BELOW_CENTER + offset.y};
}

stage::Tween appear(stage::DisplayObject& object, double seconds) {
    object.setVisible(true);
    object.setAlpha(0);
    return stage::Tween::start(object, seconds).alpha(1);
}

// A light kindles where its material stands, and darts into the base. It counts its own frames.
class SourceLightAnimationController final {
public:
    static void start(SkeletalAnimation& light, stage::Point flight, std::function<void()> endedMoveCallback) {
        constexpr int LEAVES = 30, STEPS = 5, ENDS = 40;
        light.playAll("start");
        appear(light, LIGHT_FADE);
        // The handler sits on the light itself and keeps its own count, which mutable allows. With
        // a flight of {296, -24}, frames 30 to 34 move the light by {59.2, -4.8} each. Counting
        // goes on after frame 40, but the equality lets ended run just once.
        light.on<stage::FrameEvent>([&light, flight, ended = std::move(endedMoveCallback), frame = 0]() mutable {
            if (++frame >= LEAVES && frame < LEAVES + STEPS)
                light.setPosition(light.x() + flight.x / STEPS, light.y() + flight.y / STEPS);
            if (frame == ENDS && ended) ended();
        });
    }
};

// Takes the unit with the highest id among those whose root is the first material, so that
// material has to be the root itself; otherwise no record is found and the show goes without the
// figure. at(0) throws on an empty list, so a contract needs at least one beast.
std::optional<MUnitModelData> lastFormOf(const std::vector<MUnitModelData>& materials) {
    return MUnitModel::findone({{"root_unit_id", materials.at(0).mst_unit_id}}, "mst_unit_id DESC");
}

} // namespace

// Cuts the lists to the places of the staging: an evolution with six items shows the first four.
// Each subclass fills one of the two lists and leaves the other empty, so the summed size is the
// number of materials, and an index means the same in _materials and in that list.
UnitGrowthAnimationBase::UnitGrowthAnimationBase(const Staging& staging, MUnitModelData base,
                                                 std::vector<MUnitModelData> materialUnits,
                                                 std::vector<MEvolutionItemModelData> materialItems,
                                                 Callback completeEffectCallback)
    : _completeEffectCallback(std::move(completeEffectCallback)), _successLightName(staging.successLight),
      _staging(staging), _base(std::move(base)), _materialUnits(std::move(materialUnits)),
      _materialItems(std::move(materialItems)) {
    _materialUnits.resize(std::min(_materialUnits.size(), staging.places.size()));
    _materialItems.resize(std::min(_materialItems.size(), staging.places.size()));
    _materials.resize(_materialUnits.size() + _materialItems.size());
}

void UnitGrowthAnimationBase::initialize() {
    lockPage();
    endWithPage();
    LayerViewBase::initialize();
}

void UnitGrowthAnimationBase::loadAssets() {
    packs().enqueue(ResourceType::UNIT_EFFECT_ANIMATION, _staging.pack);
    UnitFigure::enqueue(packs(), _base);
    // Two materials can share a file, as can a material and the base, so a file that is queued
    // already is left out.
    for (const MUnitModelData& unit : _materialUnits)
        if (!packs().getHasQueueByName(unit.mst_unit_file_id)) UnitFigure::enqueue(packs(), unit);
    _assetManager->enqueue(std::string(_staging.folder) + _staging.picture + ".png");
    for (const char* sound : {LIGHTS_SOUND, _staging.successSound}) _assetManager->enqueue(soundFile(sound));
    LayerViewBase::loadAssets();
}

// The order of adding is the depth: black, picture, circles, what a subclass puts behind, figures
// and materials from the back, and the lights on top.
void UnitGrowthAnimationBase::createContents() {
    const ViewPort& view = ViewPort::instance();
    addChild(screenQuad(Color::BLACK));
    addChild(stage::make<ImageWrapper>(_assetManager->getTexture(_staging.picture)))->setX(view.stageViewPort().x);
    _magicCircles = addEffect(_staging.magicCircles, view.centerPoint());
    addBehindUnits();
    // Indexes without a material are skipped: with two materials ORDER_OF_FOUR gives 1, the base,
    // 0.
    for (const int index : _staging.drawingOrder) {
        if (index == BASE) {
            _baseFigure = addFigure(_base, {});
        } else if (index < std::ssize(_materials)) {
            addMaterial(static_cast<std::size_t>(index));
        }
    }
    _successLight = addEffect(_successLightName, view.centerPoint());
    for (std::size_t i = 0; i < _materials.size(); ++i)
        _sourceLights.push_back(addEffect(_staging.sourceLight, besideBase(_staging.places[i].light)));
    DelayFrameUtil::call(
        FRAMES_TO_DISPLAY, [this] { fadeIn(FADE_IN, [this] { showUnits(); }); }, life());
    LayerViewBase::createContents();
}

std::shared_ptr<SkeletalAnimation> UnitGrowthAnimationBase::addEffect(std::string_view armature, stage::Point place) {
    auto effect = addChild(stage::make<SkeletalAnimation>(packs().buildArmature(_staging.pack, armature)));
    effect->setPosition(place.x, place.y);
    effect->setVisible(false);
    return effect;
}

std::shared_ptr<SkeletalAnimation> UnitGrowthAnimationBase::addFigure(const MUnitModelData& unit,
                                                                      stage::Point fromBase) {
    const stage::Point place = besideBase(fromBase);
    const auto figure = addChild(stage::make<UnitFigure>(packs(), unit));
    figure->setPosition(place.x, place.y);
    figure->setVisible(false);
    return figure;
}

// Decides by the item list, which only the evolution show passes. A unit is placed by its offset
// directly, an item picture by its upper left corner, so half of its 80 is taken off to center it
// there.
void UnitGrowthAnimationBase::addMaterial(std::size_t index) {
    const stage::Point fromBase = _staging.places[index].material;
    if (_materialItems.empty()) {
        _materials[index] = addFigure(_materialUnits[index], fromBase);
        return;
    }
    const stage::Point center = besideBase(fromBase);
    _materials[index] = addChild(evolutionItemImage(_materialItems[index].mst_evolution_item_id));
    _materials[index]->setPosition(center.x - ITEM_SIZE / 2, center.y - ITEM_SIZE / 2);
    _materials[index]->setVisible(false);
}

// Runs when the show has faded in, so the page underneath can be hidden without being noticed. The
// fades take the same 0.3 seconds; the one of the circles carries the chain on, so the next step
// is started once.
void UnitGrowthAnimationBase::showUnits() {
    hidePage();
    _magicCircles->playAll("start");
    const auto awaitLights = [this] {
        DelayFrameUtil::call(
            FRAMES_TO_LIGHTS, [this] { setSourceLightAnimation(); }, life());
    };
    appear(*_magicCircles, FADE_IN).then(awaitLights, life());
    appear(*_baseFigure, FADE_IN);
    for (const auto& material : _materials) appear(*material, FADE_IN);
}

// The lights start five frames apart, after 1, 6, 11 and 16 frames for four materials. The last of
// them carries the show on, so at least one material is needed.
void UnitGrowthAnimationBase::setSourceLightAnimation() {
    _assetManager->playSE(LIGHTS_SOUND);
    for (std::size_t i = 0; i < _materials.size(); ++i) {
        DelayFrameUtil::call(
            1 + SOURCE_LIGHT_FRAME_INTERVAL * static_cast<int>(i), [this, i] { startSourceLightAnimation(i); }, life());
    }
}

void UnitGrowthAnimationBase::startSourceLightAnimation(std::size_t index) {
    Callback ended;
    // The last light starts last and all take equally many frames, so its end means that the
    // others have arrived too.
    if (index + 1 == _materials.size()) ended = [this] { startSuccessAnimation(); };
    SourceLightAnimationController::start(*_sourceLights[index], _staging.places[index].flight, std::move(ended));
    stage::Tween::start(*_materials[index], MATERIAL_FADE).alpha(0);
}

void UnitGrowthAnimationBase::startSuccessAnimation() {
    _assetManager->playSE(_staging.successSound);
    for (const auto& light : _sourceLights) light->playAll("end");
    _successLight->setVisible(true);
    _successLight->playAll("start");
    DelayFrameUtil::call(
        _staging.framesToWhiteout, [this] { startWhiteout(); }, life());
}

void UnitGrowthAnimationBase::startWhiteout() {
    _whiteoutQuad = addChild(screenQuad());
    const auto stayWhite = [this] {
        DelayFrameUtil::call(
            FRAMES_IN_WHITE, [this] { startOverallHideAnimation(); }, life());
    };
    appear(*_whiteoutQuad, WHITEOUT).then(stayWhite, life());
}

void UnitGrowthAnimationBase::startOverallHideAnimation() {
    // Done while the screen is fully white, so neither the vanishing figures nor the page coming
    // back is seen. Just the white quad is left to fade out.
    for (const auto& child : children()) child->setVisible(child == _whiteoutQuad);
    showPage();
    fadeOut(FADE_OUT, [this] { finish(); });
}

void UnitGrowthAnimationBase::finish() {
    close(_completeEffectCallback);
}

UnitStrengthenAnimationBase::UnitStrengthenAnimationBase(MUnitModelData base, std::vector<MUnitModelData> materials,
                                                         Callback completeEffectCallback, bool greatSuccessFlag)
    : UnitGrowthAnimationBase(STRENGTHEN, std::move(base), std::move(materials), {},
                              std::move(completeEffectCallback)) {
    // Has to be set before createContents() builds the light by this name.
    if (greatSuccessFlag) _successLightName = "synth_successLight_great";
}

void UnitStrengthenAnimationBase::startOverallHideAnimation() {
    // Must come before the base step, which calls showPage().
    keepPageHidden();
    UnitGrowthAnimationBase::startOverallHideAnimation();
}

UnitEvolutionAnimationBase::UnitEvolutionAnimationBase(MUnitModelData base, std::vector<MEvolutionItemModelData> items,
                                                       Callback completeEffectCallback)
    : UnitGrowthAnimationBase(EVOLUTION, std::move(base), {}, std::move(items), std::move(completeEffectCallback)) {}

// The materials are copied to the base class and not moved, because lastFormOf() reads them
// afterwards.
UnitContractAnimationBase::UnitContractAnimationBase(MUnitModelData base, const std::vector<MUnitModelData>& materials,
                                                     Callback completeEffectCallback)
    : UnitGrowthAnimationBase(CONTRACT, std::move(base), materials, {}, std::move(completeEffectCallback)),
      _lastForm(lastFormOf(materials)) {}

void UnitContractAnimationBase::loadAssets() {
    if (_lastForm) UnitFigure::enqueue(packs(), *_lastForm);
    _assetManager->enqueue(soundFile(RISING_SOUND));
    UnitGrowthAnimationBase::loadAssets();
}

// The figure stands at the base's own place and stays hidden until startSuccessAnimation() fades
// it in; being added before the others, it is drawn behind them.
void UnitContractAnimationBase::addBehindUnits() {
    if (_lastForm) _overlapBossFigure = addFigure(*_lastForm, {});
}

void UnitContractAnimationBase::startSuccessAnimation() {
    UnitGrowthAnimationBase::startSuccessAnimation();
    // Absent when no last form was found; the sound and the fading of the circles go on without
    // it.
    if (_overlapBossFigure) appear(*_overlapBossFigure, RISING_FADE);
    (void)SimpleTimer([this] { _assetManager->playSE(RISING_SOUND); }, RISING_SOUND_MILLISECONDS, life());
    stage::Tween::start(*_magicCircles, FADE_IN).alpha(0);
}

// What the callback opens locks the page before this show lets go of it.
void UnitContractAnimationBase::finish() {
    // The common finish() hands the callback to close(); here it is called directly, and is
    // therefore tested for being empty.
    if (_completeEffectCallback) _completeEffectCallback();
    close();
}
