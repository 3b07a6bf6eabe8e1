/*
 * Keeps a skill's general data and its level table, and answers questions for the level learned.
 * Most answers go through findLevel() or findOption(), which match the "lv" of an entry with the
 * skill's level and yield an empty view when nothing fits. Mana costs are held apart from the JSON
 * so that discounts can change them.
 */
#include "model/Skill.h"

#include <algorithm>

#include "core/Texts.h"

namespace game {
namespace {

Skill::Level readLevel(const JsonView& level) {
    return {level["lv"].asInt(), level["needMana"].asInt(), JsonDocument::copy(level)};
}

}  // namespace

Skill* Skill::create(const JsonView& json) {
    return makeRecord<Skill>(json);
}

Skill* Skill::clone(const Skill& other) {
    return copyRecord(other);
}

// The learned level and the chain counter are not part of this JSON and survive a refresh.
void Skill::setJsonData(const JsonView& json) {
    _no = json["skill_no"].asInt();
    _useJob = json["skill_useJob"].asInt();
    _type = json["skill_type"].asText();
    _name = json["skill_name"].asText();
    _maxLv = json["skill_maxLevel"].asInt();
    _desc = json["skill_desc"].asText();
    setLevels(JsonDocument::copy(json["skill_descList"]));
    _effectData = JsonDocument::copy(json["skill_effectData"]);
    _targeting = json["skill_targeting"].asText();
    _targetType = json["skill_targetType"].asText();
    _animationNo = json["skill_animationNo"].asInt();
    _impactFrame = json["skill_impactFrame"].asInt();
    _motionSeconds = json["skill_motionSpd"].asFloat();
}

void Skill::setLevels(const JsonView& levels) {
    _levels.clear();
    for (const JsonView level : levels) _levels.push_back(readLevel(level));
}

// Points into the level table, so the result is valid only until setLevels() rebuilds it.
const Skill::Level* Skill::findLevel() const {
    const auto found =
        std::find_if(_levels.begin(), _levels.end(), [this](const Level& level) { return level.lv == _lv; });
    return found == _levels.end() ? nullptr : &*found;
}

JsonView Skill::findMember(const char* member) const {
    const Level* level = findLevel();
    return level ? level->data[member] : JsonView();
}

JsonView Skill::findOption(const char* member, const char* optionKey) const {
    for (const Level& level : _levels) {
        if (level.lv != _lv) continue;
        // Without a key the first option that has the member wins; with one, options of other keys
        // are passed over.
        for (const JsonView option : level.data["options"])
            if (option[member] && (!optionKey || option["key"].asText() == optionKey)) return option[member];
    }
    return {};
}

int Skill::getManaCost() const {
    const Level* level = findLevel();
    return level ? level->needMana : 0;
}

JsonView Skill::getCurrentLevelData() const {
    // Goes by position, unlike findLevel(): level 3 reads the third entry, so the table must list
    // the levels in order from 1.
    const bool isListed = _lv > 0 && _lv <= static_cast<int>(_levels.size());
    return isListed ? JsonView(_levels[static_cast<size_t>(_lv - 1)].data) : JsonView();
}

void Skill::updateLevel(const JsonView& entry) {
    const Level changed = readLevel(entry);
    const auto found =
        std::find_if(_levels.begin(), _levels.end(), [&](const Level& level) { return level.lv == changed.lv; });
    // The new entry brings its own mana cost, so an earlier discount on that level is lost. A
    // level not in the table is ignored.
    if (found != _levels.end()) *found = changed;
}

void Skill::makeCheaper(int percent) {
    // The discount is rounded down: 45 mana at 10 percent loses 4 and costs 41. Calls compound, so
    // 10 percent twice turns 100 into 90 and then 81. The product is taken in 64 bits to avoid
    // overflow.
    for (Level& level : _levels) level.needMana -= static_cast<int>(int64_t{level.needMana} * percent / 100);
}

std::string Skill::getTypeName() const {
    if (_type == "ACTIVE") return text("0051");
    return _type == "PASSIVE" ? text("0052") : "-";
}

std::string Skill::getImageFileName() const {
    constexpr int LAST_PICTURE = 68;
    // Numbers above 68 share the picture of skill 1.
    return "skill_" + std::to_string(_no > LAST_PICTURE ? 1 : _no) + ".png";
}

std::string Skill::getBuffFileName() const {
    return "buff_skill_" + std::to_string(_no) + ".png";
}

}  // namespace game
