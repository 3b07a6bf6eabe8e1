/*
 * Shows a question with two buttons in front of turning rays and five figures, some of them picked
 * at random. Either button leads to answerWith(), which takes the popup away and then hands on the
 * choice. There is no close button and the back key does nothing, so the player has to pick one.
 */
#include "social/ReviewPopupLayer.h"

#include <utility>

#include "core/Texts.h"
#include "engine/action/Action.h"
#include "engine/base/Clock.h"
#include "engine/render/Sprite.h"
#include "model/GameData.h"
#include "model/JobSkin.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/StandingFigure.h"

namespace game {
namespace {

constexpr Size PANEL{200, 200};
constexpr Size BUTTON{79, 28};
constexpr float BUTTON_Y = 29;
constexpr float BUTTON_GAP = 5;
// The lower edge of the text, 12 above the buttons: 29 + 14 + 12 = 55.
constexpr float MESSAGE_Y = BUTTON_Y + BUTTON.height / 2 + 12;

// Later names lie in front of earlier ones: the figures cover the rays, the leaders cover the
// other heroes, and the message covers them all.
enum Depth { Z_RAYS = 1, Z_BACK_ROW, Z_MIDDLE_ROW, Z_FRONT_ROW, Z_MESSAGE };

constexpr Vec2 RAYS{PANEL.width / 2, PANEL.height * 0.55f};
constexpr int FAINT = 75;
constexpr float TURN_SECONDS = 9;
constexpr float TURN = 30;

// Who stands there is tossed up.
struct Hero {
    float x;  // in parts of the panel
    float y;
    // The two candidates for this place; the toss, 0 or 1, is the index.
    int skins[2];
    float scale;
    int zOrder;
};
constexpr Hero HEROES[] = {
    {0.25f, 0.65f, {6, 4}, 0.5f, Z_MIDDLE_ROW},
    {0.75f, 0.65f, {7, 8}, 0.5f, Z_MIDDLE_ROW},
    {0.5f, 0.7f, {2, 3}, 0.45f, Z_BACK_ROW},
};
// The same pair mirrored: toss 0 puts 5 on the left and 1 on the right, toss 1 swaps them. Both
// need the same toss, or one skin could stand there twice.
constexpr Hero LEADERS[] = {
    {0.35f, 0.5f, {5, 1}, 0.6f, Z_FRONT_ROW},
    {0.65f, 0.5f, {1, 5}, 0.6f, Z_FRONT_ROW},
};
constexpr float HERO_DROP = 15;

void addHero(Node* panel, const Hero& hero, int toss) {
    JobSkin* skin = gameData().findJobSkin(hero.skins[toss]);
    // A skin that isn't found leaves its place empty, and the rest of the popup is unaffected.
    if (!skin) return;
    // The first hero stands at x = 200 * 0.25 = 50 and y = 200 * 0.65 - 15 = 115.
    Sprite* figure = addAt(panel, makeStandingFigure(skin), {PANEL.width * hero.x, PANEL.height * hero.y - HERO_DROP},
                           ANCHOR_CENTER, hero.zOrder);
    figure->setScale(hero.scale);
    figure->setOpacity(0);
    figure->runAction(action::fadeIn(1));
}

}  // namespace

bool ReviewPopupLayer::init(std::function<void(bool wantsToReview)> answered) {
    _answered = std::move(answered);
    return Popup::init();
}

void ReviewPopupLayer::build() {
    makePanel({.size = PANEL, .closeButton = false});
    takeBackKey(this);
    addRays();
    addHeroes();
    addAt(getPanel(), makeLabel(text("0822"), 10), {PANEL.width / 2, MESSAGE_Y}, ANCHOR_BOTTOM, Z_MESSAGE);
    addButtons();
}

void ReviewPopupLayer::addButtons() {
    const auto addButton = [this](float side, const char* picture, const char* key, float fontSize, bool review) {
        // `side` is -1 for left and 1 for right. The centres lie (79 + 5) / 2 = 42 from the
        // middle, at 58 and 142, which leaves the gap of 5 between the buttons.
        addAt(getPanel(),
              makeButton({.picture = picture,
                          .size = BUTTON,
                          .text = text(key),
                          .fontSize = fontSize,
                          .onClick = [this, review] { answerWith(review); }}),
              {PANEL.width / 2 + side * (BUTTON.width + BUTTON_GAP) / 2, BUTTON_Y});
    };
    addButton(-1, "button2.png", "0823", 10, false);
    addButton(1, "button3.png", "0824", 9, true);
}

void ReviewPopupLayer::addRays() {
    // Two copies swing against each other: each turns 30 degrees one way in 9 seconds and back in
    // another 9, so it ends a round where it began and the loop doesn't jump.
    for (const float way : {TURN, -TURN}) {
        Sprite* rays = addAt(getPanel(), Sprite::create("bg_light.png"), RAYS, ANCHOR_CENTER, Z_RAYS);
        rays->setScale(2.2f, 1.2f);
        rays->setOpacity(0);
        rays->runAction(action::fadeTo(0.5f, FAINT));
        rays->runAction(action::repeatForever(
            action::sequence({action::rotateBy(TURN_SECONDS, way), action::rotateBy(TURN_SECONDS, -way)})));
    }
    Sprite* pulse = addAt(getPanel(), Sprite::create("bg_light.png"), RAYS, ANCHOR_CENTER, Z_RAYS);
    pulse->setScale(1.5f);
    pulse->setOpacity(0);
    // Only the first round rises from 0. After that the light swings between 75 and 150, with 1.5
    // seconds to a round.
    pulse->runAction(action::repeatForever(
        action::sequence({action::fadeTo(0.5f, FAINT), action::delay(0.5f), action::fadeTo(0.5f, 2 * FAINT)})));
}

void ReviewPopupLayer::addHeroes() {
    for (const Hero& hero : HEROES) addHero(getPanel(), hero, randomInt(0, 1));
    const int toss = randomInt(0, 1);
    for (const Hero& hero : LEADERS) addHero(getPanel(), hero, toss);
}

void ReviewPopupLayer::answerWith(bool wantsToReview) {
    // Leaving the parent may drop the last reference to this popup, and `_answered` is still read
    // afterwards. This one keeps it alive until the method ends.
    const RefPtr<ReviewPopupLayer> alive(this);
    removeFromParent();
    if (_answered) _answered(wantsToReview);
}

}  // namespace game
