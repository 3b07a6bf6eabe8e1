#pragma once

#include <string>

namespace game {

// The key that the server's messages are enciphered with; empty until the server has sent one.
class MessageKey {
public:
    void set(const std::string& key) { _key = key; }
    // Whether a key is the server's last one; any is, until the server has sent one.
    bool isCurrent(const std::string& key) const { return _key.empty() || _key == key; }
    // The key as the cipher wants it: the first 16 characters moved behind the next 32.
    std::string getTurned() const;

private:
    std::string _key;
};

MessageKey& messageKey();

}  // namespace game
