// Who wants to know how a download goes.
#pragma once

#include "client/error/GameError.h"

#include <functional>
#include <utility>

class IFileDownloadDelegate {
public:
    virtual ~IFileDownloadDelegate() = default;
    virtual void onDownloadComplete() = 0;
    virtual void onDownloadProgress(double progress) = 0;
    // Nothing more comes until the download is tried again or skipped.
    virtual void onDownloadFailedWithError(const GameError& error) = 0;
};

// Passes the calls on to functions, each of which may be none. Spent once it has reported the end.
class ClosureFileDownloadDelegate final : public IFileDownloadDelegate {
public:
    ClosureFileDownloadDelegate(std::function<void()> complete, std::function<void(double)> progress,
                                std::function<void(const GameError&)> failed)
        : _complete(std::move(complete)), _progress(std::move(progress)), _failed(std::move(failed)) {}

    void onDownloadComplete() override {
        const auto complete = std::exchange(_complete, nullptr);
        if (complete) complete();
        _progress = nullptr;
        _failed = nullptr;
    }
    void onDownloadProgress(double progress) override {
        if (_progress) _progress(progress);
    }
    void onDownloadFailedWithError(const GameError& error) override {
        if (_failed) _failed(error);
    }

private:
    std::function<void()> _complete;
    std::function<void(double)> _progress;
    std::function<void(const GameError&)> _failed;
};
