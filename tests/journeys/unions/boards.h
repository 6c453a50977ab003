// Board answers of any size, for the tests and the benchmark.
#pragma once

#include "stage/data/Value.h"

// The eleven kinds in turn, with rising ids; each twice, by おおとり and by somebody else.
inline stage::Value boardOf(int count, int firstId) {
    using stage::Value;
    const auto unit = [](int id) { return Value{{"mst_unit_id", id}, {"level", 5}, {"hp", 100}}; };
    const auto item = [](int type, int id) { return Value{{"item_type", type}, {"item_id", id}, {"item_num", 1}}; };
    // Every message carries all of this, whatever its type, so each kind finds the units or items
    // it may show.
    const Value extra{
        {"units", Value::list({unit(21), unit(24), unit(27), unit(44), unit(46)})},
        {"items", Value::list({item(1, 0), item(2, 0), item(3, 0), item(4, 44), item(5, 3), item(8, 0)})}};
    Value chats[4];
    for (int i = 0; i < count; ++i) {
        // Two messages in a row share a type: i = 8 and 9 give type 5 and index 1, i = 18 and 19
        // give type 10 and index 3, and i = 22 starts again with type 1.
        const int type = 1 + i / 2 % 11, tab = type == 1 ? 0 : type <= 5 ? 1 : type == 10 ? 3 : 2;
        chats[tab].add(Value{{"chat_id", firstId + i},
                             {"user_id", i % 2 == 0 ? 3 : 168},
                             {"type", type},
                             {"text", "鐘が" + std::to_string(i) + "回、遠くの丘まで鳴りひびきました。"},
                             {"created", 1400000000},
                             {"extra_value", extra}});
    }
    Value data{
        {"users", Value::list({Value{{"user_id", 3}, {"name", "おおとり"}, {"leader_unit_data", unit(21)}},
                               Value{{"user_id", 168}, {"name", "カリヨン"}, {"leader_unit_data", unit(110)}}})}};
    // The answer's tabs count from 1, one above the index. With a small count some keep a default
    // Value in place of a list: boardOf(2, 1) fills tab 1 only.
    for (int tab = 0; tab < 4; ++tab) data.set(std::to_string(tab + 1), Value{{"chats", chats[tab]}});
    return {{"data", data}};
}
