import assert from 'node:assert/strict';
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { copyFileSync, mkdirSync, mkdtempSync, readFileSync, rmSync, symlinkSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { text } from 'node:stream/consumers';
import { test } from 'node:test';

/** The script and the real server, with nothing to build and a game that says its options and waits for its input. */
function layOutProject(folder) {
  const programs = {
    'tools/install': '',
    'tools/run': '',
    'bin/cmake': '',
    'bin/ninja': '',
    'build/release/game': 'echo "$@"; cat',
  };
  for (const [name, script] of Object.entries(programs)) {
    mkdirSync(dirname(join(folder, name)), { recursive: true });
    writeFileSync(join(folder, name), `#!/bin/sh\n${script}\n`, { mode: 0o755 });
  }
  copyFileSync(new URL('../../play', import.meta.url), join(folder, 'play'));
  symlinkSync(new URL('..', import.meta.url), join(folder, 'server'));
}

test('a second ./play changes nothing, and can join the first', async (t) => {
  const folder = mkdtempSync(join(tmpdir(), 'play-'));
  t.after(() => rmSync(folder, { recursive: true }));
  layOutProject(folder);
  const env = { ...process.env, PATH: `${folder}/bin:${process.env.PATH}`, XDG_DATA_HOME: folder, DISPLAY: ':0' };
  const play = (...options) => spawn(join(folder, 'play'), options, { env });
  const close = async (program) => {
    program.stdin.end();
    const [out, error] = await Promise.all([text(program.stdout), text(program.stderr), once(program, 'exit')]);
    return { out, error, status: program.exitCode };
  };
  const read = (name) => readFileSync(join(folder, 'rvk-server', name), 'utf8');

  const first = play();
  t.after(() => first.stdin.end());
  const servers = String(await once(first.stdout, 'data')).trim();
  const [log, saved] = [read('server.log'), read('accounts.json')];
  const second = await close(play());
  assert.deepEqual([second.status, second.out], [1, '']);
  assert.match(second.error, /is running.*\.\/play --home FOLDER/s);
  assert.deepEqual(await close(play('--home', 'two')), { out: `${servers} --home two\n`, error: '', status: 0 });
  assert.equal(read('server.log'), log);
  assert.ok(read('accounts.json').startsWith(saved));

  first.stdin.end();
  assert.deepEqual(await once(first, 'exit'), [0, null]);
  assert.equal((await close(play())).status, 0, 'the next one starts at once');
});
