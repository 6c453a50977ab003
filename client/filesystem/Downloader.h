// Fetches files from the contents server, one after another. What becomes of them is up to the classes derived from it.
#pragma once

#include "client/filesystem/IFileDownloadDelegate.h"
#include "stage/base/Disposable.h"

#include <memory>

namespace stage {
class ByteBuffer;
}
namespace stage::http {
class ByteStream;
}

class Downloader : public stage::Disposable {
public:
    using Delegate = std::shared_ptr<IFileDownloadDelegate>;

    ~Downloader() override;

    void download(const std::string& path, const Delegate& downloadDelegate) { bulkDownload({path}, downloadDelegate); }
    void bulkDownload(std::vector<std::string> paths, const Delegate& downloadDelegate);
    void retryRecentDownload(); // throws when nothing has failed
    void dispose() override;    // nothing is reported afterwards
    [[nodiscard]] const std::string& currentPath() const { return _paths[_index]; }
    [[nodiscard]] double waited() const; // milliseconds since that file was asked for

    // Where the file lies on the contents server, in the version that the last answer of the game server named.
    [[nodiscard]] static std::string addressOf(std::string_view path);

protected:
    // For each file, in this order.
    virtual void open() = 0;                       // the connection stands
    virtual void arrived(std::uint64_t total) = 0; // more bytes; 0: nobody knows how many there will be
    virtual void completed() = 0;                  // all have arrived: leads to `next` or `fail`
    virtual void discard() = 0;                    // whatever was begun and is not complete

    [[nodiscard]] stage::ByteBuffer& data(); // what has arrived and is not yet taken
    void next();
    void fail(const std::string& message, std::uint32_t code, std::exception_ptr cause = nullptr, bool named = true);

    std::vector<std::string> _paths;
    std::size_t _index = 0; // of the file that is being fetched
    Delegate _delegate;     // none once all is there

private:
    void start();
    void headed(int status, const std::string& length);
    void close();

    std::shared_ptr<stage::http::ByteStream> _stream;
    double _askedAt = 0; // run clock
};
