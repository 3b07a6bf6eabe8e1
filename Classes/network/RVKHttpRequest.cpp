/*
 * Turns named values into the body of a POST, as JSON or as a form, and sends it. Values become
 * text first, are then enciphered if wanted, and are quoted or escaped last.
 */
#include "network/RVKHttpRequest.h"

#include <cstdio>

#include "core/MessageKey.h"
#include "core/Texts.h"
#include "engine/scene/Node.h"
#include "lib/JsonValues.h"
#include "platform/JNIManager.h"

namespace game {
namespace {

std::string toText(const Value& value) {
    const bool isReal = value.getType() == Value::Type::Float || value.getType() == Value::Type::Double;
    if (!isReal) return value.asText();
    // "%f" writes six decimals, 0.5 as 0.500000. The largest double has 309 digits before the
    // point, so 400 characters hold any value.
    char digits[400];
    return {digits, static_cast<size_t>(std::snprintf(digits, sizeof digits, "%f", value.asDouble()))};
}

std::string escapeForForm(const std::string& text) {
    constexpr std::string_view PLAIN = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789*-._";
    std::string escaped;
    for (const char c : text) {
        if (PLAIN.find(c) != std::string_view::npos) {
            escaped += c;
            continue;
        }
        // Works byte by byte: a space becomes %20. Without the cast a negative char would be
        // widened to more than two digits. The fourth place is for the closing zero.
        char code[4];
        std::snprintf(code, sizeof code, "%%%02X", static_cast<unsigned char>(c));
        escaped += code;
    }
    return escaped;
}

}  // namespace

std::string RVKHttpRequest::encodeParameters() const {
    const std::string key = encrypted ? messageKey().getTurned() : std::string();
    const bool isJson = body == Body::Json;
    std::string text = isJson ? "{" : "";
    for (const auto& [name, value] : parameters) {
        // JSON already holds its opening brace, so its first separator is due above a length of 1,
        // not 0. Unenciphered, two values give {"a":1,"b":2} or a=1&b=2.
        if (text.size() > (isJson ? 1u : 0u)) text += isJson ? ',' : '&';
        const std::string plain = toText(value);
        const std::string written = key.empty() ? plain : JNI::JNIManager::encrypt(plain, key);
        if (isJson) {
            const bool isText = value.getType() == Value::Type::Text;
            text += quoteJson(name) + ":" + (isText ? quoteJson(written) : written);
        } else {
            text += escapeForForm(name) + "=" + escapeForForm(written);
        }
    }
    return isJson ? text + "}" : text;
}

void RVKHttpRequest::send(Node* owner, std::function<void(const HttpResponse&)> done) const {
    const char* type = body == Body::Json ? "Content-Type: application/json; charset=utf-8"
                                          : "Content-Type: application/x-www-form-urlencoded; charset=utf-8";
    // Without parameters the body is empty, not "{}".
    Http::send({.method = "POST",
                .address = address,
                .headers = {type},
                .body = parameters.empty() ? std::string() : encodeParameters(),
                .tag = tag},
               [owner = RefPtr<Node>(owner), done = std::move(done)](const HttpResponse& response) {
                   if (!owner || owner->isRunning()) done(response);
               });
}

std::string describeFailure(const HttpResponse& response) {
    constexpr int TIMED_OUT = 28;
    // Every other code shares one text.
    return text(response.code == TIMED_OUT ? "0120" : "0119");
}

}  // namespace game
