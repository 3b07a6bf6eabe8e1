/*
 * Plans the whole count in advance as one segment per level, then plays the segments on a timer.
 * Each tick moves `_progress` towards the end of the current segment; `endSegment` goes on to the
 * next one or stops the timer and reports. The bar is green while it fills and blue at rest.
 */
#include "toolkit/ExpGauge.h"

#include <algorithm>

#include "model/GameData.h"
#include "toolkit/CoinBurst.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr const char* TICK = "takeIn";
constexpr float TICK_SECONDS = 0.1f;
constexpr int TICKS = 15;  // for the whole reward
constexpr int64_t SMALLEST_STEP = 2;

}  // namespace

bool ExpGauge::init(ExpGaugeOptions options) {
    _options = std::move(options);
    // A reward of 150 moves by 10 a tick and takes about 15 ticks, or 1.5 seconds.
    _step = _options.reward < TICKS ? SMALLEST_STEP : _options.reward / TICKS;
    setContentSize(_options.size);
    _gauge = addAt(this, GaugeLayer::create({.size = _options.size, .color = GAUGE_BLUE, .number = NUMBER_CENTER}), {},
                   ANCHOR_BOTTOM_LEFT);
    planSegments();
    drawGauge();
    return Node::init();
}

// With levels beginning at 0, 100 and 300, a level-up from level 1 with 80 exp and a reward of 50
// gives two segments: 80 to 100 of 100, then 0 to 30 of 200.
void ExpGauge::planSegments() {
    const std::vector<int64_t>& begins = _options.levels.empty() ? gameData().getCharacterExpList() : _options.levels;
    const int highest = static_cast<int>(begins.size());
    int64_t exp = _options.exp;
    const int64_t total = exp + std::max<int64_t>(0, _options.reward);
    for (int level = std::max(1, _options.level);; ++level) {
        // The highest level has no next beginning to read, so it ends the plan with a span of 0.
        if (level >= highest) {
            _segments.push_back({.level = level});
            return;
        }
        const int64_t begin = begins[level - 1];
        const int64_t end = begins[level];
        // From the second level on, this lifts `exp` to the level's beginning, so the segment
        // starts at 0.
        exp = std::clamp(exp, begin, end);
        const int64_t reached = std::clamp(total, exp, end);
        _segments.push_back({level, exp - begin, reached - begin, end - begin});
        // The server decides whether a level was gained.
        if (!_options.isLevelUp || total < end) return;
    }
}

void ExpGauge::start() {
    // A second call while the gauge is counting changes nothing.
    if (!isScheduled(TICK)) schedule(TICK, TICK_SECONDS, [this](float) { takeIn(); });
}

void ExpGauge::takeIn() {
    const Segment& segment = _segments[_current];
    const int64_t amount = segment.to - segment.from;
    if (_progress < amount) {
        // A short level is not jumped over. The rest comes first, so that the others are whole steps.
        const int64_t step = segment.span > _step ? _step : std::max<int64_t>(1, segment.span / 2);
        // For an amount of 20 and a step of 3 the first tick takes 2 and six more take 3, so the
        // count lands on 20 exactly and never passes it.
        const int64_t rest = amount % step;
        _progress += _progress == 0 && rest > 0 ? rest : step;
        _gauge->setType(GAUGE_GREEN, NUMBER_CENTER);
        drawGauge();
    }
    // Also true on the first tick when there is nothing to add, so `onDone` runs without a reward
    // too.
    if (_progress >= amount) endSegment();
}

void ExpGauge::endSegment() {
    _gauge->setType(GAUGE_BLUE, NUMBER_CENTER);
    if (_current + 1 < _segments.size()) {
        // Both change before the drawing and the callback, which must already see the level just
        // reached.
        _progress = 0;
        ++_current;
        drawGauge();
        sparkle(this, centreOf(this), 15, 0.5f, 1);
        if (_options.onLevelUp) _options.onLevelUp(_segments[_current].level);
        return;
    }
    // The timer stops before `onDone`, so no further tick can report the end again.
    unschedule(TICK);
    drawGauge();
    if (_options.onDone) _options.onDone();
}

void ExpGauge::drawGauge() {
    const Segment& segment = _segments[_current];
    if (segment.span > 0) {
        _gauge->setValue(segment.from + _progress, segment.span);
    } else {
        // Without a number the title moves to the middle of the bar.
        _gauge->setType(GAUGE_BLUE, NUMBER_NONE);
        _gauge->setValue(1, 1);
        _gauge->setTitle("MAX LEVEL");
    }
}

}  // namespace game
