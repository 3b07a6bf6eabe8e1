#pragma once

#include <map>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "Vector.h"

namespace figures {

// These throw std::runtime_error when the text is something else.
float toNumber(const std::string& text);
Vector toVector(const std::string& text);  // "1,2,3"

// A line of a description: words in order, and options, "name=value", in any. Each is taken once; what is missing or
// left over throws std::runtime_error. "//" starts a comment.
class TextLine {
public:
    explicit TextLine(const std::string& text);

    bool hasWord() const { return _next < _words.size(); }
    std::string word();
    float number() { return toNumber(word()); }
    Vector vector();
    // Whether that word stands somewhere in the rest of the line.
    bool flag(const std::string& name);
    std::optional<std::string> option(const std::string& name);
    float number(const std::string& option, float fallback);
    Vector vector(const std::string& option, Vector fallback);
    std::map<std::string, std::string> takeOptions() { return std::exchange(_options, {}); }

    // Back to the first word.
    void restart() { _next = 0; }
    void finish() const;

private:
    std::vector<std::string> _words;
    std::map<std::string, std::string> _options;
    size_t _next = 0;
};

}  // namespace figures
