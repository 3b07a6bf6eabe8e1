import assert from 'node:assert/strict';
import { readdirSync, readFileSync } from 'node:fs';
import { test } from 'node:test';

import { MODULES } from '../sockets.js';

const read = (name) => readFileSync(new URL(`../../${name}`, import.meta.url), 'utf8');

test('every request that the game can send has an answer', () => {
  const names = [...read('constants/RequestKeys.h').matchAll(/(KEY_\w+) = "(\w+)"/g)];
  const keys = new Map(names.map(([, constant, key]) => [constant, key]));
  const senders = readdirSync(new URL('../../Classes/network/', import.meta.url))
    .filter((name) => name.endsWith('Requests.cpp'))
    .map((name) => read(`Classes/network/${name}`));
  const requests = senders.flatMap((code) => [...code.matchAll(/\("(\w+)",\s+(KEY_\w+)/g)]);
  assert.ok(requests.length > 180);
  for (const [, module, key] of requests)
    assert.equal(typeof MODULES[module]?.[keys.get(key)], 'function', `${module}/${keys.get(key)}`);
});
