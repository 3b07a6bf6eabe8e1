/*
 * Runs the battle on the screen: creates the map, the HUD and the parts that share the work,
 * places the units and drives everything frame by frame. build does this in a fixed order and then
 * starts the timers; update moves units, camera and panels until the battle is over. closeBattle
 * then waits a moment before reportEnd tells the server, or the tutorial. The units and the battle
 * data point back to this layer, so onExit has to cut these ties. Without battle data nothing is
 * built, and _battle stays null.
 */
#include "battle/scene/BattleLayer.h"

#include <array>

#include "battle/model/BattleEntry.h"
#include "battle/model/CellPlaces.h"
#include "battle/result/BattleRewardLayer.h"
#include "battle/scene/BattleCamera.h"
#include "battle/scene/BattleEffects.h"
#include "battle/scene/BattleEnd.h"
#include "battle/scene/BattleHud.h"
#include "battle/scene/BattleScene.h"
#include "battle/scene/BattleTutorial.h"
#include "battle/scene/CastWarnings.h"
#include "battle/scene/PlayerOrders.h"
#include "battle/scene/SurrenderVote.h"
#include "battle/unit/BattleManager.h"
#include "core/ChatWindow.h"
#include "core/DownloadedPicture.h"
#include "core/SoundManager.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "engine/base/Director.h"
#include "engine/render/TextureCache.h"
#include "model/Dungeon.h"
#include "model/GameData.h"
#include "network/BattleRequests.h"
#include "toolkit/Layout.h"
#include "toolkit/ShortMessages.h"

namespace game {
namespace {

// The indicators lie above the panels, and the darkness above both.
enum ZOrder { Z_MAP = 1, Z_INTERFACE = 100, Z_INDICATORS = 200, Z_DARKNESS = 300 };
constexpr int Z_MAP_PICTURE = 2;

constexpr int CHAT_BESIDE_BATTLE = 3;
constexpr int CHAT_FOLDED = 1;

constexpr const char* REQUEST_UPDATE = "reqUpdateSchedule";
constexpr const char* TICK = "tickSchedule";
constexpr const char* CLOSE = "reportEnd";
constexpr float TILE_TICK = 0.1f;
constexpr float CLOSE_DELAY = 2;

// The dead lie below the living.
constexpr int DEAD_DEPTH = 30;

// By the chapter of the dungeon, from the first.
constexpr std::array MUSIC{"bgm_plain.mp3", "bgm_snowy.mp3", "bgm_destroide.mp3", "bgm_hell.mp3"};

// A picture of half the map, where one is missing.
constexpr Size HALF_MAP{560, 740};

// A missing picture becomes an empty sprite of HALF_MAP's size, so the map has its measures even
// then.
Sprite* makeHalfMap(int imgNo, const char* side) {
    const std::string file = Dungeon::getMapFile(imgNo, side);
    Sprite* half = createSpriteOrEmpty(file, HALF_MAP);
    // The largest pictures of all leave the memory with the map.
    TextureCache::getInstance()->remove(getDownloadedPath(file));
    return half;
}

// So far that the map can still be seen.
void dim(Node* cover, float seconds, bool show) {
    constexpr int DUSK = 160;
    // Ends a fade that is still running, or two would change the same opacity at once.
    cover->stopAllActions();
    cover->runAction(action::fadeTo(seconds, show ? DUSK : 0));
}

}  // namespace

BattleLayer::BattleLayer() = default;
// Defined here, where the types that the unique_ptr members hold are complete, as destroying them
// requires.
BattleLayer::~BattleLayer() = default;

void BattleLayer::build() {
    setSwallowsTouches(false);
    _battle = battleData();
    // onExit, visit and onTouchBegan check for this null, since the layer can still be shown
    // without data.
    if (!_battle) return;
    _battle->setField(this);

    // The order counts. makeParts hands out references to the HUD from makeOverlays, the units
    // need the map and the parts to be placed, and the panels are made when the units are there.
    makeMap();
    makeOverlays();
    makeParts();
    _tileObjects->makeTileObjects();
    for (const auto& [no, monster] : _battle->getAllMonsters()) makeMonster(monster);
    for (const auto& [slot, hero] : _battle->getAllHeroes()) makeHero(hero);
    _hud->makeInterface();
    beginBattle();

    if (!_tutorial) {
        ChatWindow::show(true);
        ChatWindow::moveTo(CHAT_BESIDE_BATTLE);
        ChatWindow::setView(CHAT_FOLDED);
    }
    // After coming back into a running battle with no health left, the hero's state is asked of
    // the server, not taken from the local data alone.
    const Hero* me = _battle->getMyHero();
    if (me && me->getHp() < 1 && isReentry())
        request::checkCharacterState(_battle->getRoomNo(), letterOf(UnitType::Hero), me->getSlotNo());
}

void BattleLayer::onExit() {
    if (_battle) {
        // Has to come first, while units and orders can still be used. The units are told that the
        // layer is gone before the data is removed, after which _battle must not be read any more.
        endUnitAi();
        for (const auto& [no, monster] : _battle->getAllMonsters()) monster->setField(nullptr);
        for (const auto& [slot, hero] : _battle->getAllHeroes()) hero->setField(nullptr);
        _battle->setField(nullptr);
        BattleManager::getInstance()->removeBattleData();
    }
    Screen::onExit();
    // Makes visit and onTouchBegan do nothing from now on.
    _battle = nullptr;
}

bool BattleLayer::isReentry() {
    return battleEntry() == ENTRY_INTO_RUNNING;
}

// The picture comes in two halves that meet in the middle.
void BattleLayer::makeMap() {
    const Dungeon* dungeon = gameData().findDungeon(_battle->getDungeonNo());
    // An unknown dungeon falls back to picture number 0.
    const int imgNo = dungeon ? dungeon->getImgNo() : 0;
    Sprite* left = makeHalfMap(imgNo, "left");
    Sprite* right = makeHalfMap(imgNo, "right");

    const Vec2 origin = Director::getInstance()->getVisibleOrigin();
    _map = Node::create();
    // The left half sets the measure for both: at 560 wide the map is 1120 wide, and the halves
    // meet at 560.
    _map->setContentSize({left->getWidth() * 2, left->getHeight()});
    _map->setPosition(origin);
    addChild(_map, Z_MAP);
    const Vec2 middle{left->getWidth(), 0};
    addAt(_map, left, middle, ANCHOR_BOTTOM_RIGHT, Z_MAP_PICTURE);
    addAt(_map, right, middle, ANCHOR_BOTTOM_LEFT, Z_MAP_PICTURE);

    // Has the size and origin of the map, so the same coordinates hold in both, but it lies above
    // the panels.
    _indicatorBgLayer = Node::create();
    _indicatorBgLayer->setContentSize(_map->getContentSize());
    _indicatorBgLayer->setPosition(origin);
    addChild(_indicatorBgLayer, Z_INDICATORS);
}

void BattleLayer::makeOverlays() {
    _hud = BattleHud::create(this);
    addChild(_hud, Z_INTERFACE);
    _smogLayer = coverScreen(this, 0, Z_DARKNESS);
    _otherDimensionLayer = coverScreen(this, 0, Z_DARKNESS);
    _otherDimensionLayer->setColor({50, 50, 130});
}

// Later parts take references to earlier ones: the vote and the monsters need _end, the landings
// need _effects and _monsters. Moving a line up past what it uses would dereference an empty
// pointer.
void BattleLayer::makeParts() {
    _camera = std::make_unique<BattleCamera>(*this, *_battle);
    _effects = std::make_unique<BattleEffects>(*this, *_battle);
    _warnings = std::make_unique<CastWarnings>(*this);
    _orders = std::make_unique<PlayerOrders>(*this, *_battle);
    _end = std::make_unique<BattleEnd>(*_battle);
    _vote = std::make_unique<SurrenderVote>(*this, *_battle, *_hud, *_end);
    // Stays null outside the tutorial, and the rest of the class uses just that as its test.
    if (_battle->isTutorial()) _tutorial = std::make_unique<BattleTutorial>(*this, *_battle);
    _heroes = std::make_unique<BattleHeroes>(*this, *_battle);
    _monsters = std::make_unique<BattleMonsters>(*this, *_battle, *_hud, *_end, *_warnings);
    _landings = std::make_unique<BattleLandings>(*_battle, *_effects, *_monsters);
    _updates = std::make_unique<BattleUpdates>(*this, *_battle, *_hud, *_end);
    _tileObjects = std::make_unique<TileObjects>(*this, *_battle);
    _simulation = std::make_unique<BattleSimulation>(*this, *_battle);
}

void BattleLayer::makeHero(Hero* hero) {
    placeUnit(hero);
    // The player's own hero gets no indicator.
    if (!hero->isMine()) hero->makeIndicator();
    // Who fell while the battle was loading still stands.
    if (hero->isDead()) {
        hero->lieDead();
        // The battle may have been lost while it was loading, and nobody would fall later to bring
        // this check about.
        _end->checkDefeat();
    } else {
        _heroes->wait(hero);
    }
    hero->preloadEffects();
}

void BattleLayer::makeMonster(Monster* monster) {
    // Gives each hero a place in the monster's aggro list before the monster begins to act.
    for (const auto& [slot, hero] : _battle->getAllHeroes()) addMonsterAggro(monster, hero);
    placeUnit(monster);
    if (monster->isDead()) {
        // As with the heroes, a monster that was dead from the start has to count for the end of
        // the battle.
        _end->checkClear(monster);
        _monsters->lieDead(monster);
    } else {
        _monsters->wait(monster);
    }
    monster->preloadEffects();
}

void BattleLayer::placeUnit(Unit* unit) {
    // It may come in the place of one who is shown as the target.
    const Unit* target = _hud->getTargetBoxUnit();
    // Same id but another object: the box would go on showing the unit that was replaced. If the
    // unit itself is the target, the box stays.
    if (target && target != unit && target->getId() == unit->getId()) _hud->removeTargetBox();
    unit->setField(this);
    unit->standOnMap(_map, getDepth(positionOf(unit->getCell()).y));
}

void BattleLayer::addMonsterAggro(Monster* monster, Hero* hero) {
    // Replaces whatever stood in this slot, so a hero who takes it over starts with an aggro of 0.
    monster->getAggro()[hero->getSlotNo()] = {hero, 0};
}

Node* BattleLayer::getInterfaceLayer() {
    return _hud;
}

BattlePanels& BattleLayer::getPanels() {
    return *_hud;
}

int BattleLayer::getDepth(float y) {
    constexpr float MARGIN = 200;  // for those who stand above the map
    // Whoever stands lower on the screen is drawn in front. On a map 740 high, y 100 gives 840 and
    // y 500 gives 440. The margin keeps the value from going below zero up to y 940.
    return static_cast<int>(_map->getHeight() + MARGIN - y);
}

// --- Each frame ---

void BattleLayer::beginBattle() {
    // Sets the view once before the first frame, so that the battle does not open on the wrong
    // part of the map.
    _camera->updateViewPoint();
    if (_tutorial) _tutorial->begin();
    startTimers();
    for (const auto& [slot, hero] : _battle->getAllHeroes()) _updates->applyFirstBuffs(hero);
    for (const auto& [no, monster] : _battle->getAllMonsters()) _updates->applyFirstBuffs(monster);
    startMusic();
}

void BattleLayer::startTimers() {
    // Called again by goOn, so the two named timers first check whether they are still running.
    scheduleUpdate();
    // Only the owner's client runs the simulation.
    if (_battle->isOwner()) _simulation->startSimulation();
    askForUpdates();
    if (!_tutorial) startTickSchedule();
}

void BattleLayer::startMusic() {
    const Dungeon* dungeon = gameData().findDungeon(_battle->getDungeonNo());
    // Chapter 1 gives index 0. A missing dungeon or chapter 0 gives -1, which as size_t is the
    // largest value and so fails the check below, just as chapter 5 does with its index of 4;
    // random music plays then.
    const auto chapter = static_cast<size_t>(dungeon ? dungeon->getChapter() - 1 : -1);
    SoundManager::setMusicVolume(0);
    if (chapter < MUSIC.size())
        SoundManager::playSound(CHANNEL_BGM, MUSIC[chapter], true);
    else
        SoundManager::playRandomMusic();
    SoundManager::setMusicVolume(1);
}

void BattleLayer::askForUpdates() {
    if (isScheduled(REQUEST_UPDATE)) return;
    // Asks the server for news once a second, for as long as the timer runs.
    schedule(REQUEST_UPDATE, 1,
             [this](float) { request::reqUpdateData(_battle->getRoomNo(), _battle->getMySlotNo()); });
}

void BattleLayer::startTickSchedule() {
    if (!isScheduled(TICK)) schedule(TICK, TILE_TICK, [this](float dt) { _tileObjects->countDown(dt); });
}

void BattleLayer::update(float dt) {
    if (Hero* me = _battle->getMyHero()) me->countRest(dt);
    _camera->updateViewPoint();
    for (const auto& [slot, hero] : _battle->getAllHeroes()) {
        updateUnit(hero, dt);
        // After the hero's own update, and after the camera has its view for this frame.
        _camera->updateIndicator(hero);
    }
    for (const auto& [no, monster] : _battle->getAllMonsters()) {
        updateUnit(monster, dt);
        _effects->drawEffect(monster);
    }
    // Comes after all units, as the marker follows the place where the target now stands.
    _hud->updateUnitBoxes();
    _updates->countCoolTimes(dt);
    _vote->updateVotes();
    // Checked after the votes, which can end the battle in this very frame. closeBattle stops the
    // updates, so this branch is not reached every frame, and the return keeps the clear time
    // where it is.
    if (_end->isOver()) {
        closeBattle();
        return;
    }
    _end->updateClearTime(dt);
    _hud->showClearTime();
    if (_tutorial) _tutorial->advance();
}

// By now the units have moved: a picture that follows a frame later trembles, and jumps after whoever is thrown.
void BattleLayer::visit(Renderer& renderer, const Transform& parentToStage) {
    if (_battle) _camera->updateViewPoint();
    Screen::visit(renderer, parentToStage);
}

void BattleLayer::updateUnit(Unit* unit, float dt) {
    Node* root = unit->getRoot();
    // A dead unit at y 100 on a map 740 high gets 810 instead of 840, so a living one at y 120,
    // with 820, is still drawn over it.
    root->setZOrder(getDepth(root->getPositionY()) - (unit->isDead() ? DEAD_DEPTH : 0));
    _updates->countBuffs(dt, unit);
}

// --- The end ---

// Whoever walks stops after the step, and nobody is asked for a target any more.
void BattleLayer::endUnitAi() {
    // Only a player with a hero can be aiming.
    if (_battle->getMyHero()) _orders->endAiming();
    const auto end = [](Unit* unit) {
        unit->endAi();
        // An empty path leaves no next step to take.
        unit->setPath({});
    };
    for (const auto& [slot, hero] : _battle->getAllHeroes()) end(hero);
    for (const auto& [no, monster] : _battle->getAllMonsters()) end(monster);
}

void BattleLayer::stopBattle() {
    endUnitAi();
    // Also drops a report that closeBattle has scheduled but not yet sent.
    unscheduleAll();
}

// The last blow is seen before the server is told.
void BattleLayer::closeBattle() {
    endUnitAi();
    // Only the frame updates stop here; the other timers run until reportEnd.
    unscheduleUpdate();
    _vote->endVote();
    _hud->endQuestion();
    if (_end->isTimeOut()) showError(text("battleTimeOut"));
    scheduleOnce(CLOSE, CLOSE_DELAY, [this](float) { reportEnd(); });
}

void BattleLayer::reportEnd() {
    unscheduleAll();
    _warnings->endWarning();
    // The tutorial ends on its own and sends no result to the server.
    if (_tutorial) {
        _tutorial->onClosed();
        return;
    }
    showSmog(false);
    request::dungeonClear(_battle->getRoomNo(), _battle->getClearTime(), _end->getClearCode());
}

void BattleLayer::goOn() {
    // Timers start again only if the surrender was really withdrawn; reportEnd may have stopped
    // them all.
    if (_end->withdrawSurrender()) startTimers();
}

void BattleLayer::leaveStage() {
    _hud->endQuestion();
    // The revival layer hangs beside this one, not in it, and would otherwise stay on the screen.
    _hud->closeRevivalLayer();
    // Last, because this object may be destroyed by it.
    removeFromParent();
}

// The battle stays in sight below them, but nothing happens there any more.
void BattleLayer::openRewards(ClearType type, const JsonView& reply) {
    stopBattle();
    _hud->closeRevivalLayer();
    _hud->closeMenu();
    _hud->endQuestion();
    // Empties the cache before the reward layer loads its own pictures.
    TextureCache::getInstance()->removeAll();
    getParent()->addChild(BattleRewardLayer::create(type, reply), getZOrder() + 1);
}

// --- What the player touches ---

bool BattleLayer::isHudOpen() const {
    // Says nothing about the end of the battle: the menu and the symbols still work then, while
    // acceptsOrders refuses orders.
    return !_tutorial || _tutorial->isFighting();
}

bool BattleLayer::acceptsOrders() const {
    return isHudOpen() && !_end->isOver();
}

bool BattleLayer::onTouchBegan(Touch* touch) {
    // A touch that is refused here brings no moves and no end, so the methods below can rely on
    // _battle and _hud.
    if (!_battle) return false;
    _hud->beginTouch(touch);
    return true;
}

void BattleLayer::onTouchMoved(Touch* touch) {
    _hud->moveTouch(touch);
}

void BattleLayer::onTouchEnded(Touch* touch) {
    const Vec2 point = touch->getLocation();
    // The tutorial sees the touch first and can keep it from the HUD and the map.
    if (_tutorial && !_tutorial->touch(point)) return;
    // endTouch stands first on purpose: it closes the open symbols even if there is no hero or the
    // battle is over and no order follows.
    if (!_hud->endTouch(touch) && _battle->getMyHero() && !_end->isOver()) _orders->touch(point);
}

// --- What darkens the map ---

void BattleLayer::showSmog(bool show) {
    // Compares the old state with the new one, so only a change starts a fade, and calls that
    // repeat the state leave a running fade alone.
    if (std::exchange(_isSmogShown, show) != show) dim(_smogLayer, show ? 0.5f : 0.2f, show);
}

void BattleLayer::showOtherDimension(bool show) {
    // Kept apart from the smog, so both can lie over the map at once and each goes by itself.
    if (std::exchange(_isOtherDimensionShown, show) != show) dim(_otherDimensionLayer, show ? 0.25f : 0.1f, show);
}

}  // namespace game
