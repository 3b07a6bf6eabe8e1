/*
 * Applies the server's messages to the running battle. onNetworkCallback looks the message's key
 * up in a table and calls its handler with the battle's data and field; without a battle or a
 * field the message is dropped. Relayed messages hold a list of items, which are filtered by
 * addressee and then matched by type. The other handlers deal with members who leave, return or
 * join, with the own hero's state, and with the ways out of the battle.
 */
#include "battle/scene/BattleController.h"

#include <algorithm>

#include "battle/scene/RelayItem.h"
#include "battle/unit/BattleManager.h"
#include "constants/PushKeys.h"
#include "core/Screens.h"
#include "core/Texts.h"
#include "engine/base/Director.h"
#include "engine/base/Log.h"
#include "network/BattleRequests.h"
#include "network/DungeonLobbyRequests.h"
#include "network/NetworkManager.h"
#include "title/EnterGameLayer.h"
#include "toolkit/ZOrders.h"
#include "village/VillageScene.h"

namespace game {
namespace {

// --- Relayed events ---

bool isForMe(const BattleData& battle, const JsonView& item) {
    if (!item["bType"]) LOG_WARNING("========= bType is NULL =========");
    const std::string addressing = item["bType"].asText();
    // "O" is for the named user only and "W" for all but that one; other items are for everybody.
    // With a bValue of 7, user 7 takes the "O" items and skips the "W" ones. Without an own hero
    // nobody is named, so "W" items pass and "O" items don't.
    if (addressing != "W" && addressing != "O") return true;
    const Hero* me = battle.getMyHero();
    const bool namesMe = me && item["bValue"].asInt(-1) == me->getCharacter()->getUserNo();
    return namesMe == (addressing == "O");
}

bool apply(std::span<const RelayHandler> handlers, const RelayItem& item) {
    const auto found = std::find_if(handlers.begin(), handlers.end(),
                                    [type = item["type"].asText()](const auto& known) { return known.type == type; });
    // Tells onRelay to try its second list. A type that is in both lists is applied as an action
    // only, and one that is in neither is passed over.
    if (found == handlers.end()) return false;
    found->apply(item);
    return true;
}

void onRelay(const ServerMessage& message, BattleData& battle, BattleField& field) {
    for (const JsonView json : message["mq"]) {
        if (!isForMe(battle, json)) continue;
        const RelayItem item{battle, field, json};
        if (!apply(getRelayedActions(), item)) apply(getServerUpdates(), item);
    }
}

// --- Who comes and goes ---

void onMemberLeft(const ServerMessage& message, BattleData& battle, BattleField& field) {
    // Read before the members are edited, since that can make another player the owner. The
    // comparison below then shows whether the role has changed hands.
    const bool wasOwner = battle.isOwner();
    for (const JsonView member : message["roomInfo"]["userList"]) battle.editHero(member["slotNo"].asInt(-1), member);
    field.getPanels().makePartyLayer({});
    field.getPanels().updateSurrenderLayer();
    field.getPanels().updateMyOwnerMark();
    if (wasOwner == battle.isOwner()) return;
    // The simulation runs on the owner's client, so it stops where the role is lost and starts
    // where it is gained.
    if (wasOwner) {
        field.stopSimulation();
    } else {
        field.startSimulation();
    }
}

void onMemberReturned(const ServerMessage& message, BattleData& battle, BattleField& field) {
    battle.editHero(message["reconnectSlotNo"].asInt(-1), message["reconnectInfo"]);
    field.getPanels().makePartyLayer({});
}

void onMemberJoined(const ServerMessage& message, BattleData& battle, BattleField& field) {
    battle.addMembers(message.json());
    std::vector<int> newSlots;
    for (const auto& [slot, hero] : battle.getAllHeroes()) {
        // A hero that has a field is already on the map; those without one have just been added.
        // If there are none, the panels are left alone.
        if (hero->getField()) continue;
        field.makeHero(hero);
        // Each monster needs an entry for the newcomer, and the aggro layer is built only after
        // that.
        for (const auto& [no, monster] : battle.getAllMonsters()) field.addMonsterAggro(monster, hero);
        field.getUpdates().applyFirstBuffs(hero);
        newSlots.push_back(slot);
    }
    if (newSlots.empty()) return;
    field.getPanels().makeAggroLayer();
    if (!field.getPanels().getTargetBoxUnit()) field.getPanels().updateAggroGauge(nullptr);
    field.getPanels().makePartyLayer(newSlots);
}

void onMyState(const ServerMessage& message, BattleData& battle, BattleField&) {
    Hero* me = battle.getMyHero();
    if (!me) return;
    me->readReturn(message["characterInfo"]);
    me->updateHp(me->getHp());
    me->updateMp(me->getMp());
}

// --- The end ---

// Covers the battle and leads on to the village.
void enterGame() {
    // Without a root screen nothing is shown.
    if (Screen* root = screens().getRoot()) root->addChild(EnterGameLayer::create(), Z_LOADING);
}

void onDungeonClear(const ServerMessage& message, BattleData& battle, BattleField& field) {
    // A second answer would lay the rewards twice.
    if (!battle.isReporting()) return;
    // After a failure the battle goes on, and the flag is not cleared here.
    if (!message.isSuccess()) {
        field.goOn();
        return;
    }
    // Cleared before the rewards open, so that a second answer stops at the check above.
    battle.setReporting(false);
    NetworkManager::getInstance()->setState(NetworkManager::RETURN_ROOM);
    // The mere presence of this entry counts, while the two below must be 1.
    if (message["isTutorial"]) {
        enterGame();
        return;
    }
    using enum BattleField::ClearType;
    const bool isAltar = message["isAltar"].asInt() == 1;
    const bool isArena = message["isArena"].asInt() == 1;
    // If both are set, the altar goes first.
    field.openRewards(isAltar ? Altar : isArena ? Arena : Dungeon, message.json());
}

void onFinishBattle(const ServerMessage& message, BattleData&, BattleField& field) {
    if (!message.isSuccess()) return;
    field.leaveStage();
    enterGame();
}

void onExitRoom(const ServerMessage&, BattleData&, BattleField& field) {
    NetworkManager::getInstance()->setState(NetworkManager::SERVER_MAIN);
    field.leaveStage();
    // Goes straight to the village, without the covering layer that enterGame lays over the
    // battle.
    Director::getInstance()->replaceScene(VillageScene::scene(text("0592")));
}

struct Handler {
    std::string_view key;
    void (*apply)(const ServerMessage& message, BattleData& battle, BattleField& field);
};
// Only the first entry with a message's key is used, so each key belongs here once; several keys
// may share a handler.
constexpr Handler HANDLERS[] = {
    {KEY_BFB, onRelay},
    {KEY_BATTLE_DISCONNECT_ALERT, onMemberLeft},
    {KEY_BATTLE_ESCAPE_ALERT, onMemberLeft},
    {KEY_RECONNECT_OTHER_USER, onMemberReturned},
    {KEY_ADD_QUICK_USER, onMemberJoined},
    {KEY_DUNGEON_CLEAR, onDungeonClear},
    {KEY_FINISH_BATTLE, onFinishBattle},
    {KEY_EXIT_BATTLE_ROOM, onExitRoom},
    {KEY_CHECK_CHARACTER_STATE, onMyState},
};

}  // namespace

void BattleController::onNetworkCallback(const ServerMessage& message) {
    // The battle may end while it hears of it.
    const RefPtr<BattleData> battle = battleData();
    if (!battle || !battle->getField()) return;
    for (const auto& [key, apply] : HANDLERS) {
        if (!message.is(key)) continue;
        LOG_DEBUG("Battle: %s", message.getKey().c_str());
        apply(message, *battle, *battle->getField());
        return;
    }
}

}  // namespace game
