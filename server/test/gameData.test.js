import assert from 'node:assert/strict';
import { test } from 'node:test';

import { GameData } from '../gameData.js';
import { Store } from '../store.js';

const CACHE_LIMIT = 409600; // the client downloads a longer document at every entry
const data = new GameData('kr', new Store());
const document = JSON.parse(JSON.stringify(data.document('http://localhost:3000')));
const numbers = (text) => text.split('|').slice(1, -1).map(Number);

test('the document fits into the cache and holds every list', () => {
  assert.ok(Buffer.byteLength(JSON.stringify(document)) < CACHE_LIMIT);
  for (const [name, value] of Object.entries(document)) if (Array.isArray(value)) assert.ok(value.length, name);
  assert.deepEqual(
    document.jobSkinList.slice(0, 8).map((skin) => [skin.js_no, skin.js_job]),
    document.jobList.map((job) => [job.j_no, job.j_no]),
  );
});

test('every record that is pointed at exists', () => {
  const has = (list, key) => new Set(document[list].map((record) => record[key]));
  const [monsters, skills, effects, chapters] = [
    has('monsterSimpleList', 'm_no'),
    has('skillList', 'skill_no'),
    has('effectList', 'effect_no'),
    has('chapterList', 'no'),
  ];
  for (const { type, effect_no: no } of document.effectList) if (!type) effects.delete(no); // fills a gap
  const items = new Set(data.items.map((item) => item.i_no));

  for (const dungeon of document.dungeonList) {
    assert.ok(!dungeon.d_isEnable || chapters.has(dungeon.d_chapter), dungeon.d_name);
    assert.ok(numbers(dungeon.d_monsters).includes(dungeon.d_boss), dungeon.d_name);
    for (const no of numbers(dungeon.d_monsters)) assert.ok(monsters.has(no), dungeon.d_name);
  }
  for (const monster of document.monsterSimpleList) {
    const { skillList, pattern } = JSON.parse(monster.m_pattern);
    for (const no of numbers(skillList)) assert.ok(skills.has(no), monster.m_name);
    for (const step of pattern.flatMap((one) => one.detail))
      if (step.skillNo) assert.ok(numbers(skillList).includes(step.skillNo), monster.m_name);
  }
  const drawn = [
    ...document.skillList.map((skill) => JSON.parse(skill.skill_effectData)),
    ...document.terrainList.map((terrain) => JSON.parse(terrain.t_effectData)),
    ...document.jobSkinList.map((skin) => skin.js_effectData.natt),
    ...document.monsterSimpleList.map((monster) => monster.m_effectData.natt),
  ];
  for (const { bulletType, bodyColor, spk, ...fx } of drawn)
    for (const [name, no] of Object.entries(fx)) assert.ok(effects.has(no), `${name} ${no}`);
  for (const { i_no, me_name } of document.magicEnchantList) assert.ok(items.has(i_no), me_name);
});

test('what lasts can be seen until it ends', () => {
  const typeOf = (no) => document.effectList[no - 1].type;
  for (const { skill_name: name, skill_effectData: effects, skill_descList: levels } of document.skillList) {
    const { mes, bodyColor } = JSON.parse(effects);
    if (mes) assert.equal(typeOf(mes), 'MES', name);
    if (levels.includes('"freezing"')) assert.ok(bodyColor, `${name}: whoever is frozen looks it`);
  }
});

test('whole screens glow and drums beat until the blow', () => {
  // They last as long as the skill says, which a faster caster would not.
  const announced = document.skillList.filter((skill) => skill.skill_targeting === 'ENTIRE' || skill.skill_no === 155);
  for (const monster of document.monsterSimpleList) {
    const skills = numbers(JSON.parse(monster.m_pattern).skillList);
    if (announced.some((skill) => skills.includes(skill.skill_no))) assert.ok(monster.m_castSpeed <= 1, monster.m_name);
  }
});

test('the English data is complete', () => {
  const english = new GameData('en', new Store());
  const texts = JSON.stringify([english.document(''), english.items, english.structures, english.notices]);
  assert.deepEqual(texts.match(/[^"]*[\u3131-\ucb4c][^"]*|undefined/g), null);
});

test('skills and talents are as many for each job, with one entry a level', () => {
  for (const { j_no } of document.jobList) {
    const own = document.skillList.filter((skill) => skill.skill_useJob === j_no);
    assert.deepEqual(own.map((skill) => skill.skill_type).sort(), [
      ...Array(4).fill('ACTIVE'),
      ...Array(4).fill('PASSIVE'),
    ]);
    assert.equal(document.attributeList.filter((talent) => talent.att_useJob === j_no).length, 8);
  }
  const fireball = document.skillList.find((skill) => skill.skill_no === 13);
  const levels = JSON.parse(fireball.skill_descList);
  assert.deepEqual(
    levels.map((entry) => entry.lv),
    [1, 2, 3, 4, 5],
  );
  assert.deepEqual([levels[2].needMana, levels[2].options[0].factor], [26, 154]);
});
