// Runs all steps even if one throws, and rethrows the first error afterwards.
#pragma once

#include <exception>

namespace stage {

class FirstError final {
public:
    template <class Step> void after(Step step) {
        try {
            step();
        } catch (...) {
            if (!_error) _error = std::current_exception();
        }
    }
    void throwOn() const {
        if (_error) std::rethrow_exception(_error);
    }

private:
    std::exception_ptr _error;
};

} // namespace stage
