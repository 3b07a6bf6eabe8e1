/*
 * Links the screens of a party through their callbacks: the lobby, the invitations and the arena
 * lead to openRoom, and closing one of them moves the chat back to the village.
 */
#include "lobby/PartyRoad.h"

#include "core/ChatWindow.h"
#include "lobby/ArenaEntryLayer.h"
#include "lobby/ArenaRoomLayer.h"
#include "lobby/DungeonLobbyLayer.h"
#include "lobby/InvitationLayer.h"
#include "lobby/RoomLayer.h"
#include "village/VillageScene.h"

namespace game {
namespace {

constexpr int CHAT_IN_VILLAGE = 0;

void openOverVillage(Node* popup) {
    if (VillageScene* village = VillageScene::find()) village->open(popup);
}

void returnToVillage() {
    ChatWindow::moveTo(CHAT_IN_VILLAGE);
}

}  // namespace

void openDungeonLobby(int channelNo) {
    openOverVillage(
        DungeonLobbyLayer::create({.channelNo = channelNo, .enterRoom = openRoom, .closed = returnToVillage}));
}

void openInvitations() {
    openOverVillage(InvitationLayer::create({.enterRoom = openRoom, .closed = returnToVillage}));
}

void openArena() {
    openOverVillage(ArenaEntryLayer::create({.enterRoom = openRoom, .closed = returnToVillage}));
}

void openRoom(const RoomInfo& room) {
    if (room.isArena) {
        openOverVillage(ArenaRoomLayer::create({.room = room, .closed = returnToVillage}));
    } else {
        // The channel is copied, as the room is only a reference. The chat stays where it is until
        // the lobby opened here is closed in turn.
        openOverVillage(RoomLayer::create({.room = room, .closed = [no = room.channelNo] { openDungeonLobby(no); }}));
    }
}

}  // namespace game
