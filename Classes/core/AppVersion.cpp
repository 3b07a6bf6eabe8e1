/*
 * Compares versions number by number rather than as text, so 1.9.5 is older than 1.10.0.
 */
#include "core/AppVersion.h"

#include <cstdio>
#include <string>

#include "platform/JNIManager.h"

namespace game {

std::array<int, 3> versionNumbers(std::string_view version) {
    std::array<int, 3> numbers{};
    // Parts that can't be read stay 0: "2.1" gives 2, 1, 0.
    std::sscanf(std::string(version).c_str(), "%d.%d.%d", &numbers[0], &numbers[1], &numbers[2]);
    return numbers;
}

bool isAppOlderThan(std::string_view version) {
    return versionNumbers(JNI::JNIManager::getAppVersion()) < versionNumbers(version);
}

}  // namespace game
