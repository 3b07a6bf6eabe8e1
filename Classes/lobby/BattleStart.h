#pragma once

#include <functional>
#include <utility>

#include "core/ServerMessage.h"
#include "engine/scene/Node.h"
#include "lib/Game.h"

namespace game {

class Room;

struct BattleStartEvents {
    // The room's controls rest while a start is under way.
    std::function<void()> changed;
    // Nobody turns back from here: each member pays.
    std::function<void()> committed;
    std::function<void()> begins;
};

// How the people of a room come into the battle together. The owner asks for the start; then every device hands the
// server's count back, once a second, until the server lets all of them go.
class BattleStart : public Node {
public:
    static BattleStart* create(const Room* room, BattleStartEvents events) {
        return make<BattleStart>(room, std::move(events));
    }
    bool init(const Room* room, BattleStartEvents events);

    // Hears an answer after the room has heard it.
    void receive(const ServerMessage& message);
    // What the owner does. Tells them when somebody in the room may not go there.
    void request();
    bool isUnderWay() const { return _isUnderWay; }
    // The connection was lost, which ends a start; the server says so again when the others have gone before.
    void resume() { setUnderWay(false); }

private:
    bool mayAllGo() const;
    void setUnderWay(bool isUnderWay);
    void sendCount(int count) const;

    void onStart(const ServerMessage& message);
    void onCount(const ServerMessage& message);
    void onRefused(const ServerMessage& message);

    const Room* _room = nullptr;
    BattleStartEvents _events;
    int _ownerNo = 0;  // who has begun it
    bool _isUnderWay = false;
};

}  // namespace game
