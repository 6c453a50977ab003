// One list of fields for each record. Table columns, typed rows, server answers, stored objects and look-ups by name
// all come from it:
//
//     struct MRankModelData { int mst_rank_id = 0; int rank = 0; };
//     FIELDS(MRankModelData, mst_rank_id, rank)
//     eachField(row, [&](std::string_view name, auto& value) { … });
//
// The macro writes one plain function a record; a tuple of member pointers would cost every file that includes the
// tables seconds to compile.
#pragma once

#include <string_view>

#define FIELDS(Record, ...)                                                                                            \
    template <class Visit> [[maybe_unused]] void eachField(Record& record, Visit&& visit) {                            \
        FIELDS_EXPAND(FIELDS_NEXT(__VA_ARGS__))                                                                        \
    }                                                                                                                  \
    template <class Visit> [[maybe_unused]] void eachField(const Record& record, Visit&& visit) {                      \
        FIELDS_EXPAND(FIELDS_NEXT(__VA_ARGS__))                                                                        \
    }

// Stands beside FIELDS when stored objects must tell the record from others; stage/data/serial.h reads it.
#define ALIAS(Record, alias)                                                                                           \
    [[maybe_unused]] constexpr std::string_view aliasOf(const Record*) {                                               \
        return alias;                                                                                                  \
    }

#define FIELDS_NEXT(name, ...)                                                                                         \
    visit(std::string_view(#name), record.name);                                                                       \
    __VA_OPT__(FIELDS_AGAIN FIELDS_PARENS(__VA_ARGS__))
#define FIELDS_AGAIN() FIELDS_NEXT
#define FIELDS_PARENS ()
#define FIELDS_EXPAND(...) FIELDS_EXPAND4(FIELDS_EXPAND4(FIELDS_EXPAND4(FIELDS_EXPAND4(__VA_ARGS__))))
#define FIELDS_EXPAND4(...) FIELDS_EXPAND3(FIELDS_EXPAND3(FIELDS_EXPAND3(FIELDS_EXPAND3(__VA_ARGS__))))
#define FIELDS_EXPAND3(...) FIELDS_EXPAND2(FIELDS_EXPAND2(FIELDS_EXPAND2(FIELDS_EXPAND2(__VA_ARGS__))))
#define FIELDS_EXPAND2(...) __VA_ARGS__
