#include <algorithm>
#include <cmath>

#include "battle/rules/BattleLibrary.h"
#include "battle/scene/BattleLayer.h"
#include "battle/unit/NormalAttackEffect.h"
#include "battle/unit/SkillEffect.h"
#include "battle/unit/UnitEffects.h"
#include "core/DataManager.h"
#include "core/SoundManager.h"
#include "core/Util.h"
#include "engine/action/Action.h"
#include "engine/render/NinePatch.h"
#include "model/Effect.h"
#include "model/SkillNumbers.h"
#include "network/NetworkManager.h"
#include "toolkit/Layout.h"

// What is seen and heard when attacks and skills land. What they do is the server's to say.
namespace game {
namespace {

constexpr int Z_ON_UNIT = 100;

constexpr int LIGHTNING = 147;  // the effect of chain lightning

// A hit of this skill is shown once on a unit, however often it comes.
constexpr int SKILL_ONCE = 94;
constexpr int TAG_ONCE = 1094;

constexpr int TAG_LINK = 2023;
constexpr int Z_LINK = 99999;
constexpr Color3B LINK_COLOR{110, 100, 230};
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
    return SoundManager::playSoundEffectOnly(CHANNEL_NON_EFFECT, 0, fileOfSkill(skillNo), false, distance);
}

// The blasts of some skills have a sound of their own, beside the effect's.
void playBlastSound(int skillNo, const Unit* caster) {
    if (skillNo == 37 || skillNo == 77)
        playSkillSound(skillNo == 37 ? 98 : skillNo, getHearingDistance(caster->getCell()));
    else if (skillNo == 98 || skillNo == 99)
        playSkillSound(skillNo);
}

// How a hit sounds: as its skill, not at all, or as its effect. Gives the sound's id.
int playHitSound(int skillNo, int effectNo) {
    if (isOneOf(skillNo, {76, 100, 107, 110, 111})) return playSkillSound(skillNo);
    if (isOneOf(skillNo, {SKILL_ONCE, SKILL_SHELTER})) return SoundManager::NOT_PLAYED;
    if (skillNo == SKILL_LIBERTY)
        return SoundManager::playSoundWithPitch(CHANNEL_EFFECT, fileOfEffect(181), false, 1.2f, 0, 1);
    return playEffectSound(effectNo);
}

// Above its body; a sound that goes on can be stopped through the unit. Null without a picture.
Sprite* showOnUnit(Unit* unit, const Effect* effect, int sound, int loops = 1) {
    Sprite* picture = makeEffectOn(unit, effect, loops);
    if (!picture) return nullptr;
    unit->getParentSprite()->addChild(picture, effect->getZOrder() + Z_ON_UNIT);
    unit->setSoundID(sound, effect->getEffectNo());
    return picture;
}

std::vector<Hit> toHits(const std::vector<RefPtr<Unit>>& units) {
    std::vector<Hit> hits;
    for (const auto& unit : units) hits.push_back({unit->getId()});
    return hits;
}

void tintBody(const Monster* monster, Color3B color) {
    if (monster->getBodySprite()->getColor() != color) monster->getBodySprite()->setColor(color);
}

}  // namespace

// --- Landing ---

void BattleLayer::endNormalAttackEffect(NormalAttackEffect* effect, const std::vector<RefPtr<Unit>>& hit,
                                        bool special) {
    if (_battle->isOwner())
        NetworkManager::normalAttack(
            {.st = ST_PROCESS, .unit = effect->getUnit()->getId(), .recUnitList = toHits(hit), .special = special});
    effect->removeData();
}

void BattleLayer::endSkillEffect(SkillEffect* effect) {
    const RefPtr<Unit> caster = effect->getUnit();
    const RefPtr<Unit> target = effect->getTargetUnit();
    const RefPtr<Skill> skill = effect->getSkill();
    const int no = skill->getNo();
    const JsonDocument effects = skill->getEffectData();
    const SkillResult result = BattleSkillLibrary::getResultSkillEffect(effect);

    actionEffect(effects, caster);
    if (no == 154)
        for (const float pitch : {0.8f, 0.6f, 1.2f}) playPitched(fileOfEffect(184), pitch);
    blastAnimation(effects["blast"].asInt(), result.place, caster, result.targetUnitList, result.targetPtList);
    playBlastSound(no, caster);
    blastAnimation(effects["blast2"].asInt(), result.place, caster, result.targetUnitList, result.targetPtList);
    blastAnimatioinException(effect);
    hitAnimation(no, effects["hit"].asInt(), result.targetUnitList);
    reportSkillEnd(*effect, result);
    if (no == SKILL_CHAIN_LIGHTNING) {
        auto* monster = dynamic_cast<Monster*>(caster.get());
        if (monster && _battle->isOwner())
            monsterActionAddEffect(monster, no, target, nullptr, effect->getTargetPt(), skill->getChainLightningCnt());
        if (target && target->getUnitType() == UnitType::Character)
            SoundManager::stopEffectSoundById(target->getSoundID(LIGHTNING));
    }
    effect->removeData();
}

// The player's client tells of their own skills, the owner's of the monsters'.
void BattleLayer::reportSkillEnd(const SkillEffect& effect, const SkillResult& result) const {
    const Unit* caster = effect.getUnit();
    const bool isMonster = dynamic_cast<const Monster*>(caster);
    if (isMonster ? !_battle->isOwner() : !caster->isMine()) return;
    const int no = effect.getSkill()->getNo();
    BattleReports::UseSkill report{.st = ST_BOTH,
                                   .unit = caster->getId(),
                                   .skillType = "endSkill",
                                   .skillNo = no,
                                   .targetUnit = effect.getTargetUnit(),
                                   .target = effect.getTargetPt(),
                                   .recUnitList = result.recUnitList};
    // These leave nothing on the ground.
    if (!isOneOf(no, {37, 96, 98, 99, 106, 116}))
        for (const auto& [cell, delay] : result.targetPtList) report.blastPtList.push_back(cell);
    if (isMonster)
        for (const auto& [number, monster] : _battle->getAllMonsters()) report.syncDataList.push_back(monster);
    NetworkManager::useSkill(report);
}

// --- What skills show ---

void BattleLayer::actionEffect(const JsonView& effectData, Unit* unit) {
    const int no = effectData["action"].asInt();
    if (no < 1 || !unit) return;
    const int sound = playEffectSound(no, unit->getCell());
    showOnUnit(unit, DataManager::getInstance()->getEffect(no), sound);
}

void BattleLayer::blastAnimation(int effectNo, BlastPlace place, Unit* unit, const std::vector<RefPtr<Unit>>& units,
                                 const std::vector<BlastCell>& cells) {
    constexpr int HEARD_ON_UNITS = 70;
    const Effect* effect = effectNo > 0 ? DataManager::getInstance()->getEffect(effectNo) : nullptr;
    if (!effect) return;
    const auto play = [&] { return unit ? playEffectSound(effectNo, unit->getCell()) : playEffectSound(effectNo); };
    int sound = isOneOf(effectNo, {27, 69, HEARD_ON_UNITS}) ? SoundManager::NOT_PLAYED : play();
    if (place == BlastPlace::OnCells) blastCells(effect, unit, cells);
    if (place != BlastPlace::OnUnits) return;
    if (effectNo == HEARD_ON_UNITS && !units.empty()) sound = play();
    for (const auto& struck : units) showOnUnit(struck, effect, sound);
}

void BattleLayer::blastCells(const Effect* effect, const Unit* caster, const std::vector<BlastCell>& cells) {
    constexpr int RUMBLE = 181;  // heard on each cell
    constexpr int PUDDLE = 182;  // lies on the ground
    constexpr int COLLAPSE = 221;
    const int no = effect->getEffectNo();
    bool isShown = false;
    for (const auto& [cell, delay] : cells) {
        if (no == RUMBLE)
            runAction(action::sequence({action::delay(delay), action::call([this, distance = getHearingDistance(cell)] {
                                            CallFuncSoundEffectDelay(RUMBLE, distance);
                                        })}));
        const Vec2 place = effect->getPositionForTile(AnimationProtocol::getPositionAtIndex(cell));
        Sprite* picture = showOnMap(no, place, delay);
        if (!picture) continue;
        isShown = true;
        if (caster) picture->setScale(effect->getScaleForDraw(caster->getSize()));
        if (no == COLLAPSE) picture->setScale(1.5f, 1.2f);
        if (no == PUDDLE) picture->setZOrder(10);
    }
    if (no == COLLAPSE && isShown)
        for (const int part : {161, 159, 157}) playPitched(fileOfEffect(part), 0.7f);
}

Sprite* BattleLayer::showOnMap(int effectNo, Vec2 position, float delay) {
    const Effect* effect = DataManager::getInstance()->getEffect(effectNo);
    Sprite* picture = effect ? effect->getSpriteWithAnimated(1, delay) : nullptr;
    return addAt(_bgMapLayer, picture, position, ANCHOR_CENTER,
                 getDepth(position.y) + (effect ? effect->getZOrder() : 0));
}

void BattleLayer::hitAnimation(int skillNo, int effectNo, const std::vector<RefPtr<Unit>>& units) {
    const Effect* effect = effectNo > 0 && !units.empty() ? DataManager::getInstance()->getEffect(effectNo) : nullptr;
    if (!effect) return;
    int sound = playHitSound(skillNo, effectNo);
    bool isShown = false;
    for (const auto& unit : units) {
        if (skillNo == SKILL_ONCE) {
            if (unit->getParentSprite()->findChild(TAG_ONCE)) continue;
            sound = playEffectSound(effectNo);
        }
        Sprite* picture = showOnUnit(unit, effect, sound, skillNo == 107 ? 3 : 1);
        if (!picture) continue;
        if (skillNo == SKILL_ONCE) picture->setTag(TAG_ONCE);
        isShown = true;
    }
    if (skillNo == SKILL_SHELTER && isShown) SoundManager::playSound(CHANNEL_EFFECT, fileOfEffect(168));
}

// --- Skills with a picture of their own ---

void BattleLayer::blastAnimatioinException(SkillEffect* effect) {
    if (effect->getSkill()->getNo() == 125) blowFrost(*effect);
    if (effect->getSkill()->getNo() == 135) crackGround(*effect);
}

// A cone that begins on the aimed cell, away from the caster.
void BattleLayer::blowFrost(const SkillEffect& effect) {
    constexpr int CONE = 146;
    struct Pose {
        Vec2 offset;
        float rotation;
    };
    // By the way to the target: back, none or on along x, and in each of them along y.
    static constexpr Pose POSES[3][3] = {{{{0, 28}, 90}, {{15, 15}, 135}, {{28, 0}, 180}},
                                         {{{-15, 15}, 45}, {{0, 0}, 0}, {{15, -15}, -135}},
                                         {{{-28, 0}, 0}, {{-15, -15}, -45}, {{0, -28}, -90}}};
    const Cell from = effect.getUnit()->getCell();
    const Cell step = stepTowards(from, effect.getTargetPt());
    const Pose& pose = POSES[step.x + 1][step.y + 1];
    Sprite* cone = showOnMap(CONE, AnimationProtocol::getPositionAtIndex(effect.getTargetPt()) + pose.offset);
    if (cone) {
        cone->setAnchorPoint(ANCHOR_LEFT);
        cone->setRotation(pose.rotation);
    }
    playEffectSound(CONE, from);
}

// The ground breaks around the caster, and flames come out of it.
void BattleLayer::crackGround(const SkillEffect& effect) {
    constexpr int CRATER = 152;
    constexpr int CRACK = 153;
    constexpr int FLAME = 154;
    const Unit* caster = effect.getUnit();
    const Cell centre = caster->getCell();
    const int r = caster->getHalfSize() + effect.getSkill()->getBlastRange();
    if (Sprite* crater = showOnMap(CRATER, AnimationProtocol::getPositionAtIndex(centre))) {
        crater->setScale(DataManager::getInstance()->getEffect(CRATER)->getScaleForDraw(caster->getSize()));
        crater->setZOrder(3);
    }
    const Cell offsets[] = {{-r, 1 - r}, {r - 2, r - 1}, {1 - r, r - 1}, {r - 1, -r},
                            {-1, -2},    {-2, 0},        {4, 1},         {2, 0}};
    for (const Cell offset : offsets) {
        const Vec2 place = AnimationProtocol::getPositionAtIndex(centre + offset);
        if (Sprite* crack = showOnMap(CRACK, place)) crack->setZOrder(4);
        showOnMap(FLAME, place);
    }
    playEffectSound(CRACK, centre);
}

// --- What buffs do to others ---

void BattleLayer::actionAddEffectForBuff(UnitId sender, int skillNo, const std::vector<Cell>& cells,
                                         const std::vector<Unit*>& units) {
    if (_battle->isOwner()) NetworkManager::actionAddEffectForBuff(sender, skillNo, cells, toHits(units));
    constexpr int SKILL_DESTRUCTION = 92;
    constexpr int SKILL_RELEASE = 154;
    const std::vector<RefPtr<Unit>> struck(units.begin(), units.end());
    if (skillNo == SKILL_RELEASE) {
        playPitched(fileOfEffect(8), 1.2f);
        if (const Skill* skill = DataManager::getInstance()->getSkill(skillNo))
            hitAnimation(skillNo, skill->getEffectData()["release"].asInt(), struck);
        return;
    }
    if (!isOneOf(skillNo, {6, 63, SKILL_DESTRUCTION, 93, 94, 95, 97, 114, 132, 150})) return;

    if (isOneOf(skillNo, {6, 97}))
        SoundManager::playSoundEffectOnly(CHANNEL_NON_EFFECT, 0, "fx_effect_fire.mp3", false);
    if (isOneOf(skillNo, {6, 63, 97})) playPitched(fileOfEffect(136), 0.8f);
    const Unit* unit = _battle->getUnit(sender);
    const Skill* skill = unit ? unit->getSkill(skillNo) : nullptr;
    if (!skill) return;
    const JsonDocument& effects = skill->getEffectData();
    if (skillNo == SKILL_DESTRUCTION) {
        std::vector<BlastCell> blast;
        for (const Cell cell : cells) blast.push_back({cell});
        blastAnimation(effects["buffBlast"].asInt(), BlastPlace::OnCells, nullptr, {}, blast);
    }
    hitAnimation(skillNo, effects["buffHit"].asInt(), struck);
}

// Every frame.
void BattleLayer::drawEffect(Monster* monster) {
    bool isLinked = false;
    for (const auto& buff : monster->getBuffList()) {
        if (!buff->isDot || !buff->is("spiritLink")) continue;
        isLinked = true;
        const Monster* other = buff->sender.type == UnitType::Monster ? _battle->getMonster(buff->sender.no) : nullptr;
        if (buff->isLink && other)
            drawLink(monster->getParentSprite()->getPosition(), other->getParentSprite()->getPosition());
    }
    if (monster->getIsArenaAI())
        tintBody(monster, PLAYED_OPPONENT);
    else if (isLinked)
        tintBody(monster, LINKED);
    else if (monster->getBodySprite()->getColor() == LINKED)
        tintBody(monster, WHITE);
}

void BattleLayer::drawLink(Vec2 from, Vec2 to) {
    constexpr int TAG_FADE = 1;
    Node* link = _bgMapLayer->findChild(TAG_LINK);
    if (!link) {
        link = addAt(_bgMapLayer, NinePatch::create("effect_link.png"), from, ANCHOR_LEFT, Z_LINK);
        link->setColor(LINK_COLOR);
        link->setTag(TAG_LINK);
    }
    link->setPosition(from);
    link->setContentSize({std::max(std::trunc(from.distance(to)), 14.0f), 11});
    link->setRotation(Util::getDegreeTwoPoint(from, to));
    // It is gone as soon as nobody draws it any more.
    link->stopActionByTag(TAG_FADE);
    link->runAction(action::sequence({action::delay(0.1f), action::removeSelf()}), TAG_FADE);
}

// --- Sounds that come later ---

void BattleLayer::CallFuncSoundEffectDelay(int effectNo, int distance) {
    SoundManager::playSoundEffectOnly(CHANNEL_EFFECT, effectNo, fileOfEffect(effectNo), false, distance);
}

// A skill's number, or a drum: -1 to -4.
void BattleLayer::CallFuncSoundEffectDelay_forSkill(int sound, float pitch) {
    constexpr int DRUMS[] = {84, 47, 12, 11};
    if (sound == 0 || sound < -4) return;
    playPitched(sound > 0 ? fileOfSkill(sound) : fileOfEffect(DRUMS[-sound - 1]), pitch > 0 ? pitch : 1);
}

}  // namespace game
