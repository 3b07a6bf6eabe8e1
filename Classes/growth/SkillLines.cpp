/*
 * Turns the data of one skill level into pairs of name and value. describeLevel picks the entries
 * of the level, puts cast time, mana and cool time first for active skills, and hands each option
 * to writeOption, which joins the option's numbers with slashes. UNITS decides what follows a
 * number, and isShown which numbers are left out.
 */
#include "growth/SkillLines.h"

#include <algorithm>
#include <initializer_list>
#include <string_view>

#include "core/Texts.h"
#include "model/Skill.h"
#include "model/SkillNumbers.h"

namespace game {
namespace {

constexpr const char* PERCENT = "%";
constexpr const char* SECONDS = "0421";

// Ties a member of an option to what follows its number. getUnit takes the first that fits, so a
// unit with an empty member would hide those listed after it.
struct Unit {
    std::string_view member;  // empty for all
    const char* text;         // its key, or a percent sign
};

// What stands behind the numbers of an option. Those of the options that are not listed stand alone.
const struct {
    std::initializer_list<std::string_view> options;
    std::initializer_list<Unit> units;
} UNITS[] = {
    {{"castTime", "coolTime"}, {{"", SECONDS}}},
    // Passive skills; the blank belongs to the key.
    {{"pasStr", "pasWis", "pasAgi", "pasVit", "pasHp ", "pasMp", "pasAtt", "pasPDef", "pasMDef", "pasRec",
      "pasDecMpCost", "pasAggroUp", "pasAggroDown"},
     {{"", PERCENT}}},
    {{"pasVitByStat", "aggroUpDefault"}, {{"value", PERCENT}}},
    {{"mark", "strength", "attPer", "inspire", "addHp", "upAttSpd"}, {{"value", "0422"}, {"time", SECONDS}}},
    {{"dotDmgP", "dotDmgM", "freezing", "magicUpgrade", "provoke", "healTotem", "silence", "dotHeal", "madness",
      "holyArmor"},
     {{"time", SECONDS}}},
    {{"senderUpAttSpdPlus", "senderUpCastSpdPlus"}, {{"value", "0426"}, {"time", SECONDS}}},
    {{"speedTotem"}, {{"value", "0426"}, {"value2", "0426"}, {"time", SECONDS}}},
    {{"warCry"}, {{"value", PERCENT}, {"value2", PERCENT}, {"time", SECONDS}}},
    {{"repeatDmgP"}, {{"repeatCnt", "0424"}, {"reduceValue", "0425"}}},
    {{"trap"}, {{"time", "0427"}, {"buffTime", "0428"}}},
    {{"tileFire"}, {{"time", "0429"}}},
    {{"moveSpdDown"}, {{"value", "0423"}, {"time", SECONDS}}},
    {{"attPerDown"}, {{"value", "0425"}, {"time", SECONDS}}},
    {{"stun"}, {{"value", "0430"}, {"time", SECONDS}}},
    {{"downAttSpd"}, {{"value", "0433"}, {"time", SECONDS}}},
    {{"concentration"}, {{"value", "0434"}, {"time", SECONDS}}},
    {{"absorbTotem"}, {{"value", "0435"}, {"time", SECONDS}}},
    {{"alliesProtection"}, {{"value", "0436"}, {"time", SECONDS}}},
    {{"shield"}, {{"value", "0438"}, {"time", SECONDS}}},
    {{"hpDown"}, {{"value", "0431"}}},
    {{"hpUp"}, {{"value", "0432"}}},
    {{"puri"}, {{"value", "0437"}}},
};

// An option may stand in several groups: one that has no unit for the member lets the search go
// on. For "stun", "value" gives the text 0430 and "time" the seconds.
std::string getUnit(std::string_view option, std::string_view member) {
    for (const auto& [options, units] : UNITS) {
        if (std::ranges::find(options, option) == options.end()) continue;
        // PERCENT is compared as a pointer, so the table has to name the constant; another "%"
        // might be taken for a text's key. The texts pass through formatText, so a percent sign in
        // them must be doubled.
        for (const Unit& unit : units)
            if (unit.member.empty() || unit.member == member)
                return unit.text == PERCENT ? PERCENT : formatText(text(unit.text));
    }
    return "";
}

// A factor gets no place of its own, as writeOption joins it to the value. The second list holds
// for one skill only.
bool isShown(int skillNo, std::string_view member) {
    constexpr std::string_view HIDDEN[] = {"factor", "addCriPer", "addAbsorb", "blastRange", "range"};
    constexpr std::string_view HIDDEN_OF_WAVES[] = {"reduceValue", "repeatCnt", "addHpPercent"};
    if (std::ranges::find(HIDDEN, member) != std::end(HIDDEN)) return false;
    return skillNo != SKILL_WAVE_BREAKER || std::ranges::find(HIDDEN_OF_WAVES, member) == std::end(HIDDEN_OF_WAVES);
}

// A real number gets one decimal even when it is whole: a real 3 becomes "3.0", an integer 3 stays
// "3".
std::string writeNumber(const JsonView& number) {
    return number.isReal() ? formatText("%.1f", number.asDouble()) : std::to_string(number.asInt());
}

// A share of the attack comes on top of the value.
std::string writeShare(const JsonView& value, const JsonView& factor) {
    // A value of 120 with a factor of 80 becomes "120+80%"; with a value of 0 only "80%" is left.
    const std::string share = writeNumber(factor) + PERCENT;
    return value.asDouble() == 0 ? share : writeNumber(value) + "+" + share;
}

std::string writeOption(int skillNo, const JsonView& option) {
    const std::string key = option["key"].asText();
    std::string words;
    for (auto member = option.begin(); member != option.end(); ++member) {
        const std::string name = member.key();
        const JsonView number = *member;
        // Members that hold texts, such as the key, drop out here together with the hidden ones.
        if (!number.isNumber() || !isShown(skillNo, name)) continue;
        // The slash goes before each number but the first, so a skipped member leaves no stray
        // slash.
        if (!words.empty()) words += "/";
        // A value with a factor gets no unit from the table, since the share already ends in a
        // percent sign.
        words += name == "value" && option["factor"].isNumber() ? writeShare(number, option["factor"])
                                                                : writeNumber(number) + getUnit(key, name);
    }
    // The dash keeps an option without any number to show from having an empty value.
    return words.empty() ? "-" : words;
}

}  // namespace

std::vector<SkillLine> describeLevel(const Skill& skill, int level) {
    std::vector<SkillLine> lines;
    for (const Skill::Level& entry : skill.getLevels()) {
        // The search does not stop at the first match: if two entries had the same level, their
        // lines would follow one another.
        if (entry.lv != level) continue;
        if (skill.getType() == "ACTIVE") {
            lines.push_back({text("0418"), writeNumber(entry.data["castTime"]) + text(SECONDS)});
            lines.push_back({text("0419"), writeNumber(entry.data["needMana"])});
            lines.push_back({text("0420"), writeNumber(entry.data["coolTime"]) + text(SECONDS)});
        }
        // SkillTable pairs the lines of two levels by their index, so an option stands beside
        // itself only if both levels list their options in the same order.
        for (const JsonView option : entry.data["options"])
            lines.push_back({option["name"].asText(), writeOption(skill.getNo(), option)});
    }
    return lines;
}

}  // namespace game
