#pragma once

#include <functional>
#include <vector>

#include "lobby/WorldMap.h"
#include "model/GameData.h"

namespace engine {
class Label;
}

namespace game {

// The whole world, with a sign on each chapter's land and clouds over those that are closed.
class WorldPage : public Node {
public:
    static WorldPage* create(const WorldMapOptions* options, std::function<void(int chapter)> onTouch);

    bool init(const WorldMapOptions* options, std::function<void(int chapter)> onTouch);

    void refresh();
    // The world grows towards the chapter's corner and fades away.
    void zoomInto(int chapter, std::function<void()> arrived);
    void zoomOut(std::function<void()> arrived);

private:
    struct Place {
        int chapter = 0;
        bool isOpen = true;
        std::vector<Label*> labels;
    };

    void addChapter(const ChapterInfo& info);
    Node* makeSign(const ChapterInfo& info, const ChapterSign& sign, Place& place);
    // Lights a chapter's land up; 0 is none.
    void light(int chapter);

    const WorldMapOptions* _options = nullptr;
    std::function<void(int)> _onTouch;
    std::vector<Place> _places;
};

}  // namespace game
