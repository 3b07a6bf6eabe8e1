/*
 * Keeps one fighter's state and its figure on the map: the root carries body, shadow and foot
 * board, and its running actions are the unit's clock. Each action (walk, cast, skill, teleport)
 * stops the one before, sets _state and leaves a callback, which reports the end so that the next
 * action can be chosen. The cell changes at once while the root slides after it, so rules should
 * ask _cell, not the position. A unit without a field is out of battle, and its late callbacks do
 * nothing.
 */
#include "battle/unit/Unit.h"

#include "battle/model/CellPlaces.h"
#include "battle/rules/Speeds.h"
#include "battle/unit/BattleField.h"
#include "battle/unit/BattleManager.h"
#include "battle/unit/BattlePanels.h"
#include "battle/unit/BattleReports.h"
#include "battle/unit/Hero.h"
#include "battle/unit/NormalAttackEffect.h"
#include "battle/unit/UnitEffects.h"
#include "core/SoundManager.h"
#include "engine/action/Action.h"
#include "model/Effect.h"
#include "model/GameData.h"
#include "model/SkillNumbers.h"
#include "toolkit/EffectSprite.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr int BODY_Z = 100;
constexpr int SHADOW_Z = 1;

// Short enough to be true at once, long enough not to be seen as a jump.
constexpr float SETTLE_SECONDS = 0.1f;
constexpr int TAG_SETTLE = 2700;

constexpr float LAST_STRIDE_SECONDS = 0.12f;

constexpr int TELEPORT_EFFECT = 65;
constexpr int TELEPORT_Z = 300;
constexpr float TELEPORT_SECONDS = 0.63f;

constexpr const char* SKILL_EFFECTS[] = {"action", "bullet", "blast", "blast2", "hit",     "mes",
                                         "mes2",   "mes3",   "tile",  "tile2",  "buffHit", "buffBlast"};

// A battle may end without most of its skills: their pictures come when someone sets out to use them.
void loadPicturesOf(const Skill& skill) {
    for (const char* effect : SKILL_EFFECTS) loadEffectAhead(skill.getEffectData()[effect].asInt());
}

}  // namespace

Unit::Unit(std::unique_ptr<UnitBuffs> buffs) : _buffs(std::move(buffs)) {}

// The map may hold the root longer than the unit lives, so the figure is taken off here.
Unit::~Unit() {
    if (_root) _root->removeFromParent();
}

bool Unit::isMine() const {
    const BattleData* battle = battleData();
    return battle && battle->getMyHero() == this;
}

// Null when the unit doesn't have the skill.
Skill* Unit::getSkill(int skillNo) const {
    for (const auto& skill : getSkills())
        if (skill->getNo() == skillNo) return skill;
    return nullptr;
}

// A cell outside the grid is replaced by a default one, so that no later step reckons with a place
// off the map.
void Unit::readCell(const JsonView& json, const char* x, const char* y, Cell& cell) {
    read(json, x, cell.x);
    read(json, y, cell.y);
    if (!BattleGrid::contains(cell)) cell = {};
}

void Unit::updateHp(int hp) {
    _hp = std::max(hp, 0);
    _bars.updateHp();
}

void Unit::updateMp(int mp) {
    _mp = std::max(mp, 0);
}

void Unit::forget(const Unit* unit) {
    if (_target == unit) _target = nullptr;
}

// Cast and AI are ended while the field is still known. Once it is null, endAction, endCast and
// endSkill return at once, whatever callback still calls them.
void Unit::leaveBattle() {
    endAi();
    cancelCast();
    setSelectedSkill(nullptr);
    _target = nullptr;
    _aim = {};
    _skillUse.leaveBattle();
    _path.clear();
    _buffs->leaveBattle();
    _field = nullptr;
}

Unit* Unit::findProvoker() const {
    const BattleData* battle = battleData();
    if (!battle) return nullptr;
    // The strong kind holds against later ones; of the others the last one counts.
    const Buff* provocation = findBuff("highProvoke");
    if (!provocation)
        for (const auto& buff : getBuffList())
            if (buff->is("provoke")) provocation = buff;
    Unit* provoker = provocation ? battle->getUnit(provocation->sender) : nullptr;
    // A provoker who is gone, dead or in another dimension doesn't count, and no other provocation
    // is tried in its stead.
    return provoker && !provoker->isDead() && !provoker->isInOtherDimension() ? provoker : nullptr;
}

void Unit::endConcentration() {
    constexpr int HUM = 71;
    // Holds the buff until the end of the method, since removeBuff may let go of the last other
    // reference.
    const RefPtr<Buff> buff = findBuff("concentration");
    if (!buff) return;
    if (!isMonster()) SoundManager::stopEffect(getSoundId(HUM));
    report::endBuff(getId(), buff->key, {});
    getBuffs().removeBuff(buff);
    BattleField* field = battleData() ? battleData()->getField() : nullptr;
    if (!field) return;
    field->getPanels().updateMyBuffs();
    field->getPanels().updateTargetBuffs();
}

// --- On the map ---

void Unit::makeRoot() {
    _root = Sprite::create("tile_area.png");
    _root->setOpacity(0);
}

void Unit::standOnCell() {
    _root->stopActionByTag(TAG_SETTLE);
    _root->setPosition(positionOf(_cell));
}

// A unit that isn't walking just slides to the right place. A walking one loses the callback of
// its step with stopAllActions, so it needs a new one, or it would never report and go on.
void Unit::correctCell(Cell cell) {
    _cell = cell;
    if (_state != UnitState::Walk) {
        settle();
        return;
    }
    _root->stopAllActions();
    goTo(cell, SETTLE_SECONDS, [this] { endAction(); });
}

// Whoever was stopped in the middle of a step is still on the way to its cell.
void Unit::settle() {
    _root->stopActionByTag(TAG_SETTLE);
    const Vec2 place = positionOf(_cell);
    if (_field && _root->getPosition() != place) _root->runAction(action::moveTo(SETTLE_SECONDS, place), TAG_SETTLE);
}

// May be called again for a unit that is on the map: the root is added only under a new parent and
// the foot board is replaced, while body and shadow are attached once.
void Unit::standOnMap(Node* map, int zOrder) {
    standOnCell();
    if (_root->getParent() != map) map->addChild(_root, zOrder);
    makeFootBoard();
    _bars.makeGauge();
    updateHp(_hp);
    if (!_body || _body->getParent()) return;
    _body->setScale(getBodyScale());
    addAt(_root.get(), _body.get(), centreOf(_root), ANCHOR_CENTER, BODY_Z);
    _shadow = addAt(_root.get(), Sprite::create("unit_shadow.png"), centreOf(_root), ANCHOR_CENTER, SHADOW_Z);
    // Grows with the unit: 28 for size 1 and 44 for size 3, times the body's scale. Size 0 counts
    // as 1.
    const float width = getBodyScale() * static_cast<float>(20 + 8 * std::max(_size, 1));
    _shadow->setScale(width / _shadow->getWidth());
}

void Unit::makeFootBoard() {
    if (_footBoard) _footBoard->removeFromParent();
    _footBoard = Sprite::create("footBoard_" + std::to_string(_size) + ".png");
    _footBoard->setColor(getFootBoardColor());
    _footBoard->setVisible(false);
    addAt(_root.get(), _footBoard.get(), centreOf(_root));
}

void Unit::setHidden(bool invisible) {
    if (_root) _root->setVisible(!invisible);
}

// Loads the sounds of all skills, but pictures only for the normal attack; loadPicturesOf fetches
// those of a skill when it is cast or used.
void Unit::preloadEffects() const {
    for (const auto& skill : getSkills()) {
        if (hasOwnSoundOnly(skill->getNo())) {
            SoundManager::preloadSkillSound("fx_skill_" + std::to_string(skill->getNo()) + ".mp3");
        } else {
            for (const char* effect : SKILL_EFFECTS)
                SoundManager::preloadNumberedEffect(skill->getEffectData()[effect].asInt());
        }
    }
    for (const char* effect : {"bullet", "hit"}) {
        const int no = getEffectData()["natt"][effect].asInt();
        SoundManager::preloadNumberedEffect(no);
        loadEffectAhead(no);
    }
}

// --- Actions ---

void Unit::stopActions() {
    // The next walk must begin a new stride, as the body's motion is stopped below.
    _isStriding = false;
    _root->stopAllActions();
    if (_body) _body->stopAllActions();
    // Comes last, or stopAllActions would stop the slide that it begins.
    settle();
}

void Unit::face(Cell cell) {
    if (!cell.isNone()) setDirection(directionTo(getDirection(), _cell, cell, getHalfSize()));
}

void Unit::beginAction(UnitState state, Cell aim) {
    face(aim);
    stopActions();
    _state = state;
}

// Waits on the root: stopActions before the time is over means that the function is never called.
void Unit::callAfter(float seconds, std::function<void()> function) {
    _root->runAction(action::sequence({action::delay(seconds), action::call(std::move(function))}));
}

void Unit::goTo(Cell cell, float seconds, std::function<void()> then) {
    // A slide that is still settling would pull the root to the old place during the step.
    _root->stopActionByTag(TAG_SETTLE);
    _root->runAction(action::sequence({action::moveTo(seconds, positionOf(cell)), action::call(std::move(then))}));
}

// The battlefield may let the unit go while it hears of it.
void Unit::endAction() {
    // Casts and skills report their own end through endCast and endSkill.
    if (!_field || _state == UnitState::Cast || _state == UnitState::Skill) return;
    keepForFrame();
    reportCommon();
}

void Unit::wait() {
    if (_state == UnitState::Wait) return;
    // The next step of all but the player's own unit may be on its way: they don't halt at each cell.
    const bool mayGoOn = _isStriding && !isMine();
    if (mayGoOn) {
        _root->stopAllActions();
        settle();
        // The walking motion goes on for 0.12 s. A step that arrives meanwhile finds _isStriding
        // still true, drops this callback with the root's actions and walks on without a break.
        callAfter(LAST_STRIDE_SECONDS, [this] {
            stopActions();
            play(WAIT);
        });
    } else {
        stopActions();
        play(WAIT);
    }
    _state = UnitState::Wait;
}

// The rest of the path must go too, since wait leaves it as it is.
void Unit::halt() {
    _path.clear();
    wait();
}

void Unit::walk(Cell from, Cell to) {
    const Direction direction = directionOfStep(getDirection(), from, to);
    const float seconds = secondsOfStep(getMoveSpeed(), getBuffList());
    // Whoever walks on in the same direction doesn't begin a new stride.
    if (!_isStriding || direction != getDirection()) {
        stopActions();
        setDirection(direction);
        play(WALK, seconds);
        _isStriding = true;
    }
    _state = UnitState::Walk;
    // Stops only the root, with the callback of the last step; the body keeps its stride.
    _root->stopAllActions();
    goTo(to, seconds, [this] { endAction(); });
    // The unit counts as standing on the new cell from the beginning of the step, which is why one
    // stopped midway has to settle.
    _cell = to;
    // The path holds the steps still to come, so the one just begun is taken off its front.
    if (!_path.empty()) _path.erase(_path.begin());
}

// A dead unit is only moved: it keeps its state and reports no end. The living one waits 0.63 s
// before it may act again.
void Unit::teleport(Cell cell, const std::string& cause, int no) {
    const Vec2 before = _root->getPosition();
    if (!isDead()) stopActions();
    _cell = cell;
    standOnCell();
    if (!isDead()) {
        _state = UnitState::Wait;
        play(WAIT);
        callAfter(TELEPORT_SECONDS, [this] { endAction(); });
    }
    // Other causes move the unit without the pictures of arrival and departure.
    if (cause != "tile" && !(cause == "skill" && no == SKILL_LIGHTNING_STEP)) return;

    const Effect* effect = gameData().findEffect(TELEPORT_EFFECT);
    if (Sprite* arrival = makeEffectOn(this, effect)) _root->addChild(arrival, TELEPORT_Z);
    Sprite* departure = _field ? makeEffectOn(this, effect) : nullptr;
    if (!departure) return;
    // The old place was noted before the root moved; this picture belongs to the map, as the root
    // is already elsewhere.
    departure->setPosition(before + Vec2{0, 10});
    _field->getMap()->addChild(departure, TELEPORT_Z);
}

void Unit::sendBlow(Unit* target, Cell cell, bool special, float delay) {
    if (!_field) return;
    auto* effect = NormalAttackEffect::create();
    effect->setField(_field);
    effect->setUnit(this);
    effect->setTarget(target);
    effect->setTargetCell(cell);
    effect->setSpecial(special);
    _field->getMap()->addChild(effect, Z_FLYING);
    effect->startAnimation(delay);
}

void Unit::showBlow() {
    constexpr float SECONDS = 0.05f;
    if (!_body) return;
    _body->setBlend(Blend::Additive);
    // A second blow within 0.05 s doesn't prolong the flash, since the first timer goes on and
    // ends it.
    if (_body->isScheduled("endShowBlow")) return;
    _body->scheduleOnce("endShowBlow", SECONDS, [this](float) { _body->setBlend(Blend::Alpha); });
}

// --- Casts and skills ---

void Unit::cast(Skill* skill, Unit* target, Cell cell) {
    // Must come before the new aim and onCastBegan, because it calls onCastEnded and clears the
    // board of the former cast.
    cancelCast();
    _aim = {skill, target, cell};
    beginAction(UnitState::Cast, _aim.getCell());
    play(CAST);
    loadPicturesOf(*skill);

    const float seconds = secondsOfCast(getCastSpeed(), skill->getCastTime(), getBuffList());
    onCastBegan(*skill, seconds);
    _bars.beginCast(seconds, [this] { endCast(); });
}

// Also called when no cast is running, as by useSkill and leaveBattle, so onCastEnded has to bear
// that.
void Unit::cancelCast() {
    onCastEnded();
    _bars.cancelCast();
    _blastBoard.clear();
}

void Unit::endCast() {
    cancelCast();
    if (!_field) return;
    keepForFrame();
    // Reports a copy, so that the aim lasts through the report even if _aim changes meanwhile.
    reportCast(Aim(_aim));
}

// A cast ends here without reportCast. The action is begun before the skill, since it stops
// everything on the root, including what SkillUse is about to set up there.
void Unit::useSkill(Skill* skill, Unit* target, Cell cell, const std::vector<Unit*>& units) {
    cancelCast();
    beginAction(UnitState::Skill, target ? target->getCell() : cell);
    loadPicturesOf(*skill);
    _skillUse.begin(skill, target, cell, units);
}

void Unit::endSkill(Skill* skill) {
    if (!_field) return;
    keepForFrame();
    // Takes its own reference: the pointer comes from SkillUse, which may forget the skill during
    // the report.
    reportSkill(RefPtr<Skill>(skill));
}

}  // namespace game
