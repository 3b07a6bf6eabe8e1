#pragma once

#include "growth/ItemPlaces.h"
#include "model/Character.h"

namespace game {

class TabBar;

// The lower part of a character's sheet: its numbers on three pages and, on the player's own, the quick slots on a
// fourth.
class StatisticsPanel : public Node {
public:
    static constexpr int QUICK_SLOTS_PAGE = 3;
    static constexpr int QUICK_SLOTS = 4;

    // Without a function for taps the quick slots are locked.
    static StatisticsPanel* create(TapItem onTapReady) { return make<StatisticsPanel>(std::move(onTapReady)); }

    bool init(TapItem onTapReady);

    // Shows a character's numbers on the page that the player has open, at first on the first one.
    void show(Character* character);
    void showPage(int page);
    // The quick slots; null where they are locked.
    ItemPlaces* getQuickSlots() const { return _quickSlots; }

private:
    void makeTabs();
    void makeDots();

    RefPtr<Character> _character;
    int _page = 0;
    Node* _panel = nullptr;
    TabBar* _tabs = nullptr;
    Node* _dots = nullptr;
    Node* _numbers = nullptr;
    ItemPlaces* _quickSlots = nullptr;
};

}  // namespace game
