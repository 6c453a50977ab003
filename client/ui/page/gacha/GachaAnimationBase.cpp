/*
 * Plays the show between a draw and its result. The units are matched to their master rows first,
 * then the assets are queued, the figures built and, a few frames later, the layer faded in. The
 * orb idles until a touch, which starts a timed chain of flash, drop, souls and blackout that ends
 * in the result; another touch goes there directly. The steps share _result: once it is set, those
 * still waiting do nothing. Afterwards the layer fades out and the page and its bars come back.
 */
#include "client/ui/page/gacha/GachaAnimationBase.h"

#include "client/database/model/units.h"
#include "client/error/ErrorLogger.h"
#include "client/filesystem/SkeletalAssetManager.h"
#include "client/language/getString.h"
#include "client/ui/page/gacha/GachaResultBase.h"
#include "client/ui/page/gacha/GachaSoulAppearanceAnimation.h"
#include "client/ui/shell/Footer.h"
#include "client/ui/shell/Header.h"
#include "client/ui/units/UnitThumbnailAssetManager.h"
#include "client/ui/widgets/Color.h"
#include "client/ui/widgets/TextFieldUtil.h"
#include "client/utils/DelayFrameUtil.h"
#include "client/utils/MathUtil.h"
#include "client/utils/SimpleTimer.h"

#include <algorithm>

namespace {

struct Look {
    const char *background, *caption, *orb;
    int promptColor;
};
// Indexed by the type of the draw, so the rows must keep the order of the Type values.
constexpr Look LOOKS[] = {{"gacha_normalBG", "telop_normal", "normal", 0xCCFFCC},
                          {"gacha_rareBG", "telop_rare", "rare", 0xFFCC00}};

constexpr const char* PACK = "gachaAnimation";
// Built into _spouts in this order and picked by a soul's spoutType, so the order matters.
constexpr const char* SPOUTS[] = {"atSpout_blue", "atSpout_silver", "atSpout_gold"};
constexpr stage::Point DESTINATIONS[] = {{460, 160}, {510, 160}, {480, 100}, {480, 220}, {420, 100},
                                         {520, 100}, {420, 220}, {520, 220}, {390, 160}, {570, 160}};
constexpr double CAPTION_Y = 120, PROMPT_WIDTH = 800;

// Files are numbered from 1 to this count. Besides the numbers named here, 2 to 4 go with the
// flashes.
constexpr int SOUNDS = 8, WAITING_SOUND = 1, SOUL_SOUND = 6;
// Times count from the first touch, not from the row before.
constexpr struct {
    double milliseconds;
    int sound;
} SOUNDS_AFTER_TOUCH[] = {{200, 7}, {2000, 5}, {2666, 8}};
constexpr double DROP_DELAY = 500, SOUL_INTERVAL = 333, BLACKOUT_DELAY = 1500;                          // milliseconds
constexpr double BARS_FADE = 0.25, FADE_IN = 0.3, CAPTION_FADE = 0.35, BLACKOUT = 0.25, FADE_OUT = 0.4; // seconds
constexpr int DELAY_FRAMES = 3;

// The same name is used to queue the file and to play it; sound(7) gives "gachaSE_7".
std::string sound(int number) {
    return "gachaSE_" + std::to_string(number);
}

} // namespace

GachaAnimationBase::GachaAnimationBase(Type type, DrawnUnits drawn, Callback ended)
    : LayerViewBase(DisplayPriorityKey::MEDIUM_HIGH), _type(type), _drawn(std::move(drawn)), _ended(std::move(ended)) {}

// Makes one record for each drawn unit, in the order drawn. A unit without a master row is logged
// and keeps its record, whose model data stays null and which does not count towards the highest
// rarity.
void GachaAnimationBase::initialize() {
    for (const DrawnUnits::Unit& unit : _drawn.units) {
        ResultGachaUnitData& record = _resultGachaUnitDataArray.emplace_back();
        record.masterId = unit.masterId;
        record.userUnitId = unit.userUnitId;
        if (auto row = MUnitModel::findone({{"mst_unit_id", record.masterId}})) {
            _maxRarity = std::max(_maxRarity, row->def_rarity);
            record.masterUnitModelData = std::make_shared<const MUnitModelData>(std::move(*row));
            // Fetched while the show runs, so that no icon of the result comes out blank on a slow line.
            addChild(UnitThumbnailAssetManager::instance().createThumbnail(record.masterId))->setVisible(false);
        } else {
            ErrorLogger::logError(GameError("A drawn unit has no master row: " + std::to_string(record.masterId), 0));
        }
    }
    // Checked before the page is locked and the bars fade, so an empty draw throws without having
    // touched either.
    if (_resultGachaUnitDataArray.empty()) throw std::invalid_argument("パラメーター値が不正です。");
    lockPage();
    endWithPage();
    fadeBars(0);
    LayerViewBase::initialize();
}

void GachaAnimationBase::loadAssets() {
    _assetManager->enqueue(std::string("ui/page/gachaPage/") + LOOKS[_type].background + ".png");
    for (int number = 1; number <= SOUNDS; ++number) _assetManager->enqueue("sound/se/" + sound(number) + ".mp3");
    packs().enqueue(ResourceType::GACHA, PACK);
    LayerViewBase::loadAssets();
}

void GachaAnimationBase::createContents() {
    const Look& look = LOOKS[_type];
    const stage::Point center = ViewPort::instance().centerPoint();
    // Starts unseen; startOverallDisplay() fades the layer in.
    setAlpha(0);
    addChild(screenQuad(Color::BLACK))->setTouchable(true);
    _background = addChild(stage::make<ImageWrapper>(_assetManager->getTexture(look.background)));
    _background->setX(ViewPort::instance().stageViewPort().x);
    _caption = addFigure(look.caption, {center.x, CAPTION_Y});
    if (const auto& armature = _caption->armature()) armature->stopAt("tap"); // or nothing shows until the first call
    _prompt = addChild(TextFieldUtil::create(getString("オーブに触れよ！"),
                                             {.hAlign = stage::HAlign::Center,
                                              .autoSize = stage::AutoSize::Vertical,
                                              .width = PROMPT_WIDTH,
                                              .size = TextFieldUtil::TEXT_SIZE_L,
                                              .color = look.promptColor,
                                              .decoration = TextFieldUtil::DECORATION_TYPE_OUTLINE_GACHA_TELOP}));
    _prompt->setPosition(center.x - PROMPT_WIDTH / 2, CAPTION_Y - 34);
    _orb = addFigure(look.orb, center);
    _orb->playAll("start");
    if (const auto& armature = _orb->armature()) {
        armature->on<stage::MotionComplete>(whileAlive([this](stage::Event&) { keepWaiting(); }));
        // The souls wait for a label inside the orb's motion, so they stay in step with the drop
        // itself. The first comes out 333 ms after the label.
        armature->on<stage::MotionLabel>(whileAlive([this](const stage::MotionLabel& event) {
            if (event.label == "drop") after(SOUL_INTERVAL, [this] { releaseSoul(0); });
        }));
    }
    // Souls are made now but join the layer one at a time in releaseSoul().
    makeSouls();
    for (const char* const spout : SPOUTS) _spouts.emplace_back(addFigure(spout, center))->setVisible(false);
    enterLayer();
    LayerViewBase::createContents();
    DelayFrameUtil::call(
        DELAY_FRAMES, [this] { startOverallDisplay(); }, life());
}

GachaAnimationBase::Figure GachaAnimationBase::addFigure(std::string_view armature, stage::Point place) {
    Figure figure = addChild(stage::make<SkeletalAnimation>(packs().buildArmature(PACK, armature)));
    figure->setPosition(place.x, place.y);
    return figure;
}

// A few souls keep to the inner places; more than ten use all of them again.
void GachaAnimationBase::makeSouls() {
    const stage::Point center = ViewPort::instance().centerPoint();
    std::vector<stage::Point> places;
    for (ResultGachaUnitData& record : _resultGachaUnitDataArray) {
        // With 3 souls only the first three places are in use. With 12, the first ten souls take
        // each place once, then the list is filled again for the other two.
        if (places.empty())
            places.assign(DESTINATIONS,
                          DESTINATIONS + std::min(_resultGachaUnitDataArray.size(), std::size(DESTINATIONS)));
        const auto place = places.begin() + MathUtil::getRandomNumber(0, static_cast<int>(places.size()) - 1);
        // The place is read before the erase below, which makes the iterator invalid. Erasing
        // keeps two souls from sharing a place until the list is refilled.
        const auto soul = stage::make<GachaSoulAppearanceAnimation>(record.masterUnitModelData.get(), *place);
        places.erase(place);
        soul->setPosition(center.x, center.y);
        // The record carries the soul's animation along to the result.
        record.soulAnimation = soul->skeletalAnimation;
        _souls.push_back(soul);
    }
}

// A fade still running is cancelled first, or two tweens would pull the same alpha in different
// directions.
void GachaAnimationBase::fadeBars(double alpha) {
    for (stage::Tween& fade : _barFades) fade.cancel();
    _barFades = {stage::Tween::start(Header::instance(), BARS_FADE).alpha(alpha),
                 stage::Tween::start(Footer::instance(), BARS_FADE).alpha(alpha)};
}

// The result is looked for when the time is up, not when the step is set, so steps already waiting
// fall silent once the player skips ahead.
void GachaAnimationBase::after(double milliseconds, Callback step) {
    (void)SimpleTimer(
        [this, call = std::move(step)] {
            if (!_result) call();
        },
        milliseconds, life());
}

void GachaAnimationBase::startOverallDisplay() {
    _assetManager->stopBGM();
    // The page is hidden only after the fade, as it can still be seen through the layer until
    // then.
    fadeIn(FADE_IN, [this] { hidePage(); });
    on<stage::TouchEvent>([this](const stage::TouchEvent& event) {
        if (event.touch.phase != stage::Phase::Began) return;
        // The exchange returns the old value: false on the first touch, which starts the show, and
        // true on later ones, which ask for the result.
        std::exchange(_wasTouched, true) ? makeGachaResult() : touchBeganSymbolHandler();
    });
}

// Runs at the end of each orb motion and alternates the two idle ones: after "start" comes "tap"
// with its sound and caption, after "tap" comes "start" again. A touch ends the loop.
void GachaAnimationBase::keepWaiting() {
    if (_wasTouched) return;
    if (_orb->armature()->motion() != "start") return _orb->playAll("start");
    _assetManager->playSE(sound(WAITING_SOUND));
    _caption->playAll("tap");
    _orb->playAll("tap");
}

void GachaAnimationBase::touchBeganSymbolHandler() {
    // The best unit of the whole draw decides: below legend gives flash 1, legend 2, above it 3.
    // The sound is one number higher, 2 to 4.
    const int flash = _maxRarity < MUnitModel::RARITY_LEGEND ? 1 : _maxRarity == MUnitModel::RARITY_LEGEND ? 2 : 3;
    _assetManager->playSE(sound(flash + 1));
    _orb->playAll("flash_" + std::to_string(flash));
    stage::Tween::start(*_prompt, CAPTION_FADE).alpha(0);
    stage::Tween::start(*_caption, CAPTION_FADE)
        .alpha(0)
        .then(
            [this] {
                _caption->removeFromParent(true);
                _prompt->removeFromParent(true);
            },
            life());
    for (const auto& it : SOUNDS_AFTER_TOUCH)
        after(it.milliseconds, [this, number = it.sound] { _assetManager->playSE(sound(number)); });
    after(DROP_DELAY, [this] { _orb->playAll("drop"); });
}

// Releases one soul and sets up the next, so a skip breaks the chain at whichever soul it has
// reached. The index must be below the number of souls; initialize() guarantees at least one.
void GachaAnimationBase::releaseSoul(std::size_t index) {
    const auto soul = addChild(_souls[index]);
    _assetManager->playSE(sound(SOUL_SOUND));
    soul->start();
    const Figure& spout = _spouts[soul->spoutType];
    // Hides the spout of the soul before, as the souls share these figures and one is shown at a
    // time.
    for (const Figure& it : _spouts) it->setVisible(it == spout);
    spout->playAll("spout");
    if (index + 1 < _souls.size()) {
        after(SOUL_INTERVAL, [this, index] { releaseSoul(index + 1); });
    } else {
        // With ten souls the last appears 9 * 333 = 2997 ms after the first, and the blackout
        // begins 1500 ms later.
        after(BLACKOUT_DELAY, [this] { blackOut(); });
    }
}

void GachaAnimationBase::blackOut() {
    const auto black = addChild(screenQuad(Color::BLACK));
    black->setAlpha(0);
    stage::Tween::start(*black, BLACKOUT)
        .alpha(1)
        .then(
            [this] {
                // A touch during the fade may have opened the result already. This tween is not
                // started through after(), so it needs a check of its own.
                if (_result) return;
                _orb->removeFromParent(true);
                for (const auto& soul : _souls) soul->removeFromParent();
                makeGachaResult();
            },
            life());
}

// Reached from a touch and from the end of the blackout; the first to come wins. The callback
// given to the result later clears this layer away.
void GachaAnimationBase::makeGachaResult() {
    if (_result) return;
    setTouchable(false);
    _result = open<GachaResultBase>(_drawn.newMasterIds, _resultGachaUnitDataArray,
                                    whileAlive([this] { hideThisContents(); }));
}

void GachaAnimationBase::hideThisContents() {
    _background->setVisible(false); // or it would shine through the fading black, over the page
    _orb->setVisible(false);
    _caption->setVisible(false);
    for (const auto& soul : _souls) soul->setVisible(false);
    fadeOut(FADE_OUT, [this] { close(_ended, DELAY_FRAMES); });
    // Shown while the layer is still fading, so that the page comes through from beneath it.
    showPage();
    fadeBars(1);
}

// Can come at any stage of the show, so it also takes down an open result. The souls go before the
// records, whose model data they were given as plain pointers.
void GachaAnimationBase::dispose() {
    if (isDisposed()) return;
    if (_result) _result->dispose();
    for (const auto& soul : std::exchange(_souls, {})) soul->removeFromParent(true); // also those that never came out
    _resultGachaUnitDataArray.clear();
    for (stage::Tween& fade : _barFades) fade.cancel();
    // Set outright, since the fades have just been cancelled and could leave the bars half seen or
    // hidden. They may be gone themselves, hence the checks.
    if (Header::exists()) Header::instance().setAlpha(1);
    if (Footer::exists()) Footer::instance().setAlpha(1);
    LayerViewBase::dispose();
}
