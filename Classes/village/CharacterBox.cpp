/*
 * Shows the player's face and level, name, guild emblem, experience and fatigue in two touchable
 * boxes. init() makes the boxes once with an empty node on each, and refresh() empties and refills
 * those nodes from the current character. The same call adds, updates or removes the bubble for
 * unspent skill points. Touches on the face and the bubble open the character menu through the
 * village, while one on the facts shows a legend that fades away by itself.
 */
#include "village/CharacterBox.h"

#include "constants/Colours.h"
#include "core/DownloadedPicture.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "engine/render/NinePatch.h"
#include "engine/render/Sprite.h"
#include "engine/text/BitmapLabel.h"
#include "model/Character.h"
#include "model/GameData.h"
#include "model/Me.h"
#include "model/StructureNo.h"
#include "toolkit/CharacterFace.h"
#include "toolkit/CountBubble.h"
#include "toolkit/GaugeLayer.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"
#include "village/VillageScene.h"

namespace game {
namespace {

constexpr Size FACE{44, 45};
constexpr Vec2 FACE_PLACE{31, 30.5f};
constexpr Size FACTS{103, 45};
// The middle is at 31 + (44 + 103) / 2 - 8.5 = 96, so the left edge lies at 44.5. The face reaches
// to 53 and thus covers the first 8.5.
constexpr Vec2 FACTS_PLACE{FACE_PLACE.x + (FACE.width + FACTS.width) / 2 - 8.5f, 30};
constexpr float NAME_WIDTH = FACTS.width - 28;

constexpr int MAX_LEVEL = 30;
constexpr int MAX_FATIGUE = 100;

constexpr Size REMINDER{110, 40};
constexpr float REMINDER_TAIL = 7;
constexpr float REMINDER_X = 62;  // clear of the dungeon gate's name
constexpr int SKILL_TAB = 2;

constexpr int TAG_LEGEND = 800;
constexpr Size LEGEND{230, 38};
constexpr int LEGEND_OPACITY = 190;
constexpr float FADE_SECONDS = 0.3f;
constexpr float LEGEND_SECONDS = 4;

GaugeOptions describeExperience(const Character& me) {
    const auto& thresholds = gameData().getCharacterExpList();
    const int level = me.getLevel();
    // Also catches levels that the table doesn't cover, which keeps both indexes below in range.
    // The gauge is then simply full.
    if (level >= MAX_LEVEL || level < 1 || level >= static_cast<int>(thresholds.size()))
        return {.color = GAUGE_BLUE, .number = NUMBER_NONE, .value = 1, .maximum = 1, .title = "MAX LEVEL"};
    // The entry at level - 1 is the experience with which the level began, and the entry at level
    // is where it ends. With thresholds 0, 100 and 250, a character of level 2 with 130 experience
    // shows 30 of 150.
    const int64_t reached = thresholds[static_cast<size_t>(level - 1)];
    return {.color = GAUGE_BLUE,
            .number = NUMBER_CENTER,
            .value = me.getExp() - reached,
            .maximum = thresholds[static_cast<size_t>(level)] - reached};
}

// Starts invisible, is fully there after 0.3 seconds, stays for 4 and removes itself after 4.6 in
// all.
void showForAWhile(Node* node, int opacity) {
    node->setOpacity(0);
    node->runAction(action::sequence({action::fadeTo(FADE_SECONDS, opacity), action::delay(LEGEND_SECONDS),
                                      action::fadeOut(FADE_SECONDS), action::removeSelf()}));
}

}  // namespace

bool CharacterBox::init(VillageScene* village) {
    _village = village;
    setContentSize(SIZE);
    auto* facts = makeButton({.picture = "box_character2.png", .size = FACTS, .onClick = [this] { explain(); }});
    facts->setZoomOnTouch(false);
    addAt(this, facts, FACTS_PLACE);
    auto* face = makeButton(
        {.picture = "box_character.png", .size = FACE, .onClick = [this] { _village->openMenu(STRUCTURE_CHARACTER); }});
    addAt(this, face, FACE_PLACE);
    // The changing contents get nodes of their own, so that refresh() can clear them without
    // touching the buttons' own parts.
    _facts = addAt(facts, Node::create(), {}, ANCHOR_BOTTOM_LEFT, 1);
    _face = addAt(face, Node::create(), {}, ANCHOR_BOTTOM_LEFT, 1);
    // Needs both content nodes, so it comes after them.
    refresh();
    return Node::init();
}

void CharacterBox::refresh() {
    const Character* me = myCharacter();
    // Without a character the boxes stay as they are.
    if (!me) return;
    showFace(*me);
    showFacts(*me);
    remindOfSkillPoints(me->getSkillPoint());
}

void CharacterBox::showFace(const Character& me) {
    _face->removeAllChildren();
    addAt(_face, createSpriteFromWritablePath(me.getImageFileName()), {FACE.width / 2, FACE.height / 2});
    Sprite* plate = addAt(_face, Sprite::create("box_level.png"), {4, 4});
    addAt(plate, BitmapLabel::create({.text = std::to_string(me.getLevel()), .font = BM_FONT_PRICE, .scale = 0.8f}),
          centreOf(plate));
}

void CharacterBox::showFacts(const Character& me) {
    _facts->removeAllChildren();
    const float top = FACTS.height;
    addAt(_facts, makeEmblem(me.getGuild(), 16), {15.5f, top - 11});
    Label* name = makeLabel(me.getName(), 8, WHITE, SHADOW_MEDIUM);
    // The name has 103 - 28 = 75 to fit into.
    fitWidth(name, NAME_WIDTH);
    addAt(_facts, name, {23.5f, top - 7}, ANCHOR_LEFT);

    addAt(_facts, makeLabel("EXP", 6, COLOR_SILVER, {}, FONT_NUMBER), {10, top - 25.5f}, ANCHOR_BOTTOM_LEFT);
    addAt(_facts, GaugeLayer::create(describeExperience(me)), {21.5f, top - 26.5f}, ANCHOR_BOTTOM_LEFT);
    addAt(_facts, Sprite::create("icon_fatigue.png"), {12.5f, top - 37}, ANCHOR_BOTTOM_LEFT);
    addAt(_facts,
          GaugeLayer::create(
              {.color = GAUGE_GREEN, .number = NUMBER_CENTER, .value = me.getFatigue(), .maximum = MAX_FATIGUE}),
          {21.5f, top - 35.5f}, ANCHOR_BOTTOM_LEFT);
}

void CharacterBox::remindOfSkillPoints(int count) {
    // Clearing the pointer lets later points build a new bubble. The count is a child of the
    // removed one, so _skillPoints may only be used while _reminder is set.
    if (count <= 0) {
        if (_reminder) _reminder->removeFromParent();
        _reminder = nullptr;
        return;
    }
    // Only the number changes, so the bubble's running animation isn't interrupted by a refresh.
    if (_reminder) {
        _skillPoints->setCount(count);
        return;
    }
    auto* bubble = makeButton({.picture = "text_bg3.png",
                               .size = REMINDER,
                               .text = text("0045"),
                               .fontSize = 8,
                               .textColor = COLOR_CHARCOAL,
                               .shadow = {},
                               .onClick = [this] { _village->openMenu(STRUCTURE_CHARACTER, SKILL_TAB); }});
    bubble->setZoomOnTouch(false);
    // Lowers the words by 3.5, half the tail, to centre them in the rest of the bubble.
    bubble->setTitleOffset({0, -REMINDER_TAIL / 2});
    _skillPoints = addAt(bubble, CountBubble::create(count), {REMINDER.width - 5, REMINDER.height - 10});
    _skillPoints->setScale(0.7f);

    // The bubble breathes on a node of its own: a touch swings the button's size.
    _reminder = Node::create();
    _reminder->setContentSize(REMINDER);
    addAt(_reminder, bubble, centreOf(_reminder));
    addAt(this, _reminder, {REMINDER_X, 0}, ANCHOR_TOP, 1)->setScale(0.95f);
    // Stays hidden for 1.5 seconds. The endless action starts with the same delay, so the bubble
    // appears just as it springs to full size.
    _reminder->setVisible(false);
    _reminder->runAction(action::sequence({action::delay(1.5f), action::show()}));
    // A round takes 1.5 + 0.5 + 3.5 + 0.2 = 5.7 seconds and ends at the scale of 0.95 at which it
    // began.
    _reminder->runAction(action::repeatForever(
        action::sequence({action::delay(1.5f), action::ease(Ease::ElasticOut, action::scaleTo(0.5f, 1)),
                          action::delay(3.5f), action::scaleTo(0.2f, 0.95f)})));
}

void CharacterBox::explain() {
    // Further touches do nothing while a legend is up; it removes itself, and after that the next
    // touch makes a new one.
    if (findChild(TAG_LEGEND)) return;
    NinePatch* legend = NinePatch::create("item_cover.png", LEGEND);
    legend->setTag(TAG_LEGEND);
    legend->setColor(BLACK);
    // The centre lies 0.42 * 38, about 16, below the box's lower edge, so most of the legend hangs
    // under the box.
    addAt(this, legend, {LEGEND.width / 2 + 45, -0.42f * LEGEND.height}, ANCHOR_CENTER, 999);
    showForAWhile(legend, LEGEND_OPACITY);

    const auto addLine = [legend](Node* sign, float x, const char* key, Color3B color, float height) {
        addAt(legend, sign, {x, LEGEND.height * height});
        Label* words = makeLabel(text(key), 7.5f, color);
        fitWidth(words, LEGEND.width - 50);
        addAt(legend, words, {LEGEND.width / 2 + 10, LEGEND.height * height});
        // Sign and words follow the legend's timing but reach full opacity, while the background
        // stops at 190.
        for (Node* part : {sign, static_cast<Node*>(words)}) showForAWhile(part, 255);
    };
    addLine(makeLabel("EXP", 6, COLOR_SILVER, {}, FONT_NUMBER), 18, "0107", {247, 196, 60}, 0.68f);
    addLine(Sprite::create("icon_fatigue.png"), 18, "0108", {190, 90, 90}, 0.33f);
}

}  // namespace game
