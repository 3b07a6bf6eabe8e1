#include <gtest/gtest.h>

#include <algorithm>
#include <fstream>
#include <map>
#include <random>
#include <sstream>

#include "engine/base/Director.h"
#include "engine/render/Texture.h"
#include "engine/storage/Settings.h"
#include "lib/JsonView.h"
#include "lobby/PartyRoad.h"
#include "model/Player.h"
#include "model/Structure.h"
#include "network/NetworkManager.h"
#include "road/Villager.h"
#include "support/Allocations.h"
#include "toolkit/DescriptionLayer.h"
#include "toolkit/Layout.h"
#include "toolkit/Popup.h"
#include "toolkit/RVKControlButton.h"
#include "village/MenuLayer.h"
#include "village/MenuPages.h"
#include "village/VillageScene.h"

namespace game {
namespace {

constexpr int MOST_ROUNDS = 12;
constexpr long FEW_BYTES = 5000;  // the smallest screen takes twice as much

constexpr const char* THINGS = R"({"rNo": 501, "no": 10, "count": 1, "slotNo": 1},
    {"rNo": 502, "no": 42, "count": 5, "slotNo": 2}, {"rNo": 503, "no": 48, "count": 1, "slotNo": 3})";

// Somebody who walks around the village for hours and looks at everything, on the real server.
class WanderingTest : public ::testing::Test, protected Villager {
protected:
    void arrive() {
        startOnOwnDevice();
        addHero({.items = THINGS});
        gamer.post("/test/account", R"({"id": "garam", "gold": 500000, "diamond": 50000})");
        for (int guide = GUIDE_TEMPORARY_SHOP; guide <= GUIDE_DUNGEON_LOBBY; ++guide)
            Settings::getInstance()->setBool(DescriptionLayer::getSettingKey(guide), true);
        ASSERT_NO_FATAL_FAILURE(returnToVillage("가람"));
        gamer.run(1);
    }

    // The answers come and show.
    void look() {
        gamer.run(0.1f);
        ASSERT_TRUE(gamer.waitFor([] { return !NetworkManager::getInstance()->isLoading(); }));
    }

    void lookAtAllTabs(int structureNo) {
        MenuLayer* menu = VillageScene::find()->openMenu(structureNo);
        for (const MenuTab& tab : listMenuTabs(structureNo)) {
            menu->openTab(tab.tab);
            ASSERT_NO_FATAL_FAILURE(look()) << tab.label;
        }
    }

    static long measureMemory() { return bytesInUse + static_cast<long>(Texture::getTotalBytes()); }

    // Goes there and back, and notes what has stayed in memory. Caches and lists grow now and then, a screen that keeps
    // something does so each time.
    void visit(const std::string& place, const std::function<void()>& enter) {
        SCOPED_TRACE(place);
        const long before = measureMemory();
        ASSERT_NO_FATAL_FAILURE(enter());
        gamer.pressBackKey();
        ASSERT_TRUE(gamer.waitFor([this] { return isAtHome(); }));
        const long growth = measureMemory() - before;
        const auto [least, isNew] = leastGrowth.emplace(place, growth);
        if (!isNew) least->second = std::min(least->second, growth);
    }

    void walkAround() {
        for (const auto& structure : player().getStructureList()) {
            const int no = structure->getNo();
            if (!findMenuKind(no)) continue;
            ASSERT_NO_FATAL_FAILURE(visit(structure->getName(), [this, no] { lookAtAllTabs(no); }));
        }
        ASSERT_NO_FATAL_FAILURE(visit("arena", [this] {
            openArena();
            look();
        }));
    }

    // Whatever button it is; what lies behind a popup takes no touches.
    void touchAnything() {
        const Rect screen(Director::getInstance()->getVisibleOrigin(), Director::getInstance()->getVisibleSize());
        std::vector<Vec2> places;
        for (const auto* button : gamer.findAll<RVKControlButton>()) {
            const Vec2 place = centreOf(getStageRect(button));
            if (button->isEnabled() && screen.contains(place)) places.push_back(place);
        }
        if (!places.empty()) gamer.tap(places[random() % places.size()]);
    }

    bool isAtHome() const { return !gamer.find<MenuLayer>() && !gamer.find<Popup>(); }

    // Whether the village shows the money that the server holds.
    bool isWalletRight() const {
        gamer.post("/test/state", "{}");
        std::ostringstream state;
        state << std::ifstream(home / "server.json").rdbuf();
        const JsonDocument json = JsonDocument::parse(state.str());
        for (const JsonView& owner : json["accounts"])
            if (owner["id"].asText() == account)
                return owner["gold"].asInt64() == player().getGold() &&
                       owner["diamond"].asInt64() == player().getDiamond();
        return false;
    }

    std::map<std::string, long> leastGrowth;
    std::mt19937 random{7};  // the same life each time
};

TEST_F(WanderingTest, LeavesNothingBehind) {
    ASSERT_NO_FATAL_FAILURE(arrive());
    // The first time fills the caches.
    ASSERT_NO_FATAL_FAILURE(walkAround());
    leastGrowth.clear();
    const auto isQuiet = [](const auto& entry) { return entry.second < FEW_BYTES; };
    for (int round = 0; round < MOST_ROUNDS; ++round) {
        ASSERT_NO_FATAL_FAILURE(walkAround());
        if (std::ranges::all_of(leastGrowth, isQuiet)) break;
    }

    for (const auto& [place, growth] : leastGrowth) EXPECT_LT(growth, FEW_BYTES) << place;
}

// A child with the device in its hands: it buys, sells and asks for whatever it touches.
TEST_F(WanderingTest, ComesHomeFromWhateverItTouches) {
    constexpr int VISITS = 30;
    constexpr int TOUCHES = 15;
    ASSERT_NO_FATAL_FAILURE(arrive());
    const auto& structures = player().getStructureList();
    for (int visited = 0; visited < VISITS; ++visited) {
        const Structure& structure = *structures[random() % structures.size()];
        if (!findMenuKind(structure.getNo())) continue;
        SCOPED_TRACE(structure.getName());
        VillageScene::find()->openMenu(structure.getNo());
        ASSERT_NO_FATAL_FAILURE(look());
        for (int i = 0; i < TOUCHES && !isAtHome(); ++i) touchAnything();

        ASSERT_TRUE(gamer.waitFor([this] {
            if (!isAtHome()) gamer.pressBackKey();
            return isAtHome();
        }));
        EXPECT_TRUE(gamer.waitFor([this] { return isWalletRight(); }, 20));
    }
}

}  // namespace
}  // namespace game
