#include "stage/base/delivery.h"

#include "stage/base/Retired.h"

#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>

#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <mutex>
#include <typeinfo>

namespace stage {

// Counts the deliveries under way, so that memory goes with the outermost.
class DeliveryScope final {
public:
    DeliveryScope() { ++Retired::_running; }
    ~DeliveryScope() {
        if (Retired::_running == 1) Retired::freeAll(); // still running: what is freed may retire more
        --Retired::_running;
    }
    DeliveryScope(const DeliveryScope&) = delete;
    DeliveryScope& operator=(const DeliveryScope&) = delete;
};

namespace {

constexpr int MAX_CALLS = 48;

struct Thrown {
    const void* error = nullptr;
    int count = 0;
    void* calls[MAX_CALLS];
};

// The latest errors of all threads: one may be kept, and thrown on only when others have come and gone.
class ThrownErrors final {
public:
    void add(const Thrown& thrown) {
        const std::lock_guard lock(_mutex);
        _latest[_next++ % std::size(_latest)] = thrown;
    }
    [[nodiscard]] Thrown find(const std::exception_ptr& error) {
        const void* object = nullptr;
        static_assert(sizeof error == sizeof object);
        std::memcpy(&object, static_cast<const void*>(&error), sizeof object); // an exception_ptr is only this address
        const std::lock_guard lock(_mutex);
        for (std::size_t back = 1; back <= std::size(_latest); ++back) {
            const Thrown& thrown = _latest[(_next - back) % std::size(_latest)];
            if (thrown.error == object) return thrown;
        }
        return {};
    }

private:
    std::mutex _mutex;
    Thrown _latest[16];
    std::size_t _next = 0;
};

// Never destroyed: errors may pass at any time.
ThrownErrors& thrownErrors() {
    static auto* const errors = new ThrownErrors;
    return *errors;
}

std::function<void(const UncaughtError&)>& errorHandler() {
    static auto* const handler = new std::function<void(const UncaughtError&)>;
    return *handler;
}

std::string demangled(const char* name) {
    int status = 0;
    char* const text = abi::__cxa_demangle(name, nullptr, nullptr, &status);
    std::string result = status == 0 && text ? text : name;
    std::free(text);
    return result;
}

// Names and offsets, never addresses: those change from run to run, and the same error must read the same.
std::string describe(void* const* calls, int count) {
    std::string text;
    for (int i = 0; i < count; ++i) {
        Dl_info info{};
        if (!dladdr(calls[i], &info) || !info.dli_fbase) continue;
        const char* const path = info.dli_fname ? info.dli_fname : "?";
        std::string_view file = path;
        file = file.substr(file.find_last_of('/') + 1);
        char offset[32];
        std::snprintf(offset, sizeof offset, "+0x%zx",
                      static_cast<std::size_t>(static_cast<char*>(calls[i]) - static_cast<char*>(info.dli_fbase)));
        text += "at ";
        if (info.dli_sname) text += demangled(info.dli_sname) + " ";
        text += "(";
        text += file;
        text += offset;
        text += ")\n";
    }
    return text;
}

std::string messageOf(const std::exception_ptr& error) {
    try {
        std::rethrow_exception(error);
    } catch (const std::exception& it) {
        return it.what();
    } catch (const std::string& it) {
        return it;
    } catch (const char* it) {
        return it ? it : "";
    } catch (...) {
        const std::type_info* const type = abi::__cxa_current_exception_type();
        return type ? demangled(type->name()) : "unknown error";
    }
}

void report(const UncaughtError& error) {
    try {
        if (errorHandler()) {
            // A copy: the handler may install another one while it runs.
            const auto handler = errorHandler();
            handler(error);
            return;
        }
    } catch (...) {
        std::fprintf(stderr, "error inside the error handler: %s\n", messageOf(std::current_exception()).c_str());
    }
    std::fprintf(stderr, "error (%s): %s\n%s", std::string(nameOf(error.during)).c_str(), error.message.c_str(),
                 error.stack.c_str());
}

} // namespace

std::string_view nameOf(Delivery kind) {
    constexpr std::string_view names[] = {"start", "system", "key",       "touch", "timer",  "result",
                                          "frame", "tween",  "animation", "text",  "leaving"};
    return names[static_cast<int>(kind)];
}

void setErrorHandler(std::function<void(const UncaughtError&)> handler) {
    errorHandler() = std::move(handler);
}

bool deliver(Delivery kind, void* function, void (*call)(void*)) {
    const DeliveryScope scope;
    try {
        call(function);
        return true;
    } catch (...) {
        const std::exception_ptr error = std::current_exception();
        const Thrown thrown = thrownErrors().find(error);
        report({error, messageOf(error), describe(thrown.calls + 1, thrown.count - 1),
                kind}); // without the throwing itself
        return false;
    }
}

std::string stackText(int skip) {
    void* calls[MAX_CALLS];
    const int count = backtrace(calls, MAX_CALLS);
    const int first = std::min(count, skip + 1);
    return describe(calls + first, count - first);
}

} // namespace stage

// Errors of any type may be thrown, so their origin is noted here, where each of them passes.
extern "C" [[noreturn]] void throwNoted(void* error, void* type, void (*destroy)(void*)) __asm__("__cxa_throw");

void throwNoted(void* error, void* type, void (*destroy)(void*)) {
    static const auto original = reinterpret_cast<decltype(&throwNoted)>(dlsym(RTLD_NEXT, "__cxa_throw"));
    stage::Thrown thrown{.error = error};
    thrown.count = backtrace(thrown.calls, stage::MAX_CALLS);
    stage::thrownErrors().add(thrown);
    original(error, type, destroy);
    std::abort(); // the original never returns
}
