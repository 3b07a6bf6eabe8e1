#include "village/MapGuildSign.h"

#include <algorithm>
#include <cstdlib>
#include <string>

#include "core/UserManager.h"
#include "core/Util.h"
#include "engine/render/NinePatch.h"
#include "engine/render/Sprite.h"
#include "model/Character.h"
#include "model/Guild.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr float NOTICE_BOTTOM = 35;
constexpr int NOTICE_TEXT_WIDTH = 150;
// The building stands at the left edge of what a player sees first, so most of the bubble is on its other side.
constexpr float ARROW = 0.35f;
constexpr Vec2 COUNT_PLACE{2, -52};

// One line of it, with two dots for what is left out.
std::string shorten(const std::string& notice) {
    // Negative when a line feed ends the line.
    const auto fitting = static_cast<size_t>(std::abs(Util::CutHan(notice, NOTICE_TEXT_WIDTH, Util::CUT_WIDTH)));
    return fitting < notice.size() ? notice.substr(0, fitting) + ".." : notice;
}

Node* makeBubble(const std::string& words) {
    Label* label = makeLabel(words, 8);
    auto* middle = NinePatch::create("notification_chat_middle.png");
    middle->setContentSize({label->getWidth(), middle->getOriginalSize().height});
    Node* bubble = sideBySide(
        {Sprite::create("notification_chat_left.png"), middle, Sprite::create("notification_chat_right.png")}, 0);
    addAt(bubble, Sprite::create("notification_chat_arrow.png"), {bubble->getWidth() * ARROW, 1}, ANCHOR_TOP);
    addAt(bubble, label, centreOf(bubble));
    return bubble;
}

}  // namespace

void MapGuildSign::refreshNotice() {
    if (_notice) _notice->removeFromParent();
    _notice = nullptr;
    const Character* me = UserManager::getInstance()->getCharacter();
    const Guild* guild = me ? me->getGuild() : nullptr;
    if (!guild || guild->getNo() == 0 || guild->getNotice().empty()) return;
    _notice = addAt(this, makeBubble(shorten(guild->getNotice())), {0, NOTICE_BOTTOM}, {ARROW, 0});
}

void MapGuildSign::refreshPeopleCount() {
    if (_peopleCount) _peopleCount->removeFromParent();
    _peopleCount = nullptr;
    const auto& people = UserManager::getInstance()->getGuildPeopleList();
    const auto online = std::ranges::count_if(people, [](const GuildPerson& person) { return person.isOnline; });
    if (online == 0) return;
    _peopleCount = addAt(this, Sprite::create("guild_bg3.png"), COUNT_PLACE);
    addAt(_peopleCount, makeLabel(std::to_string(online), 8, WHITE, SHADOW_SMALL, FONT_NUMBER),
          {_peopleCount->getWidth() * 0.55f, _peopleCount->getHeight() / 2});
}

}  // namespace game
