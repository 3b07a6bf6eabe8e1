import { existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';

import { drawMap, placeOf } from './drawMap.js';

const FOLDER = new URL('../data/maps/', import.meta.url);
/** Cells of every battlefield. */
export const WIDTH = 96;
export const HEIGHT = 69;

/**
 * The battlefield of a dungeon's picture number: `blocked`, all cells that nobody can enter, as "x:y", and `places`,
 * lists of {x, y} by sign ("1" to "5", "a" to "d", "B", those of the ground). data/maps/README.md explains the drawing.
 * What the game's map editor has saved in the folder `saved` goes before it.
 */
export function readMap(imgNo, saved) {
  const file = saved && join(saved, `mapData_${Number(imgNo)}.json`);
  if (file && existsSync(file)) return parseMap(drawMap(JSON.parse(readFileSync(file, 'utf8'))));
  return parseMap(readFileSync(new URL(`${Number(imgNo)}.txt`, FOLDER), 'utf8'));
}

function parseMap(drawing) {
  const lines = drawing.split('\n');
  const map = { blocked: [], places: {} };
  for (let x = 0; x < WIDTH; ++x) {
    for (let y = 0; y < HEIGHT; ++y) {
      const { line, column } = placeOf({ x, y });
      const sign = lines[line]?.[column] ?? '#';
      if ('#~'.includes(sign)) map.blocked.push(`${x}:${y}`);
      else if (!'.:'.includes(sign)) (map.places[sign] ??= []).push({ x, y });
    }
  }
  return map;
}
