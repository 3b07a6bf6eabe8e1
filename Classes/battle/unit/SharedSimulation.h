#pragma once

namespace game {

// What acts by itself in a battle. One client runs it for all: that of the room's owner.
class SharedSimulation {
public:
    virtual ~SharedSimulation() = default;

    // Begins on this client.
    virtual void operatingGame() = 0;
    // Ends here, since another client goes on with it.
    virtual void destroyGameSchedule() = 0;
};

}  // namespace game
