import { distance, nextCell } from './path.js';
import { attackSeconds } from './rules.js';
import { entryOf, isAlive, nameOf } from './units.js';

const STEP_MS = 340;
/** Effects under which nobody acts. */
const PARALYSES = ['stun', 'freezing', 'nightmare'];

/** Lets those whom the server plays walk up to the nearest foe and strike it. Clients see them as other players. */
export function moveCompanions(battle) {
  const isRunning = battle.members.some((member) => member.isRunning);
  if (!isRunning || !battle.members.some((member) => member.isAi) || battle.isOver) return;
  const foes = battle.units().filter((unit) => unit.isFoe && isAlive(unit));
  for (const { unit, isAi } of battle.members) {
    const isHeld = [...unit.buffs.values()].some((buff) => PARALYSES.includes(buff.optionKey));
    if (!isAi || isHeld || !isAlive(unit) || battle.now < unit.busyUntil || foes.length === 0) continue;
    const target = foes.reduce((a, b) => (distance(b, unit) < distance(a, unit) ? b : a));
    if (distance(unit, target) <= unit.range) strike(battle, unit, target);
    else step(battle, unit, target);
  }
  battle.flush();
}

function strike(battle, unit, target) {
  const seconds = attackSeconds(unit.stats);
  unit.swings = unit.strikes;
  unit.busyUntil = battle.now + seconds * 1000;
  battle.send({
    ...{ type: '4', st: 0, ...nameOf(unit), orgAttSpd: unit.stats.attSpeed, forAttSpd: seconds },
    ...{ targetX: -1, targetY: -1, recUnitList: [entryOf(target)], syncDataList: [] },
  });
}

function step(battle, unit, target) {
  const cell = nextCell(unit, target, (one) => battle.ground.isFree(one));
  unit.busyUntil = battle.now + STEP_MS;
  if (!cell) return;
  battle.send({ type: '1', st: 2, result: 1, ...nameOf(unit), x: unit.x, y: unit.y, targetX: cell.x, targetY: cell.y });
  battle.place(unit, cell);
}
