/*
 * Downloads a list of packs, shows the progress and reports once when all is stored. The
 * downloader's callbacks only set how much has arrived; a handler on each frame lets the shown
 * amount catch up and redraws the counter and the bar. Both amounts are counted in packs, so 1.5
 * means one pack finished and half of the second. A failure leads to a dialog and a new attempt
 * with the same downloader. On success the files are flushed first, then the store is updated,
 * then the owner is called.
 */
#include "client/ui/page/download/ContentsUpdateView.h"

#include "client/base/ViewPort.h"
#include "client/database/model/player.h"
#include "client/error/ErrorLogger.h"
#include "client/filesystem/LocalFileController.h"
#include "client/filesystem/ZipContentsDownloader.h"
#include "client/language/getString.h"
#include "client/ui/shell/CommonDownloadErrorDialog.h"
#include "client/ui/shell/MainGpuSprite.h"
#include "client/ui/widgets/VantorCommonAssetManager.h"
#include "client/ui/widgets/lines.h"
#include "client/ui/widgets/panels.h"
#include "stage/Stage.h"
#include "stage/data/files.h"

#include <fmt/format.h>

#include <algorithm>

namespace {

constexpr double BAR_WIDTH = 556, BAR_HEIGHT = 12;

} // namespace

ContentsUpdateView::ContentsUpdateView(std::vector<std::string> contentsUpdateList,
                                       std::function<void()> completeCallback)
    : _contentsUpdateList(std::move(contentsUpdateList)), _completeCallback(std::move(completeCallback)) {
    // 328 is half of the panel's width of 656, which centres it.
    setPosition(ViewPort::instance().centerPoint().x - 328, 200);
    addChild(stage::make<CommonBasePanelB>(656, 240));
    addChild(brownLine(getString("データをダウンロードしています"), {28, 36, 600, 40}, TextFieldUtil::TEXT_SIZE_ML,
                       stage::HAlign::Center));
    constexpr stage::Rect ABOVE_BAR{52, 108, BAR_WIDTH - 4, 32}; // what the bar fills for
    addChild(brownLine(getString("ファイル"), ABOVE_BAR, TextFieldUtil::TEXT_SIZE_M));
    _counter = addChild(brownLine("", ABOVE_BAR, TextFieldUtil::TEXT_SIZE_M, stage::HAlign::Right));
    addChild(stage::make<CommonTextSpaceBasePanel>(BAR_WIDTH + 16))->setPosition(42, 146);
    _bar = addChild(VantorCommonAssetManager::instance().createQuadImage(BAR_WIDTH, BAR_HEIGHT, Color::AQUA, 1));
    _bar->setPosition(50, 156);
    // Draws the start at once; the frame handler does nothing while the two amounts are equal.
    show();
    on<stage::FrameEvent>([this] {
        if (_shown == _arrived) return;
        // Goes a quarter of the remaining way, but at least 0.2 packs, so that it does arrive:
        // from 0 towards 2 the first step is 0.5, and from 1.9 the minimum would overshoot and is
        // cut to 2. If the arrived amount has dropped, the minimum takes the shown one back at
        // once.
        _shown = std::min(_arrived, _shown + std::max(0.2, (_arrived - _shown) / 4)); // less after a new attempt
        show();
    });
}

void ContentsUpdateView::downloadZip() {
    _downloader = stage::make<ZipContentsDownloader>();
    const auto count = static_cast<double>(_contentsUpdateList.size());
    _downloader->bulkDownload(_contentsUpdateList,
                              std::make_shared<ClosureFileDownloadDelegate>(
                                  whileAlive([this] { completed(); }),
                                  whileAlive([this, count](double progress) { _arrived = progress * count; }),
                                  whileAlive([this](const GameError& error) { failed(error); })));
}

void ContentsUpdateView::dispose() {
    if (_downloader) _downloader->dispose();
    SpriteWrapper::dispose();
}

void ContentsUpdateView::show() {
    const auto count = static_cast<int>(_contentsUpdateList.size());
    // With 1.5 of 3 packs this gives pack 1, the text "2/3" and a bar of 278. At 3 the index stays
    // at 2, so the end reads "3/3" with a full bar. The small addend lets a sum that rounding left
    // just below a whole number count as that number. The inner maximum keeps the upper bound from
    // going below 0 for an empty list.
    const int pack = std::clamp(static_cast<int>(_shown + 0.000001), 0, std::max(0, count - 1));
    _counter->setText(fmt::format("{}/{}", pack + 1, count));
    // The addend above can make the difference slightly negative, and the last pack ends at
    // exactly 1; the clamp keeps the width within the bar.
    _bar->setWidth(BAR_WIDTH * std::clamp(_shown - pack, 0.0, 1.0));
}

void ContentsUpdateView::failed(const GameError& error) {
    ErrorLogger::logError(error);
    // During an update nothing on the screen takes touches; this dialog must.
    const bool wasTouchable = MainGpuSprite::instance()->touchable();
    MainGpuSprite::instance()->setTouchable(true);
    CommonDownloadErrorDialog::ask(error, whileAlive([this, wasTouchable] {
                                       // The earlier state comes back before the retry, so the new
                                       // attempt runs under the same lock as the first.
                                       MainGpuSprite::instance()->setTouchable(wasTouchable);
                                       _downloader->retryRecentDownload();
                                   }));
}

// The files must be on the disk before the store says that they are there: nobody would fetch them again.
void ContentsUpdateView::completed() {
    _arrived = static_cast<double>(_contentsUpdateList.size());
    // The first function gets only the path and touches nothing of the view; the second runs after
    // it, and is bound to the view's life.
    stage::Stage::instance().work(
        [folder = LocalFileController::contentsDirectoryPath()] {
            if (stage::files::exists(folder)) stage::files::flush(folder);
            return 0;
        },
        [this](int) {
            // Marks the contents that the player's record names as the ones now present. Without a
            // record there is nothing to mark, and the owner is called all the same.
            if (const auto user = TUserBasicModel::findone())
                TUserBasicModel::update({}, {{"current_contents_timestamp", user->contents_timestamp}});
            _completeCallback();
        },
        life());
}
