#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/Ref.h"
#include "lib/Game.h"
#include "lib/JsonView.h"
#include "model/Currency.h"

namespace game {

class Character;
class Structure;

// A guild member as the village shows it.
struct GuildPerson {
    RefPtr<Character> character;
    int channelNo = 0;
    bool isOnline = false;
};

// A badge that the player has earned and has not been shown yet.
struct BadgeNotice {
    int badgeNo = 0;
    std::string badgeName;
};

enum AchievementTab { TAB_DAILY, TAB_COMMON, TAB_JOB, TAB_HIDDEN, TAB_EVENT, ACHIEVEMENT_TAB_COUNT };

// The signed-in player as the last replies described them.
class Player {
public:
    Player();

    // --- What the server last told, for the screens to read and write as it is ---
    int guildRequestCount = 0;                                      // who asks to join the player's guild
    int devilCompleteCount = 0;                                     // deals of the devil that can be closed
    std::array<int, ACHIEVEMENT_TAB_COUNT> achievementTabCounts{};  // rewards that wait
    int dailyMissionCount = 0;                                      // done today
    int dailyMissionReceivedCount = 0;                              // of which the reward is received
    int altarMaterials = 0;                                         // of what the altar asks for
    bool hasEventShop = false;
    // While diamonds bring more than usual, and the picture that says so, if there is one.
    bool isPurchaseEventRunning = false;
    std::string purchaseEventBannerUrl;

    void setGold(int64_t gold) { _gold = gold; }
    int64_t getGold() const { return _gold; }
    void setDiamond(int64_t diamond) { _diamond = diamond; }
    int64_t getDiamond() const { return _diamond; }
    // Takes what a reply tells of both, as amounts or as changes; every open screen shows it.
    void setWallet(const JsonView& reply);
    // Negative until the server has told.
    int64_t getSeals() const { return _seals; }
    // What the player owns of a currency; nothing while only the server knows.
    std::optional<int64_t> findAmount(Currency currency) const;

    void setUnreadPostCount(int count) { _unreadPostCount = count; }
    int getUnreadPostCount() const { return _unreadPostCount; }
    void setCompleteAchievementCount(int count) { _completeAchievementCount = count; }
    int getCompleteAchievementCount() const { return _completeAchievementCount; }
    // A negative count is ignored.
    void setFringCompleteCount(int count);
    int getFringCompleteCount() const { return _fringCompleteCount; }
    void setPrivateEventRunning(bool running) { _privateEvent = running; }
    bool isPrivateEventRunning() const { return _privateEvent; }
    void setGuildEventRunning(bool running) { _guildEvent = running; }
    bool isGuildEventRunning() const { return _guildEvent; }

    // The character that the player has chosen; null before that.
    void setCharacter(Character* character);
    Character* getCharacter() const { return _character; }
    void setStructureList(std::vector<RefPtr<Structure>> list);
    const std::vector<RefPtr<Structure>>& getStructureList() const { return _structures; }
    // Finds a building by its number; null for one that the server hasn't told of.
    Structure* findStructure(int no) const;
    void setGuildPeopleList(std::vector<GuildPerson> list);
    const std::vector<GuildPerson>& getGuildPeopleList() const { return _guildPeople; }
    // Forgets the members of a guild that is no longer the player's, and who has asked to join it.
    void forgetGuildPeople();

    // Room numbers of the pending invitations, oldest first.
    const std::vector<int>& getInvitations() const { return _invitations; }
    void setInvitations(std::vector<int> list) { _invitations = std::move(list); }
    void addInvitation(int roomNo) { _invitations.push_back(roomNo); }
    void removeInvitation(int roomNo);
    void removeAllInvitations() { _invitations.clear(); }
    // Rooms that the player was sent out of stay closed to them.
    void addClosedRoom(int roomNo) { _closedRooms.push_back(roomNo); }
    bool isClosed(int roomNo) const;

    // Forgets the stored login.
    void forgetLogin();
    // Forgets the counters and events of the village; its next reply fills them again.
    void clearVillageCounts();

    // Badges wait here, oldest first, until their announcement has been closed.
    const std::vector<BadgeNotice>& getBadgeNotices() const { return _badgeNotices; }
    void addBadgeNotice(BadgeNotice notice) { _badgeNotices.push_back(std::move(notice)); }
    void removeBadgeNotice(int badgeNo);

    // Whether somebody has logged in, and whether Google knows them.
    bool hasAccount() const;
    bool isGoogleUser() const;
    static bool isSignedInToGPGS();
    static void setSignedInToGPGS(bool signedIn);

private:
    int64_t _gold = 0;
    int64_t _seals = -1;
    int64_t _diamond = 0;
    int _unreadPostCount = 0;
    int _completeAchievementCount = 0;
    int _fringCompleteCount = 0;
    bool _privateEvent = false;
    bool _guildEvent = false;
    RefPtr<Character> _character;
    std::vector<RefPtr<Structure>> _structures;
    std::vector<GuildPerson> _guildPeople;
    std::vector<int> _invitations;
    std::vector<int> _closedRooms;
    std::vector<BadgeNotice> _badgeNotices;
};

Player& player();

}  // namespace game
