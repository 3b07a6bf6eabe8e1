/*
 * Turns landed skills and acting buffs into pictures and sounds. showSkill plays the caster's
 * action first, then the blasts with their sound between them, then the two skills drawn by hand,
 * and the hits last; showBuffEffect goes through the same blast and hit steps for buffs. Pictures
 * hang either on a unit's root, where they move with it, or on the map at a depth taken from their
 * y. Effect numbers come mostly from the skill's effect data, where zero or less shows nothing.
 * Life and buffs are not changed here.
 */
#include "battle/scene/BattleEffects.h"

#include <algorithm>
#include <cmath>

#include "battle/model/CellPlaces.h"
#include "battle/unit/BattleData.h"
#include "battle/unit/BattleField.h"
#include "battle/unit/Monster.h"
#include "battle/unit/SkillEffect.h"
#include "battle/unit/UnitEffects.h"
#include "core/SoundManager.h"
#include "engine/action/Action.h"
#include "engine/render/NinePatch.h"
#include "lib/Geometry.h"
#include "model/Effect.h"
#include "model/EffectNumbers.h"
#include "model/GameData.h"
#include "model/SkillNumbers.h"
#include "toolkit/EffectSprite.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

// Added to the effect's own z order, so effects on one unit keep their order among themselves: one
// with -5 lands at 95, one with 2 at 102.
constexpr int Z_ON_UNIT = 100;

// A hit of the mark of black and white is shown once on a unit, however often it comes.
constexpr int TAG_ONCE = 1094;

// Shared by every link that is drawn, so the map holds one link node at a time and drawLink moves
// it instead of adding another.
constexpr int TAG_LINK = 2023;
constexpr int Z_LINK = 99999;
constexpr Color3B LINK_COLOR{110, 100, 230};
// Also serves as a memory: drawEffect knows by exactly this colour that a body was tinted for a
// link and has to turn white again. Another tint with the same value would be wiped with it.
constexpr Color3B LINKED{100, 100, 255};
constexpr Color3B PLAYED_OPPONENT{10, 10, 10};

std::string fileOfSkill(int skillNo) {
    return "fx_skill_" + std::to_string(skillNo) + ".mp3";
}

std::string fileOfEffect(int effectNo) {
    return "fx_effect_" + std::to_string(effectNo) + ".mp3";
}

void playPitched(const std::string& file, float pitch) {
    SoundManager::playSoundWithPitch(CHANNEL_EFFECT, file, false, pitch, 0, 1);
}

int playSkillSound(int skillNo, int distance = 0) {
    return SoundManager::playNumberedEffect(CHANNEL_NON_EFFECT, 0, fileOfSkill(skillNo), false, distance);
}

// The blasts of some skills have a sound of their own, beside the effect's.
void playBlastSound(int skillNo, const Unit* caster) {
    // The wave breaker borrows the sound of the odd rings. Both waves are heard by their caster's
    // distance, the two ring skills at distance 0.
    if (skillNo == SKILL_WAVE_BREAKER || skillNo == SKILL_BROAD_WAVE)
        playSkillSound(skillNo == SKILL_WAVE_BREAKER ? SKILL_ODD_RINGS : skillNo,
                       getHearingDistance(caster->getCell()));
    else if (skillNo == SKILL_ODD_RINGS || skillNo == SKILL_EVEN_RINGS)
        playSkillSound(skillNo);
}

// How a hit sounds: as its skill, not at all, or as its effect. Gives the sound's id.
int playHitSound(int skillNo, int effectNo) {
    // These sound as the skill, once for the whole hit, and leave the effect's own sound out.
    if (isOneOf(skillNo, {SKILL_SWIPE, SKILL_WILD_SWIPE, SKILL_TRIPLE_BLOW, SKILL_EXPLOSION, SKILL_THUNDEROUS_BLOW}))
        return playSkillSound(skillNo);
    // Silent here because hitAnimation sounds them itself: the mark for each unit that newly shows
    // it, the rain once at the end.
    if (isOneOf(skillNo, {SKILL_MARK_OF_BLACK_AND_WHITE, SKILL_RAIN_OF_FIRE})) return SoundManager::NOT_PLAYED;
    if (skillNo == SKILL_UNLEASHED_POWER)
        return SoundManager::playSoundWithPitch(CHANNEL_EFFECT, fileOfEffect(EFFECT_RUMBLE), false, 1.2f, 0, 1);
    return playEffectSound(effectNo);
}

// Above its body; a sound that goes on can be stopped through the unit. Null without a picture.
Sprite* showOnUnit(Combatant* unit, const Effect* effect, int sound, int loops = 1) {
    // The sound has been started by the caller. Without a picture its id is not given to the unit,
    // so it can't be stopped through it.
    Sprite* picture = makeEffectOn(unit, effect, loops);
    if (!picture) return nullptr;
    unit->getRoot()->addChild(picture, effect->getZOrder() + Z_ON_UNIT);
    unit->setSoundId(sound, effect->getNo());
    return picture;
}

// Compares first because this runs every frame and the colour rarely changes.
void tintBody(const Monster* monster, Color3B color) {
    if (monster->getBody()->getColor() != color) monster->getBody()->setColor(color);
}

}  // namespace

// --- What skills show ---

void BattleEffects::showSkill(const SkillEffect& skill, const SkillResult& result) const {
    const int no = skill.getSkill()->getNo();
    const JsonDocument effects = skill.getSkill()->getEffectData();
    Unit* caster = skill.getUnit();
    // The sound is an argument and so starts before showOnUnit finds out whether there is a
    // picture.
    if (const int action = effects["action"].asInt(); action > 0)
        showOnUnit(caster, gameData().findEffect(action), playEffectSound(action, caster->getCell()));
    // One sound laid over itself at three pitches, all started at once.
    if (no == SKILL_WRATH)
        for (const float pitch : {0.8f, 0.6f, 1.2f}) playPitched(fileOfEffect(EFFECT_OUTBURST), pitch);
    // Both blasts use the same result, so they fall on the same cells or units. The blast's extra
    // sound is played once, not for each of them.
    blastAnimation(effects["blast"].asInt(), caster, result);
    playBlastSound(no, caster);
    blastAnimation(effects["blast2"].asInt(), caster, result);
    if (no == SKILL_FIRE_BREATH) blowFire(skill);
    if (no == SKILL_ERUPTION) crackGround(skill);
    hitAnimation(no, effects["hit"].asInt(), result.struck);
}

// Without a caster, as for buffs, the sound has no place on the map and the pictures keep their
// own scale. If the result lies neither on cells nor on units, only the sound remains.
void BattleEffects::blastAnimation(int effectNo, const Unit* caster, const SkillResult& result) const {
    constexpr int HEARD_ON_UNITS = 70;
    const Effect* effect = effectNo > 0 ? gameData().findEffect(effectNo) : nullptr;
    if (!effect) return;
    const auto play = [&] { return caster ? playEffectSound(effectNo, caster->getCell()) : playEffectSound(effectNo); };
    // The effects in this list don't sound at this point. EFFECT_RUMBLE isn't among them: it
    // sounds here and once more on each cell in blastCells.
    int sound = isOneOf(effectNo, {EFFECT_SLOWNESS, EFFECT_DUST, HEARD_ON_UNITS}) ? SoundManager::NOT_PLAYED : play();
    if (result.place == BlastPlace::OnCells) blastCells(effect, caster, result.cells);
    if (result.place != BlastPlace::OnUnits) return;
    // Heard only if somebody was struck, and once for all of them; the units then share the one
    // sound id.
    if (effectNo == HEARD_ON_UNITS && !result.struck.empty()) sound = play();
    for (const auto& struck : result.struck) showOnUnit(struck, effect, sound);
}

void BattleEffects::blastCells(const Effect* effect, const Unit* caster, const std::vector<BlastCell>& cells) const {
    constexpr int COLLAPSE_SOUNDS[] = {161, 159, 157};  // of its parts
    const int no = effect->getNo();
    bool isShown = false;
    for (const auto& [cell, delay] : cells) {
        // The sound waits as long as its cell's picture does. It runs as an action on the map,
        // after this loop is over, so the cell is captured by value.
        if (no == EFFECT_RUMBLE)
            _field.getMap()->runAction(action::sequence(
                {action::delay(delay), action::call([cell] { playEffectSound(EFFECT_RUMBLE, cell); })}));
        const Vec2 place = effect->getPositionForTile(positionOf(cell));
        Sprite* picture = showOnMap(no, place, delay);
        if (!picture) continue;
        isShown = true;
        if (caster) picture->setScale(effect->getScaleFor(caster->getSize()));
        // Stands after the scaling by the caster's size and replaces it.
        if (no == EFFECT_COLLAPSE) picture->setScale(1.5f, 1.2f);
        if (no == EFFECT_PUDDLE) picture->setZOrder(10);
    }
    // Played once for the whole collapse rather than for each cell, and only if at least one
    // picture came up.
    if (no == EFFECT_COLLAPSE && isShown)
        for (const int part : COLLAPSE_SOUNDS) playPitched(fileOfEffect(part), 0.7f);
}

// The depth follows the y of the place, so the effect is sorted among the units, and the effect's
// z order shifts it from there. For an unknown number that shift counts as 0, since there is no
// effect to ask.
Sprite* BattleEffects::showOnMap(int effectNo, Vec2 position, float delay) const {
    const Effect* effect = gameData().findEffect(effectNo);
    Sprite* picture = effect ? makeEffectSprite(*effect, 1, delay) : nullptr;
    return addAt(_field.getMap(), picture, position, ANCHOR_CENTER,
                 _field.getDepth(position.y) + (effect ? effect->getZOrder() : 0));
}

void BattleEffects::hitAnimation(int skillNo, int effectNo, const Units& units) {
    // With nobody hit the effect isn't even looked up, so there is no sound either.
    const Effect* effect = effectNo > 0 && !units.empty() ? gameData().findEffect(effectNo) : nullptr;
    if (!effect) return;
    // One sound for all units; its id goes to each of them below. Only the mark of black and white
    // replaces it unit by unit.
    int sound = playHitSound(skillNo, effectNo);
    bool isShown = false;
    for (const auto& unit : units) {
        if (skillNo == SKILL_MARK_OF_BLACK_AND_WHITE) {
            // The tag sits on the picture itself, so a unit can show the mark again once that
            // picture is gone.
            if (unit->getRoot()->findChild(TAG_ONCE)) continue;
            sound = playEffectSound(effectNo);
        }
        Sprite* picture = showOnUnit(unit, effect, sound, skillNo == SKILL_TRIPLE_BLOW ? 3 : 1);
        if (!picture) continue;
        if (skillNo == SKILL_MARK_OF_BLACK_AND_WHITE) picture->setTag(TAG_ONCE);
        isShown = true;
    }
    if (skillNo == SKILL_RAIN_OF_FIRE && isShown) SoundManager::playSound(CHANNEL_EFFECT, fileOfEffect(EFFECT_OMEN));
}

void BattleEffects::showClickAnimation(Vec2 point, bool valid) const {
    constexpr int TAG_CLICK = 3010;  // on the map
    constexpr int Z_CLICK = 9999;
    Node* map = _field.getMap();
    constexpr int SHOWN_FRAMES = 8;
    // Taken away before the new one is made, so a quick second click moves the marker rather than
    // leaving two.
    map->removeChildByTag(TAG_CLICK);
    // The sheet has 3 x 3 cells, of which the first 8 are shown. At 0.05 seconds each the marker
    // lasts 0.4 seconds and then removes itself.
    auto frames = cutIntoCells(valid ? "click_animation.png" : "click_animation2.png", 3, 3, SHOWN_FRAMES);
    if (frames.empty()) return;
    // Needs the first frame, so it must come before the frames are moved into the animation.
    Sprite* marker = addAt(map, Sprite::create(frames.front()), point, ANCHOR_CENTER, Z_CLICK);
    marker->setTag(TAG_CLICK);
    marker->runAction(action::sequence(
        {action::animate({.frames = std::move(frames), .delayPerFrame = 0.05f}), action::removeSelf()}));
}

// --- Skills with a picture of their own ---

// A cone that begins on the aimed cell, away from the caster.
void BattleEffects::blowFire(const SkillEffect& skill) const {
    constexpr int CONE = 146;
    struct Pose {
        Vec2 offset;
        float rotation;
    };
    // By the way to the target: back, none or on along x, and in each of them along y.
    static constexpr Pose POSES[3][3] = {{{{0, 28}, 90}, {{15, 15}, 135}, {{28, 0}, 180}},
                                         {{{-15, 15}, 45}, {{0, 0}, 0}, {{15, -15}, -135}},
                                         {{{-28, 0}, 0}, {{-15, -15}, -45}, {{0, -28}, -90}}};
    const Cell from = skill.getUnit()->getCell();
    const Cell step = stepTowards(from, skill.getTargetCell());
    // The step has to lie between -1 and 1 on both axes; adding 1 makes it an index from 0 to 2. A
    // step of (1, 0) gives POSES[2][1]: offset (-15, -15), turned by -45. Aiming at the caster's
    // own cell gives the middle entry, without offset or turn.
    const Pose& pose = POSES[step.x + 1][step.y + 1];
    Sprite* cone = showOnMap(CONE, positionOf(skill.getTargetCell()) + pose.offset);
    if (cone) {
        // The cone turns about its narrow start instead of its middle, so the offsets in POSES
        // hold only with this anchor.
        cone->setAnchorPoint(ANCHOR_LEFT);
        cone->setRotation(pose.rotation);
    }
    // Heard from the caster's cell, not the aimed one, and also without a picture.
    playEffectSound(CONE, from);
}

// The ground breaks around the caster, and flames come out of it.
void BattleEffects::crackGround(const SkillEffect& skill) const {
    constexpr int CRATER = 152;
    constexpr int CRACK = 153;
    constexpr int FLAME = 154;
    const Unit* caster = skill.getUnit();
    const Cell centre = caster->getCell();
    // Cells from the caster's centre to the rim of the blast. With half size 1 and range 4 it is
    // 5, and the outer cracks lie at (-5, -4), (3, 4), (-4, 4) and (4, -5). The other four offsets
    // stay the same for any r.
    const int r = caster->getHalfSize() + skill.getSkill()->getBlastRange();
    if (Sprite* crater = showOnMap(CRATER, positionOf(centre))) {
        // The effect is known here, as showOnMap has just made a picture of it.
        crater->setScale(gameData().findEffect(CRATER)->getScaleFor(caster->getSize()));
        crater->setZOrder(3);
    }
    const Cell offsets[] = {{-r, 1 - r}, {r - 2, r - 1}, {1 - r, r - 1}, {r - 1, -r},
                            {-1, -2},    {-2, 0},        {4, 1},         {2, 0}};
    for (const Cell offset : offsets) {
        const Vec2 place = positionOf(centre + offset);
        // Crater and cracks get fixed low orders, 3 and 4, in place of their depth by y, so cracks
        // lie on the crater. The flames keep their depth.
        if (Sprite* crack = showOnMap(CRACK, place)) crack->setZOrder(4);
        showOnMap(FLAME, place);
    }
    playEffectSound(CRACK, centre);
}

// --- What buffs do to others ---

void BattleEffects::showBuffEffect(UnitId sender, int skillNo, const std::vector<Cell>& cells,
                                   const Units& units) const {
    // Takes the skill from the game data, so the release shows even if this client doesn't know
    // the sender.
    if (skillNo == SKILL_WRATH) {
        playPitched(fileOfEffect(EFFECT_SHOCK_WAVE), 1.2f);
        if (const Skill* skill = gameData().findSkill(skillNo))
            hitAnimation(skillNo, skill->getEffectData()["release"].asInt(), units);
        return;
    }
    if (!isOneOf(skillNo, {SKILL_CHARGE, SKILL_ROOTS_OF_LIFE, SKILL_MARK_OF_DESTRUCTION, SKILL_MARK_OF_FRIENDSHIP,
                           SKILL_MARK_OF_BLACK_AND_WHITE, SKILL_MARK_OF_SILENCE, SKILL_FIRE_ARMOR, SKILL_TORMENT,
                           SKILL_PLAGUE, SKILL_DOOM}))
        return;

    // These sounds come before the sender is looked up and are heard even if it isn't found.
    // Charge and fire armor get both, the roots of life only the second.
    if (isOneOf(skillNo, {SKILL_CHARGE, SKILL_FIRE_ARMOR}))
        SoundManager::playNumberedEffect(CHANNEL_NON_EFFECT, 0, "fx_effect_fire.mp3", false);
    if (isOneOf(skillNo, {SKILL_CHARGE, SKILL_ROOTS_OF_LIFE, SKILL_FIRE_ARMOR}))
        playPitched(fileOfEffect(EFFECT_FLARE), 0.8f);
    const Unit* unit = _battle.getUnit(sender);
    const Skill* skill = unit ? unit->getSkill(skillNo) : nullptr;
    if (!skill) return;
    const JsonDocument& effects = skill->getEffectData();
    if (skillNo == SKILL_MARK_OF_DESTRUCTION) {
        // Passed without a caster, so the pictures aren't scaled to anybody's size.
        SkillResult blast{.place = BlastPlace::OnCells};
        for (const Cell cell : cells) blast.cells.push_back({cell});
        blastAnimation(effects["buffBlast"].asInt(), nullptr, blast);
    }
    hitAnimation(skillNo, effects["buffHit"].asInt(), units);
}

// Every frame.
void BattleEffects::drawEffect(const Monster* monster) const {
    bool isLinked = false;
    for (const auto& buff : monster->getBuffList()) {
        if (!buff->isDot || !buff->is("spiritLink")) continue;
        // Set for any spirit link, while the line needs isLink and a known monster as sender. A
        // monster can thus be tinted without drawing a line itself.
        isLinked = true;
        const Monster* other = buff->sender.type == UnitType::Monster ? _battle.getMonster(buff->sender.no) : nullptr;
        if (buff->isLink && other) drawLink(monster->getRoot()->getPosition(), other->getRoot()->getPosition());
    }
    // The order decides: a monster played by the AI keeps its dark tint even while linked.
    if (monster->isAi())
        tintBody(monster, PLAYED_OPPONENT);
    else if (isLinked)
        tintBody(monster, LINKED);
    else if (monster->getBody()->getColor() == LINKED)
        tintBody(monster, WHITE);
}

void BattleEffects::drawLink(Vec2 from, Vec2 to) const {
    constexpr int TAG_FADE = 1;
    Node* link = _field.getMap()->findChild(TAG_LINK);
    if (!link) {
        link = addAt(_field.getMap(), NinePatch::create("effect_link.png"), from, ANCHOR_LEFT, Z_LINK);
        link->setColor(LINK_COLOR);
        link->setTag(TAG_LINK);
    }
    link->setPosition(from);
    // Stretched from its left end to the other monster in whole units, but never shorter than 14:
    // a distance of 100.7 gives 100, one of 9 gives 14.
    link->setContentSize({std::max(std::trunc(from.distance(to)), 14.0f), 11});
    link->setRotation(turnTowards(from, to));
    // It is gone as soon as nobody draws it any more.
    link->stopActionByTag(TAG_FADE);
    // Each call starts the 0.1 seconds anew, so a link drawn every frame stays, and one no longer
    // drawn goes after that time.
    link->runAction(action::sequence({action::delay(0.1f), action::removeSelf()}), TAG_FADE);
}

}  // namespace game
