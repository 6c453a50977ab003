/*
 * Passes links, clipboard text and the wish to stay awake to the desktop, by way of xdg-open and
 * SDL. The functions share one pointer to a living Record: while it is set, they note requests in
 * it or answer from it, and the system is left alone. Links are checked before that, so a foreign
 * scheme is refused while recording as well.
 */
#include "stage/system/System.h"

#include <SDL.h>
#include <spawn.h>
#include <strings.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <thread>

namespace stage {
namespace {

System::Record* record = nullptr;

bool mayOpen(const std::string& address) {
    constexpr const char* schemes[] = {"http://", "https://", "mailto:"};
    return std::any_of(std::begin(schemes), std::end(schemes), [&](const char* it) {
        return strncasecmp(address.c_str(), it, std::char_traits<char>::length(it)) == 0;
    });
}

} // namespace

bool System::openLink(const std::string& address) {
    if (!mayOpen(address)) return false;
    if (record) {
        if (!record->refuses) record->links.push_back(address);
        return !record->refuses;
    }
    const char* const arguments[] = {"xdg-open", address.c_str(), nullptr}; // no shell ever reads the address
    pid_t opener = 0;
    if (posix_spawnp(&opener, arguments[0], nullptr, nullptr, const_cast<char* const*>(arguments), environ) != 0) {
        return false;
    }
    // Waiting collects the child's exit status; otherwise it would remain as a zombie.
    std::thread([opener] { waitpid(opener, nullptr, 0); }).detach(); // it may run as long as the browser does
    return true;
}

bool System::copy(const std::string& text) {
    if (record) {
        if (!record->refuses) record->clipboard = text;
        return !record->refuses;
    }
    return SDL_SetClipboardText(text.c_str()) == 0;
}

std::string System::copied() {
    if (record) return record->clipboard;
    char* const text = SDL_GetClipboardText();
    std::string result = text ? text : "";
    SDL_free(text);
    return result;
}

void System::keepAwake() {
    if (record) {
        record->awake = true;
    } else {
        SDL_DisableScreenSaver();
    }
}

System::Record::Record() {
    record = this;
}

System::Record::~Record() {
    record = nullptr;
}

} // namespace stage
