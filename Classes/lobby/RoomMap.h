#pragma once

#include <functional>
#include <utility>

#include "engine/scene/Node.h"
#include "lib/Game.h"
#include "lobby/RoomInfo.h"

namespace engine {
class Sprite;
}

namespace game {

class RVKControlButton;

// Where a room's battle will be: the chapter, a view of the dungeon and the boss who waits there.
class RoomMap : public Node {
public:
    static constexpr Size SIZE{192, 107};

    // The view is a button for those who may choose another dungeon.
    static RoomMap* create(std::function<void()> onClick) { return make<RoomMap>(std::move(onClick)); }
    bool init(std::function<void()> onClick);

    // Without a dungeon, nobody knows yet where it will be.
    void showDungeon(const Dungeon* dungeon, ChannelKind kind);
    void showArena(const Dungeon* dungeon);
    void setEditable(bool isEditable);

private:
    void clear();
    void addView(Sprite* picture);
    void addBoss(const Dungeon* dungeon, bool isSecret);

    std::function<void()> _onClick;
    Node* _content = nullptr;
    RVKControlButton* _view = nullptr;
    Node* _hint = nullptr;
};

}  // namespace game
