#pragma once

#include <functional>
#include <string>
#include <utility>

#include "engine/scene/Node.h"
#include "lib/Game.h"

namespace game {

class Hero;
class Character;

// A player's character that strolls through the village by itself. Its place is where its feet are.
class MapPerson : public Node {
public:
    // Tells whether it may go to a place.
    using IsOpen = std::function<bool(const MapPerson* person, Vec2 place)>;

    static MapPerson* create(Character* character, IsOpen isOpen) {
        return make<MapPerson>(character, std::move(isOpen));
    }
    bool init(Character* character, IsOpen isOpen);

    // Decodes its pictures beside the frames; then it appears.
    void appear(std::function<void()> done);
    bool isHere() const { return _sign != nullptr; }
    // Fits the name and the bubble to the zoom at which the map is shown now.
    void setSignScale(float scale);

    int getNo() const;
    // Whether it still looks like that character.
    bool looksLike(const Character& character) const;
    // Whether a finger that points to that place of the map means it.
    bool isAt(Vec2 place) const;

    // Lets it lie on the ground for a while, with a cry. One who lies there already doesn't notice.
    void fall();
    bool isLying() const;
    // Shows what it says in a bubble, in place of what it said before.
    void talk(const std::string& words);

protected:
    MapPerson();
    ~MapPerson() override;

private:
    void addPictures();
    void addName();
    void actRandomly();
    void stroll();
    void wait(float seconds);
    void actNext(float seconds);

    RefPtr<Hero> _unit;
    IsOpen _isOpen;
    Node* _sign = nullptr;
    Node* _bubble = nullptr;
    float _signScale = 1;
};

}  // namespace game
