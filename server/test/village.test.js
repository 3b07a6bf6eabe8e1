import assert from 'node:assert/strict';
import { afterEach, beforeEach, test } from 'node:test';

import { GameData } from '../gameData.js';
import { startServer } from '../server.js';
import { Store } from '../store.js';
import { Client } from '../support/client.js';

let server, clients;

beforeEach(async () => {
  clients = [];
  server = await startServer({ quiet: true, control: true, skipTutorial: true });
});

afterEach(async () => {
  clients.forEach((client) => client.close());
  await server.close();
});

/** A player in the village; `ask` sends a request as the game does. */
async function join(id, members = {}) {
  const client = new Client(server.regions[0]);
  clients.push(client);
  await client.enter(id);
  const created = { slotNo: 1, cName: id, jNo: 1 };
  const { character } = await client.request('characterSelect', 'createCharacter', created);
  await client.control('account', { id, ...members });
  client.cNo = character.c_no;
  client.ask = (mKey, sKey, params, replyKey) =>
    client.request(mKey, sKey, { cNo: client.cNo, ...params }, replyKey ?? sKey);
  await client.ask('village', 'enterVillage');
  return client;
}

test('a building grows for whoever pays, up to its last grade', async () => {
  const player = await join('hero1', { gold: 2000, diamond: 60 });
  const upgrade = (structureNo, costType) => player.ask('village', 'upgradeStructure', { structureNo, costType });
  const grade = async () => (await player.ask('village', 'getStructureList')).structureList[1].s_grade;
  const built = await upgrade(1, 'gold');
  assert.deepEqual([built.result, built.gold, built.diamond], [1, 0, 60]);
  assert.equal((await upgrade(1, 'gold')).msg, '골드가 부족합니다.');
  assert.equal((await upgrade(1, 'diamond')).diamond, 0);
  assert.equal(await grade(), 3);
  for (const [no, type] of [[11, 'gold'], [1, 'seal'], [99, 'gold'], ['1', 'gold'], [10, 'gold']])
    assert.equal((await upgrade(no, type)).result, 0, `${no} for ${type}`);

  await player.control('account', { id: 'hero1', gold: 1e6 });
  for (let i = 0; i < 3; i++) await upgrade(1, 'gold');
  assert.equal(await grade(), 5);
  assert.equal((await player.ask('village', 'getStructureList')).structureList[2].s_grade, 1);
});

test('each grade of a building has its price, and a description of what it does', () => {
  for (const language of ['kr', 'en'])
    for (const { s_name, s_maxGrade, s_costList, s_descList, effect } of new GameData(language, new Store()).structures) {
      assert.deepEqual([s_costList.length, s_descList.length], [s_maxGrade, s_maxGrade], s_name);
      effect?.forEach((value, i) => {
        const numbers = s_descList[i].match(/\d+/g).map(Number);
        assert.deepEqual(numbers, [value].flat(), s_descList[i]);
      });
    }
});
