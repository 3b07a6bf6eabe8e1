#pragma once

#include <functional>
#include <vector>

#include "lobby/WorldMap.h"

namespace game {

class RVKControlButton;

// One chapter from close by: a trail leads from dungeon to dungeon, each with its sign.
class ChapterPage : public Node {
public:
    static ChapterPage* create(const WorldMapOptions* options, int chapter, std::function<void()> onBack);

    bool init(const WorldMapOptions* options, int chapter, std::function<void()> onBack);

    // The land appears, then the dungeons drop into their places.
    void arrive(float delay);
    // The page fades, and removes itself in the end.
    void leave();
    // Draws signs and gems anew, where they stand.
    void refresh();
    // Lets the dungeons of the difficulty that is chosen now drop into their places.
    void showDungeons(float delay = 0.1f);

private:
    struct Place {
        RVKControlButton* gem = nullptr;
        Node* sign = nullptr;
    };

    void addDungeon(const Dungeon& dungeon, const DungeonSign& sign);
    void addSign(const Dungeon& dungeon, const DungeonSign& sign, Place& place);
    RVKControlButton* makeGem(const Dungeon& dungeon, const DungeonSign& sign, int number);
    Node* makeSign(const Dungeon& dungeon, const DungeonSign& sign);
    // The middle of a sign, beside its gem where it covers the least.
    Vec2 findRoom(Vec2 gem, const Node& whole, bool hasVisitors) const;
    void addTrail(Vec2 from, Vec2 to, bool isReached);

    const WorldMapOptions* _options = nullptr;
    int _chapter = 0;
    Node* _land = nullptr;
    Node* _dungeons = nullptr;  // with their trail
    RVKControlButton* _compass = nullptr;
    std::vector<Place> _places;
    std::vector<Rect> _taken;
};

}  // namespace game
