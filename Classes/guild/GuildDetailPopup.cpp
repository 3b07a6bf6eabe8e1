/*
 * Shows a card about one guild, with a button to ask for membership if the player may join. The
 * panel is built empty, ask() requests the details by the guild's number, and onDetail() fills the
 * card once. The join button sends the second request, whose answer closes the card whatever it
 * says. Answers for other guilds are dropped before they reach a handler.
 */
#include "guild/GuildDetailPopup.h"

#include <utility>

#include "constants/Colours.h"
#include "constants/PushKeys.h"
#include "core/Texts.h"
#include "guild/GuildRow.h"
#include "model/Me.h"
#include "network/GuildRequests.h"
#include "toolkit/Alert.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

constexpr float WIDTH = 200;
constexpr float HEIGHT = 210;
constexpr float JOIN_ROOM = 20;
constexpr Size JOIN_BUTTON{75, 25};
constexpr float TEXT_LEFT = 70;
constexpr float EMBLEM_HEIGHT = 46;
constexpr float FACT_STEP = 16;
constexpr Size INTRO{WIDTH - 30, 54};

}  // namespace

bool GuildDetailPopup::init(int guildNo, GuildCard card) {
    _guildNo = guildNo;
    // The caller has to allow it and the player must be in no guild, which is a number of 0 or
    // less. build() and onDetail() both follow this flag, one for the room and one for the button.
    _mayJoin = card == GuildCard::MayJoin && myGuildNo() <= 0;
    return Popup::init();
}

void GuildDetailPopup::build() {
    // The panel is 210 high, or 230 with the join button.
    makePanel({.size = {WIDTH, HEIGHT + (_mayJoin ? JOIN_ROOM : 0)}, .picture = "popup4.png"});
}

void GuildDetailPopup::ask() {
    // A filled card needs no second request.
    if (!_isFilled) request::getGuildDetail(_guildNo);
}

// The answer to a request to join closes the card.
void GuildDetailPopup::onClickClose() {
    // While the request to join is waiting, a click on close does nothing.
    if (!isWaiting(KEY_REQUEST_JOIN_GUILD)) removeFromParent();
}

void GuildDetailPopup::addHead(const Guild& guild) {
    // Places are measured from the upper edge, so the head and the facts sit alike on both heights
    // of the panel.
    const float top = getPanel()->getHeight();
    addAt(getPanel(), makeShiningEmblem(guild, EMBLEM_HEIGHT), {38, top - 42});
    Label* name = makeLabel(guild.getName(), 11, COLOR_GOLD, SHADOW_MEDIUM, FONT_BOLD);
    // Leaves 200 - 70 - 25 = 105 for the name.
    fitWidth(name, WIDTH - TEXT_LEFT - 25);
    addAt(getPanel(), name, {TEXT_LEFT, top - 30}, ANCHOR_LEFT);
    addAt(getPanel(), makeLabel("Guild LV " + std::to_string(guild.getLevel()), 10, WHITE, SHADOW_MEDIUM, FONT_NUMBER),
          {TEXT_LEFT, top - 46}, ANCHOR_LEFT);
}

void GuildDetailPopup::addFacts(const Guild& guild) {
    const std::pair<const char*, std::string> facts[] = {
        {"0237", guild.getMasterName()},
        {"guildMembers", text("0639", guild.getPeopleCount(), guild.getMaxPeopleCount())},
        {"0263", text("0640", static_cast<double>(guild.getMinTaxRate()))},
        {"0264", guild.getFoundingDate()},
    };
    // On a panel 210 high the facts stand at 138, 122, 106 and 90, and `y` ends at 74. The box for
    // the intro then reaches from 79 down to 25. On a panel 230 high it ends at 45, above the join
    // button, whose upper edge is at 37. Another fact or a larger step would need more height.
    float y = getPanel()->getHeight() - 72;
    for (const auto& [key, value] : facts) {
        Node* line = sideBySide({makeLabel(text(key) + ":", 8, COLOR_SILVER), makeLabel(value, 8.5f)}, 4);
        fitWidth(line, WIDTH - TEXT_LEFT - 10);
        addAt(getPanel(), line, {TEXT_LEFT, y}, ANCHOR_LEFT);
        y -= FACT_STEP;
    }
    NinePatch* box =
        addAt(getPanel(), NinePatch::create("list_bg3_2.png", INTRO), {WIDTH / 2, y + FACT_STEP / 2 - 3}, ANCHOR_TOP);
    addAt(box, makeParagraph(guild.getIntro(), 8.5f, COLOR_CHARCOAL, INTRO.width - 16), {8, INTRO.height / 2},
          ANCHOR_LEFT);
}

void GuildDetailPopup::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<GuildDetailPopup> REPLIES[] = {
        {KEY_GET_GUILD_DETAIL, &GuildDetailPopup::onDetail, &GuildDetailPopup::onNoDetail},
        {KEY_REQUEST_JOIN_GUILD, &GuildDetailPopup::onJoinAnswer, &GuildDetailPopup::onJoinAnswer},
    };
    // Another card may have been closed before its answer.
    if (message.mayAnswer("guildNo", _guildNo)) answer(this, REPLIES, message);
}

// Whoever is taken into a guild meanwhile looks for none.
void GuildDetailPopup::onNotification(const ServerMessage& message) {
    if (message.is(KEY_ACCEPT_GUILD_CHARACTER)) removeFromParent();
}

void GuildDetailPopup::onDetail(const ServerMessage& message) {
    // Sets the flag and tests its old value in one step. A second answer with the details would
    // otherwise lay all labels over the first ones.
    if (std::exchange(_isFilled, true)) return;
    const JsonView json = message["guild"];
    Guild* guild = Guild::create(json);
    // The master's name is read from "c_name" and has to be set before addFacts() shows it.
    guild->setMasterName(json["c_name"].asText());
    addHead(*guild);
    addFacts(*guild);
    if (!_mayJoin) return;
    RVKControlButton* join = makeButton({.picture = "button3.png",
                                         .size = JOIN_BUTTON,
                                         .text = text("0265"),
                                         .fontSize = 10,
                                         .onClick = [this](const RefPtr<Control>& button) {
                                             // The request goes out only if startWaiting() agrees,
                                             // and onClickClose() asks for the same key.
                                             if (startWaiting(this, KEY_REQUEST_JOIN_GUILD, button))
                                                 request::requestJoinGuild(_guildNo);
                                         }});
    addAt(getPanel(), join, {WIDTH / 2, 12}, ANCHOR_BOTTOM);
}

void GuildDetailPopup::onNoDetail(const ServerMessage& message) {
    showRefusal(message);
    removeFromParent();
}

void GuildDetailPopup::onJoinAnswer(const ServerMessage& message) {
    // Serves acceptance and refusal alike, since the server's text tells the player which it is.
    showMessage(message.getText());
    removeFromParent();
}

}  // namespace game
