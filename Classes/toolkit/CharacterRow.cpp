/*
 * Lays out a player's row from left to right and, separately, a small block that tells where the
 * player is. The row keeps a running left edge that moves on past the number and the face, and the
 * name gets what remains. A presence is first read from a reply into plain values and then drawn
 * from them, so drawing does not depend on how the reply spells its members.
 */
#include "toolkit/CharacterRow.h"

#include "constants/Colours.h"
#include "core/Texts.h"
#include "engine/render/NinePatch.h"
#include "engine/render/Sprite.h"
#include "model/Character.h"
#include "model/Me.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr float GAP = 5;
constexpr float NUMBER_ROOM = 24;
constexpr float EMBLEM_WIDTH = 12;

// Places with a name of their own, among the numbered channels.
constexpr int ALTAR_CHANNEL = 4;
constexpr int CHALLENGE_CHANNEL = 5;

// Anything below 1 is the village. The two named places are tested before the general text, which
// would otherwise show their numbers.
std::string describePlace(int channelNo) {
    if (channelNo < 1) return text("0231");
    if (channelNo == ALTAR_CHANNEL) return text("0173");
    if (channelNo == CHALLENGE_CHANNEL) return text("0101");
    return text("0573", channelNo);
}

}  // namespace

NinePatch* makeCharacterRow(const Character& character, RowPlace place, const CharacterRowOptions& options) {
    NinePatch* row = makeListRow(place, isMe(character) ? "list_bg7_2.png" : "list_bg7.png");
    const float middle = row->getHeight() / 2;
    float left = GAP;
    // A mark wins over a number when both are given.
    if (options.number > 0 || options.mark) {
        Node* number = options.mark
                           ? options.mark
                           : makeLabel(std::to_string(options.number) + ".", 10, COLOR_CHARCOAL, {}, FONT_NUMBER);
        addAt(row, number, {NUMBER_ROOM / 2 + 1, middle});
        // The number's room replaces the first gap: the face starts at 24 with a number or mark
        // and at 5 without.
        left = NUMBER_ROOM;
    }
    Node* face = options.onClickFace
                     ? static_cast<Node*>(makeFaceButton(character, options.onClickFace, options.isOwner))
                     : makeFace(character);
    addAt(row, face, {left, middle}, ANCHOR_LEFT);
    left += FACE_SIZE.width + GAP;

    // With nameEnd 200 the name may reach 195. Behind a number it starts at 24 + 35.6 + 5 = 64.6,
    // so it has 130.4, or 116.4 when 14 are kept for the emblem.
    const float end = (options.nameEnd > 0 ? options.nameEnd : row->getWidth()) - GAP;
    Label* name = makeLabel(character.getName(), 9, WHITE, SHADOW_MEDIUM);
    fitWidth(name, end - left - (options.showsEmblem ? EMBLEM_WIDTH + 2 : 0));
    addAt(row, name, {left, middle + 2}, ANCHOR_BOTTOM_LEFT);
    // The bounding box has the name's fitted size and place in the row, so the emblem follows
    // right behind it. The name must therefore be placed first.
    if (options.showsEmblem)
        addAt(row, makeEmblem(character.getGuild(), EMBLEM_WIDTH),
              {name->getBoundingBox().maxX() + 2, name->getBoundingBox().midY()}, ANCHOR_LEFT);
    addAt(row, makeLabel("LV " + std::to_string(character.getLevel()), 9, WHITE, SHADOW_SMALL, FONT_NUMBER),
          {left, middle - 2}, ANCHOR_TOP_LEFT);
    return row;
}

Presence Presence::read(const JsonView& entry) {
    // Replies spell these in two ways.
    const auto either = [&entry](const char* one, const char* other) {
        // The second spelling is asked only when the first yields nothing.
        const JsonView member = entry[one];
        return member ? member : entry[other];
    };
    return {.isOnline = either("is_online", "isOnline").asInt() >= 1,
            .channelNo = entry["channelNo"].asInt(),
            .roomNo = entry["roomNo"].asInt(),
            .lastSeen = either("access_time", "accessTime").asText()};
}

Node* makePresence(const Presence& presence, float width) {
    Node* box = Node::create();
    // As high as a face, so that it lines up with one. The state sits 2 above the middle and the
    // place 2 below it.
    box->setContentSize({width, FACE_SIZE.height});
    const Vec2 middle = centreOf(box);
    Sprite* lamp = Sprite::create(presence.isOnline ? "channel_green.png" : "channel_grey.png");
    lamp->setScale(0.5f);
    // On a light row, grey could not be read.
    Label* state = presence.isOnline ? makeLabel("ONLINE", 8, WHITE, SHADOW_MEDIUM, FONT_NUMBER)
                                     : makeLabel("OFFLINE", 8, COLOR_CHARCOAL, {}, FONT_NUMBER);
    Node* line = sideBySide({lamp, state}, 2);
    fitWidth(line, width);
    addAt(box, line, {middle.x, middle.y + 2}, ANCHOR_BOTTOM);

    // A numbered channel is yellow, the village white. For somebody offline the colour is unused
    // and the last visit is shown as the reply gave it.
    const Color3B placeColor = presence.channelNo >= 1 ? COLOR_YELLOW : WHITE;
    Label* place = presence.isOnline ? makeLabel(describePlace(presence.channelNo), 8, placeColor, SHADOW_MEDIUM)
                                     : makeLabel(presence.lastSeen, 8, COLOR_CHARCOAL, {});
    fitWidth(place, width);
    addAt(box, place, {middle.x, middle.y - 2}, ANCHOR_TOP);
    return box;
}

}  // namespace game
