/*
 * Shows a notice bubble and an online count, each made anew from the current model whenever its
 * refresh is called. A null pointer means that the part is not on show; the two refreshes do not
 * depend on each other.
 */
#include "village/MapGuildSign.h"

#include <algorithm>
#include <string>

#include "engine/render/Sprite.h"
#include "model/Character.h"
#include "model/Guild.h"
#include "model/Me.h"
#include "model/Player.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "village/SpeechBubble.h"

namespace game {
namespace {

constexpr float NOTICE_BOTTOM = 35;
constexpr int NOTICE_TEXT_WIDTH = 150;
// The building stands at the left edge of what a player sees first, so most of the bubble is on its other side.
constexpr float ARROW = 0.35f;
constexpr Vec2 COUNT_PLACE{2, -52};

}  // namespace

void MapGuildSign::refreshNotice() {
    if (_notice) _notice->removeFromParent();
    // Cleared before the early return below, or the next refresh would touch a node that has
    // already been removed.
    _notice = nullptr;
    const Character* me = myCharacter();
    const Guild* guild = me ? me->getGuild() : nullptr;
    if (!guild || guild->getNo() == 0 || guild->getNotice().empty()) return;
    // The same share places the arrow and anchors the bubble, so the arrow's tip stays above the
    // building however wide the text is.
    _notice =
        addAt(this, makeSpeechBubble(guild->getNotice(), NOTICE_TEXT_WIDTH, ARROW), {0, NOTICE_BOTTOM}, {ARROW, 0});
}

void MapGuildSign::refreshPeopleCount() {
    if (_peopleCount) _peopleCount->removeFromParent();
    _peopleCount = nullptr;
    const auto& people = player().getGuildPeopleList();
    // Counts everyone online, on whatever channel.
    const auto online = std::ranges::count_if(people, [](const GuildPerson& person) { return person.isOnline; });
    if (online == 0) return;
    _peopleCount = addAt(this, Sprite::create("guild_bg3.png"), COUNT_PLACE);
    addAt(_peopleCount, makeLabel(std::to_string(online), 8, WHITE, SHADOW_SMALL, FONT_NUMBER),
          {_peopleCount->getWidth() * 0.55f, _peopleCount->getHeight() / 2});
}

}  // namespace game
