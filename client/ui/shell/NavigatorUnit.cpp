/*
 * Loads the guide's figure once and lends the same object to one page after another. enter() first
 * resets her through dispose(), then sets up touches and puts her on the page, with a balloon if
 * there is something to say. Loading may end before or after that, so move() works out from the
 * present state what she should do, and is called whenever the animation, the motion name or her
 * place on the stage changes.
 */
#include "client/ui/shell/NavigatorUnit.h"

#include "client/filesystem/SkeletalAssetManager.h"
#include "client/ui/shell/ScenarioUnitHeadsHighData.h"
#include "client/ui/shell/UIContainerBase.h"
#include "client/ui/widgets/HTMLTextField.h"
#include "client/ui/widgets/TextFieldUtil.h"
#include "client/ui/widgets/panels.h"
#include "client/utils/SkeletalUtil.h"

namespace {

constexpr const char* PACK = "character_00001";

} // namespace

NavigatorUnit::NavigatorUnit() : _assetManager(stage::make<SkeletalAssetManager>()) {
    followStage();
}

void NavigatorUnit::followStage() {
    on<stage::AddedToStage>([this] { move(); });
    on<stage::RemovedFromStage>([this] { move(); });
}

NavigatorUnit::~NavigatorUnit() = default;

void NavigatorUnit::initialize() {
    _assetManager->enqueue(ResourceType::SCENARIO_UNIT, PACK);
    _assetManager->loadQueue([this](double progress) {
        // Progress is reported along the way; the armature can be built only when all of the pack
        // is there.
        if (progress >= 1) createAnimation();
    });
}

void NavigatorUnit::createAnimation() {
    const std::shared_ptr<stage::Armature> armature = _assetManager->buildArmature(PACK);
    _animation = addChild(stage::make<SkeletalAnimation>(armature));
    _animation->setScaleX(-0.9); // figures face left
    _animation->setScaleY(0.9);
    _animation->setTouchable(true);
    if (armature) SkeletalUtil::setHeadsHighData(*armature, ScenarioUnitHeadsHighData::headsHighData(1));
    // She may have been put on a page or given a motion while loading, when move() had nothing to
    // play yet.
    move();
}

void NavigatorUnit::setMotionName(std::optional<std::string> value) {
    _motionName = std::move(value);
    move();
}

// Plays only on the stage and with a motion name; otherwise the figure is stopped in the default
// motion.
void NavigatorUnit::move() {
    if (!_animation) return;
    if (isOnStage() && _motionName) {
        _animation->playAll(*_motionName);
    } else {
        SkeletalUtil::gotoAndStopAll(_animation->armature(), DEFAULT_MOTION_NAME);
    }
}

std::shared_ptr<CharacterBalloon> NavigatorUnit::enter(UIContainerBase& page, const std::string& comment,
                                                       TouchHandler touched) {
    NavigatorUnit& guide = instance();
    guide.dispose(); // the last page may be alive still, or have only removed her
    // Has to follow dispose(), which turns touches off and would remove the new handler too.
    guide.setTouchable(touched != nullptr);
    if (touched) guide.on<stage::TouchEvent>(std::move(touched));
    page.put(shared(), {240, 768}, UIAnimationData::ANIMATION_TYPE_SLIDE_IN_LEFT, 0.03);
    if (comment.empty()) return nullptr;
    const auto balloon = stage::make<CharacterBalloon>();
    balloon->setComment(comment);
    return page.put(balloon, {64, 340}, UIAnimationData::ANIMATION_TYPE_SCALE_IN, 0.2);
}

// Does not call the base class, because the object lives on for the next page. offAll() also takes
// off her own stage listeners, so followStage() must add them again, or she would no longer start
// and stop with the stage.
void NavigatorUnit::dispose() {
    offAll();
    followStage();
    setLongTouchCallback(nullptr);
    setTouchable(false);
    setVisible(true);
    setAlpha(1);
    setScale(1);
    // Set without move(), so the default motion takes effect at the next call of it, such as when
    // she enters a stage again.
    _motionName = DEFAULT_MOTION_NAME;
}

// Only the picture is stretched; the text is a child of the balloon itself, so its rectangle is
// not scaled by 1.35. The field starts empty and is filled through setComment().
CharacterBalloon::CharacterBalloon() {
    addChild(commonImage("popBalloon"))->setScaleX(1.35);
    _comment = addChild(TextFieldUtil::createWithHTMLText("",
                                                          {.place = stage::Rect{17, 52, 344, 112},
                                                           .size = TextFieldUtil::TEXT_SIZE_ML,
                                                           .color = Color::BROWN,
                                                           .decoration = TextFieldUtil::DECORATION_TYPE_GLOW_BROWN},
                                                          true));
}
