// The files that the client does not bring along: each by itself, and all of them in ZIP packs.
#pragma once

#include "stage/base/Bytes.h"
#include "stage/data/Value.h"

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace sample {

class Contents final {
public:
    // What lies in the packaged folder too is in no pack. All packs are dated `now`.
    Contents(std::string folder, const std::string& packaged, std::int64_t now);

    [[nodiscard]] std::int64_t newest() const;
    [[nodiscard]] std::vector<std::string> packsSince(std::int64_t time) const;
    [[nodiscard]] std::optional<stage::Bytes> read(std::string_view path) const;

    void renew(std::size_t packs, std::int64_t now);                        // as if their files had changed
    void add(const std::string& path, stage::Bytes pack, std::int64_t now); // a pack as it stands, however odd
    void forgetFuture(std::int64_t now);

    // For the state file. A file whose bytes are those that the document tells of gets its date back; the others stay
    // as new as this object. Answers whether there are any of those.
    bool restore(const stage::Value& document);
    [[nodiscard]] stage::Value document() const;

private:
    struct Pack {
        std::vector<std::string> files;
        stage::Bytes bytes; // instead of files
        std::int64_t changed = 0;
    };

    struct File {
        std::uint32_t checksum = 0;
        std::int64_t changed = 0;
    };

    std::string _folder;
    std::map<std::string, File> _files; // of the packs
    std::map<std::string, Pack, std::less<>> _packs;
};

// Names are written in Shift-JIS.
[[nodiscard]] stage::Bytes zip(const std::vector<std::pair<std::string, stage::Bytes>>& files);

} // namespace sample
