#include "growth/SkillLines.h"

#include <algorithm>
#include <initializer_list>
#include <string_view>

#include "core/ConfigManager.h"
#include "model/Skill.h"

namespace game {
namespace {

constexpr int WAVE_BREAKER = 37;  // its number of hits depends on the place

constexpr const char* PERCENT = "%";
constexpr const char* SECONDS = "0421";

// What stands behind a number of an option: a text by its key, or a percent sign.
struct Unit {
    std::initializer_list<std::string_view> options;
    std::string_view member;  // empty for all
    const char* unit;
};

const Unit UNITS[] = {
    {{"castTime", "coolTime"}, "", SECONDS},
    // Passive skills; the blank belongs to the key.
    {{"pasStr", "pasWis", "pasAgi", "pasVit", "pasHp ", "pasMp", "pasAtt", "pasPDef", "pasMDef", "pasRec",
      "pasDecMpCost", "pasAggroUp", "pasAggroDown"},
     "",
     PERCENT},
    {{"pasVitByStat", "aggroUpDefault"}, "value", PERCENT},
    {{"mark", "strength", "attPer", "inspire", "addHp", "upAttSpd"}, "value", "0422"},
    {{"moveSpdDown"}, "value", "0423"},
    {{"repeatDmgP"}, "repeatCnt", "0424"},
    {{"repeatDmgP"}, "reduceValue", "0425"},
    {{"attPerDown"}, "value", "0425"},
    {{"senderUpAttSpdPlus", "senderUpCastSpdPlus", "speedTotem"}, "value", "0426"},
    {{"speedTotem"}, "value2", "0426"},
    {{"trap"}, "time", "0427"},
    {{"trap"}, "buffTime", "0428"},
    {{"tileFire"}, "time", "0429"},
    {{"stun"}, "value", "0430"},
    {{"hpDown"}, "value", "0431"},
    {{"hpUp"}, "value", "0432"},
    {{"downAttSpd"}, "value", "0433"},
    {{"concentration"}, "value", "0434"},
    {{"absorbTotem"}, "value", "0435"},
    {{"alliesProtection"}, "value", "0436"},
    {{"puri"}, "value", "0437"},
    {{"shield"}, "value", "0438"},
    {{"warCry"}, "value", PERCENT},
    {{"warCry"}, "value2", PERCENT},
};

std::string getUnit(std::string_view option, std::string_view member) {
    const auto* unit = std::ranges::find_if(UNITS, [&](const Unit& row) {
        return (row.member.empty() || row.member == member) &&
               std::ranges::find(row.options, option) != row.options.end();
    });
    if (unit == std::end(UNITS)) return member == "time" ? text(SECONDS) : std::string();
    return unit->unit == PERCENT ? PERCENT : formatText(text(unit->unit));
}

bool isShown(int skillNo, std::string_view member) {
    constexpr std::string_view HIDDEN[] = {"factor", "addCriPer", "addAbsorb", "blastRange", "range"};
    constexpr std::string_view HIDDEN_OF_WAVES[] = {"reduceValue", "repeatCnt", "addHpPercent"};
    if (std::ranges::find(HIDDEN, member) != std::end(HIDDEN)) return false;
    return skillNo != WAVE_BREAKER || std::ranges::find(HIDDEN_OF_WAVES, member) == std::end(HIDDEN_OF_WAVES);
}

std::string writeNumber(const JsonView& number) {
    return number.isReal() ? formatText("%.1f", number.asDouble()) : std::to_string(number.asInt());
}

// A share of the attack comes on top of the value.
std::string writeShare(const JsonView& value, const JsonView& factor) {
    const std::string share = writeNumber(factor) + PERCENT;
    return value.asDouble() == 0 ? share : writeNumber(value) + "+" + share;
}

std::string writeOption(int skillNo, const JsonView& option) {
    const std::string key = option["key"].asText();
    std::string words;
    for (auto member = option.begin(); member != option.end(); ++member) {
        const std::string name = member.key();
        const JsonView number = *member;
        if (!number.isNumber() || !isShown(skillNo, name)) continue;
        if (!words.empty()) words += "/";
        words += name == "value" && option["factor"].isNumber() ? writeShare(number, option["factor"])
                                                                : writeNumber(number) + getUnit(key, name);
    }
    return words.empty() ? "-" : words;
}

}  // namespace

std::vector<SkillLine> describeLevel(const Skill& skill, int level) {
    std::vector<SkillLine> lines;
    for (const Skill::Level& entry : skill.getDescList()) {
        if (entry.lv != level) continue;
        if (skill.getType() == "ACTIVE") {
            lines.push_back({text("0418"), writeNumber(entry.data["castTime"]) + text(SECONDS)});
            lines.push_back({text("0419"), writeNumber(entry.data["needMana"])});
            lines.push_back({text("0420"), writeNumber(entry.data["coolTime"]) + text(SECONDS)});
        }
        for (const JsonView option : entry.data["options"])
            lines.push_back({option["name"].asText(), writeOption(skill.getNo(), option)});
    }
    return lines;
}

}  // namespace game
