/*
 * Runs the village from arrival to whatever opens over it. ask() sends the first requests, the
 * answers come in through onNetworkCallback(), and the list of buildings leads to makeVillage(),
 * which creates the map and the HUD together. Until then _map and _hud are null, so handlers that
 * can run earlier test them. Popups are children of _popups, and the cover follows from their
 * number and from _isLocked. Flags such as _isFirstVisit and _wantsOnlyGrades carry what one step
 * knows to the later reply that needs it.
 */
#include "village/VillageScene.h"

#include <utility>

#include "battle/model/BattleEntry.h"
#include "battle/scene/BattleScene.h"
#include "constants/PushKeys.h"
#include "core/ChatWindow.h"
#include "core/Screens.h"
#include "core/SoundManager.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "engine/base/Director.h"
#include "engine/render/TextureCache.h"
#include "engine/storage/Settings.h"
#include "growth/BadgeAlertLayer.h"
#include "lobby/PartyRoad.h"
#include "model/Character.h"
#include "model/Me.h"
#include "model/Player.h"
#include "model/Structure.h"
#include "model/StructureNo.h"
#include "network/BingoRequests.h"
#include "network/CharacterInfoRequests.h"
#include "network/CommonRequests.h"
#include "network/DungeonLobbyRequests.h"
#include "network/GuildRequests.h"
#include "network/NetworkManager.h"
#include "network/VillageRequests.h"
#include "records/AttendanceLayer.h"
#include "title/CharacterSelectScene.h"
#include "title/EnterGameLayer.h"
#include "toolkit/Alert.h"
#include "toolkit/CountBubble.h"
#include "toolkit/DescriptionLayer.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/NotificationManager.h"
#include "toolkit/ShortMessages.h"
#include "toolkit/ZOrders.h"
#include "village/MapLayer.h"
#include "village/MenuLayer.h"
#include "village/NoticeLayer.h"
#include "village/QuestLine.h"
#include "village/VillageHud.h"

namespace game {
namespace {

// From the bottom to the top.
enum Depth { Z_MAP = 1, Z_HUD = 100, Z_COVER = 500, Z_OVER_VILLAGE = 600 };

// The level itself is enough: a character of level 12 gets in, one of level 11 is told text 0109.
constexpr int AUCTION_LEVEL = 12;

// The day on which the player has hidden the news.
constexpr const char* HIDDEN_YEAR = "webViewYear";
constexpr const char* HIDDEN_MONTH = "webViewMonth";
constexpr const char* HIDDEN_DAY = "webViewDay";

// Year, month and day must all match, so the news come back by themselves when the date changes
// and nothing has to be cleared.
bool hidesNewsToday() {
    const DateTime today = Clock::getDateTime();
    const Settings& settings = *Settings::getInstance();
    return settings.getInt(HIDDEN_YEAR) == today.year && settings.getInt(HIDDEN_MONTH) == today.month &&
           settings.getInt(HIDDEN_DAY) == today.day;
}

// Overwrites the one date that is kept, so hiding the news holds for a single day.
void hideNewsToday() {
    const DateTime today = Clock::getDateTime();
    Settings& settings = *Settings::getInstance();
    settings.setInt(HIDDEN_YEAR, today.year);
    settings.setInt(HIDDEN_MONTH, today.month);
    settings.setInt(HIDDEN_DAY, today.day);
    settings.flush();
}

}  // namespace

// Keeps touches from the village, and darkens it while something is open over it.
class VillageScene::Cover : public ColorLayer {
public:
    // It starts fully transparent; set() changes only the opacity from there.
    bool init() override {
        return ColorLayer::init(Color4B{0, 0, 0, 0}, Color4B{0, 0, 0, 0}, Director::getInstance()->getVisibleSize());
    }

    // A lock without a popup takes the touches but leaves the village bright; a popup does both.
    // That is why touches are set before the early return, which looks at the darkness alone.
    void set(bool isLocked, bool isDark) {
        setTouchEnabled(isLocked || isDark);
        setSwallowsTouches(true);
        // VillageScene::update() calls this again and again. Without this line the fade would
        // start anew each time and never get to its end.
        if (_isDark == isDark) return;
        _isDark = isDark;
        // A popup that closes within 0.2 seconds would otherwise leave two fades working against
        // each other.
        stopAllActions();
        runAction(isDark ? action::fadeTo(0.2f, 153) : action::fadeTo(0.1f, 0));
    }
    // Claims the touch without looking at its position; together with swallowing, this keeps it
    // from what lies below.
    bool onTouchBegan(Touch*) override { return true; }

private:
    bool _isDark = false;
};

// The cast also gives null when the root is another kind of screen, so callers have to test the
// result.
VillageScene* VillageScene::find() {
    return dynamic_cast<VillageScene*>(screens().getRoot());
}

// Stored before the base class starts up, because arrive() reads it later.
bool VillageScene::init(const std::string& message) {
    _message = message;
    return Screen::init();
}

void VillageScene::build() {
    const Vec2 origin = Director::getInstance()->getVisibleOrigin();
    // The cover and the popups' parent must both exist before update() runs, as it uses them
    // without a test. With depth 500 the cover lies over the HUD at 100 and under the popups at
    // 600.
    _cover = addAt(this, make<Cover>(), origin, ANCHOR_BOTTOM_LEFT, Z_COVER);
    _popups = addAt(this, Node::create(), {}, ANCHOR_BOTTOM_LEFT, Z_OVER_VILLAGE);
    scheduleUpdate();

    // Comes before showWait() and loadAhead(), so that the pictures they bring in are not thrown
    // out again.
    TextureCache::getInstance()->removeAll();
    showWait();
    MapLayer::loadAhead();
    SoundManager::setMusicVolume(1);
    SoundManager::playSound(CHANNEL_BGM, "bgm_world.mp3", true);
    ChatWindow::show(true);
    arrive();
    ChatWindow::setView(1);
    // Those that came where nobody could show them.
    for (Node* alert : BadgeAlertLayer::createAll()) addChild(alert, Z_ALERT);
}

void VillageScene::arrive() {
    NetworkManager* network = NetworkManager::getInstance();
    // The state has to be read before the next line overwrites it; afterwards nothing else tells
    // that the player comes from a battle.
    _comesFromBattle = network->getState() == NetworkManager::RETURN_ROOM;
    network->setState(NetworkManager::SERVER_MAIN);
    ChatWindow::moveTo(0);
    if (!_comesFromBattle && !_message.empty()) showMessage(_message);
}

// Where the game's entry has left its picture.
void VillageScene::showWait() {
    // Lies at the map's depth and stays until makeVillage() takes it away.
    _wait = coverScreen(this, 255, Z_MAP);
    EnterGameLayer::addPicture(_wait);
    addAt(_wait, makeLabel(text("0073"), 9), {_wait->getWidth() / 2, 0.12f * _wait->getHeight()});
}

// With a map standing, this only catches up on what was missed. Without one, a player back from a
// battle asks for the buildings and the room, and anybody else asks to be let in first, which
// leads to the list by way of onEnterVillage().
void VillageScene::ask() {
    if (_map) {
        // The clock has stood still while the connection was lost, and what was new has not been told.
        request::getServerTime();
        request::getBadgeInfo("all");
        request::getCharacterSkillInfo();
        request::getGuildPeopleForVillageMap();
        // Makes the next list call showGrades() on the standing map instead of building the
        // village again. onStructures() uses the flag up, and onNoStructures() clears it.
        _wantsOnlyGrades = true;
        request::getStructureList();
        request::getQuestInfo();
        request::getInviteList();
        // Still true when the connection broke before the answer about the room came, so the
        // question is put again.
        if (_awaitsRoom) {
            request::getRoomInfo();
        } else if (!screens().isRoomOpen()) {
            // One that was made as the connection broke would wait for the player.
            request::exitRoom();
        }
        // Whoever closes the notices asks for it then.
        if (_awaitsBoard && !_popups->findChild<NoticeLayer>()) request::getBingoInfo();
    } else if (_comesFromBattle) {
        request::getStructureList();
        request::getRoomInfo();
        // Stays set until onRoomInfo() or onNoRoom() clears it, so that a lost connection in
        // between does not make ask() leave the room.
        _awaitsRoom = true;
    } else {
        request::enterVillage();
    }
}

void VillageScene::makeVillage() {
    // The list may come again; the village it describes takes the old one's place.
    if (_wait) std::exchange(_wait, nullptr)->removeFromParent();
    // The pointers are replaced a few lines below, so nothing may use the old map or HUD in
    // between.
    if (_map) _map->removeFromParent();
    if (_hud) _hud->removeFromParent();
    _map = MapLayer::create([this](int structureNo) { goToStructure(structureNo); });
    addChild(_map, Z_MAP);
    // The clock's callback uses _map without a test, so the map is created before the HUD.
    _hud = VillageHud::create(this, [this](const DateTime& now) {
        _map->updateHotTime(VillageClock::isHotTime(now.hour), now.weekday);
        _map->setSnowing(VillageClock::isWinter(now.month));
    });
    addChild(_hud, Z_HUD);
    // Needs the HUD as well as the map: refreshNews() tests only _map but calls _hud too.
    refreshNews();

    // Asked only now because onQuest() and onServerTime() drop their answers while there is no
    // HUD.
    request::getGuildPeopleForVillageMap();
    request::getQuestInfo();
    request::getServerTime();
}

std::optional<ServerTime> VillageScene::getServerTime() const {
    return _hud ? _hud->getClock()->getTime() : std::nullopt;
}

void VillageScene::refreshWallet() {
    if (_hud) _hud->refreshWallet();
}

void VillageScene::refreshNews() {
    // makeVillage() sets _map and _hud together, so this test also covers the HUD used at the end.
    if (!_map) return;
    const bool isEvent = player().isPrivateEventRunning() || player().isGuildEventRunning();
    _map->updateNews(STRUCTURE_GUILD, player().guildRequestCount);
    // Running events have no number to show, so the bubble gets a mark instead of a count, and 0
    // when there is none.
    _map->updateNews(STRUCTURE_HONOR, isEvent ? CountBubble::ATTENTION : 0);
    _map->updateNews(STRUCTURE_ACHIEVEMENT, player().getCompleteAchievementCount());
    _map->updateNews(STRUCTURE_POST, player().getUnreadPostCount());
    _map->updateNews(STRUCTURE_FRING, player().getFringCompleteCount());
    _map->refreshGuildNotice();
    _map->refreshGuildPeopleCount();
    _map->updateGuildPeople();
    _hud->refresh();
}

// The news of the day open before the attendance board, unless the player comes from a battle or has hidden them.
void VillageScene::checkNotices() {
    // The list of buildings may arrive again while the news are open; they must not open twice.
    if (_popups->findChild<NoticeLayer>()) return;
    // The exchange stands first so that the flag is cleared even if the news are hidden today.
    // Coming from a battle thus skips them once, and a later call goes by the date alone.
    if (std::exchange(_comesFromBattle, false) || hidesNewsToday()) {
        request::getBingoInfo();
        return;
    }
    // The board is asked for only when the news close, so the two do not lie over each other. This
    // happens whether or not the player hides them for the day.
    open(NoticeLayer::create({.closed = [](bool hidesToday) {
        if (hidesToday) hideNewsToday();
        request::getBingoInfo();
    }}));
}

// After their first battle players get to know the village.
void VillageScene::showAround() {
    request::endTutorial();
    // If the guide does not show, the notices are checked at once, since no guide will leave and
    // ask for them.
    if (!DescriptionLayer::show(GUIDE_VILLAGE, Z_OVER_VILLAGE)) checkNotices();
}

// --- What opens over it ---

void VillageScene::open(Node* popup) {
    if (!popup) return;
    _popups->addChild(popup);
    // Sets the cover at once instead of with the next frame, so no touch gets through to the
    // village in between.
    update(0);
}

// Popups do not tell the scene when they leave, so their number is read anew here and the cover
// brightens after the last one has gone.
void VillageScene::update(float) {
    _cover->set(_isLocked, _popups->getChildrenCount() > 0);
}

void VillageScene::setVillageTouchable(bool enabled) {
    // Kept apart from the popups: closing one does not unlock a village that was locked here.
    _isLocked = !enabled;
    if (_hud) _hud->setDailyMissionVisible(enabled);
    update(0);
}

MenuLayer* VillageScene::openMenu(int structureNo, int tab) {
    MenuLayer* menu = MenuLayer::create({.structureNo = structureNo, .tab = tab});
    open(menu);
    return menu;
}

// Looked up among the popups instead of being kept in a field, so no pointer is left over when the
// menu closes.
MenuLayer* VillageScene::getMenu() const {
    return _popups->findChild<MenuLayer>();
}

// The auction and the arena have conditions of their own, which a direct openMenu() would pass by.
void VillageScene::goToStructure(int structureNo) {
    switch (structureNo) {
        case STRUCTURE_AUCTION:
            openAuction();
            break;
        case STRUCTURE_DUNGEON:
            SoundManager::playSound(CHANNEL_EFFECT, "fx_dungeon.mp3");
            openDungeonLobby();
            break;
        case STRUCTURE_ARENA:
            gotoArena();
            break;
        default:
            openMenu(structureNo);
    }
}

// It stays closed until the server opens it.
void VillageScene::gotoArena() {
    const Structure* arena = player().findStructure(STRUCTURE_ARENA);
    // A building missing from the player's list counts as closed.
    if (arena && arena->isEnabled()) {
        openArena();
    } else {
        showError(text("0177"));
    }
}

void VillageScene::openAuction() {
    const Character* me = myCharacter();
    // Comes before the level, so a guest is turned away even at level 12 or above. Without a
    // character the level message is shown.
    if (Settings::getInstance()->getBool("isGuest")) {
        showMessage("게스트 모드에서는 사용할 수 없습니다.");
    } else if (me && me->getLevel() >= AUCTION_LEVEL) {
        openMenu(STRUCTURE_AUCTION);
    } else {
        showMessage(text("0109"));
    }
}

// --- Replies ---

void VillageScene::onNetworkCallback(const ServerMessage& message) {
    // Each row ties a key to the handler for its answer and, where given, the one for a refusal. A
    // handler with a flag to clear needs both, as with the list of buildings and the room.
    static constexpr Reply<VillageScene> REPLIES[] = {
        {KEY_SERVER_TIME, &VillageScene::onServerTime, &VillageScene::ignore},
        {KEY_ENTER_VILLAGE, &VillageScene::onEnterVillage, &VillageScene::onNotLetIn},
        {KEY_GET_STRUCTURE_LIST, &VillageScene::onStructures, &VillageScene::onNoStructures},
        {KEY_UPGRADE_STRUCTURE, &VillageScene::onUpgraded, &VillageScene::ignore},
        {KEY_GET_ROOM_INFO, &VillageScene::onRoomInfo, &VillageScene::onNoRoom},
        {KEY_GET_BADGE_INFO, &VillageScene::onBadgeInfo, &VillageScene::ignore},
        {KEY_CHAT_MSG, &VillageScene::onChat, &VillageScene::ignore},
        {KEY_INVITE_FROM_ROOM, &VillageScene::onInvited, &VillageScene::ignore},
        {KEY_INVITE_TIME_OUT, &VillageScene::onInviteTimeOut, &VillageScene::ignore},
        {KEY_GET_FREE_DIAMOND_INFO, &VillageScene::onFreeDiamonds, &VillageScene::ignore},
        {KEY_GET_BINGO_INFO, &VillageScene::onBingo, &VillageScene::ignore},
        {KEY_GET_QUEST_INFO, &VillageScene::onQuest, &VillageScene::ignore},
        {KEY_RECEIVE_QUEST_ITEM, &VillageScene::onQuestReward},
    };
    answer(this, REPLIES, message);
}

void VillageScene::onServerTime(const ServerMessage& message) {
    if (_hud) _hud->getClock()->setTime(message["time"].asText());
}

// A new player fights first.
void VillageScene::onEnterVillage(const ServerMessage& message) {
    if (message["isTutorial"]) {
        Director::getInstance()->replaceScene(BattleScene::scene(ENTRY_TUTORIAL));
    } else {
        // The list of buildings comes in a separate reply, so this is kept until onStructures()
        // uses it.
        _isFirstVisit = static_cast<bool>(message["isFirstVisit"]);
        request::getStructureList();
    }
}

// Without a character there is no village: whoever has lost theirs chooses another one.
void VillageScene::onNotLetIn(const ServerMessage& message) {
    showMessage(this, message.getText(), CharacterSelectScene::comeBack);
}

void VillageScene::onStructures(const ServerMessage& message) {
    // Only ask() sets the flag, and only with a map standing, so _map needs no test here.
    if (std::exchange(_wantsOnlyGrades, false)) {
        _map->showGrades();
        return;
    }
    auto structures = readRecords<Structure>(message["structureList"]);
    // An empty list leaves standing what is there, be it the old village or the waiting picture;
    // the steps below still follow.
    if (!structures.empty()) {
        player().setStructureList(std::move(structures));
        makeVillage();
    }
    // Comes after makeVillage() because onBadgeInfo() needs the HUD to show the purchase event.
    request::getBadgeInfo("all");
    if (std::exchange(_isFirstVisit, false)) {
        showAround();
    } else {
        checkNotices();
    }
}

void VillageScene::onNoStructures(const ServerMessage&) {
    // Left set, it would make the next full list count as grades only, and no village would be
    // made from it.
    _wantsOnlyGrades = false;
}

// Whether or not the building's page is still open.
void VillageScene::onUpgraded(const ServerMessage& message) {
    // The number is taken from the request that is being answered, so no open page has to supply
    // it.
    const Value& no = message.asked("structureNo");
    if (!_map || no.isNull()) return;
    _map->upgradeBuilding(no.asInt());
    SoundManager::playNumberedEffect(CHANNEL_NON_EFFECT, 0, "fx_buildup.mp3", false);
}

// The battle has left the player in a room, or in none after their first one.
void VillageScene::onRoomInfo(const ServerMessage& message) {
    _awaitsRoom = false;
    if (!message["isTutorial"]) {
        RoomInfo room = RoomInfo::read(message["roomInfo"]);
        // Stands beside the room's data in the reply, not within it, so it is added after reading.
        room.isArena = static_cast<bool>(message["isArena"]);
        openRoom(room);
        return;
    }
    showAround();
}

void VillageScene::onBadgeInfo(const ServerMessage& message) {
    if (_hud && message["purchaseEventInfo"]) _hud->showPurchaseEvent(message["purchaseEventInfo"]["desc"].asText());
}

void VillageScene::onNoRoom(const ServerMessage&) {
    // From now on a restored connection makes ask() leave a room that is not open instead of
    // asking about it.
    _awaitsRoom = false;
}

// Players see who of their guild is talking.
void VillageScene::onChat(const ServerMessage& message) {
    if (_map && message["msgType"].asText() == "GUILD_CHAT")
        _map->letMemberTalk(message["cNo"].asInt(), message.getText());
}

void VillageScene::onInvited(const ServerMessage& message) {
    player().addInvitation(message["roomNo"].asInt());
    notify(message.getText());
    refreshNews();
}

void VillageScene::onInviteTimeOut(const ServerMessage& message) {
    player().removeInvitation(message["roomNo"].asInt());
    refreshNews();
}

void VillageScene::onFreeDiamonds(const ServerMessage&) {
    // The list is handled in full: unless it is empty, the village is made anew, and the notices
    // are checked again.
    request::getStructureList();
}

// Once a day there is something to draw. New players are shown around first; their guide asks again when it leaves.
void VillageScene::onBingo(const ServerMessage& message) {
    // Cleared before the returns below, since even an answer with nothing to draw settles the
    // question.
    _awaitsBoard = false;
    if (findChild<DescriptionLayer>()) return;
    if (message["isAvailable"].asInt() != 1 || screens().find(ScreenRole::Attendance)) return;
    open(AttendanceLayer::create(message.json()));
}

void VillageScene::onQuest(const ServerMessage& message) {
    if (_hud) _hud->getQuest()->show(message.json());
}

void VillageScene::onQuestReward(const ServerMessage& message) {
    if (_hud) _hud->getQuest()->receive(message.json());
}

void VillageScene::onNotification(const ServerMessage& message) {
    // back() takes the newest notice and needs one to be there. The alert is added to the scene
    // and not to _popups, so the village stays bright and touchable under it.
    if (message.is(KEY_ACHIEVEMENT_COMPLETE) && message["isBadge"].asInt() == 1)
        addChild(BadgeAlertLayer::create(player().getBadgeNotices().back()), Z_ALERT);
}

}  // namespace game
