#pragma once

#include <string_view>

namespace game {

enum class ObjectEvent { Removed, Made };

// Notes an object's beginning or end in a file of the writable directory, for the hunt after leaks.
void noteObject(ObjectEvent event, int number, std::string_view name);

}  // namespace game
