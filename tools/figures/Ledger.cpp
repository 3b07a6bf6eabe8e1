/*
 * Boils solids down to one number and compares it with the number stored under a name in an
 * earlier run. A missing file leaves the ledger empty, so nothing counts as known. New numbers
 * reach the file only through save().
 */
#include "Ledger.h"

#include <bit>
#include <fstream>

namespace figures {

void Fingerprint::add(std::initializer_list<float> numbers) {
    for (const float number : numbers) add(uint64_t{std::bit_cast<uint32_t>(number)});
}

void Fingerprint::add(const Solids& solids) {
    for (const Solid& solid : solids) {
        // Packs two values into one number: form 3 gives 6, or 7 when it cuts.
        add(static_cast<uint64_t>(solid.form) * 2 + (solid.cuts ? 1 : 0));
        add(static_cast<uint64_t>(solid.group));
        for (Vector v : {solid.place.at, solid.place.turn.x, solid.place.turn.y, solid.size, solid.surface.color})
            add({v.x, v.y, v.z});
        add(static_cast<uint64_t>(solid.surface.masonry));
        add({solid.round, solid.soft, solid.surface.shine, solid.surface.glow});
    }
}

Ledger::Ledger(std::filesystem::path file) : _file(std::move(file)) {
    std::ifstream input(_file);
    std::string name;
    uint64_t fingerprint = 0;
    while (input >> name >> fingerprint) _entries[name] = fingerprint;
}

bool Ledger::has(const std::string& name, uint64_t fingerprint) const {
    const auto found = _entries.find(name);
    return found != _entries.end() && found->second == fingerprint;
}

void Ledger::save() const {
    // Replaces the whole file, including entries that were loaded and not set again.
    std::ofstream output(_file);
    for (const auto& [name, fingerprint] : _entries) output << name << ' ' << fingerprint << '\n';
}

}  // namespace figures
