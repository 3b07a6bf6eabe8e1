/*
 * Names the messages of the "guild" group and declares their senders. A signature shows whose
 * guild is meant: where guildNo is an argument, the caller chooses the guild, and elsewhere the
 * number is either added from the player's record or not sent at all. Requests that add it rely on
 * that record being up to date when they are called. Value.h is needed for the ValueMap that the
 * socket update takes.
 */
#pragma once

#include <string>

#include "engine/base/Value.h"
#include "lib/Game.h"

namespace game {

// The constants are not in the order of the functions below; each is matched to its sender by
// name, so moving a line changes nothing.
inline constexpr const char* KEY_GET_GUILD_INFO = "getGuildInfo";
inline constexpr const char* KEY_GET_GUILD_PEOPLE = "getGuildPeople";
inline constexpr const char* KEY_GET_GUILD_EVENT_RANK_LIST = "getGuildEventRankList";
inline constexpr const char* KEY_GET_GUILD_PEOPLE_FOR_VILLAGE_MAP = "getGuildPeopleForVillageMap";
inline constexpr const char* KEY_GET_GUILD_MESSAGE = "getGuildMessage";
inline constexpr const char* KEY_EDIT_GUILD_MESSAGE = "editGuildMessage";
inline constexpr const char* KEY_EDIT_GUILD_TAX_RATE_FOR_PRIVATE = "editGuildTaxRateForPrivate";
inline constexpr const char* KEY_EDIT_GUILD_NOTICE = "editGuildNotice";
inline constexpr const char* KEY_EDIT_GUILD_INTRO = "editGuildIntro";
inline constexpr const char* KEY_EDIT_GUILD_MIN_TAX_RATE = "editGuildMinTaxRate";
inline constexpr const char* KEY_GET_GUILD_REQUEST_LIST = "getGuildRequestList";
inline constexpr const char* KEY_GET_GUILD_RECRUIT_LIST = "getGuildRecruitList";
inline constexpr const char* KEY_CREATE_GUILD = "createGuild";
inline constexpr const char* KEY_ACCEPT_GUILD_REQUEST = "acceptGuildRequest";
inline constexpr const char* KEY_REJECT_GUILD_REQUEST = "rejectGuildRequest";
inline constexpr const char* KEY_DROP_OUT_GUILD = "dropOutGuild";
inline constexpr const char* KEY_REQUEST_JOIN_GUILD = "requestJoinGuild";
inline constexpr const char* KEY_SEARCH_GUILD = "searchGuild";
inline constexpr const char* KEY_GET_MY_REQUEST_GUILD_LIST = "getMyRequestGuildList";
inline constexpr const char* KEY_DELETE_MY_REQUEST_GUILD = "deleteMyRequestGuild";
inline constexpr const char* KEY_GET_GUILD_DETAIL = "getGuildDetail";
inline constexpr const char* KEY_GET_EMBLEM_ITEM_LIST = "getEmblemItemList";
inline constexpr const char* KEY_BUY_EMBLEM = "buyEmblem";
inline constexpr const char* KEY_EDIT_EMBLEM = "editEmblem";
inline constexpr const char* KEY_GET_GUILD_HISTORY = "getGuildHistory";
inline constexpr const char* KEY_EDIT_GUILD_PEOPLE_PERMISSION = "editGuildPeoplePermission";
inline constexpr const char* KEY_BREAKUP_GUILD = "breakupGuild";
inline constexpr const char* KEY_EXILE_GUILD_CHARACTER = "exileGuildCharacter";
inline constexpr const char* KEY_ENTER_GUILD_CHAT = "enterGuildChat";
inline constexpr const char* KEY_EXIT_GUILD_CHAT = "exitGuildChat";
inline constexpr const char* KEY_RECRUIT_GUILD = "recruitGuild";
inline constexpr const char* KEY_UPDATE_SOCKET_FOR_GUILD = "updateSocketForGuild";

namespace request {

// Tells the server's socket of a change: "add" with the new guild, or "remove" with none.
void updateSocketForGuild(const std::string& type, const ValueMap* guildInfo);
void getGuildInfo();
// Pass true to have the player's own entry asked for along with the others.
void getGuildPeople(bool isIncludeMyself);
void getGuildPeopleForVillageMap();
void getGuildMessage();
void editGuildMessage(const std::string& msg);
void editGuildNotice(const std::string& notice);
void editGuildIntro(const std::string& intro);
// The rate is handed on as a double, with no rounding or limiting on the way.
void editGuildTaxRateForPrivate(double taxRate);
void editGuildMinTaxRate(double minTaxRate);
void getGuildRequestList();
// Takes the number of the character who applied, not that of a guild; the guild is the player's
// own.
void acceptGuildRequest(int requestCNo);
void rejectGuildRequest(int requestCNo);
// The permission is a bare int and follows the character's number, so the two are easily swapped
// without the compiler noticing.
void editGuildPeoplePermission(int requestCNo, int permission);
void exileGuildCharacter(int requestCNo);
void recruitGuild(const std::string& type);
void dropOutGuild();
void breakupGuild();
// The limit goes to the server as given; nothing is cut to length on this side.
void getGuildHistory(int limit);
void getGuildEventRankList();
void enterGuildChat();
void exitGuildChat();
void getEmblemItemList();
void buyEmblem(int emblemNo);
void editEmblem(const std::string& emblem);
// The emblem is passed as text, in the same type as for editEmblem.
void createGuild(const std::string& guildName, const std::string& emblem);
void getGuildRecruitList();
void searchGuild(const std::string& searchText);
void getGuildDetail(int guildNo);
void requestJoinGuild(int guildNo);
void getMyRequestGuildList();
// Withdraws by the number of the guild applied to, as given to requestJoinGuild.
void deleteMyRequestGuild(int guildNo);

}  // namespace request

}  // namespace game
