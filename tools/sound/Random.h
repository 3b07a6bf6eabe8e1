#pragma once

#include <cstdint>
#include <string_view>

namespace sound {

// A small generator that gives the same numbers on every machine, so that a sound never changes by itself.
class Random {
public:
    explicit Random(std::string_view seed) {
        for (unsigned char c : seed) _state = (_state ^ c) * 0x100000001b3ULL;
    }

    // From 0 up to, but not including, 1.
    double unit() {
        uint64_t z = (_state += 0x9e3779b97f4a7c15ULL);
        z = (z ^ (z >> 30)) * 0xbf58476d1ce4e5b9ULL;
        z = (z ^ (z >> 27)) * 0x94d049bb133111ebULL;
        return static_cast<double>((z ^ (z >> 31)) >> 11) * 0x1.0p-53;
    }

    // From -1 to 1: white noise.
    double swing() { return unit() * 2 - 1; }

private:
    uint64_t _state = 0xcbf29ce484222325ULL;
};

}  // namespace sound
