/*
 * Plays a hero in battle: it takes over the server's state, loads the skin, and runs attacks,
 * casts, death and revival with their pictures and sounds. Job, skin and skills live in the inner
 * Character, while hit points, cell and targets are kept here or in Unit. Actions set the state,
 * start an animation and report their end after the same time to the field's CharacterActions. The
 * follow-up attack ticks beside them and acts only while the hero waits.
 */
#include "battle/unit/BCharacter.h"

#include <utility>

#include "battle/model/BattleSettings.h"
#include "battle/rules/BattleLibrary.h"
#include "battle/unit/BattleField.h"
#include "battle/unit/CharacterActions.h"
#include "battle/unit/CharacterBuffs.h"
#include "battle/unit/UnitEffects.h"
#include "core/ResourceManager.h"
#include "core/SoundManager.h"
#include "engine/action/Action.h"
#include "engine/base/Director.h"
#include "engine/storage/Settings.h"
#include "model/Effect.h"
#include "model/GameData.h"
#include "model/Job.h"
#include "toolkit/EffectSprite.h"
#include "toolkit/Labels.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

// The scheduler finds the follow-up by this key together with the hero, so starting, checking and
// stopping must share it.
constexpr const char* FOLLOW_UP = "characterAI";
constexpr const char* SKIN_FOLDER = "skin";
constexpr const char* SKIN_PREFIX = "character";

}  // namespace

BCharacter* BCharacter::create(const JsonView& json) {
    BCharacter* character = make<BCharacter>();
    if (json) character->setJsonDataBattle(json);
    return character;
}

// The inner Character has to exist before any JSON is read, because setJsonDataBattle writes
// straight into it.
bool BCharacter::init() {
    _character = Character::create();
    makeRoot();
    return true;
}

BCharacter::BCharacter() : Unit(std::make_unique<CharacterBuffs>(*this)) {}
BCharacter::~BCharacter() = default;

// --- What the server tells ---

void BCharacter::readState(const JsonView& json) {
    read(json, "hp", _curHp);
    read(json, "mp", _curMp);
    read(json, "maxHp", _maxHp);
    read(json, "maxMp", _maxMp);
    readCell(json, "x", "y", _cell);
    read(json, "owner", _isOwner);
    read(json, "onOff", _isConnected);
    read(json, "isEscape", _hasLeft);
    read(json, "revivalCount", _revivalCount);
    read(json, "diamond", _diamond);
    // Works one way only: hit points below 1 make the hero dead, but a higher value does not bring
    // it back to life here. setJsonDataBattleException sees to that.
    if (_curHp < 1) _state = kUnitState::Dead;
}

// The order matters. The Character is filled first, because its skill lists are walked below; the
// skill levels come next, and the cheaper prices last, so that they start from the skills as just
// updated.
void BCharacter::setJsonDataBattle(const JsonView& json) {
    _character->setJsonData(json);
    readState(json);
    const JsonView levels = json["skillList"];
    // Levels are looked up by the skill number as text, and a skill without an entry is left as it
    // was.
    if (levels.isObject())
        for (const auto& skill : _character->getActiveSkillList())
            if (const JsonView level = levels[std::to_string(skill->getNo())]) skill->updateDescList(level);
    read(json, "buffInfo", _firstBuffs);
    for (const JsonView effect : json["skillAddEffect"])
        if (effect["key"].asText() == "skillAddEffect" && effect["optionKey"].asText() == "triAtk") _isTriAtk = true;
    if (const JsonView isAi = json["isAI"]) _isArenaAi = isAi.asInt() == 1;
    // The skills come with their full price.
    if (json["c_actSkill"]) makeSkillsCheaper();
}

void BCharacter::makeSkillsCheaper() {
    for (const auto& passive : _character->getPassiveSkillList()) {
        // A passive that has not been learned, with level 0, does not count.
        if (passive->getLv() <= 0 || !passive->getIsDownMpCost()) continue;
        for (const auto& skill : _character->getActiveSkillList()) skill->updateNeedMp(passive->getValue());
        // Only the first fitting passive is applied; any further ones are passed over.
        return;
    }
}

// Brings a hero already in battle up to date. It rereads only the state, not skills or buffs, and
// a dead hero is left without any new pose.
void BCharacter::setJsonDataBattleException(const JsonView& json) {
    readState(json);
    if (_curHp < 1) return;
    // One that lay dead here gets up.
    actionWait();
    standOnCell();
}

// Takes over just number, name and job, with a fixed cell; hit points and skills are not touched.
void BCharacter::setSimpleDataInVillage(Character* character) {
    _character->setNo(character->getNo());
    _character->setName(character->getName());
    _character->setJob(character->getJob());
    _cell = {100, 100};
}

// --- Who it is ---

std::string BCharacter::getName() const {
    return _character->getName() + (_isArenaAi ? "[AI]" : "");
}

// Without a skin the view is empty, so callers can ask for keys without checking the skin first.
JsonView BCharacter::getEffectData() const {
    const JobSkin* skin = _character->getJobSkin();
    return skin ? JsonView(skin->getEffectData()) : JsonView();
}

int BCharacter::getAttRange() const {
    return getJob() ? getJob()->getAttRange() : 0;
}

float BCharacter::getAttSpdFactor() const {
    // Without a job the general factor of Unit applies.
    return getJob() ? static_cast<float>(getJob()->getAttSpdFactor()) : Unit::getAttSpdFactor();
}

// --- What it is about ---

void BCharacter::setTargetUnit(Unit* target) {
    // Must come before the new target is stored. Setting the same target twice makes both fields
    // equal, and the earlier one is lost.
    _beforeTargetUnit = _targetUnit;
    _targetUnit = target;
}

void BCharacter::forget(const Unit* unit) {
    Unit::forget(unit);
    // The former target is a second reference that Unit knows nothing of, so it has to be cleared
    // here.
    if (_beforeTargetUnit == unit) _beforeTargetUnit = nullptr;
}

void BCharacter::leaveBattle() {
    Unit::leaveBattle();
    _beforeTargetUnit = nullptr;
    _castBoard.removeCastBoard();
    // The indicator was added to a layer of the field, not to the hero's own root, so it has to be
    // taken away separately.
    if (_indicator) _indicator->removeFromParent();
}

// Holds for one attack in three, and only with the "triAtk" effect.
bool BCharacter::getIsSpk() const {
    return _isTriAtk && _triAtkCnt == 3;
}

void BCharacter::updateTriAtkCnt() {
    // Runs 1, 2, 3, 1 and so on: 3 % 3 + 1 is 1 again, and a count of 0 also leads to 1.
    if (_isTriAtk) _triAtkCnt = _triAtkCnt % 3 + 1;
}

// --- On the map ---

void BCharacter::cacheTexture() {
    loadSheets(SKIN_FOLDER, SKIN_PREFIX, getSkinNo());
    makeBody(isDead());
}

void BCharacter::cacheTextureAhead(std::function<void()> done) {
    // The captured reference keeps the hero alive while the sheets load. The body is made before
    // done is called, so done can already use it. Whether it lies dead is asked at that moment, as
    // it may have died meanwhile.
    loadSheetsAhead(SKIN_FOLDER, SKIN_PREFIX, getSkinNo(), [self = RefPtr<BCharacter>(this), done = std::move(done)] {
        self->makeBody(self->isDead());
        done();
    });
}

int BCharacter::getSkinNo() const {
    const JobSkin* skin = _character->getJobSkin();
    return skin ? skin->getNo() : 0;
}

void BCharacter::setIndicatorSprite() {
    constexpr float FACE_SCALE = 0.4f;
    if (!_field) return;
    _indicator = addAt(_field->getIndicatorBgLayer(), Sprite::create("location_bg.png"), _root->getPosition());
    // Stays hidden until setIsViewIndicator shows it.
    _indicator->setVisible(false);
    if (Sprite* face = ResourceManager::createSpriteFromWritablePath(getImageFileName())) {
        face->setScale(FACE_SCALE);
        face->setOpacity(191);
        addAt(_indicator.get(), face, centreOf(_indicator));
    }
}

void BCharacter::setIsViewIndicator(bool view) {
    if (!_indicator) return;
    // The player's setting can hide the indicator but not force it to show. The result is
    // remembered, not just the wish of the caller.
    _isIndicatorShown = view && Settings::getInstance()->getBool(SETTING_INDICATORS, true);
    _indicator->setVisible(_isIndicatorShown);
}

// --- How its actions end ---

void BCharacter::reportCommon() {
    _field->getCharacterActions().characterActionResultCommon(this);
}
void BCharacter::reportCast(const Aim& aim) {
    _field->getCharacterActions().characterActionResultCast(this, aim.skill, aim.target, aim.cell);
}
void BCharacter::reportSkill(Skill* skill) {
    _field->getCharacterActions().characterActionResultSkill(this, skill);
}

// --- Attacks ---

void BCharacter::actionNormalAttack(Unit* target, bool special) {
    constexpr int JOB_THIEF = 6;
    beginAction(kUnitState::NormalAttack, target ? target->getCell() : Cell{});
    const float seconds = BattleLibrary::getAttSpd(this, getAttSpeed(), getBuffList());
    if (_field && isMine()) _field->getCharacterActions().setNormalAtkDt(seconds);
    animationForNormalAttack(seconds);
    callAfter(seconds, [this] { actionResultCommon(); });
    callAfter(seconds / 2, [this] { normalAttackSound(); });

    const Job* job = getJob();
    // In an attack of 1 second the two strikes come at 0.3 and 0.7. They are passed on as not
    // special, whatever the caller asked for.
    if (job && job->getNo() == JOB_THIEF) {
        // A dagger in each hand.
        for (const float share : {0.3f, 0.7f}) actionNormalAttEffect(target, {}, false, seconds * share);
    } else {
        const int impactFrame = job ? job->getImpactFrame() : 0;
        // The effect is timed to the frame in which the blow lands: 0.9 seconds with impact frame
        // 5 give 0.9 * 5 / 9 = 0.5. Without a job the frame is 0 and the effect has no delay.
        actionNormalAttEffect(target, {}, special, seconds * static_cast<float>(impactFrame) / FRAMES);
    }
}

void BCharacter::normalAttackSound() const {
    const std::string prefix = getJob() ? getJob()->getSoundFileName() : "";
    // No job or no sound prefix means silence; otherwise the name would be just "natt.mp3".
    if (prefix.empty()) return;
    SoundManager::playSoundEffectOnly(CHANNEL_NON_EFFECT, 0, prefix + "natt.mp3", false, getHearingDistance(_cell));
}

void BCharacter::playVoice(const char* name) const {
    const std::string prefix = getJob() ? getJob()->getSoundFileName() : "";
    if (!prefix.empty()) SoundManager::playSound(CHANNEL_EFFECT, prefix + name);
}

void BCharacter::onSkillBegan(const Skill& skill) {
    const int motion = skill.getAnimationNo();
    playVoice(motion == 1 ? "vox10.mp3" : motion == 2 ? "vox11.mp3" : "vox09.mp3");
}

// --- Casts ---

void BCharacter::onCastBegan(const Skill& skill, float seconds) {
    constexpr float ABOVE_SKILL_BAR = 45;
    // The casting bar is shown only for the player's own hero; the others cast without one.
    if (!_field || !isMine()) return;
    Node* layer = _field->getInterfaceLayer();
    _castPanel =
        addAt(layer, Sprite::create("surrender_bg.png"), {layer->getWidth() / 2, ABOVE_SKILL_BAR}, ANCHOR_BOTTOM);
    const float middle = _castPanel->getWidth() / 2;
    Sprite* frame = addAt(_castPanel.get(), Sprite::create("bar_casting_bg.png"),
                          {middle, _castPanel->getHeight() - 2.5f}, ANCHOR_TOP);
    Sprite* filling = addAt(frame, Sprite::create("bar_casting.png"), {0.5f, 0}, ANCHOR_BOTTOM_LEFT);
    // Starts at no width and reaches full width just as the cast time is over. The left anchor
    // makes it grow to the right.
    filling->setScaleX(0);
    filling->runAction(action::scaleTo(seconds, 1, 1));
    addAt(_castPanel.get(), makeLabel(skill.getName(), 6), {middle, 1.5f}, ANCHOR_BOTTOM);
}

// Can be called without a panel, as for other players' heroes, and more than once.
void BCharacter::onCastEnded() {
    if (_castPanel) _castPanel->removeFromParent();
    _castPanel = nullptr;
}

// --- Death and revival ---

void BCharacter::actionDie() {
    constexpr float SECONDS = 1.5f;
    beginAction(kUnitState::Dead, {});
    standOnCell();
    animationForDie(SECONDS);
    // The same time as the animation, so the result is reported when the last frame has been
    // shown.
    callAfter(SECONDS, [this] { actionResultCommon(); });
    playVoice("vox12.mp3");
}

void BCharacter::actionRevival(Cell cell) {
    constexpr float SECONDS = 0.63f;
    constexpr int LIGHT_EFFECT = 14;
    constexpr int LIGHT_Z = 300;
    beginAction(kUnitState::Revival, {});
    _revivalCount = -1;
    // Set before standOnCell, which would otherwise place the hero where it died.
    _cell = cell;
    standOnCell();
    animationForRevival(SECONDS);
    // Nothing from before the death is carried over into the new life.
    getBuffs().removeAllBuff();
    callAfter(SECONDS, [this] { actionResultCommon(); });
    const Effect* light = gameData().getEffect(LIGHT_EFFECT);
    addAt(_root.get(), light ? makeEffectSprite(*light) : nullptr, {_root->getWidth() / 2, -18}, ANCHOR_BOTTOM,
          LIGHT_Z);
}

// --- The follow-up attack ---

void BCharacter::startAI() {
    constexpr float INTERVAL = 0.1f;
    Scheduler& scheduler = Director::getInstance()->getScheduler();
    // A second start changes nothing, so the follow-up never runs twice for one hero.
    if (scheduler.isScheduled(this, FOLLOW_UP)) return;
    scheduler.schedule(this, FOLLOW_UP, {.interval = INTERVAL}, [this](float) { characterAI(); });
}

void BCharacter::endAI() {
    Director::getInstance()->getScheduler().unschedule(this, FOLLOW_UP);
}

// Strikes the enemy that the player has chosen, or goes to it.
void BCharacter::characterAI() {
    // The tick comes every 0.1 seconds, also during an attack or a walk; those ticks end here, so
    // a running action is not cut short.
    if (!_field || _state != kUnitState::Wait) return;
    if (!BattleLibrary::isEnemy(this, _targetUnit) || _targetUnit->isDead()) return;
    if (BattleLibrary::isExistTargetInAttRange(this, _targetUnit)) {
        // Within reach it strikes, and getIsSpk decides whether this is the special blow.
        _field->getCharacterActions().characterActionNormalAttack(this, getIsSpk());
        return;
    }
    const Cell cell = BattleLibrary::getTargetCoordOfCharacter(this, _targetUnit, false);
    // If no cell is found from which to attack, nothing happens and the next tick tries again.
    if (!cell.isNone()) _field->getCharacterActions().characterSetMovePath(cell, getSlotNo(), true);
}

}  // namespace game
