/*
 * Joins two roles in one page: a list page that builds itself and asks the server, and a taker to
 * which items can be offered by tap or by drag.
 */
#pragma once

#include "growth/CharacterSheet.h"
#include "inventory/ItemTaker.h"
#include "toolkit/ListPage.h"

namespace game {

// The player's own character: beside the bag, out of which it is dressed, or with its skills in place of that.
class CharacterLayer : public ListPage, public ItemTaker {
public:
    // Passed around as a plain int, so the values must stay as they are for callers that hand over
    // a number.
    enum Tab { WITH_SKILLS = 0, BESIDE_BAG = 1 };
    static CharacterLayer* create(int tab) { return make<CharacterLayer>(tab); }

    bool init(int tab);

    bool wantsItem(const Item& item) const override;
    void onItemLifted(const Item& item) override;
    // Changes with the item lifted last: the quick slots for a USE item, otherwise the sheet.
    const Node* getDropArea() const override { return _dropArea; }
    bool takeItem(Item* item) override;
    bool takeDrop(Item* item, Vec2 point) override;

    void onNetworkCallback(const ServerMessage& message) override;
    void onReconnect() override;

protected:
    void build() override;
    void ask() override;

private:
    SheetOptions describeSheet();
    void openMenu(Item* item, Rect place, const char* key, void (*takeBack)(int rNo));

    void onMe(const ServerMessage& message);
    void onCharacter(const ServerMessage& message);
    void onSkills(const ServerMessage& message);
    void onDressed(const ServerMessage& message);
    void onUndressed(const ServerMessage& message);
    void onMadeReady(const ServerMessage& message);
    void onTakenBack(const ServerMessage& message);

    int _tab = BESIDE_BAG;
    // Null until build() has run; the reply handlers use it without a check.
    CharacterSheet* _sheet = nullptr;
    // Points to the sheet or to its quick slots and owns neither.
    const Node* _dropArea = nullptr;
};

}  // namespace game
