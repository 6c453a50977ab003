// Puts single files into the contents folder. Progress counts them: 2.4 means that two are there and two fifths of the
// third.
#pragma once

#include "client/filesystem/Downloader.h"

namespace stage::files {
class Writer;
}

class ContentsDownloader final : public Downloader {
public:
    ContentsDownloader();
    ~ContentsDownloader() override;

    void skipRecentDownload(); // of several files: the next one, or the end

private:
    void open() override;
    void arrived(std::uint64_t total) override;
    void completed() override;
    void discard() override;
    [[nodiscard]] bool store(bool isLast);

    std::unique_ptr<stage::files::Writer> _file;
    std::uint64_t _written = 0; // bytes
};
