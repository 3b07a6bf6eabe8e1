#include "battle/hud/Symbol.h"

#include "battle/rules/BattleLibrary.h"
#include "engine/action/Action.h"
#include "engine/render/Sprite.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"

namespace game {

bool Symbol::init(const std::string& symbol, float rotation) {
    Sprite* bubble = addAt(this, Sprite::create("message_bg3.png"), {}, ANCHOR_BOTTOM);
    Label* label = makeLabel(BattleLibrary::getSymbolName(symbol, true), 8, BLACK, {});
    fitWidth(label, bubble->getWidth() - 10);
    addAt(bubble, label, centreOf(bubble) - Vec2{0, 1});
    bubble->setRotation(rotation);
    label->setRotation(-rotation);
    for (Node* part : {static_cast<Node*>(bubble), static_cast<Node*>(label)}) {
        part->setOpacity(0);
        part->runAction(action::sequence({action::fadeIn(0.2f), action::delay(1), action::fadeOut(0.2f)}));
    }
    runAction(action::sequence({action::delay(1.4f), action::removeSelf()}));
    return true;
}

}  // namespace game
