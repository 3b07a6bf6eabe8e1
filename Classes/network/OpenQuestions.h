#pragma once

#include <string_view>
#include <vector>

#include "core/ServerMessage.h"
#include "lib/Game.h"

namespace game {

// The requests that the server has not answered yet. It answers those of one name in the order in which they came, so
// that each answer can be told what it was asked.
class OpenQuestions {
public:
    void add(Question question);
    // The oldest request of that name, which is answered now; an empty one when nobody asked.
    Question take(std::string_view key);
    // After a lost connection: their answers won't come any more.
    void clear() { _questions.clear(); }

private:
    std::vector<Question> _questions;
};

}  // namespace game
