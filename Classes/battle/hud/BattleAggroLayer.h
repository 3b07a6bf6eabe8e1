#pragma once

#include <vector>

#include "engine/scene/Layer.h"
#include "lib/Game.h"

namespace engine {
class Label;
class NinePatch;
}  // namespace engine

namespace game {

class Monster;
class Unit;

// Whom the chosen monster hates, and how much. The player may drag it; the battle hands the touches on.
class BattleAggroLayer : public Layer {
public:
    static BattleAggroLayer* create() { return make<BattleAggroLayer>(); }
    bool init();

    // Builds the panel anew, because somebody came.
    void makeUi();
    // The player's target or a monster's hatred has changed. The panel shows the monster that was chosen last.
    void updateAggroGauge(Monster* monster, Unit* chosen);
    // Shows or hides the panel, as the player's switch says.
    void updateUi();

    // Where the panel is on this layer; an empty place while it is hidden.
    Rect getPanelBox() const;

    void onTouchBeganEvent(Touch* touch);
    void onTouchMovedEvent(Touch* touch);
    // Ends a touch; whether it was the panel's.
    bool onTouchEndedEvent(Touch* touch);

protected:
    BattleAggroLayer();
    ~BattleAggroLayer() override;

private:
    struct Row {
        NinePatch* fill = nullptr;
        Label* label = nullptr;
    };

    Row makeRow(float y);
    void showRows();
    // Keeps the whole panel on the screen.
    void placePanel(Vec2 centre);
    void beginDrag();

    RefPtr<Monster> _monster;
    NinePatch* _panel = nullptr;
    Label* _name = nullptr;
    std::vector<Row> _rows;
    bool _isTouched = false;
    bool _isDragged = false;
};

}  // namespace game
