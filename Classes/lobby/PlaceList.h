#pragma once

#include <functional>
#include <utility>
#include <vector>

#include "engine/scene/Node.h"
#include "lib/Game.h"

namespace game {

class Character;
class MemberMenu;
class Relations;
class Room;
class RoomSlotLayer;

struct PlaceListOptions {
    const Room* room = nullptr;
    const Relations* relations = nullptr;

    std::function<void(int place)> onClickPlace;
    std::function<void(int place)> onClickState;
    std::function<void(const Character& member)> showCharacter;
    std::function<void(const Character& member)> toggleFavorite;
    std::function<void(const Character& member)> remove;
};

// The places of a party below each other. A touch on a face opens what can be done with that member.
class PlaceList : public Node {
public:
    static constexpr Size SIZE{208, 214};

    static PlaceList* create(PlaceListOptions options) { return make<PlaceList>(std::move(options)); }
    bool init(PlaceListOptions options);

    void refresh(int place, bool mayTouch);
    void closeMenu() { openMenu(NONE); }
    void showCosts(int cost);

private:
    static constexpr int NONE = -1;

    RoomSlotLayer* makeCard(int place);
    MemberMenu* makeMenu();
    void openMenu(int place);
    void refreshMenu();
    void arrange(int former);
    // An action of the menu, on the member that it belongs to.
    std::function<void()> withMember(std::function<void(const Character&)> action) const;

    PlaceListOptions _options;
    std::vector<RoomSlotLayer*> _cards;
    MemberMenu* _menu = nullptr;
    int _openPlace = NONE;
};

}  // namespace game
