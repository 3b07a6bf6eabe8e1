/*
 * Replaces the listed words in a text by a single star each, one word after the other in the order
 * of the list. A table of the text's byte pairs sorts out words that can't occur; those that pass
 * are looked for properly. The table has to match the text, so it is built anew after each
 * replacement.
 */
#include "core/WordFilter.h"

#include <bitset>
#include <string_view>

#include "core/Texts.h"
#include "lib/Strings.h"

namespace game {
namespace {

// Which two bytes stand side by side somewhere in a text. It rules out nearly every word without a search.
class BytePairs {
public:
    explicit BytePairs(std::string_view text) {
        for (size_t i = 1; i < text.size(); ++i) _present.set(pairAt(text, i));
    }

    bool mayContain(std::string_view word) const {
        // A word of one byte has no pair and passes, which leaves the decision to the search.
        for (size_t i = 1; i < word.size(); ++i)
            if (!_present.test(pairAt(word, i))) return false;
        return true;
    }

private:
    static size_t pairAt(std::string_view text, size_t end) {
        // "ab" becomes 0x6162. Without the casts, bytes from 0x80 on, as in UTF-8, could be
        // negative and give an index outside the table.
        return static_cast<unsigned char>(text[end - 1]) << 8 | static_cast<unsigned char>(text[end]);
    }

    std::bitset<0x10000> _present;
};

}  // namespace

std::string hideForbiddenWords(const std::string& text) {
    return hideForbiddenWords(text, texts().getFilterWords());
}

std::string hideForbiddenWords(std::string text, std::span<const std::string> words) {
    BytePairs pairs(text);
    for (const std::string& word : words) {
        if (!pairs.mayContain(word) || text.find(word) == std::string::npos) continue;
        text = replaceAll(text, word, "*");
        // The star has new neighbours: "x*y" holds two pairs that the old table may lack, and a
        // later word with a star could be missed.
        pairs = BytePairs(text);
    }
    return text;
}

}  // namespace game
