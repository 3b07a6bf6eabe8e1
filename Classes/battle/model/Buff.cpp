/*
 * Builds a buff from a message's JSON and takes its pictures off the map again. create copies
 * field by field, with small helpers for the source and the upgraded skills.
 */
#include "battle/model/Buff.h"

#include "battle/model/BattleJson.h"

namespace game {
namespace {

Buff::Source sourceOf(const std::string& type) {
    if (type == "TERRAIN") return Buff::Source::Terrain;
    if (type == "ITEM") return Buff::Source::Item;
    // Every other type counts as a skill, also one that is unknown.
    return Buff::Source::Skill;
}

std::vector<int> readUpgradedSkills(const JsonView& json) {
    std::vector<int> skills;
    for (const JsonView no : json["upgradeSkillList"]) skills.push_back(no.asInt());
    // The single number is only a fallback: it is ignored as soon as the list has given a skill.
    if (const JsonView no = json["upgradeSkillNo"]; no && skills.empty()) skills.push_back(no.asInt());
    return skills;
}

}  // namespace

Buff* Buff::create(const JsonView& json) {
    Buff* buff = make<Buff>();
    buff->kind = json["kind"].asText();
    buff->no = json["no"].asInt();
    buff->source = sourceOf(json["type"].asText());
    buff->isBuff = json["isBuff"].asInt() == 1;
    buff->isDot = json["isDot"].asInt() == 1;
    buff->group = json["buffGroup"].asInt();
    buff->key = json["buffKey"].asText();
    buff->optionKey = json["optionKey"].asText();
    // Set only if the message has the key, because an empty time means that the buff stays until
    // it is taken, which 0 would not.
    if (const JsonView time = json["time"]) buff->time = time.asDouble();
    if (const JsonView useTime = json["useTime"]) buff->useTime = useTime.asInt();
    buff->value = json["value"].asInt();
    buff->value2 = json["value2"].asInt();
    buff->range = json["range"].asInt();
    buff->cell = readCell(json);
    buff->sender = readUnitId(json, "sendUnitType", "sendUnitNo");
    buff->color = json["color"].asText();
    buff->upgradedSkills = readUpgradedSkills(json);
    buff->isLink = json["isLink"].asInt() == 1;
    buff->tile = readCell(json, "tileX", "tileY");
    return buff;
}

void Buff::removePictures() {
    for (auto& sprite : sprites) {
        if (sprite) sprite->removeFromParent();
        // Dropping the reference lets the node go and makes a second call harmless.
        sprite = nullptr;
    }
}

}  // namespace game
