#pragma once

#include <vector>

#include "battle/scene/EntryMember.h"
#include "engine/scene/Node.h"
#include "lib/Game.h"

namespace engine {
class Label;
class Sprite;
}  // namespace engine

namespace game {

class Dungeon;

// What is shown while a battle is waited for: where it is, who is going to fight, and tips.
class EnterBattleView : public Node {
public:
    // What kind of battle it is, beside those in dungeons.
    struct Kind {
        bool isAltar = false;
        bool isArena = false;
    };

    static EnterBattleView* create() { return make<EnterBattleView>(); }
    bool init() override;

    void showDungeon(const Dungeon& dungeon, Kind kind);
    // `me` is the player among them.
    void showMembers(const std::vector<EntryMember>& members, const EntryMember* me, Kind kind);

private:
    void makeTip();
    void updateTip();
    void showSurroundings(Sprite* picture);
    void showParty(const std::vector<EntryMember>& members, const EntryMember* me);
    void showOpponents(const std::vector<EntryMember>& members, const EntryMember* me);

    Node* _ground = nullptr;
    Node* _board = nullptr;
    Label* _tip = nullptr;
    Node* _boxes = nullptr;
};

}  // namespace game
