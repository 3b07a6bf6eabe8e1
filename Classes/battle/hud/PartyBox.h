#pragma once

#include <functional>

#include "battle/unit/Unit.h"
#include "lib/Game.h"

namespace engine {
class BitmapLabel;
class Sprite;
}  // namespace engine

namespace game {

// One of the others: face, life and name, to be touched.
class PartyBox : public Node {
public:
    // The size of a box with the name below it.
    static constexpr Size SIZE{36, 53};

    static PartyBox* create(Unit* unit, std::function<void()> onClick) {
        return make<PartyBox>(unit, std::move(onClick));
    }
    bool init(Unit* unit, std::function<void()> onClick);

    Unit* getUnit() const { return _unit; }
    // Shows anew whether they are there, lead, live.
    void refresh();
    void refreshHp();
    // Counts to their revival on a dark box, until the next refresh.
    void showRevivalCount(int count);

private:
    void makeParts();
    void showFace(bool inColour);
    void showCrown(bool isOwner);
    void cover();

    RefPtr<Unit> _unit;
    Sprite* _frame = nullptr;
    Node* _face = nullptr;
    Label* _out = nullptr;
    Sprite* _plate = nullptr;
    Sprite* _bar = nullptr;
    BitmapLabel* _level = nullptr;
    Sprite* _crown = nullptr;
    Sprite* _cover = nullptr;
    BitmapLabel* _count = nullptr;
};

}  // namespace game
