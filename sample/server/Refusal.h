// How a request ends when it is not done. It is thrown, and nothing that the request has changed stays.
#pragma once

#include "client/server/core/codes.h"
#include "stage/data/Value.h"

#include <string>

namespace sample {

struct Refusal {
    int status = StatusCode::INTERNAL_SERVER_ERROR, error_no = 0;
    std::string message;
    stage::Value data;
};

// For what can happen to a player, who reads the message.
[[noreturn]] inline void refuse(int errorNo, std::string message) {
    throw Refusal{.error_no = errorNo, .message = std::move(message)};
}

// For what no client should send. The server notes it, and a test in which that happens fails.
[[noreturn]] inline void complain(std::string about) {
    throw Refusal{.status = StatusCode::BAD_REQUEST, .message = std::move(about)};
}

} // namespace sample
