// Fetches files from the contents server into the contents folder, one after another.
#pragma once

#include "client/filesystem/IFileDownloadDelegate.h"
#include "stage/base/Disposable.h"

#include <memory>
#include <optional>

namespace stage::files {
class Writer;
}
namespace stage::http {
class ByteStream;
}

class ContentsDownloader final : public stage::Disposable {
public:
    using Delegate = std::shared_ptr<IFileDownloadDelegate>;

    ContentsDownloader();
    ~ContentsDownloader() override;

    void download(const std::string& path, const Delegate& downloadDelegate);
    // Progress counts files: 2.4 means that two are there and two fifths of the third.
    void bulkDownload(std::vector<std::string> paths, const Delegate& downloadDelegate);

    void retryRecentDownload(); // throws when nothing has failed
    void skipRecentDownload();  // of several files: the next one, or the end
    void dispose() override;    // nothing is reported afterwards

    // Where the file lies on the contents server, in the version that the last answer of the game server named.
    [[nodiscard]] static std::string addressOf(std::string_view path);

private:
    void start();
    void open();
    void headed(int status, const std::string& length);
    void arrived(double fraction);
    void completed();
    void fail(const std::string& message, std::uint32_t code, std::exception_ptr cause = nullptr, bool named = true);
    void next();
    void close();

    std::vector<std::string> paths_;
    std::size_t index_ = 0;
    Delegate delegate_; // none once all is there
    std::shared_ptr<stage::http::ByteStream> stream_;
    std::unique_ptr<stage::files::Writer> file_;
};
