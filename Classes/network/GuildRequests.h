#pragma once

#include <string>

#include "engine/base/Value.h"
#include "lib/Game.h"

namespace game {

namespace request {

// Tells the server's socket of a change: "add" with the new guild, or "remove" with none.
void updateSocketForGuild(const std::string& type, const ValueMap* guildInfo);
void getGuildInfo();
void getGuildPeople(bool isIncludeMyself);
void getGuildPeopleForVillageMap();
void getGuildMessage();
void editGuildMessage(const std::string& msg);
void editGuildNotice(const std::string& notice);
void editGuildIntro(const std::string& intro);
void editGuildTaxRateForPrivate(double taxRate);
void editGuildMinTaxRate(double minTaxRate);
void getGuildRequestList();
void acceptGuildRequest(int requestCNo);
void rejectGuildRequest(int requestCNo);
void editGuildPeoplePermission(int requestCNo, int permission);
void exileGuildCharacter(int requestCNo);
void recruitGuild(const std::string& type);
void dropOutGuild();
void breakupGuild();
void getGuildHistory(int limit);
void getGuildEventRankList();
void enterGuildChat();
void exitGuildChat();
void getEmblemItemList();
void buyEmblem(int emblemNo);
void editEmblem(const std::string& emblem);
void createGuild(const std::string& guildName, const std::string& emblem);
void getGuildRecruitList();
void searchGuild(const std::string& searchText);
void getGuildDetail(int guildNo);
void requestJoinGuild(int guildNo);
void getMyRequestGuildList();
void deleteMyRequestGuild(int guildNo);

}  // namespace request

}  // namespace game
