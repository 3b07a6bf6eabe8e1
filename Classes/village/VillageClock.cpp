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
constexpr int LONGEST_TICK = 5;  // in seconds, on a device that has much to do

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
    _lastTick = Clock::getSeconds();
    schedule("clock", 1, [this](float) { tick(); });
    return Node::init();
}

void VillageClock::tick() {
    // It stands still while another app, such as the store, is in front.
    if (Clock::getSeconds() - std::exchange(_lastTick, Clock::getSeconds()) > LONGEST_TICK) request::getServerTime();
    if (_time) show(*_time + 1);
}

void VillageClock::setTime(const std::string& text) {
    // The answer has been on its way for a while.
    if (const auto time = readServerTime(text)) show(*time + 1);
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
