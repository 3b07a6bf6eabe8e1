#include "toolkit/PlayerName.h"

#include "core/ConfigManager.h"
#include "core/Util.h"
#include "toolkit/ErrorAlert.h"

namespace game {
namespace {

constexpr int SHORTEST_NAME = 2;

const char* findFault(const std::string& name) {
    if (name.empty()) return "0415";
    if (!Util::nameRegularExpression(name)) return "0282";
    const int length = Util::CutHan(name, static_cast<int>(name.size()), Util::COUNT_CHARACTERS);
    return length < SHORTEST_NAME || length > LONGEST_PLAYER_NAME ? "0283" : nullptr;
}

}  // namespace

bool refusesName(const std::string& name) {
    const char* fault = findFault(name);
    if (fault) ErrorAlert::getInstance()->showErrorAlert(text(fault));
    return fault != nullptr;
}

}  // namespace game
