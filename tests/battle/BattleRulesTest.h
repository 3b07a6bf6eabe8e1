/*
 * Gives rule tests a battle of data alone, with a fake field in place of the one on the screen. A
 * test calls start first; the helpers then change units, buffs and cells, and the rules under test
 * leave their traces in sent and in the calls of the field.
 */
#pragma once

#include <algorithm>
#include <memory>
#include <string>
#include <vector>

#include "battle/unit/BattleManager.h"
#include "support/game/BattleSetup.h"
#include "support/game/FakeBattleField.h"
#include "support/game/GameTest.h"
#include "support/game/Printers.h"

namespace game {

// Rules at work in a battle that nobody shows.
class BattleRulesTest : public GameTest {
protected:
    void TearDown() override {
        // The battle goes while the fake field that it points to still exists.
        BattleManager::getInstance()->removeBattleData();
        GameTest::TearDown();
    }

    void start(std::vector<BattleSetup::Player> players, std::vector<BattleSetup::Foe> monsters) {
        BattleSetup setup;
        setup.players = std::move(players);
        setup.monsters = std::move(monsters);
        battle = setup.start();
        field = std::make_unique<FakeBattleField>();
        // The battle gets a bare pointer, so the fixture has to keep the field. Messages from
        // setting up are cleared afterwards, which leaves a test with its own.
        battle->setField(field.get());
        sent.clear();
    }

    // Static and looked up through the current battle, so lambdas without a capture can call it
    // too.
    static Hero* hero(int slot = 0) { return battleData()->getHero(slot); }
    static Monster* monster(int no = 101) { return battleData()->getMonster(no); }

    void block(Cell cell) { battle->setCost(cell, BattleGrid::BLOCKED); }

    // Builds a skill with a single level, 1, and then selects that level. Range and blast are the
    // values it holds.
    static Skill* makeSkill(int no, int range, int blast) {
        const std::string level = R"({"lv": 1, "range": )" + std::to_string(range) +
                                  R"(, "options": [{"blastRange": )" + std::to_string(blast) + "}]}";
        Skill* skill = Skill::create(
            JsonDocument::parse(R"({"skill_no": )" + std::to_string(no) + R"(, "skill_descList": [)" + level + "]}"));
        skill->setLevel(1);
        return skill;
    }

    static Buff* addBuff(Unit* unit, const char* option, int value = 0) {
        Buff* buff = Buff::create();
        // The key is the option followed by the number of buffs already there: the first
        // concentration on a unit becomes "concentration0". Callers fill in further members
        // through the returned pointer after the buff is in place.
        buff->key = std::string(option) + std::to_string(unit->getBuffList().size());
        buff->optionKey = option;
        buff->value = value;
        unit->getBuffs().addBuff(buff);
        return buff;
    }

    // The field around a cell, seen from above: the highest row first.
    static std::string draw(const std::vector<Cell>& cells, Cell centre, int radius) {
        // With a radius of 1 this gives three lines of three marks. Cells further away are not
        // drawn, so the radius must be large enough to show a stray one.
        std::string picture;
        for (int y = radius; y >= -radius; --y) {
            for (int x = -radius; x <= radius; ++x)
                picture += std::find(cells.begin(), cells.end(), centre + Cell{x, y}) == cells.end() ? '.' : '#';
            picture += '\n';
        }
        return picture;
    }

    RefPtr<BattleData> battle;
    std::unique_ptr<FakeBattleField> field;
};

}  // namespace game
