import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { drawMap } from './drawMap.js';

const USAGE = `node server/importMap.js FILE...
  Draws the battlefields that the game's map editor has saved, mapData_N.json, in data/maps/N.txt.`;

const files = process.argv.slice(2);
if (files.length === 0) {
  console.error(USAGE);
  process.exit(2);
}
for (const file of files) {
  try {
    const map = JSON.parse(readFileSync(file, 'utf8'));
    const drawing = new URL(`../data/maps/${Number(map.dungeon)}.txt`, import.meta.url);
    writeFileSync(drawing, drawMap(map, existsSync(drawing) ? readFileSync(drawing, 'utf8') : ''));
    console.log(`${file} is drawn in data/maps/${map.dungeon}.txt`);
  } catch (error) {
    console.error(`${file}: ${error.message}`);
    process.exitCode = 1;
  }
}
