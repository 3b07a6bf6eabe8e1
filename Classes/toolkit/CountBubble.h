#pragma once

#include "engine/scene/Node.h"
#include "lib/Game.h"

namespace engine {
class Label;
class Sprite;
class NinePatch;
}  // namespace engine

namespace game {

// The small red bubble that counts what is new. Placed by its centre, from which it grows; gone at 0.
class CountBubble : public Node {
public:
    static constexpr int ATTENTION = -100;  // "!"
    static constexpr int NEW = -200;        // "N"

    static CountBubble* create(int count = 0);

    bool init(int count);

    void setCount(int count);
    int getCount() const { return _count; }

private:
    int _count = 0;
    NinePatch* _left = nullptr;
    NinePatch* _middle = nullptr;
    NinePatch* _right = nullptr;
    Label* _label = nullptr;
};

}  // namespace game
