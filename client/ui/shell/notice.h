// How a request has gone, in an alert that takes the place of all open dialogs. It waits for the end of a change of
// dialogs, where any other would be dropped. Without `confirmed` its button closes it.
#pragma once

#include <functional>
#include <string>

void showNotice(const std::string& body, std::function<void()> confirmed = nullptr);
