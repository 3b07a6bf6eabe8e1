/*
 * Keeps the open requests in the order of sending, at most 64 of them, so that the oldest makes
 * room when another comes.
 */
#include "network/OpenQuestions.h"

#include <algorithm>
#include <utility>

#include "engine/base/Clock.h"

namespace game {
namespace {

// Some requests are never answered.
constexpr size_t MOST = 64;

}  // namespace

bool OpenQuestions::Entry::isOverdue() const {
    // 15 seconds are 15000 ms; exactly 15000 is still in time.
    return Clock::getMilliseconds() - askedAt > static_cast<int64_t>(REPLY_TIMEOUT * 1000);
}

void OpenQuestions::add(Question question) {
    if (_entries.size() == MOST) _entries.erase(_entries.begin());
    _entries.push_back({std::move(question), Clock::getMilliseconds()});
}

Question OpenQuestions::take(std::string_view key) {
    const auto isMeant = [key](const Entry& entry) { return entry.isFor(key); };
    auto found = std::ranges::find_if(_entries, isMeant);
    // An overdue request is dropped only when a later one of its name stands behind it. With
    // matches at 0 and 2, the erase moves the second to 0 + (2 - 0 - 1) = 1.
    while (found != _entries.end() && found->isOverdue()) {
        const auto next = std::find_if(found + 1, _entries.end(), isMeant);
        if (next == _entries.end()) break;
        found = _entries.erase(found) + (next - found - 1);
    }
    if (found == _entries.end()) return {};
    Question question = std::move(found->question);
    _entries.erase(found);
    return question;
}

bool OpenQuestions::has(std::string_view key) const {
    return std::ranges::any_of(_entries, [key](const Entry& entry) { return entry.isFor(key) && !entry.isOverdue(); });
}

}  // namespace game
