/*
 * Holds what the result views share: a copy of the battle's result, the left box with the hero,
 * and the lines and times shown around it. A view first runs init, which stores the result, then
 * addHero, which makes the left box, and only then addFigure, which hangs its lines in that box.
 * The entrances are staggered by delays passed to the effects. createResultView picks the view
 * that suits the kind of battle.
 */
#include "battle/result/ResultView.h"

#include <utility>

#include "battle/result/AltarResult.h"
#include "battle/result/ArenaResult.h"
#include "battle/result/DungeonResult.h"
#include "battle/result/ResultEffects.h"
#include "constants/Colours.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "engine/render/NinePatch.h"
#include "engine/render/Sprite.h"
#include "lib/Duration.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/StandingFigure.h"

namespace game {
namespace {

constexpr float HERO_SCALE = 0.55f;
constexpr float LIGHT_ABOVE = 28;    // their middle
constexpr float LIGHT_SECONDS = 20;  // for half a turn
constexpr float TIME_Y = 189;

}  // namespace

bool ResultView::init(const BattleResult& result) {
    // The other methods read this copy, and addHero follows its character pointer without a check,
    // so the result must name a character by then.
    _result = result;
    setContentSize(SIZE);
    return Node::init();
}

Node* ResultView::addBox(Rect place) {
    return addAt(this, NinePatch::create("search_bg.png", place.size), place.origin, ANCHOR_BOTTOM_LEFT);
}

// The hero stands in the middle of the picture.
void ResultView::addHero(float ground) {
    _leftBox = addBox(LEFT_BOX);
    const float middle = LEFT_BOX.size.width / 2;
    // Two equal lights turn against each other, a full turn in 40 seconds.
    for (const float turn : {180.0f, -180.0f}) {
        Sprite* light = addAt(_leftBox, Sprite::create("bg_light2.png"), {middle, ground + LIGHT_ABOVE});
        light->setOpacity(125);
        light->setScale(0.4f);
        light->runAction(action::repeatForever(action::rotateBy(LIGHT_SECONDS, turn)));
    }
    const Character& character = *_result.character;
    // Without a figure the scaling is skipped, and the lights and labels still appear.
    if (Sprite* hero = addAt(_leftBox, makeStandingFigure(character.getJobSkin()), {middle, ground}))
        hero->setScale(HERO_SCALE);

    const float top = LEFT_BOX.size.height - 10;
    _level = makeLabel("LV " + std::to_string(character.getLevel()), 8.5f, COLOR_CREAM, SHADOW_MEDIUM, FONT_NUMBER);
    addAt(_leftBox, _level, {LEFT_BOX.size.width - 7, top}, ANCHOR_RIGHT);
    Label* name = makeLabel(character.getName(), 7.5f, WHITE, SHADOW_MEDIUM);
    // The level is made first because the name gets the width it leaves. Of the 24 points taken
    // off, 14 are the margins of 7 on both sides and 10 the gap. A level 30 wide leaves the name
    // 81.
    fitWidth(name, LEFT_BOX.size.width - 24 - _level->getWidth());
    addAt(_leftBox, name, {7, top}, ANCHOR_LEFT);
}

void ResultView::addClearTime() {
    Sprite* clock = Sprite::create("icon_time.png");
    Label* time = makeLabel(writeDuration(_result.clearTime), 11, WHITE, SHADOW_MEDIUM, FONT_NUMBER);
    // Both are laid out side by side before `unfold` sets the clock's width to 0.
    addAt(this, sideBySide({clock, time}, 4), {SIZE.width / 2, TIME_Y});
    unfold(clock, 0.75f, "fx_timeattack.mp3");
    const auto stretchTo = [](float height) {
        return action::ease(Ease::ElasticOut, action::scaleTo(0.25f, 1, height));
    };
    time->setVisible(false);
    // The time appears when the clock has unfolded, 0.75 + 0.5 seconds from now, then shoots up to
    // two and a half times its height and springs back.
    time->runAction(action::sequence({action::delay(1.25f), action::show(), stretchTo(2.5f), stretchTo(1)}));
}

Label* ResultView::addFigure(const char* key, const std::string& number, float y, float after, const char* sound) {
    Label* word = addAt(_leftBox, makeLabel(text(key), 8, COLOR_SILVER), {8, y}, ANCHOR_LEFT);
    Label* value = makeLabel(number, 8, WHITE, SHADOW_SMALL, FONT_NUMBER);
    addAt(_leftBox, value, {LEFT_BOX.size.width - 8, y}, ANCHOR_RIGHT);
    fadeInLater(word, after);
    // The word needs half a second to fade in, so its number follows when it can be read. With
    // `after` at 1, the word is complete at 1.5 and the number starts there.
    unfold(value, after + 0.5f, sound);
    return value;
}

ResultView* createResultView(const BattleResult& result, std::function<void()> onDone) {
    switch (result.type) {
        case BattleResult::ClearType::Altar:
            return AltarResult::create(result);
        case BattleResult::ClearType::Arena:
            return ArenaResult::create(result, std::move(onDone));
        // Every other kind of battle gets the ordinary view, and `onDone` is dropped.
        default:
            return DungeonResult::create(result);
    }
}

}  // namespace game
