#pragma once

#include <string>

#include "core/Game.h"
#include "engine/base/Types.h"

namespace engine {
class Action;
class Node;
class Sprite;
}  // namespace engine

namespace game {

class Alert;
class Item;

// The alert's showy forms. They fill its panel while it is built and leave nothing behind but nodes and actions.
class AlertRewards {
public:
    explicit AlertRewards(Alert& alert) : _alert(alert) {}

    // An item comes out of a slot machine, with a burst of gold.
    void buildRewardBox();
    // A list of candidates flashes by and stops at the one that was won.
    void buildRoulette();
    // A free choice beside a paid one.
    void buildChoice();

private:
    void addTurningGlow(const std::string& picture, float y, float turn, float showAfter);
    void addCandidates(float top);
    void addWonItem(float top, float after);
    void addGold(Vec2 itemPlace);
    void addToPanel(Node* node, float y, int zOrder);
    void dressChoice(Node* button, const char* hintKey, Node* price);

    Alert& _alert;
};

}  // namespace game
