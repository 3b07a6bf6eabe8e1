import assert from 'node:assert/strict';
import { readdirSync, readFileSync } from 'node:fs';
import { test } from 'node:test';

import { textFor } from '../refusal.js';
import '../server.js';

test('whatever a file says by name has a text in both languages', () => {
  const root = new URL('../', import.meta.url);
  const files = readdirSync(root, { recursive: true }).filter((name) => /^(?!node_modules|test).*\.js$/.test(name));
  const said = files.flatMap((file) => [
    ...readFileSync(new URL(file, root), 'utf8').matchAll(/\b(?:Refusal|textFor|said)\('(\w+)'/g),
  ]);
  assert.ok(said.length > 200);
  for (const [, name] of said)
    for (const language of ['kr', 'en']) assert.doesNotThrow(() => assert.ok(textFor(name, language)), name);
});
