/*
 * Holds the player's state in one object for the whole program: the wallet, the character, the
 * structures, the guild's people and several notices and counts. What must outlast a run, such as
 * the user id and the time of the package deal, is kept in the settings and read from there when
 * it is asked for. `cleanUserDefault` resets account data on both sides.
 */
#include "core/UserManager.h"

#include <algorithm>

#include "core/DataManager.h"
#include "engine/base/Clock.h"
#include "engine/storage/Settings.h"
#include "model/Character.h"
#include "model/Structure.h"
#include "platform/JNIManager.h"

namespace game {
namespace {

constexpr int PACKAGE_DEAL_PAUSE = 3 * 60 * 60;

}  // namespace

UserManager::UserManager() = default;

UserManager* UserManager::getInstance() {
    static auto* instance = new UserManager();
    return instance;
}

// The totals are read first and the changes added on top: a gold of 500 with a changedGold of -20
// ends as 480. The layers are refreshed last, so that they find the new sums.
void UserManager::setWallet(const JsonView& reply) {
    read(reply, "gold", _gold);
    read(reply, "diamond", _diamond);
    _gold += reply["changedGold"].asInt64();
    _diamond += reply["changedDiamond"].asInt64();
    DataManager::getInstance()->forEachLayer([](Screen& screen) { screen.refreshWallet(); });
}

void UserManager::setFringCompleteCnt(int count) {
    // A negative count leaves the old one as it is; zero is taken.
    if (count >= 0) _fringCompleteCnt = count;
}

void UserManager::setCharacter(Character* character) {
    _character = character;
}
void UserManager::setStructureList(std::vector<RefPtr<Structure>> list) {
    _structures = std::move(list);
}

// The number is an index into the list, and one outside of it gives null. The caller gets no
// ownership: a later `setStructureList` may end the object.
Structure* UserManager::findStructure(int no) const {
    return no >= 0 && no < static_cast<int>(_structures.size()) ? _structures[static_cast<size_t>(no)].get() : nullptr;
}
void UserManager::setGuildPoepleList(std::vector<GuildPerson> list) {
    _guildPeople = std::move(list);
}
void UserManager::forgetGuildPeople() {
    _guildPeople.clear();
    guildReqCount = 0;
}

// Removes the first invitation to that room; an unknown room changes nothing.
void UserManager::removeInviteInfo(int roomNo) {
    const auto found = std::find(_invitations.begin(), _invitations.end(), roomNo);
    if (found != _invitations.end()) _invitations.erase(found);
}

void UserManager::clearVillageCounts() {
    _unreadPostCount = 0;
    achievementTabCnt.fill(0);
    _completeAchievementCnt = 0;
    _guildEvent = false;
    _privateEvent = false;
}

// Once the user id is empty, `isGoogleUser` and `isAndroidOrGoogleUser` both answer false until
// another id is stored.
void UserManager::cleanUserDefault() {
    auto& settings = *Settings::getInstance();
    settings.setInt("userNo", 0);
    settings.setText("userId", "");
    settings.setText("st", "");
    settings.setText("access_token", "");
    settings.setInt("recentEnterSlotNo", -1);
    settings.setInt("characterSelectPage", 0);
    settings.flush();

    clearVillageCounts();
    dailyMissionCnt = 0;
    _badgeNotices.clear();
    JNI::JNIManager::closeAllSession();
}

void UserManager::setTimeForShownPackageDeal() {
    Settings::getInstance()->setInt("timeForShownPackageDeal", Clock::getSeconds());
    Settings::getInstance()->flush();
}

// The first call finds no time, notes the present one and says yes. Later calls only compare:
// 10800 seconds after the noted time the answer is still no, at 10801 it is yes. It then stays yes
// until `setTimeForShownPackageDeal` is called.
bool UserManager::isShowPackageDealLayer() {
    const int shown = Settings::getInstance()->getInt("timeForShownPackageDeal");
    if (shown <= 0) {
        setTimeForShownPackageDeal();
        return true;
    }
    return Clock::getSeconds() - shown > PACKAGE_DEAL_PAUSE;
}

void UserManager::removeBadgeAlertInfo(int badgeNo) {
    const auto found = std::find_if(_badgeNotices.begin(), _badgeNotices.end(),
                                    [badgeNo](const BadgeNotice& notice) { return notice.badgeNo == badgeNo; });
    if (found != _badgeNotices.end()) _badgeNotices.erase(found);
}

// Accounts of that platform have ids of this form.
bool UserManager::isGoogleUser() const {
    return Settings::getInstance()->getText("userId").starts_with("G_");
}
bool UserManager::isAndroidOrGoogleUser() const {
    return !Settings::getInstance()->getText("userId").empty();
}
bool UserManager::isGPGSLogin() {
    return Settings::getInstance()->getBool("isGPGSLogin");
}
void UserManager::setIsGPGSLogin(bool signedIn) {
    Settings::getInstance()->setBool("isGPGSLogin", signedIn);
}

bool isMe(const Character& character) {
    return isMe(character.getNo());
}

bool isMe(int characterNo) {
    // There may be no character yet; then no number is the player's own.
    const Character* me = UserManager::getInstance()->getCharacter();
    return me && me->getNo() == characterNo;
}

}  // namespace game
