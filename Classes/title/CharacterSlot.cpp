/*
 * Builds one place on the character page out of two parts, a plate with words and a figure, and
 * moves between its chosen and unchosen looks. The state given at creation decides what both parts
 * show, and a change of selection swaps pictures, remakes a character's figure and starts the
 * moves. The figure lies lowest, the lights above it and the plate on top. The lights exist only
 * while the place is selected, and they measure the parent, so the place should have been added to
 * it before it is selected.
 */
#include "title/CharacterSlot.h"

#include "constants/Colours.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "engine/base/Clock.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/Sprite.h"
#include "model/Character.h"
#include "model/Guild.h"
#include "toolkit/EmblemPicture.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"
#include "toolkit/RVKControlButton.h"
#include "toolkit/StandingFigure.h"

namespace game {
namespace {

constexpr float PLATE_Y = 80;
constexpr Size FIGURE{150, 150};
constexpr float FIGURE_SCALE = 0.8f;
constexpr float SELECTED_SCALE = 0.9f;
constexpr float MOVE_SECONDS = 0.2f;
constexpr int LIGHTS = 9;
constexpr int TAG_MOVE = 1;
constexpr int TAG_BODY = 101;

// Both parts use this for their move, so plate and figure travel with the same curve and time and
// arrive together.
Action* moveSoftly(Vec2 place) {
    return action::ease(Ease::ExponentialInOut, action::moveTo(MOVE_SECONDS, place));
}

}  // namespace

CharacterSlot* CharacterSlot::create(State state, Character* character, std::function<void()> onClick) {
    return make<CharacterSlot>(state, character, std::move(onClick));
}

// State and character are stored first because both makers read them. A Taken place needs a
// character, since its name, level, fatigue and skin are read without a check; the other states
// never touch it.
bool CharacterSlot::init(State state, Character* character, std::function<void()> onClick) {
    if (!Node::init()) return false;
    _state = state;
    _character = character;
    makeFigure();
    makePlate(std::move(onClick));
    return true;
}

// --- The plate ---

void CharacterSlot::makePlate(std::function<void()> onClick) {
    // The sprite is made just to learn the picture's own size, which the button then takes.
    _plate = RVKControlButton::create("intro_box1.png", Sprite::create("intro_box1.png")->getContentSize());
    _plate->setZoomOnTouch(false);
    _plate->onClick(std::move(onClick));
    addAt(this, _plate, {0, PLATE_Y}, ANCHOR_CENTER, 10);

    if (_state == State::Taken) {
        makeCharacterPlate();
    } else {
        addAt(_plate,
              makeLabel(text(_state == State::Empty ? "0400" : "0028"), 9,
                        _state == State::Locked ? COLOR_SILVER : WHITE, SHADOW_MEDIUM),
              centreOf(_plate), ANCHOR_CENTER, 5);
    }
    // A black sheet at opacity 64 of 255 darkens the plate by about a quarter. Its order of 50
    // puts it above the words at 5, so they dim as well; setSelected() hides it while the place is
    // chosen.
    NinePatch* cover = NinePatch::create("intro_box_cover.png", _plate->getContentSize());
    cover->setColor(BLACK);
    cover->setOpacity(64);
    addAt(_plate, cover, centreOf(_plate), ANCHOR_CENTER, 50);
    _cover = cover;
}

void CharacterSlot::makeCharacterPlate() {
    const Size size = _plate->getContentSize();
    const auto add = [&](Node* node, Vec2 place) {
        addAt(_plate, node, place, ANCHOR_LEFT, 5);
        return node;
    };
    // A character without a guild has no emblem, and the name and level keep their places all the
    // same.
    if (const Guild* guild = _character->getGuild()) {
        Node* emblem = makeEmblemPicture(*guild);
        emblem->setScale(0.55f);
        addAt(_plate, emblem, {17, size.height / 2}, ANCHOR_CENTER, 5);
    }
    add(makeLabel(_character->getName(), 9, COLOR_GOLD, SHADOW_MEDIUM), {31, size.height * 0.65f});
    add(makeLabel("LV " + std::to_string(_character->getLevel()), 9, WHITE, SHADOW_MEDIUM, FONT_NUMBER),
        {32, size.height * 0.33f});
    Label* fatigue = makeLabel(std::to_string(_character->getFatigue()), 9, WHITE, SHADOW_MEDIUM, FONT_NUMBER);
    addAt(_plate, fatigue, {size.width - 8, size.height * 0.33f}, ANCHOR_RIGHT, 5);
    Sprite* icon = Sprite::create("icon_fatigue2.png");
    icon->setScale(0.7f);
    // Worked out from the right edge: the margin of 8, the number, a gap of 2, then half the icon
    // at its scale of 0.7, hence 0.35 of its width. With a plate 100 wide, a number 12 wide and an
    // icon 20 wide, the icon's middle lies at 100 - 8 - 12 - 2 - 7 = 71.
    addAt(_plate, icon, {size.width - 8 - fatigue->getWidth() - 2 - icon->getWidth() * 0.35f, size.height * 0.33f},
          ANCHOR_CENTER, 5);
}

// --- The figure ---

void CharacterSlot::makeFigure() {
    _figure = Node::create();
    _figure->setContentSize(FIGURE);
    _figure->setAnchorPoint({0.5f, 0.5f});
    _figure->setScale(FIGURE_SCALE);
    addChild(_figure, 1);
    if (_state == State::Taken) {
        refreshFigure();
        return;
    }
    const char* picture = _state == State::Empty     ? "icon_plus.png"
                          : _state == State::ForSale ? "lock1.png"
                                                     : "lock3.png";
    Sprite* icon = Sprite::create(picture);
    icon->setScale(1.8f);
    addAt(_figure, icon, {FIGURE.width / 2, FIGURE.height * 0.55f});
    // A Locked place shows the lock alone; Empty and ForSale also get words under their icon.
    if (_state == State::Locked) return;
    Label* label = makeLabel(text(_state == State::Empty ? "0060" : "0027"), 10, WHITE, SHADOW_MEDIUM);
    label->setScale(1.2f);
    addAt(_figure, label, {FIGURE.width / 2, FIGURE.height * 0.34f});
}

// Remakes the body instead of changing it, since stopped actions and a tint would otherwise have
// to be undone on selection. The tag finds the earlier body; on the first call there is none. Must
// be called for a Taken place only, as it reads the character.
void CharacterSlot::refreshFigure() {
    _figure->removeChildByTag(TAG_BODY);
    Sprite* body = makeStandingFigure(_character->getJobSkin());
    // Without a picture for this skin the figure stays an empty box, which still moves and can
    // still be touched.
    if (!body) return;
    body->setPosition(FIGURE.width / 2, -10);
    // The body is dimmed and held still here, so _selected must already have its new value when
    // this runs.
    if (!_selected) {
        body->stopAllActions();
        body->setColor({165, 165, 175});
    }
    _figure->addChild(body, 0, TAG_BODY);
}

void CharacterSlot::setSelected(bool selected) {
    // A repeated call ends here, so it neither restarts the moves nor builds the lights anew.
    if (_selected == selected) return;
    _selected = selected;
    _plate->setPicture(ControlState::Normal, selected ? "intro_box2.png" : "intro_box1.png");
    _cover->setVisible(!selected);
    if (_state == State::Taken) refreshFigure();

    // A quick change of mind can come while the last move still runs. That one is stopped first,
    // or two actions would pull at the same node; the targets are fixed places, so the new move
    // may start from wherever the node is.
    _plate->stopActionByTag(TAG_MOVE);
    _plate->runAction(moveSoftly({0, selected ? PLATE_Y - 6 : PLATE_Y}), TAG_MOVE);
    _figure->stopActionByTag(TAG_MOVE);
    _figure->runAction(
        action::together({moveSoftly({0, selected ? -9.0f : 0.0f}),
                          action::ease(Ease::ExponentialInOut,
                                       action::scaleTo(MOVE_SECONDS, selected ? SELECTED_SCALE : FIGURE_SCALE))}),
        TAG_MOVE);
    if (_lights) _lights->removeFromParent();
    _lights = nullptr;
    if (selected) addLights();
}

// Beams from the trees that come and go, and glowing dust at the feet.
void CharacterSlot::addLights() {
    _lights = Node::create();
    // Behind the plate, whose words they would drown.
    addChild(_lights, 5);
    // The distance from this place up to the parent's upper edge, in the place's own scaled units.
    // With a parent 320 high and the place at 120, it is 200 at scale 1 and 250 at scale 0.8.
    // Without a parent the beams start at the plate's height.
    const float top = getParent() ? (getParent()->getHeight() - getPositionY()) / getScale() : PLATE_Y;
    for (int i = 1; i <= LIGHTS; ++i) {
        Sprite* light = Sprite::create("effect_light" + std::to_string(i) + ".png");
        light->setAnchorPoint({0.5f, 1});
        light->setPosition(0, top);
        // A random opacity to begin with, and times drawn separately for each fade (150 gives 1.5
        // seconds, 499 gives 4.99), keep the beams from pulsing in step.
        light->setOpacity(randomInt(0, 254));
        const auto seconds = [] { return static_cast<float>(randomInt(150, 499)) / 100; };
        light->runAction(
            action::repeatForever(action::sequence({action::fadeIn(seconds()), action::fadeOut(seconds())})));
        _lights->addChild(light);
    }
    ParticleSystem* dust = ParticleSystem::create("effect_intro1.plist");
    dust->setScale(0.5f);
    // The figure is centred on this node, so a height of 0.4 within it lies 0.1 below the middle:
    // 150 * -0.1 = -15.
    dust->setPosition(0, FIGURE.height * (0.4f - 0.5f));
    _lights->addChild(dust);
}

// Governs the plate alone; isFigureAt() goes on answering for the figure, so a caller that blocks
// touches must see to that itself.
void CharacterSlot::setTouchable(bool touchable) {
    _plate->setTouchEnabled(touchable);
}

}  // namespace game
