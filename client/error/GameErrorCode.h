// The codes of GameError. The log shows them in hexadecimal.
#pragma once

#include <cstdint>

// Names the numbers that tell one GameError from another, grouped by prefix. It holds constants
// only and cannot be constructed.
struct GameErrorCode final {
    static constexpr std::uint32_t DL_CANT_DOWNLOAD = 0x0BADF00D;
    static constexpr std::uint32_t DL_NOT_FOUND = 0x0404F00D;
    static constexpr std::uint32_t DL_SVR_INTERNAL_ERR = 0x0500F00D;
    static constexpr std::uint32_t DL_INSUFFICIENT_SPACE = 0xFACEBEEF;
    static constexpr std::uint32_t DL_CANT_WRITE_FILE = 0x0BADBEEF;
    // Written in decimal, as are 6000 and 4000 below, so search for the hexadecimal form in the
    // log: 9009 appears there as 0x2331.
    static constexpr std::uint32_t DL_CANT_RETRY = 9009;
    static constexpr std::uint32_t ZIP_CANT_OPEN = 0xBAD21900;
    static constexpr std::uint32_t ZIP_CANT_READ = 0xBAD21901;
    static constexpr std::uint32_t ZIP_CANT_WRITE = 0x0219BEEF;
    static constexpr std::uint32_t ZIP_CANT_DELETE = 0xBAD21902;
    static constexpr std::uint32_t VAM_DL_FAIL = 6000;
    static constexpr std::uint32_t BOSS_NOT_FOUND = 4000;
    GameErrorCode() = delete;
};
