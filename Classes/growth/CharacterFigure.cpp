/*
 * Draws a character in a turning light with its guild, job, honour and badge, and answers a touch.
 * init() lays down what stays, the light and the touch area, while show() reads the server's JSON
 * and rebuilds everything under _shown. A touch plays the narration of the job and, where a badge
 * is shown, fades its picture out while a description fades in. _badgePicture lives under _shown
 * but _description hangs on the figure itself, so show() has to renew the one and remove the
 * other.
 */
#include "growth/CharacterFigure.h"

#include <utility>

#include "constants/Colours.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "engine/render/NinePatch.h"
#include "engine/render/Sprite.h"
#include "model/GameData.h"
#include "model/Guild.h"
#include "model/ItemOption.h"
#include "model/Job.h"
#include "toolkit/EmblemPicture.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/StandingFigure.h"

namespace game {
namespace {

constexpr Size SIZE{95, 165};
constexpr Size BAND{95, 16};  // with the guild, on top
constexpr float MIDDLE = SIZE.width / 2;
// Everything is measured down from the top: the light is centred at 165 - 16 - 55 = 94, and the
// point for figure and badge lies 69 lower, at 25.
constexpr Vec2 LIGHT{MIDDLE, SIZE.height - BAND.height - 55};
constexpr Vec2 FEET{MIDDLE, LIGHT.y - 69};
constexpr Size TOUCH{87, 117};

// From back to front. The order holds among children of the same parent, so inside _shown it sorts
// the figure, badge and texts, and on the figure itself it puts the touch area above the
// description.
enum ZOrder { Z_LIGHT, Z_FIGURE, Z_BADGE, Z_TEXT, Z_DESCRIPTION };

constexpr int MAX_BADGE_LEVEL = 20;
constexpr float FADE_SECONDS = 0.5f;
constexpr float READ_SECONDS = 1.5f;

std::string describeOption(int optionNo, int value) {
    const ItemOption* option = gameData().findItemOption(optionNo);
    // A description of "HP" with a value of 30 gives "HP + 30"; an unknown option gives an empty
    // line.
    return option ? option->getDesc() + " + " + std::to_string(value) : "";
}

// Comes in, stays to be read and goes.
Action* showAwhile(int opacity) {
    // Takes 0.5 + 1.5 + 0.5 = 2.5 seconds, the same as the fade of the badge picture in
    // describeBadge(), so the two change places together.
    return action::sequence(
        {action::fadeTo(FADE_SECONDS, opacity), action::delay(READ_SECONDS), action::fadeTo(FADE_SECONDS, 0)});
}

}  // namespace

bool CharacterFigure::init() {
    setContentSize(SIZE);
    Sprite* light = addAt(this, Sprite::create("bg_light2.png"), LIGHT, ANCHOR_CENTER, Z_LIGHT);
    light->setScale(0.8f);
    light->setOpacity(125);
    // Half a turn in 20 seconds, so a full one takes 40.
    light->runAction(action::repeatForever(action::rotateBy(20, 180)));
    _shown = Node::create();
    addChild(_shown, Z_FIGURE);

    RVKControlButton* touch = RVKControlButton::create({}, TOUCH);
    touch->setZoomOnTouch(false);
    touch->onClick([this] { speak(); });
    addAt(this, touch, {MIDDLE, 0}, ANCHOR_BOTTOM, Z_DESCRIPTION);
    return Node::init();
}

void CharacterFigure::show(const JsonView& json) {
    _character = Character::create(json);
    // What comes with a change of gear need not tell of the badge.
    if (json["b_level"])
        _badge = {.level = json["b_level"].asInt(),
                  .name = json["b_name"].asText(),
                  .value = json["b_optValue"].asInt(),
                  .optionNo = json["b_optAbil"].asInt()};
    _shown->removeAllChildren();
    // The description is not under _shown, so it would otherwise go on telling of the old badge
    // over the new character. The pointer is cleared too, or speak() would take it as still
    // showing.
    if (_description) std::exchange(_description, nullptr)->removeFromParent();
    addGuild();
    if (Sprite* figure = makeStandingFigure(_character->getJobSkin()))
        addAt(_shown, figure, FEET, ANCHOR_CENTER, Z_FIGURE)->setScale(0.7f);
    const std::string badge = _character->getBadgeImageFileName();
    // An empty file name means no badge picture, and the null then keeps speak() from describing
    // one.
    _badgePicture = badge.empty() ? nullptr : addAt(_shown, Sprite::create(badge), FEET, ANCHOR_CENTER, Z_BADGE);
    addTexts();
}

void CharacterFigure::addGuild() {
    const Guild* guild = _character->getGuild();
    // A guild number of 0 or less stands for no guild, and the band is left out.
    if (guild->getNo() <= 0) return;
    NinePatch* band = NinePatch::create("box_general.png", BAND);
    band->setColor(BLACK);
    band->setOpacity(50);
    addAt(_shown, band, {MIDDLE, SIZE.height}, ANCHOR_TOP, Z_TEXT);
    Sprite* emblem = makeEmblemPicture(*guild);
    // Makes the emblem 15 high, one less than the band: a picture 30 high is scaled by 0.5.
    emblem->setScale((BAND.height - 1) / emblem->getHeight());
    Node* name = sideBySide({emblem, makeLabel(guild->getName(), 7, COLOR_GOLD)}, 2);
    fitWidth(name, BAND.width - 6);
    addAt(_shown, name, {MIDDLE, SIZE.height - BAND.height / 2}, ANCHOR_CENTER, Z_TEXT);
}

void CharacterFigure::addTexts() {
    const Job* job = _character->getJob();
    const JobSkin* skin = _character->getJobSkin();
    // Starts at 146, below the room for the band, whether or not a guild is shown there.
    float top = SIZE.height - BAND.height - 3;
    for (const std::string& line : {job ? job->getName() + (skin ? " (" + skin->getName() + ")" : "") : "",
                                    text("0459", _character->getHonorPoint())}) {
        Label* label = makeLabel(line, 7.5f);
        fitWidth(label, SIZE.width);
        addAt(_shown, label, {MIDDLE, top}, ANCHOR_TOP, Z_TEXT);
        top -= label->getHeight() + 1;
    }
}

void CharacterFigure::speak() {
    // The touch area is there from init() on, before show() has given a character.
    if (!_character) return;
    if (_character->getJob()) _narration.play(*_character->getJob());
    // While a description is up, further touches only play the narration, so no second box is laid
    // over the first.
    if (_badgePicture && _badge.level > 0 && !_description) describeBadge();
}

// In place of the badge for a moment.
void CharacterFigure::describeBadge() {
    const bool isFinished = _badge.level >= MAX_BADGE_LEVEL;
    const std::vector<Node*> lines{
        makeLabel(_badge.name, 7, COLOR_GOLD),
        makeLabel(isFinished ? "MAX LEVEL" : "LV " + std::to_string(_badge.level), 8,
                  isFinished ? COLOR_GRADE_5 : WHITE, SHADOW_SMALL, FONT_NUMBER),
        makeLabel(describeOption(_badge.optionNo, _badge.value), 7),
    };
    NinePatch* box = NinePatch::create("box_general.png", {SIZE.width, 35});
    box->setColor(BLACK);
    box->setOpacity(0);
    _description = addAt(this, box, FEET + Vec2{0, 5}, ANCHOR_CENTER, Z_TEXT);
    float y = box->getHeight() - 7;
    for (Node* line : lines) {
        fitWidth(line, SIZE.width - 4);
        // Each line fades by itself, because the letters go up to full opacity while the box
        // behind them stops at 150.
        line->setOpacity(0);
        addAt(box, line, {MIDDLE, y});
        line->runAction(showAwhile(255));
        // In a box 35 high the lines stand at 28, 17.5 and 7.
        y -= 10.5f;
    }
    // The pointer is cleared just before the box removes itself, so it never points to a removed
    // box and the next touch can describe the badge again.
    box->runAction(
        action::sequence({showAwhile(150), action::call([this] { _description = nullptr; }), action::removeSelf()}));
    _badgePicture->runAction(
        action::sequence({action::fadeOut(FADE_SECONDS), action::delay(READ_SECONDS), action::fadeIn(FADE_SECONDS)}));
}

}  // namespace game
