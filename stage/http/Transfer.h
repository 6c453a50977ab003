// One exchange with a server. A thread of its own does the talking and hands the results to the client's thread.
#pragma once

#include "stage/http/requests.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <span>

namespace stage::http {

// Names compare without case.
class Headers final {
public:
    void add(std::string_view line);
    [[nodiscard]] std::string_view operator[](std::string_view name) const; // empty when there is none
private:
    Fields _fields;
};

class Transfer : public std::enable_shared_from_this<Transfer> {
public:
    virtual ~Transfer();
    Transfer(const Transfer&) = delete;
    Transfer& operator=(const Transfer&) = delete;

    static void endAll(); // with the stage

protected:
    explicit Transfer(const std::string& address);

    struct Limits {
        int connect = 30, whole = 0, silence = 0; // seconds, the last one also of a mere trickle; 0: none
        std::size_t size = 0;                     // bytes of the body; 0: none
    };
    void start(Limits limits, const Form* form = nullptr);
    void cancel(); // from the client's thread; nothing more is called

    // On the network thread; they do not throw.
    virtual void connected() {}
    virtual void headed(int status, Headers headers) = 0;
    virtual void arrived(std::span<const std::uint8_t> bytes) = 0;
    // On the client's thread, the last call.
    virtual void ended(const std::optional<Failure>& failure) = 0;

private:
    friend class Network;
    struct Callbacks;
    struct Handle;
    std::unique_ptr<Handle> _handle;
};

} // namespace stage::http
