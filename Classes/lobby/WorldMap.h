#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/scene/Node.h"
#include "model/GameData.h"

namespace game {

class ChapterPage;
class WorldPage;

// The sign on a chapter's land.
struct ChapterSign {
    std::string note;  // below the name
    bool isOpen = true;
    bool isRecommended = false;
};

// The sign at a dungeon's place.
struct DungeonSign {
    enum Gem { GOLD = 1, GREEN, GREY };

    std::string name;
    Color3B color = WHITE;
    Gem gem = GOLD;
    bool isReached = true;             // the trail to it shines
    std::string status = {};           // rocks over the name
    std::vector<Node*> marks = {};     // behind the name
    std::vector<Node*> visitors = {};  // in front of the gem
};

struct WorldMapOptions {
    std::string difficulty = "NORMAL";
    std::function<ChapterSign(const ChapterInfo& chapter)> describeChapter = {};
    std::function<DungeonSign(const Dungeon& dungeon)> describeDungeon = {};
    // Asked when a chapter is touched; whoever refuses says why.
    std::function<bool(int chapter)> mayEnter = {};
    // The player has gone to a chapter, or back to the world, which is 0.
    std::function<void(int chapter)> onTravel = {};
    std::function<void(int dNo)> onTouchDungeon = {};
};

// The world with its chapters in a frame. A touch leads into a chapter, where its dungeons are; the compass leads back.
class WorldMap : public Node {
public:
    static constexpr Size SIZE{256, 212};

    static WorldMap* create(WorldMapOptions options);

    bool init(WorldMapOptions options);

    // The chapter that is shown; 0 is the world.
    int getChapter() const { return _chapter; }
    // Goes to a chapter, whether the player may enter it or not, and calls nobody.
    void showChapter(int chapter);
    // Draws the signs anew, after what they tell has changed.
    void refresh();
    void setDifficulty(const std::string& difficulty);

private:
    void onTouchChapter(int chapter);
    void goBack();

    WorldMapOptions _options;
    int _chapter = 0;
    Node* _window = nullptr;
    WorldPage* _worldPage = nullptr;
    ChapterPage* _chapterPage = nullptr;
    bool _isTravelling = false;
};

}  // namespace game
