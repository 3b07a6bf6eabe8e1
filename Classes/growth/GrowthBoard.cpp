/*
 * Runs the cycle that a board of skills or talents shares: ask for the data, draw the player's
 * character, and draw again after a choice or a reply. Every redraw goes through refresh, which
 * throws the old board away and lets the derived class fill an empty one. The choice is kept
 * outside that board, so it survives the redraw. Without a character the frame stays empty and
 * replies are ignored.
 */
#include "growth/GrowthBoard.h"

#include "constants/Colours.h"
#include "core/Screens.h"
#include "core/Texts.h"
#include "engine/render/Sprite.h"
#include "growth/CharacterTitle.h"
#include "model/Character.h"
#include "model/Me.h"
#include "model/Player.h"
#include "network/CharacterInfoRequests.h"
#include "toolkit/Alert.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "village/MenuLayer.h"

namespace game {
namespace {

Character* me() {
    return myCharacter();
}

}  // namespace

void GrowthBoard::build() {
    makeFrame(me() ? me()->getName() : "", HALF_WIDTH);
    if (me()) addLevelToTitle(getFrame(), *me());
    refresh();
}

void GrowthBoard::ask() {
    request::getCharacterSkillInfo();
}

void GrowthBoard::refresh() {
    if (!me()) return;
    // 0 means that nothing is chosen yet. If getFirstNo has nothing to offer and returns 0 too,
    // the next refresh asks it again.
    if (_chosenNo == 0) _chosenNo = getFirstNo(*me());
    if (_board) _board->removeFromParent();
    _board = addAt(getFrame(), Node::create(), {}, ANCHOR_BOTTOM_LEFT);
    _board->setContentSize(getFrame()->getContentSize());
    showCharacter(_board, *me());
    showChosen(*me());
}

void GrowthBoard::choose(int no) {
    _chosenNo = no;
    refresh();
}

Node* GrowthBoard::findPageBeside() const {
    const MenuLayer* menu = MenuLayer::around(this);
    return menu ? menu->getLeft() : nullptr;
}

Node* GrowthBoard::addSection(Node* board, float top, Size size, const std::string& heading) {
    constexpr float OVERLAP = 4;
    const float x = board->getWidth() / 2;
    Sprite* ribbon = addAt(board, Sprite::create("info_bg2.png"), {x, top}, ANCHOR_TOP, 1);
    addAt(ribbon, makeLabel(heading, 8, COLOR_GOLD, SHADOW_MEDIUM), centreOf(ribbon));
    // The box begins 4 below the ribbon's upper part and is covered there: with top 230 and a
    // ribbon 20 high, its upper edge is at 214. The ribbon's order of 1 keeps it in front.
    return addAt(board, NinePatch::create("info_bg.png", size), {x, top - ribbon->getHeight() + OVERLAP}, ANCHOR_TOP);
}

// --- Replies ---

void GrowthBoard::onNetworkCallback(const ServerMessage& message) {
    static constexpr Reply<GrowthBoard> REPLIES[] = {
        {KEY_GET_CHARACTER_SKILL_INFO, &GrowthBoard::onChange},
        {KEY_UPGRADE_SKILL, &GrowthBoard::onChange},
        {KEY_UPGRADE_ATTRIBUTE, &GrowthBoard::onChange},
        {KEY_RESET_SKILL, &GrowthBoard::onSkillsReset, &GrowthBoard::onNotReset},
    };
    if (me()) answer(this, REPLIES, message);
}

void GrowthBoard::onChange(const ServerMessage&) {
    showChange();
}

void GrowthBoard::onSkillsReset(const ServerMessage& message) {
    // A reply without this field changes nothing on the screen.
    if (!message["skillInit"]) return;
    showChange();
    showMessage(text("0847"));
    // The answer comes back through onChange and draws the board once more.
    request::getCharacterSkillInfo();
}

// The price may have been yesterday's.
void GrowthBoard::onNotReset(const ServerMessage& message) {
    showRefusal(message);
    refresh();
}

void GrowthBoard::showChange() {
    refresh();
    screens().refreshNews();
}

}  // namespace game
