#include "client/ui/page/gacha/GachaResultBase.h"

#include "client/database/model/player.h"
#include "client/database/model/units.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/Header.h"
#include "client/ui/units/UnitAcquisitionEffectBase.h"
#include "client/ui/units/UnitIcon.h"
#include "client/ui/units/detail/UnitDetailDialog.h"
#include "client/ui/widgets/Color.h"
#include "client/ui/widgets/SkeletalAnimation.h"
#include "client/ui/widgets/VantorCommonAssetManager.h"
#include "client/utils/DelayFrameUtil.h"

#include <cmath>

namespace {

constexpr double FADE_IN = 0.2, FADE = 0.3, HEADER_FADE = 0.25; // seconds
constexpr int DELAY_FRAMES = 2, REVEAL_FRAMES = 8;
constexpr int COLUMNS = 5, MOST_AT_FULL_SIZE = 10;
constexpr double COLUMN = 144, ROW = 160;

struct Place {
    stage::Point center;
    double scale = 1;
};

// More than ten fill the same width with smaller icons.
Place placeOf(int index, int count) {
    const stage::Point center = ViewPort::instance().centerPoint();
    if (count == 1) return {center};
    const bool isSmall = count > MOST_AT_FULL_SIZE;
    const int columns = isSmall ? static_cast<int>(std::ceil(std::sqrt(count * 2.5))) : COLUMNS;
    const int rows = isSmall ? (count + columns - 1) / columns : 2;
    const double scale = static_cast<double>(COLUMNS) / columns;
    const int column = index % columns, row = index / columns;
    return {{ViewPort::instance().horizontalPadding() + 470 + (column - (columns - 1) / 2.0) * COLUMN * scale,
             center.y + (row - (rows - 1) / 2.0) * ROW * scale},
            scale};
}

void putAt(stage::DisplayObject& object, const Place& place) {
    object.setPosition(place.center.x, place.center.y);
    object.setScale(place.scale);
}

} // namespace

GachaResultBase::GachaResultBase(std::set<int> newUnitMasterIds, std::vector<ResultGachaUnitData> records,
                                 Callback closing)
    : LayerViewBase(DisplayPriorityKey::MEDIUM_HIGH), _records(std::move(records)),
      _newUnitMasterIds(std::move(newUnitMasterIds)), _closing(std::move(closing)) {}

void GachaResultBase::initialize() {
    for (ResultGachaUnitData& record : _records) {
        const auto stored = TUserUnitModel::findone({{"user_unit_id", record.userUnitId}});
        if (!stored) throw std::invalid_argument("不正なパラメーターです。");
        record.userUnitModelData = *stored;
    }
    LayerViewBase::initialize();
}

void GachaResultBase::loadAssets() {
    _assetManager->enqueue("sound/se/questSE_16.mp3");
    LayerViewBase::loadAssets();
}

void GachaResultBase::createContents() {
    addChild(screenQuad(Color::BLACK))->setTouchable(true);
    int index = 0;
    for (ResultGachaUnitData& record : _records) {
        const Place place = placeOf(index++, static_cast<int>(_records.size()));
        record.unitIcon = addChild(stage::make<UnitIcon>(record.userUnitModelData));
        record.unitIcon->setPivot(UnitIcon::UNIT_ICON_WIDTH / 2.0, UnitIcon::UNIT_ICON_HEIHGT / 2.0);
        record.unitIcon->setVisible(false);
        record.unitIcon->setTouchable(false);
        putAt(*record.unitIcon, place);
        record.unitIconRevealingAnimation = addChild(VantorCommonAssetManager::instance().getItemRevealingAnimation());
        record.unitIconRevealingAnimation->setVisible(false);
        putAt(*record.unitIconRevealingAnimation, place);
    }
    LayerViewBase::createContents();
    DelayFrameUtil::call(
        DELAY_FRAMES, [this] { fadeIn(FADE_IN, [this] { showSouls(); }); }, life());
}

void GachaResultBase::showSouls() {
    const auto& first = _records.front().masterUnitModelData;
    if (_records.size() == 1 && first && first->def_rarity >= MUnitModel::RARITY_SUPER_RARE)
        return startGetAnimation(0);
    stage::Tween last;
    int index = 0;
    for (const ResultGachaUnitData& record : _records) {
        const auto soul = addChild(record.soulAnimation);
        putAt(*soul, placeOf(index++, static_cast<int>(_records.size())));
        soul->setAlpha(0);
        soul->playAll("start");
        last = stage::Tween::start(*soul, FADE).alpha(1);
    }
    last.then([this] { checkIconData(0); }, life());
}

void GachaResultBase::checkIconData(std::size_t index) {
    if (index == _records.size()) {
        for (const ResultGachaUnitData& record : _records) record.unitIcon->setTouchable(true);
        on<stage::TouchEvent>([this](const stage::TouchEvent& event) { browse(event); });
    } else if (_records[index].masterUnitModelData && _newUnitMasterIds.contains(_records[index].masterId)) {
        startGetAnimation(index);
    } else {
        changeSoulToUnitIcon(index);
    }
}

void GachaResultBase::startGetAnimation(std::size_t index) {
    const Callback greeted = whileAlive([this, index] {
        const bool isNew = _newUnitMasterIds.erase(_records[index].masterId) > 0;
        showDetail(_records[index].userUnitModelData, isNew,
                   [this, index] { _records.size() == 1 ? hideContents() : changeSoulToUnitIcon(index); });
    });
    const auto greet = [this, index, greeted] {
        _greeting = UnitAcquisitionEffectBase::show(
            {.masterUnitData = *_records[index].masterUnitModelData, .effectEndedCallback = greeted});
    };
    DelayFrameUtil::call(DELAY_FRAMES, greet, life());
}

void GachaResultBase::changeSoulToUnitIcon(std::size_t index) {
    const ResultGachaUnitData& record = _records[index];
    _assetManager->playSE("questSE_16");
    stage::Tween::start(*record.soulAnimation, FADE).alpha(0);
    record.unitIconRevealingAnimation->setVisible(true);
    record.unitIconRevealingAnimation->playAll("start");
    record.unitIcon->setVisible(true);
    record.unitIcon->setBottomLabelType("level");
    record.unitIcon->setAlpha(0);
    stage::Tween::start(*record.unitIcon, FADE).alpha(1);
    DelayFrameUtil::call(
        REVEAL_FRAMES, [this, index] { checkIconData(index + 1); }, life());
}

// The details hang from the header, so it is seen with them, though the show below keeps both bars hidden.
void GachaResultBase::showDetail(const TUserUnitModelData& unit, bool isNew, Callback closed) {
    setTouchable(false);
    whenNoDialogIsOpen([this, unit, isNew, goOn = std::move(closed)] {
        Header::instance().setVisible(true);
        Header::instance().setAlpha(0);
        _headerFade = stage::Tween::start(Header::instance(), HEADER_FADE).alpha(1);
        DialogController::addDialog<UnitDetailDialog>(
            {.userUnitData = unit, .isShowLockButton = false, .isShowNewUnitTitle = isNew});
        whenNoDialogIsOpen([this, goOn] {
            _headerFade.cancel();
            Header::instance().setVisible(false);
            Header::instance().setAlpha(0); // from where it fades in again, together with the footer
            setTouchable(true);
            if (goOn) goOn();
        });
    });
}

// Rather than the dialog's own callback, which never comes when an alert takes its place.
void GachaResultBase::whenNoDialogIsOpen(Callback call) {
    if (!DialogController::currentDialog() && !DialogController::isExecuting()) return call();
    DelayFrameUtil::call(
        1, [this, call] { whenNoDialogIsOpen(call); }, life());
}

void GachaResultBase::browse(const stage::TouchEvent& event) {
    if (event.touch.phase != stage::Phase::Began) return;
    for (const ResultGachaUnitData& record : _records) {
        if (!event.on(*record.unitIcon)) continue;
        if (record.masterUnitModelData) showDetail(record.userUnitModelData, false, nullptr);
        return;
    }
    hideContents();
}

void GachaResultBase::hideContents() {
    if (_closing) _closing();
    fadeOut(FADE, [this] { close(); });
}

void GachaResultBase::dispose() {
    _headerFade.cancel();
    if (const auto greeting = _greeting.lock()) greeting->dispose();
    _records.clear();
    LayerViewBase::dispose();
}
