/*
 * Drives a running battle: beginBattle() sets it going, then update() passes over units, votes and
 * the clock each frame until isGameClose() holds and closeBattle() takes over. Beside the frames
 * run timers known by name. Asking the server for updates and counting down tiles happens on every
 * client, while the timers begun in operatingGame() belong to the room's owner and are stopped
 * again by destroyGameSchedule(). The vote and the clock only raise _isSurrender and _isTimeOut
 * here. Timers guarded by isScheduled() can be started again without being doubled or set back.
 */
#include <array>

#include "battle/rules/BattleLibrary.h"
#include "battle/scene/BattleCamera.h"
#include "battle/scene/BattleEffects.h"
#include "battle/scene/BattleHud.h"
#include "battle/scene/BattleLayer.h"
#include "battle/scene/BattleTutorial.h"
#include "battle/scene/TileObjects.h"
#include "core/DataManager.h"
#include "core/SoundManager.h"
#include "engine/action/Action.h"
#include "model/Dungeon.h"
#include "network/NetworkManager.h"

namespace game {
namespace {

constexpr const char* REQUEST_UPDATE = "reqUpdateSchedule";
constexpr const char* TICK = "tickSchedule";
constexpr const char* REGENERATION = "regeneration";
constexpr const char* INTERVAL_TILES = "scheduleIntervalTileObject";
constexpr const char* AGGRO_DOWN = "aggroDownSchedule";
constexpr const char* SURRENDER = "surrenSchedule";
constexpr const char* WARNING = "waringSchedule";

constexpr float TILE_TICK = 0.1f;
constexpr float AGGRO_LOSS = 0.2f;
constexpr float SURRENDER_TIMEOUT = 10;
// The last value still allowed is 59:59.999; a clear time of 3,600,000, a full hour, is over the
// limit.
constexpr int TIME_LIMIT = 3'599'999;  // milliseconds

// The dead lie below the living.
constexpr int DEAD_DEPTH = 30;

// By the chapter of the dungeon, from the first.
constexpr std::array MUSIC{"bgm_plain.mp3", "bgm_snowy.mp3", "bgm_destroide.mp3", "bgm_hell.mp3"};

// How many of so many must want to give up.
constexpr std::array VOTES_NEEDED{1, 1, 2, 2, 3, 3};

// Slots below the limit form one side and the rest the other, so two slots are allies when this
// gives the same answer for both.
bool isOnFirstSide(int slot) {
    return slot < BattleData::CHARACTER_SLOT_LIMIT;
}

}  // namespace

void BattleLayer::beginBattle() {
    _camera->updateViewPoint();
    if (_tutorial) _tutorial->begin();
    scheduleUpdate();
    if (_battle->isOwner()) operatingGame();
    startReqUpdateData();
    // With a tutorial, the countdown on the ground has to wait until startTickSchedule() is called
    // from elsewhere.
    if (!_tutorial) startTickSchedule();
    for (const auto& [slot, character] : _battle->getAllCharacters()) applyFirstBuffs(character);
    for (const auto& [no, monster] : _battle->getAllMonsters()) applyFirstBuffs(monster);
    startMusic();
}

void BattleLayer::startMusic() {
    const Dungeon* dungeon = DataManager::getInstance()->getDungeon(_battle->getDungeonNo());
    // Chapter 1 becomes index 0. Without a dungeon, -1 turns into the largest size_t, which fails
    // the size check below and so ends in random music; chapters beyond the list do the same.
    const auto chapter = static_cast<size_t>(dungeon ? dungeon->getChapter() - 1 : -1);
    SoundManager::bgmVolumeChange(0);
    if (chapter < MUSIC.size())
        SoundManager::playSound(CHANNEL_BGM, MUSIC[chapter], true);
    else
        SoundManager::randomBgm();
    SoundManager::bgmVolumeChange(1);
}

// --- Each frame ---

void BattleLayer::update(float dt) {
    _normalAtkDt = std::max(0.0f, _normalAtkDt - dt);
    _camera->updateViewPoint();
    for (const auto& [slot, character] : _battle->getAllCharacters()) {
        updateUnit(character, dt);
        _camera->updateIndicator(character);
    }
    for (const auto& [no, monster] : _battle->getAllMonsters()) {
        updateUnit(monster, dt);
        _effects->drawEffect(monster);
    }
    _hud->updateUnitBoxes();
    coolTimeDown(dt);
    updateVotes();
    // Once the battle closes, the clock and the tutorial stand still, because this returns before
    // either is moved on.
    if (isGameClose()) {
        closeBattle();
        return;
    }
    updateClearTime(dt);
    if (_tutorial) _tutorial->advance();
}

void BattleLayer::updateUnit(Unit* unit, float dt) {
    Node* root = unit->getParentSprite();
    // Depth follows the height on the map and is set anew each frame as units move. At a depth of
    // 100 a living unit gets 100 and a dead one 70.
    root->setZOrder(getDepth(root->getPositionY()) - (unit->isDead() ? DEAD_DEPTH : 0));
    buffTimeDown(dt, unit);
}

// Each client counts the votes of its own side.
void BattleLayer::updateVotes() {
    size_t members = 0;
    int votes = 0;
    for (const auto& [slot, character] : _battle->getAllCharacters()) {
        const bool isOnMySide = isOnFirstSide(slot) == isOnFirstSide(_battle->getMySlotNo());
        // Members who are switched off and arena AIs count neither as voters nor towards the
        // number of votes needed.
        if (!isOnMySide || !character->getOnOff() || character->getIsArenaAi()) continue;
        ++members;
        votes += character->getSurren() ? 1 : 0;
    }
    if (votes == 0 || !_battle->isOwner())
        endSurrenSchedule();
    else if (!isScheduled(SURRENDER))
        scheduleOnce(SURRENDER, SURRENDER_TIMEOUT, [this](float) { surrenSchedule(); });
    // The index is the number of members, capped at the last entry: two members need 2 votes,
    // three also need 2, four or more need 3. With no members the need is 1, so an empty side
    // cannot give up.
    if (votes >= VOTES_NEEDED[std::min(members, VOTES_NEEDED.size() - 1)]) _isSurrender = true;
}

// The clock runs in whole milliseconds; what a frame has left over is kept for the next one.
void BattleLayer::updateClearTime(float dt) {
    if (_isClear) return;
    // A frame of 16.7 ms moves the clock by 16 and keeps 0.7; after a second such frame the rest
    // is 1.4 before whole milliseconds are taken, so 17 are added.
    _clockRest += dt * 1000;
    const int elapsed = static_cast<int>(_clockRest);
    _clockRest -= static_cast<float>(elapsed);
    _battle->updateClearTime(elapsed);
    _hud->showClearTime();
    if (_battle->getClearTime() > TIME_LIMIT) _isTimeOut = true;
}

// --- What every client asks for and counts down ---

void BattleLayer::startReqUpdateData() {
    if (!isScheduled(REQUEST_UPDATE)) schedule(REQUEST_UPDATE, 1, [](float) { NetworkManager::reqUpdateData(); });
}

void BattleLayer::startTickSchedule() {
    if (!isScheduled(TICK)) schedule(TICK, TILE_TICK, [this](float dt) { _tileObjects->tileObjectTimeDown(dt); });
}

void BattleLayer::startWaringSchedule(float seconds) {
    // Dropping the old timer first gives a new warning its full time, instead of letting it vanish
    // when the previous one was due.
    unschedule(WARNING);
    scheduleOnce(WARNING, seconds, [this](float) {
        // The warning is looked up only when the timer fires, since endWaringSchedule() or others
        // may have removed it by then.
        Node* warning = findChild(TAG_WARNING);
        if (!warning) return;
        warning->stopAllActions();
        warning->runAction(action::sequence({action::fadeOut(0.2f), action::removeSelf()}));
    });
}

void BattleLayer::endWaringSchedule() {
    unschedule(WARNING);
    removeChildByTag(TAG_WARNING);
}

// --- The owner's part ---

void BattleLayer::operatingGame() {
    // Whoever leaves after the end hands over a battle in which nothing happens any more.
    if (isGameClose() || (_tutorial && !_tutorial->isFighting())) return;
    for (const auto& [slot, character] : _battle->getAllCharacters()) {
        // Nobody else counts it down any more.
        if (character->getRevivalCount() > 0) endUpdateRevivalCount(slot);
        // updateVotes() skips a character that is switched off, but its vote would count again as
        // soon as it is switched on, so the vote is withdrawn for everyone.
        if (!character->getOnOff() && character->getSurren()) takeBackVote(character);
    }
    _hud->updateSurrenLayer();
    for (const auto& [no, monster] : _battle->getAllMonsters()) monster->startAI();
    if (!isScheduled(REGENERATION)) schedule(REGENERATION, 1, [this](float) { regeneration(); });
    if (!isScheduled(INTERVAL_TILES))
        schedule(INTERVAL_TILES, 2, [this](float) { _tileObjects->scheduleIntervalTileObject(); });
    startAggroDownSchedule();
}

// Undoes what operatingGame() started. The update requests, the tile countdown and the surrender
// timer are not touched.
void BattleLayer::destroyGameSchedule() {
    for (const auto& [no, monster] : _battle->getAllMonsters()) monster->endAI();
    unschedule(REGENERATION);
    unschedule(INTERVAL_TILES);
    endAggroDownSchedule();
}

// Life and mana come back to whoever is alive; a monster without a target moves about now and then.
void BattleLayer::regeneration() {
    std::vector<BattleReports::Recovery> units;
    for (const auto& [slot, character] : _battle->getAllCharacters())
        if (character->isOnItsFeet() && !BattleLibrary::isCurseOfWitch(character))
            units.push_back({character->getId()});
    for (const auto& [no, monster] : _battle->getAllMonsters()) {
        if (!monster->isOnItsFeet()) continue;
        // Counts the seconds without a target. With a maximum of 5 the count goes from 1 to 5, and
        // the next tick reaches 6, sends the monster roaming and starts again at 0. Having a
        // target also resets it.
        float idle = monster->getTargetUnit() ? 0 : monster->getRoamRegeneration() + 1;
        const bool isRoaming = idle > monster->getMaxRoamRegeneration();
        if (isRoaming) idle = 0;
        monster->setRoamRegeneration(idle);
        units.push_back({monster->getId(), isRoaming});
    }
    if (!units.empty()) NetworkManager::regeneration(units);
    NetworkManager::updateClearTime();
}

void BattleLayer::startAggroDownSchedule() {
    if (!isScheduled(AGGRO_DOWN)) schedule(AGGRO_DOWN, 5, [this](float) { aggroDownSchedule(); });
}

void BattleLayer::endAggroDownSchedule() {
    unschedule(AGGRO_DOWN);
}

void BattleLayer::aggroDownSchedule() {
    for (const auto& [no, monster] : _battle->getAllMonsters()) {
        monster->downAggro(AGGRO_LOSS);
        NetworkManager::sendAggro(monster);
    }
}

void BattleLayer::endSurrenSchedule() {
    unschedule(SURRENDER);
}

// The vote has found no majority.
void BattleLayer::surrenSchedule() {
    const BCharacter* me = _battle->getMyCharacter();
    // The player's own vote must be read before the loop below clears the votes of all characters.
    if (me && me->getSurren()) askToLeave();
    for (const auto& [slot, character] : _battle->getAllCharacters()) takeBackVote(character);
    _hud->updateSurrenLayer();
}

void BattleLayer::takeBackVote(BCharacter* character) {
    character->setSurren(false);
    NetworkManager::surren(letterOf(UnitType::Character), character->getSlotNo(), false);
}

}  // namespace game
