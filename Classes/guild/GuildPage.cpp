/*
 * Gives the guild pages their common look and closes the building when the player's guild has
 * changed. Each page notes the guild number it was created with and compares it with the present
 * one upon news, a refresh or a reconnect. An overlay leaves this to the page below it, so that
 * the building is not left twice.
 */
#include "guild/GuildPage.h"

#include <utility>

#include "constants/Colours.h"
#include "constants/PushKeys.h"
#include "core/Texts.h"
#include "model/StructureNo.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"
#include "village/MenuLayer.h"
#include "village/VillageScene.h"

namespace game {
namespace {

constexpr Size CLOSE{60, 24};
constexpr Size HEADING{345, 18};

}  // namespace

void GuildPage::onNotification(const ServerMessage& message) {
    if (message.is(KEY_EXILE_GUILD_MY_CHARACTER) || message.is(KEY_ACCEPT_GUILD_CHARACTER)) leaveWithGuild();
}

// Where the player has founded or left a guild, the page on which they did so tells them first.
void GuildPage::refreshNews() {
    if (!findChild<GuildOverlay>()) leaveWithGuild();
}

void GuildPage::leaveWithGuild() {
    // The new number is stored before leaving, so a second message finds no difference and does
    // nothing. From 0 to 7 the building closes and opens again; from 7 to 0 it just closes.
    if (std::exchange(_guildNo, myGuildNo()) != myGuildNo()) leaveGuildBuilding(this, myGuildNo() != 0);
}

void GuildPage::onReconnect() {
    if (myGuildNo() != _guildNo) {
        // After a reconnect the building opens again even for a player who now has no guild. If
        // the number is the same, the page merely asks for fresh data.
        leaveGuildBuilding(this, true);
    } else {
        ask();
    }
}

void GuildPage::needsGuild() {
    if (myGuildNo() == 0) addAt(getFrame(), makeLabel(text("0196"), 12), centreOf(getFrame()));
}

void GuildPage::addHeading(float y, const std::string& text) {
    const Vec2 place{getFrame()->getWidth() / 2, y};
    addAt(getFrame(), NinePatch::create("info_bg2.png", HEADING), place);
    Label* label = makeLabel(text, 8.5f, COLOR_CREAM);
    // Leaves 20 free at each end of the ribbon: 345 - 40 = 305 for the text.
    fitWidth(label, HEADING.width - 40);
    addAt(getFrame(), label, place);
}

Label* GuildPage::addNote(float y, const std::string& text) {
    return addAt(getFrame(), makeLabel(text, 8.5f, COLOR_SILVER), {24, y}, ANCHOR_BOTTOM_LEFT);
}

void GuildOverlay::onEnter() {
    GuildPage::onEnter();
    // Keeps touches from reaching the page that lies below.
    setSwallowsTouches(true);
}

void GuildOverlay::makeOverlay(const std::string& title, const std::string& heading) {
    makeFrame(title);
    // The panel ends at 42 + 180 = 222, which puts the heading at 233.
    addHeading(PANEL.maxY() + 11, heading);
    RVKControlButton* close = makeButton(
        {.picture = "button2.png", .size = CLOSE, .text = text("0198"), .onClick = [this] { removeFromParent(); }});
    addAt(getFrame(), close, {getFrame()->getWidth() - 14, BUTTON_Y}, ANCHOR_RIGHT);
    takeBackKey(close);
}

void leaveGuildBuilding(const Node* page, bool reopens) {
    // The page may stand outside a menu, and the village may not be found; either step is then
    // left out.
    if (MenuLayer* menu = MenuLayer::around(page)) menu->close();
    VillageScene* village = VillageScene::find();
    if (reopens && village) village->goToStructure(STRUCTURE_GUILD);
}

}  // namespace game
