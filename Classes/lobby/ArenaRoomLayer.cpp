/*
 * Shows an arena room: a card for each place, the rules and a map, with name and rules taken from
 * the player's arena structure. RoomScreen gets the room first, then build() makes the cards and
 * asks for the members. A card calls back with its place, and refreshPlace() redraws one card from
 * what the room holds at that moment.
 */
#include "lobby/ArenaRoomLayer.h"

#include "constants/Colours.h"
#include "core/SoundManager.h"
#include "core/Texts.h"
#include "engine/render/NinePatch.h"
#include "lobby/RoomMap.h"
#include "lobby/RoomSlotLayer.h"
#include "model/Player.h"
#include "model/Structure.h"
#include "model/StructureNo.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr Vec2 FIRST_CARD{12, 232};
constexpr float PITCH = RoomSlotLayer::SIZE.height + 1;
constexpr Rect RULES{{13, 17}, {199, 80}};
constexpr float MARGIN = 8;

}  // namespace

bool ArenaRoomLayer::init(ArenaRoomLayerOptions options) {
    // Set before RoomScreen gets the room, so that it is an arena room from the beginning,
    // whatever the caller filled in.
    options.room.isArena = true;
    return RoomScreen::init(options.room, std::move(options.closed));
}

void ArenaRoomLayer::build() {
    Node* panel = makeFrame();
    addTitleStrip(panel, getName());
    // The cards go in by rising place, so a place is also its index in _cards, on which
    // refreshPlace() relies. Place 0 is the topmost, with its upper edge at y 232.
    for (int place = 0; place < Room::ARENA_PLACES; ++place)
        _cards.push_back(
            addAt(panel, makeCard(place), FIRST_CARD - Vec2{0, PITCH * static_cast<float>(place)}, ANCHOR_TOP_LEFT));
    addRules(panel);
    auto* map = addAt(getStrip(), RoomMap::create({}), {}, ANCHOR_BOTTOM_LEFT);
    map->showArena(getRoom()->getDungeon());
    SoundManager::playSound(CHANNEL_EFFECT, "fx_arena.mp3");
    // Comes last, when each place has a card to show its member.
    getRoom()->askForMembers();
}

RoomSlotLayer* ArenaRoomLayer::makeCard(int place) {
    return RoomSlotLayer::create({.costIcon = "icon_arena_ticket.png",
                                  .getMeans = &Character::getArenaTicket,
                                  .isFilledByServer = true,
                                  .onClickPlace = [this, place] { invite(place); },
                                  .onClickState = [this] { pressState(); },
                                  .onClickFace =
                                      [this, place] {
                                          // Looked up at the click, because the member at this
                                          // place can change after the card is made. A click on an
                                          // empty place does nothing.
                                          if (const RoomMember* member = getRoom()->findMember(place))
                                              showCharacter(*member->character);
                                      }});
}

std::string ArenaRoomLayer::getName() const {
    const Structure* arena = player().findStructure(STRUCTURE_ARENA);
    return arena ? arena->getName() : "";
}

void ArenaRoomLayer::addRules(Node* panel) {
    NinePatch* box = addAt(panel, NinePatch::create("box_general.png", RULES.size), RULES.origin, ANCHOR_BOTTOM_LEFT);
    box->setColor(BLACK);
    box->setOpacity(127);
    std::vector<Node*> lines = {makeLabel(text("0816"), 10, COLOR_GOLD, SHADOW_MEDIUM, FONT_BOLD)};
    // Without an arena structure the box holds just the heading.
    if (const Structure* arena = player().findStructure(STRUCTURE_ARENA))
        for (const std::string& line : arena->getDescList())
            lines.push_back(makeParagraph(line, 8, WHITE, RULES.size.width - 2 * MARGIN));
    addAt(box, oneBelowAnother(lines, 3), {MARGIN, RULES.size.height - MARGIN}, ANCHOR_TOP_LEFT);
}

// The place must be from 0 to ARENA_PLACES - 1 and build() must have run, since the index is not
// checked.
void ArenaRoomLayer::refreshPlace(int place) {
    _cards[static_cast<size_t>(place)]->show(getRoom()->getPlace(place),
                                             {.isOwner = getRoom()->isMine(), .mayTouch = mayTouch()});
}

}  // namespace game
