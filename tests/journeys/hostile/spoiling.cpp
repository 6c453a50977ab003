/*
 * Turns a sound answer into spoiled variants of itself. notePlaces walks an answer and gathers
 * dotted paths with the kind found at each; spoilingsOf deals these paths out over Spoilings, one
 * form to each; Spoiling::of then rebuilds the answer with the listed paths put into that form.
 * withNumbers goes the whole way in one call for a single form. Noting and spoiling build their
 * paths with the same helper, which is why they match.
 */
#include "tests/journeys/hostile/spoiling.h"

#include <algorithm>
#include <climits>
#include <cmath>
#include <cstdint>

using stage::Value;
using Kind = Value::Kind;

namespace hostile {

namespace {

using enum Form;

// Indexed by the value of Form, so the order must stay that of the enum.
constexpr const char* FORM_NAMES[] = {"Missing", "Null", "Word", "Nested", "Highest", "Vast", "Lowest"};
constexpr std::size_t LONG_TEXT = 3000, LONG_LIST = 120;

std::string below(const std::string& path, const std::string& name) {
    return path.empty() ? name : path + "." + name;
}

// Numbers may come as text.
Kind kindOf(const Value& value) {
    return value.isText() && !std::isnan(value.toReal(NAN)) ? Kind::Integer : value.kind();
}

void note(const Value& value, const std::string& path, Places& places) {
    // A null is noted as None, which a later item of the same list may still replace; after that
    // the first kind found stays.
    if (!path.empty() && places[path] == Kind::None) places[path] = kindOf(value);
    for (const auto& [name, member] : value.members()) note(member, below(path, name), places);
    if (!value.isList()) return;
    for (const Value& item : value.items()) note(item, below(path, "*"), places);
}

Value repeated(const Value::Items& items) {
    Value list = Value::list();
    // Goes round the items until there are 120 more than before: 3 become 123. An empty list stays
    // empty and never reaches the remainder by zero.
    for (std::size_t i = 0; !items.empty() && i < items.size() + LONG_LIST; ++i) list.add(items[i % items.size()]);
    return list;
}

Value inForm(Form form, const Value& sound) {
    // A text that reads as a number is treated as one: under Highest, "12" becomes INT_MAX and not
    // a long text.
    const bool isText = kindOf(sound) == Kind::Text;
    switch (form) {
    case Word:
        return isText ? Value(7) : Value("<鐘 & {0}%s");
    case Nested:
        return sound.isList() ? Value{{"0", 1}, {"a", Value::map()}} : Value::list({1, Value(), Value::list()});
    case Highest:
        return sound.isList() ? repeated(sound.items()) : isText ? Value(std::string(LONG_TEXT, 'W')) : Value(INT_MAX);
    case Vast:
        return sound.kind() == Kind::Real ? Value(1e300) : Value(INT64_MAX);
    case Lowest:
        return INT_MIN;
    default:
        return {};
    }
}

Value spoiled(const Value& value, const std::string& path, const Spoiling& how) {
    const auto isMeant = [&](const std::string& it) { return std::ranges::count(how.paths, it) > 0; };
    const auto staysThere = [&](const std::string& it) { return how.form != Missing || !isMeant(it); };
    // A meant place is replaced whole, so any listed path below it has no effect.
    if (isMeant(path)) return inForm(how.form, value);
    // Without a listed path below, the value goes back unchanged. This compares plain text, so
    // "data.unit" also matches "data.units"; that costs a rebuild but alters nothing.
    if (std::ranges::none_of(how.paths, [&](const std::string& it) { return it.starts_with(path); })) return value;
    Value result = value.isList() ? Value::list() : value.isMap() ? Value::map() : value;
    for (const auto& [name, member] : value.members())
        if (const std::string inner = below(path, name); staysThere(inner))
            result.set(name, spoiled(member, inner, how));
    // Under Missing, a meant "*" drops every item and leaves an empty list.
    if (const std::string inner = below(path, "*"); value.isList() && staysThere(inner))
        for (const Value& item : value.items()) result.add(spoiled(item, inner, how));
    return result;
}

bool meansSomething(Form form, const std::string& path, Kind kind) {
    // Who the player is, the server says once. A false name looks like the true one, and no later answer can mend it.
    if (path == "data.unique_id" || path == "data.sha1_id") return form <= Nested && form != Word;
    // Relies on the order of Form: up to Nested means Missing, Null, Word and Nested, and lists
    // and texts take Highest too. Numbers, and places seen only as null, take all forms.
    if (kind == Kind::Map) return form <= Nested;
    return kind == Kind::List || kind == Kind::Text ? form <= Highest : true;
}

// Whoever finds no row by it, or takes it for another kind of thing, does not look at the numbers beside it.
bool isKey(const std::string& path) {
    return path.ends_with("_id") || path.ends_with("type") || path.ends_with("_no") || path.ends_with(".command") ||
           path.ends_with(".received") || (path.find("user_deck.") != path.npos);
}

} // namespace

void notePlaces(const Value& answer, Places& places) {
    note(answer, "", places);
}

Value Spoiling::of(const Value& answer) const {
    return spoiled(answer, "", *this);
}

std::string Spoiling::text() const {
    std::string words = FORM_NAMES[static_cast<int>(form)];
    for (const std::string& path : paths) words += " " + path;
    return words;
}

std::vector<Spoiling> spoilingsOf(const Places& places, std::size_t together) {
    // Any status that is none hides all the rest, and in the same way.
    std::vector<Spoiling> all{{Missing, {"status"}}};
    for (const Form form : {Missing, Null, Word, Nested, Highest, Vast, Lowest}) {
        // Grouped by the number of dots and by being a key; the -1 gives "data" a group of its
        // own.
        std::map<std::pair<std::ptrdiff_t, bool>, std::vector<std::string>> byDepth;
        for (const auto& [path, kind] : places) {
            const bool holdsAll = path == "data" && kind != Kind::None; // without it the time is not even looked at
            if (path != "status" && meansSomething(form, path, kind))
                byDepth[{holdsAll ? -1 : std::ranges::count(path, '.'), isKey(path)}].push_back(path);
        }
        for (const auto& [depth, paths] : byDepth) {
            // Dealt out like cards, and otherwise for each form: neighbours in a record part company.
            const std::size_t first = all.size(), hands = (paths.size() - 1) / together + 1;
            // Rounds up, and needs together above zero: 7 paths, 3 together, give 6 / 3 + 1 = 3
            // hands.
            all.resize(first + hands, {form, {}});
            // With 3 hands, path 3 falls to hand 0 for Missing, but to (3 + 1) % 3 = 1 for Null.
            // Each run of 3 paths goes to different hands, so no hand exceeds together.
            for (std::size_t i = 0; i < paths.size(); ++i)
                all[first + (i + i / hands * static_cast<std::size_t>(form)) % hands].paths.push_back(paths[i]);
        }
    }
    return all;
}

Value withNumbers(Form form, const Value& answer) {
    Places places;
    notePlaces(answer, places);
    Spoiling all{form, {}};
    // Maps and lists are left out because replacing one would hide all that lies below it.
    for (const auto& [path, kind] : places)
        if (path != "status" && kind != Kind::Map && kind != Kind::List && !isKey(path) &&
            meansSomething(form, path, kind))
            all.paths.push_back(path);
    return all.of(answer);
}

} // namespace hostile
