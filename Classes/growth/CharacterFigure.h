#pragma once

#include <string>

#include "engine/scene/Node.h"
#include "model/Character.h"
#include "toolkit/Narration.h"

namespace engine {
class Sprite;
}

namespace game {

// A character in the middle of its sheet: the figure in its light, its guild, job, honour and badge. Touched, it says
// something and tells what its badge does.
class CharacterFigure : public Node {
public:
    static CharacterFigure* create() { return make<CharacterFigure>(); }

    bool init() override;
    // Shows a character as the server describes it.
    void show(const JsonView& json);

private:
    struct Badge {
        int level = 0;
        std::string name;
        int value = 0;
        int optionNo = 0;  // of the kinds of bonuses
    };

    void addGuild();
    void addTexts();
    void speak();
    void describeBadge();

    RefPtr<Character> _character;
    Badge _badge;
    Node* _shown = nullptr;  // all that changes with the character
    Sprite* _badgePicture = nullptr;
    Node* _description = nullptr;
    Narration _narration;
};

}  // namespace game
