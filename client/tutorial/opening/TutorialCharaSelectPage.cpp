/*
 * Leads a new player through two talks to a carousel of candidates, and from the accepted choice
 * through a third talk into the first battle. Somebody who has already chosen starts at the third
 * talk. The carousel, the plate and the introduction all follow _center, the index of the
 * candidate in the middle, and _isTurning blocks further input while they change.
 */
#include "client/tutorial/opening/TutorialCharaSelectPage.h"

#include "client/base/TutorialConstant.h"
#include "client/database/model/scenarios.h"
#include "client/filesystem/SkeletalAssetManager.h"
#include "client/language/getString.h"
#include "client/server/api/tutorial/ChangeTutorialAPI.h"
#include "client/server/api/tutorial/TutorialProgress.h"
#include "client/tutorial/TutorialData.h"
#include "client/tutorial/opening/TutorialCharaAttributeAndName.h"
#include "client/tutorial/opening/TutorialCharaSelectScenarioBase.h"
#include "client/tutorial/opening/candidates.h"
#include "client/ui/scenario/ScenarioCharacter.h"
#include "client/ui/scenario/TutorialCommonImage.h"
#include "client/ui/shell/HomeBackground.h"
#include "client/ui/shell/MainGpuSprite.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/widgets/SkeletalAnimation.h"
#include "client/ui/widgets/VantorCommonAssetManager.h"
#include "client/ui/widgets/commonButtons.h"
#include "client/ui/widgets/panels.h"
#include "client/utils/SkeletalUtil.h"
#include "stage/loop/TouchOffer.h"

namespace {

const OpensByName<TutorialCharaSelectPage> byName;

constexpr const char *YARD_PACK = "myPageAnimation", *FLAMES_PACK = "bgBurnAnimation";
constexpr double CHARA_CHANGE_SPEED = 0.4; // seconds
// Measured from the figure's own origin, the feet come to 331 × 1.5 = 496.5 in the middle and to
// 331 × 1.2 = 397.2 at the sides.
constexpr int FEET_Y = 331;                // before scaling, so a larger figure also stands lower

struct Place {
    std::size_t after; // of the candidates, the one so many after that in the middle
    double x, scale;
    std::uint32_t tint;
};
// The sides lie equally far from the middle: 480 - 194 = 766 - 480 = 286.
constexpr double CHARA_POSITION_LEFT = 194, CHARA_POSITION_CENTER = 480, CHARA_POSITION_RIGHT = 766;
constexpr double SCALE_CENTER = 1.5, SCALE_NOT_CENTER = 1.2;
constexpr std::uint32_t SIDE_TINT = 0x999999;
// From back to front.
constexpr Place PLACES[] = {{1, CHARA_POSITION_RIGHT, SCALE_NOT_CENTER, SIDE_TINT},
                            {2, CHARA_POSITION_LEFT, SCALE_NOT_CENTER, SIDE_TINT},
                            {0, CHARA_POSITION_CENTER, SCALE_CENTER, Color::WHITE}};

// Both must hold: the stored step has come as far as the first battle, and the companion is there.
// Reaching the step without a companion leads back to the choice.
bool hasChosen() {
    return TutorialProgress::row().current_scene_no >= TutorialConstant::TUTORIAL_ID_BATTLE_FIRST_1 &&
           TutorialData::hasCompanion();
}

void setOnCentral(stage::DisplayObject& object, double x, double y) {
    object.setPosition(ViewPort::instance().horizontalPadding() + x, y);
}

} // namespace

void TutorialCharaSelectPage::initialize() {
    MTutorialScenarioModel::insertDefaultData();
    // Added before the base initializes, so it covers the screen while the packs load. For a
    // player who has chosen it is hidden rather than left out, so createContents() can remove it
    // in either case.
    _darkness = addChild(screenQuad(Color::BLACK));
    _darkness->setVisible(!hasChosen());
    PageBase::initialize();
}

void TutorialCharaSelectPage::loadAssets() {
    // Both packs are queued before the base's loadAssets(), so that they belong to this page's
    // load and are there when startScenario1() builds from them.
    packs().enqueue(ResourceType::TUTORIAL_EFFECT, FLAMES_PACK);
    packs().enqueue(ResourceType::MY_PAGE_BG_ANIMATION, YARD_PACK);
    PageBase::loadAssets();
}

void TutorialCharaSelectPage::createContents() {
    std::exchange(_darkness, nullptr)->removeFromParent(true);
    hasChosen() ? startScenario3() : startScenario1();
    VantorCommonAssetManager::instance().playBGM("bgm_2");
    PageBase::createContents();
}

// --- The talks -------------------------------------------------------------------------------------------------------

void TutorialCharaSelectPage::talk(int scene, int step, Callback ended) {
    addChild(create<TutorialScenarioBase>(scene, whileAlive(std::move(ended)),
                                          TutorialScenarioOptions{.sendTutorialId = step}));
}

void TutorialCharaSelectPage::startScenario1() {
    const auto fire = addChild(stage::make<SpriteWrapper>());
    fire->setPosition(ViewPort::instance().centerPoint().x, ViewPort::instance().centerPoint().y);
    const auto yard = packs().buildArmature(YARD_PACK, "myPageFire_B"), flames = packs().buildArmature(FLAMES_PACK);
    for (const auto& armature : {yard, flames}) {
        if (!armature) continue; // its pack is damaged
        fire->addChild(stage::make<SkeletalAnimation>(armature));
        armature->play("start");
    }
    // If the yard could not be built, the usual background stays visible in its place.
    HomeBackground::setVisible(!yard); // it would be drawn for nothing
    // The background returns before the fire goes, so that no bare moment shows between them.
    const auto goOn = [this, burning = fire.get()] {
        HomeBackground::setVisible(true);
        burning->removeFromParent(true);
        startScenario2();
    };
    // After the talk the flames play their closing motion, and the second talk waits for it.
    // Without flames there is nothing to wait for, and it follows at once.
    talk(1, TutorialConstant::TUTORIAL_ID_CHARA_SELECT_1, [flames, goOn] {
        if (!flames) return goOn();
        flames->play("end");
        // Listening starts only now, so the completion of the earlier "start" motion cannot set
        // off the next talk.
        flames->on<stage::MotionComplete>(goOn);
    });
}

void TutorialCharaSelectPage::startScenario2() {
    constexpr int STEP = TutorialConstant::TUTORIAL_ID_CHARA_SELECT_2;
    talk(2, STEP, [this] {
        // The step is stored locally first and then reported; the candidates load when the report
        // calls back, if the page is still there.
        TutorialProgress::record(STEP);
        TutorialProgress::report(STEP, whileAlive([this] { charaLoad(); }));
    });
}

void TutorialCharaSelectPage::startScenario3() {
    // Only reported here, not recorded: the row already stands at this step, set by the accepted
    // choice or found so by hasChosen().
    constexpr int STEP = TutorialConstant::TUTORIAL_ID_BATTLE_FIRST_1;
    const auto setOut = [] {
        TutorialCommonImage::instance().onWhiteOutAnimation([] { PageController::addPage("TutorialBattle1Page"); });
    };
    talk(6, STEP, [this, setOut] { TutorialProgress::report(STEP, whileAlive(setOut)); });
}

// --- The choice ------------------------------------------------------------------------------------------------------

void TutorialCharaSelectPage::charaLoad() {
    // The dim reaches past the screen on each side: at a width of 960 it runs from -5 to 965,
    // being 970 wide.
    constexpr double OVERHANG = 5;
    _choice = addChild(stage::make<SpriteWrapper>());
    _choice->setTouchable(true);
    const auto dim = _choice->addChild(commonImage("tutorial_chara_select_dim"));
    dim->setPosition(-OVERHANG, -OVERHANG);
    dim->setWidth(ViewPort::instance().width() + 2 * OVERHANG);
    dim->setHeight(ViewPort::instance().height() + 2 * OVERHANG);

    _carousel = _choice->addChild(stage::make<SpriteWrapper>());
    // Hidden until the last figure has loaded, so they appear together and already in their
    // places.
    _carousel->setVisible(false);
    for (std::size_t i = 0; i < _charas.size(); ++i) {
        _charas[i] = _carousel->addChild(
            stage::make<TutorialScenarioCharacter>(CANDIDATES[i].unitId, 0, FEET_Y, "", [this](int) {
                // Each figure calls back once it is done, and the one that makes the count
                // complete opens the choice. A figure that never called back would keep the choice
                // closed.
                if (++_charaLoadCount == _charas.size()) showChoice();
            }));
    }
    // Begun only when the array is full, because showChoice(), called by the last of them,
    // arranges all the figures.
    for (const auto& chara : _charas) chara->begin();
}

void TutorialCharaSelectPage::showChoice() {
    _carousel->setVisible(true);
    // Zero seconds sets the places directly, without a tween.
    arrangeCharas(0);
    addArrow("left-arrow", 70, 1);
    addArrow("right-arrow", 900, -1);
    _introduction = _choice->addChild(create<TutorialCharaSelectScenarioBase>(CANDIDATES[_center].introduction));

    const auto button = _choice->addChild(stage::make<CommonButtonM>(getString("連れて行く")));
    button->setName("take-along");
    button->setWidth(141);
    button->setHeight(51);
    setOnCentral(*button, 799, 526);
    button->on<stage::Triggered>([this] { touchOkButtonHandler(); });
    stage::awaitQuiet(*button); // who taps through the talk has not seen whom he would take along

    _plate = _choice->addChild(stage::make<TutorialCharaAttributeAndName>(CANDIDATES[_center]));
    setOnCentral(*_plate, 263, 43);
}

void TutorialCharaSelectPage::addArrow(const char* name, double left, int direction) {
    const auto arrow = _choice->addChild(stage::make<ButtonWrapper>(
        ButtonStates{.upState = VantorCommonAssetManager::instance().getTexture("pageIndex_arrow_over")}));
    arrow->setName(name);
    // The direction doubles as the scale, so -1 mirrors the same texture for the other side.
    arrow->setScaleX(direction);
    setOnCentral(*arrow, left, 280);
    arrow->on<stage::Triggered>([this, direction] { turn(direction); });
}

// 1: everybody moves to the left.
void TutorialCharaSelectPage::turn(int direction) {
    // A tap during a turn is dropped, not queued. The flag falls when the tween below ends, after
    // 0.4 seconds.
    if (std::exchange(_isTurning, true)) return;
    // Adding the size first keeps a step back from going below zero. With three candidates, -1
    // from 0 gives (0 + 3 - 1) % 3 = 2, and 1 from 2 gives (2 + 3 + 1) % 3 = 0.
    _center = (_center + static_cast<std::size_t>(std::ssize(_charas) + direction)) % _charas.size();
    _introduction->changeId(CANDIDATES[_center].introduction);
    arrangeCharas(CHARA_CHANGE_SPEED);
    stage::Tween::start(*_plate, CHARA_CHANGE_SPEED).then([this] { // it only keeps the time
        // The introduction changes as the turn begins, but the plate waits until the new figure
        // has arrived in the middle.
        _plate->changeUnit(CANDIDATES[_center]);
        _isTurning = false;
    });
}

void TutorialCharaSelectPage::arrangeCharas(double seconds) {
    for (const Place& place : PLACES) {
        // With three candidates and _center 2, index 0 goes to the right, 1 to the left and 2 to
        // the middle. Adding them again in the order of PLACES brings the middle one to the front.
        const auto& chara = _carousel->addChild(_charas[(_center + place.after) % _charas.size()]);
        if (!chara->getChara()) continue; // its pack is damaged
        // The tint changes at once, while place and scale glide over the given time.
        SkeletalUtil::setColor(*chara->getChara()->armature(), place.tint);
        SpriteWrapper& figure = *chara->getCharaAndName();
        const double left = ViewPort::instance().horizontalPadding() + place.x;
        if (seconds > 0) {
            stage::Tween::start(figure, seconds).x(left).scale(place.scale);
        } else {
            figure.setX(left);
            figure.setScale(place.scale);
        }
    }
}

void TutorialCharaSelectPage::touchOkButtonHandler() {
    // During a turn _center already names the next candidate while the plate still shows the last,
    // so a tap then would take along somebody other than the one named.
    if (_isTurning) return;
    // Read once at the tap, so the request and the stored row carry the same attribute.
    const int attributeId = CANDIDATES[_center].attributeId;
    const auto accepted = [this, attributeId](const stage::Value&) {
        // Stored only when the server has answered. Step and attribute go into the row together,
        // before the third talk starts.
        TutorialProgress::record(TutorialConstant::TUTORIAL_ID_BATTLE_FIRST_1,
                                 [attributeId](TUserTutorialModelData& row) { row.attribute_id = attributeId; });
        _introduction->stopVoice();
        // Takes the carousel, arrows, button, plate and introduction away in one go, as they are
        // all children of _choice.
        _choice->removeFromParent(true);
        startScenario3();
    };
    // From here the way leads on or to the title, and the server must not hear another choice than is stored.
    if (send<ChangeTutorialDataAPI>(TutorialConstant::TUTORIAL_ID_CHARA_SELECT_3, whileAlive(accepted), "",
                                    attributeId))
        _choice->setTouchable(false);
}

void TutorialCharaSelectPage::dispose() {
    // The page may close while the first talk still has the background hidden. At shutdown the
    // sprite may already be gone, hence the check.
    if (MainGpuSprite::instance()) HomeBackground::setVisible(true);
    PageBase::dispose();
    // What the characters share is released last, after the base has disposed of the page that
    // holds them.
    TutorialScenarioCharacter::disposeShared();
}
