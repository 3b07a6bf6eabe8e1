import { addBuff, EARLY_MS } from './buffs.js';
import { changeHp } from './health.js';
import { distance } from './path.js';
import { rollHeal } from './rules.js';
import { isAlive, nameOf } from './units.js';
import { changeMp } from './vitals.js';

const FOR_EVER = 7200; // seconds; no battle lasts longer than one hour
const ACTS_EVERY_MS = 1000;
/** Who steps off a stone counts for this long. */
const STONE_SECONDS = 1.5;
const SHORTEST_LEAP = 2;
const PORTAL = 22;
const HARMFUL = ['tileFire', 'tileBlizzard', 'tileLandslide', 'liberty'];

/**
 * What lies on the ground does this to whoever stands on it, by its option key or terrain number.
 * False says that the unit had no need of it, so that a spring is not used up.
 */
const EFFECTS = {
  tileFire: burn,
  tileLandslide: burn,
  tileBlizzard: (use) => blessOnTile(use, 'moveSpdDown', 2.5),
  liberty: ({ battle, tile, unit }) =>
    addBuff(battle, unit, tile.sender, {
      ...{ type: tile.type, no: tile.no, optionKey: 'liberty', time: STONE_SECONDS },
      ...{ tileX: tile.cells[0].x, tileY: tile.cells[0].y },
    }),
  healTotem: ({ battle, tile, unit }) => {
    const part = tile.sender
      ? rollHeal(tile.sender, tile.value, battle.random)
      : { valueType: 'normalHeal', value: tile.value };
    changeHp(battle, tile.sender, [{ unit, parts: [part] }]);
  },
  speedTotem: (use) => blessOnTile(use, 'speedTotem', 2),
  TERRAIN1: hurtOnTile,
  TERRAIN2: hurtOnTile,
  TERRAIN3: (use) => blessOnTile(use, 'moveSpdDown', 2),
  TERRAIN4: (use) => blessOnTile(use, 'moveSpdDown', 2),
  TERRAIN5: (use) => blessOnTile(use, 'dotDmgM', 4, shareOf(use.unit.maxHp, use.tile)),
  TERRAIN6: (use) => blessOnTile(use, undefined, 2.5),
  TERRAIN7: hurtOnTile,
  TERRAIN8: burn,
  TERRAIN9: throwAside,
  TERRAIN10: (use) => blessOnTile(use, 'moveSpdUp', 4),
  TERRAIN11: ({ battle, tile, unit }) => {
    if (unit.hp === unit.maxHp) return false;
    changeHp(battle, null, [{ unit, parts: [{ valueType: 'normalHeal', value: shareOf(unit.maxHp, tile) }] }]);
  },
  TERRAIN12: ({ battle, tile, unit }) => {
    if (unit.mp === unit.maxMp) return false;
    changeMp(battle, null, [{ unit, value: shareOf(unit.maxMp, tile) }]);
  },
  [`TERRAIN${PORTAL}`]: travel,
};

/** A terrain is as strong for everybody: its value is a percentage. */
const shareOf = (most, { value }) => Math.max(1, Math.round((most * value) / 100));

function burn({ battle, tile, unit }) {
  const damage = tile.type === 'TERRAIN' ? shareOf(unit.maxHp, tile) : tile.value;
  changeHp(battle, tile.sender, [{ unit, parts: [{ valueType: 'normalDmg', value: -damage }] }]);
}

/** The effect that comes with it is how the player hears and sees what hurts. */
function hurtOnTile(use) {
  blessOnTile(use, undefined, 1.5);
  burn(use);
}

function blessOnTile({ battle, tile, unit }, optionKey, time, value = tile.value) {
  addBuff(battle, unit, tile.sender, { type: tile.type, no: tile.no, optionKey, time, value, value2: tile.value2 });
}

/** The springboard throws whoever steps on it some cells away. */
function throwAside({ battle, tile, unit }) {
  const random = () => Math.round((battle.random() * 2 - 1) * tile.value);
  for (let i = 0; i < 10; i++) {
    const cell = { x: unit.x + random(), y: unit.y + random() };
    if (distance(unit, cell) < SHORTEST_LEAP || !battle.ground.isFree(cell)) continue;
    battle.place(unit, cell);
    return addBuff(battle, unit, null, { type: 'TERRAIN', no: tile.no, time: 0.5, ...cell });
  }
}

/** Portals lead from one to the next. Who arrives stands beside it, so as not to go on at once. */
function travel({ battle, tile, unit }) {
  const portals = [...battle.tiles.values()].filter(({ type, no }) => type === tile.type && no === tile.no);
  const exit = portals[(portals.indexOf(tile) + 1) % portals.length];
  const [{ x, y }] = exit.cells;
  const sides = [-1, 1].flatMap((step) => [
    { x: x + step, y },
    { x, y: y + step },
  ]);
  const cell = sides.find((side) => battle.ground.isFree(side));
  if (exit === tile || !cell) return;
  battle.place(unit, cell);
  battle.send({ type: '36', ...nameOf(unit), ...cell, valueType: 'tile', valueNo: tile.no });
}

/** Lays a tile object on its cells: {type, no, optionKey, time, value, range, cells}. */
export function layTile(battle, sender, tile) {
  const key = `${tile.type}${tile.no}_${++battle.lastTileNo}`;
  const laid = { ...tile, key, sender, endsAt: battle.now + tile.time * 1000, touched: new Map() };
  battle.tiles.set(key, laid);
  battle.send({ type: '34', tileObjectList: [tileRecord(battle, laid)] });
}

/** All cells of a kind are one thing, so that nobody feels it more often by walking on; but not what acts cell by cell. */
export function layTerrain(battle, terrainNo, cells) {
  const {
    t_value: value,
    t_range: range,
    t_interval: interval,
    t_isConsume: isConsumed,
  } = battle.data.terrains.find((one) => one.t_no === terrainNo);
  const isDivided = isConsumed || interval > 0 || terrainNo === PORTAL;
  for (const part of isDivided ? cells.map((cell) => [cell]) : [cells])
    layTile(battle, null, { type: 'TERRAIN', no: terrainNo, time: FOR_EVER, value, range, isConsumed, cells: part });
}

export function tileRecord(battle, tile, kind = 'ADD') {
  return {
    tileObjectKey: tile.key,
    kind,
    no: tile.no,
    type: tile.type,
    time: Math.max(0, (tile.endsAt - battle.now) / 1000),
    value: tile.value,
    range: tile.range,
    tileIndex: tile.index ?? 0,
    xyList: tile.cells,
    ...(tile.optionKey && { optionKey: tile.optionKey }),
    ...(tile.sender && { sendUnitType: tile.sender.type, sendUnitNo: tile.sender.no }),
  };
}

function removeTile(battle, tile) {
  battle.tiles.delete(tile.key);
  battle.send({ type: '34', tileObjectList: [tileRecord(battle, tile, 'REMOVE')] });
}

export function endTile(battle, key) {
  const tile = battle.tiles.get(key);
  if (tile && tile.endsAt - battle.now <= EARLY_MS) removeTile(battle, tile);
}

/** The owner's client reports ten times a second who stands where; each unit feels it once a second. */
export function touchTile(battle, key, units) {
  const tile = battle.tiles.get(key);
  const effect = tile && EFFECTS[tile.optionKey ?? `${tile.type}${tile.no}`];
  if (!effect) return;
  for (const unit of units) {
    if (!isAlive(unit) || !isMeantFor(tile, unit) || !isDue(tile, unit, battle.now)) continue;
    const isUsed = effect({ battle, tile, unit }) !== false;
    if (isUsed && tile.isConsumed) return removeTile(battle, tile);
  }
}

/** Fire and stones are for the other side, totems for the own one, and terrain for the characters. */
function isMeantFor({ sender, optionKey }, unit) {
  if (!sender) return unit.type === 'C';
  return HARMFUL.includes(optionKey) === (sender.isFoe !== unit.isFoe);
}

function isDue({ touched }, unit, now) {
  if (now - (touched.get(unit) ?? -Infinity) < ACTS_EVERY_MS) return false;
  touched.set(unit, now);
  return true;
}
