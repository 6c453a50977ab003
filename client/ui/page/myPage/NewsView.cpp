/*
 * Lays the running news articles one below the other on a board, with their texts at once and
 * their pictures later. Adding an article only queues its picture. When the queue is through, the
 * pictures are hung below their texts and the same layout runs again over the grown articles.
 * Closing plays the hiding animation with the owner's callback, which is where the owner lets go
 * of the view. While the view is open it holds the device's back key and must give it back.
 */
#include "client/ui/page/myPage/NewsView.h"

#include "client/base/ApplicationController.h"
#include "client/base/ViewPort.h"
#include "client/database/model/information.h"
#include "client/error/ErrorLogger.h"
#include "client/filesystem/VantorAssetManager.h"
#include "client/language/getString.h"
#include "client/ui/shell/DialogController.h"
#include "client/ui/widgets/HTMLTextField.h"
#include "client/ui/widgets/VantorCommonAssetManager.h"
#include "client/ui/widgets/VerticalScrollView.h"
#include "client/ui/widgets/commonButtons.h"
#include "client/ui/widgets/panels.h"
#include "client/utils/DateUtil.h"

namespace {

constexpr double WIDTH = 900, HEIGHT = 520, TOP = 56;
constexpr double LIST_WIDTH = 852, TEXT_WIDTH = 810, GAP = 24; // between articles

// Types without an icon of their own fall to the general one, so a new type in the data still
// shows something.
std::string_view iconOf(int type) {
    switch (type) {
    case MNewsModel::TYPE_EVENT:
        return "news_icon_event";
    case MNewsModel::TYPE_IMPORTANT:
        return "news_icon_important";
    default:
        return "news_icon_etc";
    }
}

std::string dateOf(const MNewsModelData& news) {
    const JapanDate date = DateUtil::getDateFromDateString(news.updated);
    return getString("update：{0}/{1}", date.month, date.day);
}

// Judged by the time of the call. The check before opening and the contents both come through
// here, so they use the same rule.
std::vector<MNewsModelData> articlesOfNow() {
    std::vector<MNewsModelData> all = MNewsModel::find();
    std::erase_if(all, [](const MNewsModelData& news) { return !DateUtil::isRunning(news); });
    return all;
}

} // namespace

bool NewsView::hasArticles() {
    return !articlesOfNow().empty();
}

void NewsView::createContents() {
    // Made touchable, so that taps beside the board end here and not on the page beneath.
    addAnimated(VantorCommonAssetManager::instance().createQuadImage(NAN, NAN, 0, DialogController::BG_ALPHA_DEEP))
        ->setTouchable(true);
    const auto board = stage::make<SpriteWrapper>();
    board->setTouchable(true);
    // Centred across the screen: with the centre at 480 the board begins at 30.
    board->setPosition(ViewPort::instance().centerPoint().x - WIDTH / 2, TOP);
    board->addChild(stage::make<CommonBasePanelB>(WIDTH, HEIGHT));
    board->addChild(
        TextFieldUtil::create(getString("お知らせ"), {.place = stage::Rect{100, 14, 700, 40},
                                                      .hAlign = stage::HAlign::Center,
                                                      .vAlign = stage::VAlign::Center,
                                                      .size = TextFieldUtil::TEXT_SIZE_ML,
                                                      .color = Color::BROWN,
                                                      .decoration = TextFieldUtil::DECORATION_TYPE_GLOW_BROWN}));
    board->addChild(stage::make<CommonTextSpaceLScale9BasePanel>(860, 380))->setPosition(20, 60);
    _scrollView = board->addChild(create<VerticalScrollView>(LIST_WIDTH, 372));
    _scrollView->setPosition(24, 64);
    for (const MNewsModelData& news : articlesOfNow()) addArticle(news);
    // Only now, since it walks the articles that the loop has gathered.
    layOut();
    const auto button = board->addChild(stage::make<CommonButtonM>(getString("閉じる")));
    button->setPosition(366, 448);
    button->on<stage::Triggered>([this] { close(); });
    addAnimated(board, UIAnimationData::ANIMATION_TYPE_SLIDE_IN_BOTTOM);
    UIContainerBase::createContents();
}

void NewsView::addArticle(const MNewsModelData& news) {
    const auto content = stage::make<SpriteWrapper>();
    content->addChild(commonImage(iconOf(news.type)))->setX(8);
    content->addChild(TextFieldUtil::create(news.title, {.place = stage::Rect{72, 0, 580, 40},
                                                         .vAlign = stage::VAlign::Center,
                                                         .size = TextFieldUtil::TEXT_SIZE_ML,
                                                         .color = Color::ORANGE}));
    content->addChild(TextFieldUtil::create(
        dateOf(news),
        {.place = stage::Rect{650, 0, 180, 40}, .hAlign = stage::HAlign::Right, .vAlign = stage::VAlign::Center}));
    // Grows downwards with its text, so an article's height is known only once it is built.
    // layOut() therefore measures and assumes nothing.
    content
        ->addChild(TextFieldUtil::createWithHTMLText(
            news.body,
            {.autoSize = stage::AutoSize::Vertical, .width = TEXT_WIDTH, .size = TextFieldUtil::TEXT_SIZE_MS}))
        ->setPosition(16, 48);
    _scrollView->addContent(content);
    // Keeps the key under which loadPictures() later asks for the texture. An article without an
    // image id puts nothing in the queue.
    _articles.push_back({news.image_file_id.empty() ? "" : _assetManager->enqueue(news.image_file_id), content});
}

// Two articles 100 and 200 high come to stand at 12 and at 12 + 100 + 24 = 136. It starts from the
// top each time, so it can be repeated after heights have changed.
void NewsView::layOut() {
    double y = 12;
    for (const Article& article : _articles) {
        article.content->setY(y);
        y += article.content->height() + GAP;
    }
    _scrollView->updateContentsBounds();
}

void NewsView::creationCompleteHandler() {
    UIContainerBase::creationCompleteHandler();
    // The handler holds the bare view, so both close() and dispose() take it back.
    ApplicationController::setOnTriggeredDeviceBackKey([this] { close(); });
    startDisplayAnimation();
    loadPictures();
}

// The texts do not wait for them, and one that cannot be had is left out. A question would cover the news.
void NewsView::loadPictures() {
    // Set before the queue starts, so that the first failure already finds it. Skipping the failed
    // one lets the queue go on to the rest.
    _assetManager->on<DownloadError>([this](const DownloadError& event) {
        ErrorLogger::logError(event.error);
        _assetManager->skipCurrentDownload();
    });
    _assetManager->loadQueue(whileAlive([this](double progress) {
        // Earlier calls only report progress; the pictures are hung together at the end.
        if (progress < 1) return;
        for (const Article& article : _articles) {
            const stage::TexturePtr texture = _assetManager->getTexture(article.picture);
            if (!texture) continue;
            // Measured before the picture is added, or its own height would count too.
            const double below = article.content->height() + 8;
            const auto picture = article.content->addChild(stage::make<ImageWrapper>(texture));
            // Wide pictures shrink to the text's width and small ones are not enlarged. One 1620
            // wide is scaled by 0.5 to 810 and then starts at (852 - 810) / 2 = 21.
            picture->setScale(std::min(1.0, TEXT_WIDTH / picture->width()));
            picture->setPosition((LIST_WIDTH - picture->width()) / 2, below);
        }
        // The articles with pictures are taller now, so those below them have to move down.
        layOut();
    }));
}

void NewsView::close() {
    // Given back before the animation, so that the key does not close a view that is already
    // leaving.
    ApplicationController::setOnTriggeredDeviceBackKey(nullptr);
    startHideAnimation(_closed);
}

void NewsView::dispose() {
    // Needed here as well, because the owner can remove the view without close() having run.
    ApplicationController::setOnTriggeredDeviceBackKey(nullptr);
    _scrollView.reset();
    UIContainerBase::dispose();
}
