/*
 * Encoding writes an answer as JSON, enciphers it and wraps it in Base64; decoding undoes these
 * steps in reverse, so it needs the same iv and key.
 */
#include "client/server/core/Envelope.h"

#include "client/native/cipher/NativeCipher.h"
#include "stage/data/codecs.h"

#include <sstream>
#include <stdexcept>

using stage::Bytes;
using stage::Value;

std::string Envelope::encode(const Value& answer, std::string_view iv, std::string_view key) {
    const std::string text = stage::writeJson(answer);
    return stage::toBase64(
        NativeCipher::encrypt({reinterpret_cast<const std::uint8_t*>(text.data()), text.size()}, iv, key));
}

Value Envelope::decode(std::string_view text, std::string_view iv, std::string_view key) {
    const Bytes json = NativeCipher::decrypt(stage::fromBase64(text), iv, key);
    Value answer = stage::parseJson({reinterpret_cast<const char*>(json.data()), json.size()});
    // Other valid JSON, such as a list, is refused too; the throw sends `decryptResponseData` on
    // to its next key.
    if (!answer.isMap()) throw stage::DataError("an answer is no object");
    return answer;
}

std::string Envelope::defaultKey(int year, std::string_view numbers) {
    std::istringstream in{std::string(numbers)};
    std::uint32_t factor = 0, start = 0, step = 0, first = 0, second = 0;
    // Both are divisors below, so zero is refused.
    if (!(in >> factor >> start >> step >> first >> second) || first == 0 || second == 0)
        throw std::invalid_argument("the answers' key is made from five numbers");
    std::string key;
    // Whole division: 2000 and 2099 both give 20, hence the same key.
    std::uint32_t value = static_cast<std::uint32_t>(year / 100) * factor + start;
    while (key.size() < 16) {
        // Unsigned, so overflow wraps the same way everywhere. The old value's low three bits pick
        // the shift, 0 to 7.
        value = step + value % first + (value >> (value & 7)) % second;
        key += static_cast<char>(value & 255);
    }
    return key;
}
