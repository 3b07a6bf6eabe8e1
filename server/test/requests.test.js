import assert from 'node:assert/strict';
import { test } from 'node:test';

import { MODULES } from '../sockets.js';
import { KEYS, REQUESTS } from '../support/gameSources.js';

test('every request that the game can send has an answer', () => {
  const requests = [...REQUESTS.matchAll(/\("(\w+)",\s+(KEY_\w+)/g)];
  assert.ok(requests.length > 180);
  for (const [, module, key] of requests)
    assert.equal(typeof MODULES[module]?.[KEYS.get(key)], 'function', `${module}/${KEYS.get(key)}`);
});
