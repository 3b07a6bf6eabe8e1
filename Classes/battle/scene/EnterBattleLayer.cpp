/*
 * Leads from asking to be let in to the opening of the battle. Replies fill the member list and
 * the battle data; changes to the members end in onMembersChanged, which redraws them and lets
 * checkNetwork start the battle or go on waiting. While it waits, a timer looks for latecomers
 * every second, and the battle's detail is requested once. The detail comes in parts, and messages
 * that follow the last part are kept and handed to the battle when it opens.
 */
#include "battle/scene/EnterBattleLayer.h"

#include "battle/scene/BattleController.h"
#include "battle/unit/BattleManager.h"
#include "battle/unit/Monster.h"
#include "constants/PushKeys.h"
#include "core/ChatWindow.h"
#include "core/DownloadedPicture.h"
#include "core/SoundManager.h"
#include "core/Texts.h"
#include "engine/render/TextureCache.h"
#include "engine/storage/Settings.h"
#include "model/Dungeon.h"
#include "model/GameData.h"
#include "network/BattleRequests.h"
#include "title/CharacterSelectScene.h"
#include "toolkit/Alert.h"
#include "toolkit/Reply.h"

namespace game {
namespace {

// These names also hold state: isScheduled tells whether the wait is being timed or the start is
// already on its way.
constexpr const char* TIMEOUT = "checkTimeout";
constexpr const char* START = "startBattleLayer";

// Seconds without a sign after which nobody waits any longer.
constexpr int LONGEST_WAIT = 14;
constexpr float START_DELAY = 1;

int getMyUserNo() {
    return Settings::getInstance()->getInt("userNo");
}

}  // namespace

bool EnterBattleLayer::init(Options options) {
    _options = std::move(options);
    return Screen::init();
}

void EnterBattleLayer::build() {
    // Has to exist before the replies come in, because they write into it.
    BattleManager::getInstance()->createBattleData();
    // Emptied before onEnterBattle loads the map's pictures ahead, or those would be thrown out
    // too.
    TextureCache::getInstance()->removeAll();
    _view = EnterBattleView::create();
    addChild(_view);
    SoundManager::fadeMusicOut();
    ChatWindow::show(false);
}

void EnterBattleLayer::ask() {
    // The alert's first button comes here as well; for a player who is already in, it just means
    // to go on waiting.
    if (!_members.empty()) return;
    if (_options.entry == ENTRY_TUTORIAL) {
        request::createTutorialRoom();
    } else {
        request::enterBattle(Settings::getInstance()->getText("st"));
    }
}

// --- What the server tells ---

void EnterBattleLayer::onNetworkCallback(const ServerMessage& message) {
    // Asked before the message is handled, so the one that completes the detail isn't kept, but
    // those after it are, even if they are answered here too.
    if (hasDetail()) _missed.push_back(message);
    static constexpr Reply<EnterBattleLayer> REPLIES[] = {
        {KEY_ENTER_BATTLE, &EnterBattleLayer::onEnterBattle, &EnterBattleLayer::onNotLetIn},
        {KEY_BATTLE_DATA_LOADING, &EnterBattleLayer::onDataLoading},
        {KEY_BATTLE_DISCONNECT_ALERT, &EnterBattleLayer::onMemberLeft},
        {KEY_BATTLE_ESCAPE_ALERT, &EnterBattleLayer::onMemberLeft},
        {KEY_GET_BATTLE_DETAIL, &EnterBattleLayer::onDetail, &EnterBattleLayer::ignore},
        {KEY_REQUEST_BATTLE_DETAIL, &EnterBattleLayer::onDetail, &EnterBattleLayer::ignore},
        {KEY_EXIT_BATTLE_ROOM, &EnterBattleLayer::onGivenUp, &EnterBattleLayer::onGivenUp},
    };
    answer(this, REPLIES, message);
}

void EnterBattleLayer::onEnterBattle(const ServerMessage& message) {
    // Until this is known the count is 0, which is why hasDetail also wants at least one part.
    _partCount = message["battleDetailPartCnt"].asInt();
    const JsonView room = message["roomInfo"];
    _kind = {.isAltar = room["isAltar"].asInt() == 1, .isArena = room["isArena"].asInt() == 1};
    if (BattleData* battle = battleData()) {
        battle->setAltar(_kind.isAltar);
        battle->setArena(_kind.isArena);
    }
    if (const Dungeon* known = gameData().findDungeon(room["d_no"].asInt())) {
        // Whether it is a challenge belongs to this room, so it is set on a copy and not on the
        // shared game data.
        const RefPtr<Dungeon> dungeon = Dungeon::clone(*known);
        dungeon->setChallenge(room["isChallenge"].asInt() == 1);
        _view->showDungeon(*dungeon, _kind);
        // The largest pictures of a battle are ready when it opens.
        for (const char* half : {"left", "right"})
            TextureCache::getInstance()->loadAhead(getDownloadedPath(Dungeon::getMapFile(dungeon->getImgNo(), half)));
    }
    for (const JsonView entry : room["userList"]) mergeMember(entry).setState(entry);
    onMembersChanged();
}

void EnterBattleLayer::onDataLoading(const ServerMessage& message) {
    for (EntryMember& member : _members)
        if (member.userNo == message["loadedUserNo"].asInt()) read(message.json(), "state", member.state);
    onMembersChanged();
}

// The battle may be known already, and somebody else leads it now.
void EnterBattleLayer::onMemberLeft(const ServerMessage& message) {
    // Without members the player hasn't been let in yet, and the reply to that brings the whole
    // list.
    if (_members.empty()) return;
    for (const JsonView entry : message["roomInfo"]["userList"]) {
        mergeMember(entry);
        if (BattleData* battle = battleData()) battle->editHero(entry["slotNo"].asInt(-1), entry);
    }
    onMembersChanged();
}

void EnterBattleLayer::onDetail(const ServerMessage& message) {
    BattleData* battle = battleData();
    if (!battle) return;
    battle->setBattleData(message.json());
    // After the data is set, since the monsters must be there before they can be marked as dead.
    for (const char* list : {"d_monsterDieList", "d_summonDieList"})
        for (const JsonView no : message[list])
            if (Monster* monster = battle->getMonster(no.asInt(-1))) monster->setState(UnitState::Dead);
    // Compares for equality, so that loading finishes once: of 3 parts the third does it, and a
    // fourth would not do it again.
    if (++_receivedParts == _partCount) finishLoading();
}

void EnterBattleLayer::onGivenUp(const ServerMessage&) {
    CharacterSelectScene::comeBack();
}

EntryMember& EnterBattleLayer::mergeMember(const JsonView& json) {
    // Members are told apart by cNo. The returned reference holds until the next new member, which
    // may move the whole list.
    const auto known = std::find_if(_members.begin(), _members.end(),
                                    [no = json["cNo"].asInt()](const auto& member) { return member.cNo == no; });
    EntryMember& member = known != _members.end() ? *known : _members.emplace_back();
    member.setJsonData(json);
    return member;
}

void EnterBattleLayer::onMembersChanged() {
    _view->showMembers(_members, findMe(), _kind);
    checkNetwork();
}

// --- The wait ---

const EntryMember* EnterBattleLayer::findMe() const {
    const auto me = std::find_if(_members.begin(), _members.end(),
                                 [no = getMyUserNo()](const auto& member) { return member.userNo == no; });
    return me != _members.end() ? &*me : nullptr;
}

// The player may have been ready before, and come back with nothing.
bool EnterBattleLayer::isReady(const EntryMember& member) const {
    // The others need only be loaded; the player also needs the complete detail on this device.
    return member.isLoaded() && (hasDetail() || member.userNo != getMyUserNo());
}

// Those who are away or keep the others waiting don't count.
bool EnterBattleLayer::isEverybodyThere() const {
    const EntryMember* me = findMe();
    return me && isReady(*me) && std::all_of(_members.begin(), _members.end(), [](const auto& member) {
               return member.isLoaded() || !member.isConnected || member.state == "DELAY";
           });
}

void EnterBattleLayer::checkNetwork() {
    // Once the start is scheduled, further news must not schedule it anew.
    if (_members.empty() || isScheduled(START)) return;
    if (isEverybodyThere()) {
        startBattleLayer();
        return;
    }
    if (!isScheduled(TIMEOUT)) schedule(TIMEOUT, 1, [this](float) { checkTimeout(); });
    requestDetail();
}

// Once: a second detail would undo what has happened since.
void EnterBattleLayer::requestDetail() {
    const EntryMember* me = findMe();
    if (!me || _isDetailRequested) return;
    // Whoever joins a running battle asks for their own slot, without relying on the owner.
    if (_options.entry == ENTRY_INTO_RUNNING) {
        request::requestBattleDetail(me->roomNo, me->slotNo);
    } else if (me->isOwner) {
        request::getBattleDetail(me->roomNo);
    } else {
        // The owner's request brings it to everyone.
        return;
    }
    // Set only when a request has gone out, so that a member who becomes the owner later can still
    // ask.
    _isDetailRequested = true;
}

void EnterBattleLayer::finishLoading() {
    // The battle is already going on, so the other members aren't waited for.
    if (_options.entry == ENTRY_INTO_RUNNING) {
        startBattleLayer();
        return;
    }
    // Sends the whole list; the start then depends on what onDataLoading and the timer make of the
    // members.
    ValueList members;
    for (const EntryMember& member : _members) members.emplace_back(member.toRequest());
    request::battleDataLoading(std::move(members));
}

void EnterBattleLayer::checkTimeout() {
    bool isAnyoneLate = false;
    for (EntryMember& member : _members) {
        // The wait grows only for those who aren't ready. With one call a second, 14 still passes
        // and the 15th call makes them late.
        if (isReady(member) || ++member.waitTime <= LONGEST_WAIT) continue;
        // Starts over, so a player who stays is asked again after another 15 calls.
        member.waitTime = 0;
        if (member.userNo == getMyUserNo()) {
            offerToGiveUp();
        } else {
            member.state = "DELAY";
            isAnyoneLate = true;
        }
    }
    // Once for all latecomers and after the loop, since this may start the battle.
    if (isAnyoneLate) onMembersChanged();
}

void EnterBattleLayer::startBattleLayer() {
    unschedule(TIMEOUT);
    if (_giveUp) _giveUp->removeFromParent();
    scheduleOnce(START, START_DELAY, [this](float) {
        removeFromParent();
        _options.onReady();
        // Replayed in the order of arrival, and after onReady, so that the battle is told of them
        // once it has been opened.
        for (const ServerMessage& message : _missed) BattleController::onNetworkCallback(message);
    });
}

void EnterBattleLayer::offerToGiveUp() {
    // An alert that is still on the screen isn't doubled; one that has been closed makes way for a
    // new one.
    if (_giveUp && _giveUp->getParent()) return;
    _giveUp = Alert::show({.message = text("0207"),
                           .label1 = text("0004"),
                           .label2 = text("0003"),
                           .onButton1 = [this] { ask(); },
                           .onButton2 = [] { request::exitBattleRoom(0); },
                           .asker = this});
}

}  // namespace game
