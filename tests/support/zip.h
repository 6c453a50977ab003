// Makes ZIP packs, sound ones and others.
#pragma once

#include "stage/data/ByteBuffer.h"
#include "stage/data/codecs.h"

#include <optional>
#include <string>
#include <vector>

// Writes each file as a local header with its data right behind it, then an end record, and no
// central directory. The fields of a ZipFile can make a header disagree with its data.
struct ZipFile {
    std::string name; // in Shift-JIS
    stage::Bytes bytes;
    int method = 8;                                        // 0: as they are
    std::optional<std::uint32_t> checksum = {}, size = {}; // when the header is to lie
};

[[nodiscard]] inline stage::Bytes zip(const std::vector<ZipFile>& files) {
    stage::ByteBuffer out;
    for (const ZipFile& file : files) {
        // Only method 8 packs; any other number goes into the header while the bytes stay as they
        // are.
        const stage::Bytes packed =
            file.method == 8 && !file.bytes.empty() ? stage::deflate(file.bytes, stage::Deflate::Raw) : file.bytes;
        const auto size = static_cast<std::uint32_t>(file.bytes.size());
        // The 20 is written in 32 bits and so fills two fields of 16, version and flags.
        for (const std::uint32_t number : {0x04034B50U, 20U}) out.write(number); // version, no flags
        out.write(static_cast<std::uint16_t>(file.method));
        out.write(std::uint32_t{0}); // date and time
        out.write(file.checksum.value_or(stage::crc32(file.bytes)));
        // This size is always the true one; only the checksum and the unpacked size can be
        // overridden.
        out.write(static_cast<std::uint32_t>(packed.size()));
        out.write(file.size.value_or(size));
        out.write(static_cast<std::uint16_t>(file.name.size()));
        out.write(std::uint16_t{0});
        out.write(file.name);
        out.write(packed);
    }
    out.write(std::uint32_t{0x06054B50});
    // With the signature this makes 22 bytes, an end record that counts no entries and has no
    // comment.
    out.write(stage::Bytes(18));
    return out.bytes();
}
