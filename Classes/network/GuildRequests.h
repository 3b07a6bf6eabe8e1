#pragma once

#include <string>

#include "core/Game.h"
#include "engine/base/Value.h"

namespace game {

struct GuildRequests {
    // Tells the server's socket of a change: "add" with the new guild, or "remove" with none.
    static void updateSocketForGuild(const std::string& type, const ValueMap* guildInfo);
    static void getGuildInfo();
    static void getGuildPeople(bool isIncludeMyself);
    static void getGuildPeopleForVillageMap();
    static void getGuildMessage();
    static void editGuildMessage(const std::string& msg);
    static void editGuildNotice(const std::string& notice);
    static void editGuildIntro(const std::string& intro);
    static void editGuildTaxRateForPrivate(double taxRate);
    static void editGuildMinTaxRate(double minTaxRate);
    static void getGuildRequestList();
    static void acceptGuildRequest(int requestCNo);
    static void rejectGuildRequest(int requestCNo);
    static void editGuildPeoplePermission(int requestCNo, int permission);
    static void exileGuildCharacter(int requestCNo);
    static void recruitGuild(const std::string& type);
    static void dropOutGuild();
    static void breakupGuild();
    static void getGuildHistory(int limit);
    static void getGuildEventRankList();
    static void enterGuildChat();
    static void exitGuildChat();
    static void getEmblemItemList();
    static void buyEmblem(int emblemNo);
    static void editEmblem(const std::string& emblem);
    static void createGuild(const std::string& guildName, const std::string& emblem);
    static void getGuildRecruitList();
    static void searchGuild(const std::string& searchText);
    static void getGuildDetail(int guildNo);
    static void requestJoinGuild(int guildNo);
    static void getMyRequestGuildList();
    static void deleteMyRequestGuild(int guildNo);
};

}  // namespace game
