import { HEIGHT, WIDTH } from '../maps.js';
import { Refusal } from '../refusal.js';

const MAX_ENTRIES = 300;

const whole = (low, high) => (value) => Number.isInteger(value) && value >= low && value <= high;
const number = (low, high) => (value) => typeof value === 'number' && value >= low && value <= high;
const oneOf =
  (...texts) =>
  (value) =>
    texts.includes(value);
const text = (value) => typeof value === 'string' && value.length <= 60;
const listOf =
  (...names) =>
  (value) =>
    Array.isArray(value) && value.length <= MAX_ENTRIES && value.every((entry) => areValid(entry, names));

const unitNo = whole(-1, 1e6);
const unitType = oneOf('C', 'M', 'none');
const aim = whole(-WIDTH, 2 * WIDTH); // an aim may lie beside the field

/** The members of clients' reports, and what each may hold. */
const FIELDS = {
  unitType: oneOf('C', 'M'),
  no: unitNo,
  x: whole(0, WIDTH - 1),
  y: whole(0, HEIGHT - 1),
  targetX: aim,
  targetY: aim,
  orgAttSpd: whole(0, 1e5),
  forAttSpd: number(-1, 60),
  spk: oneOf(1),
  skillType: oneOf('casting', 'castCancel', 'startSkill', 'endSkill'),
  skillNo: whole(0, 1e5),
  targetUnitType: unitType,
  targetNo: unitNo,
  beforeTargetUnitType: unitType,
  beforeTargetNo: unitNo,
  nextTargetUnitType: unitType,
  nextTargetNo: unitNo,
  dataList: (value) => areValid(value, ['chainLightningCnt']),
  chainLightningCnt: whole(0, 20),
  recUnitList: listOf('recUnitType', 'recNo?', 'recUnitNo?', 'recCnt?'),
  recUnitType: oneOf('C', 'M', 'none', ''),
  recNo: unitNo,
  recUnitNo: unitNo,
  recCnt: whole(1, 100),
  aggroTable: (value) =>
    value !== null &&
    typeof value === 'object' &&
    Object.values(value).every((row) => areValid(row, ['recNo', 'aggro'])),
  aggro: whole(0, 2 ** 31 - 1),
  syncDataList: listOf('unitType', 'no', 'x', 'y'),
  blastPtList: listOf('x:targetX', 'y:targetY'),
  symbolType: oneOf('go', 'stepBack', 'help', 'join', 'thanks', 'sorry', 'ready', 'okay'),
  surren: oneOf(0, 1),
  itemSlotNo: whole(-1000, 0),
  buffKey: text,
  tileObjectKey: text,
  tileImpactList: listOf('tileObjectKey', 'recUnitList'),
  interval: number(0, 60),
  duration: number(0, 60),
  aiTime: number(0, 1e6),
  patternIndex: whole(-1, 100),
  patternDetailIndex: whole(-1, 100),
  ct: whole(0, 2 ** 31 - 1),
};

/** "name?" may be missing, "name:other" is checked like `other`. */
function parse(name) {
  const isOptional = name.endsWith('?');
  const [key, like = key] = (isOptional ? name.slice(0, -1) : name).split(':');
  return { key, isOptional, isValid: FIELDS[like] };
}

function areValid(entry, names) {
  if (entry === null || typeof entry !== 'object') return false;
  return names.map(parse).every(({ key, isOptional, isValid }) => {
    return entry[key] === undefined ? isOptional : isValid(entry[key]);
  });
}

/** Clients write an empty list as null. */
function restoreLists(entry) {
  for (const [key, value] of Object.entries(entry ?? {})) {
    if (value === null && key.endsWith('List')) entry[key] = [];
    else if (typeof value === 'object') restoreLists(value);
  }
}

/** The named members of a report, all as they must be. */
export function pick(report, names) {
  restoreLists(report);
  if (!areValid(report, names)) throw new Refusal('badRequest');
  const keys = names.map((name) => parse(name).key).filter((key) => report[key] !== undefined);
  return Object.fromEntries(keys.map((key) => [key, report[key]]));
}
