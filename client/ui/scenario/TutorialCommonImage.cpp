/*
 * Keeps the tutorial's overlays on one layer of high priority: three half-transparent dims, a
 * background picture, two animated cursors, and a black and a white cover for fades. Dims, picture
 * and cursors are made once and then shown or hidden, while a cover is made anew for each fade-in.
 * What the layer has lost is put back when it is next shown, below a cover that is still there.
 * The cursors load in the background, so a wish to show one is remembered until its animation
 * exists.
 */
#include "client/ui/scenario/TutorialCommonImage.h"

#include "client/base/ViewPort.h"
#include "client/filesystem/SkeletalAssetManager.h"
#include "client/ui/shell/MainGpuSprite.h"
#include "client/ui/widgets/Color.h"
#include "client/ui/widgets/SkeletalAnimation.h"
#include "client/ui/widgets/VantorCommonAssetManager.h"
#include "stage/loop/Tween.h"

#include <algorithm>

namespace {

using Callback = TutorialCommonImage::Callback;

constexpr const char* CURSOR_PACK = "cursorTap";
constexpr std::uint32_t DIM_GRAY = 0x696969, DIM_RED = 0xFF0000;
constexpr double DIM_ALPHA = 0.5, BLACK_FADE_SECONDS = 1;

SpriteWrapper& layer() {
    return MainGpuSprite::instance()->getLayerByPriority(DisplayPriorityKey::HIGH);
}

// Touchable whatever its alpha, so a visible cover also keeps touches from what lies below it,
// even at the very start of a fade-in.
std::shared_ptr<QuadWrapper> makeCover(std::uint32_t color, double alpha, std::string name = {}) {
    auto cover = screenQuad(color);
    cover->setName(std::move(name));
    cover->setAlpha(alpha);
    cover->setTouchable(true);
    return cover;
}

// The cover is passed by reference because the member itself is replaced. The finished cover stays
// on the layer, opaque, until fadeOut gets the same member.
void fadeIn(std::shared_ptr<QuadWrapper>& cover, std::uint32_t color, double seconds, Callback done) {
    if (cover) cover->removeFromParent(true); // no fade-out would ever reach it
    cover = layer().addChild(makeCover(color, 0));
    // Whoever empties the layer ends the fade: its callback would lead on from a page that has gone.
    cover->on<stage::RemovedFromStage>([leaving = cover.get()] { leaving->dispose(); });
    stage::Tween::start(*cover, seconds).alpha(1).then(std::move(done));
}

void fadeOut(std::shared_ptr<QuadWrapper>& cover, double seconds, Callback done) {
    if (!cover) return;
    // The cover is disposed when something has emptied the layer since the fade-in. The
    // replacement is never put on the layer; its tween runs only so that the callback comes after
    // the usual time.
    if (cover->isDisposed()) cover = makeCover(cover->color(), 1); // shows nothing, but takes its time
    // Starts from full cover even if the fade-in had not got that far.
    cover->setAlpha(1);
    stage::Tween::start(*cover, seconds).alpha(0).then([faded = cover.get(), callback = std::move(done)] {
        // Off the layer before the callback, which may therefore show new things or start another
        // fade.
        faded->removeFromParent();
        if (callback) callback();
    });
}

} // namespace

TutorialCommonImage::TutorialCommonImage() = default;
TutorialCommonImage::~TutorialCommonImage() = default;

void TutorialCommonImage::initialize() {
    _blackBackground = makeCover(Color::BLACK, DIM_ALPHA, "blackBackground");
    _grayBackground = makeCover(DIM_GRAY, DIM_ALPHA, "grayBackground");
    _redBackground = makeCover(DIM_RED, DIM_ALPHA, "redBackground");
    _background = stage::make<ImageWrapper>(VantorCommonAssetManager::instance().getTexture("tutorialBG"));
    _background->setName("background");
    _background->setTouchable(true);
    // Showing with false is what puts them on the layer, hidden, in this order from back to front.
    for (const Cover& dim : {_blackBackground, _grayBackground, _redBackground}) show(dim, false);
    setCommonBgVisible(false);
    // Only after the picture is made, because it is used there without a check. The covers for
    // fades are checked, as they do not exist before their first fade.
    fitToViewPort();
    // The view port outlives this object, so the listener is tied to its life.
    ViewPort::instance().on<ViewPort::Changed>(whileAlive([this](ViewPort::Changed&) { fitToViewPort(); }));
    loadCursors();
}

void TutorialCommonImage::fitToViewPort() {
    for (const Cover& cover :
         {_blackBackground, _grayBackground, _redBackground, _blackBackgroundAnimation, _whiteBackgroundAnimation}) {
        if (cover) cover->setWidth(ViewPort::instance().width());
    }
    // The picture is moved to the edge of the visible stage rather than stretched like the covers.
    _background->setX(ViewPort::instance().stageViewPort().x);
}

void TutorialCommonImage::loadCursors() {
    _cursorPack = stage::make<SkeletalAssetManager>();
    _cursorPack->enqueue(ResourceType::TUTORIAL_EFFECT, CURSOR_PACK);
    _cursorPack->loadQueue(whileAlive([this](double progress) {
        if (progress < 1) return;
        // Emptying the member marks the load as finished, which showCursor relies on to tell it
        // from one that broke off.
        const auto pack = std::exchange(_cursorPack, nullptr);
        for (Cursor* const cursor : {&_cursorTapBelow, &_cursorTapAbove}) {
            auto armature = pack->buildArmature(CURSOR_PACK, cursor->armature);
            // A cursor whose armature is not in the pack stays without animation, and showCursor
            // then only notes its place.
            if (!armature) continue;
            cursor->animation = stage::make<SkeletalAnimation>(std::move(armature));
            cursor->animation->setName(cursor->name);
            // Catches up on what was asked for during the load: the last place wins, and without
            // one the cursor goes in hidden.
            showCursor(*cursor, cursor->place);
        }
    }));
}

// But under a fade, which covers everything.
void TutorialCommonImage::putOnTop(const std::shared_ptr<stage::DisplayObject>& element) const {
    // Taken out first, so that the indices below no longer count it. From dim, cursor, control,
    // fade the cursor is removed, the fade is then at 2, and the cursor goes in there: dim,
    // control, cursor, fade.
    element->removeFromParent();
    std::size_t index = layer().numChildren();
    for (const Cover& fade : {_blackBackgroundAnimation, _whiteBackgroundAnimation}) {
        // With both covers on the layer the lower one decides. A cover without a parent has no
        // index to ask for.
        if (fade && fade->parent()) index = std::min(index, static_cast<std::size_t>(layer().childIndex(*fade)));
    }
    layer().addChildAt(element, index);
}

void TutorialCommonImage::show(const std::shared_ptr<stage::DisplayObject>& element, bool isVisible) const {
    // An element that still has its parent keeps its depth; only a lost one is put in again.
    if (!element->parent()) putOnTop(element); // the title empties the layer
    element->setVisible(isVisible);
}

// Here x is taken as it is, with no padding added.
void TutorialCommonImage::showCursorTapBelow(int posX, int posY) {
    showCursor(_cursorTapBelow, stage::Point{static_cast<double>(posX), static_cast<double>(posY)});
}

void TutorialCommonImage::showCursorTapAbove(int posX, int posY) {
    // Here x counts from the central area: with a padding of 100, 300 becomes 400.
    const double padding = ViewPort::instance().horizontalPadding();
    showCursor(_cursorTapAbove, stage::Point{padding + posX, static_cast<double>(posY)});
}

// No place means hide. The place is noted before the animation is looked for, since loadCursors
// reads it when the pack arrives.
void TutorialCommonImage::showCursor(Cursor& cursor, std::optional<stage::Point> place) {
    cursor.place = place;
    if (!cursor.animation) {
        // A pack still held but no longer loading is one whose load never completed, so the next
        // wish to show a cursor tries again.
        if (place && _cursorPack && !_cursorPack->getIsLoading()) loadCursors(); // the pack was damaged
        return;
    }
    show(cursor.animation, place.has_value());
    if (!place) {
        // Stopped as well as hidden, so that an unseen cursor does not go on playing.
        cursor.animation->armature()->stop();
        return;
    }
    putOnTop(cursor.animation); // of the dim and of the control that it points at
    cursor.animation->setPosition(place->x, place->y);
    cursor.animation->armature()->play("start");
}

void TutorialCommonImage::hideAll() {
    // Asking for the instance would create all the overlays just to hide them.
    if (!exists()) return;
    TutorialCommonImage& overlays = instance();
    // The covers of the fades are left alone, so a fade under way still finishes and calls back.
    overlays.hideBlackBG();
    overlays.hideGrayBG();
    overlays.hideRedBG();
    overlays.setCommonBgVisible(false);
    overlays.hideCursorTapBelow();
    overlays.hideCursorTapAbove();
}

// Leaves the screen black when it calls back; offBlackOutAnimation must follow to uncover it.
void TutorialCommonImage::onBlackOutAnimation(Callback callBackFunction) {
    fadeIn(_blackBackgroundAnimation, Color::BLACK, BLACK_FADE_SECONDS, std::move(callBackFunction));
}

void TutorialCommonImage::offBlackOutAnimation(Callback callBackFunction) {
    fadeOut(_blackBackgroundAnimation, BLACK_FADE_SECONDS, std::move(callBackFunction));
}

// Has a cover of its own, so a white fade neither replaces nor ends a black one.
void TutorialCommonImage::onWhiteOutAnimation(Callback callBackFunction, double time) {
    fadeIn(_whiteBackgroundAnimation, Color::WHITE, time, std::move(callBackFunction));
}

void TutorialCommonImage::offWhiteOutAnimation(Callback callBackFunction, double time) {
    fadeOut(_whiteBackgroundAnimation, time, std::move(callBackFunction));
}
