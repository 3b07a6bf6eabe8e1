import assert from 'node:assert/strict';
import { readFileSync } from 'node:fs';
import { test } from 'node:test';
import { drawMap, TERRAINS } from '../drawMap.js';
import { readMap } from '../maps.js';

const readData = (name) => JSON.parse(readFileSync(new URL(`../data/${name}.json`, import.meta.url), 'utf8'));
const dungeons = readData('dungeons');
const sizes = new Map(readData('monsters').map((monster) => [monster.m_no, monster.m_size]));

/** All cells that a walk from there reaches by side steps, as "x:y". */
function walkFrom(start, blocked) {
  const reached = new Set([`${start.x}:${start.y}`]);
  for (const cell of reached) {
    const [x, y] = cell.split(':').map(Number);
    for (const next of [`${x + 1}:${y}`, `${x - 1}:${y}`, `${x}:${y + 1}`, `${x}:${y - 1}`])
      if (!blocked.has(next)) reached.add(next);
  }
  return reached;
}

test('on every battlefield the party can reach each monster, and nobody can leave it', () => {
  for (const imgNo of new Set(dungeons.map((dungeon) => dungeon.d_imgNo))) {
    const { blocked, places } = readMap(imgNo);
    const reached = walkFrom(places[1][0], new Set(blocked));
    for (const letter of '12345B') assert.equal(places[letter]?.length, 1, `map ${imgNo}: ${letter}`);
    for (const [letter, cells] of Object.entries(places))
      for (const { x, y } of cells) assert.ok(reached.has(`${x}:${y}`), `map ${imgNo}: ${letter} at ${x}:${y}`);
    // The picture shows these cells, and no others.
    for (const cell of reached) {
      const [x, y] = cell.split(':').map(Number);
      assert.ok(x - y > -15 && x - y < 70 && x + y > 68 && x + y < 124, `map ${imgNo}: open at ${cell}`);
    }
  }
});

test('each kind of ground lies in some dungeon', () => {
  const enabled = dungeons.filter((dungeon) => dungeon.d_isEnable);
  const signs = new Set(enabled.flatMap((dungeon) => Object.keys(readMap(dungeon.d_imgNo).places)));
  for (const [sign, no] of Object.entries(TERRAINS)) assert.ok(signs.has(sign), `terrain ${no} lies nowhere`);
  const springs = [11, 12];
  assert.deepEqual(
    readData('terrains').map((terrain) => terrain.t_no).filter((no) => !springs.includes(no)),
    Object.values(TERRAINS).filter((no) => no > 0).sort((a, b) => a - b),
  );
});

const SAVED = {
  characterIndex: ['40:40', '41:40', '40:41', '39:40', '40:39'],
  monsterIndex: ['50:40', '60:30'],
  bossIndex: '70:40',
  blockArea: ['45:40'],
  terrainObject: [{ tNo: -1, index: '42:44' }],
};

test('a battlefield that is saved again keeps its paths and water', () => {
  const before = readFileSync(new URL('../../data/maps/1.txt', import.meta.url), 'utf8');
  const { blocked, places } = readMap(1);
  const at = (sign) => `${places[sign][0].x}:${places[sign][0].y}`;
  const saved = {
    characterIndex: [...'12345'].map(at),
    monsterIndex: [...'ab'].map(at),
    bossIndex: at('B'),
    blockArea: blocked,
  };
  const ground = (drawing) => drawing.replace(/[1-5a-dtB]/g, '.').replaceAll(':', '.');
  const after = drawMap(saved, before);
  assert.equal(ground(after), ground(before));
  assert.ok(after.match(/:/g).length > before.match(/:/g).length - 10);
  assert.ok(!/[:~]/.test(drawMap(saved)), 'a new one has none');
});

test('a battlefield on which nobody can fight is refused with its faults', () => {
  for (const [change, fault] of [
    [{}, null],
    [{ characterIndex: ['40:40', '-1:-1', '40:41', '39:40', '40:39'] }, /C2 -1:-1/],
    [{ bossIndex: '45:40' }, /Boss 45:40/],
    [{ monsterIndex: ['50:40', '50:40'] }, /M2 50:40/],
    [{ monsterIndex: ['50:40'] }, /M2/],
    [{ bossIndex: '95:68' }, /Boss 95:68/],
    [{ blockArea: ['69:40', '71:40', '70:39', '70:41'] }, /no way to Boss/],
    [{ terrainObject: [{ tNo: 13, index: '42:44' }] }, /no terrain 13/],
  ]) {
    const draw = () => drawMap({ ...SAVED, ...change });
    if (fault) assert.throws(draw, fault);
    else draw();
  }
});

/** The cells that the middle of a unit of that size cannot enter. */
function blockedFor(size, blocked) {
  const half = size >> 1;
  const all = new Set();
  for (const cell of blocked) {
    const [x, y] = cell.split(':').map(Number);
    for (let dx = -half; dx <= half; dx++) for (let dy = -half; dy <= half; dy++) all.add(`${x + dx}:${y + dy}`);
  }
  return all;
}

test('every monster has room where it stands, and all but the boss on their way to the party', () => {
  for (const { d_no: dungeon, d_imgNo: imgNo, d_boss: boss, d_monsters: monsters } of dungeons) {
    const { blocked, places } = readMap(imgNo);
    const kinds = monsters.filter((no) => no !== boss);
    const placed = ['a', 'b', 'c', 'd'].flatMap((letter, i) =>
      (places[letter] ?? []).map((cell) => ({ ...cell, size: sizes.get(kinds[i % kinds.length]) })),
    );
    placed.push({ ...places.B[0], size: sizes.get(boss), isBoss: true });
    for (const [i, unit] of placed.entries()) {
      const where = `dungeon ${dungeon}, map ${imgNo}: size ${unit.size} at ${unit.x}:${unit.y}`;
      const walls = blockedFor(unit.size, blocked);
      const reached = walkFrom(unit.isBoss ? unit : places[1][0], walls);
      assert.ok(reached.has(`${unit.x}:${unit.y}`) && !walls.has(`${unit.x}:${unit.y}`), where);
      for (const other of placed.slice(i + 1)) {
        const distance = Math.max(Math.abs(unit.x - other.x), Math.abs(unit.y - other.y));
        assert.ok(distance > (unit.size >> 1) + (other.size >> 1), `${where} stands on ${other.x}:${other.y}`);
      }
    }
  }
});
