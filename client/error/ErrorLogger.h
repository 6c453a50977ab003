// The client's errors, kept in a file until the server has taken them.
#pragma once

#include "client/error/GameError.h"
#include "stage/base/delivery.h"

#include <functional>

class ErrorLogger final {
public:
    static constexpr std::string_view ERRLOG_FILE_PATH = "errlog.dat"; // in the contents folder

    // Both never fail. Each error is sent, also one that comes again; but one that comes in every frame is written once
    // for each upload.
    static void logError(const GameError& error);
    static void logError(const stage::UncaughtError& error);

    // Sends the entries and calls one of the two. Without a sender they wait in the file.
    using Sender =
        std::function<void(const std::string& entries, std::function<void()> success, std::function<void()> failed)>;
    static void setSender(Sender sender);

    ErrorLogger() = delete;
};
