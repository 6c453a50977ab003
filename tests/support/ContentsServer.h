// Serves the files of a folder as the contents server does, and notes what it was asked for.
#pragma once

#include "client/base/Settings.h"
#include "stage/data/files.h"
#include "tests/support/Server.h"

#include <map>
#include <mutex>

class ContentsServer final {
public:
    explicit ContentsServer(std::string folder) : _folder(std::move(folder)) {
        Settings::instance().contentsProduction = _server.address();
    }

    static constexpr int HANG_UP = -1; // without an answer

    // Answers with this status line instead, until it is set to 0 again.
    void fail(const std::string& path, int status) {
        const std::lock_guard lock(_mutex);
        _failures[path] = status;
    }
    [[nodiscard]] std::vector<std::string> requests() const {
        const std::lock_guard lock(_mutex);
        return _requests;
    }

private:
    std::vector<std::string> answer(const std::string& request) {
        const std::lock_guard lock(_mutex);
        constexpr std::size_t START = sizeof("GET /2/") - 1;
        const std::string path = request.substr(START, request.find_first_of("? ", START) - START);
        _requests.push_back(request.substr(START, request.find(' ', START) - START));
        if (_failures[path] == HANG_UP) return {""};
        const std::string file = _folder + "/" + path;
        const int status = _failures[path] ? _failures[path] : stage::files::exists(file) ? 200 : 404;
        const stage::Bytes bytes = status == 200 ? stage::files::read(file) : stage::Bytes{'n', 'o'};
        return {"HTTP/1.1 " + std::to_string(status) + " Told\r\nContent-Length: " + std::to_string(bytes.size()) +
                    "\r\n\r\n",
                std::string(bytes.begin(), bytes.end())};
    }

    std::string _folder;
    mutable std::mutex _mutex;
    std::map<std::string, int> _failures;
    std::vector<std::string> _requests;
    Server _server{[this](const std::string& request) { return answer(request); }}; // last: its thread uses the others
};
