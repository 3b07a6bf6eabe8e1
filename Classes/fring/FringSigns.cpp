/*
 * Turns a dungeon and the player's frings into the sign that stands at that dungeon. The sign
 * starts out silver and grey; each fring that is adventuring there adds a moving visitor and may
 * change the gem, colour and status. Frings elsewhere or at rest leave it as it is.
 */
#include "fring/FringSigns.h"

#include "constants/Colours.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "engine/base/Clock.h"
#include "engine/render/Sprite.h"
#include "fring/FringIcon.h"
#include "model/Dungeon.h"

namespace game {
namespace {

// A chest that can't wait to be opened.
Node* makeChest() {
    Sprite* chest = Sprite::create("chest1.png");
    chest->setScale(0.15f);
    // Five turns of 0.1 seconds end upright, then the chest rests for `rest` seconds.
    const auto wiggle = [](float rest) {
        std::vector<Action*> turns;
        for (const float degrees : {-10.0f, 10.0f, -10.0f, 10.0f, 0.0f})
            turns.push_back(action::rotateTo(0.1f, degrees));
        turns.push_back(action::delay(rest));
        return action::sequence(turns);
    };
    // The rests take turns, so one round lasts 0.5 + 1 + 0.5 + 3 = 5 seconds.
    chest->runAction(action::repeatForever(action::sequence({wiggle(1), wiggle(3)})));
    return chest;
}

// A fring that hops to one side, to the other and back, each at its own pace.
Node* makeExplorer(const Fring& fring) {
    constexpr float SCALE = 0.35f;
    constexpr float HEIGHT = 5;
    Node* explorer = makeFringIcon(fring);
    explorer->setScale(SCALE);
    const float way = randomInt(0, 1) == 0 ? 5 : -5;
    const int hops = randomInt(3, 5);
    const auto seconds = static_cast<float>(randomInt(2, 4));
    const auto land = [] {
        return action::sequence(
            {action::scaleTo(0.1f, SCALE - 0.05f), action::ease(Ease::ElasticOut, action::scaleTo(0.1f, SCALE))});
    };
    // The ways add up to nothing, for example 5 - 10 + 5, so the fring doesn't drift however often
    // this repeats. The middle leg is twice as long and gets twice the time and hops, which keeps
    // the pace even.
    explorer->runAction(
        action::repeatForever(action::sequence({action::jumpBy(seconds, {way, 0}, HEIGHT, hops), land(),
                                                action::jumpBy(2 * seconds, {-2 * way, 0}, HEIGHT, 2 * hops), land(),
                                                action::jumpBy(seconds, {way, 0}, HEIGHT, hops)})));
    return explorer;
}

}  // namespace

DungeonSign describeForFrings(const Dungeon& dungeon, const std::vector<RefPtr<Fring>>& frings) {
    DungeonSign sign{.name = "LV " + std::to_string(dungeon.getRequiredLevel()) + " " + dungeon.getName(),
                     .color = COLOR_SILVER,
                     .gem = DungeonSign::GREY};
    for (const auto& fring : frings) {
        if (!fring->isAdventuring() || fring->getDungeonNo() != dungeon.getNo()) continue;
        // Comes before the check below, so frings still get their visitor once the gem is green.
        sign.visitors.push_back(fring->isComplete() ? makeChest() : makeExplorer(*fring));
        // A reward is the greater news.
        if (sign.gem == DungeonSign::GREEN) continue;
        sign.gem = fring->isComplete() ? DungeonSign::GREEN : DungeonSign::GOLD;
        sign.color = fring->isComplete() ? COLOR_GREEN : WHITE;
        sign.status = text(fring->isComplete() ? "0918" : "0865");
    }
    return sign;
}

}  // namespace game
