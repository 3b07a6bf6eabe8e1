import assert from 'node:assert/strict';
import { readdirSync, readFileSync } from 'node:fs';
import { test } from 'node:test';

const ROOT = new URL('../', import.meta.url);
const IMPORT = /^(?:import|export)\b[^;']*'(\.[^']+)'/gm;

test('no file depends on itself, whatever way round', () => {
  const done = new Set();
  const visit = (url, path) => {
    const start = path.indexOf(url.href);
    assert.equal(start, -1, [...path.slice(start), url.href].join('\n').replaceAll(ROOT.href, ''));
    if (done.has(url.href)) return;
    const imports = [...readFileSync(url, 'utf8').matchAll(IMPORT)].map(([, name]) => new URL(name, url));
    for (const next of imports) visit(next, [...path, url.href]);
    done.add(url.href);
  };
  const files = readdirSync(ROOT, { recursive: true }).filter((name) => /^(?!node_modules).*\.js$/.test(name));
  for (const name of files) visit(new URL(name, ROOT), []);
  assert.ok(done.size > 100);
});
