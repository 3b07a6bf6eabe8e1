#pragma once

#include <algorithm>
#include <functional>
#include <string>
#include <vector>

#include "battle/model/CellPlaces.h"
#include "battle/rules/SkillShapes.h"
#include "battle/scene/BattleEnd.h"
#include "battle/scene/BattleLayer.h"
#include "battle/unit/BattleManager.h"
#include "engine/base/Director.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"
#include "lib/JsonValues.h"
#include "model/Player.h"
#include "model/SkillNumbers.h"
#include "network/NetworkManager.h"
#include "support/ChildProcess.h"
#include "support/game/GameTest.h"
#include "title/GameDocument.h"

namespace game {

// Who fights where; a level of 0 is the dungeon's.
struct SoloFight {
    int job = 1;
    int dungeon = 1;
    int level = 0;
    std::string gear = "usual";
    // With one, the hero begins so many cells from the boss, who has lost most of its strength.
    int distance = 0;
};

// A battle as it is played: the game on one side of a pipe, the local server's battle on the other.
class SoloBattle {
public:
    static constexpr float FRAME = 1 / 30.f;

    explicit SoloBattle(const SoloFight& fight)
        : _server({"node", engine::getProjectPath("server/support/soloBattle.js"), describe(fight)}) {
        constexpr int USER_NO = 7;
        constexpr int CHARACTER_NO = 1;
        Files::getInstance()->setWritablePath(engine::getProjectPath("build/download/"));
        Settings::getInstance()->setInt("userNo", USER_NO);
        Character* character = Character::create();
        character->setNo(CHARACTER_NO);
        player().setCharacter(character);
        NetworkManager::getInstance()->setWire([this](const std::string& request) { _requests.push_back(request); });

        GameDocument::apply(JsonDocument::parse(_server.readLine()));
        battle = BattleManager::getInstance()->createBattleData();
        listen([this](const std::string& part) { battle->setBattleData(JsonDocument::parse(part)); });
        Scene* scene = Director::getInstance()->getRunningScene();
        scene->addChild(EmptyScreen::create(ScreenRole::BattleScene));
        layer = BattleLayer::create();
        scene->addChild(layer);
    }
    ~SoloBattle() { NetworkManager::getInstance()->setWire({}); }
    SoloBattle(const SoloBattle&) = delete;
    SoloBattle& operator=(const SoloBattle&) = delete;

    // A frame on both sides.
    void runFrame() {
        Director::getInstance()->step(FRAME);
        for (std::string& request : std::exchange(_requests, {})) {
            std::replace(request.begin(), request.end(), '\n', ' ');
            if (onRequest) onRequest(JsonDocument::parse(request.substr(0, request.size() - 3)));
            _server.writeLine(request);
        }
        _server.writeLine("TICK " + std::to_string(FRAME * 1000));
        listen([this](const std::string& message) {
            if (onMessage) onMessage(JsonDocument::parse(message));
            NetworkManager::getInstance()->onMessage(message);
        });
        time += FRAME;
    }

    // Puts the hero on a cell.
    void put(Cell cell) { _server.writeLine("PUT " + std::to_string(cell.x) + " " + std::to_string(cell.y)); }

    Hero& me() const { return *battle->getMyHero(); }
    Monster& boss() const { return *battle->getMonster(battle->getBossNo()); }
    bool isOver() const { return layer->getEnd().isOver(); }

    // Whether something that a monster casts is going to strike there, as far as its marks tell.
    bool isMarked(Cell cell) const {
        const auto& monsters = battle->getAllMonsters();
        return std::any_of(monsters.begin(), monsters.end(), [&](const auto& entry) {
            Monster* monster = entry.second;
            const Skill* skill = monster->getSelectedSkill();
            if (!monster->isCasting() || monster->isDead() || !skill) return false;
            if (monster->getBlastBoard().getMarks().empty()) return false;
            // These marks are where nothing strikes.
            return isOnMark(*monster, cell) != (skill->getNo() == SKILL_RAIN_OF_FIRE);
        });
    }

    // Where the hero can go and the test holds; nowhere when it doesn't hold anywhere near.
    template <class Test>
    Cell findNearest(const Test& test) const {
        for (int ring = 1; ring < 15; ++ring)
            for (const Cell cell : ringAround(me().getCell(), ring))
                if (battle->getGrid().isFree(cell) && !battle->isTaken(cell) && test(cell)) return cell;
        return {};
    }

    RefPtr<BattleData> battle;
    BattleLayer* layer = nullptr;
    float time = 0;
    // Reports that one side made no sense to the other.
    std::vector<std::string> faults;
    // What the game tells the server, and the other way round.
    std::function<void(const JsonDocument&)> onRequest;
    std::function<void(const JsonDocument&)> onMessage;

private:
    static std::string describe(const SoloFight& fight) {
        ValueMap options{
            {"job", fight.job}, {"dungeon", fight.dungeon}, {"gear", fight.gear}, {"distance", fight.distance}};
        if (fight.level > 0) options.set("level", fight.level);
        std::string text = mapToJson(options);
        std::replace(text.begin(), text.end(), '\n', ' ');
        return text;
    }

    // Some marks are left out where somebody stands, so that those around them count.
    bool isOnMark(Monster& monster, Cell cell) const {
        const auto& marks = monster.getBlastBoard().getMarks();
        const auto has = [&](Cell place) {
            return std::any_of(marks.begin(), marks.end(),
                               [&](const auto& mark) { return cellAt(mark->getPosition()) == place; });
        };
        constexpr Cell CORNERS[] = {{1, 1}, {1, -1}, {-1, 1}, {-1, -1}};
        return has(cell) ||
               (battle->isTaken(cell) && std::any_of(std::begin(CORNERS), std::end(CORNERS), [&](Cell way) {
                    return has(cell + way) && has(cell + Cell{way.x, 0}) && has(cell + Cell{0, way.y});
                }));
    }

    template <class F>
    void listen(F hear) {
        for (std::string line = _server.readLine(); !line.empty(); line = _server.readLine()) {
            if (line.find(R"("sKey":"fault")") != std::string::npos)
                faults.push_back(line);
            else
                hear(line);
        }
    }

    engine::ChildProcess _server;
    std::vector<std::string> _requests;
};

}  // namespace game
