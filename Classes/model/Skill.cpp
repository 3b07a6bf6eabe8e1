#include "model/Skill.h"

#include <json/value.h>

#include "core/ConfigManager.h"

namespace game {

Skill* Skill::clone(const Skill& other) {
    Skill* copy = copyRecord(other);
    copy->_blastBoard.clear();
    return copy;
}

void Skill::setJsonData(const JsonView& json) {
    _no = json["skill_no"].asInt();
    _useJob = json["skill_useJob"].asInt();
    _type = json["skill_type"].asText();
    _name = json["skill_name"].asText();
    _maxLv = json["skill_maxLevel"].asInt();
    _desc = json["skill_desc"].asText();
    _descList = JsonDocument::copy(json["skill_descList"]);
    _effectData = JsonDocument::copy(json["skill_effectData"]);
    _targeting = json["skill_targeting"].asText();
    _targetType = json["skill_targetType"].asText();
    _animationNo = json["skill_animationNo"].asInt();
    _impactFrame = json["skill_impactFrame"].asInt();
    _motionSpd = json["skill_motionSpd"].asFloat();
}

JsonView Skill::currentLevel() const {
    for (const JsonView level : _descList.root())
        if (level["lv"].asInt() == _lv) return level;
    return {};
}

JsonView Skill::findOption(const char* member, const char* optionKey) const {
    for (const JsonView level : _descList.root()) {
        if (level["lv"].asInt() != _lv) continue;
        for (const JsonView option : level["options"])
            if (option[member] && (!optionKey || option["key"].asText() == optionKey)) return option[member];
    }
    return {};
}

void Skill::updateDescList(const JsonView& entry) {
    if (!entry || !_descList.root().isArray()) return;
    Json::Value levels = *_descList.root().raw();
    for (Json::Value& level : levels) {
        if (JsonView(&level)["lv"].asInt() != entry["lv"].asInt()) continue;
        level = *entry.raw();
        _descList = JsonDocument(std::move(levels));
        return;
    }
}

void Skill::updateNeedMp(int percent) {
    if (!_descList.root().isArray()) return;
    Json::Value levels = *_descList.root().raw();
    for (Json::Value& level : levels) {
        const JsonView mana = JsonView(&level)["needMana"];
        if (mana) level["needMana"] = mana.asInt() - static_cast<int>(mana.asInt64() * percent / 100);
    }
    _descList = JsonDocument(std::move(levels));
}

std::string Skill::getTypeString() const {
    if (_type == "ACTIVE") return text("0051");
    return _type == "PASSIVE" ? text("0052") : "-";
}

std::string Skill::getImageFileName() const {
    constexpr int LAST_PICTURE = 68;
    return "skill_" + std::to_string(_no > LAST_PICTURE ? 1 : _no) + ".png";
}

std::string Skill::getBuffFileName() const { return "buff_skill_" + std::to_string(_no) + ".png"; }

void Skill::removeBlastBoard() {
    for (const auto& mark : _blastBoard) mark->removeFromParent();
    _blastBoard.clear();
}

}  // namespace game
