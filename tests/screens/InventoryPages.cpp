/*
 * Shows items in their popup, as bare panels and with players' comments, using data that the
 * server's own itemInfo code produces. Each page first calls enterAsKnight, then gets a reply from
 * askServer, in which single members can be replaced to force a state. showItem delivers the whole
 * reply to an open popup, while the panels and the comment layer are built from an Item parsed out
 * of its itemInfo member.
 */
#include "constants/Languages.h"
#include "core/Texts.h"
#include "engine/base/Log.h"
#include "inventory/ItemInfoPopup.h"
#include "inventory/ItemTalkLayer.h"
#include "model/Character.h"
#include "model/Player.h"
#include "screens/Gallery.h"
#include "screens/GameData.h"
#include "support/game/ServerData.h"

namespace game {
namespace {

// Worn by the knight who looks at the items.
constexpr const char* WORN = "[10, 11038, 33, 88006]";

// Has to come before the items are made and shown, since it loads the game data and sets the
// player they are shown to. The number 5 is also the character number in askServer's script.
void enterAsKnight(Gallery& gallery) {
    loadGameData();
    gallery.showLandscape();
    player().setCharacter(
        Character::create(JsonDocument::parse(R"({"c_no":5,"c_name":"Garam","c_level":12,"j_no":1})")));
}

// The local server's answer about an item, with some members of the item replaced.
std::string askServer(int itemNo, const std::string& changes = "{}") {
    // The arguments reach the script as texts in the order of its first line, hence Number(no) and
    // the JSON.parse calls. Inside map, no is the worn item's number and hides the outer one; the
    // four worn items get rNo 1 to 4. The changes replace whole members of itemInfo, so a nested
    // value is not merged.
    std::string reply = runOnServer(R"(
        const [language, no, worn, changes] = texts;
        const { GameData } = await load('gameData');
        const { itemInfo } = await load('goods/itemInfo');
        const items = JSON.parse(worn).map((no, i) => ({ rNo: i + 1, no, count: 1, slotNo: -1 }));
        const player = { character: { no: 5, items }, account: {} };
        const reply = itemInfo(player, { iNo: Number(no) }, new GameData(language));
        Object.assign(reply.itemInfo, JSON.parse(changes));
        return { mKey: 'common', sKey: 'getItemInfo', result: 1, ...reply };)",
                                    {languageCode(getLanguageNo()), std::to_string(itemNo), WORN, changes});
    // An empty reply is logged and still returned, so callers go on with an empty text.
    if (reply.empty()) LOG_ERROR("The server does not know the item %d", itemNo);
    return reply;
}

void showItem(Gallery& gallery, int itemNo, const std::string& changes = "{}") {
    enterAsKnight(gallery);
    const RefPtr<Item> item = Item::create();
    // The popup starts with nothing but the number; the details come with the message received
    // below, which already carries its mKey and sKey.
    item->setNo(itemNo);
    gallery.show(ItemInfoPopup::create(item));
    gallery.receive(askServer(itemNo, changes));
    gallery.run(1);
}

const GalleryPage weapon("item_weapon", [](Gallery& gallery) { showItem(gallery, 19); });
const GalleryPage rune("item_rune", [](Gallery& gallery) { showItem(gallery, 99045, R"({"i_isUnknown": 0})"); });
const GalleryPage potion("item_potion", [](Gallery& gallery) { showItem(gallery, 2); });
// As much as an item can say.
const GalleryPage armour("item_armor", [](Gallery& gallery) {
    // This item is also in WORN, so the knight is looking at something he wears.
    showItem(gallery, 11038,
             R"({"i_enchant": 8, "i_magicEnchant": 3, "i_grade": 4, "i_optAbil": "|5|6|0|14|16|", "i_belong": 1})");
});

// Side by side, each in its own colours.
const GalleryPage kinds("item_kinds", [](Gallery& gallery) {
    enterAsKnight(gallery);
    struct Shown {
        int no;
        ItemInfoKind type;
        const char* changes;
    };
    constexpr Shown SHOWN[] = {
        {45, ITEM_INFO_ANY, "{}"},
        {7, ITEM_INFO_ANY, R"({"i_canAuction": 1, "i_slotNo": 4})"},
        {44, ITEM_INFO_AUCTION, R"({"c_name": "Moonlight", "i_canAuction": 1, "i_price": 12345678})"},
        {48, ITEM_INFO_ANY, R"({"i_belong": 2})"},
        {32, ITEM_INFO_GAMBLE, R"({"i_isUnknown": 1, "i_priceType": "SEAL"})"},
        {39, ITEM_INFO_ANY, R"({"i_grade": 5, "i_belong": 1, "i_ownerNo": 5})"},
        {50, ITEM_INFO_ANY, R"({"i_grade": 2, "i_name": "An Ancient Chest of Coins from the Sunken Palace"})"},
        {34, ITEM_INFO_ANY, R"({"i_slotNo": -1, "i_grade": 2, "i_canAuction": 0})"},
    };
    int place = 0;
    for (const auto& [no, type, changes] : SHOWN) {
        const RefPtr<Item> item = Item::create(JsonDocument::parse(askServer(no, changes))["itemInfo"]);
        // At a scale of 0.64 the greatest height of 230 comes to about 147, which fits into the
        // 160 between the two rows.
        auto* panel = gallery.show(ItemPanel::create({.item = item, .type = type, .maxHeight = 230}));
        panel->setAnchorPoint({0, 1});
        panel->setScale(0.64f);
        // Four panels to a row, placed by their top left corners: place 5 is the second of the
        // lower row, at x = 4 + 119 = 123 and y = 158.
        panel->setPosition(4 + 119.0f * static_cast<float>(place % 4), place < 4 ? 318 : 158);
        ++place;
    }
});

// Sorted by falling like_cnt, down to two with none. Short and very long texts are mixed, and two
// comments carry the knight's own name.
constexpr const char* COMMENTS = R"({"getItemTalkList": [
    {"t_no": 1, "c_name": "Moonlight", "talk": "Best armor in the game!", "like_cnt": 128},
    {"t_no": 2, "c_name": "나루", "talk": "드디어 얻었어요!", "like_cnt": 64},
    {"t_no": 3, "c_name": "Garam", "talk": "세트로 입으면 정말 튼튼해요.", "like_cnt": 31},
    {"t_no": 4, "c_name": "Nightingale", "talk": "Took me three weeks of the dragon's lair, two broken swords and one very patient guild, but look at it shine.", "like_cnt": 12},
    {"t_no": 5, "c_name": "하늘", "talk": "강화는 8까지만 하세요. 그 위로는 재료가 너무 많이 들어서 차라리 반지를 먼저 맞추는 편이 훨씬 나아요. 룬은 가장 나중에 맞춰도 괜찮고요.", "like_cnt": 9},
    {"t_no": 6, "c_name": "Rook", "talk": "Selling one, whisper me", "like_cnt": 0},
    {"t_no": 7, "c_name": "Garam", "talk": "Looks great with the red skin, and with the blue one, and honestly with every other one as well.", "like_cnt": 0}]})";

template <int ITEM_NO, bool HAS_COMMENTS>
void showTalk(Gallery& gallery) {
    enterAsKnight(gallery);
    const RefPtr<Item> item = Item::create(JsonDocument::parse(askServer(ITEM_NO))["itemInfo"]);
    gallery.show(ItemTalkLayer::create(*item));
    // The empty case sends an object without the getItemTalkList member, not an empty list.
    gallery.answer("getItemTalkList", HAS_COMMENTS ? COMMENTS : "{}");
    gallery.run(1);
}

const GalleryPage talk("item_talk", showTalk<11038, true>);
const GalleryPage talkEmpty("item_talk_empty", showTalk<1, false>);

}  // namespace
}  // namespace game
