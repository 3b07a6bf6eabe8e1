#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/scene/Node.h"
#include "lib/Game.h"
#include "lib/ServerTime.h"

namespace engine {
class Label;
}

namespace game {

// The game server's clock in the village's corner. It runs on from the last time that the server has told.
class VillageClock : public Node {
public:
    // Hears each second.
    using OnTick = std::function<void(const DateTime& now)>;

    // Whether dungeons give more at that hour of the day.
    static bool isHotTime(int hour);
    // Whether it is winter: from December to February.
    static bool isWinter(int month) { return month == 12 || month < 3; }

    static VillageClock* create(OnTick onTick) { return make<VillageClock>(std::move(onTick)); }
    bool init(OnTick onTick);

    // Takes the time as the server writes it.
    void setTime(const std::string& text);
    // The server's time; nothing before the server has told it.
    std::optional<ServerTime> getTime() const { return _time; }

private:
    void tick();
    void show(ServerTime time);

    OnTick _onTick;
    std::optional<ServerTime> _time;
    int64_t _lastTick = 0;  // by the device's clock, in milliseconds
    int64_t _unshown = 0;   // what has passed beside whole seconds; a little less than nothing when one came early
    Label* _label = nullptr;
};

}  // namespace game
