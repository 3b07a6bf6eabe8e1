/*
 * Lists a channel's rooms and lets the player into one with a click. showRooms fills _rooms from
 * JSON with the joinable rooms in front, and the list box, which was given the address of _rooms,
 * gets its rows from makeRow. A click passes through refuses, which either tells the player what
 * is wrong or lets _enter have the room number. The vector and the list must stay in step, so a
 * change to _rooms is followed by reloadData.
 */
#include "lobby/RoomList.h"

#include <algorithm>
#include <utility>

#include "constants/Colours.h"
#include "core/Texts.h"
#include "engine/render/NinePatch.h"
#include "engine/render/Sprite.h"
#include "lib/CutText.h"
#include "lobby/EnterButton.h"
#include "lobby/EntryRules.h"
#include "model/Character.h"
#include "model/GameData.h"
#include "model/Me.h"
#include "model/Player.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/ShortMessages.h"

namespace game {
namespace {

constexpr float NAME_WIDTH = 120;  // 10 for a Korean character, 6 for a Latin one
constexpr float MARGIN = 5;
constexpr float MARK_X = 18;  // the middle of the skull
constexpr float TEXT_LEFT = 33;

}  // namespace

RoomEntry RoomEntry::read(const JsonView& json) {
    return {.roomNo = json["roomNo"].asInt(),
            .roomName = json["roomName"].asText(),
            .roomState = json["roomState"].asText(),
            .dNo = json["dNo"].asInt(),
            .userCount = json["userCnt"].asInt(),
            .maxUserCount = json["maxUserCnt"].asInt()};
}

bool RoomList::init(ChannelKind kind, std::function<void(int)> enter) {
    _kind = kind;
    _enter = std::move(enter);
    setContentSize(SIZE);
    _list = addListBox(this, {{}, SIZE}, ListBox::Framed, &_rooms,
                       {.makeRow = [this](const RoomEntry& room, RowPlace place) { return makeRow(room, place); }});
    return Node::init();
}

// --- Rooms ---

void RoomList::showRooms(const JsonView& rooms) {
    _rooms.clear();
    for (const JsonView room : rooms) _rooms.push_back(RoomEntry::read(room));
    // The partition is stable, so both groups keep the order of the JSON: with A full, B open, C
    // full and D open, the list reads B, D, A, C.
    std::ranges::stable_partition(_rooms, [this](const RoomEntry& room) { return isJoinable(room); });
    _list->setEmptyText(text("noRooms"));
    _list->reloadData();
}

// A room that isn't listed is ignored, even when data came with it, so new rooms appear through
// showRooms alone. A corrected room keeps its index even if it can no longer be joined, as sorting
// again would move the rows under the reader.
void RoomList::updateRoom(int roomNo, const JsonView& room) {
    const auto found = std::ranges::find(_rooms, roomNo, &RoomEntry::roomNo);
    if (found == _rooms.end()) return;
    if (room) {
        *found = RoomEntry::read(room);
    } else {
        _rooms.erase(found);
    }
    _list->reloadData(true);
}

// In a challenge channel the day's dungeon counts and room.dNo is not looked at. The result can be
// null, which isJoinable and makeRow check.
Dungeon* RoomList::getDungeon(const RoomEntry& room) const {
    return _kind == ChannelKind::Challenge ? gameData().getTodayChallengeDungeon() : gameData().findDungeon(room.dNo);
}

// Decides the order of the list and the picture on the enter button, without a message to the
// player. Honor rooms ask for one altar material and need neither character nor dungeon. Elsewhere
// the fatigue has to reach what the dungeon requires: 10 against 10 is enough, 9 is not.
bool RoomList::isJoinable(const RoomEntry& room) const {
    if (room.isFighting() || room.isFull()) return false;
    if (_kind == ChannelKind::Honor) return player().altarMaterials >= 1;
    const Character* me = myCharacter();
    const Dungeon* dungeon = getDungeon(room);
    return me && dungeon && me->getFatigue() >= dungeon->getRequiredFatigue();
}

// Runs at the click, because fatigue and materials may have changed since the row was built.
// isClosed is asked first, so a room that is full as well gives 0715 and not 0713.
bool RoomList::refuses(const RoomEntry& room) const {
    const bool isLeft = player().isClosed(room.roomNo);
    if (isLeft || room.isFighting() || room.isFull()) {
        showError(text(isLeft ? "0715" : "0713"));
        return true;
    }
    return _kind == ChannelKind::Honor ? refusesAltar() : refusesDungeon(getDungeon(room));
}

// --- A row ---

Node* RoomList::makeRow(const RoomEntry& room, RowPlace place) {
    NinePatch* row = makeListRow(place);
    const float middle = row->getHeight() / 2;
    const bool isAltar = _kind == ChannelKind::Honor;
    const RefPtr<Dungeon> dungeon = getDungeon(room);

    if (isAltar) {
        addAt(row, Sprite::create("skull4.png"), {MARK_X, middle});
    } else if (dungeon) {
        // The mark stands on middle - 4 and the level hangs from middle - 5, which leaves a gap of
        // 1 between them. Without a dungeon the space stays empty, but the text still starts at
        // TEXT_LEFT, so the rows line up.
        const std::string mark = dungeon->getIconFileName(Dungeon::MARK_DIFFICULTY);
        if (!mark.empty()) addAt(row, Sprite::create(mark), {MARK_X, middle - 4}, ANCHOR_BOTTOM);
        addAt(row, makeLabel("LV " + std::to_string(dungeon->getRequiredLevel()), 8, WHITE, SHADOW_MEDIUM, FONT_NUMBER),
              {MARK_X, middle - 5}, ANCHOR_TOP);
    }

    const float textWidth = row->getWidth() - TEXT_LEFT - ENTER_BUTTON.width - 2 * MARGIN;
    Label* name = makeLabel(shorten(room.roomName, NAME_WIDTH), 9, COLOR_CREAM, SHADOW_MEDIUM);
    fitWidth(name, textWidth);
    addAt(row, name, {TEXT_LEFT, middle + 1}, ANCHOR_BOTTOM_LEFT);
    Label* where = makeLabel(": " + (isAltar ? text("0173") : dungeon ? dungeon->getName() : "-"), 9);
    fitWidth(where, textWidth);
    addAt(row, where, {TEXT_LEFT, middle - 2}, ANCHOR_TOP_LEFT);

    // The picture follows isJoinable, while isClosed tells of the room alone: a room with 2 of 4
    // people that asks for too much fatigue gets button11.png and still isn't closed. The handler
    // holds a copy of the room, since showRooms and updateRoom may replace or erase the entry
    // behind the reference.
    addAt(row,
          makeEnterButton({.picture = isJoinable(room) ? "button10.png" : "button11.png",
                           .people = room.userCount,
                           .places = room.maxUserCount,
                           .isClosed = room.isFighting() || room.isFull(),
                           .onClick =
                               [this, room] {
                                   if (!refuses(room)) _enter(room.roomNo);
                               }}),
          {row->getWidth() - MARGIN, middle}, ANCHOR_RIGHT);
    return row;
}

}  // namespace game
