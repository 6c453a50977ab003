// Questions to a server: a form is posted, a text comes back. Everything is a later delivery, also a refused address.
// Only http and https are spoken, certificates are always checked, and redirects are not followed.
#pragma once

#include "stage/base/Disposable.h"

#include <functional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace stage::http {

using Fields = std::vector<std::pair<std::string, std::string>>; // names and values, in order

struct Failure {
    int number = 0; // the HTTP status, or the number of a transport error
    std::string text;
};

struct Form { // can be posted again unchanged
    std::string address;
    Fields fields;
    Fields headers;
    int longest = 0; // seconds until the answer must be there; 0: as long as it keeps coming
};

// Exactly one of the two is called, unless the owner has gone. A status outside 200 to 299 is a failure.
void post(const Form& form, std::function<void(std::string body)> complete, std::function<void(const Failure&)> failed,
          Life owner = {});

// For one segment of a path or one value; all but letters, digits and "-._~" is rewritten.
[[nodiscard]] std::string percentEncoded(std::string_view text);
[[nodiscard]] std::string formEncoded(const Fields& fields);

} // namespace stage::http
