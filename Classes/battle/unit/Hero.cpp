#include "battle/unit/Hero.h"

#include <utility>

#include "battle/model/BattleSettings.h"
#include "battle/rules/Reach.h"
#include "battle/rules/Speeds.h"
#include "battle/rules/Ways.h"
#include "battle/unit/BattleField.h"
#include "battle/unit/BattleManager.h"
#include "battle/unit/HeroActions.h"
#include "battle/unit/HeroBuffs.h"
#include "battle/unit/UnitEffects.h"
#include "core/DownloadedPicture.h"
#include "core/SoundManager.h"
#include "engine/action/Action.h"
#include "engine/base/Director.h"
#include "engine/storage/Settings.h"
#include "model/Effect.h"
#include "model/EffectNumbers.h"
#include "model/GameData.h"
#include "model/Job.h"
#include "toolkit/EffectSprite.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

constexpr const char* FOLLOW_UP = "followUp";
constexpr const char* SKIN_FOLDER = "skin";
constexpr const char* SKIN_PREFIX = "character";

}  // namespace

Hero* Hero::create(const JsonView& json) {
    Hero* hero = make<Hero>();
    if (json) hero->readDetail(json);
    return hero;
}

bool Hero::init() {
    _character = Character::create();
    makeRoot();
    return true;
}

Hero::Hero() : Unit(std::make_unique<HeroBuffs>(*this)) {}
Hero::~Hero() = default;

// --- What the server tells ---

void Hero::readState(const JsonView& json) {
    read(json, "hp", _hp);
    read(json, "mp", _mp);
    read(json, "maxHp", _maxHp);
    read(json, "maxMp", _maxMp);
    readCell(json, "x", "y", _cell);
    read(json, "owner", _isOwner);
    read(json, "onOff", _isConnected);
    read(json, "isEscape", _hasLeft);
    read(json, "revivalCount", _revivalCount);
    read(json, "diamond", _diamond);
    if (_hp < 1) _state = UnitState::Dead;
}

void Hero::readDetail(const JsonView& json) {
    _character->setJsonData(json);
    readState(json);
    const JsonView levels = json["skillList"];
    if (levels.isObject())
        for (const auto& skill : _character->getActiveSkillList())
            if (const JsonView level = levels[std::to_string(skill->getNo())]) skill->updateLevel(level);
    read(json, "buffInfo", _firstBuffs);
    for (const JsonView effect : json["skillAddEffect"])
        if (effect["key"].asText() == "skillAddEffect" && effect["optionKey"].asText() == "triAtk")
            _hasSpecialBlows = true;
    if (const JsonView isAi = json["isAI"]) _isAi = isAi.asInt() == 1;
    // The skills come with their full price.
    if (json["c_actSkill"]) makeSkillsCheaper();
}

void Hero::makeSkillsCheaper() {
    for (const auto& passive : _character->getPassiveSkillList()) {
        if (passive->getLevel() <= 0 || !passive->makesSkillsCheaper()) continue;
        for (const auto& skill : _character->getActiveSkillList()) skill->makeCheaper(passive->getValue());
        return;
    }
}

void Hero::readReturn(const JsonView& json) {
    readState(json);
    if (_hp < 1) return;
    // One that lay dead here gets up.
    wait();
    standOnCell();
}

void Hero::setVillager(Character* character) {
    _character->setNo(character->getNo());
    _character->setName(character->getName());
    _character->setJob(character->getJob());
    _cell = {100, 100};
}

// --- Who it is ---

std::string Hero::getName() const {
    return _character->getName() + (_isAi ? "[AI]" : "");
}

JsonView Hero::getEffectData() const {
    const JobSkin* skin = _character->getJobSkin();
    return skin ? JsonView(skin->getEffectData()) : JsonView();
}

int Hero::getAttackRange() const {
    return getJob() ? getJob()->getAttackRange() : 0;
}

float Hero::getAttackSpeedFactor() const {
    return getJob() ? static_cast<float>(getJob()->getAttackSpeedFactor()) : Unit::getAttackSpeedFactor();
}

// --- What it is about ---

void Hero::setTarget(Unit* target) {
    _formerTarget = _target;
    _target = target;
}

void Hero::forget(const Unit* unit) {
    Unit::forget(unit);
    if (_formerTarget == unit) _formerTarget = nullptr;
}

void Hero::leaveBattle() {
    Unit::leaveBattle();
    _formerTarget = nullptr;
    _castBoard.clear();
    if (_indicator) _indicator->removeFromParent();
}

bool Hero::isNextBlowSpecial() const {
    return _hasSpecialBlows && _blowCount == 3;
}

void Hero::countBlow() {
    if (_hasSpecialBlows) _blowCount = _blowCount % 3 + 1;
}

// --- On the map ---

void Hero::loadPictures() {
    loadSheets(SKIN_FOLDER, SKIN_PREFIX, getSkinNo());
    makeBody(isDead());
}

void Hero::loadPicturesAhead(std::function<void()> done) {
    loadSheetsInTurn(SKIN_FOLDER, SKIN_PREFIX, getSkinNo(), [self = RefPtr<Hero>(this), done = std::move(done)] {
        self->makeBody(self->isDead());
        done();
    });
}

int Hero::getSkinNo() const {
    const JobSkin* skin = _character->getJobSkin();
    return skin ? skin->getNo() : 0;
}

void Hero::makeIndicator() {
    constexpr float FACE_SCALE = 0.4f;
    if (!_field) return;
    _indicator = addAt(_field->getIndicatorLayer(), Sprite::create("location_bg.png"), _root->getPosition());
    _indicator->setVisible(false);
    if (Sprite* face = createSpriteFromWritablePath(getImageFileName())) {
        face->setScale(FACE_SCALE);
        face->setOpacity(191);
        addAt(_indicator.get(), face, centreOf(_indicator));
    }
}

void Hero::showIndicator(bool view) {
    if (!_indicator) return;
    _isIndicatorShown = view && Settings::getInstance()->getBool(SETTING_INDICATORS, true);
    _indicator->setVisible(_isIndicatorShown);
}

// --- How its actions end ---

void Hero::reportCommon() {
    _field->getHeroActions().onActionEnded(this);
}
void Hero::reportCast(const Aim& aim) {
    _field->getHeroActions().onCastEnded(this, aim.skill, aim.target, aim.cell);
}
void Hero::reportSkill(Skill* skill) {
    _field->getHeroActions().onSkillEnded(this, skill);
}

// --- Attacks ---

void Hero::attack(Unit* target, bool special) {
    constexpr int JOB_THIEF = 6;
    beginAction(UnitState::NormalAttack, target ? target->getCell() : Cell{});
    const float seconds = secondsOfAttack(*this, getAttackSpeed(), getBuffList());
    if (_field && isMine()) setRest(seconds);
    play(NORMAL_ATTACK, seconds);
    callAfter(seconds, [this] { endAction(); });
    callAfter(seconds / 2, [this] { playBlowSound(); });

    const Job* job = getJob();
    if (job && job->getNo() == JOB_THIEF) {
        // A dagger in each hand.
        for (const float share : {0.3f, 0.7f}) sendBlow(target, {}, false, seconds * share);
    } else {
        const int impactFrame = job ? job->getImpactFrame() : 0;
        sendBlow(target, {}, special, seconds * static_cast<float>(impactFrame) / FRAMES);
    }
}

void Hero::playBlowSound() const {
    const std::string prefix = getJob() ? getJob()->getSoundPrefix() : "";
    if (prefix.empty()) return;
    SoundManager::playNumberedEffect(CHANNEL_NON_EFFECT, 0, prefix + "natt.mp3", false, getHearingDistance(_cell));
}

void Hero::playVoice(const char* name) const {
    const std::string prefix = getJob() ? getJob()->getSoundPrefix() : "";
    if (!prefix.empty()) SoundManager::playSound(CHANNEL_EFFECT, prefix + name);
}

void Hero::onSkillBegan(const Skill& skill) {
    const int motion = skill.getAnimationNo();
    playVoice(motion == 1 ? "vox10.mp3" : motion == 2 ? "vox11.mp3" : "vox09.mp3");
}

// --- Casts ---

void Hero::onCastBegan(const Skill& skill, float seconds) {
    constexpr float ABOVE_SKILL_BAR = 45;
    if (!_field || !isMine()) return;
    Node* layer = _field->getInterfaceLayer();
    _castPanel =
        addAt(layer, Sprite::create("surrender_bg.png"), {layer->getWidth() / 2, ABOVE_SKILL_BAR}, ANCHOR_BOTTOM);
    const float middle = _castPanel->getWidth() / 2;
    Sprite* frame = addAt(_castPanel.get(), Sprite::create("bar_casting_bg.png"),
                          {middle, _castPanel->getHeight() - 2.5f}, ANCHOR_TOP);
    Sprite* filling = addAt(frame, Sprite::create("bar_casting.png"), {0.5f, 0}, ANCHOR_BOTTOM_LEFT);
    filling->setScaleX(0);
    filling->runAction(action::scaleTo(seconds, 1, 1));
    addAt(_castPanel.get(), makeLabel(skill.getName(), 6), {middle, 1.5f}, ANCHOR_BOTTOM);
}

void Hero::onCastEnded() {
    if (_castPanel) _castPanel->removeFromParent();
    _castPanel = nullptr;
}

// --- Death and revival ---

void Hero::die() {
    constexpr float SECONDS = 1.5f;
    beginAction(UnitState::Dead, {});
    play(DIE, SECONDS);
    callAfter(SECONDS, [this] { endAction(); });
    playVoice("vox12.mp3");
}

void Hero::revive(Cell cell) {
    constexpr float SECONDS = 0.63f;
    constexpr int LIGHT_Z = 300;
    beginAction(UnitState::Revival, {});
    _revivalCount = -1;
    _cell = cell;
    standOnCell();
    play(REVIVAL, SECONDS);
    getBuffs().removeAllBuffs();
    callAfter(SECONDS, [this] { endAction(); });
    const Effect* light = gameData().findEffect(EFFECT_LIGHT_OF_REVIVAL);
    addAt(_root.get(), light ? makeEffectSprite(*light) : nullptr, {_root->getWidth() / 2, -18}, ANCHOR_BOTTOM,
          LIGHT_Z);
}

// --- The follow-up attack ---

void Hero::startAi() {
    constexpr float INTERVAL = 0.1f;
    Scheduler& scheduler = Director::getInstance()->getScheduler();
    if (scheduler.isScheduled(this, FOLLOW_UP)) return;
    scheduler.schedule(this, FOLLOW_UP, {.interval = INTERVAL}, [this](float) { followUp(); });
}

void Hero::endAi() {
    Director::getInstance()->getScheduler().unschedule(this, FOLLOW_UP);
}

// Strikes the enemy that the player has chosen, or goes to it.
void Hero::followUp() {
    if (!_field || _state != UnitState::Wait) return;
    if (!isEnemy(this, _target) || _target->isDead()) return;
    if (isInAttackRange(this, _target)) {
        _field->getHeroActions().attack(this, isNextBlowSpecial());
        return;
    }
    const Cell cell = findPlaceToStrike(battleData()->getGrid(), *this, *_target, false);
    if (!cell.isNone()) _field->getHeroActions().sendHero(cell, getSlotNo(), true);
}

}  // namespace game
