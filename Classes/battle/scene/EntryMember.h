#pragma once

#include <string>

#include "engine/base/Value.h"
#include "lib/JsonView.h"
#include "model/Guild.h"

namespace game {

// Somebody who is going to fight, while the battle waits for them.
struct EntryMember {
    int userNo = 0;
    int cNo = 0;
    std::string name;
    int lv = 0;
    int jNo = 0;
    int jobSkin = 0;
    int slotNo = 0;
    int roomNo = 0;
    bool isAi = false;  // played by the server
    bool isConnected = false;
    bool isOwner = false;
    // How far they are: "READY", "INBATTLE", "DATALOADED" or "DELAY".
    std::string state = "DELAY";
    // How many seconds the member has given no sign.
    int waitTime = 0;
    RefPtr<Guild> guild;

    bool isLoaded() const { return state == "DATALOADED"; }
    // Takes in who it is, and whether they are connected. What is missing stays.
    void setJsonData(const JsonView& json);
    // Takes in how far they are; their time begins anew.
    void setState(const JsonView& json);
    ValueMap toRequest() const;
};

}  // namespace game
