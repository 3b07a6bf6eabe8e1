/*
 * Puts a test into a village that is ready for use: SetUp() marks the guides as read, creates the
 * character, shows the scene and answers its request for the buildings. Tests then open a
 * building's menu and check the request that this or a later tap sends.
 */
#pragma once

#include <string>

#include "model/Character.h"
#include "model/GameData.h"
#include "model/Player.h"
#include "model/Structure.h"
#include "model/StructureNo.h"
#include "support/FindText.h"
#include "support/game/GameTest.h"
#include "toolkit/Alert.h"
#include "village/MenuLayer.h"
#include "village/VillageScene.h"

namespace game {

// A player of number 5 in the village, whose buildings stand and whose guides have been read.
class VillageTest : public GameTest {
protected:
    void SetUp() override {
        GameTest::SetUp();
        for (const char* guide : {"VillageGuide", "guildGuide", "honorGuide", "achievementGuide"})
            Settings::getInstance()->setBool(guide, true);
        me = Character::create();
        me->setNo(5);
        player().setCharacter(me);
        village = show(make<VillageScene>(std::string()));
        std::string structures;
        // Only number 0 goes without a comma in front, so the list is valid JSON only if it starts
        // there.
        for (int no = STRUCTURE_CHARACTER; no <= STRUCTURE_FRING; ++no)
            structures += (no ? ", " : "") + (R"({"s_isEnable": true, "s_subTabList": ["", "a", "b", "c", "d", "e"],
                "s_grade": 1, "s_no": )" + std::to_string(no) +
                                              "}");
        answer("getStructureList", R"({"structureList": [)" + structures + "]}");
    }
    void TearDown() override {
        // The player and the game data outlive a test, so what one leaves there would reach the
        // next.
        GameTest::TearDown();
        player().setStructureList({});
        player().setGuildPeopleList({});
        player().clearVillageCounts();
        gameData().setGameConfig({});
    }

    void openMenu(int structureNo, int tab) {
        village->openMenu(structureNo, tab);
        // Gives the menu a second to open before a test looks at it.
        run(1);
    }

    // The key of the last request, and what it says of a member.
    std::string lastSent(const char* member = "none") const { return lastKey() + " " + lastRequest()[member].asText(); }

    RefPtr<Character> me;
    VillageScene* village = nullptr;
};

}  // namespace game
