// Fetches ZIP packs and unpacks them into the contents folder as they arrive, on a thread of its own. Progress runs
// from 0 to 1 over all of them.
#pragma once

#include "client/filesystem/Downloader.h"

class ZipContentsDownloader final : public Downloader {
private:
    struct Pack;

    void open() override;
    void arrived(std::uint64_t total) override;
    void completed() override;
    void discard() override;
    void unpack();
    void unpacked(const std::exception_ptr& error);

    std::shared_ptr<Pack> _pack;
};
