/*
 * Works out how long a fring is still away, puts that into words, prices an early return and makes
 * a label that counts down. The time left is the fring's end time less the village's server time,
 * and the label asks for it anew each second.
 */
#include "fring/AdventureTime.h"

#include <algorithm>

#include "constants/Colours.h"
#include "core/Texts.h"
#include "lib/Numbers.h"
#include "model/Fring.h"
#include "model/GameData.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "village/VillageScene.h"

namespace game {
namespace {

constexpr ServerTime MINUTE = 60;
constexpr ServerTime HOUR = 60 * MINUTE;
constexpr ServerTime DAY = 24 * HOUR;
constexpr ServerTime MINUTES_PER_PRICE = 10;

}  // namespace

std::optional<ServerTime> getTimeLeft(const Fring& fring) {
    const VillageScene* village = VillageScene::find();
    const auto now = village ? village->getServerTime() : std::nullopt;
    if (!now || !fring.getEndTime() || !fring.isAdventuring()) return std::nullopt;
    return std::max<ServerTime>(*fring.getEndTime() - *now, 0);
}

std::string describeTimeLeft(ServerTime seconds) {
    if (seconds <= 0) return text("0872");
    if (seconds < MINUTE) return text("0873");
    const auto days = static_cast<int>(seconds / DAY);
    // Each remainder goes on to the next unit: 93784 seconds give 1 day, 2 hours and 3 minutes,
    // and the last 4 seconds are dropped.
    const auto hours = static_cast<int>(seconds % DAY / HOUR);
    const auto minutes = static_cast<int>(seconds % HOUR / MINUTE);
    if (days > 0) return text("0876", days, hours, minutes);
    if (hours > 0) return text("0875", hours, minutes);
    return text("0874", minutes);
}

int64_t getFinishPrice(ServerTime secondsLeft) {
    const ServerTime minutes = std::max<ServerTime>(secondsLeft, 0) / MINUTE;
    // Whole minutes are rounded up to steps of ten, so 11 minutes cost 2 units, while less than
    // one minute costs nothing.
    const ServerTime units = (minutes + MINUTES_PER_PRICE - 1) / MINUTES_PER_PRICE;
    return multiplySafely(units, gameData().getGameConfig().fringFinishDiamonds);
}

Label* makeTimeLabel(const Fring& fring, float fontSize, float width) {
    Label* label = makeLabel("-", fontSize, COLOR_YELLOW, SHADOW_SMALL, FONT_BOLD);
    // The label keeps its own copy, so it doesn't depend on how long the caller's fring lives.
    const auto refresh = [label, width, fring = RefPtr<Fring>(Fring::clone(fring))] {
        const auto left = getTimeLeft(*fring);
        label->setText(left ? describeTimeLeft(*left) : "-");
        // Takes back the last fit, or a shorter text would stay as small as a longer one before
        // it.
        label->setScale(1);
        fitWidth(label, width);
    };
    refresh();
    label->schedule("time", 1, [refresh](float) { refresh(); });
    return label;
}

}  // namespace game
