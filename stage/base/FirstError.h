// For steps that must all be taken, whatever becomes of one: the first error is thrown on when they have been.
#pragma once

#include <exception>

namespace stage {

class FirstError final {
public:
    template <class Step> void after(Step step) {
        try {
            step();
        } catch (...) {
            if (!error_) error_ = std::current_exception();
        }
    }
    void throwOn() const {
        if (error_) std::rethrow_exception(error_);
    }

private:
    std::exception_ptr error_;
};

} // namespace stage
