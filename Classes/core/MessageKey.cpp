/*
 * Keeps one message key for the whole program.
 */
#include "core/MessageKey.h"

namespace game {
namespace {

constexpr size_t HEAD = 16;
constexpr size_t TAIL = 32;

}  // namespace

MessageKey& messageKey() {
    static auto* key = new MessageKey();
    return *key;
}

std::string MessageKey::getTurned() const {
    if (_key.size() <= HEAD) return _key;
    // Characters past the 48th are dropped; a key of 40 gives 24, then 16.
    return _key.substr(HEAD, TAIL) + _key.substr(0, HEAD);
}

}  // namespace game
