/*
 * Shows the player's guild with its emblem, level, facts and skills, or an offer to found one.
 * Without a guild build() draws the whole page at once and ask() sends nothing. With one, the page
 * stays bare until onGuild() has read the reply into _guild and _amMaster, which showGuild() and
 * its helpers then draw from. Each later reply replaces the guild and redraws it, while a new tax
 * rate changes just its label. The settings, the emblem and the founding of a guild open as
 * overlays above this page.
 */
#include "guild/GuildInfoLayer.h"

#include "constants/Colours.h"
#include "constants/PushKeys.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "engine/render/Sprite.h"
#include "guild/GuildCreateLayer.h"
#include "guild/GuildMember.h"
#include "guild/GuildRow.h"
#include "guild/GuildSettingLayer.h"
#include "model/GameData.h"
#include "model/Me.h"
#include "network/GuildRequests.h"
#include "toolkit/GaugeLayer.h"
#include "toolkit/GreyscaleSprite.h"
#include "toolkit/Layout.h"
#include "toolkit/Price.h"

namespace game {
namespace {

constexpr Rect HEAD{{14, 183}, {345, 60}};
constexpr float EMBLEM_ROOM = 62;
constexpr float EMBLEM_HEIGHT = 42;
// The facts take what the emblem leaves of the head: 345 - 62 - 4 = 279 wide and 60 - 8 = 52 high.
// DIVIDER halves that at 139.5.
constexpr Rect FACTS{{EMBLEM_ROOM, 4}, {HEAD.size.width - EMBLEM_ROOM - 4, HEAD.size.height - 8}};
constexpr float DIVIDER = FACTS.size.width * 0.5f;
constexpr float GAP = 7;
constexpr float LINE = 14;
constexpr Size SETTINGS_BUTTON{46.5f, 18};
constexpr Size CREATE_BUTTON{92, 27};

constexpr float HEADING_Y = 172;
constexpr Rect SKILLS{{20, 16}, {333, 145}};
constexpr float SKILL_HEIGHT = 39;
constexpr float SKILL_NAME_END = 140;

Label* makeFact(const std::string& text) {
    return makeLabel(text, 8.5f, COLOR_CHARCOAL, {});
}

// A skill is open from its own level on: one of level 5 is grey at guild level 4 and coloured at
// 5. The level comes in as a parameter because this function knows nothing of the page.
Node* makeSkillRow(const GuildSkillInfo& skill, RowPlace place, int guildLevel) {
    const bool isOpen = guildLevel >= skill.level;
    const Color3B color = isOpen ? WHITE : COLOR_GREY;
    NinePatch* row = makeListRow(place, isOpen ? "list_bg3.png" : "list_bg4.png");
    const float middle = row->getHeight() / 2;
    // The picture goes by the row's index, not by the skill: index 0 takes skill_guild_1.png. Each
    // index needs its picture, and a changed order of the skills changes which picture they get.
    const std::string picture = "skill_guild_" + std::to_string(place.index + 1) + ".png";
    Sprite* icon = isOpen ? Sprite::create(picture) : makeGreyscaleSprite(picture);
    addAt(row, icon, {22, middle})->setScale(0.85f);

    Label* name = makeLabel(skill.name, 9.5f, color);
    // Name and state start at 42 and stop 4 before the separator, which leaves 140 - 42 - 4 = 94
    // for each.
    fitWidth(name, SKILL_NAME_END - 42 - 4);
    addAt(row, name, {42, middle + 1}, ANCHOR_BOTTOM_LEFT);
    Label* state =
        makeLabel(isOpen ? text("0259") : text("0633", skill.level), 7.5f, isOpen ? COLOR_LEAF_GREEN : COLOR_GREY);
    fitWidth(state, SKILL_NAME_END - 42 - 4);
    addAt(row, state, {42, middle - 2}, ANCHOR_TOP_LEFT);
    addSeparator(row, SKILL_NAME_END);
    addAt(row, makeParagraph(skill.desc, 8.5f, color, row->getWidth() - SKILL_NAME_END - 2 * GAP),
          {SKILL_NAME_END + GAP, middle}, ANCHOR_LEFT);
    return row;
}

}  // namespace

void GuildInfoLayer::build() {
    makeFrame(text("0194"));
    // With a guild nothing is drawn yet, since its data come with the reply to ask().
    if (myGuildNo() == 0) showNoGuild();
}

void GuildInfoLayer::ask() {
    if (myGuildNo() != 0) request::getGuildInfo();
}

// --- What it shows ---

void GuildInfoLayer::showNoGuild() {
    NinePatch* head = addAt(getFrame(), NinePatch::create("list_bg3.png", HEAD.size), HEAD.origin, ANCHOR_BOTTOM_LEFT);
    addAt(head, Sprite::create("emblem_bg.png"), {EMBLEM_ROOM / 2, HEAD.size.height / 2})->setScale(0.8f);
    NinePatch* box = addAt(head, NinePatch::create("list_bg3_2.png", FACTS.size), FACTS.origin, ANCHOR_BOTTOM_LEFT);
    const Vec2 middle = centreOf(box);
    addAt(box, makeFact(text("0253")), {DIVIDER / 2, middle.y});
    addSeparator(box, DIVIDER);
    // The centre of the right half: (139.5 + 279) / 2 = 209.25.
    const float right = (DIVIDER + FACTS.size.width) / 2;
    addAt(box, makeFact(text("0254")), {right, middle.y + 17});
    const int64_t price = gameData().getGameConfig().createGuildPrice;
    addAt(box,
          makePriceButton({.picture = "button3.png",
                           .size = CREATE_BUTTON,
                           .onClick = [this] { openOver(this, GuildCreateLayer::create()); }},
                          Currency::Gold, price),
          {right, middle.y - 7});
    addHeading(HEADING_Y, text("0257"));
    addAt(getFrame(), NinePatch::create("info_bg.png", SKILLS.size), SKILLS.origin, ANCHOR_BOTTOM_LEFT);
    addAt(getFrame(), makeLabel(text("0255"), 10, COLOR_SILVER), {SKILLS.midX(), SKILLS.midY()});
}

void GuildInfoLayer::showGuild() {
    // This runs again for each reply to getGuildInfo. Taking the old head away removes the emblem,
    // gauge, labels and buttons in it, which would otherwise pile up under the new ones.
    if (_head) _head->removeFromParent();
    _head = addAt(getFrame(), NinePatch::create("list_bg3.png", HEAD.size), HEAD.origin, ANCHOR_BOTTOM_LEFT);
    addEmblem(_head);
    NinePatch* box = addAt(_head, NinePatch::create("list_bg3_2.png", FACTS.size), FACTS.origin, ANCHOR_BOTTOM_LEFT);
    addProgress(box);
    addSeparator(box, DIVIDER);
    addFacts(box);
    showSkills();
}

void GuildInfoLayer::addEmblem(Node* head) {
    // The button covers the whole emblem area, not just the picture. It reads _guild and _amMaster
    // when pressed, so the overlay gets the values of the latest reply.
    RVKControlButton* emblem = makeButton({.size = {EMBLEM_ROOM, HEAD.size.height}, .onClick = [this] {
                                               openOver(this, GuildCreateLayer::create(_guild, _amMaster));
                                           }});
    addAt(emblem, makeShiningEmblem(*_guild, EMBLEM_HEIGHT), centreOf(emblem) + Vec2{0, 3});
    Label* hint = addAt(emblem, makeLabel("touch!", 7, WHITE, SHADOW_MEDIUM), {EMBLEM_ROOM / 2, 8}, ANCHOR_CENTER, 1);
    // One round lasts 1.4 seconds: half a second shown, 0.2 fading out, half a second hidden, 0.2
    // fading in.
    hint->runAction(action::repeatForever(
        action::sequence({action::delay(0.5f), action::fadeOut(0.2f), action::delay(0.5f), action::fadeIn(0.2f)})));
    addAt(head, emblem, {0, 0}, ANCHOR_BOTTOM_LEFT);
}

void GuildInfoLayer::addProgress(Node* box) {
    const float top = FACTS.size.height - 10;
    Label* name = makeLabel(_guild->getName(), 10.5f, COLOR_CHARCOAL, {}, FONT_BOLD);
    Label* level = makeLabel("Guild LV " + std::to_string(_guild->getLevel()), 9, COLOR_CHARCOAL, {}, FONT_NUMBER);
    addAt(box, name, {GAP, top}, ANCHOR_LEFT);
    addAt(box, level, {GAP, top - LINE - 1}, ANCHOR_LEFT);
    Node* title = addAt(box, makeLabel("EXP", 7.5f, COLOR_DARK_GREY, {}, FONT_NUMBER), {GAP, 9}, ANCHOR_LEFT);

    const auto& steps = gameData().getGuildExpList();
    // The level is the index of the experience its next step needs, held inside the list. With 10
    // steps, level 3 reads steps[3], level 12 reads steps[9] and a negative level reads steps[0].
    // For an empty list size() - 1 wraps round to a huge number, so the result must not be used as
    // an index then; the check at .maximum sees to that.
    const size_t next = std::min(static_cast<size_t>(std::max(0, _guild->getLevel())), steps.size() - 1);
    // The gauge starts behind the title, however wide its text turns out, and ends GAP before the
    // divider.
    const float left = title->getBoundingBox().maxX() + 4;
    addAt(box,
          GaugeLayer::create({.size = {DIVIDER - left - GAP, 8},
                              .color = GAUGE_BLUE,
                              .number = NUMBER_CENTER,
                              .value = _guild->getExp(),
                              .maximum = steps.empty() ? _guild->getExp() : steps[next]}),
          {left, 9}, ANCHOR_LEFT);
}

void GuildInfoLayer::addFacts(Node* box) {
    const float left = DIVIDER + GAP;
    const float top = FACTS.size.height - 10;
    // Kept so that onMinTaxRate() can change the text without drawing the head anew. It belongs to
    // _head and has to be set again whenever that is replaced.
    _taxLabel =
        addAt(box, makeFact(text("0638", static_cast<double>(_guild->getMinTaxRate()))), {left, top}, ANCHOR_LEFT);
    addAt(box, makeFact(text("0237") + ": " + _guild->getMasterName()), {left, top - LINE - 1}, ANCHOR_LEFT);
    addAt(box, makeFact(text("0229") + text("0827", _guild->getPeopleCount(), _guild->getMaxPeopleCount())),
          {left, top - 2 * LINE - 2}, ANCHOR_LEFT);
    // What follows is for the master alone; a fact for everybody has to be added above this line.
    if (!_amMaster) return;
    addAt(box,
          makeButton({.picture = "button3s.png",
                      .size = SETTINGS_BUTTON,
                      .text = text("0256"),
                      .fontSize = 8,
                      .onClick = [this] { openOver(this, GuildSettingLayer::create(GuildSettings::OfMaster)); }}),
          {FACTS.size.width - 4, 4}, ANCHOR_BOTTOM_RIGHT);
}

void GuildInfoLayer::showSkills() {
    // The heading sits on the frame, not in _head, so it outlives a redraw. It is added before the
    // first list exists and not again.
    if (!getList()) addHeading(HEADING_Y, text("0257"));
    // makeList() is called for every reply because the rows hold the guild level as a copy: a
    // guild that has risen needs a new row maker to show its newly opened skills.
    makeList<GuildSkillInfo>(
        SKILLS.size.height, &gameData().getGuildSkills(),
        {.makeRow = [guildLevel = _guild->getLevel()](
                        const GuildSkillInfo& skill, RowPlace place) { return makeSkillRow(skill, place, guildLevel); },
         .lastFirst = true,
         .rowHeight = SKILL_HEIGHT});
}

// --- What the server answers ---

void GuildInfoLayer::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<GuildInfoLayer> REPLIES[] = {
        {KEY_GET_GUILD_INFO, &GuildInfoLayer::onGuild, &GuildInfoLayer::ignore},
        {KEY_EDIT_GUILD_MIN_TAX_RATE, &GuildInfoLayer::onMinTaxRate, &GuildInfoLayer::ignore},
        {KEY_UPDATE_GUILD_PEOPLE, &GuildInfoLayer::onChange},
    };
    answer(this, REPLIES, message);
}

void GuildInfoLayer::onGuild(const ServerMessage& message) {
    const JsonView json = message["guild"];
    _guild = Guild::create(json);
    // Cleared before the search, so that a player who has handed over the lead loses the settings
    // button with the next reply.
    _amMaster = false;
    for (const JsonView member : json["g_peopleList"]) {
        // The master is known just from the list of members. If none has that rank, no name is set
        // and _amMaster stays false.
        if (member["g_permission"].asInt() != GUILD_MASTER) continue;
        _guild->setMasterName(member["c_name"].asText());
        const Character* me = myCharacter();
        // Without a character of one's own there is nobody to compare with, and the player does
        // not count as master.
        _amMaster = me && me->getNo() == member["c_no"].asInt();
    }
    // Comes last, as the facts and the emblem read the master's name and _amMaster.
    showGuild();
}

void GuildInfoLayer::onMinTaxRate(const ServerMessage& message) {
    // _guild and _taxLabel are first set in the same run of onGuild(), so a guild here means that
    // the label exists too.
    if (!_guild) return;
    _guild->setMinTaxRate(message["minTaxRate"].asFloat());
    _taxLabel->setText(text("0638", static_cast<double>(_guild->getMinTaxRate())));
}

// Somebody has come or gone, or leads the guild now.
void GuildInfoLayer::onChange(const ServerMessage&) {
    // Before the first reply there is no guild on show to bring up to date.
    if (_guild) ask();
}

}  // namespace game
