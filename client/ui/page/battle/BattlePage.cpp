/*
 * Runs one battle as a page: it takes the quest from the parameter, gathers a BattleSetup, hands
 * it to a BattleContext and then passes each frame's time on to the manager. The battle reaches
 * back through the callbacks in setup.host, which remove the loading view, open the orb shop or
 * leave the page. Bars and home background are hidden meanwhile, and dispose() brings them back.
 * The shop is no child of this page, so it has to be removed separately.
 */
#include "client/ui/page/battle/BattlePage.h"

#include "client/battleSystem/BattleContext.h"
#include "client/battleSystem/layers/BattlePageContainer.h"
#include "client/battleSystem/menu/BattlePageUIMenu.h"
#include "client/battleSystem/utils/QuestManager.h"
#include "client/battleSystem/utils/TimeScaleManager.h"
#include "client/server/api/session/GetAppDataAPI.h"
#include "client/ui/page/battle/BattleLoadingView.h"
#include "client/ui/page/battle/questKinds.h"
#include "client/ui/page/shop/ShopPage.h"
#include "client/ui/page/title/routeAfterAppData.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/shell/HomeBackground.h"
#include "client/ui/shell/MainGpuSprite.h"
#include "client/ui/shell/PageController.h"
#include "client/ui/widgets/VantorCommonAssetManager.h"
#include "client/utils/DelayFrameUtil.h"
#include "stage/Stage.h"

namespace {

std::uint64_t drawSeed() {
    // A double holds whole numbers exactly up to 2 to the power of 53, so no finer draw is
    // possible. A random value of 0.5 gives 4503599627370496.
    return static_cast<std::uint64_t>(stage::Stage::instance().random() * 0x1p53);
}

} // namespace

BattlePage::BattlePage(std::shared_ptr<Parameter> parameter) : _parameter(std::move(parameter)) {}

void BattlePage::createContents() {
    BattleSetup setup{.start = std::exchange(_parameter->start, {})};
    if (!setup.start.quest) { // somebody has come back to a quest that is spent
        // Waits a frame, since this page is still being created.
        DelayFrameUtil::call(1, PageController::displayDefaultPage, life());
        return PageBase::createContents();
    }
    // Tests for presence and not for the value, so a seed of 0 counts as given.
    setup.seed = _parameter->seed ? *_parameter->seed : drawSeed();
    setup.kind = questKindOf(setup.start.quest);
    // Comes after seed and kind, so a subclass can replace them, and before manner.loadingView is
    // read. The host is filled in afterwards and would overwrite one set there.
    arrange(setup);

    const auto loadingView = setup.manner.loadingView ? stage::make<BattleLoadingView>() : nullptr;
    // The weak pointer lets the files finish loading after the view has gone, without keeping it
    // alive.
    setup.host = {.filesLoaded =
                      [view = std::weak_ptr(loadingView)] {
                          if (const auto shown = view.lock()) shown->removeFromParent(true);
                      },
                  .openOrbShop = [this](Callback closed) { openOrbShop(std::move(closed)); },
                  .leave = [this](bool isClear) { leave(isClear); }};
    _context = stage::make<BattleContext>(std::move(setup));
    addChild(_context->container);
    // Added after the battle's container so as to cover it.
    if (loadingView) addChild(loadingView);
    _hiddenBars.emplace();
    HomeBackground::setVisible(false);

    // The loading view already has its parent, so filesLoaded can remove it even when called at
    // once.
    _context->manager->start();
    on<stage::FrameEvent>([this](const stage::FrameEvent& event) {
        // At a time scale of 2, a frame of 0.016 seconds moves the battle on by 0.032.
        _context->manager->advanceTime(event.passedTime * _context->time->timeScale());
    });
    _onTriggeredDeviceBackKey = [this] {
        // The back key does nothing here before there is a menu or while the shop is open.
        if (_context->menu && !_orbShop) _context->menu->setPauseMode();
    };
    PageBase::createContents();
}

void BattlePage::openOrbShop(Callback closed) {
    const auto gone = whileAlive([this, call = std::move(closed)] {
        // Emptied before the removal, so neither the back key nor dispose() meets a shop that is
        // on its way out.
        std::exchange(_orbShop, nullptr)->removeFromParent(true);
        _context->container->setVisible(true);
        DialogController::afterChange(call);
    });
    const ShopPage::Parameter parameter{.onlyOrbMenu = true,
                                        .completeOnlyOrbMenuCallback = [this, gone] { _orbShop->leave(gone); }};
    // The shop's own closing callback leads to its leave(), and that is given the function which
    // shows the battle again and, after any change of dialogs, reports back.
    _orbShop = createThen<ShopPage>(
        [this](ShopPage& shop) {
            _context->container->setVisible(false);
            MainGpuSprite::instance()->addChildAtByPriority(shop.shared_from_this(), DisplayPriorityKey::MEDIUM);
        },
        std::make_shared<ShopPage::Parameter>(parameter));
}

void BattlePage::leave(bool isClear) {
    if (_context->battle.quest->isResumeQuest) { // the title has sent the player here before anything was fetched
        send<GetAppDataAPI>(routeAfterAppData);
    } else {
        PageController::openAlone(isClear ? _context->kind.pageAfterClear : _context->kind.pageAfterGiveUp);
    }
}

void BattlePage::startHideAnimation(Callback callback) {
    // Music and background return before the base animation, so the home screen is there as the
    // page gives way.
    VantorCommonAssetManager::instance().playBGM("bgm_2");
    HomeBackground::setVisible(true);
    PageBase::startHideAnimation(std::move(callback));
}

void BattlePage::dispose() {
    if (const auto shop = std::exchange(_orbShop, nullptr)) shop->removeFromParent(true);
    // Null if the quest was already spent or dispose() ran before, and then the background is left
    // as it is.
    if (const auto ended = std::exchange(_context, nullptr)) {
        ended->dispose();
        HomeBackground::setVisible(true);
    }
    _hiddenBars.reset();
    PageBase::dispose();
}
