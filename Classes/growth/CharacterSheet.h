#pragma once

#include "growth/ItemPlaces.h"

namespace game {

class Character;
class CharacterFigure;
class StatisticsPanel;

struct SheetOptions {
    TapItem onTapWorn;
    TapItem onTapReady = {};  // only the player's own sheet opens its quick slots
    bool showsSkills = false;
};

// A character's sheet: who it is, what it wears and how strong it is. It shows what it is told and asks for nothing.
class CharacterSheet : public Node {
public:
    static constexpr Size SIZE{185.5f, 265};
    static constexpr Size SIZE_WITH_SKILLS{373, 265};
    static constexpr int FIRST_QUICK_SLOT = -100;  // `Item::getSlotNo`; the next ones count down

    static CharacterSheet* create(SheetOptions options) { return make<CharacterSheet>(std::move(options)); }

    bool init(SheetOptions options);

    // The character as the server describes it.
    void show(const JsonView& character);
    // Its skills, on a sheet that has room for them.
    void showSkills(const Character& character);
    // What it has about it, each item in place of the one that was there.
    void wear(const JsonView& items);
    void put(Item* item);
    void undress();

    // The quick slots; null on others' sheets.
    ItemPlaces* getQuickSlots() const;
    void showQuickSlots();

private:
    Node* _title = nullptr;
    CharacterFigure* _figure = nullptr;
    StatisticsPanel* _statistics = nullptr;
    ItemPlaces* _worn = nullptr;
    Node* _skills = nullptr;
    bool _showsSkills = false;
};

}  // namespace game
