/*
 * Draws a fring's grade, level and experience, and plays the scene in which a reward flows into
 * its gauge. The tags and the plain gauge serve lists and pages; FringGrowth puts icon, level and
 * gauge together. There the gauge sets the pace: it reports level-ups and its end through
 * callbacks, and the owner hears of the end after a short pause.
 */
#include "fring/FringGrowth.h"

#include <utility>

#include "constants/Colours.h"
#include "engine/action/Action.h"
#include "engine/render/NinePatch.h"
#include "fring/FringIcon.h"
#include "model/Fring.h"
#include "model/Item.h"
#include "toolkit/CoinBurst.h"
#include "toolkit/ItemIcon.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/Reveal.h"

namespace game {
namespace {

constexpr Size GAUGE{120, 9.5f};
constexpr float GAP = 5;

// Until the player has seen that nothing, or all, has come.
constexpr float LOOK_AT_NOTHING = 2;
constexpr float LOOK_AT_ALL = 3;

// Stands out from grey rows and from pictures.
Node* makeTag(Label* words) {
    // The plate leaves 4 on the left and right of the words and 1 above and below. Both hang on a
    // plain node, so the plate's dark colour and opacity are set apart from the words.
    NinePatch* plate = NinePatch::create("box_general.png", {words->getWidth() + 8, words->getHeight() + 2});
    plate->setColor(COLOR_NEAR_BLACK);
    plate->setOpacity(170);
    Node* tag = Node::create();
    tag->setContentSize(plate->getContentSize());
    addAt(tag, plate, centreOf(tag));
    addAt(tag, words, centreOf(tag));
    return tag;
}

ExpGaugeOptions describeGauge(const Fring& fring, Size size) {
    return {.size = size, .level = fring.getLevel(), .exp = fring.getExp(), .levels = fring.getExpList()};
}

}  // namespace

Node* makeGradeTag(const Fring& fring, float fontSize) {
    return makeTag(makeLabel(fring.getGradeName(), fontSize, fring.getGradeColor()));
}

Node* makeLevelTag(const Fring& fring, float fontSize) {
    return makeTag(makeLabel("LV " + std::to_string(fring.getLevel()), fontSize, WHITE, SHADOW_SMALL, FONT_NUMBER));
}

ExpGauge* makeFringGauge(const Fring& fring, Size size) {
    return ExpGauge::create(describeGauge(fring, size));
}

bool FringGrowth::init(const Fring& before, int64_t exp, bool isLevelUp, std::function<void()> onDone) {
    _onDone = std::move(onDone);
    setContentSize(ITEM_ICON_SIZE);
    const float middle = getWidth() / 2;
    addAt(this, makeFringIcon(before, true), centreOf(this));
    _level = makeLabel("LV " + std::to_string(before.getLevel()), 12, WHITE, SHADOW_MEDIUM, FONT_NUMBER);
    addAt(this, _level, {middle, -GAP}, ANCHOR_TOP);

    ExpGaugeOptions options = describeGauge(before, GAUGE);
    options.reward = exp;
    options.isLevelUp = isLevelUp;
    options.onLevelUp = [this](int level) { onLevelUp(level); };
    options.onDone = [this, isLevelUp] { onFull(isLevelUp); };
    // Hangs below the level: with a label 14 high its top lies at -10 - 14 = -24, one GAP under
    // the text.
    ExpGauge* gauge =
        addAt(this, ExpGauge::create(std::move(options)), {middle, -2 * GAP - _level->getHeight()}, ANCHOR_TOP);
    // With nothing to fill, the gauge is not started and its onDone cannot be relied on, so the
    // timer alone ends the scene.
    if (before.isGrown() || exp <= 0) {
        endAfter(LOOK_AT_NOTHING);
    } else {
        gauge->start();
    }
    return Node::init();
}

void FringGrowth::onLevelUp(int level) {
    _level->setText("LV " + std::to_string(level));
    _level->setColor(COLOR_ICE_BLUE);
    sparkle(this, centreOf(this), 25, 0.6f, 1);
    runAction(playEffect("fx_level up.mp3"));
}

void FringGrowth::onFull(bool isLevelUp) {
    if (isLevelUp) {
        // Takes back the blue that onLevelUp() gave the label.
        _level->setColor(WHITE);
        _level->runAction(action::blink(2, 3));
    }
    endAfter(LOOK_AT_ALL);
}

void FringGrowth::endAfter(float seconds) {
    // Without a callback there is nothing to wait for, and no timer is set.
    if (_onDone) scheduleOnce("done", seconds, [this](float) { _onDone(); });
}

}  // namespace game
