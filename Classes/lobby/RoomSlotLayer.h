#pragma once

#include <functional>
#include <string>

#include "engine/scene/Node.h"
#include "lib/Game.h"
#include "lobby/RoomPlace.h"

namespace engine {
class Label;
}

namespace game {

class LockIcon;
class RVKControlButton;

struct RoomSlotOptions {
    // What members pay with, beside their level; without a picture neither is shown.
    std::string costIcon;
    int (Character::*getMeans)() const = &Character::getFatigue;
    // Where nobody sits, the server plays.
    bool isFilledByServer = false;

    std::function<void()> onClickPlace;  // an empty one
    std::function<void()> onClickState;
    std::function<void()> onClickFace;
};

// How the player looks at a place.
struct RoomSlotView {
    bool isOwner = false;  // of the room
    bool isBlocked = false;
    bool mayTouch = false;
};

// The card of one place in a room: who sits there or is invited, and beside them the button that tells their state.
class RoomSlotLayer : public Node {
public:
    static constexpr Size SIZE{202, 41.5f};

    static RoomSlotLayer* create(RoomSlotOptions options) { return make<RoomSlotLayer>(std::move(options)); }
    bool init(RoomSlotOptions options);

    void show(const RoomPlace& place, const RoomSlotView& view);
    // What the battle takes from the member rises from the card.
    void showCost(const Character& member, int cost);

private:
    void showEmpty(bool isOwner);
    void showInvitation(const RoomInvitation& invitation);
    void showMember(const RoomMember& member, bool isBlocked);
    void showMeans(const Character& character);
    void addTimeBar(const RoomInvitation& invitation);
    void showState(const RoomPlace& place);
    void showLock(const RoomPlace& place);
    void updateTouch(const RoomPlace& place, const RoomSlotView& view);

    RoomSlotOptions _options;
    RVKControlButton* _plate = nullptr;
    RVKControlButton* _state = nullptr;
    LockIcon* _lock = nullptr;

    // Made anew with each look.
    Node* _content = nullptr;
    RVKControlButton* _face = nullptr;
    Label* _means = nullptr;
};

}  // namespace game
