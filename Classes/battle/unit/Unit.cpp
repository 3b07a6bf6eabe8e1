#include "battle/unit/Unit.h"

#include "battle/model/BattleManager.h"
#include "battle/rules/BattleLibrary.h"
#include "battle/unit/BCharacter.h"
#include "battle/unit/BattleField.h"
#include "battle/unit/NormalAttackEffect.h"
#include "battle/unit/UnitEffects.h"
#include "core/SoundManager.h"
#include "engine/action/Action.h"
#include "model/Effect.h"
#include "model/GameData.h"
#include "toolkit/EffectSprite.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr int BODY_Z = 100;
constexpr int SHADOW_Z = 1;

constexpr int TELEPORT_EFFECT = 65;
constexpr int TELEPORT_SKILL = 15;
constexpr int TELEPORT_Z = 300;
constexpr float TELEPORT_SECONDS = 0.63f;

}  // namespace

Unit::Unit(std::unique_ptr<UnitBuffs> buffs) : _buffs(std::move(buffs)) {}

Unit::~Unit() {
    if (_root) _root->removeFromParent();
}

bool Unit::isMine() const {
    const BattleData* battle = battleData();
    return battle && battle->getMyCharacter() == this;
}

Skill* Unit::getSkill(int skillNo) const {
    for (const auto& skill : getSkills())
        if (skill->getNo() == skillNo) return skill;
    return nullptr;
}

void Unit::readCell(const JsonView& json, const char* x, const char* y, Cell& cell) {
    read(json, x, cell.x);
    read(json, y, cell.y);
    if (!BattleGrid::contains(cell)) cell = {};
}

void Unit::updateHp(int hp) {
    _curHp = std::max(hp, 0);
    _bars.updateHp();
}

void Unit::updateMp(int mp) {
    _curMp = std::max(mp, 0);
}

void Unit::forget(const Unit* unit) {
    if (_targetUnit == unit) _targetUnit = nullptr;
}

void Unit::leaveBattle() {
    endAI();
    castCancel();
    setSelectedSkill(nullptr);
    _targetUnit = nullptr;
    _aim = {};
    _skillUse.leaveBattle();
    _path.clear();
    _buffs->leaveBattle();
    _field = nullptr;
}

Buff* Unit::findBuff(std::string_view optionKey) const {
    const BuffList& buffs = getBuffList();
    const auto found =
        std::find_if(buffs.begin(), buffs.end(), [optionKey](const auto& buff) { return buff->is(optionKey); });
    return found == buffs.end() ? nullptr : found->get();
}

// --- On the map ---

void Unit::makeRoot() {
    _root = Sprite::create("tile_area.png");
    _root->setOpacity(0);
}

void Unit::standOnCell() {
    _root->setPosition(getPositionAtIndex(_cell));
}

void Unit::standOnMap(Node* map, int zOrder) {
    standOnCell();
    if (_root->getParent() != map) map->addChild(_root, zOrder);
    setTouchBoard();
    _bars.setHpGage();
    updateHp(_curHp);
    if (!_bodySprite || _bodySprite->getParent()) return;
    _bodySprite->setScale(getBodyScale());
    addAt(_root.get(), _bodySprite.get(), centreOf(_root), ANCHOR_CENTER, BODY_Z);
    _shadow = addAt(_root.get(), Sprite::create("unit_shadow.png"), centreOf(_root), ANCHOR_CENTER, SHADOW_Z);
    const float width = getBodyScale() * static_cast<float>(20 + 8 * std::max(_size, 1));
    _shadow->setScale(width / _shadow->getWidth());
}

void Unit::setTouchBoard() {
    if (_touchBoard) _touchBoard->removeFromParent();
    _touchBoard = Sprite::create("footBoard_" + std::to_string(_size) + ".png");
    _touchBoard->setColor(getFootBoardColor());
    _touchBoard->setVisible(false);
    addAt(_root.get(), _touchBoard.get(), centreOf(_root));
}

void Unit::actionInvisible(bool invisible) {
    if (_root) _root->setVisible(!invisible);
}

int Unit::getSoundID(int effectNo) const {
    const auto found = _soundIds.find(effectNo);
    return found == _soundIds.end() ? -1 : found->second;
}

void Unit::preloadSoundAndEffect() const {
    constexpr const char* SKILL_EFFECTS[] = {"action", "bullet", "blast", "blast2", "hit",     "mes",
                                             "mes2",   "mes3",   "tile",  "tile2",  "buffHit", "buffBlast"};
    const auto preload = [](const JsonView& number) {
        if (number.asInt() <= 0) return;
        SoundManager::preloadSoundEffect(number.asInt());
        loadEffectAhead(number.asInt());
    };
    for (const auto& skill : getSkills()) {
        if (hasOwnSoundOnly(skill->getNo())) {
            SoundManager::preloadSoundEffectAsSkill("fx_skill_" + std::to_string(skill->getNo()) + ".mp3");
        } else {
            for (const char* effect : SKILL_EFFECTS) preload(skill->getEffectData()[effect]);
        }
    }
    const JsonView attack = getEffectData()["natt"];
    preload(attack["bullet"]);
    preload(attack["hit"]);
}

// --- Actions ---

void Unit::stopActions() {
    _root->stopAllActions();
    if (_bodySprite) _bodySprite->stopAllActions();
}

void Unit::face(Cell cell) {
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
    if (!_field || _state == kUnitState::Cast || _state == kUnitState::Skill) return;
    keepForFrame();
    reportCommon();
}

void Unit::actionWait() {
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
    _root->stopAllActions();
    standOnCell();
    goTo(to, seconds, [this] { actionResultCommon(); });
    _cell = to;
    if (!_path.empty()) _path.erase(_path.begin());
}

void Unit::actionTeleport(Cell cell, const std::string& cause, int no) {
    const Vec2 before = _root->getPosition();
    if (!isDead()) stopActions();
    _cell = cell;
    standOnCell();
    if (!isDead()) {
        _state = kUnitState::Wait;
        animationForWait();
        callAfter(TELEPORT_SECONDS, [this] { actionResultCommon(); });
    }
    if (cause != "tile" && !(cause == "skill" && no == TELEPORT_SKILL)) return;

    const Effect* effect = gameData().getEffect(TELEPORT_EFFECT);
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
    if (_bodySprite->isScheduled("afterEffectDamage")) return;
    _bodySprite->scheduleOnce("afterEffectDamage", SECONDS, [this](float) { _bodySprite->setBlend(Blend::Alpha); });
}

// --- Casts and skills ---

void Unit::actionCast(Skill* skill, Unit* target, Cell cell) {
    castCancel();
    _aim = {skill, target, cell};
    beginAction(kUnitState::Cast, _aim.getCell());
    animationForCast();

    const float seconds = BattleLibrary::getCastSpd(getCastSpeed(), skill->getCastTime(), getBuffList());
    onCastBegan(*skill, seconds);
    _bars.beginCast(seconds, [this] { actionResultCast(); });
}

void Unit::castCancel() {
    onCastEnded();
    _bars.castCancel();
    _blastBoard.removeBlastBoard();
}

void Unit::actionResultCast() {
    castCancel();
    if (!_field) return;
    keepForFrame();
    reportCast(Aim(_aim));
}

void Unit::actionSkill(Skill* skill, Unit* target, Cell cell, const std::vector<Unit*>& units) {
    castCancel();
    beginAction(kUnitState::Skill, target ? target->getCell() : cell);
    _skillUse.begin(skill, target, cell, units);
}

void Unit::actionResultSkill(Skill* skill) {
    if (!_field) return;
    keepForFrame();
    reportSkill(RefPtr<Skill>(skill));
}

}  // namespace game
