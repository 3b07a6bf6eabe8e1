#pragma once

#include <vector>

#include "core/Game.h"
#include "engine/scene/Layer.h"

namespace engine {
class Label;
class NinePatch;
}  // namespace engine

namespace game {

class Monster;

// Whom the chosen monster hates, and how much. The player may drag it; the battle hands the touches on.
class BattleAggroLayer : public Layer {
public:
    static BattleAggroLayer* create() { return make<BattleAggroLayer>(); }
    bool init();

    // Builds the panel anew, because somebody came.
    void makeUi();
    // That monster's hatred has changed; the panel shows the one that was chosen last. Null when none is chosen.
    void updateAggroGage(Monster* monster);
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
