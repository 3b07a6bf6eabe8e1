/*
 * Draws a card with one guild member's facts and, when the viewer is the master, buttons that
 * change the member's rank or expel them. Each button goes through offer, which asks the player
 * first and sends the request only if startWaiting agrees. Both kinds of reply end in onChanged,
 * which passes the server's text on to the asker and then closes the card if the reply can belong
 * to this member. Closing removes the whole CharacterPopup above the card, not the card alone.
 */
#include "guild/GuildPeopleDetailLayer.h"

#include <algorithm>
#include <utility>

#include "constants/Colours.h"
#include "constants/PushKeys.h"
#include "core/Texts.h"
#include "growth/CharacterPopup.h"
#include "model/Guild.h"
#include "network/GuildRequests.h"
#include "toolkit/Alert.h"
#include "toolkit/Layout.h"
#include "toolkit/Reply.h"

namespace game {
namespace {

constexpr Size PANEL{185, 265};
// Runs from x 11 to 174 and from y 13 to 230 in the panel, which leaves 11 free at either side and
// 35 above for the title strip.
constexpr Rect CARD{{11, 13}, {PANEL.width - 22, 217}};
constexpr Size MENU{148, 102};
constexpr float MARGIN = 10;
constexpr Size RANK_BUTTON{126, 24};
constexpr Size EXPEL_BUTTON{80, 22};

}  // namespace

bool GuildPeopleDetailLayer::init(Node* asker, GuildMember member, bool amMaster, std::function<void()> onChanged) {
    // The members are filled before Screen::init, so whatever that sets off finds them in place.
    _asker = asker;
    _member = std::move(member);
    _amMaster = amMaster;
    _onChanged = std::move(onChanged);
    if (!Screen::init()) return false;
    setContentSize(PANEL);
    return true;
}

// The sheet beside it takes touches as well.
void GuildPeopleDetailLayer::onEnter() {
    Screen::onEnter();
    setSwallowsTouches(false);
}

void GuildPeopleDetailLayer::build() {
    NinePatch* panel = addAt(this, NinePatch::create("popup1.png", PANEL), {}, ANCHOR_BOTTOM_LEFT);
    addTitleStrip(panel, text("0232"));
    addFacts(panel);
    addMenu(panel);
}

// With the sheet that it stands beside.
void GuildPeopleDetailLayer::close() {
    // Climbs to the nearest CharacterPopup and removes it. The return has to follow at once,
    // because the removal may destroy both the popup and this card, and the loop would go on to
    // read node. Without such an ancestor nothing is removed.
    for (Node* node = getParent(); node; node = node->getParent()) {
        if (!dynamic_cast<CharacterPopup*>(node)) continue;
        node->removeFromParent();
        return;
    }
}

void GuildPeopleDetailLayer::addFacts(Node* panel) {
    NinePatch* card = addAt(panel, NinePatch::create("list_bg3.png", CARD.size), CARD.origin, ANCHOR_BOTTOM_LEFT);
    // Six less each way around the same centre, 157 by 211 in 163 by 217, so 3 of the outer
    // picture show on each side.
    addAt(card, NinePatch::create("list_bg3_2.png", {CARD.size.width - 6, CARD.size.height - 6}), centreOf(card));
    const auto makeFact = [](const std::string& fact) { return makeLabel(fact, 8.5f, COLOR_CHARCOAL, {}); };
    // The column hangs from its top left corner, so a long message grows downwards. It wraps at
    // 163 - 20 = 143, which keeps the same margin on the right as on the left.
    addAt(card,
          oneBelowAnother({makeRankBadge(_member.permission), makeFact(text("0636", _member.joinDate)),
                           makeFact(text("0637", _member.presence.lastSeen)),
                           makeLabel(text("0233"), 9, COLOR_CHARCOAL, {}, FONT_BOLD),
                           makeParagraph(_member.message, 8.5f, COLOR_DARK_GREY, CARD.size.width - 2 * MARGIN)},
                          5),
          {MARGIN, CARD.size.height - MARGIN}, ANCHOR_TOP_LEFT);
}

void GuildPeopleDetailLayer::addMenu(Node* panel) {
    // The menu's lower edge is at 13 + 8 = 21, so it covers y 21 to 123 of the panel. The order of
    // 1 draws it over the card.
    const Vec2 place{PANEL.width / 2, CARD.minY() + 8};
    NinePatch* menu = addAt(panel, NinePatch::create("list_bg3_3 copy.png", MENU), place, ANCHOR_BOTTOM, 1);
    const Vec2 top{MENU.width / 2, MENU.height - 4};
    addAt(menu, makeLabel("MENU", 9, COLOR_SILVER, {}, FONT_NUMBER), top, ANCHOR_TOP);
    // A member without rank gets no buttons even from the master, and that reason is the one shown
    // when both apply.
    if (_member.permission == GUILD_NO_RANK || !_amMaster) {
        Label* reason = makeLabel(text(_member.permission == GUILD_NO_RANK ? "0234" : "0240"), 8, COLOR_SILVER);
        fitWidth(reason, MENU.width - 10);
        addAt(menu, reason, centreOf(menu));
        return;
    }
    const bool isOfficer = _member.permission == GUILD_OFFICER;
    // Promotion means the next rank number up, so the rank constants have to follow one another
    // without gaps. The rows are 27 apart with buttons 24 high, which leaves 3 between them.
    addRankButton(menu, top.y - 24, _member.permission + 1, "0236", isOfficer ? "0242" : "0241");
    if (isOfficer) addRankButton(menu, top.y - 51, GUILD_MEMBER, "0238", "0243");
    // Copied out so that the closure that sends the request carries just the number and needs
    // nothing from the card.
    const int no = _member.character->getNo();
    addAt(menu,
          makeButton({.picture = "button2.png",
                      .size = EXPEL_BUTTON,
                      .text = text("0239"),
                      .onClick =
                          [this, no] {
                              offer("0244", KEY_EXILE_GUILD_CHARACTER, [no] { request::exileGuildCharacter(no); });
                          }}),
          {top.x, 5}, ANCHOR_BOTTOM);
}

void GuildPeopleDetailLayer::addRankButton(Node* menu, float y, int permission, const char* textKey,
                                           const char* questionKey) {
    const int no = _member.character->getNo();
    // No text is given here, because the caption is put together below from three labels that set
    // the rank off in another colour.
    RVKControlButton* button =
        makeButton({.picture = "button3.png", .size = RANK_BUTTON, .onClick = [this, permission, questionKey, no] {
                        offer(questionKey, KEY_EDIT_GUILD_PEOPLE_PERMISSION,
                              [no, permission] { request::editGuildPeoplePermission(no, permission); });
                    }});
    const std::string rank = Guild::getPermissionName(permission);
    const std::string words = text(textKey, rank);
    // The blank before the rank goes with it: labels drop those at their end.
    const size_t start = std::min(words.find(rank), words.find(" " + rank));
    // In "to Officer now" the rank starts at 3 and its blank at 2, so start is 2 and end is 10,
    // and the pieces are "to", " Officer" and " now". If the rank opens the text, the search with
    // the blank finds nothing and yields the largest size_t, so min keeps 0. The text has to
    // contain the rank.
    const size_t end = words.find(rank) + rank.size();
    addCaptionRow(button,
                  {makeLabel(words.substr(0, start), 9), makeLabel(words.substr(start, end - start), 9, COLOR_CREAM),
                   makeLabel(words.substr(end), 9)},
                  0);
    addAt(menu, button, {MENU.width / 2, y});
}

// The request key is kept as a bare pointer until the player has answered, so callers must pass
// strings that last, such as constants.
void GuildPeopleDetailLayer::offer(const char* questionKey, const char* request, std::function<void()> send) {
    askPlayer(this, text(questionKey), [this, request, send = std::move(send)] {
        if (startWaiting(this, request)) send();
    });
}

void GuildPeopleDetailLayer::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<GuildPeopleDetailLayer> REPLIES[] = {
        {KEY_EDIT_GUILD_PEOPLE_PERMISSION, &GuildPeopleDetailLayer::onChanged},
        {KEY_EXILE_GUILD_CHARACTER, &GuildPeopleDetailLayer::onChanged},
    };
    answer(this, REPLIES, message);
}

// Whoever is thrown out, or gets another rank, has no use for the card as it stands.
void GuildPeopleDetailLayer::onNotification(const ServerMessage& message) {
    if (message.is(KEY_EXILE_GUILD_MY_CHARACTER) || message.is(KEY_CHANGED_GUILD_PERMISSION)) close();
}

void GuildPeopleDetailLayer::onChanged(const ServerMessage& message) {
    // Has to come before close, which can take this card down together with _asker and _onChanged.
    showMessage(_asker, message.getText(), _onChanged);
    if (message.mayAnswer("request_cNo", _member.character->getNo())) close();
}

}  // namespace game
