#pragma once

#include "inventory/InvenLayer.h"
#include "model/GameData.h"
#include "model/StructureNo.h"
#include "support/game/EmptyScreenTest.h"

namespace game {

// A page on the left and the bag on the right, as in a building. The bag is still empty.
class BesideBagTest : public EmptyScreenTest {
protected:
    using EmptyScreenTest::EmptyScreenTest;

    void SetUp() override {
        EmptyScreenTest::SetUp();
        gameData().getGameConfig().invenSlotCount = 12;
    }
    void TearDown() override {
        gameData().getGameConfig() = {};
        EmptyScreenTest::TearDown();
    }

    template <class P>
    P* openBesideBag(int structureNo, P* page) {
        root->addChild(page);
        bag = InvenLayer::create(structureNo);
        bag->setPosition(240, 0);
        root->addChild(bag);
        bag->setPage(page);
        return page;
    }
    static Vec2 slotOf(const ItemTableLayer* table, int slot) {
        const Rect rect = table->getSlotRect(slot);
        return {rect.midX(), rect.midY()};
    }
    Vec2 slotOf(int slot) const { return slotOf(bag->getItemTable(), slot); }

    InvenLayer* bag = nullptr;
};

}  // namespace game
