/*
 * Sends the requests of the "guild" group, for members, officers and players still looking for a
 * guild. Requests about the player's own guild mostly add myGuildNo(), read at the moment of the
 * call, while those about another guild take its number as an argument. Only the socket update
 * goes through tell; the rest use ask or trade. No result is returned and no guild data is kept
 * here, so changing the player's record is left to other code.
 */
#include "network/GuildRequests.h"

#include "model/Me.h"
#include "network/Request.h"

namespace game {

namespace request {

// A null guildInfo leaves the parameter out altogether instead of sending an empty map. With
// "remove" and null, the message holds only the type.
void updateSocketForGuild(const std::string& type, const ValueMap* guildInfo) {
    ValueMap parameters{{"type", type}};
    if (guildInfo) parameters.set("guildInfo", *guildInfo);
    tell("guild", KEY_UPDATE_SOCKET_FOR_GUILD, parameters);
}

void getGuildInfo() {
    ask("guild", KEY_GET_GUILD_INFO, {{"guildNo", myGuildNo()}});
}

// The flag is turned into 1 or 0, so the server receives a number and not a boolean.
void getGuildPeople(bool isIncludeMyself) {
    ask("guild", KEY_GET_GUILD_PEOPLE, {{"guildNo", myGuildNo()}, {"isIncludeMyself", isIncludeMyself ? 1 : 0}});
}

void getGuildPeopleForVillageMap() {
    ask("guild", KEY_GET_GUILD_PEOPLE_FOR_VILLAGE_MAP, {{"guildNo", myGuildNo()}});
}

void getGuildMessage() {
    ask("guild", KEY_GET_GUILD_MESSAGE, {{"guildNo", myGuildNo()}});
}

// Sends the text without a guild number, unlike the notice and the introduction below.
void editGuildMessage(const std::string& msg) {
    ask("guild", KEY_EDIT_GUILD_MESSAGE, {{"msg", msg}});
}

void editGuildNotice(const std::string& notice) {
    ask("guild", KEY_EDIT_GUILD_NOTICE, {{"notice", notice}, {"guildNo", myGuildNo()}});
}

void editGuildIntro(const std::string& intro) {
    ask("guild", KEY_EDIT_GUILD_INTRO, {{"intro", intro}, {"guildNo", myGuildNo()}});
}

// Carries the rate alone, whereas the guild's minimum rate goes out together with the guild
// number.
void editGuildTaxRateForPrivate(double taxRate) {
    ask("guild", KEY_EDIT_GUILD_TAX_RATE_FOR_PRIVATE, {{"taxRate", taxRate}});
}

void editGuildMinTaxRate(double minTaxRate) {
    ask("guild", KEY_EDIT_GUILD_MIN_TAX_RATE, {{"minTaxRate", minTaxRate}, {"guildNo", myGuildNo()}});
}

void getGuildRequestList() {
    ask("guild", KEY_GET_GUILD_REQUEST_LIST, {{"guildNo", myGuildNo()}});
}

// The parameter is spelled "request_cNo", with an underscore, here and in the other requests about
// one character. The spelling is part of the message and must stay the same in all of them.
void acceptGuildRequest(int requestCNo) {
    ask("guild", KEY_ACCEPT_GUILD_REQUEST, {{"guildNo", myGuildNo()}, {"request_cNo", requestCNo}});
}

void rejectGuildRequest(int requestCNo) {
    ask("guild", KEY_REJECT_GUILD_REQUEST, {{"guildNo", myGuildNo()}, {"request_cNo", requestCNo}});
}

void editGuildPeoplePermission(int requestCNo, int permission) {
    ask("guild", KEY_EDIT_GUILD_PEOPLE_PERMISSION,
        {{"guildNo", myGuildNo()}, {"request_cNo", requestCNo}, {"permission", permission}});
}

void exileGuildCharacter(int requestCNo) {
    ask("guild", KEY_EXILE_GUILD_CHARACTER, {{"guildNo", myGuildNo()}, {"request_cNo", requestCNo}});
}

// One of three requests here that go through trade, with buyEmblem and createGuild.
void recruitGuild(const std::string& type) {
    trade("guild", KEY_RECRUIT_GUILD, {{"type", type}, {"guildNo", myGuildNo()}});
}

void dropOutGuild() {
    ask("guild", KEY_DROP_OUT_GUILD, {{"guildNo", myGuildNo()}});
}

void breakupGuild() {
    ask("guild", KEY_BREAKUP_GUILD, {{"guildNo", myGuildNo()}});
}

void getGuildHistory(int limit) {
    ask("guild", KEY_GET_GUILD_HISTORY, {{"guildNo", myGuildNo()}, {"limit", limit}});
}

void getGuildEventRankList() {
    ask("guild", KEY_GET_GUILD_EVENT_RANK_LIST, {{"guildNo", myGuildNo()}});
}

void enterGuildChat() {
    ask("guild", KEY_ENTER_GUILD_CHAT, {{"guildNo", myGuildNo()}});
}

void exitGuildChat() {
    ask("guild", KEY_EXIT_GUILD_CHAT, {{"guildNo", myGuildNo()}});
}

void getEmblemItemList() {
    ask("guild", KEY_GET_EMBLEM_ITEM_LIST);
}

void buyEmblem(int emblemNo) {
    trade("guild", KEY_BUY_EMBLEM, {{"emblemNo", emblemNo}, {"guildNo", myGuildNo()}});
}

void editEmblem(const std::string& emblem) {
    ask("guild", KEY_EDIT_EMBLEM, {{"emblem", emblem}, {"guildNo", myGuildNo()}});
}

// No guild number is sent, since the guild does not exist yet.
void createGuild(const std::string& guildName, const std::string& emblem) {
    trade("guild", KEY_CREATE_GUILD, {{"guildName", guildName}, {"emblem", emblem}});
}

void getGuildRecruitList() {
    ask("guild", KEY_GET_GUILD_RECRUIT_LIST);
}

void searchGuild(const std::string& searchText) {
    ask("guild", KEY_SEARCH_GUILD, {{"searchText", searchText}});
}

// This and the join and delete requests use the guildNo they are given, not the player's own.
void getGuildDetail(int guildNo) {
    ask("guild", KEY_GET_GUILD_DETAIL, {{"guildNo", guildNo}});
}

void requestJoinGuild(int guildNo) {
    ask("guild", KEY_REQUEST_JOIN_GUILD, {{"guildNo", guildNo}});
}

void getMyRequestGuildList() {
    ask("guild", KEY_GET_MY_REQUEST_GUILD_LIST);
}

void deleteMyRequestGuild(int guildNo) {
    ask("guild", KEY_DELETE_MY_REQUEST_GUILD, {{"guildNo", guildNo}});
}

}  // namespace request
}  // namespace game
