/*
 * Gathers a name, a lock and a dungeon, and asks the server for a room with them. The kind of the
 * channel decides how much is open: a normal channel lets the player pick, while the others hold
 * the picker fixed. The picker keeps the current choice; showChoice() describes it again after
 * each change, and createRoom() reads it once refuses() has found no objection.
 */
#include "lobby/CreateRoomLayer.h"

#include "constants/Colours.h"
#include "core/Texts.h"
#include "lobby/DungeonPicker.h"
#include "lobby/EntryRules.h"
#include "lobby/LockButton.h"
#include "lobby/MapSigns.h"
#include "lobby/RoomInfo.h"
#include "lobby/RoomNameField.h"
#include "model/Dungeon.h"
#include "model/GameData.h"
#include "network/DungeonLobbyRequests.h"
#include "toolkit/Alert.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

constexpr Size PANEL{310, 200};
constexpr float MARGIN = 20;
constexpr Size NAME{230, 26};
constexpr float NAME_HEIGHT = 138;  // of its middle
constexpr Vec2 PICTURE_PLACE{MARGIN, 18};
constexpr float LINES_LEFT = PICTURE_PLACE.x + DungeonPicker::SIZE.width + 6;
constexpr Size BUTTON{130, 30};

// What the player may choose at first.
DungeonChoice getFirstChoice(ChannelKind kind, const DungeonChoice& wish) {
    const Dungeon* challenge = gameData().getTodayChallengeDungeon();
    // When no challenge is set for today, the player's wish stands, though the picker is still
    // fixed in such a channel.
    if (kind == ChannelKind::Challenge && challenge) return DungeonChoice::of(*challenge);
    // Nobody knows where the altar will lead.
    if (kind == ChannelKind::Honor) return {"", DungeonChoice::ALL, DungeonChoice::ALL};
    return wish;
}

}  // namespace

bool CreateRoomLayer::init(int channelNo, const DungeonChoice& wish) {
    // build() reads the channel and the wish, so both are set before the popup's own init.
    _channelNo = channelNo;
    _wish = wish;
    return Popup::init();
}

void CreateRoomLayer::build() {
    const ChannelKind kind = getChannelKind(_channelNo);
    makePanel({.size = PANEL, .title = text("0042")});
    addAt(getPanel(), makeLabel(text("0385"), 9, COLOR_SILVER), {MARGIN, NAME_HEIGHT + NAME.height / 2 + 3},
          ANCHOR_BOTTOM_LEFT);
    _name = RoomNameField::create(NAME, texts().getRandom("roomName"));
    addAt(getPanel(), _name, {MARGIN, NAME_HEIGHT}, ANCHOR_LEFT);
    _lock = addAt(getPanel(), LockButton::create(), {PANEL.width - MARGIN, NAME_HEIGHT}, ANCHOR_RIGHT);

    _picker = DungeonPicker::create({.channelNo = _channelNo,
                                     .choice = getFirstChoice(kind, _wish),
                                     .isFixed = kind != ChannelKind::Normal,
                                     .onChoose = [this](const DungeonChoice&) { showChoice(); }});
    addAt(getPanel(), _picker, PICTURE_PLACE, ANCHOR_BOTTOM_LEFT);
    // The mark lies over the picker's picture, since the dungeon stays unknown here.
    if (kind == ChannelKind::Honor) addAt(_picker, makeSecretMark(1.5f), centreOf(_picker), ANCHOR_CENTER, 2);
    addAt(getPanel(), makeLabel(text("0389"), 9, COLOR_SILVER),
          {MARGIN, PICTURE_PLACE.y + DungeonPicker::SIZE.height + 2}, ANCHOR_BOTTOM_LEFT);

    _button =
        makeButton({.picture = "button3.png", .size = BUTTON, .text = text("0043"), .fontSize = 10, .onClick = [this] {
                        createRoom();
                    }});
    addAt(getPanel(), _button, {PANEL.width - MARGIN + 2, PICTURE_PLACE.y}, ANCHOR_BOTTOM_RIGHT);
    // The first description. It reads the picker's choice, so the picker must exist by now.
    showChoice();
}

void CreateRoomLayer::showChoice() {
    // There are no lines yet on the first call. Later calls replace the old ones, so that two
    // descriptions never overlap.
    if (_lines) _lines->removeFromParent();
    const bool isAltar = getChannelKind(_channelNo) == ChannelKind::Honor;
    // The altar has no choice to describe, so its three fixed lines stand in the same spot.
    _lines = isAltar ? oneBelowAnother(makeAltarLabels(9), 5)
                     : makeChoiceLines(_picker->getChoice(), PANEL.width - LINES_LEFT - MARGIN + 6, 5);
    addAt(getPanel(), _lines, {LINES_LEFT, PICTURE_PLACE.y + DungeonPicker::SIZE.height - 2}, ANCHOR_TOP_LEFT);
}

void CreateRoomLayer::createRoom() {
    // The order matters: the waiting begins after all checks have passed, so a refused attempt
    // does not leave the popup waiting for an answer.
    if (refuses() || !startWaiting(this, KEY_CREATE_ROOM, _button)) return;
    const DungeonChoice& choice = _picker->getChoice();
    request::createRoom({.channelNo = _channelNo,
                         .roomName = _name->getName(),
                         .difficulty = choice.difficulty,
                         .chapter = choice.chapter,
                         .dNo = choice.dNo,
                         .lockState = _lock->isLocked() ? 1 : 0});
}

bool CreateRoomLayer::refuses() const {
    const ChannelKind kind = getChannelKind(_channelNo);
    // Leaves before the checks below, which need a definite dungeon; the altar's choice names
    // none.
    if (kind == ChannelKind::Honor) return refusesAltar();
    const DungeonChoice& choice = _picker->getChoice();
    const Dungeon* dungeon = choice.getDungeon();
    if (dungeon && !dungeon->isEnabled()) return refuse("0349");
    // The day's challenge may have changed while the popup was open.
    const Dungeon* challenge = gameData().getTodayChallengeDungeon();
    // Tested before the missing dungeon, so that a player whose challenge has changed hears that
    // reason first.
    if (kind == ChannelKind::Challenge && challenge && challenge->getNo() != choice.dNo) return refuse("0398");
    if (!dungeon) return refuse("0396");
    if (_name->getName().empty()) return refuse("0397");
    return refusesDungeon(dungeon);
}

// --- What the server answers ---

void CreateRoomLayer::onNetworkCallback(const ServerMessage& message) {
    // Names the key without handlers of its own, as this class adds nothing to the answer.
    static constexpr Reply<CreateRoomLayer> REPLIES[] = {{KEY_CREATE_ROOM}};
    answer(this, REPLIES, message);
}

}  // namespace game
