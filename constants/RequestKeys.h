/*
 * Gives the text names of messages one compile-time constant each, so that a misspelt constant
 * stops the build, while a misspelt literal would compile and match nothing. No code runs here and
 * the order of the lines has no effect; the headings only group. Apart from
 * KEY_BATTLE_ESCAPE_ALERT, each value is the constant's name without KEY_, in camel case:
 * KEY_ENTER_GAME gives "enterGame". No two values are equal. The constants point at literals that
 * live as long as the program, so nothing has to be freed and they can be used during static
 * initialisation.
 */
#pragma once

namespace game {

// The "sKey" of requests, replies and pushes.

// Connection and game entry
inline constexpr const char* KEY_GET_SERVER_TIME = "getServerTime";
// A text of its own beside "getServerTime": code that waits for one of the two does not match the
// other.
inline constexpr const char* KEY_SERVER_TIME = "serverTime";
// The word inline lets all source files share a single definition of each pointer. With constexpr
// alone each source file that includes this header would get its own copy.
inline constexpr const char* KEY_GET_DUMMY_DATA = "getDummyData";
// Two char pointers compared with == compare addresses, not letters. A key read from a message
// lies elsewhere in memory, so compare it as std::string or std::string_view, or with strcmp.
inline constexpr const char* KEY_ENTER_GAME = "enterGame";
inline constexpr const char* KEY_ENTER_VILLAGE = "enterVillage";
// Shares its beginning with "updateSocketForGuild" in the guild group; only the last word tells
// the two apart.
inline constexpr const char* KEY_UPDATE_SOCKET_FOR_RECONNECT = "updateSocketForReconnect";
inline constexpr const char* KEY_GET_NOTICE_LIST = "getNoticeList";

// Village, shop and storage
inline constexpr const char* KEY_GET_STRUCTURE_LIST = "getStructureList";
inline constexpr const char* KEY_GET_SALE_ITEM_LIST = "getSaleItemList";
inline constexpr const char* KEY_BUY_SHOP_ITEM = "buyShopItem";
// "Inven" is part of the text here, in "invenMoveItem" and in "getInvenList". Writing the word out
// in full would make a different key.
inline constexpr const char* KEY_SELL_INVEN_ITEM = "sellInvenItem";
inline constexpr const char* KEY_GET_STORAGE_ITEM_LIST = "getStorageItemList";

// Dungeon lobby and party rooms
inline constexpr const char* KEY_GET_CHANNEL_INFO_LIST = "getChannelInfoList";
// Begins with the whole of "getRoomInfo", which is a key too and stands under battle entry.
// Compare the full text, since a test for the beginning would take this one for the other.
inline constexpr const char* KEY_GET_ROOM_INFO_LIST = "getRoomInfoList";
inline constexpr const char* KEY_ENTER_DUNGEON_LOBBY = "enterDungeonLobby";
inline constexpr const char* KEY_EXIT_DUNGEON_LOBBY = "exitDungeonLobby";
inline constexpr const char* KEY_CREATE_ROOM = "createRoom";
inline constexpr const char* KEY_ENTER_ROOM = "enterRoom";
// Contains all of "enterRoom" as its beginning, just as "exitRoomOfOtherUser" contains "exitRoom".
// A prefix test would have to try the longer text first; an exact comparison has no such order.
inline constexpr const char* KEY_ENTER_ROOM_OF_OTHER_USER = "enterRoomOfOtherUser";
inline constexpr const char* KEY_EXIT_ROOM = "exitRoom";
inline constexpr const char* KEY_EXIT_ROOM_OF_OTHER_USER = "exitRoomOfOtherUser";
inline constexpr const char* KEY_GET_USER_AND_SLOT_INFO_LIST = "getUserAndSlotInfoList";
inline constexpr const char* KEY_EDIT_SLOT_LOCK_STATE = "editSlotLockState";
inline constexpr const char* KEY_GET_FAV_LIST = "getFavList";
inline constexpr const char* KEY_ADD_FAV_CHARACTER = "addFavCharacter";
inline constexpr const char* KEY_DELETE_FAV_CHARACTER = "deleteFavCharacter";
// The adding counterpart, KEY_ADD_BLACK_CHARACTER, stands under battle entry, whereas the Fav keys
// have both adding and deleting here. Look in both groups when a change concerns the pair.
inline constexpr const char* KEY_DELETE_BLACK_CHARACTER = "deleteBlackCharacter";
inline constexpr const char* KEY_EDIT_DUNGEON_IN_ROOM = "editDungeonInRoom";
inline constexpr const char* KEY_EDIT_ROOM_NAME = "editRoomName";
inline constexpr const char* KEY_INPUT_READY_BTN = "inputReadyBtn";
inline constexpr const char* KEY_INPUT_START_BATTLE_BTN = "inputStartBattleBtn";
// Has "BattleStart" where the key above has "StartBattle". The compiler accepts either order
// inside a literal, so use the constants instead of typing the text.
inline constexpr const char* KEY_CHECK_BATTLE_START_COUNT = "checkBattleStartCount";
inline constexpr const char* KEY_CHANGE_FATIGUE = "changeFatigue";
inline constexpr const char* KEY_CHAT_MSG = "chatMsg";

// Structures, inventory and characters
inline constexpr const char* KEY_UPGRADE_STRUCTURE = "upgradeStructure";
// This key and "storageMoveItem" put the place before the verb, unlike "sellInvenItem". The texts
// follow no common word order, so a new one cannot be derived from its neighbours.
inline constexpr const char* KEY_INVEN_MOVE_ITEM = "invenMoveItem";
inline constexpr const char* KEY_STORAGE_MOVE_ITEM = "storageMoveItem";
inline constexpr const char* KEY_GET_USER_CHARACTERS = "getUserCharacters";
inline constexpr const char* KEY_CREATE_CHARACTER = "createCharacter";
inline constexpr const char* KEY_REMOVE_CHARACTER = "removeCharacter";
inline constexpr const char* KEY_ADD_CHARACTER_SLOT = "addCharacterSlot";
inline constexpr const char* KEY_GET_INVEN_LIST = "getInvenList";
inline constexpr const char* KEY_AUTO_CLEAN_INVEN = "autoCleanInven";

// Character, skills, skins and badges
inline constexpr const char* KEY_GET_CHARACTER_DETAIL = "getCharacterDetail";
inline constexpr const char* KEY_UPGRADE_SKILL = "upgradeSkill";
inline constexpr const char* KEY_UPGRADE_ATTRIBUTE = "upgradeAttribute";
inline constexpr const char* KEY_RESET_SKILL = "resetSkill";
inline constexpr const char* KEY_GET_CHARACTER_SKILL_INFO = "getCharacterSkillInfo";
// Differs from the key above in "SkinList" against "SkillInfo", which is easily misread in a log
// or a completion list.
inline constexpr const char* KEY_GET_CHARACTER_SKIN_LIST = "getCharacterSkinList";
inline constexpr const char* KEY_BUY_CHARACTER_SKIN = "buyCharacterSkin";
inline constexpr const char* KEY_EQUIP_CHARACTER_SKIN = "equipCharacterSkin";
inline constexpr const char* KEY_GET_BADGE_LIST = "getBadgeList";
// There is also a "getBadgeInfo", which stands in the mail group. The three texts that begin with
// "getBadge" are separate keys.
inline constexpr const char* KEY_GET_BADGE_ENCHANT_INFO = "getBadgeEnchantInfo";
inline constexpr const char* KEY_ENCHANT_BADGE = "enchantBadge";
inline constexpr const char* KEY_USE_BADGE = "useBadge";

// Recommendations, cash and event shops, quests
inline constexpr const char* KEY_GET_RECOMMEND_INFO = "getRecommendInfo";
inline constexpr const char* KEY_SHARE_CODE = "shareCode";
inline constexpr const char* KEY_GET_CASH_SHOP_INFO = "getCashShopInfo";
inline constexpr const char* KEY_GET_PACKAGE_DEAL_INFO = "getPackageDealInfo";
inline constexpr const char* KEY_GET_EVENT_SHOP_INFO = "getEventShopInfo";
inline constexpr const char* KEY_BUY_EVENT_SHOP_ITEM = "buyEventShopItem";
inline constexpr const char* KEY_GET_FREE_DIAMOND_INFO = "getFreeDiamondInfo";
// Some keys for taking something begin with "receive", as here, in "receiveQuestItem" and in
// "receivePost"; others begin with "get", as "getBingoReward" does. The verb has to be copied, not
// inferred.
inline constexpr const char* KEY_RECEIVE_FREE_DIAMOND = "receiveFreeDiamond";
inline constexpr const char* KEY_GET_QUEST_INFO = "getQuestInfo";
inline constexpr const char* KEY_RECEIVE_QUEST_ITEM = "receiveQuestItem";
// One key for both states: there is no separate key for on and for off, so the key alone cannot
// tell which of them is meant.
inline constexpr const char* KEY_PUSH_ON_OFF = "pushOnOff";

// Frings
inline constexpr const char* KEY_GET_FRING_INFO = "getFringInfo";
// The spelling "Fring" is part of the values in this group. Renaming the constants would be
// harmless to the messages, changing the texts would not.
inline constexpr const char* KEY_EXPLORE_FRING = "exploreFring";
inline constexpr const char* KEY_ADD_FRING_SLOT = "addFringSlot";
inline constexpr const char* KEY_GET_SUMMON_INFO = "getSummonInfo";
// Text comparison heeds capitals: "summon" does not occur in "getSummonInfo", where the S is a
// capital. A search that heeds them finds only one of the two.
inline constexpr const char* KEY_SUMMON = "summon";
// Goes without the leading "get" that "getSummonInfo" and "getFringDetail" have, and begins with
// the whole of "feedFring", the key below. Match it in full.
inline constexpr const char* KEY_FEED_FRING_INFO = "feedFringInfo";
inline constexpr const char* KEY_FEED_FRING = "feedFring";
inline constexpr const char* KEY_GET_FRING_DETAIL = "getFringDetail";
inline constexpr const char* KEY_UPGRADE_FRING = "upgradeFring";
inline constexpr const char* KEY_FINISH_NOW = "finishNow";
// The keys for buying and refreshing gamble items stand further down in the gambling group, so a
// change to all three touches two places.
inline constexpr const char* KEY_GET_GAMBLE_ITEM_LIST = "getGambleItemList";

// Guilds
inline constexpr const char* KEY_GET_GUILD_INFO = "getGuildInfo";
inline constexpr const char* KEY_GET_GUILD_PEOPLE = "getGuildPeople";
inline constexpr const char* KEY_GET_GUILD_EVENT_RANK_LIST = "getGuildEventRankList";
// Extends "getGuildPeople" and is a key in its own right, so what is registered for the shorter
// text does not cover this one.
inline constexpr const char* KEY_GET_GUILD_PEOPLE_FOR_VILLAGE_MAP = "getGuildPeopleForVillageMap";
inline constexpr const char* KEY_UPDATE_GUILD_PEOPLE = "updateGuildPeople";
inline constexpr const char* KEY_GET_GUILD_MESSAGE = "getGuildMessage";
inline constexpr const char* KEY_EDIT_GUILD_MESSAGE = "editGuildMessage";
inline constexpr const char* KEY_EDIT_GUILD_TAX_RATE_FOR_PRIVATE = "editGuildTaxRateForPrivate";
inline constexpr const char* KEY_EDIT_GUILD_NOTICE = "editGuildNotice";
inline constexpr const char* KEY_EDIT_GUILD_INTRO = "editGuildIntro";
// Tax rates have two editing keys, this one and "editGuildTaxRateForPrivate". "Min" stands before
// "TaxRate" here, while the other adds its distinction at the end.
inline constexpr const char* KEY_EDIT_GUILD_MIN_TAX_RATE = "editGuildMinTaxRate";
inline constexpr const char* KEY_GET_GUILD_REQUEST_LIST = "getGuildRequestList";
inline constexpr const char* KEY_GET_GUILD_RECRUIT_LIST = "getGuildRecruitList";
inline constexpr const char* KEY_CREATE_GUILD = "createGuild";
// Not to be confused with "acceptGuildCharacter" among the notifications; rejecting has the same
// two forms, "rejectGuildRequest" and "rejectGuildCharacter".
inline constexpr const char* KEY_ACCEPT_GUILD_REQUEST = "acceptGuildRequest";
inline constexpr const char* KEY_REJECT_GUILD_REQUEST = "rejectGuildRequest";
inline constexpr const char* KEY_DROP_OUT_GUILD = "dropOutGuild";
inline constexpr const char* KEY_REQUEST_JOIN_GUILD = "requestJoinGuild";
inline constexpr const char* KEY_SEARCH_GUILD = "searchGuild";
// Has "RequestGuild" where "getGuildRequestList" has "GuildRequest". The swapped words make two
// unrelated texts, so a wrong pick compiles and shows only at run time.
inline constexpr const char* KEY_GET_MY_REQUEST_GUILD_LIST = "getMyRequestGuildList";
inline constexpr const char* KEY_DELETE_MY_REQUEST_GUILD = "deleteMyRequestGuild";
inline constexpr const char* KEY_GET_GUILD_DETAIL = "getGuildDetail";
inline constexpr const char* KEY_GET_EMBLEM_ITEM_LIST = "getEmblemItemList";
inline constexpr const char* KEY_BUY_EMBLEM = "buyEmblem";
inline constexpr const char* KEY_EDIT_EMBLEM = "editEmblem";
inline constexpr const char* KEY_GET_GUILD_HISTORY = "getGuildHistory";
inline constexpr const char* KEY_EDIT_GUILD_PEOPLE_PERMISSION = "editGuildPeoplePermission";
// "breakup" counts as one word and has a small u, while "dropOutGuild" has a capital O. Keep the
// capitals as they are, since a text comparison tells them apart.
inline constexpr const char* KEY_BREAKUP_GUILD = "breakupGuild";
inline constexpr const char* KEY_EXILE_GUILD_CHARACTER = "exileGuildCharacter";
inline constexpr const char* KEY_ENTER_GUILD_CHAT = "enterGuildChat";
inline constexpr const char* KEY_EXIT_GUILD_CHAT = "exitGuildChat";
inline constexpr const char* KEY_RECRUIT_GUILD = "recruitGuild";
inline constexpr const char* KEY_UPDATE_SOCKET_FOR_GUILD = "updateSocketForGuild";

// Room pushes and invitations
inline constexpr const char* KEY_ENTER_CHAT_OF_OTHER_USER = "enterChatOfOtherUser";
// The chat keys of this group name another user; "enterGuildChat" and "exitGuildChat" in the guild
// group are different texts, with "Chat" at the end.
inline constexpr const char* KEY_EXIT_CHAT_OF_OTHER_USER = "exitChatOfOtherUser";
inline constexpr const char* KEY_THROW_OUT_OTHER_USER = "throwOutOtherUser";
inline constexpr const char* KEY_INVITE_CHARACTER = "inviteCharacter";
inline constexpr const char* KEY_INVITE_COUNT = "inviteCount";
inline constexpr const char* KEY_GET_INVITE_LIST = "getInviteList";
// Five texts begin with "invite" and part only after it, so that common beginning cannot serve to
// pick a handler.
inline constexpr const char* KEY_INVITE_FROM_ROOM = "inviteFromRoom";
inline constexpr const char* KEY_INVITE_OF_OTHER_USER = "inviteOfOtherUser";
inline constexpr const char* KEY_INVITE_TIME_OUT = "inviteTimeOut";

// Gambling and the devil's deals
inline constexpr const char* KEY_BUY_GAMBLE_ITEM = "buyGambleItem";
inline constexpr const char* KEY_REFRESH_GAMBLE_ITEM = "refreshGambleItem";
// Names the price before the thing, while "getSendPostPrice" in the mail group names it last.
inline constexpr const char* KEY_GET_PRICE_DEVIL_CUBE = "getPriceDevilCube";
inline constexpr const char* KEY_GET_DEVIL_CUBE_LIST = "getDevilCubeList";
inline constexpr const char* KEY_REGISTER_DEVIL_CUBE = "registerDevilCube";
inline constexpr const char* KEY_TAKEOUT_DEVIL_CUBE = "takeoutDevilCube";
inline constexpr const char* KEY_GET_DEVIL_ITEM_INFO = "getDevilItemInfo";
inline constexpr const char* KEY_GET_DEAL_OF_DEVIL_LIST = "getDealOfDevilList";
// As with "summon", the capital matters: "getDealOfDevilList" has a large D, so this text is not
// contained in it.
inline constexpr const char* KEY_DEAL_OF_DEVIL = "dealOfDevil";

// Mail
inline constexpr const char* KEY_GET_POST_LIST = "getPostList";
// Stands in the mail group together with "equipItem" and "releaseItem", although the other badge
// keys are further up. The headings are no reliable guide, so search the whole list before adding
// a key.
inline constexpr const char* KEY_GET_BADGE_INFO = "getBadgeInfo";
inline constexpr const char* KEY_EQUIP_ITEM = "equipItem";
inline constexpr const char* KEY_RELEASE_ITEM = "releaseItem";
inline constexpr const char* KEY_RECEIVE_POST = "receivePost";
inline constexpr const char* KEY_READ_POST = "readPost";
inline constexpr const char* KEY_DELETE_POST = "deletePost";
inline constexpr const char* KEY_GET_SEND_POST_PRICE = "getSendPostPrice";
inline constexpr const char* KEY_SEARCH_CHARACTER = "searchCharacter";
inline constexpr const char* KEY_SEND_POST = "sendPost";
inline constexpr const char* KEY_GET_POST_ITEM_INFO = "getPostItemInfo";

// Item upgrades and exchanges
inline constexpr const char* KEY_ADD_INVEN_SLOT = "addInvenSlot";
inline constexpr const char* KEY_GET_DISASSEMBLE_INFO = "getDisassembleInfo";
// Ends in "Value" where the key above ends in "Info"; the two are requested and recognised
// separately.
inline constexpr const char* KEY_GET_DISASSEMBLE_VALUE = "getDisassembleValue";
inline constexpr const char* KEY_GET_ENCHANT_INFO = "getEnchantInfo";
inline constexpr const char* KEY_GET_MAGIC_ENCHANT_INFO = "getMagicEnchantInfo";
inline constexpr const char* KEY_GET_ENCHANT_TICKET_INFO = "getEnchantTicketInfo";
inline constexpr const char* KEY_ENCHANT_ITEM_BY_TICKET = "enchantItemByTicket";
// Forms the beginning of "enchantItemByTicket", but not of "magicEnchantItem", where the E is a
// capital. Only a comparison of the full text keeps the three apart.
inline constexpr const char* KEY_ENCHANT_ITEM = "enchantItem";
inline constexpr const char* KEY_MAGIC_ENCHANT_ITEM = "magicEnchantItem";
inline constexpr const char* KEY_GET_SYNTHESIS_INFO = "getSynthesisInfo";
inline constexpr const char* KEY_SYNTHESIS_ITEM = "synthesisItem";
// Lacks the "get" that "getSynthesisInfo" and "getEnchantInfo" carry.
inline constexpr const char* KEY_TRANSCEND_INFO = "transcendInfo";
inline constexpr const char* KEY_TRANSCEND_ITEM = "transcendItem";
inline constexpr const char* KEY_GET_ITEM_INFO = "getItemInfo";
inline constexpr const char* KEY_USE_CONSUME_ITEM = "useConsumeItem";
inline constexpr const char* KEY_MATERIAL_EXCHANGE = "materialExchange";
inline constexpr const char* KEY_EQUIP_EXCHANGE = "equipExchange";

// Auction house
inline constexpr const char* KEY_REGISTRATION_ITEM = "registrationItem";
inline constexpr const char* KEY_BUY_AUCTION_ITEM = "buyAuctionItem";
inline constexpr const char* KEY_CANCEL_AUCTION_ITEM = "cancelAuctionItem";
inline constexpr const char* KEY_GET_AUCTION_LIST = "getAuctionList";
inline constexpr const char* KEY_GET_MY_AUCTION_LIST = "getMyAuctionList";
// Has the form "Regist", while the group begins with "registrationItem" and the devil's cubes use
// "registerDevilCube". Three spellings are in use and each belongs to its key.
inline constexpr const char* KEY_GET_REGIST_ITEM_INFO = "getRegistItemInfo";
inline constexpr const char* KEY_ADD_AUCTION_SLOT = "addAuctionSlot";

// Achievements
inline constexpr const char* KEY_GET_ACHIEVEMENT_LIST = "getAchievementList";
inline constexpr const char* KEY_GET_ACHIEVEMENT_REWARD = "getAchievementReward";
inline constexpr const char* KEY_GET_REVIEW_LIST = "getReviewList";
// An auction key by its text, yet it stands with the achievements and not in the auction group
// above.
inline constexpr const char* KEY_REVIEW_AUCTION_ITEM = "reviewAuctionItem";
inline constexpr const char* KEY_GET_BINGO_INFO = "getBingoInfo";
inline constexpr const char* KEY_CHECK_BINGO = "checkBingo";
inline constexpr const char* KEY_GET_BINGO_REWARD = "getBingoReward";
inline constexpr const char* KEY_RECOMMENDER_WRITE = "recommenderWrite";
inline constexpr const char* KEY_ACHIEVEMENT_COMPLETE = "achievementComplete";

// Notifications
inline constexpr const char* KEY_ACCEPT_GUILD_CHARACTER = "acceptGuildCharacter";
// Differs from "exileGuildCharacter" in the guild group by the inserted "My". Both are keys, so a
// handler for one leaves the other unanswered.
inline constexpr const char* KEY_EXILE_GUILD_MY_CHARACTER = "exileGuildMyCharacter";
inline constexpr const char* KEY_CHANGED_GUILD_NOTICE = "changedGuildNotice";
inline constexpr const char* KEY_CHANGED_GUILD_PERMISSION = "changedGuildPermission";
inline constexpr const char* KEY_REJECT_GUILD_CHARACTER = "rejectGuildCharacter";
// Begins with "change", without the d of "changedGuildNotice" and "changedGuildPermission" above.
inline constexpr const char* KEY_CHANGE_TODAY_CHALLENGE = "changeTodayChallenge";
inline constexpr const char* KEY_BAN_PLAYER = "banPlayer";

// Battle entry and reconnection
inline constexpr const char* KEY_ENTER_BATTLE = "enterBattle";
inline constexpr const char* KEY_CHECK_CHARACTER_STATE = "checkCharacterState";
inline constexpr const char* KEY_CREATE_TUTORIAL_ROOM = "createTutorialRoom";
inline constexpr const char* KEY_GET_AUCTION_ITEM_INFO = "getAuctionItemInfo";
// Written with a capital C, whereas "battleDisconnectAlert" below has a small one. Correcting the
// look of either would alter the key.
inline constexpr const char* KEY_DIS_CONNECT_FOR_BATTLE = "disConnectForBattle";
inline constexpr const char* KEY_BATTLE_DISCONNECT_ALERT = "battleDisconnectAlert";
inline constexpr const char* KEY_GET_ROOM_INFO = "getRoomInfo";
inline constexpr const char* KEY_GET_BATTLE_DETAIL = "getBattleDetail";
// Belongs with KEY_DELETE_BLACK_CHARACTER, which stands in the group for the lobby and party
// rooms.
inline constexpr const char* KEY_ADD_BLACK_CHARACTER = "addBlackCharacter";
inline constexpr const char* KEY_ADD_QUICK_SLOT = "addQuickSlot";
inline constexpr const char* KEY_REMOVE_QUICK_SLOT = "removeQuickSlot";
inline constexpr const char* KEY_END_TUTORIAL = "endTutorial";

// Rankings
inline constexpr const char* KEY_GET_TODAY_DUNGEON_RANK_LIST = "getTodayDungeonRankList";
inline constexpr const char* KEY_GET_PAST_DUNGEON_RANK_LIST = "getPastDungeonRankList";
inline constexpr const char* KEY_GET_RANK_CHARACTER_DETAIL_INFO = "getRankCharacterDetailInfo";
inline constexpr const char* KEY_GET_REWARD_INFO = "getRewardInfo";
inline constexpr const char* KEY_GET_GUILD_RANK_LIST = "getGuildRankList";
inline constexpr const char* KEY_GET_PRIVATE_RANK_LIST = "getPrivateRankList";
inline constexpr const char* KEY_GET_HONOR_RANK_LIST = "getHonorRankList";

// Item talk and character ratings
inline constexpr const char* KEY_GET_ITEM_TALK_LIST = "getItemTalkList";
inline constexpr const char* KEY_WRITE_ITEM_TALK = "writeItemTalk";
inline constexpr const char* KEY_LIKE_ITEM_TALK = "likeItemTalk";
inline constexpr const char* KEY_DELETE_ITEM_TALK = "deleteItemTalk";
inline constexpr const char* KEY_VOTE_CHARACTER_RATE = "voteCharacterRate";
inline constexpr const char* KEY_GET_CHARACTER_RATE = "getCharacterRate";
inline constexpr const char* KEY_GET_TOP_RATE_CHARACTER = "getTopRateCharacter";

// Battle; "bfb" and "rud" are the forms that travel
inline constexpr const char* KEY_BROADCAST_FOR_BATTLE = "broadcastForBattle";
// Not a second name for the constant above: the values differ, so a travelling message that
// carries "bfb" fails a comparison with KEY_BROADCAST_FOR_BATTLE.
inline constexpr const char* KEY_BFB = "bfb";
inline constexpr const char* KEY_REQUEST_BATTLE_DETAIL = "requestBattleDetail";
// Request and response have a key each here, besides "getBattleDetail" under battle entry, so
// three texts end in "BattleDetail".
inline constexpr const char* KEY_RESPONSE_BATTLE_DETAIL = "responseBattleDetail";
inline constexpr const char* KEY_RECONNECT_OTHER_USER = "reconnectOtherUser";
inline constexpr const char* KEY_ADD_QUICK_USER = "addQuickUser";
inline constexpr const char* KEY_DUNGEON_CLEAR = "dungeonClear";
inline constexpr const char* KEY_FINISH_BATTLE = "finishBattle";
inline constexpr const char* KEY_BATTLE_DATA_LOADING = "battleDataLoading";
inline constexpr const char* KEY_GET_BATTLE_RESULT = "getBattleResult";
inline constexpr const char* KEY_GET_ALTAR_RESULT = "getAltarResult";
inline constexpr const char* KEY_GET_BATTLE_REWARD = "getBattleReward";
// "getBattleReward" is the beginning of this text and of the two below it. Cutting a received key
// to a fixed length would merge all four.
inline constexpr const char* KEY_GET_BATTLE_REWARD_LIST = "getBattleRewardList";
inline constexpr const char* KEY_GET_BATTLE_REWARD_INVEN_LIST = "getBattleRewardInvenList";
inline constexpr const char* KEY_GET_BATTLE_REWARD_ITEM = "getBattleRewardItem";
inline constexpr const char* KEY_REQ_UPDATE_DATA = "reqUpdateData";
// Stands to "reqUpdateData" as "bfb" does to "broadcastForBattle": two constants with two
// different values, of which this is the one to look for in a travelling message.
inline constexpr const char* KEY_RUD = "rud";
inline constexpr const char* KEY_EXIT_BATTLE_ROOM = "exitBattleRoom";
inline constexpr const char* KEY_GIVEUP_OWNER = "giveupOwner";
// The one constant whose name does not give its value: the text begins with "exit", the name does
// not. Search for both forms when tracing this message.
inline constexpr const char* KEY_BATTLE_ESCAPE_ALERT = "exitBattleEscapeAlert";
inline constexpr const char* KEY_EXPLORE_REWARD = "exploreReward";
inline constexpr const char* KEY_EXPLORE_REWARD_INVEN_LIST = "exploreRewardInvenList";
inline constexpr const char* KEY_GET_EXPLORE_REWARD_ITEM = "getExploreRewardItem";

// Quick enter and arena
inline constexpr const char* KEY_QUICK_ENTER_ROOM = "quickEnterRoom";
inline constexpr const char* KEY_CHECK_QUICK_ROOM = "checkQuickRoom";
inline constexpr const char* KEY_JOINED_QUICK_ROOM = "joinedQuickRoom";
// "quickEnterRoom" turns the words round, as its text has "quickEnter" with a small q. Neither is
// part of the other.
inline constexpr const char* KEY_UPDATE_QUICK_ENTER = "updateQuickEnter";
inline constexpr const char* KEY_CHECK_ARENA_TICKET = "checkArenaTicket";

}  // namespace game
