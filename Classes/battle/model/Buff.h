#pragma once

#include <algorithm>
#include <array>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "battle/model/UnitId.h"
#include "engine/base/Ref.h"
#include "engine/scene/Node.h"
#include "lib/JsonView.h"

namespace game {

// A timed state of a unit: a skill's boon or bane, a terrain's or an item's effect. The server gives and takes it;
// every client counts it down and shows it.
class Buff : public Ref {
public:
    enum class Source { Skill, Terrain, Item };

    static Buff* create(const JsonView& json = {});
    bool init() { return true; }

    // Whether the buff comes from the system, and so survives death and revival.
    bool isOfSystem() const { return key.find("SYSTEM") != std::string::npos; }
    bool is(std::string_view option) const { return optionKey == option; }
    template <size_t N>
    bool isOneOf(const std::string_view (&options)[N]) const {
        return std::find(std::begin(options), std::end(options), optionKey) != std::end(options);
    }
    void removePictures();

    // What a message does with the buff: it gives it, "ADD", or takes it, "REMOVE".
    std::string kind;
    // The number of the skill, terrain or item behind the buff.
    int no = 0;
    Source source = Source::Skill;
    bool isBuff = false;  // a boon
    bool isDot = false;   // ticks every second
    int group = 0;
    // What tells a unit's buffs apart: it has one of a key at most.
    std::string key;
    // What the buff does to the rules: "stun", "freezing", ...
    std::string optionKey;
    // The seconds that are left; without them the buff stays until it is taken.
    std::optional<double> time;
    // The server time, in milliseconds, when the buff began; only until the first countdown.
    std::optional<int> useTime;
    int value = 0;
    int value2 = 0;
    int range = 0;
    // Where the unit is put when it gets the buff.
    Cell cell;
    UnitId sender;
    // The colour: a prism stone's letter, or "white".
    std::string color;
    // Skills of the player that the buff makes stronger.
    std::vector<int> upgradedSkills;
    bool isLink = false;
    // The cell that the buff's beam points at.
    Cell tile;

    // --- Of the unit that has it ---
    // The clock of the buff's ticks.
    float tick = 0;
    std::array<RefPtr<Node>, 3> sprites;
};

using BuffList = std::vector<RefPtr<Buff>>;

}  // namespace game
