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
class RVKControlButton;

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
    void addTurningGlow(const std::string& picture, float turn, float showAfter);
    void addCandidates();
    void addWonItem(float after);
    void addGold(Vec2 itemPlace);
    // In the middle, that far below the box's upper edge.
    void addToPanel(Node* node, float fromTop, int zOrder);
    // `side` is -1 for the left one.
    void dressChoice(RVKControlButton* button, float side, const char* hintKey, Node* price);

    Alert& _alert;
};

}  // namespace game
