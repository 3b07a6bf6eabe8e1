import assert from 'node:assert/strict';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { test } from 'node:test';

import { returnStakes } from '../battle/stakes.js';
import { ticketsOf } from '../dungeonLobby/tickets.js';
import { Store } from '../store.js';
import { createGame, createPlayer } from '../support/directPlayer.js';

const [STAR_SHARD, NOW] = [5, 1e12];

test('only a battle that a restart of the server has ended costs nothing', (t) => {
  const folder = mkdtempSync(join(tmpdir(), 'stakes-'));
  t.after(() => rmSync(folder, { recursive: true }));
  const game = createGame({ now: NOW, file: join(folder, 'state.json') });
  const { battles, data, rooms, store } = game;
  const clearedDungeons = data.dungeons.map(({ d_no }) => d_no);
  const belongings = ({ fatigue, items, ...rest }, mail = []) => ({
    fatigue,
    tickets: ticketsOf(rest, NOW),
    shards: [...items, ...mail]
      .filter(({ no, itemNo = no }) => itemNo === STAR_SHARD)
      .reduce((sum, { count }) => sum + count, 0),
  });

  const ends = {
    runs: () => {},
    isOver: ({ battle }) => battles.finish(battle),
    isLeft: ({ account }) => battles.leave(account),
  };
  for (const { channelNo, channelType } of [...data.lists.channelInfo, { channelType: 'arena' }]) {
    for (const [end, act] of Object.entries(ends)) {
      const player = Object.assign(createPlayer(game, `${channelType}${end}`), { send() {} });
      const { account, character } = player;
      const items = [{ rNo: store.nextNo(), no: STAR_SHARD, count: 3, slotNo: 1 }];
      Object.assign(character, { level: 30, clearedDungeons, items, isNew: false });
      const before = belongings(character);
      const isArena = channelType === 'arena';
      const { room } = store.change(() => rooms.create(player, { channelNo, roomName: 'Dawn', dNo: 1, isArena }));
      store.change(() => rooms.begin(room));
      const paid = belongings(character);
      assert.notDeepEqual(paid, before, channelType);
      store.change(() => act(battles.find(account)));
      const kept = belongings(character, account.mail);

      const restarted = new Store(store.file);
      for (let i = 0; i < 2; i++) returnStakes(restarted, NOW);
      const { mail, characters } = restarted.data.accounts.find(({ no }) => no === account.no);
      assert.deepEqual(belongings(characters[0], mail), end === 'runs' ? before : kept, `${channelType} ${end}`);
    }
  }
});
