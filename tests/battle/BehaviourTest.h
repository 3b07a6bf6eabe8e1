/*
 * Lets units act on their own in a battle built from JSON, with a fake field that records their
 * requests. Skills and effects are set in the global game data, start brings in the units, and
 * after each action a test collects the results with takeCalls and takeReports. Both empty what
 * they read, so each call sees only what is new.
 */
#pragma once

#include <gmock/gmock.h>

#include <string>
#include <vector>

#include "battle/unit/BattleManager.h"
#include "model/Effect.h"
#include "model/GameData.h"
#include "model/Player.h"
#include "support/game/FakeBattleField.h"
#include "support/game/GameTest.h"

namespace game {

// Units on a battlefield that only writes down what they ask for. This client is the owner's, its player has slot 0.
class BehaviourTest : public GameTest {
protected:
    static constexpr int BOAR = 101;

    void SetUp() override {
        GameTest::SetUp();
        // The player gets a character of their own before any battle is created, and the map hangs
        // in the scene so that units can stand on it.
        player().setCharacter(Character::create(parse(R"({"c_no": 1})")));
        scene()->addChild(field.map);
    }
    void TearDown() override {
        // The fixture lets go of the battle before the manager removes it. Skills and effects
        // outlive a test because they are global, so they are emptied for the next one.
        battle = nullptr;
        BattleManager::getInstance()->removeBattleData();
        gameData().setSkills({});
        gameData().setEffects({});
        GameTest::TearDown();
    }

    static JsonDocument parse(const std::string& json) { return JsonDocument::parse(json); }

    // Both arguments are the inside of a JSON object, without its braces, which are added here. An
    // empty string therefore means no units of that kind.
    void start(const std::string& users, const std::string& monsters) {
        battle = BattleManager::getInstance()->createBattleData();
        battle->setBattleData(parse(R"({"difficulty": "NORMAL", "currentTime": 9000, "userData": {)" + users +
                                    R"(}, "monsterData": {)" + monsters + "}}"));
        const auto enter = [this](Unit* unit) {
            unit->setField(&field);
            unit->standOnMap(field.map, 0);
            // The dead keep their state; waiting would set them on their feet again.
            if (!unit->isDead()) unit->wait();
        };
        for (const auto& [slot, hero] : battle->getAllHeroes()) enter(hero);
        for (const auto& [no, monster] : battle->getAllMonsters()) {
            enter(monster);
            // Each monster knows all the heroes from the start with an aggro of 0, so none of them
            // is preferred.
            for (const auto& [slot, hero] : battle->getAllHeroes()) monster->getAggro()[slot] = {hero, 0};
        }
        // Only the messages are dropped. Calls noted by the field stay until takeCalls fetches
        // them.
        sent.clear();
    }

    // Effects that need no downloaded picture.
    static void setEffects(const std::string& effects) { gameData().setEffects(readRecords<Effect>(parse(effects))); }
    // Replaces the whole set of skills, so one call has to contain all that a test needs.
    static void setSkills(const std::string& skills) { gameData().setSkills(readRecords<Skill>(parse(skills))); }

    Hero* hero(int slot = 0) const { return battle->getHero(slot); }
    Monster* boar(int no = BOAR) const { return battle->getMonster(no); }

    // What the battlefield was asked for since the last time.
    std::vector<std::string> takeCalls() { return std::exchange(field.calls, {}); }
    // The reports of that type since the last time.
    std::vector<JsonDocument> takeReports(std::string_view type) {
        std::vector<JsonDocument> found;
        // Takes all the messages at once, so reports of other types are lost with this call.
        for (const std::string& text : std::exchange(sent, {})) {
            // A recorded message ends with three characters that do not belong to the JSON and
            // have to be cut off before parsing.
            JsonDocument report = parse(text.substr(0, text.size() - 3));
            if (report["type"].asText() == type) found.push_back(std::move(report));
        }
        return found;
    }

    // Units hold a bare pointer to this field, so it has to outlast them; TearDown removes the
    // battle first.
    FakeBattleField field;
    RefPtr<BattleData> battle;
};

}  // namespace game
