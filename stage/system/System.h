// What the system does for the client: links, the clipboard, and a screen that stays on.
#pragma once

#include <string>
#include <vector>

namespace stage {

class System final {
public:
    // Opens a link outside. Only http, https and mailto are opened; answers false for others, and when nothing opens
    // it.
    static bool openLink(const std::string& address);
    // Plain text. Answers false when the system refuses it.
    static bool copy(const std::string& text);
    [[nodiscard]] static std::string copied();
    // The screen saver stays off as long as the window is open.
    static void keepAwake();

    // While one lives, nothing leaves the program: it notes what was asked for instead.
    struct Record {
        std::vector<std::string> links;
        std::string clipboard;
        bool awake = false;
        bool refuses = false; // links and the clipboard

        Record();
        ~Record();
        Record(const Record&) = delete;
        Record& operator=(const Record&) = delete;
    };

    System() = delete;
};

} // namespace stage
