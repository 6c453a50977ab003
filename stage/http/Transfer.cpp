/*
 * Runs the exchanges with libcurl on a single network thread. The client's thread prepares a
 * handle and queues an order; the network thread takes the orders, drives curl, and passes
 * connection, headers and body to the transfer through static callbacks. When an exchange is over,
 * its transfer leaves the running list and is posted back to the client's thread for the last
 * call. Once ordered, a handle belongs to the network thread until then.
 */
#include "stage/http/Transfer.h"

#include "stage/Stage.h"
#include "stage/loop/Lockstep.h"

#include <curl/curl.h>
#include <strings.h>

#include <algorithm>
#include <atomic>
#include <csignal>
#include <cstdlib>
#include <mutex>
#include <new>
#include <thread>

namespace stage::http {

namespace {

constexpr long SLOWEST = 500; // bytes a second; what only trickles would hold the player up for good

[[nodiscard]] std::string_view trimmed(std::string_view text) {
    const std::size_t first = text.find_first_not_of(" \t\r\n");
    // Nothing but blanks gives an empty view. In "  a b " the first is 2 and the last 4, so 3
    // characters remain.
    return first == text.npos ? std::string_view() : text.substr(first, text.find_last_not_of(" \t\r\n") + 1 - first);
}

// The local machine is never reached through a proxy, whatever else the environment exempts.
std::string withoutProxy() {
    std::string hosts = "localhost,127.0.0.0/8,::1";
    // Setting the option makes curl ignore these variables, so their hosts are added by hand.
    for (const char* const name : {"no_proxy", "NO_PROXY"})
        if (const char* const more = std::getenv(name)) hosts += std::string(",") + more;
    return hosts;
}

} // namespace

void Headers::add(std::string_view line) {
    const std::size_t colon = line.find(':');
    // Only the first colon divides: "Date: 10:30" gives "10:30". Lines without one, such as a
    // plain status line or the blank one at the end, are dropped.
    if (colon != line.npos) _fields.emplace_back(trimmed(line.substr(0, colon)), trimmed(line.substr(colon + 1)));
}

std::string_view Headers::operator[](std::string_view name) const {
    const auto found = std::ranges::find_if(_fields, [&](const auto& field) {
        // The sizes must agree first, since the views need not end in a zero. Of repeated names
        // the first wins.
        return field.first.size() == name.size() && strncasecmp(field.first.data(), name.data(), name.size()) == 0;
    });
    return found == _fields.end() ? std::string_view() : found->second;
}

struct Transfer::Handle {
    CURL* curl = curl_easy_init();
    curl_slist* headers = nullptr;
    // Curl writes here during the exchange, so it has to stay at one address; the handle on the
    // heap sees to that.
    char error[CURL_ERROR_SIZE] = "";
    Headers answer;
    bool headed = false;
    // Bytes of the body so far, and the most allowed; 0 allows any number.
    std::size_t size = 0, largest = 0;

    ~Handle() {
        // The handle goes before the list, which it still points to.
        curl_easy_cleanup(curl);
        curl_slist_free_all(headers);
    }
};

// The thread that talks. Exchanges hold the client's functions, so each goes back to the client's thread to be freed.
class Network final {
public:
    Network() : _multi(curl_multi_init()), _thread([this] { run(); }) {}
    ~Network() {
        _ending = true;
        // Cuts the wait in curl_multi_poll short, which could otherwise last up to a second.
        curl_multi_wakeup(_multi);
        _thread.join();
        // Only after the join may another thread touch these. They are taken out before the multi
        // handle is freed, and get no last call.
        for (const Order& it : _running) curl_multi_remove_handle(_multi, it.transfer->_handle->curl);
        curl_multi_cleanup(_multi);
    }

    void order(std::shared_ptr<Transfer> transfer, bool cancels) {
        {
            const std::lock_guard lock(_mutex);
            _orders.push_back({std::move(transfer), cancels, {}});
        }
        // One of the few curl functions that may be called while another thread uses the same
        // multi handle. That is also why a cancel is an order and not done on the spot.
        curl_multi_wakeup(_multi);
    }

    static inline std::unique_ptr<Network> only; // from the first exchange to the end of the stage

private:
    struct Order {
        std::shared_ptr<Transfer> transfer;
        bool cancels;
        Stage::Busy busy;
    };

    void run() {
        // A server may hang up while it is written to; that must end the exchange, not the game.
        sigset_t hungUp;
        sigemptyset(&hungUp);
        sigaddset(&hungUp, SIGPIPE);
        // Blocks the signal for this thread alone.
        pthread_sigmask(SIG_BLOCK, &hungUp, nullptr);
        while (!_ending) {
            takeOrders();
            int count = 0;
            curl_multi_perform(_multi, &count);
            while (const CURLMsg* const message = curl_multi_info_read(_multi, &count)) {
                // The result is copied, because the message is no longer valid once finish has
                // removed the handle.
                finish(message->easy_handle, [result = message->data.result](Transfer& transfer) {
                    const char* const detail = transfer._handle->error;
                    // A status such as 404 is still CURLE_OK here; judging it is left to the
                    // subclass. Without a detail in the buffer, curl's general text for the number
                    // is used.
                    transfer.ended(result == CURLE_OK
                                       ? std::nullopt
                                       : std::optional(Failure{result, *detail ? detail : curl_easy_strerror(result)}));
                });
            }
            // Sleeps until a socket stirs, a curl timer is due or an order wakes it, at most 1000
            // ms.
            curl_multi_poll(_multi, nullptr, 0, 1000, nullptr);
        }
    }

    void takeOrders() {
        std::vector<Order> orders;
        {
            const std::lock_guard lock(_mutex);
            // Only the swap needs the lock, so nobody who orders waits for curl.
            orders.swap(_orders);
        }
        for (Order& it : orders) {
            if (it.cancels) {
                // If the exchange is already over, finish finds nothing and changes nothing.
                finish(it.transfer->_handle->curl, [](Transfer&) {});
                // The cancelling order holds the transfer too, and this may be the last reference;
                // it must not be freed on this thread.
                Stage::instance().later([transfer = std::move(it.transfer)] {});
            } else {
                curl_multi_add_handle(_multi, it.transfer->_handle->curl);
                _running.push_back(std::move(it));
            }
        }
    }

    template <class Last> void finish(CURL* curl, Last last) {
        const auto it =
            std::ranges::find_if(_running, [&](const Order& order) { return order.transfer->_handle->curl == curl; });
        if (it == _running.end()) return;
        curl_multi_remove_handle(_multi, curl);
        // The reference moves into the call, so the erase below frees no transfer here.
        Stage::instance().later([transfer = std::move(it->transfer), last] { last(*transfer); });
        _running.erase(it);
    }

    std::mutex _mutex;
    std::vector<Order> _orders;
    std::vector<Order> _running; // only the thread's own while that runs
    std::atomic<bool> _ending = false;
    CURLM* _multi;
    // Declared last, so that all it uses exists before it starts.
    std::thread _thread;
};

// Leads from curl's plain function pointers back to the object given as data. All of it runs on
// the network thread, inside curl_multi_perform.
struct Transfer::Callbacks {
    // Called when the connection is there and the request is not yet sent; any other answer would
    // abort it.
    static int connected(void* transfer, char*, char*, int, int) {
        static_cast<Transfer*>(transfer)->connected();
        return CURL_PREREQFUNC_OK;
    }

    static std::size_t header(char* data, std::size_t, std::size_t size, void* it) {
        auto& transfer = *static_cast<Transfer*>(it);
        Handle& handle = *transfer._handle;
        const std::string_view line(data, size);
        if (handle.headed) return size; // what follows the body
        // Each status line starts a new set, so the fields of an interim answer do not mix with
        // those of the final one.
        if (line.starts_with("HTTP/")) handle.answer = {};
        handle.answer.add(line);
        // A blank line ends the set.
        if (line != "\r\n" && line != "\n") return size;
        long status = 0;
        curl_easy_getinfo(handle.curl, CURLINFO_RESPONSE_CODE, &status);
        // After a 100 the headers of the real answer, say 200, are still to come; headed hears
        // only of that one.
        if (status < 200) return size; // another one follows
        handle.headed = true;
        transfer.headed(static_cast<int>(status), std::move(handle.answer));
        return size;
    }

    static std::size_t body(char* data, std::size_t, std::size_t size, void* it) {
        constexpr std::size_t END = 0; // of this exchange, not of the game
        auto& transfer = *static_cast<Transfer*>(it);
        Handle& handle = *transfer._handle;
        handle.size += size;
        // Returning anything but the size makes curl fail the exchange. With a limit of 100,
        // pieces of 60 and 50 make 110, and the second is not passed on.
        if (handle.largest > 0 && handle.size > handle.largest) return END;
        try {
            transfer.arrived({reinterpret_cast<const std::uint8_t*>(data), size});
            return size;
        } catch (const std::bad_alloc&) {
            return END;
        }
    }
};

Transfer::Transfer(const std::string& address) : _handle(std::make_unique<Handle>()) {
    CURL* const curl = _handle->curl;
    // Without a scheme the library would guess, and take the first folder of a bare path for a host.
    curl_easy_setopt(curl, CURLOPT_URL, address.find("://") == address.npos ? "" : address.c_str());
    curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(curl, CURLOPT_NOPROXY, withoutProxy().c_str());
    // Otherwise a proxy's reply to CONNECT would pass through the header callback as if the server
    // had sent it.
    curl_easy_setopt(curl, CURLOPT_SUPPRESS_CONNECT_HEADERS, 1L);
    // Curl then uses no signals, which would not suit several threads; run takes care of SIGPIPE
    // instead.
    curl_easy_setopt(curl, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(curl, CURLOPT_QUICK_EXIT, 1L); // a name that is still being looked up holds nobody up
    curl_easy_setopt(curl, CURLOPT_ERRORBUFFER, _handle->error);
    curl_easy_setopt(curl, CURLOPT_PREREQFUNCTION, &Callbacks::connected);
    curl_easy_setopt(curl, CURLOPT_PREREQDATA, this);
    curl_easy_setopt(curl, CURLOPT_HEADERFUNCTION, &Callbacks::header);
    curl_easy_setopt(curl, CURLOPT_HEADERDATA, this);
    curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, &Callbacks::body);
    // These bare pointers stay good because the order holds the transfer while it runs.
    curl_easy_setopt(curl, CURLOPT_WRITEDATA, this);
}

// Defined here, where Handle is complete; the unique_ptr needs that to delete it.
Transfer::~Transfer() = default;

// The object must already be held by a shared_ptr, as the order takes a share of it.
void Transfer::start(Limits limits, const Form* form) {
    CURL* const curl = _handle->curl;
    curl_easy_setopt(curl, CURLOPT_CONNECTTIMEOUT, limits.connect);
    curl_easy_setopt(curl, CURLOPT_TIMEOUT, limits.whole);
    // The two work together: fewer than 500 bytes a second for that many seconds is a failure.
    curl_easy_setopt(curl, CURLOPT_LOW_SPEED_LIMIT, SLOWEST);
    curl_easy_setopt(curl, CURLOPT_LOW_SPEED_TIME, limits.silence);
    _handle->largest = limits.size;
    if (form) {
        const std::string body = formEncoded(form->fields);
        // The size has to be set before the body, because curl copies that many bytes at once. The
        // copy is needed since the string ends with this block.
        curl_easy_setopt(curl, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(body.size()));
        curl_easy_setopt(curl, CURLOPT_COPYPOSTFIELDS, body.data());
        for (const auto& [name, value] : form->headers)
            _handle->headers = curl_slist_append(_handle->headers, (name + ": " + value).c_str());
        // Curl does not copy the list, so the handle keeps it.
        curl_easy_setopt(curl, CURLOPT_HTTPHEADER, _handle->headers);
    }
    // No lock guards this, so exchanges are to be started from one thread.
    if (!Network::only) {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        Network::only = std::make_unique<Network>();
    }
    Lockstep::begin(Lockstep::Kind::Transfer, [self = shared_from_this()] { Network::only->order(self, false); });
}

void Transfer::cancel() {
    if (Network::only) Network::only->order(shared_from_this(), true);
}

void Transfer::endAll() {
    // Waits for the network thread to end.
    Network::only.reset();
}

} // namespace stage::http
