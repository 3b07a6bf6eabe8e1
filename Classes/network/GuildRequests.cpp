#include "network/GuildRequests.h"

#include "constants/RequestKeys.h"
#include "core/Me.h"
#include "network/Request.h"

namespace game {

void GuildRequests::updateSocketForGuild(const std::string& type, const ValueMap* guildInfo) {
    ValueMap parameters{{"type", type}};
    if (guildInfo) parameters.set("guildInfo", *guildInfo);
    tell("guild", KEY_UPDATE_SOCKET_FOR_GUILD, parameters);
}

void GuildRequests::getGuildInfo() {
    ask("guild", KEY_GET_GUILD_INFO, {{"guildNo", myGuildNo()}});
}

void GuildRequests::getGuildPeople(bool isIncludeMyself) {
    ask("guild", KEY_GET_GUILD_PEOPLE, {{"guildNo", myGuildNo()}, {"isIncludeMyself", isIncludeMyself ? 1 : 0}});
}

void GuildRequests::getGuildPeopleForVillageMap() {
    ask("guild", KEY_GET_GUILD_PEOPLE_FOR_VILLAGE_MAP, {{"guildNo", myGuildNo()}});
}

void GuildRequests::getGuildMessage() {
    ask("guild", KEY_GET_GUILD_MESSAGE, {{"guildNo", myGuildNo()}});
}

void GuildRequests::editGuildMessage(const std::string& msg) {
    ask("guild", KEY_EDIT_GUILD_MESSAGE, {{"msg", msg}});
}

void GuildRequests::editGuildNotice(const std::string& notice) {
    ask("guild", KEY_EDIT_GUILD_NOTICE, {{"notice", notice}, {"guildNo", myGuildNo()}});
}

void GuildRequests::editGuildIntro(const std::string& intro) {
    ask("guild", KEY_EDIT_GUILD_INTRO, {{"intro", intro}, {"guildNo", myGuildNo()}});
}

void GuildRequests::editGuildTaxRateForPrivate(double taxRate) {
    ask("guild", KEY_EDIT_GUILD_TAX_RATE_FOR_PRIVATE, {{"taxRate", taxRate}});
}

void GuildRequests::editGuildMinTaxRate(double minTaxRate) {
    ask("guild", KEY_EDIT_GUILD_MIN_TAX_RATE, {{"minTaxRate", minTaxRate}, {"guildNo", myGuildNo()}});
}

void GuildRequests::getGuildRequestList() {
    ask("guild", KEY_GET_GUILD_REQUEST_LIST, {{"guildNo", myGuildNo()}});
}

void GuildRequests::acceptGuildRequest(int requestCNo) {
    ask("guild", KEY_ACCEPT_GUILD_REQUEST, {{"guildNo", myGuildNo()}, {"request_cNo", requestCNo}});
}

void GuildRequests::rejectGuildRequest(int requestCNo) {
    ask("guild", KEY_REJECT_GUILD_REQUEST, {{"guildNo", myGuildNo()}, {"request_cNo", requestCNo}});
}

void GuildRequests::editGuildPeoplePermission(int requestCNo, int permission) {
    ask("guild", KEY_EDIT_GUILD_PEOPLE_PERMISSION,
        {{"guildNo", myGuildNo()}, {"request_cNo", requestCNo}, {"permission", permission}});
}

void GuildRequests::exileGuildCharacter(int requestCNo) {
    ask("guild", KEY_EXILE_GUILD_CHARACTER, {{"guildNo", myGuildNo()}, {"request_cNo", requestCNo}});
}

void GuildRequests::recruitGuild(const std::string& type) {
    ask("guild", KEY_RECRUIT_GUILD, {{"type", type}, {"guildNo", myGuildNo()}});
}

void GuildRequests::dropOutGuild() {
    ask("guild", KEY_DROP_OUT_GUILD, {{"guildNo", myGuildNo()}});
}

void GuildRequests::breakupGuild() {
    ask("guild", KEY_BREAKUP_GUILD, {{"guildNo", myGuildNo()}});
}

void GuildRequests::getGuildHistory(int limit) {
    ask("guild", KEY_GET_GUILD_HISTORY, {{"guildNo", myGuildNo()}, {"limit", limit}});
}

void GuildRequests::getGuildEventRankList() {
    ask("guild", KEY_GET_GUILD_EVENT_RANK_LIST, {{"guildNo", myGuildNo()}});
}

void GuildRequests::enterGuildChat() {
    ask("guild", KEY_ENTER_GUILD_CHAT, {{"guildNo", myGuildNo()}});
}

void GuildRequests::exitGuildChat() {
    ask("guild", KEY_EXIT_GUILD_CHAT, {{"guildNo", myGuildNo()}});
}

void GuildRequests::getEmblemItemList() {
    ask("guild", KEY_GET_EMBLEM_ITEM_LIST);
}

void GuildRequests::buyEmblem(int emblemNo) {
    ask("guild", KEY_BUY_EMBLEM, {{"emblemNo", emblemNo}, {"guildNo", myGuildNo()}});
}

void GuildRequests::editEmblem(const std::string& emblem) {
    ask("guild", KEY_EDIT_EMBLEM, {{"emblem", emblem}, {"guildNo", myGuildNo()}});
}

void GuildRequests::createGuild(const std::string& guildName, const std::string& emblem) {
    ask("guild", KEY_CREATE_GUILD, {{"guildName", guildName}, {"emblem", emblem}});
}

void GuildRequests::getGuildRecruitList() {
    ask("guild", KEY_GET_GUILD_RECRUIT_LIST);
}

void GuildRequests::searchGuild(const std::string& searchText) {
    ask("guild", KEY_SEARCH_GUILD, {{"searchText", searchText}});
}

void GuildRequests::getGuildDetail(int guildNo) {
    ask("guild", KEY_GET_GUILD_DETAIL, {{"guildNo", guildNo}});
}

void GuildRequests::requestJoinGuild(int guildNo) {
    ask("guild", KEY_REQUEST_JOIN_GUILD, {{"guildNo", guildNo}});
}

void GuildRequests::getMyRequestGuildList() {
    ask("guild", KEY_GET_MY_REQUEST_GUILD_LIST);
}

void GuildRequests::deleteMyRequestGuild(int guildNo) {
    ask("guild", KEY_DELETE_MY_REQUEST_GUILD, {{"guildNo", guildNo}});
}

}  // namespace game
