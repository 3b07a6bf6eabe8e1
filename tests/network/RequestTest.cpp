/*
 * Calls the game's request functions one after another and compares the text each sends with what
 * a table expects. A row holds the call, the module and key it must name, its own parameters and
 * the kind of envelope, the fields about the sender that go along. The fixture fills settings,
 * battle and player with known values that the tables repeat, so both have to change together. For
 * each row the test lays the envelope over the parameters, runs the call and compares the single
 * text it sent, end marker included.
 */
#include "battle/unit/BattleManager.h"
#include "lib/JsonValues.h"
#include "model/Character.h"
#include "model/Guild.h"
#include "model/Job.h"
#include "model/JobSkin.h"
#include "model/Player.h"
#include "network/AchievementRequests.h"
#include "network/AuctionRequests.h"
#include "network/BattleRequests.h"
#include "network/BingoRequests.h"
#include "network/CharacterInfoRequests.h"
#include "network/CharacterSelectRequests.h"
#include "network/CommonRequests.h"
#include "network/DungeonLobbyRequests.h"
#include "network/EnchantRequests.h"
#include "network/FringRequests.h"
#include "network/GambleRequests.h"
#include "network/GuildRequests.h"
#include "network/HonorRequests.h"
#include "network/ItemTalkRequests.h"
#include "network/PostRequests.h"
#include "network/ShopRequests.h"
#include "network/StorageRequests.h"
#include "network/VillageRequests.h"
#include "support/game/BattleSetup.h"
#include "support/game/GameTest.h"

namespace game {
namespace {

// Says which fields about the sender go along with a request. The values serve as an index into
// ENVELOPES, so both must keep the same order: BATTLE is 2 and picks the third text. FULL has
// eight fields, ACCOUNT leaves out the five of character and guild, BATTLE leaves out only
// marketType and appVersion, and NONE adds nothing.
enum Envelope { FULL, ACCOUNT, BATTLE, NONE };

// The numbers and names come from SetUp: userNo 99 from the settings, cNo, cName and cLv from the
// character, jNo from its job and gNo from its guild. Numbers have to stand without quotes, since
// the comparison is made on JSON text, where "99" does not equal 99. ACCOUNT has no character
// fields although SetUp does set a character, so a function that adds them needlessly fails.
constexpr const char* ENVELOPES[] = {
    R"({"userNo":99,"cNo":5,"cName":"가람","cLv":42,"jNo":3,"gNo":7,"marketType":"","appVersion":""})",
    R"({"userNo":99,"marketType":"","appVersion":""})",
    R"({"userNo":99,"cNo":5,"cName":"가람","cLv":42,"jNo":3,"gNo":7})",
    R"({})",
};

// One expected message. The texts are string literals, which live as long as the program, so plain
// pointers are enough.
struct Request {
    // A plain function pointer, so the lambdas in the table may capture nothing; what a request
    // needs beyond its arguments comes from the state SetUp leaves. In many rows the arguments
    // tell their own position: 11 or "t1" is the first, 12 or "t2" the second. A mix-up then shows
    // in the message. inviteCharacter(11, 12, 13, 14, 15), for one, must send 13 as inviteUserNo
    // and 11 as channelNo.
    void (*send)();
    // Expected under "mKey". The functions about item talk name "item", for example, and the
    // battle requests are split between "battle" and "battleCommon".
    const char* module;
    // Expected under "sKey". It often equals the function's name, but not everywhere: buyItem
    // sends "buyShopItem", summonFring sends "summon" and reqUpdateData sends "rud". Renaming a
    // function must therefore leave its key alone. Two functions may share a key, as synthesisItem
    // and reSynthesisItem do; the second is told apart by a retry of 1.
    const char* key;
    // The request's own fields as a JSON object. A field that must stay away is as binding as one
    // that must be there, because the whole message is compared. getFringDetail shows it: besides
    // the type, "DUNGEON" with 3 and -1 sends only dNo 3, and with 12 in place of -1 also rNo 12.
    // "FRING" with 12 and 5 sends rNo 12 and drops the 5, and "fring" in small letters sends the
    // type alone.
    const char* parameters;
    // It can depend on an argument: getBadgeInfo sends the full envelope for "all" and the account
    // one for "fring". The choice also decides which parameters survive. createCharacter sends
    // cName "t2" and jNo 13, which stand only because ACCOUNT has neither name; under FULL the
    // current character's 가람 and 3 would replace them.
    Envelope envelope;
};

// Some rows hold rules that are easy to break. The 12 given to getSaleItemList is not in its
// message, where jNo is the 3 of the envelope. Currency::Diamond is "diamond" for upgradeStructure
// but "DIAMOND" for enchantItem. getItemInfo sends slotNo only when a fourth argument is given,
// and getCharacterDetail sends cNo for a number but searchName for a text. recommenderWrite with 1
// sends isCancel and leaves the code out. The price 3000000000 lies above 2147483647, so it would
// not survive a signed 32-bit number on the way.
const Request REQUESTS[] = {
    {[] { request::getServerTime(); }, "village", "getServerTime", R"({})", FULL},
    {[] { request::checkQuickRoom(11, 12, 13); }, "dungeonLobby", "checkQuickRoom",
     R"({"result":11,"roomNo":12,"targetUserNo":13})", FULL},
    {[] { request::enterGame("t1"); }, "common", "enterGame", R"({"st":"t1"})", ACCOUNT},
    {[] { request::getNoticeList(); }, "common", "getNoticeList", R"({})", ACCOUNT},
    {[] { request::getUserCharacters(11); }, "characterSelect", "getUserCharacters", R"({"page":11})", ACCOUNT},
    {[] { request::createCharacter(11, "t2", 13); }, "characterSelect", "createCharacter",
     R"({"slotNo":11,"cName":"t2","jNo":13})", ACCOUNT},
    {[] { request::removeCharacter(11); }, "characterSelect", "removeCharacter", R"({"slotNo":11})", ACCOUNT},
    {[] { request::addCharacterSlot(11); }, "characterSelect", "addCharacterSlot", R"({"page":11})", ACCOUNT},
    {[] { request::getCharacterDetail(11); }, "characterInfo", "getCharacterDetail", R"({"cNo":11})", ACCOUNT},
    {[] { request::getCharacterDetail("t1"); }, "characterInfo", "getCharacterDetail", R"({"searchName":"t1"})",
     ACCOUNT},
    {[] { request::getCashShopInfo(); }, "shop", "getCashShopInfo", R"({"type":""})", ACCOUNT},
    {[] { request::getPackageDealInfo(); }, "shop", "getPackageDealInfo", R"({"type":""})", ACCOUNT},
    {[] { request::enterBattle("t1"); }, "battle", "enterBattle", R"({"st":"t1"})", BATTLE},
    {[] { request::createTutorialRoom(); }, "battle", "createTutorialRoom", R"({})", BATTLE},
    {[] { request::getBattleDetail(11); }, "battle", "getBattleDetail", R"({"roomNo":11})", BATTLE},
    {[] { request::requestBattleDetail(11, 12); }, "battle", "requestBattleDetail", R"({"roomNo":11,"reqSlotNo":12})",
     BATTLE},
    {[] {
         // The list mixes a number and a text to show that its items reach the message as they
         // are, 1 without quotes and "x" with them.
         request::battleDataLoading({1, "x"});
     },
     "battle", "battleDataLoading", R"({"userList":[1,"x"]})", BATTLE},
    {[] { request::exitBattleRoom(11); }, "battle", "exitBattleRoom", R"({"isPenalty":11})", BATTLE},
    {[] { request::battleDisconnectAlert(); }, "battleCommon", "battleDisconnectAlert", R"({})", BATTLE},
    {[] { request::getStructureList(); }, "village", "getStructureList", R"({})", FULL},
    {[] { request::upgradeStructure(11, Currency::Diamond); }, "village", "upgradeStructure",
     R"({"structureNo":11,"costType":"diamond"})", FULL},
    {[] { request::getInvenList(); }, "common", "getInvenList", R"({})", FULL},
    {[] { request::autoCleanInven(); }, "common", "autoCleanInven", R"({})", FULL},
    {[] { request::addInvenSlot(); }, "common", "addInvenSlot", R"({})", FULL},
    {[] { request::getItemInfo(11, 12, "t3"); }, "common", "getItemInfo", R"({"rNo":11,"iNo":12,"type":"t3"})", FULL},
    {[] { request::getItemInfo(11, 12, "t3", 14); }, "common", "getItemInfo",
     R"({"rNo":11,"iNo":12,"type":"t3","slotNo":14})", FULL},
    {[] { request::useConsumeItem(11); }, "common", "useConsumeItem", R"({"rNo":11})", FULL},
    {[] { request::materialExchange(11, 12); }, "common", "materialExchange", R"({"iNo":11,"rNo":12})", FULL},
    {[] { request::equipExchange(11, 12); }, "common", "equipExchange", R"({"rNo":11,"targetRNo":12})", FULL},
    {[] { request::getFavList(11); }, "common", "getFavList", R"({"type":11})", FULL},
    {[] { request::addFavCharacter(11, "t2"); }, "common", "addFavCharacter", R"({"favCNo":11,"favCName":"t2"})", FULL},
    {[] { request::deleteFavCharacter(11, "t2"); }, "common", "deleteFavCharacter", R"({"favCNo":11,"favCName":"t2"})",
     FULL},
    {[] { request::addBlackCharacter(11, "t2"); }, "common", "addBlackCharacter",
     R"({"blackCNo":11,"blackCName":"t2"})", FULL},
    {[] { request::deleteBlackCharacter(11, "t2"); }, "common", "deleteBlackCharacter",
     R"({"blackCNo":11,"blackCName":"t2"})", FULL},
    {[] { request::pushOnOff("t1"); }, "common", "pushOnOff", R"({"type":"t1"})", FULL},
    {[] { request::getRecommendInfo(); }, "common", "getRecommendInfo", R"({})", FULL},
    {[] { request::shareCode(); }, "common", "shareCode", R"({})", FULL},
    {[] { request::getFreeDiamondInfo(); }, "common", "getFreeDiamondInfo", R"({})", FULL},
    {[] { request::receiveFreeDiamond(11); }, "common", "receiveFreeDiamond", R"({"pNo":11})", FULL},
    {[] { request::getQuestInfo(); }, "common", "getQuestInfo", R"({})", FULL},
    {[] { request::receiveQuestItem(); }, "common", "receiveQuestItem", R"({})", FULL},
    {[] { request::endTutorial(); }, "common", "endTutorial", R"({})", FULL},
    {[] { request::getSaleItemList(11, 12); }, "shop", "getSaleItemList", R"({"shopNo":11,"jNo":3})", FULL},
    {[] { request::buyItem(11, 12); }, "shop", "buyShopItem", R"({"iNo":11,"count":12})", FULL},
    {[] { request::sellItem(11, 12, 13); }, "shop", "sellInvenItem", R"({"rNo":11,"slotNo":12,"count":13})", FULL},
    {[] { request::getEventShopInfo(); }, "shop", "getEventShopInfo", R"({})", FULL},
    {[] { request::buyEventShopItem("t1", 12); }, "shop", "buyEventShopItem", R"({"type":"t1","no":12})", FULL},
    {[] { request::getStorageItemList(11); }, "storage", "getStorageItemList", R"({"storageNo":11})", FULL},
    {[] { request::getChannelInfoList(); }, "dungeonLobby", "getChannelInfoList", R"({})", FULL},
    {[] { request::enterDungeonLobby(11); }, "dungeonLobby", "enterDungeonLobby", R"({"channelNo":11})", FULL},
    {[] { request::exitDungeonLobby(); }, "dungeonLobby", "exitDungeonLobby", R"({})", FULL},
    {[] { request::getRoomInfoList("t1", 12, 13); }, "dungeonLobby", "getRoomInfoList",
     R"({"difficulty":"t1","chapter":12,"dNo":13})", FULL},
    {[] { request::enterRoom(11, 12); }, "dungeonLobby", "enterRoom", R"({"channelNo":11,"roomNo":12,"jobSkinNo":31})",
     FULL},
    {[] { request::quickEnterRoom(11, "t2", "t3", 14, 15, 16); }, "dungeonLobby", "quickEnterRoom",
     R"({"channelNo":11,"roomName":"t2","difficulty":"t3","chapter":14,"dNo":15,"lockState":1,"reqCnt":16})", FULL},
    {[] { request::updateQuickEnter(11, 12); }, "dungeonLobby", "updateQuickEnter", R"({"isQuick":11,"roomNo":12})",
     FULL},
    {[] { request::exitRoom(); }, "dungeonLobby", "exitRoom", R"({})", FULL},
    {[] { request::getUserAndSlotInfoList(11, 12); }, "dungeonLobby", "getUserAndSlotInfoList",
     R"({"channelNo":11,"roomNo":12})", FULL},
    {[] { request::editSlotLockState(11, 12, 13, 14); }, "dungeonLobby", "editSlotLockState",
     R"({"channelNo":11,"roomNo":12,"slotNo":13,"lockState":14})", FULL},
    {[] { request::editDungeonInRoom(11, 12, "t3", 14, 15); }, "dungeonLobby", "editDungeonInRoom",
     R"({"channelNo":11,"roomNo":12,"difficulty":"t3","chapter":14,"dNo":15})", FULL},
    {[] { request::editRoomName(11, 12, "t3"); }, "dungeonLobby", "editRoomName",
     R"({"channelNo":11,"roomNo":12,"roomName":"t3"})", FULL},
    {[] { request::inputReadyBtn(11, 12); }, "dungeonLobby", "inputReadyBtn", R"({"channelNo":11,"roomNo":12})", FULL},
    {[] { request::inputStartBattleBtn(11, 12); }, "dungeonLobby", "inputStartBattleBtn",
     R"({"channelNo":11,"roomNo":12})", FULL},
    {[] { request::checkBattleStartCount(11, 12, 13); }, "dungeonLobby", "checkBattleStartCount",
     R"({"channelNo":11,"roomNo":12,"count":13})", FULL},
    {[] { request::throwOutOtherUser(11); }, "dungeonLobby", "throwOutOtherUser", R"({"throwOutUserNo":11})", FULL},
    {[] { request::inviteCharacter(11, 12, 13, 14, 15); }, "dungeonLobby", "inviteCharacter",
     R"({"inviteUserNo":13,"inviteCNo":14,"slotNo":15,"channelNo":11,"roomNo":12})", FULL},
    {[] { request::inviteCount(11); }, "dungeonLobby", "inviteCount", R"({"roomNo":11})", FULL},
    {[] { request::getInviteList(); }, "dungeonLobby", "getInviteList", R"({})", FULL},
    {[] { request::checkArenaTicket(); }, "dungeonLobby", "checkArenaTicket", R"({})", FULL},
    {[] { request::getRoomInfo(); }, "dungeonLobby", "getRoomInfo", R"({})", FULL},
    {[] { request::finishBattle(); }, "dungeonLobby", "finishBattle", R"({})", FULL},
    {[] { request::getBattleResult(11); }, "dungeonLobby", "getBattleResult", R"({"clearNo":11})", FULL},
    {[] { request::getAltarResult(11); }, "dungeonLobby", "getAltarResult", R"({"clearNo":11})", FULL},
    {[] { request::getBattleReward(11); }, "dungeonLobby", "getBattleReward", R"({"clearNo":11})", FULL},
    {[] { request::getBattleRewardList(11); }, "dungeonLobby", "getBattleRewardList", R"({"clearNo":11})", FULL},
    {[] { request::getBattleRewardInvenList(11); }, "dungeonLobby", "getBattleRewardInvenList", R"({"clearNo":11})",
     FULL},
    {[] { request::getBattleRewardItem(11); }, "dungeonLobby", "getBattleRewardItem", R"({"rewardNo":11})", FULL},
    {[] { request::getCharacterSkillInfo(); }, "characterInfo", "getCharacterSkillInfo", R"({})", FULL},
    {[] { request::upgradeSkill(11); }, "characterInfo", "upgradeSkill", R"({"skillNo":11})", FULL},
    {[] { request::upgradeAttribute(11); }, "characterInfo", "upgradeAttribute", R"({"attNo":11})", FULL},
    {[] { request::resetSkill(11); }, "characterInfo", "resetSkill", R"({"price":11})", FULL},
    {[] { request::getCharacterSkinList(); }, "characterInfo", "getCharacterSkinList", R"({})", FULL},
    {[] { request::buyCharacterSkin(11); }, "characterInfo", "buyCharacterSkin", R"({"skinNo":11})", FULL},
    {[] { request::equipCharacterSkin(11); }, "characterInfo", "equipCharacterSkin", R"({"skinNo":11})", FULL},
    {[] { request::getBadgeList(); }, "characterInfo", "getBadgeList", R"({})", FULL},
    {[] { request::getBadgeEnchantInfo(11); }, "characterInfo", "getBadgeEnchantInfo", R"({"badgeNo":11})", FULL},
    {[] { request::enchantBadge(11); }, "characterInfo", "enchantBadge", R"({"badgeNo":11})", FULL},
    {[] { request::useBadge(11); }, "characterInfo", "useBadge", R"({"badgeNo":11})", FULL},
    {[] { request::equipItem(11); }, "characterInfo", "equipItem", R"({"rNo":11})", FULL},
    {[] { request::releaseItem(11); }, "characterInfo", "releaseItem", R"({"rNo":11})", FULL},
    {[] { request::addQuickSlot(11, 12); }, "characterInfo", "addQuickSlot", R"({"rNo":11,"slotNo":12})", FULL},
    {[] { request::removeQuickSlot(11); }, "characterInfo", "removeQuickSlot", R"({"rNo":11})", FULL},
    {[] { request::voteCharacterRate(11, 12); }, "characterInfo", "voteCharacterRate", R"({"targetCNo":11,"rate":12})",
     FULL},
    {[] { request::getCharacterRate(11); }, "characterInfo", "getCharacterRate", R"({"targetCNo":11})", FULL},
    {[] { request::getTopRateCharacter(11); }, "characterInfo", "getTopRateCharacter", R"({"targetJNo":11})", FULL},
    {[] { request::getDisassembleInfo(11); }, "enchant", "getDisassembleInfo", R"({"rNo":11})", FULL},
    {[] { request::getDisassembleValue(11); }, "enchant", "getDisassembleValue", R"({"rNo":11})", FULL},
    {[] { request::getEnchantInfo(11); }, "enchant", "getEnchantInfo", R"({"rNo":11})", FULL},
    {[] { request::enchantItem(11, Currency::Diamond); }, "enchant", "enchantItem",
     R"({"rNo":11,"priceType":"DIAMOND"})", FULL},
    {[] { request::getEnchantTicketInfo(11, 12); }, "enchant", "getEnchantTicketInfo", R"({"rNo":11,"consumeRNo":12})",
     FULL},
    {[] { request::enchantItemByTicket(11, 12); }, "enchant", "enchantItemByTicket", R"({"rNo":11,"consumeRNo":12})",
     FULL},
    {[] { request::getMagicEnchantInfo(11, 12); }, "enchant", "getMagicEnchantInfo", R"({"rNo":11,"recipeRNo":12})",
     FULL},
    {[] { request::magicEnchantItem(11, 12); }, "enchant", "magicEnchantItem", R"({"rNo":11,"recipeRNo":12})", FULL},
    {[] { request::getSynthesisInfo(11); }, "enchant", "getSynthesisInfo", R"({"rNo":11})", FULL},
    {[] { request::synthesisItem(11); }, "enchant", "synthesisItem", R"({"rNo":11})", FULL},
    {[] { request::reSynthesisItem(11); }, "enchant", "synthesisItem", R"({"rNo":11,"retry":1})", FULL},
    {[] { request::transcendInfo(11); }, "enchant", "transcendInfo", R"({"rNo":11})", FULL},
    {[] { request::transcendItem(11); }, "enchant", "transcendItem", R"({"rNo":11})", FULL},
    {[] { request::getGambleItemList(11); }, "gamble", "getGambleItemList", R"({"jNo":3,"gambleNo":11})", FULL},
    {[] { request::refreshGambleItem(11); }, "gamble", "refreshGambleItem", R"({"jNo":3,"gambleNo":11})", FULL},
    {[] { request::buyGambleItem(11); }, "gamble", "buyGambleItem", R"({"jNo":3,"rNo":11})", FULL},
    {[] { request::getDevilCubeList(); }, "gamble", "getDevilCubeList", R"({})", FULL},
    {[] { request::getPriceDevilCube(11); }, "gamble", "getPriceDevilCube", R"({"rNo":11})", FULL},
    {[] { request::registerDevilCube(11); }, "gamble", "registerDevilCube", R"({"rNo":11})", FULL},
    {[] { request::takeoutDevilCube(11); }, "gamble", "takeoutDevilCube", R"({"rNo":11})", FULL},
    {[] { request::getDevilItemInfo(11); }, "gamble", "getDevilItemInfo", R"({"rNo":11})", FULL},
    {[] { request::getDealOfDevilList(); }, "gamble", "getDealOfDevilList", R"({})", FULL},
    {[] { request::dealOfDevil(11, Currency::Seal); }, "gamble", "dealOfDevil", R"({"phaseNo":11,"type":"seal"})",
     FULL},
    {[] { request::getItemTalkList(11, 12, 13); }, "item", "getItemTalkList", R"({"limit":13,"type":12,"iNo":11})",
     FULL},
    {[] { request::likeItemTalk(11); }, "item", "likeItemTalk", R"({"tNo":11})", FULL},
    {[] { request::deleteItemTalk(11); }, "item", "deleteItemTalk", R"({"tNo":11})", FULL},
    {[] { request::getGuildInfo(); }, "guild", "getGuildInfo", R"({"guildNo":7})", FULL},
    {[] { request::getGuildPeople(true); }, "guild", "getGuildPeople", R"({"guildNo":7,"isIncludeMyself":1})", FULL},
    {[] { request::getGuildPeopleForVillageMap(); }, "guild", "getGuildPeopleForVillageMap", R"({"guildNo":7})", FULL},
    {[] { request::getGuildMessage(); }, "guild", "getGuildMessage", R"({"guildNo":7})", FULL},
    {[] { request::editGuildMessage("t1"); }, "guild", "editGuildMessage", R"({"msg":"t1"})", FULL},
    {[] { request::editGuildNotice("t1"); }, "guild", "editGuildNotice", R"({"notice":"t1","guildNo":7})", FULL},
    {[] { request::editGuildIntro("t1"); }, "guild", "editGuildIntro", R"({"intro":"t1","guildNo":7})", FULL},
    {[] { request::editGuildTaxRateForPrivate(0.05); }, "guild", "editGuildTaxRateForPrivate", R"({"taxRate":0.05})",
     FULL},
    {[] { request::editGuildMinTaxRate(0.05); }, "guild", "editGuildMinTaxRate", R"({"minTaxRate":0.05,"guildNo":7})",
     FULL},
    {[] { request::getGuildRequestList(); }, "guild", "getGuildRequestList", R"({"guildNo":7})", FULL},
    {[] { request::acceptGuildRequest(11); }, "guild", "acceptGuildRequest", R"({"guildNo":7,"request_cNo":11})", FULL},
    {[] { request::rejectGuildRequest(11); }, "guild", "rejectGuildRequest", R"({"guildNo":7,"request_cNo":11})", FULL},
    {[] { request::editGuildPeoplePermission(11, 12); }, "guild", "editGuildPeoplePermission",
     R"({"guildNo":7,"request_cNo":11,"permission":12})", FULL},
    {[] { request::exileGuildCharacter(11); }, "guild", "exileGuildCharacter", R"({"guildNo":7,"request_cNo":11})",
     FULL},
    {[] { request::recruitGuild("t1"); }, "guild", "recruitGuild", R"({"type":"t1","guildNo":7})", FULL},
    {[] { request::dropOutGuild(); }, "guild", "dropOutGuild", R"({"guildNo":7})", FULL},
    {[] { request::breakupGuild(); }, "guild", "breakupGuild", R"({"guildNo":7})", FULL},
    {[] { request::getGuildHistory(11); }, "guild", "getGuildHistory", R"({"guildNo":7,"limit":11})", FULL},
    {[] { request::getGuildEventRankList(); }, "guild", "getGuildEventRankList", R"({"guildNo":7})", FULL},
    {[] { request::enterGuildChat(); }, "guild", "enterGuildChat", R"({"guildNo":7})", FULL},
    {[] { request::exitGuildChat(); }, "guild", "exitGuildChat", R"({"guildNo":7})", FULL},
    {[] { request::getEmblemItemList(); }, "guild", "getEmblemItemList", R"({})", FULL},
    {[] { request::buyEmblem(11); }, "guild", "buyEmblem", R"({"emblemNo":11,"guildNo":7})", FULL},
    {[] { request::editEmblem("t1"); }, "guild", "editEmblem", R"({"emblem":"t1","guildNo":7})", FULL},
    {[] { request::createGuild("t1", "t2"); }, "guild", "createGuild", R"({"guildName":"t1","emblem":"t2"})", FULL},
    {[] { request::getGuildRecruitList(); }, "guild", "getGuildRecruitList", R"({})", FULL},
    {[] { request::searchGuild("t1"); }, "guild", "searchGuild", R"({"searchText":"t1"})", FULL},
    {[] { request::getGuildDetail(11); }, "guild", "getGuildDetail", R"({"guildNo":11})", FULL},
    {[] { request::requestJoinGuild(11); }, "guild", "requestJoinGuild", R"({"guildNo":11})", FULL},
    {[] { request::getMyRequestGuildList(); }, "guild", "getMyRequestGuildList", R"({})", FULL},
    {[] { request::deleteMyRequestGuild(11); }, "guild", "deleteMyRequestGuild", R"({"guildNo":11})", FULL},
    {[] { request::getPostList(11); }, "post", "getPostList", R"({"limit":11})", FULL},
    {[] { request::readPost(11); }, "post", "readPost", R"({"rNo":11})", FULL},
    {[] { request::receivePost(11); }, "post", "receivePost", R"({"rNo":11})", FULL},
    {[] { request::deletePost(); }, "post", "deletePost", R"({})", FULL},
    {[] { request::getSendPostPrice(); }, "post", "getSendPostPrice", R"({})", FULL},
    {[] { request::getPostItemInfo(11); }, "post", "getPostItemInfo", R"({"rNo":11})", FULL},
    {[] { request::searchCharacter("t1"); }, "post", "searchCharacter", R"({"targetName":"t1"})", FULL},
    {[] { request::sendPost(11, 12, 13); }, "post", "sendPost", R"({"targetUserNo":11,"rNo":12,"count":13})", FULL},
    {[] { request::getAuctionItemInfo(11, "t2"); }, "auction", "getAuctionItemInfo", R"({"rNo":11,"type":"t2"})", FULL},
    {[] { request::buyAuctionItem(11, 12); }, "auction", "buyAuctionItem", R"({"rNo":11,"type":12})", FULL},
    {[] { request::getRegistItemInfo(11, 12); }, "auction", "getRegistItemInfo", R"({"rNo":11,"count":12})", FULL},
    {[] { request::registrationItem(11, 12, 3'000'000'000); }, "auction", "registrationItem",
     R"({"rNo":11,"count":12,"price":3000000000})", FULL},
    {[] { request::getMyAuctionList(11, 12); }, "auction", "getMyAuctionList", R"({"orderType":11,"order":12})", FULL},
    {[] { request::cancelAuctionItem(11); }, "auction", "cancelAuctionItem", R"({"rNo":11})", FULL},
    {[] { request::addAuctionSlot(); }, "auction", "addAuctionSlot", R"({})", FULL},
    {[] { request::getReviewList(11, 12); }, "auction", "getReviewList", R"({"orderType":11,"order":12})", FULL},
    {[] { request::reviewAuctionItem(11, 12); }, "auction", "reviewAuctionItem", R"({"rNo":11,"pass":12})", FULL},
    {[] { request::getAchievementList(11); }, "achievement", "getAchievementList", R"({"type":11})", FULL},
    {[] { request::getAchievementReward(11, "t2"); }, "achievement", "getAchievementReward",
     R"({"achNo":11,"achType":"t2"})", FULL},
    {[] { request::getTodayDungeonRankList(); }, "honor", "getTodayDungeonRankList", R"({})", FULL},
    {[] { request::getPastDungeonRankList(11); }, "honor", "getPastDungeonRankList", R"({"interval":11})", FULL},
    {[] { request::getRankCharacterDetailInfo(11, 12); }, "honor", "getRankCharacterDetailInfo",
     R"({"clearNo":11,"request_cNo":12})", FULL},
    {[] {
         // Again a mixed list, sent whole in one message rather than item by item.
         request::getRewardInfo({1, "x"});
     },
     "honor", "getRewardInfo", R"({"rewardNoList":[1,"x"]})", FULL},
    {[] { request::getGuildRankList(); }, "honor", "getGuildRankList", R"({})", FULL},
    {[] { request::getPrivateRankList(); }, "honor", "getPrivateRankList", R"({})", FULL},
    {[] { request::getHonorRankList(11, "t2"); }, "honor", "getHonorRankList", R"({"limit":11,"type":"t2"})", FULL},
    {[] { request::getBingoInfo(); }, "bingo", "getBingoInfo", R"({})", FULL},
    {[] { request::checkBingo(11); }, "bingo", "checkBingo", R"({"selectNumber":11})", FULL},
    {[] {
         // The field's name differs from the similar reward request above: rewardIndexList here,
         // rewardNoList there.
         request::getBingoReward({1, "x"});
     },
     "bingo", "getBingoReward", R"({"rewardIndexList":[1,"x"]})", FULL},
    {[] { request::getFringInfo(); }, "fring", "getFringInfo", R"({})", FULL},
    {[] { request::addFringSlot(); }, "fring", "addFringSlot", R"({})", FULL},
    {[] { request::getSummonInfo(11); }, "fring", "getSummonInfo", R"({"rNo":11})", FULL},
    {[] { request::summonFring(11); }, "fring", "summon", R"({"rNo":11})", FULL},
    {[] { request::getFeedFringInfo(11, 12); }, "fring", "feedFringInfo", R"({"rNo":11,"fringRNo":12})", FULL},
    {[] { request::feedFring(11, 12); }, "fring", "feedFring", R"({"rNo":11,"fringRNo":12})", FULL},
    {[] { request::upgradeFring(11); }, "fring", "upgradeFring", R"({"rNo":11})", FULL},
    {[] { request::exploreFring(11, 12); }, "fring", "exploreFring", R"({"rNo":11,"dNo":12})", FULL},
    {[] { request::finishNow(11, 12); }, "fring", "finishNow", R"({"advNo":11,"price":12})", FULL},
    {[] { request::exploreReward(11); }, "fring", "exploreReward", R"({"advNo":11})", FULL},
    {[] { request::exploreRewardInvenList(11); }, "fring", "exploreRewardInvenList", R"({"advNo":11})", FULL},
    {[] { request::getExploreRewardItem(11, 12); }, "fring", "getExploreRewardItem", R"({"rewardNo":11,"advNo":12})",
     FULL},
    // The requests with rules of their own.
    {[] { request::checkCharacterState(7, "C", 11); }, "battle", "checkCharacterState",
     R"({"roomNo":7,"unitType":"C","no":11})", BATTLE},
    {[] { request::reqUpdateData(7, 0); }, "battleCommon", "rud", R"({"roomNo":7,"slotNo":0})", NONE},
    {[] { request::dungeonClear(7, 72, -1); }, "battleCommon", "dungeonClear",
     R"({"roomNo":7,"clearTime":72,"clearType":-1})", BATTLE},
    {[] { request::giveupOwner(7); }, "battleCommon", "giveupOwner", R"({"roomNo":7})", BATTLE},
    {[] { request::sendChatMsg("a#E#b##E#E#", "PUBLIC"); }, "common", "chatMsg", R"({"msg":"ab","msgType":"PUBLIC"})",
     FULL},
    {[] { request::updateSocketForReconnect(); }, "common", "updateSocketForReconnect", R"({"st":"token"})", FULL},
    {[] { request::updateSocketForGuild("remove", nullptr); }, "guild", "updateSocketForGuild", R"({"type":"remove"})",
     FULL},
    {[] { request::recommenderWrite("code", 0); }, "common", "recommenderWrite", R"({"userCode":"code"})", ACCOUNT},
    {[] { request::recommenderWrite("code", 1); }, "common", "recommenderWrite", R"({"isCancel":1})", ACCOUNT},
    {[] { request::getBadgeInfo("all"); }, "village", "getBadgeInfo", R"({"type":"all"})", FULL},
    {[] { request::getBadgeInfo("fring"); }, "village", "getBadgeInfo", R"({"type":"fring"})", ACCOUNT},
    {[] { request::enterVillage(); }, "village", "enterVillage",
     R"({"gEmblem":"{\n   \"shape\" : 2\n}\n","gName":"길드"})", FULL},
    {[] { request::createRoom({.channelNo = 1, .roomName = "n", .difficulty = "HERO", .chapter = 2, .dNo = 3}); },
     "dungeonLobby", "createRoom",
     R"({"channelNo":1,"roomName":"n","difficulty":"HERO","chapter":2,"dNo":3,"lockState":0})", FULL},
    {[] { request::createRoom({.roomName = "n", .isArena = true}); }, "dungeonLobby", "createRoom",
     R"({"isArena":1,"jobSkinNo":31})", FULL},
    {[] {
         // The six values become rNo, itemCNo, slotNo, count, targetSlotNo and storageNo in this
         // order; 3 appears twice, as slotNo and as storageNo. For the inventory key the target
         // slot stays 5 although storageNo is 3, and targetcNo is 5, where both storage rows below
         // expect 0.
         request::moveItem(KEY_INVEN_MOVE_ITEM, {1, 2, 3, 4, 5, 3});
     },
     "shop", "invenMoveItem",
     R"({"rNo":1,"itemCNo":2,"slotNo":3,"count":4,"targetSlotNo":5,"storageNo":3,"targetcNo":5})", FULL},
    {[] {
         // The same six values under the storage key give another target slot: 5 becomes 45, so 40
         // is added for storage 3. Only the key differs from the row above, which shows that the
         // shift does not hang on storageNo alone.
         request::moveItem(KEY_STORAGE_MOVE_ITEM, {1, 2, 3, 4, 5, 3});
     },
     "shop", "storageMoveItem",
     R"({"rNo":1,"itemCNo":2,"slotNo":3,"count":4,"targetSlotNo":45,"storageNo":3,"targetcNo":0})", FULL},
    {[] {
         // With storageNo 0 the target slot stays 5 even under the storage key, so the shift
         // depends on both the key and the storage number.
         request::moveItem(KEY_STORAGE_MOVE_ITEM, {1, 2, 3, 4, 5, 0});
     },
     "shop", "storageMoveItem",
     R"({"rNo":1,"itemCNo":2,"slotNo":3,"count":4,"targetSlotNo":5,"storageNo":0,"targetcNo":0})", FULL},
    {[] { request::writeItemTalk(4, "x#E#y#E#z"); }, "item", "writeItemTalk", R"({"iNo":4,"talk":"xyz"})", FULL},
    {[] { request::getFringDetail("DUNGEON", 3, -1); }, "fring", "getFringDetail", R"({"dNo":3,"type":"DUNGEON"})",
     FULL},
    {[] { request::getFringDetail("DUNGEON", 3, 12); }, "fring", "getFringDetail",
     R"({"dNo":3,"rNo":12,"type":"DUNGEON"})", FULL},
    {[] { request::getFringDetail("FRING", 12, 5); }, "fring", "getFringDetail", R"({"rNo":12,"type":"FRING"})", FULL},
    {[] { request::getFringDetail("fring", 12, 5); }, "fring", "getFringDetail", R"({"type":"fring"})", FULL},
    {[] {
         // Eleven values without names, so their order is all that ties them to the fields. The
         // numbers run from 1 to 7 and the four texts differ, so two swapped values would show up
         // in the message.
         request::getAuctionList({1, "p", "t", 2, 3, "x", "g", 4, 5, 6, 7});
     },
     "auction", "getAuctionList",
     R"({"useJob":1,"part":"p","type":"t","minLv":2,"maxLv":3,"text":"x","grade":"g","enchant":4,"limit":5,"orderType":6,"order":7})",
     FULL},
};

// Sets up one player whose numbers differ from one another, so that a field filled from the wrong
// source shows.
class RequestTest : public GameTest {
protected:
    void SetUp() override {
        // GoogleTest calls just the overriding SetUp, so the base class has to be called by hand,
        // and before the game's state is touched.
        GameTest::SetUp();
        // TearDown takes the battle data away again. 72 is also the clear time that the
        // dungeonClear row passes and expects.
        BattleSetup().start()->setClearTime(72);
        // The userNo of each envelope but NONE, set as a number because the message carries it
        // without quotes.
        Settings::getInstance()->setInt("userNo", 99);
        // Expected back from updateSocketForReconnect, which takes no argument and so has to fetch
        // st itself; enterGame and enterBattle get theirs from the caller.
        Settings::getInstance()->setText("st", "token");
        Character* me = Character::create();
        // This 5 is the cNo of the envelopes. getCharacterDetail(11) must still send 11, which
        // works since it goes out with ACCOUNT, where cNo does not occur.
        me->setNo(5);
        me->setName("가람");
        me->setLevel(42);
        Job* job = Job::create();
        // Appears as jNo in FULL and BATTLE, so the jNo 3 written in the gamble rows is overlaid
        // with the same value.
        job->setNo(3);
        JobSkin* skin = JobSkin::create();
        // Not part of an envelope. enterRoom and the arena form of createRoom get no skin number
        // from the caller and must still send 31. The arena form sends just this and isArena, and
        // leaves the given name "n" out.
        skin->setNo(31);
        job->wearJobSkin(skin);
        me->setJob(job);
        Guild* guild = Guild::create();
        // Requests such as getGuildInfo take no argument and send this 7 as guildNo, while
        // getGuildDetail(11) sends the 11 it was given. enterVillage sends the emblem not as an
        // object but as one text, written out over several lines with three spaces before "shape"
        // and a line end after the closing brace, so its layout counts in the comparison too.
        guild->setJsonData(JsonDocument::parse(R"({"g_no":7,"g_name":"길드","g_emblem":{"shape":2}})"));
        me->setGuild(guild);
        // Comes last, when job, skin and guild are in place; from here they can all be reached
        // through the player.
        player().setCharacter(me);
    }
    void TearDown() override {
        // The reverse of SetUp: the battle goes before the base class clears up its own part.
        BattleManager::getInstance()->removeBattleData();
        GameTest::TearDown();
    }
};

ValueMap toMap(const char* json) {
    // Needs the text of a JSON object, as the table and the envelopes hold. The map is returned by
    // value, so it outlives the parsed value, a temporary, and each caller may change its own.
    return parseValue(json).map();
}

// One test runs the whole table in order. The rows share the state of a single SetUp, so a request
// function that changed the player or the settings would be felt by the rows after it.
TEST_F(RequestTest, CarryTheirKeysKindsAndEnvelope) {
    for (const Request& request : REQUESTS) {
        // Built up in layers, each laid over the one before: parameters, then the two keys, then
        // the envelope. For enterGame that is st, then "common" and "enterGame", then userNo,
        // marketType and appVersion, six fields in all.
        ValueMap expected = toMap(request.parameters);
        // None of the envelopes has mKey or sKey, so these two stay as set here.
        expected.set("mKey", request.module);
        expected.set("sKey", request.key);
        // The envelope replaces a parameter of the same name.
        for (const auto& [key, value] : toMap(ENVELOPES[request.envelope])) expected.set(key, value);

        // Texts would pile up from row to row, so the list is emptied for the count below to mean
        // this call alone.
        sent.clear();
        request.send();
        // Ends the whole test rather than the row: with nothing sent, back() below would have no
        // element to return. It also catches a request that goes out twice.
        ASSERT_EQ(sent.size(), 1u) << request.key;
        // Compared as finished text, so the kinds of the values count as well as their content.
        // "#E#" ends each message, and sendChatMsg and writeItemTalk take it out of the text they
        // are given. One pass is not enough: "a#E#b##E#E#" loses two markers and closes up to
        // "ab#E#", which holds a new one, so the expected "ab" comes only from removing until none
        // is left. A row that differs is reported and the loop goes on to the next.
        EXPECT_EQ(sent.back(), mapToJson(expected) + "#E#");
    }
}

}  // namespace
}  // namespace game
