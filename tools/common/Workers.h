#pragma once

#include <cstddef>
#include <functional>

namespace tools {

// Calls the function with 0 to `count` - 1 on all processors and waits. Rethrows the exception of the lowest number,
// so that a message does not depend on timing.
void forEachInParallel(size_t count, const std::function<void(size_t)>& work);

// The same, and a terminal shows how far it is.
void forEachInParallel(const char* name, size_t count, const std::function<void(size_t)>& work);

}  // namespace tools
