#pragma once

#include <string>
#include <vector>

#include "engine/base/Types.h"
#include "lib/Game.h"

namespace engine {
class Node;
}

namespace game {

class Dungeon;

// Where a player wants to fight, as far as they have decided.
struct DungeonChoice {
    static constexpr int NONE = -1;
    static constexpr int ALL = 0;  // where rooms are searched

    std::string difficulty = "NORMAL";  // empty for all
    int chapter = NONE;
    int dNo = NONE;

    static DungeonChoice of(const Dungeon& dungeon);
    // The choice of the player's character when they last went into a dungeon.
    static DungeonChoice recall();
    void remember() const;

    bool isHero() const { return difficulty == "HERO"; }
    // The chosen dungeon; null without one, and for one that this version of the game doesn't know.
    Dungeon* getDungeon() const;

    // The parts of the choice as the player reads them.
    std::string getDifficultyName() const;
    std::string getChapterName() const;
    std::string getDungeonName() const;
};

// Difficulty, chapter and dungeon below each other, each behind its golden caption.
Node* makeChoiceLines(const DungeonChoice& choice, float width, float gap = 4);
// Difficulty, chapter and dungeon as three plain sentences, in which a decided chapter and dungeon may stand out.
std::vector<Node*> makeChoiceLabels(const DungeonChoice& choice, float fontSize, float width,
                                    Color3B decidedColor = WHITE);
// The same sentences for the altar of honor, of which nobody knows where it leads.
std::vector<Node*> makeAltarLabels(float fontSize);

}  // namespace game
