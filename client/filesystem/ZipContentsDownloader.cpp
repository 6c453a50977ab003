/*
 * Passes the downloaded bytes in slices to a worker, which feeds them to a ZipExtractor, and takes
 * each result back in `unpacked`. There the code reports an error, tells the progress, starts the
 * next slice or goes on to the next pack. At most one slice per pack is being worked on, so the
 * extractor can be read between slices without a lock. The state of a pack is shared with its
 * running job and therefore outlives a `discard`.
 */
#include "client/filesystem/ZipContentsDownloader.h"

#include "client/filesystem/LocalFileController.h"
#include "client/filesystem/ZipExtractor.h"
#include "stage/Stage.h"
#include "stage/data/ByteBuffer.h"

#include <algorithm>

namespace {

constexpr std::size_t SLICE = 1 << 20; // unpacked in about a frame, after which the progress is told

} // namespace

// A cancelled one still unpacks the bytes that it has, but its result is ignored.
struct ZipContentsDownloader::Pack {
    // Only the worker's while it works.
    stage::ByteBuffer in;
    // Must be declared after `in`, since it is constructed with a reference to it.
    ZipExtractor extractor{in, LocalFileController::contentsDirectoryPath()};

    // `isWorking` keeps a second job from starting on the same extractor; `hasArrived` tells that
    // no more bytes will come from the network.
    bool isWorking = false, hasArrived = false;
    std::uint64_t total = 0; // bytes; 0: unknown

    // Runs on the worker. An exception is returned as a value so that `unpacked` can rethrow it on
    // its own side.
    [[nodiscard]] std::exception_ptr add(const stage::Bytes& bytes) {
        try {
            in.write(bytes);
            while (extractor.proceed()) {
            }
            // Only the unread tail stays, such as half a header, and the next slice is appended to
            // it.
            in.dropRead();
            return nullptr;
        } catch (...) {
            return std::current_exception();
        }
    }
};

void ZipContentsDownloader::open() {
    _pack = std::make_shared<Pack>();
}

void ZipContentsDownloader::arrived(std::uint64_t total) {
    _pack->total = total;
    unpack();
}

// Starts a slice even when no bytes are left, because only `unpacked` notices that a pack is cut
// short. If a job is still running, `unpack` returns at once and that job's `unpacked` sees the
// flag instead.
void ZipContentsDownloader::completed() {
    _pack->hasArrived = true;
    unpack();
}

void ZipContentsDownloader::discard() {
    _pack.reset();
}

void ZipContentsDownloader::unpack() {
    if (_pack->isWorking) return;
    _pack->isWorking = true;
    stage::Bytes bytes = data().readBytes(std::min(data().available(), SLICE));
    // Dropping waits until more has been read than is left, so each move is smaller than what it
    // frees. With 3 MiB waiting, nothing is dropped after the first slice (1 read, 2 left), but it
    // is after the second (2 read, 1 left).
    if (data().position() > data().available()) data().dropRead(); // it moves all that is left
    stage::Stage::instance().work([pack = _pack, bytes = std::move(bytes)] { return pack->add(bytes); },
                                  [this, pack = _pack](const std::exception_ptr& error) {
                                      // After a `discard`, or once another pack is open, the
                                      // pointers differ and the late result is dropped.
                                      if (pack == _pack) unpacked(error);
                                  },
                                  life());
}

void ZipContentsDownloader::unpacked(const std::exception_ptr& error) {
    _pack->isWorking = false;
    // Everything has arrived and been handed over, so an extractor that is not at its end by now
    // will never get there.
    const bool isOver = _pack->hasArrived && data().available() == 0;
    try {
        if (error) std::rethrow_exception(error);
        if (isOver && !_pack->extractor.reachedEnd()) throw stage::DataError("the pack is cut short");
    } catch (const stage::DataError&) {
        // DataError speaks of the pack's content; any other exception is taken as a failure to
        // store the files.
        fail("ZIPファイルの読み込みに失敗しました。ファイルが損傷している可能性があります。",
             GameErrorCode::ZIP_CANT_READ, std::current_exception());
        return;
    } catch (const std::exception&) {
        fail("ダウンロードしたコンテンツの保存に失敗しました。", GameErrorCode::DL_CANT_WRITE_FILE,
             std::current_exception());
        return;
    }
    // The pack counts as done once its directory is reached, without waiting for `completed`. The
    // second of four packs reports 2 / 4 = 0.5; the last one reports nothing here.
    if (_pack->extractor.reachedEnd()) {
        // Packs that come in one piece report nothing else, and the count would stand still.
        if (_index + 1 < _paths.size())
            _delegate->onDownloadProgress(static_cast<double>(_index + 1) / static_cast<double>(_paths.size()));
        // The delegate may have discarded the pack during the call above, so the pointer is tested
        // again.
        if (_pack) next();
        return;
    }
    if (_pack->total > 0) {
        // Halfway through the second of four packs this gives (1 + 0.5) / 4 = 0.375. Without a
        // known total nothing is reported until the pack ends.
        const double done = static_cast<double>(_pack->extractor.bytesProcessed()) / static_cast<double>(_pack->total);
        _delegate->onDownloadProgress((static_cast<double>(_index) + done) / static_cast<double>(_paths.size()));
    }
    if (_pack && data().available() > 0) unpack();
}
