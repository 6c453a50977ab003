/*
 * Carries what a download brings from the network thread to the client's. The network thread puts
 * bytes into _arrived under the lock and posts each event; on the client's thread takeArrived
 * moves the bytes to _data, which therefore needs no lock.
 */
#include "stage/http/ByteStream.h"

#include "stage/Stage.h"
#include "stage/data/Value.h"

namespace stage::http {

ByteStream::ByteStream(const std::string& address, Events events)
    : Transfer(address), _events(std::make_shared<const Events>(std::move(events))) {}

std::shared_ptr<ByteStream> ByteStream::get(const std::string& address, Events events, int patience) {
    std::shared_ptr<ByteStream> stream(new ByteStream(address, std::move(events)));
    // There is no limit for the whole, so a long file may take its time as long as it keeps
    // coming.
    stream->start({.connect = patience, .silence = patience});
    return stream;
}

void ByteStream::close() {
    // Events already posted find none to call, and a second close does nothing.
    if (std::exchange(_events, nullptr)) cancel();
}

// The copy of the events lives on when one of them closes the stream.
template <class Event, class... Args> void ByteStream::send(Event Events::*event, const Args&... args) {
    const std::shared_ptr<const Events> events = _events;
    if (events && (*events).*event) ((*events).*event)(args...);
}

template <class Call> void ByteStream::later(Call call) {
    // The call holds the stream, so it lives until its turn.
    Stage::instance().later([self = shared_from_this(), call]() mutable { call(static_cast<ByteStream&>(*self)); });
}

void ByteStream::connected() {
    later([](ByteStream& stream) { stream.send(&Events::started); });
}

void ByteStream::headed(int status, Headers headers) {
    // A negative length counts as 0, unknown.
    _total = static_cast<std::uint64_t>(std::max<std::int64_t>(0, Value(headers["Content-Length"]).toInt64()));
    later([status, headers](ByteStream& stream) { stream.send(&Events::status, status, headers); });
}

void ByteStream::arrived(std::span<const std::uint8_t> bytes) {
    {
        const std::lock_guard lock(_mutex);
        _arrived.insert(_arrived.end(), bytes.begin(), bytes.end());
        _loaded += bytes.size();
        // One event serves all that comes before its turn: three pieces of 1000 bytes may give a
        // single progress of 3000.
        if (std::exchange(_announced, true)) return;
    }
    later([](ByteStream& stream) {
        const std::uint64_t loaded = stream.takeArrived();
        stream.send(&Events::progress, loaded, stream._total.load());
    });
}

std::uint64_t ByteStream::takeArrived() {
    const std::lock_guard lock(_mutex);
    // Not done for every piece, only once the position has passed what is available, as 600
    // against 400.
    if (_data.position() > _data.available()) _data.dropRead();
    _data.write(_arrived);
    _arrived.clear();
    _announced = false;
    return _loaded;
}

void ByteStream::ended(const std::optional<Failure>& failure) {
    // What still waits must be in _data before the last event.
    takeArrived();
    // Taken away first, so a close from within the last event cancels nothing.
    const std::shared_ptr<const Events> events = std::exchange(_events, nullptr);
    if (!events) return;
    if (failure && events->failed) events->failed(*failure);
    if (!failure && events->complete) events->complete();
}

} // namespace stage::http
