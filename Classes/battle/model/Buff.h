#pragma once

#include <algorithm>
#include <array>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "battle/model/UnitId.h"
#include "core/JsonView.h"
#include "engine/base/Ref.h"
#include "engine/scene/Node.h"

namespace game {

// A timed state of a unit: a skill's boon or bane, a terrain's or an item's effect. The server gives and takes it;
// every client counts it down and shows it.
class Buff : public Ref {
public:
    enum class Source { Skill, Terrain, Item };

    static Buff* create(const JsonView& json = {});
    bool init() { return true; }

    // Survives death and revival.
    bool isOfSystem() const { return key.find("SYSTEM") != std::string::npos; }
    bool is(std::string_view option) const { return optionKey == option; }
    template <size_t N>
    bool isOneOf(const std::string_view (&options)[N]) const {
        return std::find(std::begin(options), std::end(options), optionKey) != std::end(options);
    }
    void removePictures();

    // Whether a message gives it, "ADD", or takes it, "REMOVE".
    std::string kind;
    // Number of the skill, terrain or item behind it.
    int no = 0;
    Source source = Source::Skill;
    bool isBuff = false;  // a boon
    bool isDot = false;   // ticks every second
    int group = 0;
    // A unit has one buff of a key at most.
    std::string key;
    // What the rules act on: "stun", "freezing", ...
    std::string optionKey;
    // Seconds that are left; none: until it is taken.
    std::optional<double> time;
    // Server time in milliseconds when it began, until the first countdown.
    std::optional<int> useTime;
    int value = 0;
    int value2 = 0;
    int range = 0;
    // Where the unit is put when it gets the buff.
    Cell cell;
    UnitId sender;
    // A prism stone's letter, or "white".
    std::string color;
    // Skills of the player that it makes stronger.
    std::vector<int> upgradedSkills;
    bool isLink = false;
    // What its beam points at.
    Cell tile;

    // --- Of the unit that has it ---
    // The clock of its ticks.
    float tick = 0;
    std::array<RefPtr<Node>, 3> sprites;
};

using BuffList = std::vector<RefPtr<Buff>>;

}  // namespace game
