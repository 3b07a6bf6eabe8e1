#include "battle/hud/Symbol.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "battle/rules/BattleLibrary.h"
#include "engine/action/Action.h"
#include "engine/render/Sprite.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

// From the speaker to the middle of the bubble: beside the head, which stays free.
constexpr float DISTANCE = 42;
// The bubble covers this much of its tip.
constexpr float OVERLAP = 2.5f;

}  // namespace

bool Symbol::init(const std::string& symbol, float rotation) {
    const float angle = rotation * std::numbers::pi_v<float> / 180;
    const Vec2 way{std::sin(angle), std::cos(angle)};
    Sprite* tip = Sprite::create("message_tip.png");
    Sprite* bubble = addAt(this, Sprite::create("message_bg3.png"), way * DISTANCE);
    // Where a line from the speaker meets the bubble's edge.
    const Vec2 half = centreOf(bubble);
    const float inside = std::min(half.x / std::max(std::abs(way.x), 0.01f), half.y / std::max(std::abs(way.y), 0.01f));
    addAt(this, tip, way * (DISTANCE - inside + OVERLAP), ANCHOR_TOP, 1);
    tip->setRotation(rotation);

    Label* label = makeLabel(BattleLibrary::getSymbolName(symbol, true), 8, BLACK, {});
    fitWidth(label, bubble->getWidth() - 8);
    addAt(bubble, label, half);
    for (Node* part : std::initializer_list<Node*>{tip, bubble, label}) {
        part->setOpacity(0);
        part->runAction(action::sequence({action::fadeIn(0.2f), action::delay(1), action::fadeOut(0.2f)}));
    }
    runAction(action::sequence({action::delay(1.4f), action::removeSelf()}));
    return true;
}

}  // namespace game
