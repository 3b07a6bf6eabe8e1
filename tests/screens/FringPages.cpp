/*
 * Draws the fring building with its tabs for adventures, summoning and feeding, and the result
 * layer that plays the great moments. The answers mostly come from the local server's code, which
 * is asked about one described owner, so the numbers in that description, in the requests and in
 * the enums below must agree. Tab pages open the menu and hand the answers in as messages, while
 * showMoment() builds the result layer itself and passes it the parsed outcome.
 */
#include "core/Texts.h"
#include "fring/FringResultLayer.h"
#include "model/StructureNo.h"
#include "screens/Building.h"
#include "screens/Gallery.h"
#include "screens/LocalServer.h"
#include "toolkit/Popup.h"
#include "village/MenuLayer.h"
#include "village/VillageScene.h"

namespace game {
namespace {

enum Tab { TAB_ADVENTURES = 1, TAB_SUMMON, TAB_FEED };
// These are the rNo of the frings in describeOwner(), in the same order: SPROUT is 2, the one with
// adventure 71.
enum Owned { FLUFF = 1, SPROUT, EMBER, MOON_HARE, DRAGON, DROPLET };

constexpr int KNIGHT = 5;
constexpr const char* BAG = R"([{"no": 48, "slotNo": 1, "count": 3}, {"no": 49, "slotNo": 2, "count": 24}])";
// The numbers that the items of BAG get, counted from 600 in their order there. Another item put
// before them would shift both, and the requests that name 600 and 601 would mean something else.
enum Goods { EGG = 600, BERRY };

// Away are three of them: one with a reward, one for some minutes more, one for longer.
std::string describeOwner() {
    // The base is 2020-01-06 20:15:00 UTC in milliseconds, the reading that enterVillage() gives
    // as the server's time. So at(23) is 1,380,000 ms later and still to come, while an end of 0
    // is long past.
    const auto at = [](int minutes) { return std::to_string(1578341700000 + 60000LL * minutes); };
    return std::string(R"({"level": 12, "fringSlots": 4, "unborn": 10, "items": )") + BAG + R"(, "frings": [
        {"rNo": 1, "no": 1, "grade": 1, "exp": 500},
        {"rNo": 2, "no": 3, "grade": 1, "exp": 130, "adventure": {"no": 71, "dNo": 1, "end": 0, "rate": 96}},
        {"rNo": 3, "no": 5, "grade": 2, "exp": 3600,
         "adventure": {"no": 72, "dNo": 2, "end": )" +
           at(23) + R"(, "rate": 97}},
        {"rNo": 4, "no": 10, "grade": 4, "exp": 5800,
         "adventure": {"no": 73, "dNo": 3, "end": )" +
           at(100) + R"(, "rate": 100}},
        {"rNo": 5, "no": 12, "grade": 5, "exp": 102100}, {"rNo": 6, "no": 2, "grade": 1, "exp": 0}]})";
}

// Hands over the whole owner with each request, so a summoning or a meal on one page starts from
// the same state as on any other.
std::string askFrings(const std::string& request, const std::string& params = "{}", const std::string& luck = "[]") {
    return askServer(
        {.module = "fring", .request = request, .params = params, .character = describeOwner(), .luck = luck});
}

MenuLayer* openFrings(Gallery& gallery, Tab tab) {
    gallery.enterVillage();
    MenuLayer* menu = VillageScene::find()->openMenu(STRUCTURE_FRING, tab);
    gallery.run(1);
    // The bag and the owner's items come from the same text, so the menu and the server's answer
    // agree on what there is to hand over.
    fillBag(gallery, BAG);
    gallery.receive(askFrings("getFringInfo"));
    gallery.run(0.5f);
    return menu;
}

// --- Adventures ---

void showDetail(Gallery& gallery, const std::string& params) {
    // The detail is asked for by the tap, so its answer comes in only afterwards. The params
    // decide which dungeon or fring it tells of.
    openFrings(gallery, TAB_ADVENTURES);
    gallery.tapText(text("0917"));
    gallery.receive(askFrings("getFringDetail", params));
    gallery.run(1.2f);
}

// Stops before any fring answer, to show the menu while it still waits.
const GalleryPage waiting("frings_waiting", [](Gallery& gallery) {
    gallery.enterVillage();
    VillageScene::find()->openMenu(STRUCTURE_FRING, TAB_ADVENTURES);
    gallery.run(1);
});
const GalleryPage none("frings_none", [](Gallery& gallery) {
    openFrings(gallery, TAB_ADVENTURES);
    // Follows the full list that openFrings() has handed in, and leaves an empty one with a single
    // slot.
    gallery.answer("getFringInfo", R"({"fringList": [], "fring_slotCnt": 1})");
});
const GalleryPage world("frings", [](Gallery& gallery) { openFrings(gallery, TAB_ADVENTURES); });
const GalleryPage chapter("frings_chapter", [](Gallery& gallery) {
    openFrings(gallery, TAB_ADVENTURES);
    gallery.tap({230, 215});
    gallery.run(3);
});
// Dungeon 4 is the free one: the owner's adventures take up 1, 2 and 3.
const GalleryPage dungeon("fring_dungeon",
                          [](Gallery& gallery) { showDetail(gallery, R"({"type": "DUNGEON", "dNo": 4})"); });
// The same dungeon with fring 6 chosen, who is on no adventure.
const GalleryPage plan("fring_plan",
                       [](Gallery& gallery) { showDetail(gallery, R"({"type": "DUNGEON", "dNo": 4, "rNo": 6})"); });
// Dungeon 3 has 100 minutes to go; dungeon 1 on the next page has ended and holds its reward.
const GalleryPage away("fring_away", [](Gallery& gallery) { showDetail(gallery, R"({"type": "DUNGEON", "dNo": 3})"); });
const GalleryPage back("fring_back", [](Gallery& gallery) { showDetail(gallery, R"({"type": "DUNGEON", "dNo": 1})"); });
const GalleryPage grown("fring_grown", [](Gallery& gallery) { showDetail(gallery, R"({"type": "FRING", "rNo": 5})"); });

// --- Summoning and feeding ---

void hand(Gallery& gallery, const MenuLayer* menu, int item, const std::string& answer) {
    // The item goes in first, as the answer is about the item that lies there.
    handOver(gallery, menu, item);
    gallery.receive(answer);
    gallery.run(0.3f);
}

const GalleryPage summon("fring_summon", [](Gallery& gallery) { openFrings(gallery, TAB_SUMMON); });
const GalleryPage egg("fring_egg", [](Gallery& gallery) {
    hand(gallery, openFrings(gallery, TAB_SUMMON), EGG, askFrings("getSummonInfo", R"({"rNo": 600})"));
});
const GalleryPage hungry("fring_hungry", [](Gallery& gallery) { openFrings(gallery, TAB_FEED); });
const GalleryPage atTable("fring_at_table", [](Gallery& gallery) {
    openFrings(gallery, TAB_FEED);
    // Some fring has to show this level. When the experience in describeOwner() changes and none
    // does, tapText() logs an error and the page fails.
    gallery.tapText("LV 5");
    gallery.run(0.3f);
});
const GalleryPage meal("fring_meal", [](Gallery& gallery) {
    MenuLayer* menu = openFrings(gallery, TAB_FEED);
    gallery.tapText("LV 5");
    gallery.run(0.3f);
    // BERRY is 601, the rNo in the request; both have to name the same item.
    hand(gallery, menu, BERRY, askFrings("feedFringInfo", R"({"rNo": 601, "fringRNo": 1})"));
});

// --- The great moments ---

struct Moment {
    FringDeed deed;
    // Null for a page that stays at the opening, before there is an outcome.
    const char* request;
    const char* params;
    const char* luck = "[]";
    float seconds = 0;  // after the answer
    // In seconds after the touch; 0 means that the chest isn't touched.
    int touchChestAfter = 0;
};

// Plays a moment in up to three steps: the opening with the fring and item as they were, the
// outcome once the server's code has answered, and the touch of the chest. It stops early when the
// moment has no request or no touch.
void showMoment(Gallery& gallery, const Moment& moment) {
    gallery.enterVillage();
    const JsonDocument frings = JsonDocument::parse(askFrings("getFringInfo"));
    const bool isSummon = moment.deed == FringDeed::Summon;
    // A summoned fring isn't in the owner's list yet, so its picture comes from the summon's own
    // answer.
    const JsonDocument unborn = JsonDocument::parse(askFrings("getSummonInfo", R"({"rNo": 600})"));
    // Must match the requests: adventure 71 is SPROUT's, and feedFring names fring 1, FLUFF.
    const int who = moment.deed == FringDeed::Adventure ? SPROUT : FLUFF;
    const JsonDocument goods = JsonDocument::parse(describeItems(BAG, KNIGHT));
    auto* result = openPopup(FringResultLayer::create(
        {.deed = moment.deed,
         .fring = Fring::create(isSummon ? unborn["summonInfo"] : frings["fringList"][static_cast<size_t>(who - 1)]),
         .item = Item::create(goods[isSummon ? 0 : 1]),
         .dungeonNo = 1}));
    gallery.run(1);
    if (!moment.request) return;
    const JsonDocument reply = JsonDocument::parse(askFrings(moment.request, moment.params, moment.luck));
    result->showOutcome({.fring = Fring::create(reply["fringInfo"]),
                         .exp = reply["rewardExp"].asInt64(),
                         .isLevelUp = reply["isLevelUp"].asInt() == 1,
                         .rewards = readRecords<Item>(reply["rewardList"])});
    gallery.run(moment.seconds);
    if (moment.touchChestAfter == 0) return;
    gallery.tap({240, 176});
    gallery.run(static_cast<float>(moment.touchChestAfter));
}

const GalleryPage hatching("fring_hatching", [](Gallery& gallery) {
    showMoment(gallery, {FringDeed::Summon, nullptr, nullptr});
});
const GalleryPage born("fring_born", [](Gallery& gallery) {
    showMoment(gallery, {FringDeed::Summon, "summon", R"({"rNo": 600})", "[]", 6});
});
const GalleryPage eating("fring_eating", [](Gallery& gallery) {
    showMoment(gallery, {FringDeed::Feed, nullptr, nullptr});
});
const GalleryPage fed("fring_fed", [](Gallery& gallery) {
    showMoment(gallery, {FringDeed::Feed, "feedFring", R"({"rNo": 601, "fringRNo": 1})", "[]", 5});
});
const GalleryPage clash("fring_clash", [](Gallery& gallery) {
    showMoment(gallery, {FringDeed::Adventure, nullptr, nullptr});
});
const GalleryPage won("fring_won", [](Gallery& gallery) {
    showMoment(gallery, {FringDeed::Adventure, "exploreReward", R"({"advNo": 71})", "[]", 5});
});
const GalleryPage lost("fring_lost", [](Gallery& gallery) {
    // What the server is asked differs from the page before only in the luck: 0.99, against a rate
    // of 96 for this adventure.
    showMoment(gallery, {FringDeed::Adventure, "exploreReward", R"({"advNo": 71})", "[0.99]", 5.5f});
});
const GalleryPage chest("fring_chest", [](Gallery& gallery) {
    // The same outcome as in fring_won, watched for 12 seconds instead of 5 and with the chest
    // left alone.
    showMoment(gallery, {FringDeed::Adventure, "exploreReward", R"({"advNo": 71})", "[]", 12});
});
const GalleryPage treasure("fring_treasure", [](Gallery& gallery) {
    // Waits 13 seconds, touches the chest and looks at it 3 seconds later.
    showMoment(gallery, {FringDeed::Adventure, "exploreReward", R"({"advNo": 71})", "[0, 0, 0, 0, 0, 0]", 13, 3});
});

}  // namespace
}  // namespace game
