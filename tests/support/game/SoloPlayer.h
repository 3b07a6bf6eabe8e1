/*
 * Fights a SoloBattle by itself, one decision per call of play(). Each call reads the hero, the
 * marks and the order mode from the battle and acts through the game's own orders and reports, so
 * that a fight runs along the same paths as with a real player. All waiting is measured against
 * the battle's time, which advances only in runFrame(), so calls of play() belong between frames.
 * A skill can take two calls: useSkill() picks it and remembers the foe, and a later call finds
 * the battle aiming and gives it a target.
 */
#pragma once

#include <algorithm>
#include <initializer_list>
#include <limits>
#include <map>
#include <optional>
#include <string_view>

#include "battle/model/CellPlaces.h"
#include "battle/rules/Reach.h"
#include "battle/rules/Ways.h"
#include "battle/scene/PlayerOrders.h"
#include "battle/unit/BattleReports.h"
#include "model/Item.h"
#include "model/SkillNumbers.h"
#include "support/game/SoloBattle.h"

namespace game {

// Plays as most people do: strikes the nearest foe, uses each skill as soon as it is ready, drinks when health or mana
// get low, and steps out of the marks that a casting monster shows, after a moment.
class SoloPlayer {
public:
    // One who isn't careful doesn't get out of the way.
    explicit SoloPlayer(SoloBattle& solo, bool isCareful = true) : _solo(solo), _isCareful(isCareful) {}

    int getPotionCount() const { return _potionCount; }

    // Drinking comes first and doesn't end the turn; dodging does. The order mode is read after
    // that: while it is Aiming, only the target of the pending skill is looked for, and in Normal
    // mode a foe is chosen only if no skill was used.
    void play() {
        Hero& me = _solo.me();
        if (me.isDead() || _solo.isOver()) return;
        drink(HEALTH_POTION, me.getHp(), me.getMaxHp(), _healthAt);
        drink(MANA_POTION, me.getMp(), me.getMaxMp(), _manaAt);
        if (_isCareful && dodge()) return;
        if (_solo.battle->getOrderMode() == OrderMode::Aiming)
            aim();
        else if (_solo.battle->getOrderMode() == OrderMode::Normal && !useSkill())
            chooseTarget();
    }

private:
    static constexpr int HEALTH_POTION = -100;
    static constexpr int MANA_POTION = -101;
    // Foes further off than this are approached by walkTowards() instead of being set as the
    // target.
    static constexpr int LONGEST_WAY = 14;  // in cells
    // Seconds of battle time between first seeing a mark underfoot and moving away.
    static constexpr float REACTION = 0.8f;
    static constexpr float PAUSE = 0.5f;

    Hero& me() const { return _solo.me(); }

    // Drinks at half or less, with integer halves: of 101 health, 50 is low enough and 51 isn't.
    // The next try is set ten seconds ahead before the items are searched, so an empty slot also
    // waits that long. `readyAt` is a reference because health and mana wait separately.
    void drink(int slot, int value, int max, float& readyAt) {
        if (value > max / 2 || _solo.time < readyAt) return;
        readyAt = _solo.time + 10;
        for (const auto& item : me().getCharacter()->getItemList()) {
            if (item->getSlotNo() != slot || item->getCount() <= 0) continue;
            report::useQuickSlot(me().getId(), slot, item->getCount());
            ++_potionCount;
        }
    }

    // --- What is coming ---

    // Whether it is busy getting away.
    bool dodge() {
        // Leaving the marks forgets when they were seen, so the next ones get a full reaction
        // time. Seen at 12.0, a mark is obeyed from 12.8.
        if (!_solo.isMarked(me().getCell())) {
            _seenAt.reset();
            return false;
        }
        if (!_seenAt) _seenAt = _solo.time;
        if (_solo.time - *_seenAt < REACTION) return false;
        // A walk that already ends on an unmarked cell goes on without a new order. If that cell
        // gets marked meanwhile, another goal is looked for.
        if (me().getState() == UnitState::Walk && !me().getPath().empty() && !_solo.isMarked(me().getPath().back()))
            return true;
        const Cell goal = _solo.findNearest([this](Cell cell) { return !_solo.isMarked(cell); });
        // With no unmarked cell near, the hero fights on where it stands.
        if (goal.isNone()) return false;
        // The pending skill, the aiming, the AI and the target are all dropped before the walk.
        // Once the hero is out, chooseTarget() finds a foe and starts the AI again.
        if (_solo.battle->getOrderMode() != OrderMode::Normal) _solo.layer->getHeroActions().cancelCast(&me());
        _solo.layer->getOrders().endAiming();
        me().endAi();
        me().setTarget(nullptr);
        _solo.layer->getHeroActions().sendHero(goal, me().getSlotNo(), true);
        return true;
    }

    // --- Skills ---

    static bool does(const Skill& skill, std::initializer_list<std::string_view> keys) {
        for (const JsonView option : skill.getCurrentLevelData()["options"])
            if (std::find(keys.begin(), keys.end(), option["key"].asText()) != keys.end()) return true;
        return false;
    }

    bool isUseful(const Skill& skill) const {
        // The order of the checks matters for skills with several options: one of these rules a
        // skill out even if it heals too, and a healing one needs no target but a hero below 60%
        // health.
        if (does(skill, {"jump", "puri", "provoke"})) return false;
        const bool isHurt = me().getHp() < me().getMaxHp() * 6 / 10;
        if (does(skill, {"hpUp", "dotHeal", "healTotem", "addHp", "shield"})) return isHurt;
        const Unit* target = me().getTarget();
        if (!target || target->isDead() || !isEnemy(&me(), target)) return false;
        // A skill with a range of 0 still counts as usable at the distance of a normal strike, and
        // at one cell at least.
        return isInRange(std::max({skill.getRange(), me().getAttackRange(), 1}), &me(), target);
    }

    // True when a skill was ordered, which keeps play() from choosing a target in the same call. A
    // walking hero isn't interrupted.
    bool useSkill() {
        if (_solo.time < _thinkAt || me().isCasting()) return false;
        if (me().getState() != UnitState::Wait && me().getState() != UnitState::NormalAttack) return false;
        // Set before the search, so that a search without result also costs half a second.
        _thinkAt = _solo.time + PAUSE;
        for (const auto& skill : me().getCharacter()->getActiveSkillList()) {
            if (skill->getLevel() < 1 || me().getMp() < skill->getManaCost() || !isUseful(*skill) ||
                _solo.battle->findCoolTime("SKILL" + std::to_string(skill->getNo())))
                continue;
            // The hero's target may have changed by the time aim() runs.
            _foe = me().getTarget();
            _solo.layer->getOrders().useSkill(skill);
            return true;
        }
        return false;
    }

    // The chosen skill asks for its target.
    void aim() {
        const Skill* skill = me().getSelectedSkill();
        PlayerOrders& orders = _solo.layer->getOrders();
        Unit* foe = _foe && !_foe->isDead() ? _foe.get() : nullptr;
        if (skill && skill->getTargeting() == "TARGET") {
            Unit* unit = skill->getTargetType() == "TEAM" ? &me() : foe;
            if (unit) return orders.choose(unit);
        } else if (skill) {
            const Cell cell = findPlaceFor(*skill, foe);
            if (!cell.isNone()) return orders.touch(_solo.layer->getMap()->convertToStageSpace(positionOf(cell)));
        }
        // Reached when there is no skill, no living foe or no free place. Without it the battle
        // would stay in Aiming mode, and play() would come back here each time.
        orders.endAiming();
    }

    // Beside the foe, or beside the hero for what helps.
    Cell findPlaceFor(const Skill& skill, const Unit* foe) const {
        const Unit* centre = skill.getTargetType() == "TEAM" ? &me() : foe;
        if (!centre) return {};
        // Starts just outside the unit: with a half size of 1, at ring 2. Each round goes through
        // the whole square from its lowest x and y, so the first fitting cell is taken, not the
        // one closest to the hero.
        for (int ring = centre->getHalfSize() + 1; ring < 5; ++ring)
            for (int x = -ring; x <= ring; ++x)
                for (int y = -ring; y <= ring; ++y) {
                    const Cell cell = centre->getCell() + Cell{x, y};
                    if (isInRange(skill.getRange(), cell, &me()) && _solo.battle->getGrid().isFree(cell) &&
                        !_solo.battle->isTaken(cell))
                        return cell;
                }
        return {};
    }

    // --- Walking and striking ---

    void chooseTarget() {
        // A living enemy is kept as long as the hero is busy; a waiting hero chooses anew.
        if (me().getTarget() && !me().getTarget()->isDead() && isEnemy(&me(), me().getTarget()) &&
            me().getState() != UnitState::Wait)
            return;
        Monster* nearest = nullptr;
        int shortest = std::numeric_limits<int>::max();
        for (const auto& [no, monster] : _solo.battle->getAllMonsters()) {
            const Cell way = monster->getCell() - me().getCell();
            const int distance = way.x * way.x + way.y * way.y;
            if (monster->isDead() || distance >= shortest) continue;
            shortest = distance;
            nearest = monster;
        }
        // Both sides are squares, so no root is needed: a foe 10 cells away both ways has 200,
        // more than 196, and is walked to, while one 14 cells straight ahead is attacked. With
        // nobody left alive, the target becomes null.
        if (nearest && shortest > LONGEST_WAY * LONGEST_WAY) {
            walkTowards(nearest->getCell());
        } else {
            me().setTarget(nearest);
            me().startAi();
        }
    }

    // Nobody finds a way to what lies beyond the screen; a player knows the map and walks there in stages.
    void walkTowards(Cell goal) {
        if (me().getState() != UnitState::Wait) return;
        const BattleGrid& grid = _solo.battle->getGrid();
        // A breadth-first search. `parents` also tells which cells were visited, and the start is
        // its own parent. `seen` grows while it is read, hence the index and the copied cell.
        std::map<std::pair<int, int>, Cell> parents;
        const auto parentOf = [&](Cell cell) -> Cell& { return parents[{cell.x, cell.y}]; };
        std::vector<Cell> seen{me().getCell()};
        parentOf(seen[0]) = seen[0];
        for (size_t i = 0; i < seen.size(); ++i) {
            const Cell cell = seen[i];
            if (isWithin(cell, goal, 3)) {
                std::vector<Cell> way{cell};
                while (way.back() != seen[0]) way.push_back(parentOf(way.back()));
                // `way` runs from the far end back to the hero. Of 20 cells, 7 steps lead to index
                // 12, as the hero is at index 19.
                const size_t steps = std::min<size_t>(way.size() - 1, LONGEST_WAY / 2);
                const Cell stage = way[way.size() - 1 - steps];
                _solo.layer->getHeroActions().sendHero(stage, me().getSlotNo(), true);
                return;
            }
            for (const Cell step : STEPS) {
                const Cell next = cell + step;
                if (!hasRoom(grid, cell, next, 0) || parents.contains({next.x, next.y})) continue;
                parentOf(next) = cell;
                seen.push_back(next);
            }
        }
    }

    SoloBattle& _solo;
    bool _isCareful;
    int _potionCount = 0;
    RefPtr<Unit> _foe;  // whom the chosen skill is for
    std::optional<float> _seenAt;
    float _thinkAt = 0;
    float _healthAt = 0;
    float _manaAt = 0;
};

}  // namespace game
