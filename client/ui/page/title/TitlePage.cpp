#include "client/ui/page/title/TitlePage.h"

#include "client/constants/CommonConstant.h"
#include "client/core/MainGpuSprite.h"
#include "client/core/ViewPort.h"
#include "client/filesystem/VantorCommonAssetManager.h"
#include "client/language/getString.h"
#include "client/ui/core/PageController.h"

void TitlePage::loadAssets() {
    MainGpuSprite::instance()->setHeaderAndFooter(true);
    _assetManager->enqueue("splashLogo.png");
    PageBase::loadAssets();
}

void TitlePage::createContents() {
    const ViewPort& viewPort = ViewPort::instance();
    const auto picture = stage::make<ImageWrapper>(_assetManager->getTexture("splashLogo"));
    picture->setX(viewPort.stageViewPort().x);
    picture->setTouchable(true);
    addAnimated(picture);
    const auto text = [&](const std::string& words, double size, double y) {
        const auto field = stage::make<TextFieldWrapper>(viewPort.width(), 40, words, "mincho", size, 0xFFFFFFu);
        field->setHAlign(stage::HAlign::Center);
        field->setY(y);
        addAnimated(field);
    };
    text(getString("画面をタッチしてください"), 28, 552);
    text(getString("Ver.") + stage::numberText(CommonConstant::APPLICATION_VERSION), 16, 604);
    on<stage::TouchEvent>([this](const stage::TouchEvent& event) {
        if (event.touch.phase != stage::Phase::Ended) return;
        VantorCommonAssetManager::instance().playSE("commonSE_1");
        PageController::addPage("InitUserPage");
    });
    PageBase::createContents();
}

void TitlePage::creationCompleteHandler() {
    PageBase::creationCompleteHandler();
    VantorCommonAssetManager::instance().playBGM("bgm_1");
    startDisplayAnimation();
}
