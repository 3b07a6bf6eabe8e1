/*
 * Copies what an answer says about the player into the shared records: wallet, counts, character,
 * guild, buildings and invitations. updatePlayer drops refused answers, takes the wallet if there
 * is one, then runs the handler that the table ties to the key and has the screens refresh their
 * news. Where an answer leaves out what was asked for, a handler reads it from the request through
 * asked. The character may not be there yet, so handlers that need it check first.
 */
#include "session/PlayerUpdates.h"

#include <algorithm>
#include <array>
#include <utility>

#include "constants/PushKeys.h"
#include "core/Screens.h"
#include "core/ServerMessage.h"
#include "engine/base/Log.h"
#include "model/Character.h"
#include "model/GameData.h"
#include "model/Guild.h"
#include "model/Me.h"
#include "model/Player.h"
#include "model/Structure.h"
#include "network/AchievementRequests.h"
#include "network/CharacterInfoRequests.h"
#include "network/CommonRequests.h"
#include "network/DungeonLobbyRequests.h"
#include "network/FringRequests.h"
#include "network/GuildRequests.h"
#include "network/PostRequests.h"
#include "network/VillageRequests.h"

namespace game {
namespace {

// --- Gold, diamonds and stamina ---

void setFatigue(const ServerMessage& message) {
    Character* me = myCharacter();
    // An answer without the field leaves the stamina alone instead of setting it to 0.
    if (me && message["currentFatigue"]) me->setFatigue(message["currentFatigue"].asInt());
}

// --- Counts ---

// A count that can be added to others.
int countIn(const JsonView& json) {
    // Negative numbers become 0 and larger ones a million, so that some two thousand counts can be
    // summed before an int overflows.
    return std::clamp(json.asInt(), 0, 1'000'000);
}

// The position of a type is the index of its tab count: "JOB" is at 2, so its number goes into
// achievementTabCounts[2]. Reordering the names moves the counts to other tabs.
constexpr std::array<const char*, ACHIEVEMENT_TAB_COUNT> ACHIEVEMENT_TYPES = {"DAILY", "COMMON", "JOB", "HIDDEN",
                                                                              "EVENT"};

void setAchievements(const JsonView& counts) {
    // An answer without the list, or with an empty one, keeps the old counts and event flags.
    if (counts.size() == 0) return;
    player().achievementTabCounts.fill(0);
    int total = 0;
    for (const JsonView entry : counts) {
        const auto* type = std::ranges::find(ACHIEVEMENT_TYPES, entry["ach_type"].asText());
        const int count = countIn(entry["cnt"]);
        // A type that isn't in the table has no tab but still counts in the total: DAILY 2, JOB 1
        // and an unknown type with 3 give the tabs 2, 0, 1, 0, 0 and a total of 6.
        if (type != ACHIEVEMENT_TYPES.end()) player().achievementTabCounts[type - ACHIEVEMENT_TYPES.begin()] = count;
        total += count;
    }
    player().setCompleteAchievementCount(total);
    // Both flags start again from false, so onBadgeInfo must read "GUILD" and "PRIVATE" after this
    // call, or their values would be lost.
    player().setGuildEventRunning(false);
    player().setPrivateEventRunning(false);
}

void setDailyMissions(const JsonView& missions) {
    // Without the list the counts stay; with it they are counted afresh, so an increment made by a
    // push in the meantime is replaced and not added twice.
    if (!missions) return;
    int completed = 0;
    int received = 0;
    for (const JsonView mission : missions) {
        if (mission["ach_type"].asText() != "DAILY") continue;
        // The comparison adds 1 when it holds and 0 otherwise. A mission can count in both sums.
        completed += mission["isComplete"].asInt() == 1;
        received += mission["isReceived"].asInt() == 1;
    }
    player().dailyMissionCount = completed;
    player().dailyMissionReceivedCount = received;
}

void onBadgeInfo(const ServerMessage& message) {
    read(message.json(), "devilCompleteCnt", player().devilCompleteCount);
    read(message.json(), "guildReqCount", player().guildRequestCount);
    if (message["SHOP"]) player().hasEventShop = message["SHOP"].asInt() == 1;
    // A missing count and a zero both leave the old number here, whereas onPostList takes a zero
    // too.
    if (const int count = countIn(message["newPostCount"]); count > 0) player().setUnreadPostCount(count);
    if (message["fringCompleteCnt"]) player().setFringCompleteCount(message["fringCompleteCnt"].asInt());
    setAchievements(message["achievementCountList"]);
    if (message["GUILD"]) player().setGuildEventRunning(message["GUILD"].asInt() == 1);
    if (message["PRIVATE"]) player().setPrivateEventRunning(message["PRIVATE"].asInt() == 1);
    setDailyMissions(message["dailyMissionInfo"]);
    // An answer without it says that the event is over.
    const JsonView purchase = message["purchaseEventInfo"];
    player().isPurchaseEventRunning = static_cast<bool>(purchase);
    player().purchaseEventBannerUrl = purchase["bannerUrl"].asText();
}

void onPostList(const ServerMessage& message) {
    if (const JsonView count = message["newPostCount"]) player().setUnreadPostCount(countIn(count));
}

void onAchievementReward(const ServerMessage&) {
    // Counts down at once, without waiting for the request below, and stops at 0.
    player().setCompleteAchievementCount(std::max(0, player().getCompleteAchievementCount() - 1));
    // The count may have come without it already.
    request::getBadgeInfo("achievement");
}

// --- Frings that are back ---

void onFinishedNow(const ServerMessage& message) {
    // Another price is no return.
    if (!message["refreshPrice"]) player().setFringCompleteCount(player().getFringCompleteCount() + 1);
}

void onExploreReward(const ServerMessage&) {
    player().setFringCompleteCount(player().getFringCompleteCount() - 1);
}

// --- The character ---

void onUseBadge(const ServerMessage& message) {
    // Takes the number from the answer, else from the request, else keeps the badge that is worn.
    if (Character* me = myCharacter())
        me->setBadge(message["badgeNo"].asInt(message.asked("badgeNo").asInt(me->getBadge())));
}

void onWearSkin(const ServerMessage& message) {
    if (Character* me = myCharacter()) me->setJobSkin(message["skinNo"].asInt());
}

void onMyCharacter(const ServerMessage& message) {
    if (Character* me = myCharacter()) me->setJsonData(message.json());
}

void onSkillsReset(const ServerMessage& message) {
    // The answer has to say that the skills were reset, since onUsedUp comes here for every
    // consumed item.
    if (Character* me = myCharacter(); me && message["skillInit"]) me->resetSkills();
}

void onUsedUp(const ServerMessage& message) {
    // An item may change the stamina, the skills or neither; both helpers test for their own
    // field, so calling the two is harmless.
    setFatigue(message);
    onSkillsReset(message);
}

// If the answer has no "skillPoint", 5 points become 4, and 0 stay 0 because the value is raised
// to 1 before the subtraction.
void onUpgradeSkill(const ServerMessage& message) {
    Character* me = myCharacter();
    if (!me) return;
    // A step costs one, whether or not the answer says how many are left.
    me->setSkillPoint(message["skillPoint"].asInt(std::max(1, me->getSkillPoint()) - 1));
    const std::string type = message["skillType"].asText();
    const JsonView levels = message["newSkillList"];
    // The type says which of the two lists the levels belong to; the other one stays untouched.
    if (levels && type == "ACTIVE") me->setActiveSkillList(levels.asText());
    if (levels && type == "PASSIVE") me->setPassiveSkillList(levels.asText());
    // Comes after the new levels are in place, so that the used points are updated from them.
    me->updateUsedSkillPoint();
}

void onLearnTalent(const ServerMessage& message) {
    Character* me = myCharacter();
    if (me && message["newAttributList"]) me->setTalentList(message["newAttributList"].asText());
}

// --- The buildings ---

// The answer names neither the building nor its grade.
void onUpgradeStructure(const ServerMessage& message) {
    // The number is read from the request. If it wasn't sent, or the player has no such building,
    // nothing changes; otherwise a grade of 3 becomes 4.
    const Value& no = message.asked("structureNo");
    Structure* structure = no.isNull() ? nullptr : player().findStructure(no.asInt());
    if (structure) structure->setGrade(structure->getGrade() + 1);
}

// The village and its menus hold these records, so they are corrected rather than replaced.
void onStructureList(const ServerMessage& message) {
    // Entries for buildings the player doesn't have are passed over, and an entry without a grade
    // keeps the one already known.
    for (const JsonView entry : message["structureList"])
        if (Structure* structure = player().findStructure(entry["s_no"].asInt(-1)))
            structure->setGrade(entry["s_grade"].asInt(structure->getGrade()));
}

// --- The guild ---

void onCreateGuild(const ServerMessage& message) {
    if (Character* me = myCharacter()) me->setGuild(Guild::create(message["guildInfo"]));
}

void onFounded(const ServerMessage& message) {
    // The guild is set before its people are asked for.
    onCreateGuild(message);
    // The founder is the first of them.
    request::getGuildPeopleForVillageMap();
}

void onGuildNotice(const ServerMessage& message) {
    const Character* me = myCharacter();
    // The text that was sent becomes the notice, as the answer isn't read for it. A request
    // without one changes nothing.
    const Value& notice = message.asked("notice");
    if (me && me->getGuild() && !notice.isNull()) me->getGuild()->setNotice(notice.text());
}

void onEmblem(const ServerMessage& message) {
    const Character* me = myCharacter();
    // The emblem was sent as text, so it is parsed here before the guild takes it.
    const Value& emblem = message.asked("emblem");
    if (me && me->getGuild() && !emblem.isNull()) me->getGuild()->setEmblem(JsonDocument::parse(emblem.text()));
}

// Whoever was taken in or thrown out while they chose a character, or while the connection was broken, has not heard of
// it.
void onReturned(const ServerMessage& message) {
    // Without guild info the guild stays as it is; this doesn't mean that the character has none.
    if (message["guildInfo"]) onCreateGuild(message);
}

void onReconnected(const ServerMessage& message) {
    player().setWallet(message.json());
    onReturned(message);
}

void onGuildPeople(const ServerMessage& message) {
    // Built completely first and then handed over in one step, replacing the former list.
    std::vector<GuildPerson> people;
    for (const JsonView entry : message["guildPeople"])
        people.push_back({Character::create(entry), entry["channelNo"].asInt(), entry["is_online"].asInt() == 1});
    player().setGuildPeopleList(std::move(people));
}

void onGuildPerson(const ServerMessage& message) {
    // Works on a copy of the list and hands it back at the end. The entries still share their
    // characters with the old list, so a new skin shows there as well.
    std::vector<GuildPerson> people = player().getGuildPeopleList();
    const int characterNo = message["cNo"].asInt();
    const std::string type = message["type"].asText();
    const int channelNo = message["channelNo"].asInt();
    const bool isOnline = message["isOnline"].asInt() == 1;
    const auto isMeant = [characterNo](const GuildPerson& person) { return person.character->getNo() == characterNo; };
    if (type == "update") {
        for (GuildPerson& person : people)
            if (isMeant(person)) {
                // Keeps the character and replaces channel and online state together. The skin is
                // changed only if the message brings one.
                person = {person.character, channelNo, isOnline};
                if (message["cJobSkin"]) person.character->setJobSkin(message["cJobSkin"].asInt());
            }
    } else if (type == "add") {
        // The push holds just a few fields, so the character is put together from these instead of
        // being read from a full record.
        Character* character = Character::create();
        character->setNo(characterNo);
        character->setName(message["cName"].asText());
        character->setJob(gameData().findJob(message["j_no"].asInt()));
        character->setJobSkin(message["cJobSkin"].asInt());
        people.push_back({character, channelNo, isOnline});
    } else if (type == "remove") {
        const auto found = std::ranges::find_if(people, isMeant);
        // Somebody who isn't in the list leaves it unchanged.
        if (found != people.end()) people.erase(found);
    }
    player().setGuildPeopleList(std::move(people));
}

void onWithoutGuild(const ServerMessage&) {
    // Leaving and breaking up end the same way: a blank guild in place of the old one, and no
    // guild people.
    if (Character* me = myCharacter()) me->setGuild(Guild::create());
    player().forgetGuildPeople();
}

// --- Invitations ---

void onEnterRoom(const ServerMessage& message) {
    // The invitation to the room just entered is used up; those to other rooms stay.
    player().removeInvitation(message["roomInfo"]["roomNo"].asInt());
}

void onInvitations(const ServerMessage& message) {
    std::vector<int> rooms;
    for (const JsonView entry : message["inviteList"]) rooms.push_back(entry["roomNo"].asInt());
    player().setInvitations(std::move(rooms));
}

// Ties the key of an answer to the handler that applies it. A new kind of answer needs only a
// handler and a line in the table below.
struct Update {
    std::string_view key;
    void (*apply)(const ServerMessage&);
};
constexpr Update UPDATES[] = {
    {KEY_GET_BADGE_INFO, onBadgeInfo},
    {KEY_GET_POST_LIST, onPostList},
    {KEY_GET_ACHIEVEMENT_REWARD, onAchievementReward},
    {KEY_USE_CONSUME_ITEM, onUsedUp},
    {KEY_RESET_SKILL, onSkillsReset},
    {KEY_USE_BADGE, onUseBadge},
    {KEY_EQUIP_CHARACTER_SKIN, onWearSkin},
    {KEY_GET_CHARACTER_SKILL_INFO, onMyCharacter},
    {KEY_UPGRADE_SKILL, onUpgradeSkill},
    {KEY_UPGRADE_ATTRIBUTE, onLearnTalent},
    {KEY_UPGRADE_STRUCTURE, onUpgradeStructure},
    {KEY_GET_STRUCTURE_LIST, onStructureList},
    {KEY_FINISH_NOW, onFinishedNow},
    {KEY_EXPLORE_REWARD, onExploreReward},
    {KEY_CREATE_GUILD, onFounded},
    {KEY_EDIT_GUILD_NOTICE, onGuildNotice},
    {KEY_EDIT_EMBLEM, onEmblem},
    {KEY_UPDATE_SOCKET_FOR_RECONNECT, onReconnected},
    {KEY_ENTER_VILLAGE, onReturned},
    {KEY_ENTER_ROOM, onEnterRoom},
    {KEY_GET_INVITE_LIST, onInvitations},
    {KEY_GET_GUILD_PEOPLE_FOR_VILLAGE_MAP, onGuildPeople},
    {KEY_UPDATE_GUILD_PEOPLE, onGuildPerson},
    {KEY_DROP_OUT_GUILD, onWithoutGuild},
    {KEY_BREAKUP_GUILD, onWithoutGuild},
};

}  // namespace

void updatePlayer(const ServerMessage& message) {
    // The handlers rely on this: none of them checks for a refusal, and some, like the one for a
    // building's grade, would count a step that never happened.
    if (message.isRefused()) return;
    if (message.bringsWallet()) {
        player().setWallet(message.json());
        // This field only tells that stamina came along; the value itself is read from
        // "currentFatigue". The refresh is needed here because the key may have no handler in the
        // table.
        if (message["addFatigue"]) {
            setFatigue(message);
            screens().refreshNews();
        }
    } else if (message["gold"] && message["diamond"] && message["seal"] && !message.asked("sKey").isNull()) {
        // Prices have two of these names, but never all.
        LOG_ERROR("%s brings a wallet that nobody reads: send it with trade()", message.getKey().c_str());
    }
    for (const auto& [key, apply] : UPDATES) {
        if (!message.is(key)) continue;
        apply(message);
        // Follows the handler, so that the screens see the changed records; keys without a handler
        // cause no refresh here.
        screens().refreshNews();
    }
}

}  // namespace game
