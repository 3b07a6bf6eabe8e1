#pragma once

#include <string>

#include "core/JsonView.h"
#include "engine/base/Value.h"
#include "model/Guild.h"

namespace game {

// Somebody who is going to fight, while the battle waits for him.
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
    // How far he is: "READY", "INBATTLE", "DATALOADED" or "DELAY".
    std::string state = "DELAY";
    // For how many seconds he has given no sign.
    int waitTime = 0;
    RefPtr<Guild> guild;

    bool isLoaded() const { return state == "DATALOADED"; }
    // Takes in who it is, and whether he is connected. What is missing stays.
    void setJsonData(const JsonView& json);
    // Takes in how far he is; his time begins anew.
    void setState(const JsonView& json);
    ValueMap toRequest() const;
};

}  // namespace game
