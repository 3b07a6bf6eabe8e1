#pragma once

#include "engine/scene/Node.h"
#include "lobby/DungeonChoice.h"

namespace game {

class Monster;

// What awaits the player in the dungeon of their choice: its picture, its monsters and the boss.
class DungeonSummary : public Node {
public:
    static constexpr Size SIZE{138, 227};

    static DungeonSummary* create() { return make<DungeonSummary>(); }

    bool init() override;

    // `dungeon` is the one to be fought, which in the challenge of the day isn't the chosen one. It may be null.
    void show(const DungeonChoice& choice, const Dungeon* dungeon);

private:
    void addPicture(const Dungeon* dungeon);
    void addMonsters(const Dungeon& dungeon);
    void addBoss(const Dungeon* dungeon, bool isHero);

    Node* _content = nullptr;
};

}  // namespace game
