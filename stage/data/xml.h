// The little that is read of XML.
#pragma once

#include <string>
#include <string_view>

namespace stage {

// An attribute of the first element of that name; empty when either is missing. Throws DataError for what is no XML.
[[nodiscard]] std::string firstXmlAttribute(std::string_view xml, std::string_view element, std::string_view attribute);

} // namespace stage
