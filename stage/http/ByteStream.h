// A file that comes from a server piece by piece. Bytes wait in `data` until they are read, however many; the end finds
// the rest still there.
//
//     stream = ByteStream::get(address, {.status = …, .progress = [this] { unpack(stream->data()); }, …});
#pragma once

#include "stage/data/ByteBuffer.h"
#include "stage/http/Transfer.h"

#include <atomic>
#include <mutex>

namespace stage::http {

class ByteStream final : public Transfer {
public:
    // In this order, each a delivery of its own, none inside `get`. `failed` may come at any point, and ends it as
    // `complete` does.
    struct Events {
        std::function<void()> started = {}; // the connection stands
        std::function<void(int status, const Headers& headers)> status = {};
        std::function<void(std::uint64_t loaded, std::uint64_t total)> progress = {}; // total 0: unknown
        std::function<void()> complete = {};
        std::function<void(const Failure&)> failed = {};
    };
    // Goes on without being held. It fails after so many seconds without a connection, or of silence.
    static std::shared_ptr<ByteStream> get(const std::string& address, Events events, int patience = 15);

    void close(); // no event comes afterwards
    [[nodiscard]] ByteBuffer& data() { return _data; }

private:
    ByteStream(const std::string& address, Events events);
    template <class Event, class... Args> void send(Event Events::*event, const Args&... args);
    template <class Call> void later(Call call);

    void connected() override;
    void headed(int status, Headers headers) override;
    void arrived(std::span<const std::uint8_t> bytes) override;
    void ended(const std::optional<Failure>& failure) override;
    std::uint64_t takeArrived();

    std::shared_ptr<const Events> _events; // none once it has ended
    ByteBuffer _data;

    std::atomic<std::uint64_t> _total = 0;
    std::mutex _mutex; // for what follows
    Bytes _arrived;
    std::uint64_t _loaded = 0;
    bool _announced = false; // a progress event is on its way
};

} // namespace stage::http
