#include "village/VillageClock.h"

#include <array>
#include <utility>

#include "constants/ServerRegions.h"
#include "engine/base/Clock.h"
#include "engine/storage/Settings.h"
#include "lib/TextFormat.h"
#include "model/GameData.h"
#include "network/VillageRequests.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr std::array WEEKDAYS = {"sun", "mon", "tue", "wed", "thu", "fri", "sat"};
constexpr float HEIGHT = 10;
constexpr int64_t SECOND = 1000;
constexpr int64_t LONGEST_TICK = 5 * SECOND;  // on a device that has much to do

// The first week of each month halves the price of new skills.
constexpr int DISCOUNT_DAYS = 7;
constexpr int DISCOUNT = 50;

}  // namespace

bool VillageClock::isHotTime(int hour) {
    return hour == 12 || hour == 13 || hour == 20 || hour == 21;
}

bool VillageClock::init(OnTick onTick) {
    _onTick = std::move(onTick);
    _label = addAt(this, makeLabel("", 7, WHITE, SHADOW_SMALL, FONT_NUMBER), {0, HEIGHT / 2}, ANCHOR_LEFT);
    _lastTick = Clock::getMilliseconds();
    schedule("clock", 1, [this](float) { tick(); });
    return Node::init();
}

void VillageClock::tick() {
    const int64_t now = Clock::getMilliseconds();
    const int64_t passed = now - std::exchange(_lastTick, now);
    // Another app, such as the store, was in front, or somebody has set the device's clock.
    if (passed < 0 || passed > LONGEST_TICK) {
        request::getServerTime();
        return;
    }
    // Slow frames make a tick longer than a second.
    _unshown += passed;
    const int64_t seconds = (_unshown + SECOND / 2) / SECOND;
    _unshown -= seconds * SECOND;
    if (_time && seconds > 0) show(*_time + seconds);
}

void VillageClock::setTime(const std::string& text) {
    // The answer has been on its way for a while.
    const auto time = readServerTime(text);
    if (!time) return;
    _unshown = 0;
    show(*time + 1);
}

void VillageClock::show(ServerTime time) {
    _time = time;
    const DateTime now = toDateTime(time);
    _label->setText(
        serverRegion(Settings::getInstance()->getInt("serverNo")).prefix +
        formatText("%s %02d:%02d:%02d", WEEKDAYS[static_cast<size_t>(now.weekday)], now.hour, now.minute, now.second));
    gameData().getGameConfig().resetSkillDiscount = now.day <= DISCOUNT_DAYS ? DISCOUNT : 0;
    if (_onTick) _onTick(now);
}

}  // namespace game
