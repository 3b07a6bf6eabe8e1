#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "toolkit/GaugeLayer.h"

namespace game {

struct ExpGaugeOptions {
    Size size;
    // The level before the reward.
    int level = 1;
    int64_t exp = 0;
    int64_t reward = 0;
    bool isLevelUp = false;
    // Where each level begins, from the first one on; without it, those of characters.
    std::vector<int64_t> levels = {};
    // Runs for each level that is reached; `onDone` once, when everything has been counted.
    std::function<void(int level)> onLevelUp;
    std::function<void()> onDone;
};

// The experience inside a level. Once started it takes the reward in, level by level.
class ExpGauge : public Node {
public:
    static ExpGauge* create(ExpGaugeOptions options) { return make<ExpGauge>(std::move(options)); }
    bool init(ExpGaugeOptions options);

    void start();

private:
    // The part of the gauge that is filled within one level. The highest level has no span.
    struct Segment {
        int level = 0;
        int64_t from = 0;
        int64_t to = 0;
        int64_t span = 0;
    };

    void planSegments();
    void takeIn();
    void endSegment();
    void drawGauge();

    ExpGaugeOptions _options;
    std::vector<Segment> _segments;
    size_t _current = 0;
    int64_t _progress = 0;  // within the segment
    int64_t _step = 0;
    GaugeLayer* _gauge = nullptr;
};

}  // namespace game
