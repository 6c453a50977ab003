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
        : complete_(std::move(complete)), progress_(std::move(progress)), failed_(std::move(failed)) {}

    void onDownloadComplete() override {
        const auto complete = std::exchange(complete_, nullptr);
        if (complete) complete();
        progress_ = nullptr;
        failed_ = nullptr;
    }
    void onDownloadProgress(double progress) override {
        if (progress_) progress_(progress);
    }
    void onDownloadFailedWithError(const GameError& error) override {
        if (failed_) failed_(error);
    }

private:
    std::function<void()> complete_;
    std::function<void(double)> progress_;
    std::function<void(const GameError&)> failed_;
};
