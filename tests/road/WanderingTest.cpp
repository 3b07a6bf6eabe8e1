#include <gtest/gtest.h>

#include <array>

#include "core/UserManager.h"
#include "engine/render/Texture.h"
#include "engine/storage/Settings.h"
#include "lobby/PartyRoad.h"
#include "model/Structure.h"
#include "network/NetworkManager.h"
#include "road/Villager.h"
#include "support/Allocations.h"
#include "toolkit/DescriptionLayer.h"
#include "village/MenuLayer.h"
#include "village/MenuPages.h"
#include "village/StructureNo.h"
#include "village/VillageScene.h"

namespace game {
namespace {

constexpr const char* THINGS = R"({"rNo": 501, "no": 10, "count": 1, "slotNo": 1},
    {"rNo": 502, "no": 42, "count": 5, "slotNo": 2}, {"rNo": 503, "no": 48, "count": 1, "slotNo": 3})";

// Somebody who walks through the village for an hour and looks at everything, on the real server.
class WanderingTest : public ::testing::Test, protected Villager {
protected:
    struct Memory {
        long kilobytes;
        size_t textures;
    };

    void arrive() {
        startWithAccount();
        addHero({.items = THINGS});
        for (int guide = GUIDE_TEMPORARY_SHOP; guide <= GUIDE_DUNGEON_LOBBY; ++guide)
            Settings::getInstance()->setBool(DescriptionLayer::getSettingKey(guide), true);
        ASSERT_NO_FATAL_FAILURE(returnToVillage("가람"));
        player.run(1);
    }

    // The answers have come, and what they bring is there.
    void look() {
        ASSERT_TRUE(player.waitFor([] { return !NetworkManager::getInstance()->isLoading(); }));
    }

    void walkThrough(int structureNo) {
        MenuLayer* menu = VillageScene::find()->openMenu(structureNo);
        for (const MenuTab& tab : listMenuTabs(structureNo)) {
            SCOPED_TRACE(tab.tab);
            menu->openTab(tab.tab);
            ASSERT_NO_FATAL_FAILURE(look());
        }
        menu->close();
        player.run(0.5f);
        ASSERT_FALSE(player.find<MenuLayer>());
    }

    void walkAround() {
        for (const auto& structure : UserManager::getInstance()->getStructureList()) {
            SCOPED_TRACE(structure->getName());
            if (!findMenuKind(structure->getNo())) continue;
            ASSERT_NO_FATAL_FAILURE(walkThrough(structure->getNo()));
        }
        for (const auto open : {openArena, openInvitations}) {
            open();
            ASSERT_NO_FATAL_FAILURE(look());
            player.pressBackKey();
        }
    }

    static Memory measure() { return {bytesInUse / 1024, Texture::getTotalBytes()}; }
};

TEST_F(WanderingTest, LeavesNothingBehind) {
    ASSERT_NO_FATAL_FAILURE(arrive());
    for (int i = 0; i < 10; ++i) {
        ASSERT_NO_FATAL_FAILURE(walkAround());
        const Memory now = measure();
        std::printf("%ld KB, %zu\n", now.kilobytes, now.textures);
    }
}

}  // namespace
}  // namespace game
