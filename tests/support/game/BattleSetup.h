/*
 * Turns a few plain values into a running battle. The nested structs hold what a test chooses, and
 * their defaults already give one hero and one monster. `getDetail` passes them through the
 * `describe` overloads into one JSON text, and `start` parses that text into fresh battle data. A
 * fighter's place in `players` or `opponents` settles its slot, and the slot settles its character
 * number and level. `start` also replaces the global player's character, so that it matches the
 * hero in slot 0.
 */
#pragma once

#include <string>
#include <vector>

#include "battle/unit/BattleManager.h"
#include "battle/unit/Hero.h"
#include "battle/unit/Monster.h"
#include "lib/JsonValues.h"
#include "model/Player.h"

namespace game {

// A battle in a few words. `start` makes the running battle of it, by way of the detail that the server would send.
struct BattleSetup {
    // An item at hand: those in slots -100 to -103 are potions, the one in slot -9 is a rune.
    struct Holding {
        // Only -9 is treated specially when the item is described; an item in any other slot is
        // sent as a potion.
        int slot = -100;
        int kind = 1;
        int count = 5;
        // Travels as `buffGroup` inside the item's description, not as a member of the item
        // itself.
        int group = 1;
    };
    struct Player {
        std::string name = "Garam";
        // In the same row as the default monster, six cells to its left: 50 against 56.
        Cell cell{50, 36};
        // Half of MAX_HP, which leaves room for both a loss and a healing to show.
        int hp = 500;
        int job = 1;
        bool isConnected = true;
        std::vector<Holding> items{};
    };
    struct Foe {
        // Also the key in `monsterData`, so each monster of a setup needs a number of its own.
        int no = 101;
        Cell cell{56, 36};
        int hp = 100;
        int kind = 1;  // the number of its pictures
        std::string name = "Boar";
        int size = 1;
        float scale = 1;
        // How far it sees and walks about; by default it stands still and lets everyone be.
        int sight = 0;
        int roam = 0;
    };

    // By slot; the first one is this device's own.
    std::vector<Player> players{Player{}};
    std::vector<Foe> monsters{Foe{}};
    // From slot 5 on, played by the server; they make it an arena.
    std::vector<Player> opponents{};
    // Compared with the slot of each player and opponent; a value that matches none leaves the
    // battle without an owner.
    int owner = 0;
    int dungeon = 1;
    bool isTutorial = false;
    bool isAltar = false;
    // Raw JSON that goes into the detail unquoted, so it has to be a complete JSON value by
    // itself.
    std::string tileObjects = "[]";

    // Shared by heroes and monsters; the default monster therefore begins with 100 of 1000.
    static constexpr int MAX_HP = 1000;
    static constexpr int FIRST_NUMBER = 1001;  // of the first player's character

    BattleData* start() const {
        Character* me = Character::create();
        // The same number that `describe` gives slot 0 (1001 + 0), which ties the signed-in
        // character to the first player.
        me->setNo(FIRST_NUMBER);
        player().setCharacter(me);
        BattleData* battle = BattleManager::getInstance()->createBattleData();
        battle->setArena(!opponents.empty());
        battle->setBattleData(JsonDocument::parse(getDetail()));
        return battle;
    }

    std::string getDetail() const {
        ValueMap users;
        for (size_t slot = 0; slot < players.size(); ++slot)
            users.set(std::to_string(slot), describe(players[slot], static_cast<int>(slot)));
        // Opponents are numbered on from the hero limit: with a limit of 5 the first gets slot 5,
        // character number 1006 and level 17.
        for (size_t i = 0; i < opponents.size(); ++i) {
            const int slot = BattleData::HERO_SLOT_LIMIT + static_cast<int>(i);
            ValueMap opponent = describe(opponents[i], slot);
            opponent.set("isAI", 1);
            users.set(std::to_string(slot), opponent);
        }
        ValueMap foes;
        for (const Foe& foe : monsters) foes.set(std::to_string(foe.no), describe(foe));
        std::string detail = mapToJson({{"isTutorial", isTutorial ? 1 : 0},
                                        {"isAltar", isAltar ? 1 : 0},
                                        {"roomNo", 7},
                                        {"currentTime", 12000},
                                        {"d_no", dungeon},
                                        {"d_name", "Meadow"},
                                        {"difficulty", "NORMAL"},
                                        {"userData", users},
                                        {"monsterData", foes}});
        // Position 1 is just behind the opening brace, so the text then begins with
        // {"tileObjectInfo": [], and goes on with the other members. The comma at the end is right
        // only because the map above is never empty.
        return detail.insert(1, "\"tileObjectInfo\": " + tileObjects + ",");
    }

private:
    static ValueMap describe(const Holding& item) {
        const bool isRune = item.slot == -9;
        return {{"i_no", item.kind},
                {"i_imgNo", item.kind},
                {"i_name", isRune ? "Shining Rune" : "Potion"},
                {"i_type", isRune ? "EQUIP" : "USE"},
                {"i_part", isRune ? "RUNE" : "NONE"},
                {"i_isBundle", isRune ? 0 : 1},
                {"i_grade", 2},
                {"i_baseAbil", 20},
                {"i_slotNo", item.slot},
                {"i_cnt", item.count},
                {"i_desc", ValueMap{{"desc", "Restores 100 health at once, and some more while the fight goes on."},
                                    {"buffGroup", item.group},
                                    {"coolTime", 10}}}};
    }

    // Not static like the other two, because it compares the slot with `owner`. Number and level
    // both grow with the slot, which keeps the heroes apart: slot 2 gives 1003 and level 14.
    ValueMap describe(const Player& player, int slot) const {
        ValueList items;
        for (const Holding& item : player.items) items.push_back(describe(item));
        return {{"c_no", FIRST_NUMBER + slot},
                {"c_name", player.name},
                {"c_level", 12 + slot},
                {"j_no", player.job},
                {"c_jobSkin", player.job},
                {"c_attSpd", 120},
                {"c_castSpd", 60},
                {"c_moveSpd", 120},
                {"c_actSkill", "|3|2|1|1|"},
                {"slotNo", slot},
                {"x", player.cell.x},
                {"y", player.cell.y},
                {"hp", player.hp},
                {"maxHp", MAX_HP},
                {"mp", 200},
                {"maxMp", 300},
                {"itemList", items},
                {"owner", slot == owner ? 1 : 0},
                {"onOff", player.isConnected ? 1 : 0}};
    }

    static ValueMap describe(const Foe& foe) {
        return {{"m_no", foe.no},       {"m_imgNo", foe.kind}, {"m_name", foe.name},
                {"m_level", 5},         {"m_size", foe.size},  {"m_scale", static_cast<double>(foe.scale)},
                {"m_sight", foe.sight}, {"m_roam", foe.roam},  {"m_attRange", 1},
                {"m_attSpeed", 100},    {"m_castSpeed", 50},   {"m_moveSpeed", 100},
                {"m_impactFrame", 5},   {"x", foe.cell.x},     {"y", foe.cell.y},
                {"hp", foe.hp},         {"maxHp", MAX_HP},     {"mp", 100}};
    }
};

}  // namespace game
