/*
 * Fills a waiting member from JSON and writes it out again as a request. Identity and connection
 * come in through setJsonData, progress through setState, and toRequest sends both on together
 * with the waiting time.
 */
#include "battle/scene/EntryMember.h"

namespace game {

void EntryMember::setJsonData(const JsonView& json) {
    read(json, "userNo", userNo);
    read(json, "cNo", cNo);
    read(json, "cName", name);
    read(json, "cLv", lv);
    read(json, "jNo", jNo);
    read(json, "c_jobSkin", jobSkin);
    read(json, "slotNo", slotNo);
    read(json, "roomNo", roomNo);
    read(json, "isAI", isAi);
    read(json, "onOff", isConnected);
    read(json, "owner", isOwner);
    if (json["g_no"].asInt() != 0) {
        guild = Guild::create(json);
        // It travels as a text or as it is.
        guild->setEmblem(JsonDocument::copy(json["g_emblem"]));
    }
    // An AI member counts as connected and loaded at once and never as owner. This stands after
    // the reads because it has to overrule what they brought; setState later leaves that state
    // alone.
    if (!isAi) return;
    isConnected = true;
    isOwner = false;
    state = "DATALOADED";
}

void EntryMember::setState(const JsonView& json) {
    waitTime = 0;
    if (!isAi) read(json, "state", state);
}

ValueMap EntryMember::toRequest() const {
    return {{"userNo", userNo},
            {"cNo", cNo},
            {"cName", name},
            {"cLv", lv},
            {"jNo", jNo},
            {"jobSkin", jobSkin},
            {"slotNo", slotNo},
            {"isAI", isAi ? 1 : 0},
            {"state", state},
            {"onOff", isConnected ? 1 : 0},
            {"owner", isOwner ? 1 : 0},
            {"roomNo", roomNo},
            {"waitTime", waitTime}};
}

}  // namespace game
