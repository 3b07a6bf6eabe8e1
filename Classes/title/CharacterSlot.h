#pragma once

#include <functional>

#include "engine/scene/Node.h"
#include "lib/Game.h"

namespace engine {
class ParticleSystem;
class Sprite;
}  // namespace engine

namespace game {

class Character;
class RVKControlButton;

// One of the three places of a page: a plate with what is known of the character, and their figure below it.
class CharacterSlot : public Node {
public:
    enum class State { Taken, Empty, ForSale, Locked };

    static CharacterSlot* create(State state, Character* character, std::function<void()> onClick);

    bool init(State state, Character* character, std::function<void()> onClick);

    State getState() const { return _state; }
    // The chosen character breathes in the light; the others wait in the shade.
    void setSelected(bool selected);
    bool isSelected() const { return _selected; }
    // Whether a touch at a point means this place's figure.
    bool isFigureAt(Vec2 stagePoint) const { return _figure->containsStagePoint(stagePoint); }
    void setTouchable(bool touchable);

private:
    void makePlate(std::function<void()> onClick);
    void makeCharacterPlate();
    void makeFigure();
    void refreshFigure();
    void addLights();

    RefPtr<Character> _character;
    RVKControlButton* _plate = nullptr;
    Node* _cover = nullptr;
    Node* _figure = nullptr;
    Node* _lights = nullptr;
    State _state = State::Locked;
    bool _selected = false;
};

}  // namespace game
