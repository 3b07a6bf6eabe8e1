#include "network/OpenQuestions.h"

#include <algorithm>
#include <utility>

namespace game {
namespace {

// Some requests are never answered.
constexpr size_t MOST = 64;

}  // namespace

void OpenQuestions::add(ValueMap request) {
    if (_requests.size() == MOST) _requests.erase(_requests.begin());
    _requests.push_back(std::move(request));
}

ValueMap OpenQuestions::take(std::string_view key) {
    const auto found =
        std::ranges::find_if(_requests, [key](const ValueMap& request) { return request["sKey"].text() == key; });
    if (found == _requests.end()) return {};
    ValueMap request = std::move(*found);
    _requests.erase(found);
    return request;
}

}  // namespace game
