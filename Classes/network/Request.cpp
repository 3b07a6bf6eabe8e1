#include "network/Request.h"

#include "core/UserManager.h"
#include "model/Character.h"
#include "model/Guild.h"
#include "model/Job.h"
#include "model/JobSkin.h"
#include "network/NetworkManager.h"

namespace game {
namespace {

ValueMap request(const char* module, const char* key, const ValueMap& parameters) {
    ValueMap request{{"mKey", module}, {"sKey", key}};
    for (const auto& [name, value] : parameters) request.set(name, value);
    return request;
}

Job* myJob() {
    const Character* me = UserManager::getInstance()->getCharacter();
    return me ? me->getJob() : nullptr;
}

}  // namespace

void ask(const char* module, const char* key, const ValueMap& parameters) {
    NetworkManager::sendMsgWithLoadingIcon(request(module, key, parameters));
}

void tell(const char* module, const char* key, const ValueMap& parameters) {
    NetworkManager::sendMsgWithoutLoadingIcon(request(module, key, parameters));
}

void askAsAccount(const char* module, const char* key, const ValueMap& parameters) {
    NetworkManager::sendMsgWithoutCNoCName(request(module, key, parameters));
}

void tellInBattle(const char* module, const char* key, const ValueMap& parameters) {
    NetworkManager::sendMsgInBattle(request(module, key, parameters));
}

void tellWithoutEnvelope(const char* module, const char* key, const ValueMap& parameters) {
    NetworkManager::sendMsgInBattleWithoutCNo(request(module, key, parameters));
}

int myNo() {
    const Character* me = UserManager::getInstance()->getCharacter();
    return me ? me->getNo() : 0;
}

int myGuildNo() {
    const Character* me = UserManager::getInstance()->getCharacter();
    return me && me->getGuild() ? me->getGuild()->getNo() : 0;
}

int myJobNo() {
    return myJob() ? myJob()->getNo() : 0;
}

int myJobSkinNo() {
    return myJob() && myJob()->getJobSkin() ? myJob()->getJobSkin()->getNo() : 0;
}

int myLevel() {
    const Character* me = UserManager::getInstance()->getCharacter();
    return me ? me->getLv() : 0;
}

std::string withoutTerminator(std::string text) {
    for (size_t at = text.find(TERMINATOR); at != std::string::npos; at = text.find(TERMINATOR))
        text.erase(at, TERMINATOR.size());
    return text;
}

}  // namespace game
