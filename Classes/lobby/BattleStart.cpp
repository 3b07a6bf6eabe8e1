/*
 * Brings a room from the owner's request to the battle by passing a count back and forth with the
 * server. request() checks the members and sends the start, receive() hands each answer to its
 * handler, and a count without the go-ahead is sent back a second later. The handlers meet in
 * setUnderWay(), which clears both timers, sets a new time limit and reports a change of state.
 */
#include "lobby/BattleStart.h"

#include "constants/Colours.h"
#include "core/Screen.h"
#include "core/Texts.h"
#include "lobby/EntryRules.h"
#include "lobby/Room.h"
#include "network/DungeonLobbyRequests.h"
#include "toolkit/Reply.h"
#include "toolkit/ShortMessages.h"

namespace game {
namespace {

constexpr float COUNT_INTERVAL = 1;
// Without a word from the server for that long, the start has come to nothing.
constexpr float PATIENCE = 15;
constexpr int COUNT_OF_NO_RETURN = 4;

constexpr int ALTAR_CHAPTER = 4;

// Says why somebody may not go there, and returns true when it refuses.
bool refusesMember(const Character& member, const Dungeon& dungeon, bool isAltar) {
    const bool isHeroic = dungeon.hasDifficulty("HERO");
    if (isHeroic && (member.getLevel() < HERO_LEVEL || !member.hasClearedAll())) {
        showSpeech(COLOR_CORAL, text("0354"), text("0355"));
        return true;
    }
    // A heroic dungeon skips the chapter test, as it has passed its own above. The altar needs
    // chapter 4 of NORMAL as well.
    if ((!isHeroic && !member.isChapterOpen(dungeon.getDifficulty(), dungeon.getChapter())) ||
        (isAltar && !member.isChapterOpen("NORMAL", ALTAR_CHAPTER)))
        return sayChapterFirst(dungeon.getChapter(), "0356");
    // Having exactly the required fatigue is enough, and the altar asks for none.
    if (isAltar || member.getFatigue() >= dungeon.getRequiredFatigue()) return false;
    showError(text("0370"));
    return true;
}

}  // namespace

bool BattleStart::init(const Room* room, BattleStartEvents events) {
    _room = room;
    _events = std::move(events);
    return Node::init();
}

void BattleStart::receive(const ServerMessage& message) {
    static constexpr Reply<BattleStart> REPLIES[] = {
        {KEY_INPUT_START_BATTLE_BTN, &BattleStart::onStart, &BattleStart::onRefused},
        {KEY_CHECK_BATTLE_START_COUNT, &BattleStart::onCount, &BattleStart::onRefused},
    };
    if (!_room->isLoaded()) return;
    // The handlers run first, so that a start which they begin has its owner noted before the
    // check below.
    answer(this, REPLIES, message);
    // Who began it is gone, and it with them.
    if (_isUnderWay && (!_room->findOwner() || _room->findOwner()->character->getNo() != _ownerNo)) setUnderWay(false);
}

void BattleStart::request() {
    if (_room->isAwaitingGuests()) {
        showError(text("0369"));
    } else if (!_isUnderWay && mayAllGo()) {
        // Set before the request goes out, so that a second press does nothing and the time limit
        // also covers a server that stays silent.
        setUnderWay(true);
        request::inputStartBattleBtn(_room->getInfo().channelNo, _room->getInfo().roomNo);
    }
}

bool BattleStart::mayAllGo() const {
    const Dungeon* dungeon = _room->getDungeon();
    if (_room->getInfo().isArena || !dungeon) return true;
    for (int place = 0; place < _room->getPlaceCount(); ++place) {
        const RoomMember* member = _room->findMember(place);
        if (member && refusesMember(*member->character, *dungeon, _room->getKind() == ChannelKind::Honor)) return false;
    }
    return true;
}

// Each call drops a pending count and renews the 15 seconds, so onCount() has to schedule its own
// count afterwards. Repeated calls with the same value do not fire changed again.
void BattleStart::setUnderWay(bool isUnderWay) {
    unschedule("count");
    unschedule("patience");
    if (isUnderWay) {
        const RoomMember* owner = _room->findOwner();
        _ownerNo = owner ? owner->character->getNo() : 0;
        scheduleOnce("patience", PATIENCE, [this](float) { setUnderWay(false); });
    }
    if (std::exchange(_isUnderWay, isUnderWay) != isUnderWay) _events.changed();
}

void BattleStart::sendCount(int count) const {
    request::checkBattleStartCount(_room->getInfo().channelNo, _room->getInfo().roomNo, count);
}

void BattleStart::onStart(const ServerMessage& message) {
    setUnderWay(true);
    const int count = message["count"].asInt();
    if (_room->isMine()) sendCount(count);
    if (count == COUNT_OF_NO_RETURN) _events.committed();
}

void BattleStart::onCount(const ServerMessage& message) {
    setUnderWay(true);
    // The go-ahead sends no further count and leaves the start under way.
    if (message["isGoBattle"].asInt() == 1) {
        _events.begins();
        return;
    }
    scheduleOnce("count", COUNT_INTERVAL, [this, count = message["count"].asInt()](float) { sendCount(count); });
}

void BattleStart::onRefused(const ServerMessage& message) {
    setUnderWay(false);
    showRefusal(message);
}

}  // namespace game
