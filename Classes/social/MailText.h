#pragma once

#include <string>

namespace game {

// The server writes a letter's subject and body in one text, with a "#" between them.
struct MailText {
    std::string subject;
    std::string body;

    static MailText read(const std::string& title) {
        const size_t end = title.rfind('#');
        if (end == std::string::npos || end == 0) return {title, {}};
        return {title.substr(0, end), title.substr(end + 1)};
    }
};

}  // namespace game
