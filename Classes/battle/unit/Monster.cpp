#include "battle/unit/Monster.h"

#include <algorithm>

#include "battle/model/BattleManager.h"
#include "battle/unit/BCharacter.h"
#include "core/ConfigManager.h"
#include "core/DataManager.h"
#include "model/Dungeon.h"
#include "model/Job.h"

namespace game {
namespace {

// Monsters face the players, who come from the left.
constexpr Direction FIRST_DIRECTION = 5;
constexpr int LARGEST_SIZE = 9;

}  // namespace

Monster* Monster::create(const JsonView& json) {
    return makeRecord<Monster>(json);
}

Monster* Monster::createForBattle(const JsonView& json) {
    Monster* monster = make<Monster>();
    monster->setDirection(FIRST_DIRECTION);
    monster->makeRoot();
    if (json) monster->setJsonData(json);
    return monster;
}

Monster::Monster() {
    _cell = {0, 0};
}
Monster::~Monster() = default;

// --- What the server tells ---

void Monster::setJsonData(const JsonView& json) {
    read(json, "m_no", _no);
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
    read(json, "m_impactFrame", _impactFrame);
    _impactFrame = std::clamp(_impactFrame, 0, FRAMES);
    read(json, "m_effectData", _effectData);
    read(json, "isSummon", _isSummon);

    read(json, "hp", _curHp);
    read(json, "mp", _curMp);
    _maxHp = json["maxHp"].asInt(_curHp);
    _maxMp = json["maxMp"].asInt(_curMp);
    readCell(json, "x", "y", _cell);
    readCell(json, "startX", "startY", _startCell);
    read(json, "buffInfo", _firstBuffs);

    read(json, "m_patternFactorN", _patternFactorN);
    read(json, "m_patternFactorH", _patternFactorH);
    if (const JsonView pattern = json["m_pattern"]) readPattern(JsonDocument::copy(pattern));
    if (json["isAI"]) readOpponent(json);
    if (_curHp < 1) _state = kUnitState::Dead;
}

void Monster::readPattern(const JsonDocument& pattern) {
    _patterns = readAttackPatterns(pattern["pattern"]);
    _skills.clear();
    for (const int no : parseLevelList(pattern["skillList"].asText())) {
        const Skill* known = DataManager::getInstance()->getSkill(no);
        if (!known) continue;
        Skill* skill = Skill::clone(*known);
        skill->setLv(skill->getMaxLv());
        skill->setChainLightningCnt(skill->getOriginChainLightningCnt());
        _skills.emplace_back(skill);
    }
}

// A player's character: its record has a character's keys.
void Monster::readOpponent(const JsonView& json) {
    _isOpponent = true;
    _isArenaAi = json["isAI"].asInt() == 1;
    read(json, "userNo", _userNo);
    read(json, "user_no", _userNo);
    if (const JsonView jobNo = json["j_no"]) _job = Job::clone(DataManager::getInstance()->getJobAtNo(jobNo.asInt()));
    if (const JsonView skinNo = json["c_jobSkin"]; skinNo && _job) _job->setJobSkin(skinNo.asInt());
    read(json, "c_name", _name);
    read(json, "c_level", _lv);
    read(json, "c_no", _no);
    read(json, "slotNo", _slotNo);
    if (json["slotNo"]) _no = _slotNo;
    read(json, "c_attSpd", _attSpeed);
    read(json, "c_castSpd", _castSpeed);
    read(json, "c_moveSpd", _moveSpeed);
}

// --- Who it is ---

std::string Monster::getName() const {
    return _name + (_isArenaAi && !_isSummon ? "[AI]" : "");
}

int Monster::getLvHero(const Dungeon* dungeon) const {
    return (_lv + dungeon->getOrgLv() * 6) / 5;
}

int Monster::getPictureNo() const {
    return _imgNo > 0 ? _imgNo : _no;
}

std::string Monster::getImageFileName() const {
    if (_job) return _job->getImageFileName();
    const std::string no = std::to_string(getPictureNo());
    return "monster/" + no + "/monster_" + no + "_thumb.png";
}

JsonView Monster::getEffectData() const {
    if (!_isOpponent) return _effectData.root();
    const JobSkin* skin = _job ? _job->getJobSkin() : nullptr;
    return skin ? skin->getEffectData().root() : JsonView();
}

Skill* Monster::getSkill(int skillNo) const {
    for (const auto& skill : _skills)
        if (skill->getNo() == skillNo) return skill;
    return nullptr;
}

int Monster::getSight() const {
    int sight = _sight;
    for (const auto& buff : _buffs)
        if (buff->is("sightUp")) sight += buff->value;
    return sight;
}

bool Monster::hasOwnSoundOnly(int skillNo) const {
    constexpr int SKILLS[] = {76, 77, 94, 98, 100, 107, 110, 111, 121};
    return std::find(std::begin(SKILLS), std::end(SKILLS), skillNo) != std::end(SKILLS);
}

bool Monster::isOfHeroes() {
    return battleData() && battleData()->getDifficulty() == "HERO";
}

std::string Monster::getLabelText() const {
    return getName() + (isOfHeroes() ? text("0190") : "");
}

Color3B Monster::getLabelColor() const {
    return isOfHeroes() ? COLOR_RED : WHITE;
}

void Monster::leaveBattle() {
    Unit::leaveBattle();
    _aggro.clear();
}

// --- On the map ---

void Monster::cacheTexture() {
    if (_isOpponent) {
        const JobSkin* skin = _job ? _job->getJobSkin() : nullptr;
        loadSheets("skin", "character", skin ? skin->getNo() : 0);
    } else {
        loadSheets("monster", "monster", getPictureNo());
    }
    makeBody(isDead());
}

}  // namespace game
