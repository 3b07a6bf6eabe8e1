/*
 * Looks up settings by name in one JSON document that is read at first use and kept until the
 * program ends. Text entries also pass through a placeholder step, which prefers the addresses
 * given to setServer over those in the document.
 */
#include "core/Deployment.h"

#include <array>

#include "engine/base/Log.h"
#include "engine/storage/Files.h"

namespace game {
namespace {

struct Server {
    std::string_view name;
    std::string address;
};
std::array<Server, 2> servers{{{"server", ""}, {"usEastServer", ""}}};

const JsonDocument& entries() {
    static const JsonDocument document = [] {
        // A missing file counts as empty text, which parses to a null document, so lookups then
        // give empty texts.
        const auto text = engine::Files::getInstance()->readText("config/deployment.json");
        JsonDocument parsed = JsonDocument::parse(text.value_or(""));
        if (!parsed) LOG_ERROR("No deployment settings");
        return parsed;
    }();
    return document;
}

std::string resolve(std::string text) {
    for (const auto& [name, address] : servers) {
        const std::string placeholder = "{" + std::string(name) + "}";
        // Only the first occurrence of each placeholder is replaced.
        if (const size_t at = text.find(placeholder); at != std::string::npos)
            text.replace(at, placeholder.size(), address.empty() ? entries()[name].asText() : address);
    }
    return text;
}

}  // namespace

JsonView Deployment::get(std::string_view name) {
    return entries()[name];
}
std::string Deployment::getText(std::string_view name) {
    return resolve(get(name).asText());
}
std::string Deployment::getTextFromList(std::string_view name, int index) {
    return resolve(get(name)[index].asText());
}
void Deployment::setServer(const std::string& address, const std::string& usEastAddress) {
    servers[0].address = address;
    // An empty first address brings the document's own back into use.
    servers[1].address = usEastAddress.empty() ? address : usEastAddress;
}

}  // namespace game
