/*
 * Leads the player through a list of steps, each with a text, a focus on the explained thing and
 * an arrow to it. showNextStep throws the old step's nodes away and builds the next from
 * _options.steps. touchEnded moves on once the pause has passed, and after the last step calls
 * endGuideList instead. removeLayer fades the parts and then calls didCloseLayer.
 */
#include "battle/hud/GuideLayer.h"

#include "engine/action/Action.h"
#include "engine/base/Director.h"
#include "engine/render/Sprite.h"
#include "toolkit/FocusLayer.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr float FADE_SECONDS = 0.1f;
constexpr float TOUCH_PAUSE = 0.5f;
constexpr float PULSE_SECONDS = 0.5f;
constexpr int Z_TEXT = 10;
// From the player's hero in the middle, in parts of the screen's height.
constexpr float TEXT_DISTANCE = 0.22f;

// By where the thing lies from the middle of the screen: from below, from the left.
constexpr const char* ARROWS[3][3] = {{"arrow4_6.png", "arrow4_5.png", "arrow4_4.png"},
                                      {"arrow4_7.png", nullptr, "arrow4_3.png"},
                                      {"arrow4_8.png", "arrow4_1.png", "arrow4_2.png"}};

int sign(float value) {
    return value > 0 ? 1 : value < 0 ? -1 : 0;
}

}  // namespace

GuideLayer::GuideLayer() = default;
GuideLayer::~GuideLayer() = default;

GuideLayer* GuideLayer::create(Options options) {
    return make<GuideLayer>(std::move(options));
}

bool GuideLayer::init(Options options) {
    _options = std::move(options);
    // Has to be set before the first step, which places its parts by this size.
    setContentSize(Director::getInstance()->getVisibleSize());
    showNextStep();
    return true;
}

void GuideLayer::showNextStep() {
    // touchEnded has cleared the flag, so each step holds touches off for half a second.
    scheduleOnce("touchScheduler", TOUCH_PAUSE, [this](float) { _isTouchAllowed = true; });
    removeAllChildren();
    // removeAllChildren has taken the old focus away, so the pointer must not outlive it.
    _focus = nullptr;
    // With an empty list nothing is shown, and the first touch after the pause ends the guide.
    if (_next >= _options.steps.size()) return;
    const GuideStep& step = _options.steps[_next++];
    _focus = FocusLayer::create();
    // The size of a circle is its diameter, taken from the width.
    if (step.shape == GuideStep::Shape::Circle) _focus->addCircle(step.centre, step.size.width / 2);
    if (step.shape == GuideStep::Shape::Rect) _focus->addRect(step.centre, step.size);
    addChild(_focus);
    Label* text = Label::create({.text = step.text,
                                 .font = FONT_BOLD,
                                 .size = 11,
                                 .box = {getWidth() * 0.6f, getHeight()},
                                 .valign = VAlign::Center,
                                 .shadow = SHADOW_LARGE});
    // Away from the thing and its arrow.
    const bool isThingBelow = step.shape != GuideStep::Shape::None && step.centre.y < getHeight() / 2;
    // On a screen 320 high, the text stands 70.4 above the middle for a thing in the lower half,
    // otherwise as far below it. A step without a shape has its text below.
    const float distance = getHeight() * (isThingBelow ? TEXT_DISTANCE : -TEXT_DISTANCE);
    addAt(this, text, centreOf(this) + Vec2{0, distance}, ANCHOR_CENTER, Z_TEXT);
    if (step.shape != GuideStep::Shape::None) showArrow(step);
}

// On the side of the screen's middle, where the text is.
void GuideLayer::showArrow(const GuideStep& step) {
    const Vec2 middle = centreOf(this);
    const int x = sign(step.centre.x - middle.x);
    const int y = sign(step.centre.y - middle.y);
    // A thing above and to the right of the middle has x = 1 and y = 1, which picks
    // "arrow4_2.png". One exactly in the middle gets no arrow.
    const char* picture = ARROWS[y + 1][x + 1];
    if (!picture) return;
    Sprite* arrow = Sprite::create(picture);
    // A circle's edge is nearer on the diagonal than the corner of its square, at about 0.7 of the
    // way. For a circle of 40 and an arrow of 20, the offset is 24 and not 30 on each axis.
    const bool isRound = step.shape == GuideStep::Shape::Circle && x != 0 && y != 0;
    const float reach = isRound ? 0.7f : 1;
    const Vec2 way{(reach * step.size.width + arrow->getWidth()) / 2,
                   (reach * step.size.height + arrow->getHeight()) / 2};
    addAt(this, arrow, step.centre - Vec2{static_cast<float>(x) * way.x, static_cast<float>(y) * way.y});
    arrow->runAction(action::repeatForever(
        action::sequence({action::scaleTo(PULSE_SECONDS, 1.15f), action::scaleTo(PULSE_SECONDS, 1)})));
}

bool GuideLayer::touchEnded() {
    if (!_isTouchAllowed) return false;
    // Stays false after the last step, since no new pause is started; later touches can't call
    // endGuideList again.
    _isTouchAllowed = false;
    if (_next < _options.steps.size())
        showNextStep();
    else if (_options.endGuideList)
        _options.endGuideList();
    return true;
}

void GuideLayer::removeLayer() {
    // The parts are faded one by one; the layer itself just waits as long and then reports.
    for (const auto& part : getChildren()) part->runAction(action::fadeOut(FADE_SECONDS));
    runAction(action::sequence({action::delay(FADE_SECONDS), action::call([this] {
                                    if (_options.didCloseLayer) _options.didCloseLayer();
                                })}));
}

}  // namespace game
