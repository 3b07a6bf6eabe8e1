/*
 * Builds the requests of all server modules and hands them to `NetworkManager`. The public
 * functions differ only in three choices: which parts of the envelope go along, whether the
 * loading icon shows, and whether the answer brings the wallet.
 */
#include "network/Request.h"

#include <utility>

#include "engine/storage/Settings.h"
#include "model/Character.h"
#include "model/Me.h"
#include "network/NetworkManager.h"
#include "platform/JNIManager.h"

namespace game {
namespace {

// What the server is told beside the request: who asks, and with which build of the app.
enum Envelope { NOTHING = 0, ACCOUNT = 1, CHARACTER = 2, BUILD = 4 };

// The envelope is a sum of bits: ACCOUNT | BUILD is 1 + 4 = 5 and leaves the character out.
void send(const char* module, const char* key, const ValueMap& parameters, int envelope, bool withLoadingIcon,
          bool bringsWallet = false) {
    ValueMap request{{"mKey", module}, {"sKey", key}};
    for (const auto& [name, value] : parameters) request.set(name, value);
    if (envelope & ACCOUNT) request.set("userNo", Settings::getInstance()->getInt("userNo"));
    if (envelope & CHARACTER) {
        // There may be no character yet; the name is then empty, but the field still goes out.
        const Character* me = myCharacter();
        request.set("cNo", myNo());
        request.set("cName", me ? me->getName() : std::string());
        request.set("cLv", myLevel());
        request.set("jNo", myJobNo());
        request.set("gNo", myGuildNo());
    }
    if (envelope & BUILD) {
        request.set("marketType", JNI::JNIManager::getMarketType());
        request.set("appVersion", JNI::JNIManager::getAppVersion());
    }
    // `bringsWallet` stays with the open question for the time of the answer; it is not part of
    // what the server reads.
    NetworkManager::getInstance()->send({std::move(request), bringsWallet}, withLoadingIcon);
}

}  // namespace

void ask(const char* module, const char* key, const ValueMap& parameters) {
    send(module, key, parameters, ACCOUNT | CHARACTER | BUILD, true);
}

void trade(const char* module, const char* key, const ValueMap& parameters) {
    send(module, key, parameters, ACCOUNT | CHARACTER | BUILD, true, true);
}

void tell(const char* module, const char* key, const ValueMap& parameters) {
    send(module, key, parameters, ACCOUNT | CHARACTER | BUILD, false);
}

void askAsAccount(const char* module, const char* key, const ValueMap& parameters) {
    send(module, key, parameters, ACCOUNT | BUILD, true);
}

void askAsAccountWithWallet(const char* module, const char* key, const ValueMap& parameters) {
    send(module, key, parameters, ACCOUNT | BUILD, true, true);
}

void tellInBattle(const char* module, const char* key, const ValueMap& parameters) {
    send(module, key, parameters, ACCOUNT | CHARACTER, false);
}

void tellWithoutEnvelope(const char* module, const char* key, const ValueMap& parameters) {
    send(module, key, parameters, NOTHING, false);
}

std::string withoutTerminator(std::string text) {
    // Each search begins at the front again, because a removal can join a mark that starts before
    // it: "##E#E#" loses the mark at 1, becomes "#E#", and ends empty.
    for (size_t at = text.find(TERMINATOR); at != std::string::npos; at = text.find(TERMINATOR))
        text.erase(at, TERMINATOR.size());
    return text;
}

}  // namespace game
