/*
 * Defines the gallery pages of the smithy, from an empty tab to the results of upgrades. BAG is
 * the state they share: openSmithy fills the player's bag with it and askSmithy sends it to the
 * local server, so that both sides mean the same item by a number. openWith and openMagic register
 * items and feed in the server's answer about them. showResult instead opens the result layer,
 * lets its opening play and then gives it an outcome read from the server's reply, which the luck
 * sent with the question can steer.
 */
#include <string>

#include "core/Texts.h"
#include "inventory/EnchantPopup.h"
#include "inventory/EnchantResultLayer.h"
#include "model/Player.h"
#include "model/Structure.h"
#include "model/StructureNo.h"
#include "screens/Building.h"
#include "screens/Gallery.h"
#include "screens/LocalServer.h"

namespace game {
namespace {

// The values are the tab numbers that openBuilding and EnchantPopup take, so their order matters.
enum Tab { TAB_ENCHANT = 1, TAB_MAGIC, TAB_DISMANTLE, TAB_SYNTHESIS, TAB_TRANSCEND };

constexpr int KNIGHT = 5;
// Their numbers are those of the slots and 600.
constexpr const char* BAG = R"([
    {"no": 18, "slotNo": 1, "enchant": 4, "dura": 21}, {"no": 10, "slotNo": 2},
    {"no": 11038, "slotNo": 3, "enchant": 8, "magic": 3}, {"no": 45, "slotNo": 4}, {"no": 206, "slotNo": 5, "count": 2},
    {"no": 42, "slotNo": 6, "count": 46}, {"no": 43, "slotNo": 7, "count": 52}, {"no": 44, "slotNo": 8, "count": 30},
    {"no": 313, "slotNo": 9, "count": 2}, {"no": 1, "slotNo": 10, "count": 112}, {"no": 5, "slotNo": 11, "count": 6}])";
// An item's number is 600 plus its place in BAG counted from zero: ARMOR, the third entry, is 602
// and LINEN, the tenth, is 609. Entries of BAG cannot be moved without changing these.
enum Owned { SWORD = 600, PLAIN_SWORD, ARMOR, RECIPE, TICKET, LINEN = 609 };

// The server gets the account and the whole bag with each question. Its 50000 gold is apart from
// the 4820 that openSmithy puts into the player's wallet.
std::string askSmithy(const std::string& request, const std::string& params, const std::string& luck = "[]") {
    return askServer({.module = "enchant",
                      .request = request,
                      .params = params,
                      .account = R"({"gold": 50000, "diamond": 500, "structures": {"4": 4}})",
                      .character = std::string(R"({"items": )") + BAG + "}",
                      .luck = luck});
}

// more is pasted in before the closing brace and so has to begin with a comma: numbered(601, R"(,
// "consumeRNo": 604)") gives {"rNo": 601, "consumeRNo": 604}.
std::string numbered(int item, const std::string& more = "") {
    return R"({"rNo": )" + std::to_string(item) + more + "}";
}

MenuLayer* openSmithy(Gallery& gallery, Tab tab) {
    MenuLayer* menu = openBuilding(gallery, STRUCTURE_BLACKSMITH, tab);
    player().getStructureList()[STRUCTURE_BLACKSMITH]->setGrade(4);
    player().setWallet(JsonDocument::parse(R"({"gold": 4820, "diamond": 135})"));
    fillBag(gallery, BAG);
    gallery.run(0.5f);
    return menu;
}

// Registers an item as the player does, with the server's answer.
MenuLayer* openWith(Gallery& gallery, Tab tab, int item, const char* request) {
    MenuLayer* menu = openSmithy(gallery, tab);
    handOver(gallery, menu, item);
    gallery.receive(askSmithy(request, numbered(item)));
    gallery.run(0.3f);
    return menu;
}

// --- The pages ---

const GalleryPage empty("smithy", [](Gallery& gallery) { openSmithy(gallery, TAB_ENCHANT); });
const GalleryPage enchant("smithy_enchant",
                          [](Gallery& gallery) { openWith(gallery, TAB_ENCHANT, SWORD, "getEnchantInfo"); });
const GalleryPage payment("smithy_payment", [](Gallery& gallery) {
    openWith(gallery, TAB_ENCHANT, SWORD, "getEnchantInfo");
    gallery.tapText(text("0299"));
    gallery.run(1);
});
const GalleryPage ticket("smithy_ticket", [](Gallery& gallery) {
    MenuLayer* menu = openSmithy(gallery, TAB_ENCHANT);
    // The tap comes before anything is handed over. One question names both items, so its answer
    // is received only when both are in place.
    gallery.tapText(text("0673"));
    handOver(gallery, menu, PLAIN_SWORD);
    handOver(gallery, menu, TICKET);
    gallery.receive(
        askSmithy("getEnchantTicketInfo", numbered(PLAIN_SWORD, R"(, "consumeRNo": )" + std::to_string(TICKET))));
    gallery.run(3);
});

MenuLayer* openMagic(Gallery& gallery) {
    MenuLayer* menu = openSmithy(gallery, TAB_MAGIC);
    handOver(gallery, menu, SWORD);
    handOver(gallery, menu, RECIPE);
    gallery.receive(askSmithy("getMagicEnchantInfo", numbered(SWORD, R"(, "recipeRNo": )" + std::to_string(RECIPE))));
    gallery.run(0.3f);
    return menu;
}
const GalleryPage magic("smithy_magic", [](Gallery& gallery) { openMagic(gallery); });
const GalleryPage magicPayment("smithy_magic_payment", [](Gallery& gallery) {
    openMagic(gallery);
    gallery.tapText(text("0299"));
    gallery.run(1);
});
const GalleryPage dismantle("smithy_dismantle",
                            [](Gallery& gallery) { openWith(gallery, TAB_DISMANTLE, ARMOR, "getDisassembleInfo"); });
const GalleryPage synthesis("smithy_synthesis",
                            [](Gallery& gallery) { openWith(gallery, TAB_SYNTHESIS, LINEN, "getSynthesisInfo"); });
// Tab and request are those of smithy_synthesis; only the item differs, a sword in place of linen.
const GalleryPage reset("smithy_reset",
                        [](Gallery& gallery) { openWith(gallery, TAB_SYNTHESIS, SWORD, "getSynthesisInfo"); });
const GalleryPage transcend("smithy_transcend",
                            [](Gallery& gallery) { openWith(gallery, TAB_TRANSCEND, ARMOR, "transcendInfo"); });

const GalleryPage help("smithy_help", [](Gallery& gallery) {
    openSmithy(gallery, TAB_ENCHANT);
    openPopup(EnchantPopup::create(TAB_ENCHANT));
    gallery.run(1);
});
const GalleryPage helpCombining("smithy_help_synthesis", [](Gallery& gallery) {
    openSmithy(gallery, TAB_SYNTHESIS);
    openPopup(EnchantPopup::create(TAB_SYNTHESIS));
    gallery.run(1);
});
const GalleryPage helpMore("smithy_help_more", [](Gallery& gallery) {
    openSmithy(gallery, TAB_TRANSCEND);
    openPopup(EnchantPopup::create(TAB_TRANSCEND, true));
    gallery.run(1);
});

// --- The great moments ---

// Opens the result screen of an upgrade and lets it play for so long after the answer.
void showResult(Gallery& gallery, Upgrade upgrade, int item, const std::string& request, const std::string& luck,
                float seconds, const std::string& more = "") {
    // The enchanting tab lies behind the result whatever the upgrade is, and the item itself is
    // not handed over.
    openSmithy(gallery, TAB_ENCHANT);
    // describeItems turns the short notation of BAG into the records that Item::create reads. The
    // index below is the item's number less 600, so ARMOR takes bag[2].
    const JsonDocument bag = JsonDocument::parse(describeItems(BAG, KNIGHT));
    auto* result = openPopup(
        EnchantResultLayer::create({.upgrade = upgrade, .item = Item::create(bag[static_cast<size_t>(item - SWORD)])}));
    gallery.run(2);
    const JsonDocument reply = JsonDocument::parse(askSmithy(request, numbered(item, more), luck));
    // The requests do not all answer with the same keys. The new item comes from itemInfo if that
    // is there and otherwise from afterItem, and the list from itemList or else from materialList.
    UpgradeOutcome outcome{.item = Item::create(reply[reply["itemInfo"] ? "itemInfo" : "afterItem"]),
                           .condition = reply["condition"].asInt(),
                           .isSaved = reply["duraUsed"].asInt() == 1,
                           .items = readRecords<Item>(reply[reply["itemList"] ? "itemList" : "materialList"]),
                           .isJackpot = reply["isJackpot"].asInt() == 1,
                           .discount = reply["discount"].asInt(),
                           .retryPrice = reply["retryPrice"].asInt()};
    // If the reply also tells of the item before the upgrade, the list is replaced by the pair of
    // old and new. This has to happen before outcome is moved into the layer.
    if (reply["beforeItem"]) outcome.items = {Item::create(reply["beforeItem"]), outcome.item};
    result->showOutcome(std::move(outcome));
    gallery.run(seconds);
}

// It begins with a comma because numbered appends it to rNo.
constexpr const char* FOR_GOLD = R"(, "priceType": "GOLD")";

const GalleryPage opening("smithy_opening", [](Gallery& gallery) {
    openSmithy(gallery, TAB_ENCHANT);
    const JsonDocument bag = JsonDocument::parse(describeItems(BAG, KNIGHT));
    // No outcome is given here, so the page shows the opening itself, 1.2 seconds in.
    openPopup(EnchantResultLayer::create({.upgrade = Upgrade::Magic, .item = Item::create(bag[0])}));
    gallery.run(1.2f);
});
const GalleryPage better("smithy_better", [](Gallery& gallery) {
    showResult(gallery, Upgrade::Enchant, SWORD, "enchantItem", "[0]", 5, FOR_GOLD);
});
const GalleryPage worse("smithy_worse", [](Gallery& gallery) {
    showResult(gallery, Upgrade::Enchant, SWORD, "enchantItem", "[0.99, 0.99]", 4, FOR_GOLD);
});
const GalleryPage broken("smithy_broken", [](Gallery& gallery) {
    showResult(gallery, Upgrade::Enchant, ARMOR, "enchantItem", "[0.99, 0, 1]", 3.5f, FOR_GOLD);
});
const GalleryPage saved("smithy_saved", [](Gallery& gallery) {
    // The question is that of smithy_broken except for the third luck number, 0 instead of 1,
    // which is what parts the two endings.
    showResult(gallery, Upgrade::Enchant, ARMOR, "enchantItem", "[0.99, 0, 0]", 2.3f, FOR_GOLD);
});
const GalleryPage withMagic("smithy_with_magic", [](Gallery& gallery) {
    // 603 is RECIPE written out inside the text, so it has to follow any change to the enum.
    showResult(gallery, Upgrade::Magic, SWORD, "magicEnchantItem", "[]", 5, R"(, "recipeRNo": 603)");
});
const GalleryPage parts("smithy_parts", [](Gallery& gallery) {
    showResult(gallery, Upgrade::Dismantle, ARMOR, "getDisassembleValue", "[0.5, 0.5, 0.5, 0.5, 0]", 8);
});
const GalleryPage newOptions("smithy_new_options", [](Gallery& gallery) {
    showResult(gallery, Upgrade::OptionReset, SWORD, "synthesisItem", "[0.1, 0.6, 0.7, 0.4]", 12);
});
const GalleryPage transcended("smithy_transcended", [](Gallery& gallery) {
    showResult(gallery, Upgrade::Transcend, ARMOR, "transcendItem", "[]", 6);
});

}  // namespace
}  // namespace game
