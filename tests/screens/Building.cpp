/*
 * Helpers that open a building's menu with a filled bag beside it. The item records are made by
 * the server's own code, run through runOnServer, so a page gives only short descriptions and gets
 * what the game would receive. openBuilding loads the data, sets the player, shows the menu and
 * then fills the bag; handOver works on the menu it returns.
 */
#include "screens/Building.h"
#include "core/Screens.h"
#include "core/Texts.h"
#include "model/Player.h"

#include "constants/Languages.h"
#include "engine/base/Log.h"
#include "inventory/InvenLayer.h"
#include "model/Character.h"
#include "model/Structure.h"
#include "screens/Gallery.h"
#include "screens/GameData.h"
#include "support/game/ServerData.h"
#include "support/game/VillageSetup.h"
#include "toolkit/DescriptionLayer.h"

namespace game {
namespace {

// The same number as "c_no" of the character in openBuilding, so the items in the bag belong to
// the player.
constexpr int KNIGHT = 5;
constexpr const char* BAG = R"([
    {"no": 10, "slotNo": 1, "enchant": 3}, {"no": 26, "slotNo": 2}, {"no": 11038, "slotNo": 3, "enchant": 8, "magic": 3},
    {"no": 57, "slotNo": 5, "count": 3}, {"no": 51, "slotNo": 6, "count": 24}, {"no": 53, "slotNo": 7, "count": 8},
    {"no": 1, "slotNo": 9, "count": 112}, {"no": 2, "slotNo": 10, "count": 40}, {"no": 3, "slotNo": 11, "count": 12},
    {"no": 106, "slotNo": 13, "count": 2}, {"no": 33, "slotNo": 14}, {"no": 88006, "slotNo": 16, "owner": 5}])";

}  // namespace

// The script receives the three strings at the end as texts, in that order. Item 2 of character 5
// gets rNo 602, in a storage 102, so the two do not clash below 100 items. Fields given in the
// item come last and replace these defaults.
std::string describeItems(const std::string& items, int characterNo) {
    return runOnServer(R"(
        const [language, items, owner] = texts;
        const { GameData } = await load('gameData');
        const { itemRecord } = await load('goods/items');
        const data = new GameData(language);
        const own = (item, no) => ({ rNo: 100 * (Number(owner) + 1) + no, count: 1, ...item });
        return JSON.parse(items).map((item, no) => itemRecord(own(item, no), Number(owner), data));)",
                       {languageCode(getLanguageNo()), items, std::to_string(characterNo)});
}

std::string describeItem(const std::string& item, int characterNo) {
    const std::string list = describeItems("[" + item + "]", characterNo);
    // Cuts the brackets off a list of one: for [{}] the last bracket is at 3, so two characters
    // from 1 on remain. Whatever follows that bracket is dropped too.
    return list.substr(1, list.rfind(']') - 1);
}

MenuLayer* openBuilding(Gallery& gallery, int structureNo, int tab) {
    loadGameData();
    loadStructures(languageCode(getLanguageNo()));
    gallery.showLandscape();
    player().setCharacter(
        Character::create(JsonDocument::parse(R"({"c_no":5,"c_name":"Garam","c_level":12,"j_no":1})")));
    auto* menu = gallery.show(MenuLayer::create({.structureNo = structureNo, .tab = tab, .dims = true}));
    // First-time visitors get a guide.
    if (auto* guide = screens().getRoot()->findChild<DescriptionLayer>()) guide->removeFromParent();
    // Answers "getInvenList", so it comes after the menu with the bag has been shown.
    fillBag(gallery, BAG);
    gallery.run(1);
    return menu;
}

void fillBag(Gallery& gallery, const std::string& items, int slots) {
    gallery.answer("getInvenList", R"({"slotCnt": )" + std::to_string(slots) + R"(, "invenItemList": )" +
                                       describeItems(items, KNIGHT) + "}");
}

void handOver(Gallery& gallery, const MenuLayer* menu, int item) {
    auto* bag = dynamic_cast<InvenLayer*>(menu->getRight());
    // A right side that is no bag and an item that is not found both end in the log entry below,
    // and the page goes on without handing anything over.
    if (Item* given = bag ? bag->getItemTable()->getItems().find(item) : nullptr) {
        bag->handOver(given);
        gallery.run(0.1f);
    } else {
        LOG_ERROR("The bag has no item %d to hand over", item);
    }
}

}  // namespace game
