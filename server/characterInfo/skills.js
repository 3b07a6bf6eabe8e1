import { numberList } from '../gameData.js';
import { addTexts, Refusal } from '../refusal.js';

addTexts({
  noSkillsLearned: { kr: '초기화할 스킬이 없어요.', en: 'There are no skills to reset.' },
  noSkillPoints: { kr: '스킬 포인트가 부족해요.', en: 'You have no skill points left.' },
  skillMastered: { kr: '이미 최고 레벨인 스킬이에요.', en: 'This skill is already at its highest level.' },
  skillFirst: { kr: '스킬을 먼저 배워야 해요.', en: 'Learn the skill first.' },
  talentChosen: { kr: '이미 특성을 선택한 스킬이에요.', en: 'This skill already has its talent.' },
});

/** The first week of each month. */
const DISCOUNT_DAYS = 7;
const DISCOUNT = 50;

/** The skills that a character can learn, in the order in which its lists name them. */
const skillsFor = ({ job }, type, data) =>
  data.skills.filter(
    ({ skill_type, skill_useJob }) =>
      skill_type === type && (skill_useJob === job || (type === 'PASSIVE' && skill_useJob === 0)),
  );

export const skillLevels = (character, type, data) =>
  numberList(skillsFor(character, type, data).map(({ skill_no }) => character.skills[skill_no] ?? 0));

/** One for each active skill; -1 where none is chosen. */
export const talentNumbers = (character, data) =>
  numberList(skillsFor(character, 'ACTIVE', data).map(({ skill_no }) => character.talents[skill_no] ?? -1));

/** Spends a point on a skill, and tells the type of skill that it was. */
export function learnSkill(character, no, data) {
  const type = ['ACTIVE', 'PASSIVE'].find((one) =>
    skillsFor(character, one, data).some(({ skill_no }) => skill_no === no),
  );
  if (!type) throw new Refusal('badRequest');
  const { skill_maxLevel: maxLevel } = data.skills.find(({ skill_no }) => skill_no === no);
  const level = character.skills[no] ?? 0;
  if (level >= maxLevel) throw new Refusal('skillMastered');
  if (character.skillPoint < 1) throw new Refusal('noSkillPoints');
  character.skills = { ...character.skills, [no]: level + 1 };
  character.skillPoint -= 1;
  return type;
}

/** A skill that is learned takes one of its two talents, for good. */
export function learnTalent(character, no, data) {
  const talent = data.talents.find(({ att_no, att_useJob }) => att_no === no && att_useJob === character.job);
  if (!talent) throw new Refusal('badRequest');
  const { att_skillNo: skillNo } = talent;
  if (!character.skills[skillNo]) throw new Refusal('skillFirst');
  if (character.talents[skillNo]) throw new Refusal('talentChosen');
  character.talents = { ...character.talents, [skillNo]: no };
}

/** All points come back, those of the first skill too. */
export function forgetSkills(character) {
  const used = Object.values(character.skills).reduce((sum, level) => sum + level, 0);
  if (used === 0) throw new Refusal('noSkillsLearned');
  Object.assign(character, { skills: {}, talents: {}, skillPoint: character.skillPoint + used });
}

/** In diamonds. */
export function resetPrice(now, { gameConfig }) {
  const isCheap = new Date(now).getDate() <= DISCOUNT_DAYS;
  return Math.trunc((gameConfig.resetSkillDiamondCnt * (isCheap ? DISCOUNT : 100)) / 100);
}
