#pragma once

#include <cstdint>
#include <filesystem>
#include <initializer_list>
#include <map>
#include <string>

#include "Solid.h"

namespace figures {

// A number that changes when anything that it was fed with does.
class Fingerprint {
public:
    void add(uint64_t value) { _value = (_value ^ value) * 0x100000001b3ULL ^ (_value >> 29); }
    void add(std::initializer_list<float> numbers);
    void add(const Solids& solids);

    uint64_t get() const { return _value; }

private:
    uint64_t _value = 0xcbf29ce484222325ULL;
};

// Remembers from one run to the next what was photographed, so that only what has changed is photographed again.
class Ledger {
public:
    explicit Ledger(std::filesystem::path file);

    bool has(const std::string& name, uint64_t fingerprint) const;
    void set(const std::string& name, uint64_t fingerprint) { _entries[name] = fingerprint; }
    void save() const;

private:
    std::filesystem::path _file;
    std::map<std::string, uint64_t> _entries;
};

}  // namespace figures
