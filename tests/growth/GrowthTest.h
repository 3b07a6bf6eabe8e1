#pragma once

#include <string>

#include "model/Character.h"
#include "model/Me.h"
#include "model/Player.h"
#include "support/FindText.h"
#include "support/game/GameTest.h"
#include "support/game/ServerData.h"
#include "support/game/VillageSetup.h"
#include "title/GameDocument.h"
#include "village/MenuLayer.h"
#include "village/StructureNo.h"

namespace game {

// A knight in the character's menu, with the local server's game data.
class GrowthTest : public GameTest {
protected:
    void SetUp() override {
        GameTest::SetUp();
        GameDocument::apply(JsonDocument::parse(getGameDocument()));
        loadStructures();
        player().setCharacter(Character::create(JsonDocument::parse(R"({"c_no": 5, "c_name": "Garam", "c_level": 9,
            "j_no": 1, "c_jobSkin": 1, "c_skillPoint": 2, "c_actSkill": "|1|5|0|0|", "c_pasSkill": "|0|0|0|0|0|0|0|0|",
            "c_attribute": "|-1|-1|-1|-1|"})")));
        player().setGold(1000);
        player().setDiamond(500);
        root = show(EmptyScreen::create());
    }

    static Character* me() { return myCharacter(); }

    void openTab(int tab) {
        menu = MenuLayer::create({.structureNo = STRUCTURE_CHARACTER, .tab = tab});
        root->addChild(menu);
        run(1);
    }
    // Touches the first text on the stage that begins so.
    static void tapText(const std::string& words) {
        const Label* label = findText(scene(), words);
        ASSERT_TRUE(label) << words;
        tap(label);
        run(0.6f);
    }
    static void answer(const std::string& key, int result, const std::string& members = "") {
        receive(R"({"mKey": "characterInfo", "sKey": ")" + key + R"(", "result": )" + std::to_string(result) +
                R"(, "msg": "refused")" + members + "}");
        run(0.6f);
    }

    Screen* root = nullptr;
    RefPtr<MenuLayer> menu;
};

}  // namespace game
