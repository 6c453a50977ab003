/*
 * Posts a form and gathers the answer in memory, then gives it to one of two callbacks on the
 * client's thread. Status and body are written on the network thread and read only in the last
 * call, so they need no lock.
 */
#include "stage/http/requests.h"

#include "stage/http/Transfer.h"

#include <fmt/format.h>

namespace stage::http {

namespace {

constexpr std::size_t LARGEST = 64'000'000; // bytes of an answer, the whole master data among them

class Post final : public Transfer {
public:
    Post(const Form& form, std::function<void(std::string)> complete, std::function<void(const Failure&)> failed,
         Life owner)
        : Transfer(form.address), _complete(std::move(complete)), _failed(std::move(failed)), _owner(std::move(owner)) {
    }

    void send(const Form& form) {
        start({.connect = 30, .whole = form.longest, .silence = 60, .size = LARGEST}, &form);
    }

private:
    void headed(int status, Headers) override { _status = status; }
    void arrived(std::span<const std::uint8_t> bytes) override { _body.append(bytes.begin(), bytes.end()); }
    void ended(const std::optional<Failure>& failure) override {
        // Asked first, since the callbacks may refer to what went with the owner.
        if (_owner.over()) return;
        // Goes before the status: an answer may begin with 200 and still break off.
        if (failure) {
            _failed(*failure);
        } else if (_status < 200 || _status > 299) {
            _failed({_status, fmt::format("HTTP status {}", _status)});
        } else {
            _complete(std::move(_body));
        }
    }

    std::function<void(std::string)> _complete;
    std::function<void(const Failure&)> _failed;
    Life _owner;
    int _status = 0;
    std::string _body;
};

} // namespace

void post(const Form& form, std::function<void(std::string)> complete, std::function<void(const Failure&)> failed,
          Life owner) {
    // No one else holds the Post; the order made by send keeps it alive until its last call.
    std::make_shared<Post>(form, std::move(complete), std::move(failed), std::move(owner))->send(form);
}

std::string percentEncoded(std::string_view text) {
    constexpr char digits[] = "0123456789ABCDEF";
    std::string result;
    result.reserve(text.size());
    for (const char c : text) {
        const bool plain = (c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') || c == '-' ||
                           c == '.' || c == '_' || c == '~';
        if (plain) {
            result += c;
        } else {
            // Works byte by byte, and the cast keeps the shift from going negative: 0xC3 gives 12
            // and 3, so "%C3". A space becomes "%20", not "+".
            result.append({'%', digits[static_cast<std::uint8_t>(c) >> 4], digits[c & 15]});
        }
    }
    return result;
}

std::string formEncoded(const Fields& fields) {
    std::string form;
    for (const auto& [name, value] : fields) {
        // The fields a = 1 and "b c" = "&" give "a=1&b%20c=%26".
        if (!form.empty()) form += '&';
        form += percentEncoded(name) + "=" + percentEncoded(value);
    }
    return form;
}

} // namespace stage::http
