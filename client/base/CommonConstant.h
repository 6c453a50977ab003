// Build constants and switches that the whole client reads.
#pragma once

#include <string>
#include <string_view>

struct EnvironmentKey final {
    static constexpr std::string_view PRODUCTION = "production";
    static constexpr std::string_view STAGING = "staging";
    static constexpr std::string_view PLANNER = "planner";
    static constexpr std::string_view DEVELOPMEMT = "develop";
    EnvironmentKey() = delete;
};

struct CommonConstant final {
    static constexpr int DEFAULT_WIDTH = 1136; // of the design stage, in points
    static constexpr int DEFAULT_HEIGHT = 640;
    static constexpr int DEFAULT_FRAME_RATE = 30;
    static constexpr double APPLICATION_VERSION = 1002.001;
    static constexpr std::string_view DEFAULT_CHARSET = "shift-jis"; // of the file names inside downloaded packs

    [[nodiscard]] static std::string supportMailAddress();
    [[nodiscard]] static bool isDesktopPreview() { return false; }
    [[nodiscard]] static bool isAndroid(); // by the words in which the system describes itself
    [[nodiscard]] static std::string_view environment();
    [[nodiscard]] static std::string apiURL(); // ends in "/api/"; the endpoint's name follows
    [[nodiscard]] static std::string contentsURL();
    [[nodiscard]] static std::string storeURL();

    CommonConstant() = delete;
};
