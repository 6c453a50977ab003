// A base that counts the living objects of a class, so that a test can tell whether something is never let go.
#pragma once

#include <atomic>

namespace stage {

template <class T> class Counted {
public:
    [[nodiscard]] static int living() { return _living; }

protected:
    Counted() { ++_living; }
    Counted(const Counted&) { ++_living; }
    Counted& operator=(const Counted&) = default;
    ~Counted() { --_living; }

private:
    static inline std::atomic<int> _living = 0;
};

} // namespace stage
