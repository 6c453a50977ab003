#include "stage/skeletal/format.h"

#include <nlohmann/json.hpp>
#include <zlib.h>

#include <stdexcept>

namespace stage::skeletal {
namespace {

using Json = nlohmann::json;

template <class T> struct IsList : std::false_type {};
template <class T> struct IsList<std::vector<T>> : std::true_type {};

template <class T> Json toJson(const T& value) {
    if constexpr (std::is_arithmetic_v<T> || std::is_same_v<T, std::string>) {
        return value;
    } else if constexpr (IsList<T>::value) {
        Json array = Json::array();
        for (const auto& it : value) array.push_back(toJson(it));
        return array;
    } else {
        Json object = Json::object();
        eachField(value, [&](std::string_view name, const auto& field) { object[name] = toJson(field); });
        return object;
    }
}

} // namespace

Bytes write(const Sheet& sheet, const Pack& pack) {
    Bytes plain;
    Json::to_cbor({{"width", sheet.pixels.width},
                   {"height", sheet.pixels.height},
                   {"regions", toJson(sheet.regions)},
                   {"pixels", Json::binary(sheet.pixels.rgba)}},
                  plain);
    Json::to_cbor(toJson(pack), plain);
    uLongf length = compressBound(static_cast<uLong>(plain.size()));
    Bytes file(length);
    if (compress2(file.data(), &length, plain.data(), static_cast<uLong>(plain.size()), Z_DEFAULT_COMPRESSION) !=
        Z_OK) {
        throw std::runtime_error("the pack cannot be compressed");
    }
    file.resize(length);
    return file;
}

} // namespace stage::skeletal
