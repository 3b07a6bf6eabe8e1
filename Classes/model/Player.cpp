/*
 * Keeps the state of the signed-in player in one object that screens and models share. Replies are
 * written into it through the setters, and a wallet change is pushed on to the open screens. The
 * login itself lives in the stored settings, which the account questions read directly.
 */
#include "model/Player.h"

#include <algorithm>

#include "core/Screens.h"
#include "engine/storage/Settings.h"
#include "lib/Numbers.h"
#include "model/Character.h"
#include "model/Structure.h"
#include "platform/JNIManager.h"

namespace game {
Player& player() {
    // Created at the first call and not deleted, so it stays usable while other statics are
    // destroyed at exit.
    static auto* player = new Player();
    return *player;
}

Player::Player() = default;

// Amounts are read before changes are added, so a reply with gold 500 and changedGold -100 ends at
// 400. With a change alone, the balance held so far is the base.
void Player::setWallet(const JsonView& reply) {
    read(reply, "gold", _gold);
    read(reply, "diamond", _diamond);
    read(reply, "seal", _seals);
    _gold = addSafely(_gold, reply["changedGold"].asInt64());
    _diamond = addSafely(_diamond, reply["changedDiamond"].asInt64());
    screens().forEach([](Screen& screen) { screen.refreshWallet(); });
}

std::optional<int64_t> Player::findAmount(Currency currency) const {
    if (currency == Currency::Gold) return _gold;
    if (currency == Currency::Diamond) return _diamond;
    // Seals start at -1, which means unknown and must not be shown as an amount.
    if (currency == Currency::Seal && _seals >= 0) return _seals;
    return std::nullopt;
}

void Player::setFringCompleteCount(int count) {
    if (count >= 0) _fringCompleteCount = count;
}

void Player::setCharacter(Character* character) {
    _character = character;
}
void Player::setStructureList(std::vector<RefPtr<Structure>> list) {
    _structures = std::move(list);
}

// The number is the position in the list, so the list given to setStructureList must be ordered by
// building number.
Structure* Player::findStructure(int no) const {
    return no >= 0 && no < static_cast<int>(_structures.size()) ? _structures[static_cast<size_t>(no)].get() : nullptr;
}
void Player::setGuildPeopleList(std::vector<GuildPerson> list) {
    _guildPeople = std::move(list);
}
void Player::forgetGuildPeople() {
    _guildPeople.clear();
    guildRequestCount = 0;
}

// Takes out one entry, the oldest; a second invitation to the same room stays. An unknown room
// changes nothing.
void Player::removeInvitation(int roomNo) {
    const auto found = std::find(_invitations.begin(), _invitations.end(), roomNo);
    if (found != _invitations.end()) _invitations.erase(found);
}

bool Player::isClosed(int roomNo) const {
    return std::find(_closedRooms.begin(), _closedRooms.end(), roomNo) != _closedRooms.end();
}

void Player::clearVillageCounts() {
    _unreadPostCount = 0;
    achievementTabCounts.fill(0);
    _completeAchievementCount = 0;
    _guildEvent = false;
    _privateEvent = false;
}

// Clears the stored identity first and flushes it, then resets counters, notices and closed rooms,
// and closes the platform sessions last. The isGPGSLogin setting is left as it is.
void Player::forgetLogin() {
    auto& settings = *Settings::getInstance();
    settings.setInt("userNo", 0);
    settings.setText("userId", "");
    settings.setText("st", "");
    settings.setText("access_token", "");
    settings.setInt("recentEnterSlotNo", -1);
    settings.setInt("characterSelectPage", 0);
    settings.flush();

    clearVillageCounts();
    dailyMissionCount = 0;
    _badgeNotices.clear();
    _closedRooms.clear();
    JNI::JNIManager::closeAllSession();
}

void Player::removeBadgeNotice(int badgeNo) {
    const auto found = std::find_if(_badgeNotices.begin(), _badgeNotices.end(),
                                    [badgeNo](const BadgeNotice& notice) { return notice.badgeNo == badgeNo; });
    if (found != _badgeNotices.end()) _badgeNotices.erase(found);
}

// Accounts of that platform have ids of this form.
bool Player::isGoogleUser() const {
    return Settings::getInstance()->getText("userId").starts_with("G_");
}
bool Player::hasAccount() const {
    return !Settings::getInstance()->getText("userId").empty();
}
bool Player::isSignedInToGPGS() {
    return Settings::getInstance()->getBool("isGPGSLogin");
}
void Player::setSignedInToGPGS(bool signedIn) {
    Settings::getInstance()->setBool("isGPGSLogin", signedIn);
}

}  // namespace game
