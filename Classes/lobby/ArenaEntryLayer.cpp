/*
 * Shows the arena popup: record, tickets, a countdown to the next ticket and a button for a new
 * room. build() leaves the record and ticket boxes empty; the server's answer to ask() fills them
 * through onTickets(), which also stores the ticket count in the player's character and the charge
 * time here. A timer redraws the countdown every second and asks again at zero. A new room arrives
 * in onRoom(), which removes the popup before it hands the room on.
 */
#include "lobby/ArenaEntryLayer.h"

#include <algorithm>

#include "constants/Colours.h"
#include "core/ChatWindow.h"
#include "core/SoundManager.h"
#include "core/Texts.h"
#include "engine/render/NinePatch.h"
#include "engine/render/Sprite.h"
#include "lib/Numbers.h"
#include "lib/TextFormat.h"
#include "lobby/EntryRules.h"
#include "model/Character.h"
#include "model/Me.h"
#include "model/Player.h"
#include "model/Structure.h"
#include "model/StructureNo.h"
#include "network/DungeonLobbyRequests.h"
#include "toolkit/Alert.h"
#include "toolkit/GreyscaleSprite.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/ShortMessages.h"
#include "village/VillageScene.h"

namespace game {
namespace {

constexpr Size PANEL{340, 210};
constexpr Rect PICTURE{{20, 30}, {150, 150}};
constexpr Rect RECORD{{180, 100}, {140, 80}};
constexpr Rect TICKETS{{180, 65}, {140, 30}};
constexpr Rect CREATE{{180, 30}, {140, 30}};
constexpr float MARGIN = RECORD.size.width / 10;

constexpr int FULL_TICKETS = 5;
constexpr float TICKET_PITCH = 18;

constexpr const char* UNKNOWN = "-";
constexpr int CHAT_BESIDE = 1;  // a popup, for the whole server's chat

NinePatch* addDarkBox(Node* panel, Rect place) {
    NinePatch* box = addAt(panel, NinePatch::create("box_general.png", place.size), place.origin, ANCHOR_BOTTOM_LEFT);
    box->setColor(BLACK);
    box->setOpacity(127);
    return box;
}

// Read anew on each call, so a count that onTickets() stores in the character is seen at once.
// Without a character it is 0.
int countTickets() {
    const Character* me = myCharacter();
    return me ? me->getArenaTicket() : 0;
}

}  // namespace

bool ArenaEntryLayer::init(ArenaEntryOptions options) {
    _options = std::move(options);
    return Popup::init();
}

void ArenaEntryLayer::build() {
    const Structure* arena = player().findStructure(STRUCTURE_ARENA);
    Node* panel = makePanel({.size = PANEL, .title = arena ? arena->getName() : "", .dims = false});
    NinePatch* view = addDarkBox(panel, PICTURE);
    addAt(view, Sprite::create("arena.png"), centreOf(view));
    _record = addDarkBox(panel, RECORD);
    _tickets = addDarkBox(panel, TICKETS);
    _create = addAt(panel,
                    makeButton({.picture = "button3.png",
                                .size = CREATE.size,
                                .text = text("0821"),
                                .fontSize = 11,
                                .onClick = [this] { createRoom(); }}),
                    centreOf(CREATE));
    ChatWindow::moveTo(CHAT_BESIDE);
    SoundManager::playSound(CHANNEL_EFFECT, "fx_arena.mp3");
    // Ticks from the start, when _ticketLabel and _chargeTime are still unset; updateCountdown()
    // does nothing until an answer has set them.
    schedule("tickets", 1, [this](float) { updateCountdown(); });
}

void ArenaEntryLayer::onClickClose() {
    removeFromParent();
    if (_options.closed) _options.closed();
}

// --- What it shows ---

void ArenaEntryLayer::showRecord(const ServerMessage& record) {
    // Each answer redraws the box from scratch; without this the lines would pile up.
    _record->removeAllChildren();
    const auto addLine = [this](const std::string& words, float y) {
        Label* label = makeLabel(words, 9);
        fitWidth(label, RECORD.size.width - 2 * MARGIN);
        addAt(_record, label, {MARGIN, y}, ANCHOR_LEFT);
    };
    addLine(text("ArenaPoint"), 68);
    const JsonView points = record["c_arenaPoint"];
    addAt(_record,
          makeLabel(points ? withCommas(points.asInt()) : UNKNOWN, 20, COLOR_OCHRE, SHADOW_MEDIUM, FONT_NUMBER),
          centreOf(_record) + Vec2{0, 7});
    const JsonView wins = record["wins"];
    addLine(text("ArenaWins", wins ? text("ArenaWinCount", wins.asInt()) : UNKNOWN), 26);
    const JsonView played = record["played"];
    const JsonView won = record["win"];
    // Needs both numbers; with one missing, the whole record is a dash.
    addLine(text("ArenaRecord", played && won ? text("ArenaRecordCount", played.asInt(), won.asInt()) : UNKNOWN), 12);
}

void ArenaEntryLayer::showTickets() {
    // Takes away the old label too, so _ticketLabel must be set anew before updateCountdown() uses
    // it.
    _tickets->removeAllChildren();
    const int tickets = countTickets();
    const float middle = TICKETS.size.height / 2;
    // Five icons are drawn in any case: 2 tickets give 2 coloured and 3 grey ones. With 7 tickets
    // all five are coloured and the label says "x 7".
    for (int i = 0; i < FULL_TICKETS; ++i) {
        const bool isThere = i < tickets;
        Sprite* icon = isThere ? Sprite::create("icon_arena_ticket.png") : makeGreyscaleSprite("icon_arena_ticket.png");
        icon->setScale(0.7f);
        icon->setOpacity(isThere ? 255 : 200);
        addAt(_tickets, icon, {15 + TICKET_PITCH * static_cast<float>(i), middle});
    }
    _ticketLabel = addAt(_tickets, makeLabel(UNKNOWN, 9, WHITE, SHADOW_SMALL, FONT_NUMBER),
                         {TICKETS.size.width * 0.95f, middle}, ANCHOR_RIGHT);
    // Below five tickets the label keeps its dash until updateCountdown() can put a time there.
    if (tickets >= FULL_TICKETS) _ticketLabel->setText("x " + withCommas(tickets));
    updateCountdown();
}

// The next ticket has come once its time is up; the server knows.
void ArenaEntryLayer::updateCountdown() {
    const VillageScene* village = VillageScene::find();
    const auto now = village ? village->getServerTime() : std::nullopt;
    // With five tickets or more the label shows their number, which a time must not overwrite.
    if (!_ticketLabel || !now || !_chargeTime || countTickets() >= FULL_TICKETS) return;
    // A charge time already past counts as 0, so a late tick still leads to ask().
    const ServerTime left = std::max<ServerTime>(*_chargeTime - *now, 0);
    // 754 seconds left show as 12:34.
    _ticketLabel->setText(formatText("%02d:%02d", static_cast<int>(left / 60 % 60), static_cast<int>(left % 60)));
    if (left == 0) ask();
}

// --- What the player does ---

void ArenaEntryLayer::ask() {
    // The timer comes here every second while the countdown stands at zero; one open request is
    // enough.
    if (isWaiting(KEY_CHECK_ARENA_TICKET)) return;
    waitFor(KEY_CHECK_ARENA_TICKET);
    request::checkArenaTicket();
}

void ArenaEntryLayer::createRoom() {
    const Character* me = myCharacter();
    // The level goes before the tickets, so a player who lacks both hears of the level. Without a
    // character the same message appears.
    if (!me || me->getLevel() < HERO_LEVEL) {
        showError(text("0814"));
    } else if (me->getArenaTicket() < 1) {
        showError(text("ArenaNoTicket"));
    } else if (startWaiting(this, KEY_CREATE_ROOM, _create)) {
        request::createRoom({.isArena = true});
    }
}

// --- What the server answers ---

void ArenaEntryLayer::onNetworkCallback(const ServerMessage& message) {
    // The answer to KEY_CREATE_ROOM has no handler of its own; the room comes with KEY_ENTER_ROOM.
    static constexpr Reply<ArenaEntryLayer> REPLIES[] = {
        {KEY_CHECK_ARENA_TICKET, &ArenaEntryLayer::onTickets, &ArenaEntryLayer::onTickets},
        {KEY_CREATE_ROOM},
        {KEY_ENTER_ROOM, &ArenaEntryLayer::onRoom},
    };
    answer(this, REPLIES, message);
}

void ArenaEntryLayer::onTickets(const ServerMessage& message) {
    Character* me = myCharacter();
    // Must be stored before showTickets() runs, which reads the count and _chargeTime. A missing
    // field leaves the old value, but a charge time that cannot be read clears it and so stops the
    // countdown.
    if (const JsonView tickets = message["arenaTicket"]; me && tickets) me->setArenaTicket(tickets.asInt());
    if (const JsonView time = message["chargeTime"]) _chargeTime = readServerTime(time.asText());
    showRecord(message);
    showTickets();
}

void ArenaEntryLayer::onRoom(const ServerMessage& message) {
    // Who makes a room here is let in unasked; this one was asked for before, elsewhere.
    if (!message.asked("roomNo").isNull()) return;
    // Leaving the parent may drop the last other reference; this one keeps _options alive for the
    // call below.
    const RefPtr<Node> alive = this;
    RoomInfo room = RoomInfo::read(message["roomInfo"]);
    room.isArena = true;
    removeFromParent();
    if (_options.enterRoom) _options.enterRoom(room);
}

}  // namespace game
