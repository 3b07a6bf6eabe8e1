#pragma once

#include <malloc.h>

#include <atomic>
#include <cstdlib>
#include <new>

// Counts what a program allocates, and how many bytes of it are still in use. It replaces the global operators, so one
// source file of a program includes it.
inline int allocations = 0;
inline std::atomic<long> bytesInUse = 0;

[[gnu::noinline]] void* operator new(size_t size) {
    void* memory = std::malloc(size);
    if (!memory) throw std::bad_alloc();
    ++allocations;
    bytesInUse.fetch_add(static_cast<long>(malloc_usable_size(memory)), std::memory_order_relaxed);
    return memory;
}
[[gnu::noinline]] void operator delete(void* memory) noexcept {
    bytesInUse.fetch_sub(static_cast<long>(malloc_usable_size(memory)), std::memory_order_relaxed);
    std::free(memory);
}
[[gnu::noinline]] void operator delete(void* memory, size_t) noexcept {
    operator delete(memory);
}
