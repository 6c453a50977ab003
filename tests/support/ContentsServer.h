// Serves the files of a folder as the contents server does, and notes what it was asked for.
#pragma once

#include "client/core/Settings.h"
#include "stage/data/files.h"
#include "tests/support/Server.h"

#include <map>
#include <mutex>

class ContentsServer final {
public:
    explicit ContentsServer(std::string folder) : folder_(std::move(folder)) {
        Settings::instance().contentsProduction = server_.address();
    }

    // Answers with this status line instead, until it is set to 0 again.
    void fail(const std::string& path, int status) {
        const std::lock_guard lock(mutex_);
        failures_[path] = status;
    }
    [[nodiscard]] std::vector<std::string> requests() const {
        const std::lock_guard lock(mutex_);
        return requests_;
    }

private:
    std::vector<std::string> answer(const std::string& request) {
        const std::lock_guard lock(mutex_);
        constexpr std::size_t START = sizeof("GET /2/") - 1;
        const std::string path = request.substr(START, request.find_first_of("? ", START) - START);
        requests_.push_back(request.substr(START, request.find(' ', START) - START));
        const std::string file = folder_ + "/" + path;
        const int status = failures_[path] ? failures_[path] : stage::files::exists(file) ? 200 : 404;
        const stage::Bytes bytes = status == 200 ? stage::files::read(file) : stage::Bytes{'n', 'o'};
        return {"HTTP/1.1 " + std::to_string(status) + " Told\r\nContent-Length: " + std::to_string(bytes.size()) +
                    "\r\n\r\n",
                std::string(bytes.begin(), bytes.end())};
    }

    std::string folder_;
    mutable std::mutex mutex_;
    std::map<std::string, int> failures_;
    std::vector<std::string> requests_;
    Server server_{[this](const std::string& request) { return answer(request); }}; // last: its thread uses the others
};
