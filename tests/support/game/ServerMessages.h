#pragma once

#include <string>

// Messages as the game server sends them. What a message holds is a JSON object: R"({"gold": 5})".
namespace game {

// Puts members in front of those of an object.
inline std::string addMembers(const std::string& members, const std::string& object) {
    return "{" + members + (object == "{}" ? "" : ", ") + object.substr(1);
}

inline std::string makeAnswer(const std::string& key, const std::string& content = "{}") {
    return addMembers(R"("mKey": "common", "result": 1, "sKey": ")" + key + "\"", content);
}

// `reason` is what the player reads.
inline std::string makeRefusal(const std::string& key, const std::string& reason, const std::string& content = "{}") {
    return addMembers(R"("mKey": "common", "result": 0, "sKey": ")" + key + R"(", "msg": ")" + reason + "\"", content);
}

// What comes unasked, and so has no result.
inline std::string makePush(const std::string& key, const std::string& content = "{}") {
    return addMembers(R"("mKey": "common", "sKey": ")" + key + "\"", content);
}

// A push that every player reads on a banner.
inline std::string makeNotification(const std::string& key, const std::string& content = "{}") {
    return addMembers(R"("mKey": "notification", "sKey": ")" + key + "\"", content);
}

}  // namespace game
