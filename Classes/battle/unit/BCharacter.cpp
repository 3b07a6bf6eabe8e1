#include "battle/unit/BCharacter.h"

#include "engine/storage/Settings.h"
#include "model/Job.h"

namespace game {

BCharacter* BCharacter::create(const JsonView& json) {
    BCharacter* character = make<BCharacter>();
    if (json) character->setJsonDataBattle(json);
    return character;
}

bool BCharacter::init() {
    _character = Character::create();
    makeRoot();
    return true;
}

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
    if (_curHp < 1) _state = kUnitState::Dead;
}

void BCharacter::setJsonDataBattle(const JsonView& json) {
    _character->setJsonData(json);
    readState(json);
    const JsonView levels = json["skillList"];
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
        if (passive->getLv() <= 0 || !passive->getIsDownMpCost()) continue;
        for (const auto& skill : _character->getActiveSkillList()) skill->updateNeedMp(passive->getValue());
        return;
    }
}

void BCharacter::setJsonDataBattleException(const JsonView& json) {
    readState(json);
    if (_curHp < 1) return;
    standOnCell();
    _state = kUnitState::Wait;
}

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

JsonView BCharacter::getEffectData() const {
    const JobSkin* skin = _character->getJobSkin();
    return skin ? skin->getEffectData().root() : JsonView();
}

Skill* BCharacter::getSkill(int skillNo) const {
    for (const auto& skill : _character->getActiveSkillList())
        if (skill->getNo() == skillNo) return skill;
    return nullptr;
}

int BCharacter::getAttRange() const {
    return getJob() ? getJob()->getAttRange() : 0;
}

float BCharacter::getAttSpdFactor() const {
    return getJob() ? static_cast<float>(getJob()->getAttSpdFactor()) : Unit::getAttSpdFactor();
}

// --- What it is about ---

void BCharacter::setTargetUnit(Unit* target) {
    _beforeTargetUnit = _targetUnit;
    _targetUnit = target;
}

void BCharacter::leaveBattle() {
    Unit::leaveBattle();
    _beforeTargetUnit = nullptr;
    removeCastBoard();
}

bool BCharacter::getIsSpk() const {
    return _isTriAtk && _triAtkCnt == 3;
}

void BCharacter::updateTriAtkCnt() {
    if (_isTriAtk) _triAtkCnt = _triAtkCnt % 3 + 1;
}

// --- On the map ---

void BCharacter::cacheTexture() {
    const JobSkin* skin = _character->getJobSkin();
    loadSheets("skin", "character", skin ? skin->getNo() : 0);
    makeBody(isDead());
}

}  // namespace game
