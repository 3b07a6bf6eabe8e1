#pragma once

#include <algorithm>
#include <initializer_list>

namespace game {

// The skills that some place treats in a way of its own. The jobs' are called as in the game's data, those of monsters
// mostly after what they do.

// --- Of the jobs ---
inline constexpr int SKILL_THRIFTY_CASTING = 4;
inline constexpr int SKILL_CHARGE = 6;
inline constexpr int SKILL_GUARDING_SHOUT = 8;
inline constexpr int SKILL_FIREBALL = 13;
inline constexpr int SKILL_ICE_CHAINS = 14;
inline constexpr int SKILL_LIGHTNING_STEP = 15;
inline constexpr int SKILL_WALL_OF_FIRE = 16;
inline constexpr int SKILL_RAPID_FIRE = 31;
inline constexpr int SKILL_LEAP = 32;
inline constexpr int SKILL_WAVE_BREAKER = 37;
inline constexpr int SKILL_BATTLE_CRY = 39;
inline constexpr int SKILL_BREAK_FREE = 40;
inline constexpr int SKILL_VENOM_BLADE = 46;
inline constexpr int SKILL_HEALING_TOTEM = 54;
inline constexpr int SKILL_GALE_TOTEM = 55;
inline constexpr int SKILL_STONE_SHELL = 62;
inline constexpr int SKILL_ROOTS_OF_LIFE = 63;
inline constexpr int SKILL_MOUNTAINS_BLESSING = 64;

// --- Of monsters, against one ---
inline constexpr int SKILL_CHALLENGE = 72;  // sounds like the knights' taunt
inline constexpr int SKILL_DRAG = 91;       // brings its target to the monster's side
inline constexpr int SKILL_MARK_OF_DESTRUCTION = 92;
inline constexpr int SKILL_MARK_OF_FRIENDSHIP = 93;
inline constexpr int SKILL_MARK_OF_BLACK_AND_WHITE = 94;
inline constexpr int SKILL_MARK_OF_SILENCE = 95;
inline constexpr int SKILL_FIRE_ARMOR = 97;
inline constexpr int SKILL_TRIPLE_BLOW = 107;
inline constexpr int SKILL_THUNDEROUS_BLOW = 111;
inline constexpr int SKILL_TORMENT = 114;  // goes on striking
inline constexpr int SKILL_STARE = 121;
inline constexpr int SKILL_STONE_GAZE = 124;  // only its victim sees it coming
inline constexpr int SKILL_CHAIN_LIGHTNING = 143;
inline constexpr int SKILL_WRATH = 154;        // turns its victim against the others
inline constexpr int SKILL_UNSEEN_BLOW = 164;  // is drawn nowhere

// --- Of monsters, against those around them ---
inline constexpr int SKILL_SWEEP = 74;
inline constexpr int SKILL_GROUND_SLAM = 96;
inline constexpr int SKILL_STOMP = 106;
inline constexpr int SKILL_WHIRL = 113;
inline constexpr int SKILL_QUAKE = 116;
inline constexpr int SKILL_ERUPTION = 135;
inline constexpr int SKILL_THRASH = 137;

// --- Of monsters, against an area ---
inline constexpr int SKILL_SWIPE = 76;       // takes the half around the monster where its target stands
inline constexpr int SKILL_BROAD_WAVE = 77;  // as wide as the monster
inline constexpr int SKILL_ODD_RINGS = 98;
inline constexpr int SKILL_EVEN_RINGS = 99;
inline constexpr int SKILL_WILD_SWIPE = 100;  // as the swipe, also at others than the monster's target
inline constexpr int SKILL_DIAGONAL_CROSS = 101;
inline constexpr int SKILL_UPRIGHT_CROSS = 102;
inline constexpr int SKILL_EXPLOSION = 110;
inline constexpr int SKILL_FIRE_BREATH = 125;
inline constexpr int SKILL_RAM = 146;  // the monsters' charge
inline constexpr int SKILL_EIGHT_BLASTS = 149;

// --- Of monsters, on the whole battlefield ---
inline constexpr int SKILL_DRAGONS_ROAR = 126;
inline constexpr int SKILL_EARTHQUAKE = 128;
inline constexpr int SKILL_PLAGUE = 132;           // goes on striking
inline constexpr int SKILL_RAIN_OF_FIRE = 147;     // spares a small circle
inline constexpr int SKILL_DOOM = 150;             // goes on striking
inline constexpr int SKILL_UNLEASHED_POWER = 155;  // averted by whoever stands on its "liberty" stones in time
inline constexpr int SKILL_RALLY = 162;            // for the monsters' own side

// --- Of monsters, on the ground ---
inline constexpr int SKILL_TRAP = 78;
inline constexpr int SKILL_TREMOR = 82;
inline constexpr int SKILL_METEORS = 86;
inline constexpr int SKILL_SMOG = 90;
inline constexpr int SKILL_FALLING_ROCKS = 117;
inline constexpr int SKILL_THUNDERBOLTS = 122;
inline constexpr int SKILL_FIVE_SPOTS = 153;
inline constexpr int SKILL_CALL_MINIONS = 159;
inline constexpr int SKILL_RING_OF_SMOG = 161;
inline constexpr int SKILL_AURA = 163;

// --- Skills that do the same; those without a name are known by nothing else ---

// These strike everybody on the battlefield.
inline constexpr std::initializer_list<int> SKILLS_ON_EVERYBODY = {
    SKILL_DRAGONS_ROAR, 127, SKILL_EARTHQUAKE, 129, 130, 131, SKILL_PLAGUE, 133, SKILL_DOOM, 156};
// These leave something on a square of cells, which strikes later.
inline constexpr std::initializer_list<int> SKILLS_ON_GROUND = {
    SKILL_TRAP, 79, SKILL_TREMOR, 83, 84, SKILL_METEORS, 87, 89, SKILL_SMOG, SKILL_FALLING_ROCKS, SKILL_THUNDERBOLTS};
// These leave something on one cell, which strikes later.
inline constexpr std::initializer_list<int> SKILLS_ON_ONE_CELL = {85, 88};
// These leave something along the edge of what the monster reaches, which strikes later.
inline constexpr std::initializer_list<int> SKILLS_ON_FRAME = {148, 152, SKILL_RING_OF_SMOG};
// These need open ground near their target, and are drawn nowhere.
inline constexpr std::initializer_list<int> SKILLS_ON_OPEN_GROUND = {157, 160, 165};

// Whether anybody uses a skill of that number. Of each job's eight the last four work by themselves, and so do the four
// that all jobs share.
constexpr bool isUsedSkill(int no) {
    constexpr int LAST_OF_JOBS = 68;
    constexpr int NOBODYS = 158;
    constexpr int LAST = 165;
    if (no <= LAST_OF_JOBS) return no > 0 && (no - 1) / 4 % 2 == 1;
    return no <= LAST && no != NOBODYS;
}

// Whether a number is one of a few.
inline bool isOneOf(int number, std::initializer_list<int> numbers) {
    return std::find(numbers.begin(), numbers.end(), number) != numbers.end();
}

}  // namespace game
