/*
 * Sets the input rules for the mail address and password fields and checks what was typed, address
 * before password. Only the first fault is returned, already translated.
 */
#include "client/ui/shell/accountInput.h"

#include "client/language/getString.h"
#include "stage/base/text16.h"

#include <algorithm>

namespace {

constexpr double HEIGHT = 40;
constexpr std::size_t SHORTEST_PASSWORD = 6;

} // namespace

InputTextFormat mailAddressFormat(double width) {
    return {.width = width,
            .height = HEIGHT,
            .maxChars = 90,
            .restrict = R"(0-9a-zA-Z@\-\^_.*!#$%&’+/=?`{|})",
            .displayMaxChars = 30};
}

InputTextFormat passwordFormat(double width) {
    return {.width = width, .height = HEIGHT, .maxChars = 16, .restrict = "0-9a-zA-Z", .isMasked = true};
}

std::string accountInputFault(const std::string& mailAddress, const std::string& password) {
    if (mailAddress.empty()) return getString("メールアドレスを入力してください。");
    // Only the number of @ signs counts here: "a@b" passes, "ab" and "a@b@c" do not.
    if (std::ranges::count(mailAddress, '@') != 1) return getString("メールアドレスの形式が不正です。");
    if (password.empty()) return getString("パスワードを入力してください。");
    // Five characters are refused and six pass; the field itself stops at 16.
    if (stage::length16(password) < SHORTEST_PASSWORD) return getString("パスワードが短すぎます。");
    return "";
}
