/*
 * Fills a monster from the server's record and plays its actions on the map. setJsonData reads a
 * monster's keys first and lets readOpponent write a character's values over them when the record
 * is an arena opponent's. An action sets the state, starts a motion and leaves the rest to timed
 * callbacks, which read the aim stored at its start. How actions end is told to the field's
 * MonsterActions, so the monster must be on a field while it acts.
 */
#include "battle/unit/Monster.h"

#include <algorithm>

#include "battle/rules/Reach.h"
#include "battle/rules/Speeds.h"
#include "battle/unit/BattleField.h"
#include "battle/unit/BattleManager.h"
#include "battle/unit/Hero.h"
#include "battle/unit/MonsterActions.h"
#include "battle/unit/MonsterBuffs.h"
#include "core/SoundManager.h"
#include "core/Texts.h"
#include "engine/action/Action.h"
#include "engine/base/Clock.h"
#include "model/GameData.h"
#include "model/Job.h"
#include "model/MonsterKind.h"
#include "model/MonsterNumbers.h"
#include "model/SkillNumbers.h"

namespace game {
namespace {

// Monsters face the players, who come from the left.
constexpr Direction FIRST_DIRECTION = 5;
// Upper bound for the size that the server sends; setJsonData clamps to it.
constexpr int LARGEST_SIZE = 9;

// The sound of a plain blow for one family of monsters, looked up by the type in the record.
struct FamilySounds {
    std::string_view type;
    const char* attack;
    // Four blows of five sound like anyone's.
    bool isAttackRare = false;
};
constexpr const char* COMMON_ATTACK = "fx_skeleton_natt.mp3";
// Dragons have an empty file here because theirs depends on the number; playBlowSound looks it up
// in DRAGON_ATTACKS.
constexpr FamilySounds SOUNDS[] = {
    {"BOAR", "fx_pig_natt.mp3", true},  {"NAGA", "fx_naga_natt.mp3"},       {"GOLEM", "fx_golem_natt.mp3", true},
    {"SPIRIT", "fx_spirit_natt.mp3"},   {"MINO", "fx_mino_natt.mp3"},       {"SKELETON", "fx_skeleton_natt.mp3"},
    {"ZOMBIE", "fx_zombie_natt.mp3"},   {"CENTA", "fx_centa_natt.mp3"},     {"HARPY", "fx_harpy_natt.mp3"},
    {"WENDIGO", "fx_wendigo_natt.mp3"}, {"HOUND", "fx_dog_natt.mp3", true}, {"DRAGON", "", true},
};
// A constant of its own, so that getSounds can return a reference for families without a row.
constexpr FamilySounds SILENT{"", ""};
// By the dragon's number.
constexpr std::pair<int, const char*> DRAGON_ATTACKS[] = {{ICE_DRAGON, "fx_icedragon_natt.mp3"},
                                                          {FIRE_DRAGON, "fx_firedragon_natt.mp3"},
                                                          {DARK_DRAGON, "fx_darkdragon_natt.mp3"}};

const FamilySounds& getSounds(std::string_view type) {
    const auto* row =
        std::find_if(std::begin(SOUNDS), std::end(SOUNDS), [type](const auto& s) { return s.type == type; });
    return row == std::end(SOUNDS) ? SILENT : *row;
}

// A monster's values begin with "m_", those of a player's character with "c_".
void readStrength(const JsonView& json, const std::string& prefix, Monster::Strength& strength) {
    // Pairs of a key and a reference into strength, so the loop writes straight into the struct.
    // With the prefix "m_" the first key is "m_att", with "c_" it is "c_att".
    const std::pair<const char*, int&> values[] = {
        {"att", strength.att},   {"criPer", strength.criPer}, {"criDmg", strength.criDmg}, {"pDef", strength.pDef},
        {"mDef", strength.mDef}, {"avoid", strength.avoid},   {"recHp", strength.recHp},   {"recMp", strength.recMp},
    };
    for (const auto& [name, value] : values) read(json, (prefix + name).c_str(), value);
}

}  // namespace

// With an empty view the monster keeps its default values; setJsonData can fill them in
// afterwards.
Monster* Monster::createForBattle(const JsonView& json) {
    Monster* monster = make<Monster>();
    monster->setDirection(FIRST_DIRECTION);
    monster->makeRoot();
    if (json) monster->setJsonData(json);
    return monster;
}

// MonsterBuffs gets the monster before the Unit base and the members are built, so its constructor
// may do no more than keep the reference.
Monster::Monster() : Unit(std::make_unique<MonsterBuffs>(*this)) {
    _cell = {0, 0};
}
Monster::~Monster() = default;

// --- What the server tells ---

void Monster::setJsonData(const JsonView& json) {
    read(json, "m_no", _no);
    // The monster's own number stands as the picture number before m_imgNo is read.
    _imgNo = _no;
    read(json, "m_imgNo", _imgNo);
    read(json, "m_name", _name);
    read(json, "m_type", _type);
    read(json, "m_level", _lv);
    read(json, "m_size", _size);
    _size = std::clamp(_size, 0, LARGEST_SIZE);
    read(json, "m_scale", _scale);
    read(json, "m_sight", _sight);
    read(json, "m_roam", _roam);
    read(json, "m_attRange", _attRange);
    read(json, "m_attSpeed", _attSpeed);
    read(json, "m_castSpeed", _castSpeed);
    read(json, "m_moveSpeed", _moveSpeed);
    readStrength(json, "m_", _strength);
    // The same key is read twice: this copy keeps the value from before the battle, while _hp
    // below changes as the monster is hurt.
    read(json, "hp", _strength.hp);
    read(json, "mp", _strength.mp);
    read(json, "m_impactFrame", _impactFrame);
    // Keeps the moment of impact, a share of FRAMES, within the length of the attack motion.
    _impactFrame = std::clamp(_impactFrame, 0, FRAMES);
    read(json, "m_effectData", _effectData);
    read(json, "isSummon", _isSummoned);

    read(json, "hp", _hp);
    read(json, "mp", _mp);
    // Has to follow the reading of hp and mp, which serve as the maximum when the record names
    // none.
    _maxHp = json["maxHp"].asInt(_hp);
    _maxMp = json["maxMp"].asInt(_mp);
    readCell(json, "x", "y", _cell);
    readCell(json, "startX", "startY", _startCell);
    read(json, "buffInfo", _firstBuffs);

    _patterns.readFactors(json);
    if (const JsonView pattern = json["m_pattern"]) readPattern(JsonDocument::copy(pattern));
    // Comes after the monster's keys so that a character's name, level, number and strength
    // replace them.
    if (json["isAI"]) readOpponent(json);
    // Sets the state alone, without a motion or a fading; showAsDead does the rest on the map.
    if (_hp < 1) _state = UnitState::Dead;
}

// Replaces the patterns and the skills together. Skills are cloned because their level is raised
// to the maximum here, which must not touch the shared game data. Numbers that the game data
// doesn't know are skipped.
void Monster::readPattern(const JsonDocument& pattern) {
    _patterns.setPatterns(readAttackPatterns(pattern["pattern"]));
    _skills.clear();
    for (const int no : parseLevelList(pattern["skillList"].asText())) {
        const Skill* known = gameData().findSkill(no);
        if (!known) continue;
        Skill* skill = Skill::clone(*known);
        skill->setLevel(skill->getMaxLevel());
        skill->setChainLightningCount(skill->getFullChainLightningCount());
        _skills.emplace_back(skill);
    }
}

// A player's character: its record has a character's keys.
void Monster::readOpponent(const JsonView& json) {
    _isOpponent = true;
    // Being an opponent and being played by the AI are two things: the value 1 alone sets _isAi.
    _isAi = json["isAI"].asInt() == 1;
    if (const JsonView jobNo = json["j_no"]) _job = Job::clone(gameData().findJob(jobNo.asInt()));
    if (const JsonView skinNo = json["c_jobSkin"]; skinNo && _job) _job->setJobSkin(skinNo.asInt());
    read(json, "c_name", _name);
    read(json, "c_level", _lv);
    read(json, "c_no", _no);
    read(json, "slotNo", _slotNo);
    // In an arena the slot counts as the number, so getId names an opponent as the hero of that
    // slot.
    if (json["slotNo"]) _no = _slotNo;
    read(json, "userNo", _userNo);
    read(json, "user_no", _userNo);
    readStrength(json, "c_", _strength);
    read(json, "c_hp", _strength.hp);
    read(json, "c_mp", _strength.mp);
    read(json, "c_attSpd", _attSpeed);
    read(json, "c_castSpd", _castSpeed);
    read(json, "c_moveSpd", _moveSpeed);
}

// --- Who it is ---

std::string Monster::getName() const {
    // What an opponent has summoned goes without the suffix.
    return _name + (_isAi && !_isSummoned ? "[AI]" : "");
}

int Monster::getPictureNo() const {
    return _imgNo > 0 ? _imgNo : _no;
}

std::string Monster::getImageFileName() const {
    return _job ? _job->getImageFileName() : MonsterKind::getFaceFile(getPictureNo());
}

// An opponent's effects come from the skin of its job. Without a job or skin the view is empty,
// and _effectData isn't used instead.
JsonView Monster::getEffectData() const {
    if (!_isOpponent) return _effectData;
    const JobSkin* skin = _job ? _job->getJobSkin() : nullptr;
    return skin ? JsonView(skin->getEffectData()) : JsonView();
}

// Sight is in tenths, as MonsterAi::sees compares it with distanceInTenths. Buffs add up: 50 with
// two "sightUp" buffs of 10 gives 70.
int Monster::getSight() const {
    int sight = _sight;
    for (const auto& buff : getBuffList())
        if (buff->is("sightUp")) sight += buff->value;
    return sight;
}

bool Monster::hasOwnSoundOnly(int skillNo) const {
    return isOneOf(skillNo, {SKILL_SWIPE, SKILL_WILD_SWIPE, SKILL_BROAD_WAVE, SKILL_MARK_OF_BLACK_AND_WHITE,
                             SKILL_ODD_RINGS, SKILL_TRIPLE_BLOW, SKILL_EXPLOSION, SKILL_THUNDEROUS_BLOW, SKILL_STARE});
}

// False outside a battle, so the label then has no suffix and stays white.
bool Monster::isOfHeroes() {
    return battleData() && battleData()->getDifficulty() == "HERO";
}

std::string Monster::getLabelText() const {
    return getName() + (isOfHeroes() ? text("0190") : "");
}

Color3B Monster::getLabelColor() const {
    return isOfHeroes() ? COLOR_CORAL : WHITE;
}

void Monster::leaveBattle() {
    Unit::leaveBattle();
    _aggro.clear();
}

// --- What it is about ---

void Monster::walkTo(Cell cell, bool wholeGrid) {
    if (!cell.isNone()) _field->getMonsterActions().sendMonster(cell, _no, wholeGrid);
}

// A provoker goes before the whole table, even out of sight. The table is asked about those within
// the sight from the current cell, buffs included.
Unit* Monster::findMostHated() const {
    if (Unit* provoker = findProvoker()) return provoker;
    return _aggro.findMostHated(_cell, getSight());
}

// Changes an existing target but doesn't find a first one; that is up to MonsterAi::lookOut. An
// enemy stays the target while nobody else is hated more. A target that is no enemy, such as the
// monster itself after a skill on itself, gives way even when that leaves none.
void Monster::turnToMostHated() {
    if (!_target) return;
    Unit* most = findMostHated();
    if (isEnemy(this, _target) && (!most || most == _target.get())) return;
    setTarget(most);
}

// --- On the map ---

void Monster::loadPictures() {
    if (_isOpponent) {
        const JobSkin* skin = _job ? _job->getJobSkin() : nullptr;
        loadSheets("skin", "character", skin ? skin->getNo() : 0);
    } else {
        loadSheets("monster", "monster", getPictureNo());
    }
    makeBody(isDead());
}

// --- How its actions end ---

void Monster::reportCommon() {
    _field->getMonsterActions().onActionEnded(this);
}
void Monster::reportCast(const Aim& aim) {
    _field->getMonsterActions().onCastEnded(this, aim.skill, aim.target, aim.cell);
}
void Monster::reportSkill(Skill* skill) {
    _field->getMonsterActions().onSkillEnded(this, skill);
}

// --- Actions ---

void Monster::attack(Unit* target, Cell cell) {
    // Stored first, because the line below and the blow's callback read the aim from here.
    _aim = {nullptr, target, cell};
    beginAction(UnitState::NormalAttack, _aim.getCell());
    const float seconds = secondsOfAttack(*this, _attSpeed, getBuffList());
    play(NORMAL_ATTACK, seconds);
    // The blow lands at the impact frame. If the attack takes 0.8 seconds and the impact frame is
    // a quarter of FRAMES, it lands after 0.2 seconds, the sound comes at 0.4 and the action ends
    // at 0.8.
    callAfter(seconds * static_cast<float>(_impactFrame) / FRAMES,
              [this] { sendBlow(_aim.target, _aim.cell, false, 0); });
    callAfter(seconds / 2, [this] { playBlowSound(); });
    callAfter(seconds, [this] { endAction(); });
}

// A family or a dragon without a file makes no sound.
void Monster::playBlowSound() const {
    const FamilySounds& family = getSounds(_type);
    std::string file = family.attack;
    if (_type == "DRAGON") {
        const auto* dragon = std::find_if(std::begin(DRAGON_ATTACKS), std::end(DRAGON_ATTACKS),
                                          [this](const auto& row) { return row.first == _no; });
        file = dragon == std::end(DRAGON_ATTACKS) ? "" : dragon->second;
    }
    if (file.empty()) return;
    // A roll of 1 keeps the family's sound. The check for an empty file comes before, or a dragon
    // without a sound would get the common one.
    if (family.isAttackRare && randomInt(1, 5) > 1) file = COMMON_ATTACK;
    SoundManager::playSound(CHANNEL_EFFECT, file);
}

// The fading starts together with the fall and outlasts it: 8 seconds, or 5 for a summoned
// monster, against 1.5.
void Monster::die() {
    constexpr float DIE_SECONDS = 1.5f;
    constexpr float FADE_SECONDS = 8;
    constexpr float SUMMON_FADE_SECONDS = 5;
    beginAction(UnitState::Dead, {});
    play(DIE, DIE_SECONDS);
    fadeAway(_isSummoned ? SUMMON_FADE_SECONDS : FADE_SECONDS);
    // With a job this is a prefix that still needs the file's ending, otherwise it is a whole file
    // name. Empty means silence in both cases.
    const std::string voice = _job ? _job->getSoundPrefix() : MonsterKind::getDeathSound(_type);
    if (!voice.empty()) SoundManager::playSound(CHANNEL_EFFECT, _job ? voice + "vox12.mp3" : voice);
}

void Monster::showAsDead() {
    beginAction(UnitState::Dead, {});
    standOnCell();
    lieDead();
    // No time to fade, but the same way out as in die: the gauge is hidden and the field hears
    // onFaded.
    fadeAway(0);
}

// The body ends dark and half transparent rather than gone, while the shadow vanishes. Either may
// be missing.
void Monster::fadeAway(float seconds) {
    constexpr int OPACITY = 100;
    constexpr Color3B COLOR{10, 10, 10};
    if (_body) {
        _body->runAction(action::fadeTo(seconds, OPACITY));
        _body->runAction(action::tintTo(seconds, COLOR));
    }
    if (_shadow) _shadow->runAction(action::fadeOut(seconds));
    callAfter(seconds, [this] {
        _bars.hideGauge();
        // The field is checked when the time is up, since seconds may have passed since the fading
        // began.
        if (_field) _field->getMonsterActions().onFaded(this);
    });
}

}  // namespace game
