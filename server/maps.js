import { readFileSync } from 'node:fs';

const FOLDER = new URL('../data/maps/', import.meta.url);
/** Cells of every battlefield. */
export const WIDTH = 96;
export const HEIGHT = 69;

const TOP = 124;
const LEFT = 17;

/**
 * The battlefield of a dungeon's picture number: `blocked`, all cells that nobody can enter, as "x:y", and `places`,
 * lists of {x, y} by letter ("1" to "5", "a" to "d", "B", "t"). data/maps/README.md explains the drawing.
 */
export function readMap(imgNo) {
  const lines = readFileSync(new URL(`${Number(imgNo)}.txt`, FOLDER), 'utf8').split('\n');
  const map = { blocked: [], places: {} };
  for (let x = 0; x < WIDTH; ++x) {
    for (let y = 0; y < HEIGHT; ++y) {
      const sign = lines[TOP - x - y]?.[x - y + LEFT] ?? '#';
      if ('#~'.includes(sign)) map.blocked.push(`${x}:${y}`);
      else if (!'.:'.includes(sign)) (map.places[sign] ??= []).push({ x, y });
    }
  }
  return map;
}
