#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Types.h"
#include "model/Item.h"
#include "toolkit/GaugeLayer.h"

namespace game {

// One of the devil's deals, as the server tells it.
struct DevilDeal {
    int no = 0;
    std::string title;
    int64_t cost = 0;      // in diamonds
    int64_t costSeal = 0;  // or in seals
    int clearCount = 0;    // dungeons that have to be cleared
    int myClearCount = 0;
    std::string remainTime;
    int time = 0;  // in seconds
    bool isOpen = false;
    bool isTimeValid = false;
    bool isCountValid = false;
    RefPtr<Item> reward;

    static DevilDeal read(const JsonView& json);

    Color3B getColor() const;
    GaugeLayer* makeClearGauge(float width) const;
    GaugeLayer* makeTimeGauge(float width) const;
};

// Burns in the deal's colour.
Node* makeDevilFire(const DevilDeal& deal, float scale);

}  // namespace game
