import { achievementFor, isAchieved } from '../achievement/achievements.js';
import { addTexts, Refusal, textFor } from '../refusal.js';

addTexts({
  badgeNotEarned: { kr: '아직 얻지 못한 배지예요.', en: 'You have not earned this badge yet.' },
  badgeMastered: { kr: '이미 최고 레벨인 배지예요.', en: 'This badge is already at its highest level.' },
  secretBadge: { kr: '숨은 업적을 달성하면 얻어요.', en: 'Earned by a hidden achievement.' },
});

const MAX_LEVEL = 20;
/** The first level is free; each one after it costs so much more. */
const PRICE_STEP = 150;

const levelOf = ({ badgeLevels = {} }, { b_no }) => badgeLevels[b_no] ?? 0;

/** [option number, value] at a level; `gain` is the option's number, its value at level 1 and what each level adds. */
const gainAt = ({ gain: [no, first, step] }, level) => [no, level > 0 ? first + step * (level - 1) : 0];

/** One of the badges that the player has earned. */
function findBadge(player, no, game) {
  const badge = game.data.badges.find(({ b_no }) => b_no === no);
  if (!badge || !isAchieved(badge, player, game)) throw new Refusal('badgeNotEarned');
  return badge;
}

/** What the badge that the character wears gives it. */
export function badgeGain(character, data) {
  const badge = data.badges.find(({ b_no }) => b_no === character.badge);
  const level = badge && levelOf(character, badge);
  return level ? gainAt(badge, level) : null;
}

/** The badge that the character wears, as its sheet tells it. */
export function wornBadgeRecord(character, data) {
  const badge = data.badges.find(({ b_no }) => b_no === character.badge);
  if (!badge) return {};
  const [b_optAbil, b_optValue] = gainAt(badge, levelOf(character, badge));
  return { b_level: levelOf(character, badge), b_name: badge.b_name, b_optAbil, b_optValue };
}

/** How to earn a hidden one is told once it is done. */
export function badgeList(player, game) {
  const { character } = player;
  const { data, language } = game;
  return data.badges.map((badge) => {
    const [optionNo, value] = gainAt(badge, levelOf(character, badge));
    const achievement = achievementFor(badge, character, data);
    const isComplete = isAchieved(badge, player, game);
    const isSecret = achievement.ach_type === 'HIDDEN' && !isComplete;
    return {
      ...{ b_no: badge.b_no, b_name: badge.b_name, b_level: levelOf(character, badge) },
      ...{ b_optAbil: optionNo, b_optValue: value, isComplete: isComplete ? 1 : 0 },
      ach_desc: isSecret ? textFor('secretBadge', language) : achievement.ach_desc,
    };
  });
}

/** 0 takes the badge off. */
export function wearBadge(player, no, game) {
  player.character.badge = no === 0 ? 0 : findBadge(player, no, game).b_no;
}

export function upgradeTerms(player, no, game) {
  const badge = findBadge(player, no, game);
  const level = levelOf(player.character, badge);
  const [optAbil, beforeValue] = gainAt(badge, level);
  const [, afterValue] = gainAt(badge, Math.min(level + 1, MAX_LEVEL));
  const enchantPrice = level < MAX_LEVEL ? PRICE_STEP * level : 0;
  return { b_level: level, optAbil, beforeValue, afterValue, enchantType: 'GOLD', enchantPrice };
}

export function upgradeBadge(goods, no, game) {
  const { character } = goods;
  const { b_level: level, enchantType, enchantPrice } = upgradeTerms(goods, no, game);
  if (level >= MAX_LEVEL) throw new Refusal('badgeMastered');
  goods.pay(enchantPrice, enchantType);
  character.badgeLevels = { ...character.badgeLevels, [no]: level + 1 };
}
