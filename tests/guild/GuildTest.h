#pragma once

#include "guild/GuildPage.h"
#include "model/Guild.h"
#include "support/game/VillageTest.h"

namespace game {

// A player in the village, at the guild's building.
class GuildTest : public VillageTest {
protected:
    void joinGuild(int no) const {
        me->setGuild(Guild::create(JsonDocument::parse(R"({"g_no": )" + std::to_string(no) + "}")));
    }
    void open(int tab) {
        openMenu(STRUCTURE_GUILD, tab);
        sent.clear();
    }
};

}  // namespace game
