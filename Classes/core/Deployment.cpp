#include "core/Deployment.h"

#include "engine/base/Log.h"
#include "engine/storage/Files.h"

namespace game {
namespace {

constexpr std::string_view PLACEHOLDER = "{server}";

std::string server;

const JsonDocument& entries() {
    static const JsonDocument document = [] {
        const auto text = engine::Files::getInstance()->readText("config/deployment.json");
        JsonDocument parsed = JsonDocument::parse(text.value_or(""));
        if (!parsed) LOG_ERROR("No deployment settings");
        return parsed;
    }();
    return document;
}

std::string resolve(std::string text) {
    if (const size_t at = text.find(PLACEHOLDER); at != std::string::npos)
        text.replace(at, PLACEHOLDER.size(), server.empty() ? entries()["server"].asText() : server);
    return text;
}

}  // namespace

JsonView Deployment::get(std::string_view name) {
    return entries().root()[name];
}
std::string Deployment::getText(std::string_view name) {
    return resolve(get(name).asText());
}
std::string Deployment::getTextFromList(std::string_view name, int index) {
    return resolve(get(name)[index].asText());
}
void Deployment::setServer(const std::string& address) {
    server = address;
}

}  // namespace game
