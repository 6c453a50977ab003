#include "client/ui/page/gacha/GachaPanel.h"

#include "client/database/model/player.h"
#include "client/database/model/shop.h"
#include "client/filesystem/VantorAssetManager.h"
#include "client/language/getString.h"
#include "client/server/api/shop/shop.h"
#include "client/server/data/UserStatusData.h"
#include "client/ui/page/gacha/GachaAnimationBase.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/alerts.h"
#include "client/ui/widgets/buttons.h"
#include "client/ui/widgets/lines.h"
#include "client/ui/widgets/panels.h"
#include "client/utils/DateUtil.h"
#include "client/utils/TextUtil.h"
#include "client/utils/amounts.h"

namespace {

struct Kind {
    int gachaType, shortage;
    const char *balance, *question, *frame, *button;
    GachaAnimationBase::Type show;
};
constexpr Kind RARE{MGachaModel::GACHA_TYPE_RARE,
                    CommonShortageAlertDialog::TYPE_ORB_SHORTAGE,
                    "{0}個",
                    "レアガチャ確認文言",
                    "rare_wire_9pts",
                    "gachale_button_rare",
                    GachaAnimationBase::GACHA_TYPE_RARE};
constexpr Kind FRIEND{MGachaModel::GACHA_TYPE_FRIEND_POINT,
                      CommonShortageAlertDialog::TYPE_FRIEND_POINT_SHORTAGE,
                      "{0}ポイント",
                      "ノーマルガチャ確認文言",
                      "nomal_wire_9pts",
                      "gachale_button_nomal",
                      GachaAnimationBase::GACHA_TYPE_NORMAL};

const Kind& kindOf(bool isRareGacha) {
    return isRareGacha ? RARE : FRIEND;
}

constexpr int MOST_SHOWN = 9999, POINTS_A_UNIT = 100, MOST_FRIEND_DRAWS = 10;
constexpr double BOARD_Y = 259, BUTTON_Y = BOARD_Y + 80, LEFT_BUTTON_X = 44, LONE_BUTTON_X = 182, RIGHT_BUTTON_X = 320;

} // namespace

void alertIfUnitBoxOver() {
    if (isUnitBoxOver()) DialogController::addAfterChange<UnitBoxOverAlertDialog>();
}

GachaPanel::GachaPanel(VantorAssetManager& assetManager, std::function<void(bool)> completeGachaAPICallback,
                       int rareGachaCategoryId, int friendGachaCategoryId)
    : _isRareGacha(rareGachaCategoryId != 0), _assetManager(assetManager),
      _completeGachaAPICallback(std::move(completeGachaAPICallback)) {
    setTouchable(true);
    const int categoryId = _isRareGacha ? rareGachaCategoryId : friendGachaCategoryId;
    _gachaMasterData =
        MGachaModel::find({{"gacha_type", kindOf(_isRareGacha).gachaType}, {"mst_gacha_category_id", categoryId}});
    std::erase_if(_gachaMasterData, [](const MGachaModelData& row) { return !DateUtil::isRunning(row); });
    addContents(categoryId);
    updateGachaPanelLayout();
}

std::string GachaPanel::bannerName(int categoryId) {
    return "gacha_banner_" + TextUtil::fixDigit(categoryId, 3);
}

void GachaPanel::addContents(int categoryId) {
    const Kind& kind = kindOf(_isRareGacha);
    addChild(stage::make<Scale9Image>(Scale9Texture(commonTexture(kind.frame), {40, 40, 16, 16}), 620, BOARD_Y));
    addChild(stage::make<ImageWrapper>(_assetManager.getTexture(bannerName(categoryId))))->setPosition(10, 10);
    addChild(stage::make<CommonBasePanelB>(627, 164))->setPosition(-3, BOARD_Y);
    addChild(commonImage("dividerHorizontal"))->setPosition(90, BOARD_Y + 32);
    addChild(brownLine(getString("所持："), {176, BOARD_Y + 22, 84, 36}, TextFieldUtil::TEXT_SIZE_ML));
    _haveItemCountTextField =
        addChild(brownLine("", {264, BOARD_Y + 22, 176, 36}, TextFieldUtil::TEXT_SIZE_ML, stage::HAlign::Right));
    if (_isRareGacha) {
        const auto orb = addChild(commonImage("iconItm_orb"));
        orb->setScale(0.625);
        orb->setPosition(268, BOARD_Y + 40 - orb->height() / 2);
    }
    for (std::size_t index = 0; index < _buttons.size(); ++index) {
        const auto button = _buttons[index].view = addChild(stage::make<TextFieldMountedButton>(
            ButtonStates{.upState = commonTexture(kind.button), .downState = commonTexture("gachale_button_over")},
            ButtonLabel{.bounds = {10, 6, 236, 44}, .decoration = TextFieldUtil::DECORATION_TYPE_OUTLINE_BLACK}));
        button->setName("draw-" + std::to_string(categoryId) + "-" + std::to_string(index + 1));
        button->setPosition(RIGHT_BUTTON_X, BUTTON_Y);
        button->on<stage::Triggered>([this, index] { triggeredGachaExecuteButtonHandler(index); });
    }
}

int GachaPanel::balance() const {
    const UserStatusData& player = UserStatusData::instance();
    return _isRareGacha ? player.allOrbs() : player.friendPoint();
}

void GachaPanel::updateGachaPanelLayout() {
    const int shown = std::clamp(balance(), 0, MOST_SHOWN);
    _haveItemCountTextField->setText(getString(kindOf(_isRareGacha).balance, shown));
    const auto numOfRow = [this](std::size_t row) {
        return row < _gachaMasterData.size() ? _gachaMasterData[row].num : 0;
    };
    _buttons[0].count = numOfRow(0);
    _buttons[1].count = _isRareGacha ? numOfRow(1) : std::min(shown / POINTS_A_UNIT, MOST_FRIEND_DRAWS);
    for (const Button& button : _buttons)
        button.view->setLabel(button.count > 1 ? getString("{0}連でガチャる", button.count) : getString("1回ガチャる"));
    const bool isOpen = !_gachaMasterData.empty(); // its time may have ended while the page was loading
    _buttons[0].view->setVisible(isOpen);
    _buttons[1].view->setVisible(isOpen && _buttons[1].count > 1);
    _buttons[0].view->setX(_buttons[1].view->visible() ? LEFT_BUTTON_X : LONE_BUTTON_X);
}

void GachaPanel::triggeredGachaExecuteButtonHandler(std::size_t index) {
    const MGachaModelData& row = _gachaMasterData.at(_isRareGacha ? index : 0);
    const int num = _isRareGacha ? 1 : _buttons[index].count; // a row for orbs is the whole bundle
    const int price = bounded(std::int64_t{row.require_item_num} * num);
    if (balance() < price) {
        DialogController::addDialog<CommonShortageAlertDialog>(
            {.type = kindOf(_isRareGacha).shortage, .required = price});
        return;
    }
    DialogController::addDialog<CommonConfirmDialog>(
        {.body = row.description + getString(kindOf(_isRareGacha).question, balance(), price),
         .yesCallback = whileAlive([this, row, num] { execute(row, num); })});
}

void GachaPanel::execute(const MGachaModelData& row, int num) {
    setTouchable(false);
    send<ExecuteGachaAPI>(row, num,
                          whileAlive([this](const stage::Value& answer) { completeExecuteGachaAPICallback(answer); }),
                          whileAlive([this] { setTouchable(true); }));
}

void GachaPanel::completeExecuteGachaAPICallback(const stage::Value& answer) {
    LayerViewBase::open<GachaAnimationBase>(kindOf(_isRareGacha).show, DrawnUnits::in(answer),
                                            whileAlive([this] { completeAnimationCallback(); }));
    DialogController::closeAll();
    _completeGachaAPICallback(_isRareGacha);
}

void GachaPanel::completeAnimationCallback() {
    _assetManager.restartBGM();
    alertIfUnitBoxOver();
    setTouchable(true);
}

void GachaPanel::dispose() {
    _buttons = {};
    _completeGachaAPICallback = nullptr;
    SpriteWrapper::dispose();
}
