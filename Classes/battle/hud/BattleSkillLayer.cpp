/*
 * Gives each active skill of the player's hero a button, and turns taps into uses of the skill and
 * long touches into its description. The touch callbacks keep the skill's number and look the
 * skill up in the hero each time. Cool times live in battleData(): beginCoolTime enters them,
 * updateCoolTime hands them to the buttons, and onClick refuses a tap while one runs. The buttons
 * are made once, in init; the other methods find theirs by skill number in _places.
 */
#include "battle/hud/BattleSkillLayer.h"

#include <algorithm>

#include "battle/hud/BattleButton.h"
#include "battle/hud/Refusal.h"
#include "battle/unit/BattleManager.h"
#include "battle/unit/Hero.h"
#include "engine/action/Action.h"
#include "engine/render/ParticleSystem.h"
#include "model/Item.h"
#include "toolkit/ItemIcon.h"
#include "toolkit/Layout.h"
#include "toolkit/SkillIcon.h"

namespace game {
namespace {

constexpr int PLACES = 4;
constexpr float GAP = 2;
constexpr float MARGIN = 3;
constexpr float STEP = ITEM_ICON_SIZE.width + GAP;

constexpr int TAG_REST = 1;  // an action of the button
constexpr float REST_TIME = 0.5f;

constexpr float GLOW_MARGIN = 13;
enum ZOrder { Z_GLOW = 0, Z_BUTTON = 1, Z_SPARKS = 2 };

// Skill 12 gets the key "SKILL12". Whoever enters or looks up a cool time must use the same key,
// or the two won't meet.
std::string coolTimeKeyOf(int skillNo) {
    return "SKILL" + std::to_string(skillNo);
}

// As the player's hero has it now: the server may tell its skills anew.
Skill* findSkill(int skillNo) {
    const Hero* me = myHero();
    return me ? me->getSkill(skillNo) : nullptr;
}

}  // namespace

bool BattleSkillLayer::init(Options options) {
    _options = std::move(options);
    const Hero* me = myHero();
    // Without a hero the layer stays empty; findPlace then finds nothing, and the public methods
    // have no effect.
    if (!me) return Layer::init();
    for (const auto& skill : me->getCharacter()->getActiveSkillList()) addSkill(skill);
    return Layer::init();
}

void BattleSkillLayer::addSkill(const Skill* skill) {
    const int no = skill->getNo();
    BattleButton* button = BattleButton::create({.onClick = [this, no] { onClick(no); },
                                                 .onHold =
                                                     [this, no](Vec2 at) {
                                                         if (Skill* held = findSkill(no))
                                                             _options.beginLongTouch(held, at);
                                                     },
                                                 .onRelease = [this] { _options.endLongTouch(); }});
    button->setIcon([skill] { return makeStretchableSkillIcon(*skill, false, false, false); });
    // The row is counted back from the origin: with PLACES at 4, the first button ends at -3 *
    // STEP - 3 and the fourth at -3. A fifth would reach past the origin to the right.
    const float right = (static_cast<float>(_places.size()) + 1 - PLACES) * STEP - MARGIN;
    addAt(this, button, {right, 0}, ANCHOR_BOTTOM_RIGHT, Z_BUTTON);
    _places.push_back({no, button});
}

void BattleSkillLayer::onClick(int skillNo) {
    Skill* skill = findSkill(skillNo);
    if (!skill) return;
    // A running cool time is answered with a message, a resting button drops the tap silently. The
    // result of findPlace needs no check here, as a click comes from a button that addSkill has
    // stored.
    if (battleData()->findCoolTime(coolTimeKeyOf(skillNo)))
        showBattleRefusal("0602");
    else if (!findPlace(skillNo)->button->findAction(TAG_REST))
        _options.onClickSkill(skill);
}

BattleSkillLayer::Place* BattleSkillLayer::findPlace(int skillNo) {
    const auto found = std::find_if(_places.begin(), _places.end(),
                                    [skillNo](const Place& place) { return place.skillNo == skillNo; });
    // Points into _places, so it holds until the vector grows, which happens in addSkill alone.
    return found == _places.end() ? nullptr : &*found;
}

void BattleSkillLayer::beginCoolTime(int skillNo) {
    const Skill* skill = findPlace(skillNo) ? findSkill(skillNo) : nullptr;
    if (!skill) return;
    // Nothing has run off yet, so the rest and the whole start out equal.
    const double seconds = skill->getCoolTime();
    battleData()->addCoolTime({.key = coolTimeKeyOf(skillNo), .coolTime = seconds, .wholeTime = seconds});
}

void BattleSkillLayer::updateCoolTime() {
    if (!battleData()) return;
    for (const Place& place : _places)
        place.button->showCoolTime(battleData()->findCoolTime(coolTimeKeyOf(place.skillNo)));
}

void BattleSkillLayer::limitTouch(int skillNo) {
    // The delay has no effect of its own: onClick looks for its tag and ignores taps for as long
    // as it runs.
    if (const Place* place = findPlace(skillNo)) place->button->runAction(action::delay(REST_TIME), TAG_REST);
}

void BattleSkillLayer::markUpgradedSkill(int skillNo, bool upgraded) {
    Place* place = findPlace(skillNo);
    if (!place) return;
    // Clears the members themselves, hence the pointers to them. The old effects go even if new
    // ones follow, so a repeated call starts the burst again and doesn't pile up glows.
    for (Node** part : {&place->glow, &place->sparks}) {
        if (*part) (*part)->removeFromParent();
        *part = nullptr;
    }
    if (upgraded) makeGlow(*place);
}

// Bursts out in front of the button, then lies behind it.
void BattleSkillLayer::makeGlow(Place& place) {
    const Size size = place.button->getContentSize();
    // The button is anchored at its lower right corner, so its middle has to come from the
    // bounding box.
    const Vec2 middle = place.button->getBoundingBox().origin + Vec2{size.width / 2, size.height / 2};
    place.glow = addAt(this, NinePatch::create("item_glow.png", {size.width + GLOW_MARGIN, size.height + GLOW_MARGIN}),
                       middle, ANCHOR_CENTER, Z_BUTTON);
    place.glow->setOpacity(0);
    place.glow->runAction(action::sequence({action::together({action::fadeIn(0.15f), action::scaleTo(0.15f, 1.2f)}),
                                            action::scaleTo(0.15f, 1), action::callWithNode([](Node* glow) {
                                                // Comes after 0.3 seconds, when the glow has grown
                                                // and shrunk again. It works on the node it is given
                                                // and so needs no reference to the place.
                                                glow->setZOrder(Z_GLOW);
                                                glow->runAction(action::repeatForever(action::sequence(
                                                    {action::fadeTo(0.45f, 100), action::fadeTo(0.45f, 255)})));
                                            })}));
    place.sparks = addAt(this, ParticleSystem::create("effect_intro1.plist"), middle, ANCHOR_BOTTOM_LEFT, Z_SPARKS);
    place.sparks->setScale(0.3f);
}

}  // namespace game
