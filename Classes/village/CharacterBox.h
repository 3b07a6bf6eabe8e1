#pragma once

#include "engine/scene/Node.h"
#include "lib/Game.h"

namespace game {

class CountBubble;
class Character;
class VillageScene;

// The player's character in the village's corner: a touch on the face opens its menu, one on the rest explains the
// bars. Below it a bubble reminds of skill points.
class CharacterBox : public Node {
public:
    static constexpr Size SIZE{160, 60};

    static CharacterBox* create(VillageScene* village) { return make<CharacterBox>(village); }
    bool init(VillageScene* village);

    // Shows the character as it is now.
    void refresh();

private:
    void showFace(const Character& me);
    void showFacts(const Character& me);
    void remindOfSkillPoints(int count);
    void explain();

    VillageScene* _village = nullptr;
    Node* _face = nullptr;
    Node* _facts = nullptr;
    Node* _reminder = nullptr;
    CountBubble* _skillPoints = nullptr;
};

}  // namespace game
