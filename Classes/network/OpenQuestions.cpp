#include "network/OpenQuestions.h"

#include <algorithm>
#include <utility>

namespace game {
namespace {

// Some requests are never answered.
constexpr size_t MOST = 64;

}  // namespace

void OpenQuestions::add(Question question) {
    if (_questions.size() == MOST) _questions.erase(_questions.begin());
    _questions.push_back(std::move(question));
}

Question OpenQuestions::take(std::string_view key) {
    const auto found = std::ranges::find_if(
        _questions, [key](const Question& question) { return question.request["sKey"].text() == key; });
    if (found == _questions.end()) return {};
    Question question = std::move(*found);
    _questions.erase(found);
    return question;
}

}  // namespace game
