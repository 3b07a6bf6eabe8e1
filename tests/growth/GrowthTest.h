/*
 * Gives the growth tests a logged-in character with known levels, points and money, and a way to
 * open its menu on a chosen tab. SetUp runs before each test, which then calls openTab and feeds
 * the page its answers.
 */
#pragma once

#include <string>

#include "model/Character.h"
#include "model/Me.h"
#include "model/Player.h"
#include "model/StructureNo.h"
#include "support/game/EmptyScreenTest.h"
#include "support/game/ServerData.h"
#include "support/game/VillageSetup.h"
#include "title/GameDocument.h"
#include "village/MenuLayer.h"

namespace game {

// A knight in the character's menu, with the local server's game data.
class GrowthTest : public EmptyScreenTest {
protected:
    void SetUp() override {
        EmptyScreenTest::SetUp();
        GameDocument::apply(JsonDocument::parse(getGameDocument()));
        loadStructures();
        // c_actSkill lists levels: the first two skills stand at 1 and 5, so 6 points are spent
        // and 2 are left. A -1 in c_attribute is a skill without a talent.
        player().setCharacter(Character::create(JsonDocument::parse(R"({"c_no": 5, "c_name": "Garam", "c_level": 9,
            "j_no": 1, "c_jobSkin": 1, "c_skillPoint": 2, "c_actSkill": "|1|5|0|0|", "c_pasSkill": "|0|0|0|0|0|0|0|0|",
            "c_attribute": "|-1|-1|-1|-1|"})")));
        player().setGold(1000);
        player().setDiamond(500);
    }

    static Character* me() { return myCharacter(); }

    // Adds a menu without removing the one before, so a test that calls this repeatedly must take
    // the old one off the root itself.
    void openTab(int tab) {
        menu = MenuLayer::create({.structureNo = STRUCTURE_CHARACTER, .tab = tab});
        root->addChild(menu);
        run(1);
    }

    RefPtr<MenuLayer> menu;
};

}  // namespace game
