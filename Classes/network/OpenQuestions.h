#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "core/ServerMessage.h"
#include "lib/Game.h"

namespace game {

// The requests that the server has not answered yet. It answers those of one name in the order in which they came, so
// that each answer can be told what it was asked.
class OpenQuestions {
public:
    // Seconds that an answer may take.
    static constexpr float REPLY_TIMEOUT = 15;

    void add(Question question);
    // The oldest request of that name, which is answered now; an empty one when nobody asked. One whose answer has
    // stayed away gives way to the next.
    Question take(std::string_view key);
    // Whether an answer of that name may still come.
    bool has(std::string_view key) const;
    // After a lost connection: their answers won't come any more.
    void clear() { _entries.clear(); }

private:
    struct Entry {
        Question question;
        int64_t askedAt = 0;  // milliseconds

        bool isFor(std::string_view key) const { return question.request["sKey"].text() == key; }
        bool isOverdue() const;
    };

    std::vector<Entry> _entries;
};

}  // namespace game
