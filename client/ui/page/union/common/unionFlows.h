// The ways from one union page to the next. They hold no view, so they go on whichever dialogs have come and gone.
#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace stage {
class Value;
}

void openUnionHome();       // over the page that is open
void openUnionHomeAsRoot(); // in place of all pages
// For a player who has turned out to be a member: the home data first, which tells of the union.
void openUnionHomeAsNewMember();

// Whether the answer brings a list to show, be it an empty one. Without any there is only a message.
[[nodiscard]] bool bringsList(const stage::Value& answer);

// An alert over the open dialogs. The body is a rich text, the title a language key; without `confirmed` it closes.
void tellResult(const std::string& body, std::string_view title, std::function<void()> confirmed = nullptr);
