/*
 * Builds the parts that lists of guilds share: a row with emblem, name and level, a member count
 * at its right end, and an emblem before turning light. makeGuildRow sets its parts from left to
 * right and returns the row, so that a caller can add its own and then addMemberCount.
 */
#include "guild/GuildRow.h"

#include "constants/Colours.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "engine/render/Sprite.h"
#include "model/Guild.h"
#include "model/Me.h"
#include "toolkit/EmblemPicture.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr float MARK_ROOM = 24;
constexpr float GAP = 5;
constexpr float EMBLEM_HEIGHT = 33;
constexpr float EMBLEM_ROOM = 38;
constexpr float LIGHT_TURN_SECONDS = 25;
constexpr float LIGHT_SIZE = 1.3f;  // in parts of the emblem

}  // namespace

NinePatch* makeGuildRow(const Guild& guild, RowPlace place, float nameEnd, Node* mark) {
    // A player without a guild has the number 0, so the first test keeps a guild numbered 0 from
    // passing as theirs.
    const bool isMine = guild.getNo() > 0 && guild.getNo() == myGuildNo();
    NinePatch* row = makeListRow(place, isMine ? "list_bg7_2.png" : "list_bg7.png");
    const float middle = row->getHeight() / 2;
    // The left edge moves along as parts are added. With a mark the emblem's middle is at 24 + 19
    // = 43 and the name starts at 67; without one they are at 24 and 48.
    float left = GAP;
    if (mark) {
        addAt(row, mark, {MARK_ROOM / 2 + 1, middle});
        left = MARK_ROOM;
    }
    addAt(row, makeShiningEmblem(guild, EMBLEM_HEIGHT), {left + EMBLEM_ROOM / 2, middle});
    left += EMBLEM_ROOM + GAP;
    Label* name = makeLabel(guild.getName(), 10, WHITE, SHADOW_MEDIUM);
    // With a mark and a nameEnd of 160 the name gets 160 - 67 - 5 = 88, and is fitted to that.
    fitWidth(name, nameEnd - left - GAP);
    addAt(row, name, {left, middle + 2}, ANCHOR_BOTTOM_LEFT);
    addAt(row, makeLabel("Guild LV " + std::to_string(guild.getLevel()), 9, WHITE, SHADOW_SMALL, FONT_NUMBER),
          {left, middle - 2}, ANCHOR_TOP_LEFT);
    return row;
}

void addMemberCount(Node* row, const Guild& guild) {
    const float left = row->getWidth() - MEMBER_COUNT_ROOM;
    // The caption stands 2 above this point and the numbers 2 below it, so they stay 4 apart
    // whatever the row's height.
    const Vec2 middle{left + MEMBER_COUNT_ROOM / 2, row->getHeight() / 2};
    addSeparator(row, left);
    addAt(row, makeLabel(text("guildMembers"), 8, COLOR_CHARCOAL, {}), middle + Vec2{0, 2}, ANCHOR_BOTTOM);
    addAt(row, makeLabel(text("0639", guild.getPeopleCount(), guild.getMaxPeopleCount()), 8.5f, COLOR_CHARCOAL, {}),
          middle - Vec2{0, 2}, ANCHOR_TOP);
}

Node* makeShiningEmblem(const Guild& guild, float height) {
    Node* box = Node::create();
    // The box is as large as the emblem's height and leaves out the light, which reaches beyond
    // it. At a height of 33 the light is about 43 high.
    box->setContentSize({height, height});
    Sprite* light = addAt(box, Sprite::create("bg_light.png"), centreOf(box));
    light->setScale(height * LIGHT_SIZE / light->getHeight());
    // Half a turn takes 25 seconds and is repeated without end, so a full circle takes 50.
    light->runAction(action::repeatForever(action::rotateBy(LIGHT_TURN_SECONDS, 180)));
    Sprite* emblem = addAt(box, makeEmblemPicture(guild), centreOf(box));
    emblem->setScale(height / emblem->getHeight());
    return box;
}

}  // namespace game
