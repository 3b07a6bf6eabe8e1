#pragma once

#include <vector>

#include "battle/model/UnitId.h"
#include "battle/rules/SkillLandings.h"

namespace engine {
class Sprite;
struct Vec2;
}  // namespace engine

namespace game {

class BattleData;
class BattleField;
class Effect;
class Monster;
class SkillEffect;
class Unit;

// What is seen and heard on the map when skills land and buffs act. What they do is the server's to say.
class BattleEffects {
public:
    using Units = std::vector<RefPtr<Combatant>>;

    BattleEffects(BattleField& field, const BattleData& battle) : _field(field), _battle(battle) {}

    void showSkill(const SkillEffect& skill, const SkillResult& result) const;
    // Shows an effect on everybody who was hit; the skill may have a sound of its own, 0 has none.
    static void hitAnimation(int skillNo, int effectNo, const Units& units);
    // Shows what a buff or mark that somebody has laid does to others.
    void showBuffEffect(UnitId sender, int skillNo, const std::vector<Cell>& cells, const Units& units) const;
    // Marks where the player has sent their hero.
    void showClickAnimation(Vec2 point, bool valid) const;
    // Draws the link between two monsters, every frame.
    void drawEffect(const Monster* monster) const;

private:
    void blastAnimation(int effectNo, const Unit* caster, const SkillResult& result) const;
    void blastCells(const Effect* effect, const Unit* caster, const std::vector<BlastCell>& cells) const;
    void blowFire(const SkillEffect& skill) const;
    void crackGround(const SkillEffect& skill) const;
    void drawLink(Vec2 from, Vec2 to) const;
    // Shows an effect among those who stand on the map; null without a picture.
    Sprite* showOnMap(int effectNo, Vec2 position, float delay = 0) const;

    BattleField& _field;
    const BattleData& _battle;
};

}  // namespace game
