#pragma once

#include <string>

#include "lib/TextFormat.h"

namespace game {

// An item as the server lists it, named "item" and its number: describeItem({.rNo = 3, .no = 42, .count = 10}).
struct ItemEntry {
    int rNo = 0;
    int no = 0;
    const char* type = "EQUIP";
    int slotNo = 0;
    int count = 1;  // more than one are a stack
    int owner = 5;
    std::string more{};  // further members, from a comma on
};

inline std::string describeItem(const ItemEntry& item) {
    return formatText(R"({"r_no": %d, "i_no": %d, "i_name": "item%d", "i_type": "%s", "i_slotNo": %d, "i_cnt": %d,
                          "i_isBundle": %d, "c_no": %d %s})",
                      item.rNo, item.no, item.no, item.type, item.slotNo, item.count, item.count > 1 ? 1 : 0,
                      item.owner, item.more);
}

}  // namespace game
