// What player units and monsters do alike, but for their skills.

#include "battle/rules/BattleLibrary.h"
#include "battle/unit/BattleField.h"
#include "battle/unit/NormalAttackEffect.h"
#include "battle/unit/Unit.h"
#include "battle/unit/UnitEffects.h"
#include "core/DataManager.h"
#include "engine/action/Action.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

// The number of the effect shown both where a unit vanishes and where it appears.
constexpr int TELEPORT_EFFECT = 65;
constexpr int TELEPORT_SKILL = 15;
constexpr int TELEPORT_Z = 300;
constexpr float TELEPORT_SECONDS = 0.63f;

}  // namespace

// The root runs the glides and timers of goTo and callAfter, and the body has actions of its own,
// so both are stopped. A function still waiting in goTo or callAfter is dropped and never called.
void Unit::stopActions() {
    _root->stopAllActions();
    if (_bodySprite) _bodySprite->stopAllActions();
}

void Unit::face(Cell cell) {
    // A cell that is none leaves the unit facing as it did.
    if (!cell.isNone()) setDirection(getDirection(getDirection(), _cell, cell, getHalfSize()));
}

void Unit::beginAction(kUnitState state, Cell aim) {
    face(aim);
    stopActions();
    _state = state;
}

void Unit::callAfter(float seconds, std::function<void()> function) {
    _root->runAction(action::sequence({action::delay(seconds), action::call(std::move(function))}));
}

void Unit::goTo(Cell cell, float seconds, std::function<void()> then) {
    _root->runAction(
        action::sequence({action::moveTo(seconds, getPositionAtIndex(cell)), action::call(std::move(then))}));
}

// The battlefield may let the unit go while it hears of it.
void Unit::actionResultCommon() {
    // Casts and skills have reports of their own, so a timer that runs out during one of them says
    // nothing here.
    if (!_field || _state == kUnitState::Cast || _state == kUnitState::Skill) return;
    keepForFrame();
    reportCommon();
}

void Unit::actionWait() {
    // A repeated order must not reach stopActions: after a teleport the state is already Wait, and
    // the report pending in callAfter would be lost.
    if (_state == kUnitState::Wait) return;
    stopActions();
    _state = kUnitState::Wait;
    animationForWait();
}

void Unit::halt() {
    _path.clear();
    actionWait();
}

void Unit::actionWalk(Cell from, Cell to) {
    const Direction direction = getWalkDirection(getDirection(), from, to);
    const float seconds = BattleLibrary::getMoveSpd(getMoveSpeed(), getBuffList());
    // Whoever walks on in the same direction doesn't begin a new stride.
    if (_state != kUnitState::Walk || direction != getDirection()) {
        stopActions();
        _state = kUnitState::Walk;
        setDirection(direction);
        animationForWalk(seconds);
    }
    // Needed when the stride goes on: the body keeps its motion, but the last glide and its report
    // must end before the next glide starts.
    _root->stopAllActions();
    standOnCell();
    goTo(to, seconds, [this] { actionResultCommon(); });
    // The unit counts as standing on its goal at once, while its picture still glides there. This
    // comes after standOnCell, which has to put the root on the old cell first.
    _cell = to;
    if (!_path.empty()) _path.erase(_path.begin());
}

void Unit::actionTeleport(Cell cell, const std::string& cause, int no) {
    // Read before standOnCell moves the root, since the departure is shown at the old place.
    const Vec2 before = _root->getPosition();
    if (!isDead()) stopActions();
    _cell = cell;
    standOnCell();
    // A dead unit is only moved: it takes up no waiting motion and sends no report.
    if (!isDead()) {
        _state = kUnitState::Wait;
        animationForWait();
        callAfter(TELEPORT_SECONDS, [this] { actionResultCommon(); });
    }
    if (cause != "tile" && !(cause == "skill" && no == TELEPORT_SKILL)) return;

    const Effect* effect = DataManager::getInstance()->getEffect(TELEPORT_EFFECT);
    // The arrival hangs on the root and goes along with the unit. The departure lies on the map
    // layer, because the root has already left that spot, and so it needs a battlefield.
    if (Sprite* arrival = makeEffectOn(this, effect)) _root->addChild(arrival, TELEPORT_Z);
    Sprite* departure = _field ? makeEffectOn(this, effect) : nullptr;
    if (!departure) return;
    departure->setPosition(before + Vec2{0, 10});
    _field->getBgMapLayer()->addChild(departure, TELEPORT_Z);
}

void Unit::actionNormalAttEffect(Unit* target, Cell cell, bool special, float delay) {
    if (!_field) return;
    auto* effect = NormalAttackEffect::create();
    effect->setDelegate(_field);
    effect->setUnit(this);
    effect->setTargetUnit(target);
    effect->setTargetPt(cell);
    effect->setIsSpk(special);
    _field->getBgMapLayer()->addChild(effect, Z_FLYING);
    effect->startAnimation(delay);
}

void Unit::effectDamage() {
    constexpr float SECONDS = 0.05f;
    if (!_bodySprite) return;
    _bodySprite->setBlend(Blend::Additive);
    // Another blow during the flash doesn't prolong it; the timer already running sets the
    // blending back.
    if (_bodySprite->isScheduled("afterEffectDamage")) return;
    _bodySprite->scheduleOnce("afterEffectDamage", SECONDS, [this](float) { _bodySprite->setBlend(Blend::Alpha); });
}

// --- Casts ---

void Unit::actionCast(Skill* skill, Unit* target, Cell cell) {
    // Takes away the bar of an earlier cast before _castGauge is set anew, and lets onCastEnded
    // run before the next onCastBegan.
    castCancel();
    _aim = {skill, target, cell};
    beginAction(kUnitState::Cast, _aim.getCell());
    animationForCast();

    const float seconds = BattleLibrary::getCastSpd(getCastSpeed(), skill->getCastTime(), getBuffList());
    onCastBegan(*skill, seconds);
    Sprite* frame = addAt(_root.get(), Sprite::create("bar_bg" + getGaugeSize() + "_2.png"),
                          getGaugePosition() + Vec2{0, 0.5f}, ANCHOR_TOP, GAUGE_Z);
    _castGauge = addAt(frame, Sprite::create("bar6_" + getGaugeSize() + ".png"), {0.5f, 0}, ANCHOR_BOTTOM_LEFT);
    _castGauge->setScaleX(0);
    _castGauge->runAction(
        action::sequence({action::scaleTo(seconds, 1, 1), action::call([this] { actionResultCast(); })}));
}

void Unit::castCancel() {
    // Runs even when there is no bar, so onCastEnded has to bear a call without a cast.
    onCastEnded();
    if (!_castGauge) return;
    _castGauge->stopAllActions();
    _castGauge->getParent()->removeFromParent();
    _castGauge = nullptr;
}

bool Unit::isRunningCast() const {
    return _castGauge && _castGauge->getRunningActionsCount() > 0;
}

void Unit::actionResultCast() {
    castCancel();
    if (!_field) return;
    keepForFrame();
    // The report gets a copy, so a cast begun while it is handled can overwrite _aim without
    // changing what is reported.
    reportCast(Aim(_aim));
}

}  // namespace game
