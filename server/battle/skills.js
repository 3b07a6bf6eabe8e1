import { addTexts, Refusal } from '../refusal.js';
import { addBuff, purify } from './buffs.js';
import { coolDown, isCool, keyOfSkill } from './coolTimes.js';
import { addAggro, changeHp, provoke } from './health.js';
import { manaCost, rollBlow, rollHeal } from './rules.js';
import { layTile } from './tiles.js';
import { isAlive, nameOf } from './units.js';
import { changeMp } from './vitals.js';

addTexts({
  noMana: { kr: '마나가 부족해요.', en: 'Not enough mana.' },
  coolTime: { kr: '아직 사용할 수 없어요.', en: 'Not ready yet.' },
});

const MAX_PARTS = 5;
const MAX_STONES = 4;

/** What the options of a skill do, by their key. All others are lasting effects. */
const OPTIONS = {
  dmgP: hurt,
  dmgM: hurt,
  repeatDmgP: hurt,
  hpUp: heal,
  puri: ({ battle, hits, option }) => hits.forEach(({ unit }) => purify(battle, unit, option.value)),
  jump,
  summon: ({ battle, caster, option }) => battle.summon(caster, option.value),
  liberty: () => {}, // its stones lie there from the cast on
  beholder: () => {}, // lies on its victim from the cast on
  pull,
  tileFire: layTiles,
  tileBlizzard: layTiles,
  tileLandslide: layFalls,
  healTotem: layTiles,
  speedTotem: layTiles,
};

function findSkill(battle, unit, skillNo) {
  const level = unit.skills[skillNo];
  return level ? battle.data.skillAt(skillNo, level, unit.talents[skillNo]) : null;
}

/**
 * Some skills can be averted while they are cast: by standing on the stones that they lay on these cells, or by
 * getting rid of the gaze that rests on their target.
 */
export function castSkill(battle, unit, skillNo, cells, target) {
  const skill = findSkill(battle, unit, skillNo);
  if (!skill) throw new Refusal('badRequest');
  unit.casting = skillNo;
  const gaze = skill.options.find(({ key }) => key === 'beholder');
  if (gaze && target) bless({ battle, caster: unit, skill, hits: [{ unit: target }], option: gaze });
  const option = skill.options.find(({ key }) => key === 'liberty');
  const stones = option ? cells.slice(0, MAX_STONES) : [];
  for (const cell of stones) layTiles({ battle, caster: unit, skill, option, cells: [cell] });
}

/**
 * The cast is over: takes the price, or says why not. Only what was being cast can start. It lands once, once on each
 * unit that it names now, or as often as it leaps.
 */
export function startSkill(battle, unit, skillNo, hits = 1) {
  const skill = findSkill(battle, unit, skillNo);
  if (!skill || !isAlive(unit) || unit.casting !== skillNo) return false;
  unit.casting = 0;
  const cost = manaCost(unit, skill);
  if (!unit.isFoe) {
    const key = keyOfSkill(skillNo);
    if (!isCool(battle, unit, key)) return battle.refuse(battle.members[unit.no], 'coolTime');
    if (unit.mp < cost) return battle.refuse(battle.members[unit.no], 'noMana');
    coolDown(battle, unit, key, skill.coolTime);
  }
  changeMp(battle, unit, [{ unit, value: -cost }]);
  unit.landings.set(skillNo, Math.min(Math.max(hits, skill.chainLightningCnt ?? 1), MAX_PARTS));
  return true;
}

/** The skill lands on `hits`, a list of {unit, count}, and on `cells`. */
export function landSkill(battle, caster, skillNo, hits, cells, target) {
  const skill = findSkill(battle, caster, skillNo);
  const landings = caster.landings.get(skillNo);
  if (!skill || !landings) return;
  caster.landings.set(skillNo, landings - 1);
  const aimed = hits.filter(({ unit }) => isAlive(unit) && mayReach(skill, caster, unit));
  const reached = [...aimed, ...spread(battle, caster, skill, aimed)];
  for (const option of skill.options) {
    const use = { battle, caster, skill, option, cells, target, hits: reached.filter(({ unit }) => isAlive(unit)) };
    (OPTIONS[option.key] ?? bless)(use);
  }
}

function mayReach({ targetType }, caster, unit) {
  return targetType === 'ALL' || (targetType === 'ENEMY') === (caster.isFoe !== unit.isFoe);
}

/** Whoever stands close to somebody hit by a skill that spreads. */
function spread(battle, caster, skill, hits) {
  if (!skill.spread) return [];
  const isNear = (one, other) => Math.max(Math.abs(one.x - other.x), Math.abs(one.y - other.y)) <= skill.spread;
  return battle
    .units()
    .filter((unit) => isAlive(unit) && mayReach(skill, caster, unit) && !hits.some((hit) => hit.unit === unit))
    .filter((unit) => hits.some((hit) => isNear(hit.unit, unit)))
    .map((unit) => ({ unit, count: 1 }));
}

function hurt({ battle, caster, hits, option }) {
  const blow = {
    factor: (option.factor ?? 100) - (option.reduceValue ?? 0),
    flat: option.value ?? 0,
    isMagic: option.key === 'dmgM',
    addCriPer: option.addCriPer,
  };
  const changes = hits.map(({ unit, count }) => {
    const parts = Math.min(Math.max(option.repeatCnt ?? 1, count), MAX_PARTS);
    return { unit, parts: Array.from({ length: parts }, () => rollBlow(caster, unit, blow, battle.random)) };
  });
  changeHp(battle, caster, changes);
}

function heal({ battle, caster, hits, option }) {
  const changes = hits.map(({ unit }) => ({ unit, parts: [rollHeal(caster, option.value, battle.random)] }));
  changeHp(battle, caster, changes);
  if (!caster.isFoe) addAggro(battle, caster, null, option.value / 2);
}

/** Puts a lasting effect on everybody hit. The value of a stun is its chance. */
function bless({ battle, caster, skill, hits, option }) {
  if (!option.time) return;
  for (const { unit } of hits) {
    if (option.key === 'stun' && battle.random() * 100 >= option.value) continue;
    const share = option.factor ? Math.round((caster.stats.att * option.factor) / 100) : 0;
    const value = share ? Math.round((option.value ?? 0) + share) : option.value;
    addBuff(battle, unit, caster, { type: 'SKILL', no: skill.no, optionKey: option.key, time: option.time, value });
    if (option.key === 'provoke' && unit.type === 'M') provoke(battle, caster, unit);
  }
}

function layTiles({ battle, caster, skill, option, cells }) {
  const { key: optionKey, time, value, value2, range = 0 } = option;
  const open = cells.filter((cell) => battle.ground.isOpen(cell));
  if (open.length === 0) return;
  layTile(battle, caster, { type: 'SKILL', no: skill.no, optionKey, time, value, value2, range, cells: open });
}

/** Some of the cells, on each of which something comes down now and then. */
function layFalls({ battle, caster, skill, option, cells }) {
  const { key: optionKey, time, value, range, count } = option;
  const open = cells.filter((cell) => battle.ground.isOpen(cell));
  for (let i = 0; i < count && open.length > 0; i++) {
    const [cell] = open.splice(Math.floor(battle.random() * open.length), 1);
    layTile(battle, caster, { type: 'SKILL', no: skill.no, optionKey, time, value, range, cells: [cell], index: i });
  }
}

/** Drags whoever is hit to a cell beside the caster. */
function pull({ battle, caster, skill, hits: [hit], cells: [cell] }) {
  const isBeside = cell && Math.max(Math.abs(cell.x - caster.x), Math.abs(cell.y - caster.y)) <= (caster.size >> 1) + 1;
  if (!hit || !isBeside || !battle.ground.isFree(cell)) return;
  battle.place(hit.unit, cell);
  battle.send({ type: '36', ...nameOf(hit.unit), ...cell, valueType: 'skill', valueNo: skill.no });
}

function jump({ battle, caster, skill, option, cells, target }) {
  const cell = cells[0] ?? target;
  const reach = option.value + 1;
  if (!battle.ground.isOpen(cell) || Math.abs(cell.x - caster.x) > reach || Math.abs(cell.y - caster.y) > reach) return;
  battle.place(caster, cell);
  battle.send({ type: '36', ...nameOf(caster), x: cell.x, y: cell.y, valueType: 'skill', valueNo: skill.no });
}
