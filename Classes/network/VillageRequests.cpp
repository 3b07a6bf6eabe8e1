/*
 * Sends the requests of the "village" module, from the server's time to the upgrade of a
 * structure.
 */
#include "network/VillageRequests.h"

#include "lib/JsonValues.h"
#include "model/Character.h"
#include "model/Guild.h"
#include "model/Me.h"
#include "network/Request.h"

namespace game {

namespace request {

void getServerTime() {
    // Asks without the loading icon, so that play isn't held up.
    tell("village", KEY_GET_SERVER_TIME);
}

void getBadgeInfo(const std::string& type) {
    // These two kinds go without the character; the others send it along.
    const bool ofAccount = type == "purchase" || type == "fring";
    (ofAccount ? askAsAccount : ask)("village", KEY_GET_BADGE_INFO, {{"type", type}});
}

void getDummyData() {
    const std::string pattern = "sdfsdfdsfdsfdsfbvbcvbvcbvcbvcbwerwerewrwerererewrwerwe";
    ValueMap parameters;
    // Fifty parameters, data0 to data49, each with the pattern twice.
    for (int i = 0; i < 50; ++i) parameters.set("data" + std::to_string(i), pattern + pattern);
    askAsAccount("village", KEY_GET_DUMMY_DATA, parameters);
}

void enterVillage() {
    const Character* me = myCharacter();
    const Guild* guild = me ? me->getGuild() : nullptr;
    ValueMap parameters;
    // Without a guild, or with one numbered 0, neither emblem nor name goes out. The emblem is
    // parsed and written anew as JSON text within the request.
    if (guild && guild->getNo() != 0) {
        const Value emblem = readValue(guild->getEmblem());
        parameters.set("gEmblem", mapToJson(emblem.map()));
        parameters.set("gName", guild->getName());
    }
    ask("village", KEY_ENTER_VILLAGE, parameters);
}

void getStructureList() {
    ask("village", KEY_GET_STRUCTURE_LIST);
}

void upgradeStructure(int structureNo, Currency currency) {
    trade("village", KEY_UPGRADE_STRUCTURE, {{"structureNo", structureNo}, {"costType", getSmallName(currency)}});
}

}  // namespace request
}  // namespace game
