#include "core/Screen.h"

#include "core/DataManager.h"

namespace game {

void Screen::onEnter() {
    DataManager::getInstance()->addLayer(this);
    setTouchMode(TouchMode::OneByOne);
    setSwallowsTouches(true);
    setTouchEnabled(true);
    Layer::onEnter();
}

void Screen::onExit() {
    setTouchEnabled(false);
    Layer::onExit();
    DataManager::getInstance()->removeLayer(this);
}

}  // namespace game
