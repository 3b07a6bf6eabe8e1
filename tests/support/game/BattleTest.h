/*
 * Puts a battle on the screen of the test game and gives access to its units and to what it sends.
 * `SetUp` registers a single dungeon, and `start` then builds the battle data, shows an empty
 * battle screen and lays the battle layer over it. Units and messages can be looked up after that.
 * The battle data, the dungeons and the entry are reached through global accessors, so `TearDown`
 * resets them for the next test.
 */
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "battle/model/BattleEntry.h"
#include "battle/scene/BattleLayer.h"
#include "battle/unit/BattleManager.h"
#include "model/Dungeon.h"
#include "model/GameData.h"
#include "support/game/BattleSetup.h"
#include "support/game/GameTest.h"

namespace game {

// A running battle without a server.
class BattleTest : public GameTest {
protected:
    // Equals both `d_boss` of the dungeon below and the default number of a monster in
    // BattleSetup.
    static constexpr int BOSS = 101;

    void SetUp() override {
        GameTest::SetUp();
        gameData().setDungeons({Dungeon::create(JsonDocument::parse(R"({"d_no": 1, "d_imgNo": 1, "d_boss": 101})"))});
    }

    void TearDown() override {
        GameTest::TearDown();
        BattleManager::getInstance()->removeBattleData();
        gameData().setDungeons({});
        battleEntry() = ENTRY_FROM_ROOM;
    }

    void start(const BattleSetup& setup = {}) {
        battle = setup.start();
        show(EmptyScreen::create(ScreenRole::BattleScene));
        layer = show(BattleLayer::create());
        // Drops what was sent while the battle opened, so that tests see only what follows.
        sent.clear();
    }

    static Hero* hero(int slot) { return battleData()->getHero(slot); }
    static Monster* monster(int no = BOSS) { return battleData()->getMonster(no); }

    // The reports of that type, and the requests of that key, since the last `sent.clear()`.
    std::vector<JsonDocument> reports(std::string_view type) const { return findSent("type", type); }
    std::vector<JsonDocument> requests(std::string_view key) const { return findSent("sKey", key); }

    // Compares as text, so a numeric type is asked for by its digits, such as "12". The matches
    // keep the order in which they were sent; without one the list is empty.
    std::vector<JsonDocument> findSent(const char* member, std::string_view value) const {
        std::vector<JsonDocument> found;
        for (const std::string& text : sent) {
            JsonDocument request = readRequest(text);
            if (request[member].asText() == value) found.push_back(std::move(request));
        }
        return found;
    }

    RefPtr<BattleData> battle;
    // Null until `start` has run.
    BattleLayer* layer = nullptr;
};

}  // namespace game
