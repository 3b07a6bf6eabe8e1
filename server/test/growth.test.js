import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';

import { characterDetail } from '../battle/entry.js';
import { manaCost } from '../battle/rules.js';
import { landSkill } from '../battle/skills.js';
import { characterUnit } from '../battle/units.js';
import characterInfo from '../characterInfo/requests.js';
import { sheetStats } from '../characterInfo/stats.js';
import { GameData } from '../gameData.js';
import { Store } from '../store.js';
import { ask as request, createGame, createPlayer } from '../support/directPlayer.js';

const MID_MONTH = new Date(2026, 11, 25).getTime();
const FIRST_WEEK = new Date(2026, 11, 7, 23, 59).getTime();
const [FIREBALL, ICE_CHAINS, SHARP_ICE, DEEP_CHILL] = [13, 14, 12, 11];
const BOSS_BITE = 69;
let game, player;

beforeEach(() => {
  game = createGame({ now: MID_MONTH });
  player = createPlayer(game, 'Hero', { job: 2, skills: { [FIREBALL]: 1 } });
});

const ask = (sKey, params) => request(player, characterInfo[sKey], params);

/** The character in its next battle. */
function fight() {
  const battle = game.battles.create({ dungeonNo: 1, data: game.data, fighters: [player] });
  return { battle, unit: battle.members[0].unit };
}

/** What a skill takes from the dungeon's boss. */
function strike(skillNo) {
  const { battle, unit } = fight();
  const { boss } = battle;
  unit.landings.set(skillNo, 1);
  landSkill(battle, unit, skillNo, [{ unit: boss, count: 1 }], [], null);
  return {
    damage: boss.maxHp - boss.hp,
    buffs: [...boss.buffs.values()].map(({ optionKey, time }) => [optionKey, time]),
  };
}

test('a level and a talent of a skill count in the next battle', () => {
  player.character.skillPoint = 3;
  const first = strike(FIREBALL).damage;
  const reply = ask('upgradeSkill', { skillNo: FIREBALL });
  assert.deepEqual(reply, { skillType: 'ACTIVE', skillPoint: 2, newSkillList: '|2|0|0|0|' });
  assert.ok(strike(FIREBALL).damage > first);

  assert.equal(ask('upgradeAttribute', { attNo: SHARP_ICE }), 'skillFirst');
  ask('upgradeSkill', { skillNo: ICE_CHAINS });
  const before = strike(ICE_CHAINS);
  assert.deepEqual(ask('upgradeAttribute', { attNo: SHARP_ICE }), { newAttributList: '|-1|12|-1|-1|' });
  const after = strike(ICE_CHAINS);
  assert.ok(Math.abs(after.damage / before.damage - 1.2) < 0.05, `${before.damage} became ${after.damage}`);
  assert.equal(ask('upgradeAttribute', { attNo: DEEP_CHILL }), 'talentChosen');

  player.character.talents = { [ICE_CHAINS]: DEEP_CHILL };
  assert.deepEqual([before.buffs, strike(ICE_CHAINS).buffs], [[['freezing', 1.5]], [['freezing', 2]]]);
});

test('clients hear which skills a talent has changed', () => {
  Object.assign(player.character, { skills: { [FIREBALL]: 2, [ICE_CHAINS]: 1 }, talents: { [ICE_CHAINS]: SHARP_ICE } });
  const { battle } = fight();
  const { skillList } = characterDetail(battle, battle.members[0], game.data);
  const { lv, needMana, options } = skillList[ICE_CHAINS];
  assert.deepEqual([Object.keys(skillList), lv, needMana, options[0].factor], [[`${ICE_CHAINS}`], 1, 18, 120]);
});

test('only skills of the own job are learned, up to their last level, with points', () => {
  assert.equal(ask('upgradeSkill', { skillNo: BOSS_BITE }), 'badRequest');
  assert.equal(ask('upgradeSkill', { skillNo: 5 }), 'badRequest');
  ask('upgradeSkill', { skillNo: 1 });
  assert.equal(ask('upgradeSkill', { skillNo: 1 }), 'noSkillPoints');
  player.character.skillPoint = 9;
  for (let i = 0; i < 4; i++) ask('upgradeSkill', { skillNo: 1 });
  assert.equal(ask('upgradeSkill', { skillNo: 1 }), 'skillMastered');
  assert.equal(player.character.skillPoint, 5);
});

test('a passive skill raises what it names, on the sheet as in the battle', () => {
  const numbers = () => [ask('getCharacterSkillInfo').c_hp, fight().unit.maxHp];
  const [hp] = numbers();
  ask('upgradeSkill', { skillNo: 1 });
  const raised = hp + Math.ceil(hp * 0.02);
  assert.deepEqual(numbers(), [raised, raised]);
});

test('each point put into a skill changes a number that players see, from the first levels on', () => {
  const { data } = game;
  const skillsOf = (type, ...jobs) =>
    data.skills.filter(({ skill_type, skill_useJob }) => skill_type === type && jobs.includes(skill_useJob));
  for (const { j_no: job, j_name } of data.jobs) {
    const [{ skill_no: first }] = skillsOf('ACTIVE', job);
    const numbersOf = (level, skills) => {
      const character = { ...player.character, job, level, skills: { [first]: 1, ...skills } };
      const unit = characterUnit(0, character, data);
      return [sheetStats(character, data), unit.stats.threat, manaCost(unit, data.skillAt(first, 1))];
    };
    for (const { skill_no: no, skill_name } of skillsOf('PASSIVE', 0, job))
      for (let level = 1; level <= 30; level++)
        for (let points = 1; points <= Math.min(level, 5); points++)
          assert.notDeepEqual(
            numbersOf(level, { [no]: points }),
            numbersOf(level, { [no]: points - 1 }),
            `${skill_name} ${points} of a ${j_name} at level ${level}`,
          );
  }
});

test('a single point in thrift makes each skill cheaper', () => {
  const { data } = game;
  const THRIFT = 4;
  const costFor = (job, no, skills) =>
    manaCost(characterUnit(0, { ...player.character, job, skills: { [no]: 1, ...skills } }, data), data.skillAt(no, 1));
  for (const { skill_no: no, skill_useJob: job, skill_type, skill_name } of data.skills)
    if (skill_type === 'ACTIVE' && job > 0 && costFor(job, no) > 0)
      assert.ok(costFor(job, no, { [THRIFT]: 1 }) < costFor(job, no), skill_name.en);
});

test('a reset gives all points back, for half the price in the first week of a month', () => {
  Object.assign(player.character, { skills: { [FIREBALL]: 3, 1: 2 }, talents: { [FIREBALL]: 9 }, skillPoint: 1 });
  assert.equal(ask('resetSkill', { price: 50 }), 'priceChanged');
  game.now = FIRST_WEEK;
  assert.equal(ask('resetSkill', { price: 100 }), 'priceChanged');
  player.account.diamond = 49;
  assert.equal(ask('resetSkill', { price: 50 }), 'noDiamonds');
  assert.deepEqual(player.character.talents, { [FIREBALL]: 9 });
  player.account.diamond = 60;
  assert.deepEqual(ask('resetSkill', { price: 50 }), { skillInit: 1, gold: 1000, diamond: 10, seal: 0 });
  const { skills, talents, skillPoint } = player.character;
  assert.deepEqual([skills, talents, skillPoint], [{}, {}, 6]);
});

test('a talent says in both languages by how much it changes its skill', () => {
  const numbersIn = (value) =>
    typeof value === 'object'
      ? Object.values(value).flatMap(numbersIn)
      : typeof value === 'number'
        ? [Math.abs(value)]
        : [];
  for (const language of ['kr', 'en']) {
    const data = new GameData(language, new Store());
    for (const { att_no, att_desc, att_skillNo, changes = {}, extra = {} } of data.talents) {
      const told = new Set(att_desc.match(/\d+(\.\d+)?/g).map(Number));
      assert.deepEqual(told, new Set(numbersIn([changes, extra])), `${att_no}: ${att_desc}`);
      assert.notDeepEqual(data.skillAt(att_skillNo, 3, att_no), data.skillAt(att_skillNo, 3), att_desc);
      const dealt = data.skillAt(att_skillNo, 3, att_no).options.flatMap(({ value }) => value ?? []);
      assert.ok(dealt.every(Number.isInteger), `${att_no}: ${dealt}`);
      const { options } = data.skillAt(att_skillNo, 3);
      for (const [key, change] of Object.entries(changes))
        if (typeof change === 'object')
          assert.ok(
            options.some((option) => option.key === key),
            `${att_no}: ${key}`,
          );
    }
  }
});

test('a badge is worn once it is earned, and what it gives grows with its level', () => {
  const [FIRST_STEPS, HUNTER, CHATTERBOX] = [1, 2, 14];
  const badge = (no) => ask('getBadgeList').badgeList[no - 1];
  assert.equal(ask('useBadge', { badgeNo: FIRST_STEPS }), 'badgeNotEarned');
  assert.equal(badge(CHATTERBOX).ach_desc, 'Earned by a hidden achievement.');
  player.character.achievements = { ever: { deeds: { clear: 10, chat: 100 }, announced: [], received: [] } };
  assert.deepEqual(
    ask('getBadgeList').badgeList.map(({ isComplete }) => isComplete),
    [1, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 1, 0],
  );
  assert.equal(badge(CHATTERBOX).ach_desc, 'Say 100 things in the chat');

  const { unit } = fight();
  assert.deepEqual(ask('useBadge', { badgeNo: FIRST_STEPS }), { badgeNo: FIRST_STEPS });
  assert.equal(fight().unit.maxHp, unit.maxHp, 'nothing at level 0');
  const terms = ask('getBadgeEnchantInfo', { badgeNo: FIRST_STEPS });
  assert.deepEqual(terms, {
    ...{ b_level: 0, optAbil: 5, beforeValue: 0, afterValue: 20 },
    ...{ enchantType: 'GOLD', enchantPrice: 0 },
  });
  ask('enchantBadge', { badgeNo: FIRST_STEPS });
  assert.equal(ask('enchantBadge', { badgeNo: FIRST_STEPS }).gold, 850);
  assert.equal(fight().unit.maxHp, unit.maxHp + 28);
  assert.equal(ask('enchantBadge', { badgeNo: HUNTER }), 'badgeNotEarned');
  player.account.gold = 10;
  assert.equal(ask('enchantBadge', { badgeNo: FIRST_STEPS }), 'noGold');
  player.character.badgeLevels = { [FIRST_STEPS]: 20 };
  assert.equal(ask('enchantBadge', { badgeNo: FIRST_STEPS }), 'badgeMastered');
  ask('useBadge', { badgeNo: 0 });
  assert.equal(fight().unit.maxHp, unit.maxHp);
});

test('a skin is bought once, with its present, and worn by its job only', () => {
  const [OWN, OTHER_JOBS, MIDNIGHT, BOX] = [2, 1, 18, 106];
  const owned = () => ask('getCharacterSkinList').skinNoList.map(({ skin_no: no }) => no);
  assert.deepEqual(owned(), [OWN]);
  assert.equal(ask('buyCharacterSkin', { skinNo: MIDNIGHT }), 'noDiamonds');
  assert.equal(ask('equipCharacterSkin', { skinNo: MIDNIGHT }), 'skinNotOwned');
  player.account.diamond = 500;
  assert.deepEqual(ask('buyCharacterSkin', { skinNo: MIDNIGHT }), { skinNo: MIDNIGHT, gold: 1000, diamond: 0, seal: 0 });
  assert.equal(player.goods.count(BOX), 1);
  assert.equal(ask('buyCharacterSkin', { skinNo: MIDNIGHT }), 'skinOwned');
  assert.equal(ask('equipCharacterSkin', { skinNo: OTHER_JOBS }), 'badRequest');
  ask('equipCharacterSkin', { skinNo: MIDNIGHT });
  assert.deepEqual([owned(), ask('getCharacterSkillInfo').c_jobSkin], [[OWN, MIDNIGHT], MIDNIGHT]);
});

test('players rate each other, one vote each, and the best of a job are known', () => {
  const [other, mage, newcomer] = ['Other', 'Mage', 'New'].map((name) => createPlayer(game, name, { job: 2 }));
  const { no: targetCNo } = mage.character;
  const as = (who, sKey, params) => request(who, characterInfo[sKey], { targetCNo, ...params });
  player.character.level = other.character.level = mage.character.level = 5;

  assert.equal(as(player, 'voteCharacterRate', { rate: 2 }).rate, 2);
  as(player, 'voteCharacterRate', { rate: 3 });
  as(other, 'voteCharacterRate', { rate: 4 });
  const refused = [
    [player, 6, 'badRequest'],
    [player, '5', 'badRequest'],
    [mage, 5, 'ownRating'],
    [newcomer, 5, 'lowLevel'],
  ];
  for (const [who, rate, why] of refused) assert.equal(as(who, 'voteCharacterRate', { rate }), why);

  const seen = { targetRate: 3.5, targetVoteCount: 2, myRate: 3, isMycharacter: 0, isVaild: 1 };
  assert.deepEqual(as(player, 'getCharacterRate'), seen);
  assert.deepEqual(as(mage, 'getCharacterRate'), { ...seen, myRate: 0, isMycharacter: 1 });
  assert.equal(as(newcomer, 'getCharacterRate').isVaild, 0);

  request(player, characterInfo.voteCharacterRate, { targetCNo: other.character.no, rate: 5 });
  const best = as(player, 'getTopRateCharacter', { targetJNo: 2 }).topCharacterList;
  assert.deepEqual(
    best.map(({ c_name, rateAvg, count }) => [c_name, rateAvg, count]),
    [
      ['Other', 5, 1],
      ['Mage', 3.5, 2],
    ],
  );
});
