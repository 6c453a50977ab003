/*
 * Runs GLib's markup parser over the whole text and keeps a single attribute value met on the way.
 * The element callback and the caller share one Search through the parser's user data. Parsing
 * goes on after the value is found, so broken text further down still throws.
 */
#include "stage/data/xml.h"

#include "stage/data/DataError.h"

#include <glib.h>

#include <memory>
#include <optional>

namespace stage {

namespace {

struct Search {
    std::string_view element, attribute;
    std::optional<std::string> found;
};

void startElement(GMarkupParseContext*, const char* element, const char** names, const char** values, void* data,
                  GError**) {
    Search& search = *static_cast<Search*>(data);
    if (search.found || element != search.element) return;
    // An empty string already counts as found, so a later element of the same name is passed over
    // even when this one lacks the attribute.
    search.found.emplace();
    for (; *names; ++names, ++values)
        if (*names == search.attribute) search.found = *values;
}

} // namespace

std::string firstXmlAttribute(std::string_view xml, std::string_view element, std::string_view attribute) {
    Search search{element, attribute, {}};
    GMarkupParser parser{};
    parser.start_element = startElement;
    const std::unique_ptr<GMarkupParseContext, void (*)(GMarkupParseContext*)> context(
        g_markup_parse_context_new(&parser, {}, &search, nullptr), g_markup_parse_context_free);
    if (xml.empty() || !g_markup_parse_context_parse(context.get(), xml.data(), std::ssize(xml), nullptr) ||
        !g_markup_parse_context_end_parse(context.get(), nullptr))
        throw DataError("the text is no XML");
    return search.found.value_or("");
}

} // namespace stage
