import assert from 'node:assert/strict';
import { readFileSync } from 'node:fs';
import { test } from 'node:test';
import { readMap } from '../maps.js';

const dungeons = JSON.parse(readFileSync(new URL('../data/dungeons.json', import.meta.url), 'utf8'));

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
