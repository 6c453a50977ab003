// What every reader of outside data throws when that is damaged.
#pragma once

#include <stdexcept>

namespace stage {

class DataError final : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

} // namespace stage
