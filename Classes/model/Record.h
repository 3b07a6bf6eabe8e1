#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Ref.h"
#include "lib/Game.h"
#include "lib/JsonView.h"

namespace game {

// What a server object becomes: created empty or from its JSON, and refreshed by `setJsonData` with any part of it.
class Record : public Ref {
public:
    bool init() { return true; }

protected:
    Record() = default;
    Record(const Record&) : Ref() {}
};

template <class T>
T* makeRecord(const JsonView& json) {
    T* record = make<T>();
    if (json) record->setJsonData(json);
    return record;
}

template <class T>
T* copyRecord(const T& record) {
    auto* copy = new T(record);
    copy->autorelease();
    return copy;
}

// Makes a record for each element of an array.
template <class T>
std::vector<RefPtr<T>> readRecords(const JsonView& array) {
    std::vector<RefPtr<T>> records;
    if (!array.isArray()) return records;
    records.reserve(static_cast<size_t>(array.size()));
    for (const JsonView element : array) records.emplace_back(T::create(element));
    return records;
}

// Reads numbers that the server lists in a text: "|3|0|5|". The first character is skipped, and what follows the last
// "|".
std::vector<int> parseLevelList(std::string_view text);

}  // namespace game
