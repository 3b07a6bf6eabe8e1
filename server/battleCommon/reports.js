import { endBuff } from '../battle/buffs.js';
import { changeHp, tickBuff } from '../battle/health.js';
import { useItem } from '../battle/items.js';
import { Pace } from '../battle/Pace.js';
import { buyRevival, countDown } from '../battle/revival.js';
import { attackSeconds, rollBlow, swingFactor } from '../battle/rules.js';
import { castSkill, landSkill, startSkill } from '../battle/skills.js';
import { endTile, touchTile } from '../battle/tiles.js';
import { isAlive, nameOf } from '../battle/units.js';
import { changeMp, silently } from '../battle/vitals.js';
import { Refusal } from '../refusal.js';
import { pick } from './fields.js';

const MAX_SWINGS = 6;
/** Of those who strike strong blows, each third one is. */
const STRONG_BLOW = 3;
/** A character may seem to stand elsewhere here after a dash or a throw that is not reported yet. */
const MAX_DRIFT = 12;
const ROAMING_HEAL = 0.1;

/** Who may report something about a unit. */
const OWN = (member, unit) => unit === member.unit;
const OWNER = (member) => member === member.battle.owner;
const RUNNER = (member, unit) => OWN(member, unit) || (OWNER(member) && unit?.isFoe);
const OWN_OR_OWNER = (member, unit) => OWN(member, unit) || OWNER(member);

const UNIT = ['unitType', 'no'];
const SKILL = ['skillType', 'skillNo', 'targetUnitType', 'targetNo', 'targetX', 'targetY'];
const LISTS = ['recUnitList', 'blastPtList', 'syncDataList'];

/**
 * What clients report, by type: who may, which members are read, and what follows. A result `toOthers` or `toAll`
 * is sent on to the party; everything else that happens goes out from where it happens.
 */
const REPORTS = {
  1: { by: OWN_OR_OWNER, fields: [...UNIT, 'x', 'y', 'targetX:x', 'targetY:y'], act: move },
  4: {
    by: OWN_OR_OWNER,
    fields: [...UNIT, 'orgAttSpd', 'forAttSpd', 'targetX', 'targetY', 'recUnitList', 'syncDataList', 'spk?'],
    act: attack,
  },
  5: { by: OWN, fields: UNIT, act: ({ battle, member, store }) => buyRevival(battle, member, store) },
  6: {
    by: OWNER,
    fields: UNIT,
    act: ({ battle, unit }) => !unit.isFoe && countDown(battle, battle.members[unit.no]),
  },
  7: { by: OWNER, fields: ['recUnitList'], act: regenerate },
  8: { by: OWN, fields: [...UNIT, 'symbolType'], act: toOthers },
  9: {
    by: OWN,
    fields: [...UNIT, 'itemSlotNo'],
    act: ({ battle, member, item, store }) => useItem(battle, member, item.itemSlotNo, store),
  },
  10: { by: OWNER, fields: ['tileImpactList'], act: touchTiles },
  11: {
    by: OWN_OR_OWNER,
    fields: [...UNIT, 'buffKey'],
    act: ({ battle, unit, item }) => endBuff(battle, unit, item.buffKey),
  },
  12: { by: OWN_OR_OWNER, fields: [...UNIT, ...SKILL, ...LISTS], act: useSkill },
  13: { by: OWN, fields: UNIT, act: () => {} },
  14: {
    by: OWNER,
    fields: [...UNIT, 'buffKey'],
    act: ({ battle, unit, item }) => tickBuff(battle, unit, item.buffKey),
  },
  15: { by: OWNER, fields: ['tileObjectKey'], act: ({ battle, item }) => endTile(battle, item.tileObjectKey) },
  16: { by: OWNER, fields: [...UNIT, 'recUnitList:aggroTable'], act: shareAggro },
  17: { by: OWN_OR_OWNER, fields: ['no', 'surren'], act: vote },
  18: { by: OWNER, fields: ['tileObjectKey', 'interval', 'duration'], act: toAll },
  20: {
    by: RUNNER,
    fields: [
      ...UNIT,
      ...['skillNo', 'beforeTargetUnitType', 'beforeTargetNo', 'nextTargetUnitType', 'nextTargetNo'],
      ...['targetX', 'targetY', 'dataList'],
    ],
    act: toOthers,
  },
  21: { by: OWNER, fields: [...UNIT, 'skillNo', 'blastPtList?', 'recUnitList?'], act: toOthers },
  38: { by: OWNER, fields: [...UNIT, 'aiTime', 'patternIndex', 'patternDetailIndex'], act: toOthers },
  39: { by: OWNER, fields: ['ct'], act: keepTime },
  syncError: {
    by: OWNER,
    fields: ['syncDataList'],
    act: ({ battle, member, item }) => battle.send({ ...item, type: '19' }, { except: member }),
  },
};

/** Acts on one report of a client. Throws a Refusal when it makes no sense or is none of its business. */
export function receiveReport(battle, member, report, store) {
  const { type } = report;
  const kind = typeof type === 'string' && Object.hasOwn(REPORTS, type) && REPORTS[type];
  if (!kind) throw new Refusal('badRequest');
  const item = pick(report, kind.fields);
  const unit = item.no === undefined ? null : battle.unit(item.unitType ?? 'C', item.no);
  if ((item.no !== undefined && !unit) || !kind.by(member, unit)) throw new Refusal('badRequest');
  const st = report.st === 1 || report.st === 2 ? report.st : 0;
  kind.act({ battle, member, unit, store, st, item: { type, st, ...item } });
}

function toOthers({ battle, member, item }) {
  battle.send(item, { except: member });
}

function toAll({ battle, item }) {
  battle.send(item);
}

/** The units of a list of hits; whoever has gone meanwhile is left out, as is who is listed twice. */
function hitUnits(battle, list = []) {
  const hits = new Map();
  for (const { recUnitType, recNo, recUnitNo = recNo, recCnt = 1 } of list) {
    const unit = battle.unit(recUnitType, recUnitNo);
    if (unit) hits.set(unit, { unit, count: recCnt });
  }
  return [...hits.values()];
}

/** A step to a neighbouring cell, or (with "st" 1) the place after a dash. */
function move(context) {
  const { battle, member, unit, item, st } = context;
  const from = { x: item.x, y: item.y };
  const to = { x: item.targetX, y: item.targetY };
  const distance = (a, b) => Math.max(Math.abs(a.x - b.x), Math.abs(a.y - b.y));
  if (!isAlive(unit)) return;
  if (!battle.ground.isOpen(to) || distance(from, to) > 1 || distance(from, unit) > MAX_DRIFT)
    return battle.putBack(unit);
  if (st !== 1 && !RUNNER(member, unit)) throw new Refusal('badRequest');
  battle.send({ ...item, result: 1 }, { except: member });
  battle.place(unit, to);
}

/** The start of a swing is shown to the others; its landing, reported by the owner's client, does the damage. */
function attack(context) {
  const { battle, member, unit, item, st } = context;
  if (!isAlive(unit)) return;
  if (st === 0) {
    if (!RUNNER(member, unit)) throw new Refusal('badRequest');
    unit.swingPace ??= new Pace((attackSeconds(unit.stats) * 1000) / 2); // half of it, since buffs may hasten
    if (!unit.swingPace.allows(battle.now)) return;
    unit.swings = Math.min(unit.swings + unit.strikes, MAX_SWINGS);
    unit.blows = Math.min(unit.blows + 1, MAX_SWINGS);
    toOthers(context);
  } else if (OWNER(member) && unit.swings > 0) {
    unit.swings -= 1;
    const isStrong = item.spk === 1 && unit.isFierce && unit.blows >= STRONG_BLOW;
    if (isStrong) unit.blows -= STRONG_BLOW;
    const blow = { factor: swingFactor(unit, isStrong) };
    const targets = hitUnits(battle, item.recUnitList).filter((hit) => hit.unit.isFoe !== unit.isFoe);
    changeHp(
      battle,
      unit,
      targets.map((hit) => ({ unit: hit.unit, parts: [rollBlow(unit, hit.unit, blow, battle.random)] })),
    );
  }
}

function useSkill(context) {
  const { battle, member, unit, item } = context;
  const isRunner = RUNNER(member, unit);
  if (!isRunner && item.skillType !== 'startSkill') throw new Refusal('badRequest');
  if (!isAlive(unit)) return;
  if (item.skillType === 'casting') {
    castSkill(battle, unit, item.skillNo, item.blastPtList, battle.unit(item.targetUnitType, item.targetNo));
    toOthers(context);
  } else if (item.skillType === 'castCancel') {
    unit.casting = 0;
    toOthers(context);
  } else if (item.skillType === 'startSkill') {
    const hits = unit.isFoe ? item.recUnitList.length : 1;
    if (OWNER(member) && startSkill(battle, unit, item.skillNo, hits)) toAll(context);
  } else {
    const target = { x: item.targetX, y: item.targetY };
    landSkill(battle, unit, item.skillNo, hitUnits(battle, item.recUnitList), item.blastPtList, target);
  }
}

/** Once a second. A monster that has long been left alone heals quickly. */
function regenerate({ battle, item }) {
  if (!battle.regeneration.allows(battle.now)) return;
  const resting = new Set(item.recUnitList.filter((entry) => entry.isRoaming === 1).map((entry) => `${entry.recNo}`));
  const units = hitUnits(battle, item.recUnitList).map((hit) => hit.unit);
  const isTired = (unit) => isAlive(unit) && unit.hp < unit.maxHp;
  const heal = (unit) =>
    unit.type === 'M' && resting.has(`${unit.no}`) ? Math.round(unit.maxHp * ROAMING_HEAL) : unit.stats.recHp;
  changeHp(
    battle,
    null,
    units.filter(isTired).map((unit) => ({ unit, parts: [silently(heal(unit))] })),
  );
  const thinking = units.filter((unit) => isAlive(unit) && unit.mp < unit.maxMp);
  changeMp(
    battle,
    null,
    thinking.map((unit) => ({ unit, value: unit.stats.recMp })),
  );
}

function touchTiles({ battle, item }) {
  for (const { tileObjectKey, recUnitList } of item.tileImpactList)
    touchTile(
      battle,
      tileObjectKey,
      hitUnits(battle, recUnitList).map((hit) => hit.unit),
    );
}

function shareAggro({ battle, member, unit, item }) {
  battle.send({ ...nameOf(unit), type: '33', recUnitList: item.recUnitList }, { except: member });
}

function vote(context) {
  const { battle, member, unit, item } = context;
  if (unit.isFoe || (item.surren === 1 && !OWN(member, unit))) throw new Refusal('badRequest');
  // Too late to take it back: the others close the battle.
  if (battle.isSurrendered) return battle.showVotes(member);
  battle.members[unit.no].vote = item.surren;
  battle.countVotes();
  context.item = { ...item, unitType: 'C' };
  toOthers(context);
}

/** The owner's clock counts, but it cannot run ahead of ours. */
function keepTime(context) {
  const { battle, item } = context;
  battle.clearTime = Math.max(battle.clearTime, Math.min(item.ct, battle.now));
  toOthers(context);
}
