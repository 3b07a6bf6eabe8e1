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
// All other forms that a library may call go the same way: what one of them got, another may give back.
[[gnu::noinline]] void* operator new(size_t size, const std::nothrow_t&) noexcept {
    try {
        return operator new(size);
    } catch (const std::bad_alloc&) {
        return nullptr;
    }
}
[[gnu::noinline]] void* operator new[](size_t size) {
    return operator new(size);
}
[[gnu::noinline]] void* operator new[](size_t size, const std::nothrow_t& nothrow) noexcept {
    return operator new(size, nothrow);
}
[[gnu::noinline]] void operator delete(void* memory, size_t) noexcept {
    operator delete(memory);
}
[[gnu::noinline]] void operator delete[](void* memory) noexcept {
    operator delete(memory);
}
[[gnu::noinline]] void operator delete[](void* memory, size_t) noexcept {
    operator delete(memory);
}
