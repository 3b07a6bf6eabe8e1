/*
 * Reads a deal from the server's JSON and makes the parts that show it: its colour, two gauges and
 * a fire. Nothing is kept between calls; each part is made new from the deal's fields and left to
 * the caller to place.
 */
#include "market/DevilDeal.h"

#include <algorithm>

#include "engine/render/ParticleSystem.h"

namespace game {
namespace {

// Three days in seconds, 259200, the full length of the time gauge.
constexpr int WINDOW = 3 * 24 * 60 * 60;
constexpr float GAGE_HEIGHT = 10;
constexpr Color3B COLORS[] = {{194, 64, 31}, {64, 194, 31}, {31, 64, 194}, {140, 64, 194}};

}  // namespace

DevilDeal DevilDeal::read(const JsonView& json) {
    return {.no = json["dv_no"].asInt(),
            .title = json["dv_title"].asText(),
            .cost = json["dv_cost"].asInt64(),
            .costSeal = json["dv_seal"].asInt64(),
            .clearCount = json["dv_clear_cnt"].asInt(),
            .myClearCount = json["clear_cnt"].asInt(),
            .remainTime = json["remainTime"].asText(),
            .time = json["time"].asInt(),
            .isOpen = json["isOpen"].asInt() == 1,
            .isTimeValid = json["isTimeValid"].asInt() == 1,
            .isCountValid = json["isCntValid"].asInt() == 1,
            .reward = Item::create(json["rewardInfo"])};
}

// Deal numbers start at 1, so number 3 takes COLORS[2]; a number outside 1 to 4 gives black
// instead of reading past the table.
Color3B DevilDeal::getColor() const {
    return no >= 1 && no <= static_cast<int>(std::size(COLORS)) ? COLORS[no - 1] : BLACK;
}

// The value is capped at the goal: 7 clears of 5 show as 5 of 5, in red. Below the goal the gauge
// is blue.
GaugeLayer* DevilDeal::makeClearGauge(float width) const {
    return GaugeLayer::create({.size = {width, GAGE_HEIGHT},
                               .color = myClearCount >= clearCount ? GAUGE_RED : GAUGE_BLUE,
                               .number = NUMBER_CENTER,
                               .value = std::min(myClearCount, clearCount),
                               .maximum = clearCount});
}

// The fill comes from the seconds, held between 0 and WINDOW, while the caption is the server's
// own text, or a dash if that is empty.
GaugeLayer* DevilDeal::makeTimeGauge(float width) const {
    return GaugeLayer::create({.size = {width, GAGE_HEIGHT},
                               .color = time >= WINDOW ? GAUGE_RED : GAUGE_BLUE,
                               .number = NUMBER_NONE,
                               .value = std::clamp(time, 0, WINDOW),
                               .maximum = WINDOW,
                               .title = remainTime.empty() ? "-" : remainTime});
}

Node* makeDevilFire(const DevilDeal& deal, float scale) {
    ParticleSystem* fire = ParticleSystem::create(ParticleKind::Fire);
    fire->setColor(deal.getColor());
    fire->setScale(scale);
    return fire;
}

}  // namespace game
