import { readdirSync, readFileSync } from 'node:fs';

/** A file of the game, which the server's tests hold against what the server knows. */
export const read = (name) => readFileSync(new URL(`../../${name}`, import.meta.url), 'utf8');

const folder = 'Classes/network/';
const requestFiles = readdirSync(new URL(`../../${folder}`, import.meta.url)).filter((name) => /Requests\.\w+$/.test(name));
/** All that the game can ask, and the names of the requests by their constants. */
export const REQUESTS = requestFiles.map((name) => read(folder + name)).join('\n');
export const KEYS = new Map([...REQUESTS.matchAll(/(KEY_\w+) = "(\w+)"/g)].map(([, constant, key]) => [constant, key]));
