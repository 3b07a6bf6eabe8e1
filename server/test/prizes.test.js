import assert from 'node:assert/strict';
import { copyFileSync, mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { test } from 'node:test';

import { weekNumber, weekStart } from '../calendar.js';
import { countVictory } from '../guild/contest.js';
import { awardRankings } from '../honor/awards.js';
import { earnHonor } from '../honor/honor.js';
import { addCatch } from '../honor/hunt.js';
import { migrate } from '../migration.js';
import { Store } from '../store.js';
import { createGame, createPlayer } from '../support/directPlayer.js';

const DAY = 24 * 60 * 60 * 1000;

test('a server that is killed at any moment hands out all prizes of a week, each once', (t) => {
  const folder = mkdtempSync(join(tmpdir(), 'prizes-'));
  t.after(() => rmSync(folder, { recursive: true }));
  const file = join(folder, 'state.json');
  const monday = weekStart(weekNumber(Date.UTC(2026, 11, 23)));
  const game = Object.assign(createGame({ now: monday, file }), { address: '' });
  migrate(game.store, game.data);
  const players = ['Garam', 'Naru', 'Sora'].map((name) => createPlayer(game, name));
  const [{ guild }] = game.accounts.all.flatMap(({ characters }) => characters);
  game.store.change(() => awardRankings(game));
  players.forEach(({ character }, i) => {
    addCatch({ character }, 900 - i, game);
    earnHonor(character, 9000 - i, game.now);
    character.guild = { ...guild };
  });
  game.now = monday + 4 * DAY;
  game.store.change(() => awardRankings(game));
  players.forEach(({ character }) => countVictory(character, { d_reqLv: 5000 }, game));
  players.forEach(({ account }) => (account.mail = []));
  game.now = monday + 7 * DAY;
  game.store.save();

  const { nextNo } = Store.prototype;
  const left = [];
  t.mock.method(game.store, 'nextNo', () => {
    left.push(join(folder, `killed${left.length}`));
    copyFileSync(file, left.at(-1));
    return nextNo.call(game.store);
  });
  const prizes = ({ data }) =>
    players.map(({ account: { no } }) => data.accounts.find((one) => one.no === no).mail.map(({ itemNo }) => itemNo));
  game.store.change(() => awardRankings(game));
  const all = prizes(game.store);
  assert.ok(all.every((items) => items.length > 2));

  for (const state of left) {
    const again = Object.assign(createGame({ now: game.now, file: state }), { address: '' });
    for (let i = 0; i < 2; i++) again.store.change(() => awardRankings(again));
    assert.deepEqual(prizes(again.store), all);
    assert.deepEqual(prizes(new Store(state)), all);
  }
});
