/*
 * Does what a player can pay for or change, against a running server, and checks that the game
 * then shows what the server holds. PLACES lists the deeds by building, and an entry becomes one
 * test: arrive logs in once, then the deeds are handed to tryEverything one after another, with
 * the overrides of AnswerRoadTest as its steps. prepare brings server and game to the same known
 * state, ask sends the request, and compare holds both against each other. The numbers in PLACES
 * point into the JSON of ACCOUNT, CHARACTER and RECORDS. A last test pays while the connection is
 * coming back.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <ctime>

#include "engine/storage/Settings.h"
#include "lib/JsonView.h"
#include "lobby/RoomScreen.h"
#include "model/Character.h"
#include "model/GameData.h"
#include "model/Guild.h"
#include "model/Item.h"
#include "model/JobSkin.h"
#include "model/Me.h"
#include "model/Player.h"
#include "model/Skill.h"
#include "model/Structure.h"
#include "model/StructureNo.h"
#include "model/Talent.h"
#include "network/AchievementRequests.h"
#include "network/AuctionRequests.h"
#include "network/BingoRequests.h"
#include "network/CharacterInfoRequests.h"
#include "network/CommonRequests.h"
#include "network/DungeonLobbyRequests.h"
#include "network/EnchantRequests.h"
#include "network/FringRequests.h"
#include "network/GambleRequests.h"
#include "network/GuildRequests.h"
#include "network/NetworkManager.h"
#include "network/PostRequests.h"
#include "network/ShopRequests.h"
#include "network/VillageRequests.h"
#include "road/Unlucky.h"
#include "toolkit/DescriptionLayer.h"
#include "toolkit/Popup.h"
#include "village/MenuLayer.h"
#include "village/MenuPages.h"
#include "village/VillageScene.h"

namespace game {
namespace {

// These numbers are written out again inside the JSON below, which cannot use the constants, so
// both must change together: 904 asks to join guild 7100, and 7001 sells the market's item 903.
constexpr int FRIEND = 904;
constexpr int FRIENDS_ACCOUNT = 7001;
constexpr int MEMBER = 906;
constexpr int GUILD = 7100;
// Goes to the server as a string, both for founding a guild and for changing the emblem of one.
constexpr const char* EMBLEM = R"({"shape": 1, "frame": 1, "pattern": 1, "sigil": 1, "special": 0,
    "fColor": {"code": 1}, "pColor": {"code": 1}, "sColor": {"code": 1}})";

// Counts on through the whole run and is never set back, because the same deed is asked more than
// once: two requests in a row found 새길드1 and 새길드2, and the second does not fail for its name.
int founded = 0;  // each guild has a name of its own

// Where the time of now stands, in milliseconds, there is a "$", and an "&" for that of half an hour later; "%" is the
// month.
constexpr const char* ACCOUNT = R"({"id": "garam", "gold": 1000000, "diamond": 100000, "seal": 100, "eventPoints": 1000,
    "isReviewer": true, "slots": 3, "structures": {"9": 2}, "offerSlots": 0, "partnerGames": [], "eventShop": null,
    "storage": [{"rNo": 601, "no": 27, "count": 1, "slotNo": 1}],
    "devilCube": [{"rNo": 611, "no": 26, "count": 1, "owner": 905}],
    "achievements": {"deeds": {}, "received": [], "announced": [108]},
    "bingo": {"month": "%", "numbers": [1, 2, 3, 4, 5], "received": [], "lastDay": null},
    "mail": [{"no": 701, "itemNo": 51, "count": 3, "at": $, "isRead": true},
        {"no": 702, "itemNo": 7, "count": 500, "at": $, "isRead": true},
        {"no": 703, "itemNo": 51, "count": 3, "at": $, "isRead": true, "isReceived": true},
        {"no": 704, "itemNo": 51, "count": 3, "at": $, "clearNo": 813, "place": 0}]})";
// The deeds rely on these details. Item 520 lies in the bag to be put on, 521 is worn in slot -2
// to be taken off, and 522 sits in quick slot -100. Of the 24 bag slots 1 to 21 are taken, so a
// move to slot 24 finds it empty. Adventure 811 ends in half an hour and can be finished early;
// 812 has an end of 1, long past, so its reward is due. Fring 802 has the experience for an
// upgrade.
constexpr const char* CHARACTER = R"({"no": 905, "level": 30, "exp": 0, "fatigue": 50, "skillPoint": 5,
    "skills": {"5": 1, "6": 1}, "talents": {"6": 3}, "badge": 5, "badgeLevels": {"4": 1}, "skin": 1, "skins": [9],
    "bagSlots": 24, "questsDone": 0, "retryOffer": null, "guild": null, "fringSlots": 5, "unborn": 3,
    "achievements": {"ever": {"deeds": {"clear": 60}, "received": [], "announced": [101, 102, 104, 105, 106, 107]}},
    "devilDeals": {"phase": 1, "since": $, "clears": 0},
    "frings": [{"rNo": 801, "no": 3, "grade": 1, "exp": 0}, {"rNo": 802, "no": 1, "grade": 1, "exp": 99999999},
        {"rNo": 803, "no": 2, "grade": 1, "exp": 0, "adventure": {"no": 811, "dNo": 2, "end": &, "rate": 100}},
        {"rNo": 804, "no": 4, "grade": 1, "exp": 0, "adventure": {"no": 812, "dNo": 3, "end": 1, "rate": 100,
            "isAnnounced": true}}],
    "items": [{"rNo": 501, "no": 10, "count": 1, "slotNo": 1}, {"rNo": 502, "no": 42, "count": 60, "slotNo": 2},
        {"rNo": 503, "no": 43, "count": 60, "slotNo": 3}, {"rNo": 504, "no": 44, "count": 60, "slotNo": 4},
        {"rNo": 505, "no": 5, "count": 20, "slotNo": 5}, {"rNo": 506, "no": 1, "count": 20, "slotNo": 6},
        {"rNo": 507, "no": 48, "count": 2, "slotNo": 7}, {"rNo": 508, "no": 49, "count": 5, "slotNo": 8},
        {"rNo": 509, "no": 51, "count": 12, "slotNo": 9}, {"rNo": 511, "no": 57, "count": 3, "slotNo": 10},
        {"rNo": 512, "no": 50, "count": 3, "slotNo": 11}, {"rNo": 513, "no": 108, "count": 2, "slotNo": 12},
        {"rNo": 514, "no": 110, "count": 2, "slotNo": 13}, {"rNo": 515, "no": 11, "count": 1, "slotNo": 14},
        {"rNo": 516, "no": 45, "count": 1, "slotNo": 15}, {"rNo": 517, "no": 203, "count": 1, "slotNo": 16},
        {"rNo": 518, "no": 26, "count": 1, "slotNo": 17, "owner": 905},
        {"rNo": 519, "no": 18, "count": 1, "slotNo": 18, "enchant": 7, "options": [[5, 10]]},
        {"rNo": 520, "no": 34, "count": 1, "slotNo": 19}, {"rNo": 523, "no": 109, "count": 2, "slotNo": 20},
        {"rNo": 524, "no": 313, "count": 2, "slotNo": 21},
        {"rNo": 521, "no": 35, "count": 1, "slotNo": -2}, {"rNo": 522, "no": 55, "count": 5, "slotNo": -100}]})";
// What others have.
constexpr const char* RECORDS[] = {
    R"({"list": "market", "record": {"item": {"rNo": 901, "no": 43, "count": 5}, "price": 100, "seller": 0,
        "since": $, "endsAt": 9$, "awaitsReview": false}})",
    R"({"list": "market", "record": {"item": {"rNo": 903, "no": 44, "count": 5}, "price": 100, "seller": 7001,
        "sellerName": "나루", "since": $, "endsAt": 9$, "awaitsReview": true}})",
    R"({"list": "guilds", "record": {"no": 7100, "name": "달빛", "founded": $, "exp": 0, "notice": "", "intro": "",
        "minTaxRate": 0, "parts": [], "history": [], "requests": [{"cNo": 904, "at": $}],
        "emblem": {"shape": 1, "frame": 1, "pattern": 1, "sigil": 1, "special": 0}}})",
};

// Works out the price the request has to name. The discount is the percentage that is still paid,
// and 0 means there is none: 50 diamonds at 70 cost 50 * 70 / 100 = 35, at 0 they cost 50.
// Multiplying comes first, so that whole numbers lose no more than the last fraction.
int resetPrice() {
    const auto& config = gameData().getGameConfig();
    return config.resetSkillDiamonds * (config.resetSkillDiscount > 0 ? config.resetSkillDiscount : 100) / 100;
}

// Stands in place of a tab for deeds that need no menu. open and turnAway return at once when they
// see it.
constexpr int IN_VILLAGE = -1;

// What a player may do on a tab of a building, or in a popup over the village. The numbers are those of above.
struct Deed {
    // The name of the request, handed to tryEverything together with answer.
    const char* key;
    // The tab of the building that is open while the deed is asked, or IN_VILLAGE.
    int tab;
    // A plain function pointer, so the lambdas in PLACES cannot capture anything. What they need
    // has to be a constant or a global, such as founded.
    void (*ask)();
    // The name under which the reply comes. It is nearly always the key itself; the arena room is
    // the exception, asked for with KEY_CREATE_ROOM and answered with KEY_ENTER_ROOM. The default
    // reads key, so key has to be declared before it.
    const char* answer = key;
};

// Marks a hero without a guild. prepare checks for it and never sends it, while the two ranks
// below go to the server as g_permission just as they are.
constexpr int NO_GUILD = -1;
constexpr int GUILD_MEMBER = 0;
constexpr int GUILD_MASTER = 2;

struct Place {
    // Becomes the last part of the test's name, so it has to be unique among the places and made
    // of letters and digits, as GoogleTest demands.
    const char* name;
    int structureNo;
    // They run in this order within one test. prepare restores the state before a deed, so no deed
    // may count on what an earlier one has left behind.
    std::vector<Deed> deeds;
    // The hero's rank in guild 7100 while the deeds of this place are tried. The guild pages offer
    // a master, a member and a stranger different things, hence three entries for the one
    // building.
    int guildRank = NO_GUILD;
};

// Whatever pays for something or changes what a player owns stands here; the server's tests notice what is missing.
const Place PLACES[] = {
    {"Character",
     STRUCTURE_CHARACTER,
     {{KEY_EQUIP_ITEM, 1, [] { request::equipItem(520); }},
      {KEY_RELEASE_ITEM, 1, [] { request::releaseItem(521); }},
      {KEY_ADD_QUICK_SLOT, 0, [] { request::addQuickSlot(509, 0); }},
      {KEY_REMOVE_QUICK_SLOT, 1, [] { request::removeQuickSlot(522); }},
      {KEY_USE_CONSUME_ITEM, 1, [] { request::useConsumeItem(511); }},
      {KEY_USE_CONSUME_ITEM, 1, [] { request::useConsumeItem(512); }},
      {KEY_USE_CONSUME_ITEM, 1, [] { request::useConsumeItem(523); }},
      {KEY_MATERIAL_EXCHANGE, 1, [] { request::materialExchange(42, 513); }},
      {KEY_EQUIP_EXCHANGE, 1, [] { request::equipExchange(514, 515); }},
      {KEY_AUTO_CLEAN_INVEN, 1, [] { request::autoCleanInven(); }},
      {KEY_ADD_INVEN_SLOT, 1, [] { request::addInvenSlot(); }}}},
    {"Growth",
     STRUCTURE_CHARACTER,
     {{KEY_UPGRADE_SKILL, 2, [] { request::upgradeSkill(5); }},
      {KEY_RESET_SKILL, 2, [] { request::resetSkill(resetPrice()); }},
      {KEY_UPGRADE_ATTRIBUTE, 3, [] { request::upgradeAttribute(1); }},
      {KEY_BUY_CHARACTER_SKIN, 4, [] { request::buyCharacterSkin(17); }},
      {KEY_EQUIP_CHARACTER_SKIN, 4, [] { request::equipCharacterSkin(9); }},
      {KEY_USE_BADGE, 5, [] { request::useBadge(4); }},
      {KEY_ENCHANT_BADGE, 5, [] { request::enchantBadge(4); }}}},
    {"Storage",
     STRUCTURE_STORAGE,
     {{KEY_UPGRADE_STRUCTURE, 0, [] { request::upgradeStructure(STRUCTURE_STORAGE, Currency::Gold); }},
      {KEY_STORAGE_MOVE_ITEM, 1,
       [] { request::moveItem(KEY_STORAGE_MOVE_ITEM, {.rNo = 501, .slotNo = 1, .count = 1, .targetSlotNo = 5}); }},
      {KEY_INVEN_MOVE_ITEM, 1,
       [] { request::moveItem(KEY_INVEN_MOVE_ITEM, {.rNo = 601, .slotNo = 1, .count = 1, .targetSlotNo = 24}); }},
      {KEY_SELL_INVEN_ITEM, 1, [] { request::sellItem(601, 1, 1); }}}},
    {"Shop",
     STRUCTURE_SHOP,
     {{KEY_UPGRADE_STRUCTURE, 0, [] { request::upgradeStructure(STRUCTURE_SHOP, Currency::Diamond); }},
      {KEY_BUY_SHOP_ITEM, 1, [] { request::buyItem(10, 1); }},
      {KEY_SELL_INVEN_ITEM, 2, [] { request::sellItem(502, 2, 3); }},
      {KEY_BUY_EVENT_SHOP_ITEM, IN_VILLAGE, [] { request::buyEventShopItem("ITEM", 110); }}}},
    {"Gamble",
     STRUCTURE_GAMBLE,
     {{KEY_REFRESH_GAMBLE_ITEM, 1, [] { request::refreshGambleItem(1); }},
      {KEY_BUY_GAMBLE_ITEM, 1, [] { request::buyGambleItem(5001); }},
      {KEY_REGISTER_DEVIL_CUBE, 3, [] { request::registerDevilCube(518); }},
      {KEY_TAKEOUT_DEVIL_CUBE, 3, [] { request::takeoutDevilCube(611); }},
      {KEY_DEAL_OF_DEVIL, IN_VILLAGE, [] { request::dealOfDevil(1, Currency::Seal); }}}},
    {"Smithy",
     STRUCTURE_BLACKSMITH,
     {{KEY_ENCHANT_ITEM, 1, [] { request::enchantItem(501, Currency::Gold); }},
      {KEY_ENCHANT_ITEM_BY_TICKET, 1, [] { request::enchantItemByTicket(501, 517); }},
      {KEY_MAGIC_ENCHANT_ITEM, 2, [] { request::magicEnchantItem(501, 516); }},
      {KEY_GET_DISASSEMBLE_VALUE, 3, [] { request::getDisassembleValue(501); }},
      {KEY_SYNTHESIS_ITEM, 4, [] { request::synthesisItem(506); }},
      {KEY_SYNTHESIS_ITEM, 4, [] { request::synthesisItem(519); }},
      {KEY_TRANSCEND_ITEM, 5, [] { request::transcendItem(519); }}}},
    {"Achievements",
     STRUCTURE_ACHIEVEMENT,
     {{KEY_GET_ACHIEVEMENT_REWARD, 2, [] { request::getAchievementReward(104, "COMMON"); }},
      {KEY_RECEIVE_QUEST_ITEM, IN_VILLAGE, [] { request::receiveQuestItem(); }},
      {KEY_CHECK_BINGO, IN_VILLAGE, [] { request::checkBingo(1); }},
      {KEY_GET_BINGO_REWARD, IN_VILLAGE, [] { request::getBingoReward({0}); }},
      {KEY_GET_BATTLE_REWARD_ITEM, IN_VILLAGE, [] { request::getBattleRewardItem(704); }},
      {KEY_RECEIVE_FREE_DIAMOND, IN_VILLAGE, [] { request::receiveFreeDiamond(1); }}}},
    {"Post",
     STRUCTURE_POST,
     {{KEY_RECEIVE_POST, 1, [] { request::receivePost(701); }},
      {KEY_RECEIVE_POST, 1, [] { request::receivePost(702); }},
      {KEY_DELETE_POST, 1, [] { request::deletePost(); }},
      {KEY_SEND_POST, 2, [] { request::sendPost(FRIENDS_ACCOUNT, 502, 2); }}}},
    {"Auction",
     STRUCTURE_AUCTION,
     {{KEY_BUY_AUCTION_ITEM, 1, [] { request::buyAuctionItem(901, 0); }},
      {KEY_CANCEL_AUCTION_ITEM, 2, [] { request::cancelAuctionItem(902); }},
      {KEY_ADD_AUCTION_SLOT, 2, [] { request::addAuctionSlot(); }},
      {KEY_REGISTRATION_ITEM, 3, [] { request::registrationItem(502, 60, 100); }},
      {KEY_REVIEW_AUCTION_ITEM, 4, [] { request::reviewAuctionItem(903, 1); }}}},
    {"Frings",
     STRUCTURE_FRING,
     {{KEY_ADD_FRING_SLOT, 1, [] { request::addFringSlot(); }},
      {KEY_EXPLORE_FRING, 1, [] { request::exploreFring(801, 1); }},
      {KEY_FINISH_NOW, 1, [] { request::finishNow(811, 1000); }},
      {KEY_EXPLORE_REWARD, 1, [] { request::exploreReward(812); }},
      {KEY_GET_EXPLORE_REWARD_ITEM, 1, [] { request::getExploreRewardItem(704, 813); }},
      {KEY_SUMMON, 2, [] { request::summonFring(507); }},
      {KEY_FEED_FRING, 3, [] { request::feedFring(508, 801); }},
      {KEY_UPGRADE_FRING, 1, [] { request::upgradeFring(802); }}}},
    // Nobody who wants to see them is there any more.
    {"Rooms",
     STRUCTURE_DUNGEON,
     {{KEY_CREATE_ROOM, IN_VILLAGE,
       [] { request::createRoom({.channelNo = 1, .roomName = "!", .difficulty = "NORMAL", .chapter = 1, .dNo = 1}); }},
      {KEY_CREATE_ROOM, IN_VILLAGE, [] { request::createRoom({.roomName = "!", .isArena = true}); }, KEY_ENTER_ROOM}}},
    {"NoGuild",
     STRUCTURE_GUILD,
     {{KEY_CREATE_GUILD, 0, [] { request::createGuild("새길드" + std::to_string(++founded), EMBLEM); }},
      {KEY_REQUEST_JOIN_GUILD, 4, [] { request::requestJoinGuild(GUILD); }}}},
    {"Guild",
     STRUCTURE_GUILD,
     {{KEY_EDIT_GUILD_MESSAGE, 0, [] { request::editGuildMessage("안녕"); }},
      {KEY_EDIT_GUILD_NOTICE, 0, [] { request::editGuildNotice("모여요"); }},
      {KEY_EDIT_GUILD_INTRO, 0, [] { request::editGuildIntro("어서 와요"); }},
      {KEY_EDIT_GUILD_TAX_RATE_FOR_PRIVATE, 0, [] { request::editGuildTaxRateForPrivate(7); }},
      {KEY_EDIT_GUILD_MIN_TAX_RATE, 0, [] { request::editGuildMinTaxRate(3); }},
      {KEY_RECRUIT_GUILD, 0, [] { request::recruitGuild("cash"); }},
      {KEY_BUY_EMBLEM, 0, [] { request::buyEmblem(104); }},
      {KEY_EDIT_EMBLEM, 0, [] { request::editEmblem(EMBLEM); }},
      {KEY_EDIT_GUILD_PEOPLE_PERMISSION, 1, [] { request::editGuildPeoplePermission(MEMBER, 1); }},
      {KEY_EXILE_GUILD_CHARACTER, 1, [] { request::exileGuildCharacter(MEMBER); }},
      {KEY_ACCEPT_GUILD_REQUEST, 2, [] { request::acceptGuildRequest(FRIEND); }},
      {KEY_REJECT_GUILD_REQUEST, 2, [] { request::rejectGuildRequest(FRIEND); }},
      {KEY_BREAKUP_GUILD, 0, [] { request::breakupGuild(); }}},
     GUILD_MASTER},
    {"GuildMember", STRUCTURE_GUILD, {{KEY_DROP_OUT_GUILD, 0, [] { request::dropOutGuild(); }}}, GUILD_MEMBER},
};

// Writes a character as lines of text, so that a failed comparison shows at once which value
// differs. Skills and talents are written in the order of their lists, so two characters are equal
// only if that order is the same too. The skin and the guild are used without a null check, also
// for a hero who has no guild.
std::string describe(const Character& character) {
    std::string text = "level " + std::to_string(character.getLevel());
    const auto add = [&text](const char* name, int64_t value) {
        text += std::string("\n") + name + " " + std::to_string(value);
    };
    add("experience", character.getExp());
    add("fatigue", character.getFatigue());
    add("skill points", character.getSkillPoint());
    add("badge", character.getBadge());
    add("skin", character.getJobSkin()->getNo());
    add("guild", character.getGuild()->getNo());
    // Goes through the active list first and then the passive one, by pointer, so that neither
    // list is copied.
    for (const auto* skills : {&character.getActiveSkillList(), &character.getPassiveSkillList()})
        for (const auto& skill : *skills) add("skill", skill->getLevel());
    for (const auto& talent : character.getTalentList()) add("talent", talent->getNo());
    return text;
}

// Supplies the steps for trying one deed. The test sets deed, prepare sets tab from it, and the
// other steps work on these two.
class AnswerRoadTest : public ::testing::TestWithParam<Place>, protected Unlucky {
protected:
    // Runs once per test, since logging in is slow next to a deed. What a deed changes is put
    // right by prepare, not here.
    void arrive() {
        startOnOwnDevice();
        Settings::getInstance()->setInt("serverNo", 1);
        addHero({});
        addFriend({.account = "naru", .name = "나루"});
        addFriend({.account = "haneul", .name = "하늘"});
        // Gives the friend's account the fixed number that sendPost and the market record use.
        gamer.post("/test/account", R"({"id": "naru", "no": )" + std::to_string(FRIENDS_ACCOUNT) + "}");
        for (int guide = GUIDE_TEMPORARY_SHOP; guide <= GUIDE_DUNGEON_LOBBY; ++guide)
            Settings::getInstance()->setBool(DescriptionLayer::getSettingKey(guide), true);
        ASSERT_NO_FATAL_FAILURE(returnToVillage("가람"));
        gamer.run(1);
        // prepare writes grades into the structures without asking whether they are there, so the
        // list has to have come from the server first.
        ASSERT_TRUE(gamer.waitFor([] { return !player().getStructureList().empty(); }));
    }

    // The player knows of it as after a login.
    void prepare() override;

    // Opens tab and not deed->tab, because turnAway and compare may have moved on to another page
    // that has to be opened again.
    void open() override {
        if (tab == IN_VILLAGE) return;
        VillageScene::find()->openMenu(GetParam().structureNo, tab);
        settle();
    }
    // The bag beside both pages stays.
    void turnAway() override {
        if (tab == IN_VILLAGE) return;
        const auto tabs = listMenuTabs(GetParam().structureNo);
        // There is no break, so the last fitting tab wins: with tabs 0, 1, 2 and 3 and a deed on 1
        // it ends at 3. Tab 0 is passed over. If nothing fits, tab stays as it was and the same
        // page is opened.
        for (const MenuTab& other : tabs)
            if (other.tab > 0 && other.tab != deed->tab) tab = other.tab;
        gamer.find<MenuLayer>()->openTab(tab);
        settle();
    }
    void close() override {
        if (auto* menu = gamer.find<MenuLayer>()) menu->close();
        // Waits until the menu is really gone. Otherwise whoever opens it next could still find
        // the old one.
        ASSERT_TRUE(gamer.waitFor([this] { return !gamer.find<MenuLayer>(); }));
    }
    void ask() override { deed->ask(); }
    // Sends the second request before the first is answered, as an impatient player would, and
    // waits for both answers, so that compare does not look at a state halfway between.
    void askTwice() override {
        deed->ask();
        deed->ask();
        waitForAnswers(2);
    }
    // Checks in two steps. First the game's own data is held against what the server says now.
    // Then the page as the answers have left it is held against the same page opened afresh: a
    // label that an answer forgot to renew shows up as a difference, even where the data is right.
    void compare() override {
        const JsonDocument truth = askServer();
        EXPECT_EQ(player().getGold(), truth["gold"].asInt64());
        EXPECT_EQ(player().getDiamond(), truth["diamond"].asInt64());
        EXPECT_EQ(player().getSeals(), truth["seal"].asInt64());
        // Builds a second character from the server's JSON with the same code that reads it in the
        // game, so both descriptions are made alike.
        EXPECT_EQ(describe(*myCharacter()), describe(*Character::create(truth["character"])));
        for (const JsonView structure : truth["structureList"])
            EXPECT_EQ(player().findStructure(structure["s_no"].asInt())->getGrade(), structure["s_grade"].asInt());
        // The room screen has to be open exactly when the server has the player in a room; 0
        // stands for none.
        EXPECT_EQ(gamer.find<RoomScreen>() != nullptr, truth["roomNo"].asInt() != 0);

        // Popups lie over the page and have to go before it is read. Five tries are the limit, so
        // that a popup that does not close fails the test instead of hanging it.
        for (int i = 0; i < 5 && gamer.find<Popup>(); ++i) gamer.pressBackKey();
        // Some pages ask for the bag once a prize has been looked at.
        ASSERT_NO_FATAL_FAILURE(settle());
        // Deeds done in the village have no page, so for them the check ends with the data.
        if (!gamer.find<MenuLayer>()) return;
        // Has to be read before close, since the menu and its labels are gone afterwards.
        const auto shown = readPage(gamer.find<MenuLayer>());
        ASSERT_NO_FATAL_FAILURE(close());
        // Whoever has founded a guild or left it finds other pages there.
        if (std::ranges::none_of(listMenuTabs(GetParam().structureNo),
                                 [this](const MenuTab& other) { return other.tab == tab; }))
            tab = 0;
        ASSERT_NO_FATAL_FAILURE(open());
        EXPECT_EQ(shown, readPage(gamer.find<MenuLayer>()));
        close();
    }

    // Points into the deeds of GetParam(), which live as long as the test. It is null until the
    // test body sets it, and prepare, ask and turnAway use it unchecked, so it must be set before
    // tryEverything.
    const Deed* deed = nullptr;
    int tab = 0;  // the one in sight
};

// Fills the marks in the JSON with the time of the call. It is called anew in each prepare, so
// that half an hour from now stays true however long the earlier deeds took.
std::string atTime(std::string json) {
    const std::time_t now = std::time(nullptr);
    // Just enough for a year of four digits, a dash, two digits for the month and the closing
    // zero: 4 + 1 + 2 + 1 = 8.
    char month[8];
    std::strftime(month, sizeof(month), "%Y-%m", std::localtime(&now));
    const auto replace = [&json](char mark, const std::string& text) {
        // The search goes on from where the text was put in. It ends because no replacement
        // contains a mark; they are digits and, for the month, a dash.
        for (size_t at = json.find(mark); at != std::string::npos; at = json.find(mark, at)) json.replace(at, 1, text);
    };
    // The clock gives seconds and the server wants milliseconds, so three zeros are added as text:
    // 1800 seconds after 2000000000 becomes 2000001800000.
    replace('&', std::to_string(now + 1800) + "000");
    replace('$', std::to_string(now) + "000");
    replace('%', month);
    return json;
}

// Makes the JSON that puts a character into guild 7100 with the given rank. The name has to be the
// same as in RECORDS.
std::string guildOf(int no, int rank) {
    return R"({"no": )" + std::to_string(no) + R"(, "guild": {"g_no": )" + std::to_string(GUILD) +
           R"(, "g_name": "달빛", "g_emblem": {}, "g_msg": "", "g_taxRate": 0, "g_regDate": "2026-01-01",
              "g_permission": )" +
           std::to_string(rank) + "}}";
}

// Starts by emptying the server, so that nothing from an earlier deed is left, then fills it from
// the JSON above and at last copies the result into the running game. Without that last step the
// game would still show the previous deed, as nobody logs in again.
void AnswerRoadTest::prepare() {
    tab = deed->tab;
    gamer.post("/test/clear", "");
    gamer.post("/test/account", atTime(ACCOUNT));
    gamer.post("/test/character", atTime(CHARACTER));
    // An endsAt of 9$ becomes a 9 in front of the present milliseconds, a time so far off that an
    // offer never runs out during the test.
    for (const char* record : RECORDS) gamer.post("/test/record", atTime(record));
    // Offer 902 is the one the hero takes back, so its seller has to be the hero's own account.
    // That number is known only after the login, which is why this record cannot stand in RECORDS.
    gamer.post("/test/record", atTime(R"({"list": "market", "record": {"item": {"rNo": 902, "no": 43, "count": 5},
        "price": 100, "seller": )" + std::to_string(myCharacter()->getUserNo()) +
                                      R"(, "since": $, "endsAt": 9$}})"));
    // An accepted request may have brought 904 into the guild. It has to be outside again before
    // it can be accepted or rejected.
    gamer.post("/test/character", R"({"no": 904, "guild": null})");
    const int rank = GetParam().guildRank;
    // The guild gets one master: if the hero is master, 906 is a plain member who can be promoted
    // or sent away; in the other cases 906 leads, so that a member can leave and a stranger can
    // ask to join.
    gamer.post("/test/character", guildOf(MEMBER, rank == GUILD_MASTER ? GUILD_MEMBER : GUILD_MASTER));
    if (rank != NO_GUILD) gamer.post("/test/character", guildOf(905, rank));

    const JsonDocument truth = askServer();
    player().setCharacter(Character::create(truth["character"]));
    player().setWallet(truth);
    // Changes the grades in the structures that are already there instead of replacing them.
    for (const JsonView structure : truth["structureList"])
        player().findStructure(structure["s_no"].asInt())->setGrade(structure["s_grade"].asInt());
}

TEST_P(AnswerRoadTest, ShowsWhatTheServerSays) {
    ASSERT_NO_FATAL_FAILURE(arrive());
    for (const Deed& next : GetParam().deeds) {
        deed = &next;
        // A fatal failure inside a helper ends just that helper. The macro carries it on, so the
        // remaining deeds are not tried on a broken state.
        ASSERT_NO_FATAL_FAILURE(tryEverything({deed->key, deed->answer}));
    }
}

// Makes one test for each place, with names such as
// Deeds/AnswerRoadTest.ShowsWhatTheServerSays/Character, so a single building can be run with a
// filter.
INSTANTIATE_TEST_SUITE_P(Deeds, AnswerRoadTest, ::testing::ValuesIn(PLACES),
                         [](const auto& place) { return std::string(place.param.name); });

class ReopeningRoadTest : public ::testing::Test, protected Villager {};

// A question may stand open while the connection comes back, and the player may say yes.
TEST_F(ReopeningRoadTest, NothingIsPaidThatNobodyHearsOf) {
    startOnOwnDevice();
    Settings::getInstance()->setInt("serverNo", 1);
    addHero({});
    gamer.post("/test/account", R"({"id": "garam", "gold": 1000000, "structures": {}})");
    ASSERT_NO_FATAL_FAILURE(returnToVillage("가람"));
    ASSERT_TRUE(gamer.waitFor([] { return !player().getStructureList().empty(); }));
    // Both delays stretch the time in which things can go wrong: the reconnect takes 500, and an
    // upgrade takes 900, so it would be answered well after the connection is back.
    gamer.breakServer(R"({"on": "updateSocketForReconnect", "delay": 500})");
    gamer.breakServer(R"({"on": "upgradeStructure", "delay": 900})");
    NetworkManager::getInstance()->setReopens(true);
    gamer.post("/test/drop", "");
    // The condition is used to act as well: at each check while the connection is still being
    // reopened it asks for the upgrade again. So requests fall on many moments of the reconnect,
    // not on one chosen moment.
    ASSERT_TRUE(gamer.waitFor(
        [] {
            if (!NetworkManager::getInstance()->reopens()) return true;
            request::upgradeStructure(STRUCTURE_STORAGE, Currency::Gold);
            return false;
        },
        20));
    // Gives delayed answers time to come, so that the gold is not compared while a payment is
    // still on its way.
    gamer.run(10);
    const JsonDocument truth = JsonDocument::parse(gamer.post("/test/player", R"({"id": "garam"})"));
    // Two zeros would be equal as well and prove nothing, so there has to be gold left before the
    // sums are compared.
    EXPECT_GT(player().getGold(), 0);
    EXPECT_EQ(player().getGold(), truth["gold"].asInt64());
}

}  // namespace
}  // namespace game
