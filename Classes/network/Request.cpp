#include "network/Request.h"

#include "network/NetworkManager.h"

namespace game {
namespace {

ValueMap compose(const char* module, const char* key, const ValueMap& parameters) {
    ValueMap request{{"mKey", module}, {"sKey", key}};
    for (const auto& [name, value] : parameters) request.set(name, value);
    return request;
}

}  // namespace

void ask(const char* module, const char* key, const ValueMap& parameters) {
    NetworkManager::sendMsgWithLoadingIcon(compose(module, key, parameters));
}

void trade(const char* module, const char* key, const ValueMap& parameters) {
    NetworkManager::sendMsgWithLoadingIcon(compose(module, key, parameters), true);
}

void tell(const char* module, const char* key, const ValueMap& parameters) {
    NetworkManager::sendMsgWithoutLoadingIcon(compose(module, key, parameters));
}

void askAsAccount(const char* module, const char* key, const ValueMap& parameters) {
    NetworkManager::sendMsgWithoutCNoCName(compose(module, key, parameters));
}

void tradeAsAccount(const char* module, const char* key, const ValueMap& parameters) {
    NetworkManager::sendMsgWithoutCNoCName(compose(module, key, parameters), true);
}

void tellInBattle(const char* module, const char* key, const ValueMap& parameters) {
    NetworkManager::sendMsgInBattle(compose(module, key, parameters));
}

void tellWithoutEnvelope(const char* module, const char* key, const ValueMap& parameters) {
    NetworkManager::sendMsgInBattleWithoutCNo(compose(module, key, parameters));
}

std::string withoutTerminator(std::string text) {
    for (size_t at = text.find(TERMINATOR); at != std::string::npos; at = text.find(TERMINATOR))
        text.erase(at, TERMINATOR.size());
    return text;
}

}  // namespace game
