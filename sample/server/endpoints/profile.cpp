// What players say of themselves, and which push messages they do not want.
#include "sample/server/Endpoint.h"
#include "stage/base/text16.h"

#include <fmt/format.h>

#include <sstream>

using stage::Value;

namespace sample {

namespace {

constexpr std::size_t LONGEST_NAME = 12, LONGEST_COMMENT = 15;

// The stars that stand for a banned word can make a text longer than could be typed.
std::string cut(const std::string& text, std::size_t length) {
    // The text is made valid before it is cut, so that the cut works on whole characters.
    return std::string(stage::cut16(stage::validUtf8(text), length));
}

// The answer holds just the fields that were sent, with the text as it was stored. It stays empty
// if neither came, and that is what the last check goes by.
Value changeProfile(Call& call) {
    TUserStatusModelData& status = call.player.status;
    Value data;
    if (call.fields.has("name")) {
        status.name = cut(call.fields["name"], LONGEST_NAME);
        // Looks at the text after the cut: twelve blanks followed by a letter are still no name.
        if (stage::isBlank(status.name)) refuse(ErrorCode::ESSENTIAL_ITEM_NOT_INPUT, "名前が入力されていません。");
        if (status.name.find("運営") != std::string::npos)
            refuse(ErrorCode::NG_WORD_INPUT, "名前に使えない言葉が含まれています。");
        data.set("name", status.name);
    }
    if (call.fields.has("comment")) {
        status.comment = cut(call.fields["comment"], LONGEST_COMMENT);
        data.set("comment", status.comment);
    }
    if (data.isNone()) complain("there is nothing to change");
    return data;
}

// What is stored are the kinds the player doesn't want, so a value of 0 adds one and 1 takes it
// out.
Value changePushNotification(Call& call) {
    const std::string kind = std::to_string(call.fields.integer("type", 1, 99));
    std::string& stored = call.player.ignore_push_notification_flgs;
    std::vector<std::string> kinds;
    std::istringstream list(stored);
    // The kind is left out first in any case, so it can't get in twice. From "1,3", type 3 with
    // value 1 gives "1", and type 2 with value 0 gives "1,3,2". An empty text yields no kinds.
    for (std::string each; std::getline(list, each, ',');)
        if (each != kind) kinds.push_back(each);
    if (call.fields.integer("value", 0, 1) == 0) kinds.push_back(kind);
    stored = fmt::format("{}", fmt::join(kinds, ","));
    return {};
}

} // namespace

Feature profileFeature() {
    return {.endpoints = {
                {"chg_profile", Base::Update, {"name?", "comment?"}, changeProfile},
                {"chg_push_notification", Base::Update, {"type", "value"}, changePushNotification},
            }};
}

} // namespace sample
