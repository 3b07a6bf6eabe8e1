/*
 * Shows one picture and, on each touch, builds and drops maps in a loop without keeping them.
 */
#include "developer/MemoryTestLayer.h"

#include "engine/base/Log.h"
#include "engine/base/Value.h"
#include "engine/render/Sprite.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr int MAPS = 5000;
constexpr size_t TEXT_LENGTH = 108;

}  // namespace

void MemoryTestLayer::build() {
    takeBackKey(this);
    addAt(this, Sprite::create("bannerClose.png"), centreOf(this));
}

void MemoryTestLayer::onTouchEnded(Touch*) {
    for (int i = 0; i < MAPS; ++i) {
        // Declared inside the loop, so each map and its text are freed before the next is made.
        ValueMap map;
        map.set("data" + std::to_string(i), std::string(TEXT_LENGTH, 'x'));
    }
    LOG_INFO("Made and destroyed %d maps", MAPS);
}

}  // namespace game
