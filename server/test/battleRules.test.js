import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';

import { Battles } from '../battle/Battles.js';
import { addBuff } from '../battle/buffs.js';
import { characterDetail } from '../battle/entry.js';
import { changeHp } from '../battle/health.js';
import { quickSlots } from '../battle/items.js';
import { layTerrain } from '../battle/tiles.js';
import { receiveReport } from '../battleCommon/reports.js';
import battleCommon from '../battleCommon/requests.js';
import { newCharacter } from '../characterInfo/characters.js';
import { GameData } from '../gameData.js';
import { Store } from '../store.js';

const PRIEST = 3;
const HEALING_LIGHT = 21;
const HOLY_SHIELD = 24;
const BOSS = 21;
const data = new GameData('en', new Store());
let now, store, battles, battle, heroes;

beforeEach(() => {
  now = 5000;
  store = new Store();
  battles = new Battles(store, { clock: () => now, random: () => 0.5 });
});

/** A battle of priests (or others) who know two skills; the first of them owns the room. */
function begin(count, options, job = PRIEST) {
  const fighters = Array.from({ length: count }, (_, i) => {
    const skills = { [HEALING_LIGHT]: 1, [HOLY_SHIELD]: 2 };
    const character = newCharacter({ no: i + 1, slotNo: 1, name: `Hero${i}`, job, skills, isNew: false });
    const account = { no: 10 + i, diamond: 6, gold: 0, characters: [character] };
    return { account, character, player: { account, data, language: 'en', inbox: [], send: keep } };
  });
  battle = battles.create({ dungeonNo: 1, data, fighters, ...options });
  heroes = battle.members;
  for (const member of heroes) Object.assign(member, { hasDetail: true, isRunning: true });
}

function keep(message) {
  this.inbox.push(...(message.mq ?? [message]));
}

/** What the member has been told since it was last asked. */
function news(member, ...types) {
  battle.flush();
  const items = member.player.inbox.splice(0);
  return types.length ? items.filter((item) => types.includes(item.type)) : items;
}

const report = (member, type, st, fields) => receiveReport(battle, member, { type, st, ...fields }, store);
const idOf = ({ type, no }) => ({ unitType: type, no });
const hurt = (unit, value) => changeHp(battle, null, [{ unit, parts: [{ valueType: 'normalDmg', value: -value }] }]);

function cast(member, skillNo, target, { hits = [target], skillType } = {}) {
  const recUnitList = hits.map(({ type, no }) => ({ recUnitType: type, recNo: no }));
  const aim = { targetUnitType: target.type, targetNo: target.no, targetX: -1, targetY: -1 };
  const use = { ...idOf(member.unit), skillNo, ...aim, recUnitList, blastPtList: null, syncDataList: null };
  const steps = { casting: [member, 0], startSkill: [battle.owner, 1], endSkill: [member, 2] };
  for (const [step, [by, st]] of Object.entries(steps))
    if (!skillType || skillType === step) report(by, '12', st, { ...use, skillType: step });
}

test('the dead count down to their start, or pay to get up where they lie', () => {
  begin(1);
  const [{ unit, account }] = heroes;
  const start = battle.startCell(0);
  const walk = { ...idOf(unit), x: unit.x, y: unit.y, targetX: unit.x + 1, targetY: unit.y };
  report(heroes[0], '1', 2, walk);
  hurt(unit, 9999);
  assert.deepEqual(
    news(heroes[0], '3', '25').map(({ type, count }) => [type, count]),
    [
      ['3', undefined],
      ['25', 10],
    ],
  );
  for (let i = 0; i < 10; i++) {
    now += 1000;
    for (let twice = 0; twice < 2; twice++) report(heroes[0], '6', 1, idOf(unit));
    if (i < 9)
      assert.deepEqual(
        news(heroes[0]).map((item) => item.count),
        [9 - i],
      );
  }
  const [back] = news(heroes[0], '24');
  assert.deepEqual([back.x, back.y, unit.hp], [start.x, start.y, Math.round(unit.maxHp * 0.6)]);

  report(heroes[0], '1', 2, walk);
  hurt(unit, 9999);
  assert.equal(news(heroes[0], '25')[0].count, 13, 'dying again takes longer');
  report(heroes[0], '5', 1, idOf(unit));
  const [wallet, up] = news(heroes[0], '28', '24');
  assert.deepEqual([wallet.value, account.diamond, up.x, unit.hp], [1, 1, start.x + 1, unit.maxHp]);
  hurt(unit, 9999);
  news(heroes[0]);
  report(heroes[0], '5', 1, idOf(unit));
  assert.deepEqual(
    news(heroes[0]).map(({ type, msg }) => [type, msg]),
    [['26', 'Not enough diamonds.']],
  );

  now += 3500;
  battle.catchUp();
  assert.equal(news(heroes[0], '25').length, 1, 'the count goes on when the owner is silent');
});

test('a skill costs mana, has to cool down, and strikes once and only whom it is meant for', () => {
  begin(2);
  const [owner, healer] = heroes;
  hurt(owner.unit, 100);
  news(owner);
  const mana = healer.unit.mp;
  cast(healer, HEALING_LIGHT, owner.unit, { hits: [owner.unit, battle.boss] });
  const told = news(owner).map(({ type, skillType }) => skillType ?? type);
  assert.deepEqual(told, ['casting', '23', 'startSkill', '22', '32']);
  assert.deepEqual([owner.unit.hp, healer.unit.mp], [owner.unit.maxHp - 40, mana - 18]);
  cast(healer, HEALING_LIGHT, owner.unit, { skillType: 'endSkill' });
  assert.deepEqual(news(owner), []);
  news(healer);
  cast(healer, HEALING_LIGHT, owner.unit);
  assert.equal(news(healer, '26')[0].msg, 'Not ready yet.');
  now += 3000;
  healer.unit.mp = 3;
  cast(healer, HEALING_LIGHT, owner.unit);
  assert.equal(news(healer, '26')[0].msg, 'Not enough mana.');
  assert.equal(owner.unit.hp, owner.unit.maxHp - 40);
});

test('potions of one kind rest together, also for who comes back, and death ends all rest', () => {
  begin(1);
  const [member] = heroes;
  const { unit, character } = member;
  const [SMALL, LARGE, MANA] = [51, 52, 53];
  character.items = [SMALL, LARGE, MANA].map((no, i) => ({ rNo: i, no, count: 5, slotNo: -100 - i }));
  member.items = quickSlots(character);
  const drink = () => {
    for (const { slotNo } of member.items) report(member, '9', 1, { ...idOf(unit), itemSlotNo: slotNo });
    return news(member, '9').map((item) => item.itemSlotNo);
  };
  assert.deepEqual(drink(), [-100, -102]);
  cast(member, HOLY_SHIELD, unit);
  const resting = () => characterDetail(battle, member, data).coolTimeInfo.map((record) => record.coolTimeKey);
  assert.deepEqual(resting(), ['-100', '-101', '-102', `SKILL${HOLY_SHIELD}`]);
  hurt(unit, 9999);
  assert.deepEqual(resting(), []);
  report(member, '5', 1, idOf(unit));
  assert.deepEqual(drink(), [-100, -102]);
});

/** What the texts of potions and runes promise somebody who can have 2000 of everything. */
const PROMISES = [
  [/restores (\d+) (health|mana)/i, ([value, of]) => ({ [of]: value })],
  [/restores (\d+)% of your (health|mana)/i, ([share, of]) => ({ [of]: share * 20 })],
  [/raises attack by (\d+)% for (\d+) seconds/i, ([value, time]) => ({ attPer: [value, time] })],
  [/raises movement speed by (\d+)% for (\d+) seconds/i, ([value, time]) => ({ moveSpdUp: [value, time] })],
  [/absorbs damage of (\d+)% of your health for (\d+) seconds/i, ([share, time]) => ({ shield: [share * 20, time] })],
];
const promisesOf = (text) =>
  PROMISES.map(([pattern, read]) => [text.match(pattern), read])
    .filter(([match]) => match)
    .map(([match, read]) => read(match.slice(1).map((word) => (/\d/.test(word) ? Number(word) : word))));

test('potions and runes do what they say; a rune is never used up, and rests less when it is enchanted', () => {
  const usable = data.items.filter((kind) => kind.i_type === 'USE' || kind.i_part === 'RUNE');
  assert.deepEqual(new Set(usable.filter((kind) => kind.i_part === 'RUNE').map((kind) => kind.i_grade)).size, 5);
  for (const { i_no: no, i_name: name, i_part: part, i_desc, i_baseAbil: rest } of usable) {
    begin(1);
    const [member] = heroes;
    const { unit, character } = member;
    const isRune = part === 'RUNE';
    const item = { rNo: 1, no, count: 1, slotNo: isRune ? -9 : -100, ...(isRune && { enchant: 4 }) };
    character.items = [item];
    member.items = quickSlots(character);
    Object.assign(unit, { maxHp: 2000, hp: 1000, maxMp: 2000, mp: 1000 });
    const use = () => report(member, '9', 1, { ...idOf(unit), itemSlotNo: item.slotNo });
    use();
    const gains = { health: unit.hp - 1000, mana: unit.mp - 1000 };
    for (const { optionKey, value, time } of unit.buffs.values()) gains[optionKey] = [value, time];
    assert.deepEqual(gains, Object.assign({ health: 0, mana: 0 }, ...promisesOf(i_desc.desc)), name);
    assert.equal(character.items.length, isRune ? 1 : 0, name);

    const [{ coolTimeKey, coolTime }] = characterDetail(battle, member, data).coolTimeInfo;
    assert.equal(coolTimeKey, `${item.slotNo}`);
    assert.equal(coolTime, isRune ? rest - 4 : i_desc.coolTime, name);
    news(member);
    use();
    assert.deepEqual(news(member), [], `${name} rests`);
    now += coolTime * 1000;
    use();
    assert.equal(news(member, '9').length, isRune ? 1 : 0, name);
  }
});

test('lasting effects protect, hurt once a second, and end in time', () => {
  begin(1);
  const [member] = heroes;
  const { unit } = member;
  cast(member, HOLY_SHIELD, unit);
  const [{ recUnitList }] = news(member, '29');
  const { buffKey, time, isBuff } = recUnitList[0].buffInfo;
  assert.deepEqual([time, isBuff], [10, 1]);
  hurt(unit, 100);
  assert.equal(unit.hp, unit.maxHp);
  report(member, '11', 1, { ...idOf(unit), buffKey });
  assert.equal(news(member, '29')[0].recUnitList[0].buffInfo.kind, 'ADD', 'not yet over');
  hurt(unit, 50);
  assert.equal(unit.hp, unit.maxHp - 30);
  assert.equal(news(member, '29')[0].recUnitList[0].buffInfo.kind, 'REMOVE', 'used up');

  const { boss } = battle;
  addBuff(battle, boss, unit, { type: 'SKILL', no: 30, optionKey: 'dotDmgP', time: 6, value: 10 });
  const poison = { ...idOf(boss), buffKey: 'SKILL30_dotDmgP' };
  for (let i = 0; i < 100; i++) report(member, '14', 1, poison);
  assert.ok(boss.hp >= boss.maxHp - 30, 'no faster than the clock');
  const { hp } = boss;
  now += 5500;
  report(member, '14', 1, poison);
  assert.equal(boss.hp, hp - 10);
  report(member, '11', 1, poison);
  assert.equal(boss.buffs.size, 0);

  const { maxHp } = unit;
  addBuff(battle, unit, unit, { type: 'SKILL', no: 63, optionKey: 'addHp', time: 15, value: 10 });
  assert.equal(unit.maxHp, Math.round(maxHp * 1.1));
  now += 19000;
  battle.catchUp();
  assert.equal(unit.maxHp, maxHp, 'ends without the owner, too');
});

test('whatever talents make of a number, nobody is left with a part of a hit point', () => {
  begin(1);
  const { unit } = heroes[0];
  const { boss } = battle;
  addBuff(battle, boss, unit, { type: 'SKILL', no: 16, optionKey: 'dotDmgM', time: 6, value: 14.4 });
  report(heroes[0], '14', 1, { ...idOf(boss), buffKey: 'SKILL16_dotDmgM' });
  assert.equal(boss.hp, boss.maxHp - 14);
  addBuff(battle, unit, unit, { type: 'SKILL', no: 24, optionKey: 'shield', time: 10, value: 10.5 });
  hurt(unit, 12);
  assert.equal(unit.hp % 1, 0);
  const parts = news(heroes[0], '22').flatMap(({ recUnitList }) => recUnitList[0].valueList);
  assert.deepEqual(
    parts.map(({ value }) => value % 1 || 0),
    [0, 0],
  );
});

test('everybody sees whom a taunted monster turns on', () => {
  const TAUNT = 7;
  begin(2);
  const [knight] = heroes;
  Object.assign(knight.unit.skills, { [TAUNT]: 1 });
  cast(knight, TAUNT, battle.boss);
  for (const member of heroes) {
    const [{ recUnitList }] = news(member, '32');
    const [{ recNo, targetUnitNo, isEffect }] = recUnitList;
    assert.deepEqual([recNo, targetUnitNo, isEffect], [knight.slot, battle.boss.no, 1]);
  }
});

test('a spring waits for somebody who needs it', () => {
  begin(1);
  const [{ unit }] = heroes;
  const spring = [...battle.tiles.values()].find((tile) => tile.no === 11);
  const recUnitList = [{ recUnitType: 'C', recNo: 0 }];
  const touch = () => report(heroes[0], '10', 1, { tileImpactList: [{ tileObjectKey: spring.key, recUnitList }] });
  touch();
  assert.ok(battle.tiles.has(spring.key));
  hurt(unit, 100);
  now += 1000;
  touch();
  const [gone] = news(heroes[0], '34');
  assert.deepEqual(
    [unit.hp, gone.tileObjectList[0].kind],
    [Math.min(unit.maxHp, unit.maxHp - 100 + Math.round(unit.maxHp * 0.4)), 'REMOVE'],
  );
});

test('a portal leads beside the next one, and one alone leads nowhere', () => {
  begin(1);
  const [{ unit }] = heroes;
  const at = { x: unit.x, y: unit.y };
  const exit = { x: at.x + 8, y: at.y };
  const recUnitList = [{ recUnitType: 'C', recNo: 0 }];
  layTerrain(battle, 22, [at]);
  const [{ key }] = [...battle.tiles.values()].slice(-1);
  const touch = () => report(heroes[0], '10', 1, { tileImpactList: [{ tileObjectKey: key, recUnitList }] });
  touch();
  assert.deepEqual([unit.x, unit.y, news(heroes[0], '36')], [at.x, at.y, []]);
  layTerrain(battle, 22, [exit]);
  now += 1000;
  touch();
  const [{ x, y, valueType }] = news(heroes[0], '36');
  assert.deepEqual([x, y, valueType], [unit.x, unit.y, 'tile']);
  assert.equal(Math.abs(x - exit.x) + Math.abs(y - exit.y), 1);
});

test('the owner hands the monsters on, and two of three votes give up', () => {
  begin(3);
  const [first, second, third] = heroes;
  battles.disconnect(first.player);
  assert.equal(battle.owner, second);
  const [alert] = news(third).filter((message) => message.sKey === 'battleDisconnectAlert');
  assert.deepEqual(
    alert.roomInfo.userList.map((user) => user.owner),
    [0, 1, 0],
  );
  first.player = { account: first.account, data, language: 'en', inbox: [], send: keep };

  const vote = (member, by, surren) => report(by, '17', 2, { unitType: 'character', no: member.slot, surren });
  assert.throws(() => vote(first, third, 1), 'nobody votes for another');
  vote(first, first, 1);
  assert.equal(battle.isOver, false);
  vote(first, second, 0);
  vote(third, third, 1);
  assert.equal(battle.isOver, false, 'the owner has taken the first vote back');
  vote(second, second, 1);
  assert.equal(battles.finish(battle).outcome, 'GIVEUP');
  assert.equal(heroes[0].character.exp, 0);

  begin(1);
  hurt(battle.unit('M', BOSS), 99999);
  assert.equal(battles.finish(battle).outcome, 'CLEAR');
});

test('a client that has miscounted the votes hears how they stand', () => {
  begin(2);
  const [owner, friend] = heroes;
  const vote = (member, by, surren) => report(by, '17', 2, { unitType: 'C', no: member.slot, surren });
  const votes = (member) => news(member, '17').map(({ no, surren }) => [no, surren]);
  vote(owner, owner, 1);
  const { player } = owner;
  battles.disconnect(player);
  owner.player = player;
  vote(friend, friend, 1);
  news(friend);
  const close = () => battleCommon.dungeonClear(friend.player, { roomNo: battle.no }, { battles, store });
  assert.throws(close, { textName: 'badRequest' });
  assert.deepEqual(votes(friend), [
    [0, 0],
    [1, 1],
  ]);

  vote(owner, owner, 1);
  news(friend);
  vote(owner, friend, 0);
  assert.deepEqual(
    votes(friend),
    [
      [0, 1],
      [1, 1],
    ],
    'too late to take them back',
  );
});

test('a hot time brings more of what its day is for', () => {
  const rewardOn = (day, hour) => {
    begin(1);
    now = new Date(2026, 11, day, hour).getTime();
    hurt(battle.unit('M', BOSS), 99999);
    const [{ gold, exp, items }] = battles.finish(battle).entries;
    return { gold, exp, hasCrystal: items.some(({ no }) => [313, 319, 326].includes(no)) };
  };
  const [thursday, friday, saturday] = [24, 25, 26];
  const usual = rewardOn(thursday, 11);
  const { gold, exp } = usual;
  assert.deepEqual(rewardOn(thursday, 12), { ...usual, gold: Math.round(gold * 1.5) });
  assert.deepEqual(rewardOn(friday, 20), { ...usual, hasCrystal: true });
  assert.deepEqual(rewardOn(saturday, 21), { ...usual, exp: Math.round(exp * 1.5) });
  assert.deepEqual(rewardOn(saturday, 22), usual);
});

test('an altar gives honor, more of it to those who stayed alive', () => {
  begin(2, { kind: { isAltar: true } });
  hurt(heroes[1].unit, 1e6);
  hurt(battle.boss, 1e6);
  const { outcome, entries } = battles.finish(battle);
  assert.equal(outcome, 'CLEAR');
  const sum = ({ honor }) => Object.values(honor).reduce((a, b) => a + b, 0);
  assert.deepEqual(
    heroes.map(({ character }) => character.honorPoint),
    entries.map(sum),
  );
  assert.ok(sum(entries[0]) > sum(entries[1]) && entries[0].gold === 0);
});

test('the arena is won when the last opponent falls, and its ladder is climbed by winning on', () => {
  const fight = (winner) => {
    const opponents = [1, 2].map((no) => {
      const character = newCharacter({ no: 90 + no, name: `Foe${no}`, job: 1, skills: {} });
      return { account: { no: 80 + no, characters: [character] }, character };
    });
    begin(1, { kind: { isArena: true }, opponents });
    heroes[0].character.arena = winner;
    const [one, other] = battle.opponents.map(({ unit }) => unit);
    hurt(one, 1e6);
    assert.equal(battle.isOver, false);
    hurt(winner ? other : heroes[0].unit, 1e6);
    assert.equal(battle.isOver, true);
    return battles.finish(battle).ladder;
  };
  const [won, , foe] = fight({ point: 100, wins: 2, played: 5, won: 3 });
  assert.deepEqual([won.isWin, won.c_arenaPoint, won.addArenaPoint, won.wins, foe.isWin], [1, 100, 24, 3, 0]);
  assert.deepEqual(heroes[0].character.arena, { point: 124, wins: 3, played: 6, won: 4 });
  const [lost] = fight(undefined);
  assert.deepEqual([lost.isWin, lost.addArenaPoint], [0, 0], 'nobody falls below 0');
});

test('a boss that unleashes its power lays stones, and strikes whom it names at the end', () => {
  begin(2, { dungeonNo: 9 });
  const [owner, friend] = heroes;
  const { boss } = battle;
  const use = { ...idOf(boss), skillNo: 155, targetUnitType: 'none', targetNo: -1, targetX: -1, targetY: -1 };
  const cells = [-5, 5].map((step) => ({ x: boss.x + step, y: boss.y })).filter((cell) => battle.ground.isOpen(cell));
  const send = (skillType, st, recUnitList, blastPtList = []) =>
    report(owner, '12', st, { ...use, skillType, recUnitList, blastPtList, syncDataList: [] });
  send('casting', 2, [], cells);
  const stones = news(friend, '34').flatMap((item) => item.tileObjectList);
  assert.deepEqual(
    stones.map((stone) => [stone.optionKey, stone.xyList]),
    cells.map((cell) => ['liberty', [cell]]),
  );
  const touch = { tileObjectKey: stones[0].tileObjectKey, recUnitList: [{ recUnitType: 'C', recNo: 1 }] };
  report(owner, '10', 0, { tileImpactList: [touch] });
  const [{ recUnitList }] = news(friend, '29');
  assert.deepEqual([recUnitList[0].buffInfo.tileX, recUnitList[0].buffInfo.tileY], [cells[0].x, cells[0].y]);

  send('startSkill', 1, [0, 1].map((recUnitNo) => ({ recUnitType: 'C', recUnitNo })));
  for (const recNo of [0, 1, 1]) send('endSkill', 2, [{ recUnitType: 'C', recNo }]);
  assert.equal(news(friend, '22').length, 2, 'each of them once');
});

/** What the owner's client reports of a boss's skill, from its cast to its landing. */
function useBossSkill(skillNo, target, blastPtList = []) {
  const aim = { targetUnitType: target.type, targetNo: target.no, targetX: target.x, targetY: target.y };
  const recUnitList = [{ recUnitType: target.type, recNo: target.no }];
  const use = { ...idOf(battle.boss), skillNo, ...aim, recUnitList, blastPtList, syncDataList: [] };
  for (const [st, skillType] of ['casting', 'startSkill', 'endSkill'].entries())
    report(battle.owner, '12', st, { ...use, skillType });
}

test('bosses lay their eyes on somebody, drag them along, and let ice fall', () => {
  const [REED_SNARE, AVALANCHE, STONE_GAZE] = [91, 117, 124];
  begin(1, { dungeonNo: 6 });
  const buffs = () => [...heroes[0].unit.buffs.values()].map(({ optionKey }) => optionKey);
  useBossSkill(STONE_GAZE, heroes[0].unit);
  assert.deepEqual(buffs(), ['beholder', 'stun']);

  begin(1, { dungeonNo: 4 });
  const [{ unit }] = heroes;
  const { boss, ground } = battle;
  const start = [unit.x, unit.y];
  useBossSkill(REED_SNARE, unit, [{ x: boss.x + 5, y: boss.y }]);
  assert.deepEqual([unit.x, unit.y], start, 'only to her side');
  const beside = [-2, 2].map((x) => ({ x: boss.x + x, y: boss.y })).find((cell) => ground.isFree(cell));
  useBossSkill(REED_SNARE, unit, [beside]);
  const [{ x, y }] = news(heroes[0], '36');
  assert.deepEqual([x, y, unit.x, unit.y], [beside.x, beside.y, beside.x, beside.y]);

  begin(1, { dungeonNo: 11 });
  const cells = [0, 1, 2].map((step) => ({ x: heroes[0].unit.x + step, y: heroes[0].unit.y }));
  useBossSkill(AVALANCHE, heroes[0].unit, cells);
  const falls = news(heroes[0], '34').flatMap((item) => item.tileObjectList);
  assert.deepEqual(new Set(falls.map(({ xyList: [cell] }) => cell.x)), new Set(cells.map((cell) => cell.x)));
});

test('a priest frees a friend from what was done to them, not from the ground on which they stand', () => {
  const [PURIFY, FROST_NOVA, THIN_ICE] = [23, 113, 3];
  begin(2, { dungeonNo: 11 });
  const [priest, { unit }] = heroes;
  priest.unit.skills[PURIFY] = 1;
  unit.hp = unit.maxHp = 2000;
  const ice = [...battle.tiles.values()].find((tile) => tile.no === THIN_ICE);
  const recUnitList = [{ recUnitType: 'C', recNo: unit.no }];
  report(priest, '10', 1, { tileImpactList: [{ tileObjectKey: ice.key, recUnitList }] });
  useBossSkill(FROST_NOVA, unit);
  const buffs = () => [...unit.buffs.values()].map(({ optionKey }) => optionKey);
  assert.deepEqual(buffs(), ['moveSpdDown', 'freezing']);
  cast(priest, PURIFY, unit);
  assert.deepEqual(buffs(), ['moveSpdDown']);
});

test('a berserker strikes each third blow with all his strength, whatever his client says', () => {
  const BERSERKER = 5;
  begin(1, {}, BERSERKER);
  const [member] = heroes;
  const { boss } = battle;
  const swing = { orgAttSpd: 100, forAttSpd: 1, targetX: -1, targetY: -1, syncDataList: [], spk: 1 };
  const strike = () => {
    now += 2000;
    const { hp } = boss;
    const recUnitList = [{ recUnitType: 'M', recNo: boss.no }];
    for (const st of [0, 1]) report(member, '4', st, { ...idOf(member.unit), ...swing, recUnitList });
    return hp - boss.hp;
  };
  const [first, second, third, fourth] = [strike(), strike(), strike(), strike()];
  assert.deepEqual([second, fourth], [first, first]);
  assert.ok(third > first * 1.4);
  hurt(member.unit, member.unit.hp / 2);
  assert.ok([strike(), strike()][1] > third, 'wounds make him fierce');
  assert.equal(characterDetail(battle, member, data).skillAddEffect[0].optionKey, 'triAtk');
});

test('a boss calls its minions, who are there for everybody', () => {
  begin(2, { dungeonNo: 3 });
  const before = battle.monsters.size;
  const { boss } = battle;
  const use = { ...idOf(boss), skillNo: 159, targetUnitType: 'none', targetNo: -1, targetX: boss.x, targetY: boss.y };
  const lists = { recUnitList: [], blastPtList: [], syncDataList: [] };
  for (const [st, skillType] of ['casting', 'startSkill', 'endSkill'].entries())
    report(heroes[0], '12', st, { ...use, ...lists, skillType });
  const records = news(heroes[1], '42').flatMap((item) => Object.values(item.monsterData));
  assert.deepEqual([records.length, battle.monsters.size, records[0].isSummon], [2, before + 2, 1]);
});

test('who runs from a battle falls, and nobody waits for him', () => {
  const character = newCharacter({ no: 91, name: 'Foe', job: 1, skills: {} });
  begin(2, { kind: { isArena: true }, opponents: [{ account: { no: 81, characters: [character] }, character }] });
  const [runner, friend] = heroes;
  battles.leave(runner.account);
  const told = news(friend).map((item) => item.type ?? item.sKey);
  assert.ok(told.indexOf('3') >= 0 && told.indexOf('3') < told.indexOf('exitBattleEscapeAlert'), `${told}`);
  assert.equal(battle.isOver, false);
  const [opponent] = battle.opponents;
  report(friend, '38', 0, { unitType: 'M', no: opponent.slot, aiTime: 1, patternIndex: -1, patternDetailIndex: -1 });
  hurt(friend.unit, 1e6);
  assert.equal(battles.finish(battle).outcome, 'FAIL');

  begin(2);
  hurt(heroes[0].unit, 1e6);
  battles.leave(heroes[0].account);
  now += 60000;
  battle.catchUp();
  assert.equal(heroes[0].unit.hp, 0, 'he does not get up again');
});

test('who runs from a battle has no part in its victory', () => {
  const winWithoutRunner = (options) => {
    begin(2, options);
    for (const { character } of heroes) character.arena = { point: 100, wins: 2, played: 5, won: 3 };
    battles.leave(heroes[0].account);
    for (const foe of [...battle.monsters.values()]) hurt(foe, 1e6);
    return battles.finish(battle);
  };
  winWithoutRunner();
  const paid = heroes.map(({ account, character }) => [account.gold, character.exp, character.items.length]);
  assert.deepEqual(paid[0], [0, 0, 0]);
  assert.ok(paid[1].every((amount) => amount > 0));

  const character = newCharacter({ no: 91, name: 'Foe', job: 1, skills: {} });
  const opponents = [{ account: { no: 81, characters: [character] }, character }];
  const { ladder } = winWithoutRunner({ kind: { isArena: true }, opponents });
  assert.deepEqual(ladder.map(({ isWin }) => isWin), [0, 1, 0]);
  assert.deepEqual(heroes[0].character.arena, { point: 88, wins: 0, played: 6, won: 3 });
  assert.deepEqual(heroes[1].character.arena, { point: 124, wins: 3, played: 6, won: 4 });
});

test('votes that have closed the battle count, even if a voter is gone at the end', () => {
  begin(3);
  for (const member of heroes.slice(0, 2)) report(member, '17', 2, { unitType: 'C', no: member.slot, surren: 1 });
  battles.disconnect(heroes[1].player);
  assert.equal(battle.outcome, 'GIVEUP');
});
