#pragma once

#include "growth/ItemPlaces.h"

namespace game {

class CharacterFigure;

// A character's sheet: who it is, what it wears and how strong it is. It shows what it is told and asks for nothing.
class CharacterSheet : public Node {
public:
    static constexpr Size SIZE{185.5f, 265};

    static CharacterSheet* create(TapItem onTapItem) { return make<CharacterSheet>(std::move(onTapItem)); }

    bool init(TapItem onTapItem);

    // The character as the server describes it.
    void show(const JsonView& character);
    // Puts on what is listed, in place of what was there.
    void wear(const JsonView& items);

private:
    Node* _title = nullptr;
    CharacterFigure* _figure = nullptr;
    ItemPlaces* _worn = nullptr;
};

}  // namespace game
