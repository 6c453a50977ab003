// Reads a ZIP pack as its bytes arrive and writes each file into a folder once it is complete and its checksum is
// right. Sizes must stand before the data; the checksum may follow it. Names are Shift-JIS.
#pragma once

#include "stage/base/Bytes.h"

#include <memory>
#include <string>

namespace stage {
class ByteBuffer;
}

class ZipExtractor final {
public:
    // Whoever fills the stream calls `proceed` until it has to wait for more.
    ZipExtractor(stage::ByteBuffer& zipStream, std::string folder);
    ~ZipExtractor();

    // One step; false when more bytes are needed, or none. Throws DataError for a damaged pack and std::system_error
    // when a file cannot be written.
    bool proceed();
    [[nodiscard]] bool reachedEnd() const { return _reachedEnd; } // what follows the last file is not read
    [[nodiscard]] std::uint64_t bytesProcessed() const { return _bytesProcessed; }

private:
    struct Entry;
    bool readHeader();
    bool readName();
    bool readData();
    bool readDescriptor();
    void complete();

    stage::ByteBuffer& _in;
    const std::string _folder;
    std::unique_ptr<Entry> _entry; // the file in hand
    stage::Bytes _unpacked;
    std::uint64_t _bytesProcessed = 0;
    bool _reachedEnd = false;
};
