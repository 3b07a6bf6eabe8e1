import assert from 'node:assert/strict';
import { spawn } from 'node:child_process';
import { createHash, createHmac } from 'node:crypto';
import { once } from 'node:events';
import { mkdirSync, mkdtempSync, readFileSync, rmSync, symlinkSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { afterEach, beforeEach, test } from 'node:test';
import { setTimeout as wait } from 'node:timers/promises';
import { unzipSync } from 'fflate';

import { cipherKey, decipher } from '../cipher.js';
import { deployment, startServer } from '../server.js';
import { MODULES } from '../sockets.js';
import { Client } from '../support/client.js';

let folder, server, korea, usEast, clients;

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'server-'));
  clients = [];
});

afterEach(async () => {
  clients.forEach((client) => client.close());
  await server?.close();
  server = null;
  rmSync(folder, { recursive: true });
});

async function start(options = {}) {
  await server?.close();
  server = await startServer({ quiet: true, control: true, state: join(folder, 'state.json'), ...options });
  [korea, usEast] = server.regions;
}

function newClient(region = korea) {
  const client = new Client(region);
  clients.push(client);
  return client;
}

function addFile(name, text) {
  const path = join(folder, 'download', name);
  mkdirSync(dirname(path), { recursive: true });
  writeFileSync(path, text);
}

test('a guest comes back with what his device keeps, and only with that', async () => {
  await start();
  const client = newClient();
  await client.checkVersion();
  const logIn = (params) => client.gameLogin(params);
  const [guest, other] = [await logIn({ isGuest: 1 }), await logIn({ isGuest: 1 })];
  assert.equal(guest.result, 1);
  assert.equal(guest.isGuest, true);
  assert.notEqual(guest.userNo, other.userNo);
  const again = await logIn({ id: guest.userId, userNo: guest.userNo, st: guest.st });
  assert.deepEqual([again.userNo, again.isGuest], [guest.userNo, true]);
  assert.equal((await logIn({ id: guest.userId, userNo: guest.userNo, st: other.st })).result, -1);
  assert.equal((await client.form('/login/logging_process.xq', { id: guest.userId, pw: '' })).rs, 1);
});

test('the program says where it listens and ends with its input', async () => {
  const program = spawn(
    process.execPath,
    [new URL('../main.js', import.meta.url).pathname, '--port', '0', '--until-eof'],
    { stdio: ['pipe', 'pipe', 'inherit'] },
  );
  const [output] = await once(program.stdout, 'data');
  const ports = String(output).match(/\d+/g);
  assert.equal(String(output), `listening on ${ports[0]},${ports[1]}\n`);
  for (const port of ports) assert.equal((await new Client({ port }).checkVersion()).result, 1);
  program.stdin.end();
  assert.deepEqual(await once(program, 'exit'), [0, null]);
});

test('only one server keeps a state file, and one that was killed keeps nobody out', async (t) => {
  const state = join(folder, 'state.json');
  const launch = () => {
    const main = new URL('../main.js', import.meta.url).pathname;
    const program = spawn(process.execPath, [main, '--port', '0', '--until-eof', '--state', state]);
    t.after(() => program.kill('SIGKILL'));
    return program;
  };
  const first = launch();
  const [port] = String(await once(first.stdout, 'data')).match(/\d+/);
  const client = newClient({ port });
  await client.enter('hero1');
  const saved = readFileSync(state, 'utf8');

  symlinkSync(folder, join(folder, 'link'));
  await assert.rejects(start({ state: join(folder, 'link/state.json') }), /link\/state.json is in use/);
  const second = launch();
  const [[complaint], [status]] = await Promise.all([once(second.stderr, 'data'), once(second, 'exit')]);
  assert.deepEqual([String(complaint), status], [`cannot start: ${state} is in use by another server\n`, 1]);
  assert.ok(readFileSync(state, 'utf8').startsWith(saved), 'the first one may add to it, but nobody writes it anew');
  await start({ state: join(folder, 'other.json') });

  first.kill('SIGKILL');
  await once(first, 'exit');
  await start();
  assert.match(readFileSync(state, 'utf8'), /hero1/);
});

test('a state file that cannot be read is named, and left as it is', async () => {
  const state = join(folder, 'state.json');
  const muddled = '{"settings":{},"lastNo":1,"accounts":[]}\n[[["accounts",3,"no"],1]]';
  for (const text of ['{"settings":', '{ "name": "no game" }', muddled]) {
    writeFileSync(state, text);
    await assert.rejects(start(), ({ message }) => message.startsWith(`${state} cannot be read`), text);
    assert.equal(readFileSync(state, 'utf8'), text);
  }
});

test('the cipher is the one that the other side speaks', () => {
  const key = cipherKey('0123456789abcdefFEDCBA9876543210');
  assert.equal(decipher('AAECAwQFBgcICQoL5/UU27HVHQ/aNl7IbiLTnxGyiJPqkUoYcxLzRb0=', key), '안녕, hero!');
});

test('from registration to the village, and on after a restart', async () => {
  await start();
  const client = newClient();
  const entered = await client.enter('hero1');
  assert.deepEqual([entered.result, entered.userState], [1, '']);

  let page = await client.request('characterSelect', 'getUserCharacters', { page: 0 });
  assert.deepEqual([page.slotCnt, page.maxCharacterPage, page.characters], [3, 2, []]);

  const created = await client.request('characterSelect', 'createCharacter', { slotNo: 2, cName: '달빛기사', jNo: 1 });
  assert.equal(created.character.c_actSkill, '|1|0|0|0|');
  const twice = await client.request('characterSelect', 'createCharacter', { slotNo: 2, cName: '햇빛기사', jNo: 1 });
  assert.deepEqual([twice.result, twice.msg], [0, '이미 캐릭터가 있는 슬롯이에요.']);

  const cNo = created.character.c_no;
  assert.equal((await client.request('village', 'enterVillage', { cNo })).result, 1);
  assert.equal((await client.request('village', 'getStructureList', { cNo })).structureList.length, 13);
  assert.match(
    (await client.request('village', 'getServerTime', { cNo }, 'serverTime')).time,
    /^\w{3} \w{3} \d\d \d{4} \d\d:\d\d:\d\d$/,
  );
  const line = await client.request('common', 'chatMsg', { cNo, msg: '안녕 #E', msgType: 'NORMAL_CHAT' });
  assert.deepEqual([line.cName, line.msg], ['달빛기사', '안녕 #E']);
  const endless = { cNo, msg: '안'.repeat(101), msgType: 'NORMAL_CHAT' };
  assert.equal((await client.request('common', 'chatMsg', endless)).result, 0);

  await start();
  const later = newClient();
  await later.checkVersion();
  const { userNo, userId, st } = client.login;
  assert.equal((await later.gameLogin({ isKakao: 0, id: userId, userNo, st })).result, 1);
  await later.connect();
  assert.equal((await later.request('common', 'updateSocketForReconnect', { st })).result, 1);
  assert.match(later.lastText, /^{/, 'the game recognises this reply before it deciphers');
  page = await later.request('characterSelect', 'getUserCharacters', { page: 0 });
  assert.doesNotMatch(later.lastText, /^{/);
  assert.deepEqual(
    page.characters.map((character) => [character.c_name, character.slotNo]),
    [['달빛기사', 2]],
  );
});

test('players talk with everybody, or with their guild alone', async () => {
  await start();
  const guild = { g_no: 7, g_name: 'Dawn', g_emblem: { shape: 1 } };
  const join = async (name, no, character) => {
    const client = newClient();
    await client.enter(name);
    const characters = [{ no, name, ...character }, { no: no + 10, name: `${name}2`, guild }];
    await client.control('account', { id: name, characters });
    await client.request('common', 'updateSocketForReconnect', { st: client.login.st, cNo: no });
    client.say = (msg, msgType) => client.request('common', 'chatMsg', { cNo: no, msg, msgType });
    return client;
  };
  const garam = await join('garam', 901, { guild });
  const naru = await join('naru1', 902, { guild });
  const haneul = await join('haneul', 903);

  await garam.say('psst', 'GUILD_CHAT');
  await garam.say('hello', 'NORMAL_CHAT');
  const heard = async (client) => {
    const { cName, gNo, gEmblem, msg } = await client.receive('chatMsg');
    return [cName, gNo, gEmblem, msg];
  };
  assert.deepEqual(await heard(naru), ['garam', 7, { shape: 1 }, 'psst']);
  assert.deepEqual(await heard(naru), ['garam', 7, { shape: 1 }, 'hello']);
  assert.deepEqual(await heard(haneul), ['garam', 7, { shape: 1 }, 'hello']);
  assert.equal((await haneul.say('me too', 'GUILD_CHAT')).result, 0);
});

test('slots are bought with diamonds and emptied again', async () => {
  await start();
  const client = newClient();
  await client.enter('hero1');
  const ask = (sKey, params) => client.request('characterSelect', sKey, params);
  assert.equal((await ask('createCharacter', { slotNo: 4, cName: 'Four', jNo: 8 })).result, 0);
  assert.equal((await ask('addCharacterSlot', { page: 1 })).diamond, 250);
  assert.equal((await ask('createCharacter', { slotNo: 4, cName: 'Four', jNo: 8 })).result, 1);
  assert.equal((await ask('getUserCharacters', { page: 1 })).characters[0].slotNo, 4);
  assert.equal((await ask('removeCharacter', { slotNo: 4 })).result, 1);
  assert.deepEqual((await ask('getUserCharacters', { page: 1 })).characters, []);
  await client.control('account', { id: 'hero1', diamond: 99 });
  assert.equal((await ask('addCharacterSlot', { page: 1 })).result, 0);
});

test('an item is shown beside the one worn in its place, and talked about', async () => {
  await start();
  const [client, other] = [newClient(), newClient()];
  const enter = async (player, id) => {
    await player.enter(id);
    const { character } = await player.request('characterSelect', 'createCharacter', { slotNo: 1, cName: id, jNo: 1 });
    return (mKey, sKey, params) => player.request(mKey, sKey, { cNo: character.c_no, ...params });
  };
  const [ask, askOther] = [await enter(client, 'hero1'), await enter(other, 'hero2')];
  const sword = await ask('common', 'getItemInfo', { rNo: 0, iNo: 18 });
  assert.deepEqual([sword.itemInfo.i_name, sword.itemInfo.i_orgAbil], ['기사단의 검', '|7|1|']);
  assert.ok(sword.equipInfo.i_slotNo < 0);
  const worn = await ask('common', 'getItemInfo', { rNo: sword.equipInfo.r_no, iNo: 0 });
  assert.deepEqual([worn.itemInfo, worn.equipInfo], [sword.equipInfo, undefined]);
  assert.equal((await ask('common', 'getItemInfo', { rNo: 0, iNo: 12345 })).result, 0);

  for (let i = 1; i <= 12; ++i) await ask('item', 'writeItemTalk', { iNo: 18, talk: `talk ${i}` });
  const read = async (params) => (await ask('item', 'getItemTalkList', { iNo: 18, ...params })).getItemTalkList;
  const oldest = (await read({ type: 1, limit: 20 })).at(-1);
  assert.equal(oldest.talk, 'talk 1');
  assert.equal((await askOther('item', 'deleteItemTalk', { tNo: oldest.t_no })).result, 0);
  const likes = [await askOther('item', 'likeItemTalk', { tNo: oldest.t_no })];
  likes.push(await askOther('item', 'likeItemTalk', { tNo: oldest.t_no }));
  assert.deepEqual(
    likes.map(({ result }) => result),
    [1, 0],
  );
  assert.deepEqual((await read({ type: 0, limit: 10 }))[0], { ...oldest, like_cnt: 1 });
  assert.equal((await ask('item', 'deleteItemTalk', { tNo: oldest.t_no })).result, 1);
  assert.equal((await read({ type: 0, limit: 20 })).length, 1);
});

test('what a player buys is still there after a restart, and a refused purchase cost nothing', async () => {
  await start();
  const client = newClient();
  await client.enter('hero1');
  const { character } = await client.request('characterSelect', 'createCharacter', {
    slotNo: 1,
    cName: 'Nari',
    jNo: 1,
  });
  const buy = (count) => client.request('shop', 'buyShopItem', { cNo: character.c_no, iNo: 26, count });
  const { gold, result } = await buy(10);
  assert.deepEqual([result, gold], [1, 4400]);
  assert.equal((await buy(10)).msg, '가방에 빈칸이 없어요.');
  await start();
  const again = newClient();
  await again.checkVersion();
  await again.connect();
  assert.equal((await again.request('common', 'enterGame', { st: client.login.st })).gold, gold);
  const { invenItemList } = await again.request('common', 'getInvenList', { cNo: character.c_no });
  assert.equal(invenItemList.filter(({ i_no }) => i_no === 26).length, 11);
});

test('diamonds are credited once, with what the event adds, for a receipt of their order', async () => {
  await start();
  const client = newClient();
  await client.enter('hero1');
  const { userNo } = client.login;
  const { itemList } = await client.request('shop', 'getCashShopInfo', { type: 'GOOGLE' });
  assert.deepEqual([itemList.length, itemList[1].i_no, itemList[3].i_name], [5, undefined, '금화 주머니']);

  const register = (pNo) =>
    client.post('/inapppurchase/setPurchase', JSON.stringify({ userNo, pNo, pId: `rvk_diamond_${pNo}` }));
  const receiptFor = ({ secretToken }, order, product) => {
    const seal = createHmac('sha256', secretToken).update(`${order}\n${product}`).digest('hex');
    return JSON.stringify({ order, product, seal });
  };
  const confirm = async ({ rNo, secretToken }, receipt) =>
    client.post('/inapppurchase/buyCashItem', JSON.stringify({ rNo, secretToken, receipt }));

  const [small, large] = [await register(1), await register(5)];
  assert.equal((await register(9)).result, 0);
  const wrong = ['', 'null', '{}', receiptFor(large, 'A', 'rvk_diamond_1'), receiptFor(small, 'A', 'rvk_diamond_5')];
  for (const receipt of wrong) assert.equal((await confirm(small, receipt)).result, 0, receipt);
  const paid = receiptFor(small, 'A', 'rvk_diamond_1');
  assert.equal((await confirm({ ...small, secretToken: large.secretToken }, paid)).result, 0);
  for (let i = 0; i < 2; i++) assert.equal((await confirm(small, paid)).diamond, 410);
  assert.equal((await confirm(large, receiptFor(large, 'A', 'rvk_diamond_5'))).result, 0, 'paid for another order');
  assert.equal((await confirm(large, receiptFor(large, 'B', 'rvk_diamond_5'))).diamond, 8660);

  const { packageInfo, itemList: gifts } = await client.request('shop', 'getPackageDealInfo', { type: 'GOOGLE' });
  const { p_no: pNo, p_id: pId } = packageInfo;
  const order = await client.post('/inapppurchase/setPurchase', JSON.stringify({ userNo, pNo, pId }));
  for (let i = 0; i < 2; i++)
    assert.equal((await confirm(order, receiptFor(order, 'C', pId))).diamond, 8660 + Math.floor(gifts[0].i_cnt * 1.1));
});

test('a new player says once who recommended the game', async () => {
  await start();
  const [old, young] = [newClient(), newClient()];
  await old.enter('hero1');
  await young.enter('hero2');
  const askedCode = async () =>
    (await young.request('characterSelect', 'getUserCharacters', { page: 0 })).isRecommenderWrite;
  const write = async (params) => (await young.request('common', 'recommenderWrite', params)).result;
  const ownCode = await askedCode();
  assert.equal(ownCode, young.login.userCode);
  for (const userCode of ['nobody', ownCode, undefined]) assert.equal(await write({ userCode }), 0);
  assert.equal(await write({ userCode: old.login.userCode.toLowerCase() }), 1);
  assert.equal(await askedCode(), undefined);
  assert.equal(await write({ userCode: old.login.userCode }), 0);

  const { character } = await young.request('characterSelect', 'createCharacter', { slotNo: 1, cName: 'Nari', jNo: 1 });
  const own = await old.request('characterSelect', 'createCharacter', { slotNo: 1, cName: 'Old', jNo: 1 });
  old.cNo = own.character.c_no;
  const friends = async () => (await old.request('common', 'getRecommendInfo')).userList;
  const ask = (sKey) => old.request('common', sKey, { favCNo: character.c_no, favCName: 'Nari' });
  assert.deepEqual(
    (await friends()).map((one) => [one.c_name, one.isRelation]),
    [['Nari', 0]],
  );
  assert.equal((await ask('addFavCharacter')).favCNo, character.c_no);
  assert.equal((await friends())[0].isRelation, 1);
  const [away] = (await old.request('common', 'getFavList', { type: 2 })).favList;
  assert.deepEqual([away.c_no, away.is_online, typeof away.access_time], [character.c_no, 0, 'string']);
  assert.deepEqual((await old.request('common', 'getFavList', { type: 4 })).favList, []);
  await ask('deleteFavCharacter');
  assert.equal((await friends())[0].isRelation, 0);
});

test('only the owner gets in', async () => {
  await start();
  const owner = newClient();
  await owner.enter('hero1');
  const passwordOf = (pw) => owner.form('/login/logging_process.xq', { id: 'HERO1', pw, gi: 'RVK', la: 'en' });
  assert.deepEqual(await passwordOf('secret2'), { rs: 1, msg: '아이디 또는 비밀번호가 올바르지 않아요.' });
  const { id, an, at, sig } = await passwordOf('secret1');
  assert.equal((await owner.gameLogin({ id, an: an + 1, at, sig })).result, 0);
  assert.equal((await owner.gameLogin({ id, userNo: an, st: 'guess' })).result, -1);
  const platformLogin = (type, auth) =>
    owner.form('/login/logging_process_etc.xq', { type, user: '77', auth, gi: 'RVK' });
  const auth = createHash('md5').update(`${deployment.platformLoginSalt}77`).digest('hex');
  const players = new Set();
  for (const type of ['F', 'G', 'K']) {
    assert.equal((await platformLogin(type, 'guess')).rs, 1);
    players.add((await platformLogin(type, auth)).an);
  }
  assert.equal(players.size, 3, 'the same number means another player on each platform');
  assert.ok(!players.has(undefined));
  assert.ok(!readFileSync(join(folder, 'state.json'), 'utf8').includes('secret1'));

  const stranger = newClient();
  await stranger.checkVersion();
  await stranger.connect();
  assert.equal((await stranger.request('characterSelect', 'getUserCharacters', { page: 0, userNo: an })).result, 0);

  // A login on another device ends the first one, on the wire too.
  const oldToken = owner.login.st;
  await stranger.gameLogin({ id, an, at, sig });
  const closed = owner.closed();
  await stranger.request('common', 'enterGame', { st: stranger.login.st });
  await closed;
  assert.equal(owner.messages.at(-1).mKey, 'alertDisconnect');
  assert.equal((await owner.gameLogin({ id, userNo: an, st: oldToken })).result, -1);
  // Who slept through it hears it on returning.
  const sleeper = newClient();
  await sleeper.checkVersion();
  await sleeper.connect();
  const { msg } = await sleeper.request('common', 'updateSocketForReconnect', { st: oldToken });
  assert.equal(msg, owner.messages.at(-1).msg);
});

test('each region speaks its own language and knows the same players', async () => {
  await start();
  const client = newClient();
  await client.enter('hero1');
  await client.request('characterSelect', 'createCharacter', { slotNo: 1, cName: 'Nari', jNo: 1 });

  const abroad = newClient(usEast);
  const passwordOf = (pw) => abroad.form('/login/logging_process.xq', { id: 'hero1', pw, la: 'en' });
  assert.deepEqual(await passwordOf('secret2'), { rs: 1, msg: 'Wrong ID or password.' });
  const { id, an, at, sig } = await passwordOf('secret1');
  await abroad.checkVersion();
  await abroad.gameLogin({ id, an, at, sig });
  await abroad.connect();
  await abroad.request('common', 'enterGame', { st: abroad.login.st });
  const told = client.messages.find((message) => message.mKey === 'alertDisconnect');
  assert.equal(told.msg, '다른 기기에서 접속하여 연결을 종료해요.');
  const page = await abroad.request('characterSelect', 'getUserCharacters', { page: 0 });
  assert.equal(page.characters[0].c_name, 'Nari');
  assert.equal((await abroad.request('guild', 'unheardOf')).msg, 'This feature is not available yet.');
  const { noticeList, bannerList } = await abroad.request('common', 'getNoticeList');
  assert.equal(noticeList[0].r_subject, 'Welcome, adventurers!');
  assert.ok(bannerList[0].r_img_url.startsWith(usEast.address));

  const [korean, english] = [client, abroad].map((one) => one.post('/getData/patchVer'));
  assert.notEqual((await korean).patchVer.defaultData, (await english).patchVer.defaultData);
  assert.equal((await abroad.post('/getData/defaultData')).jobList[0].j_name, 'Knight');
});

test('hostile and broken texts leave the server working', async () => {
  await start();
  const client = newClient();
  await client.enter('hero1');
  const raw = (text) => client.socket.send(text);
  raw('{"mKey":#E#null#E#[]#E#7#E#{"mKey":"__proto__","sKey":"toString"}#E#{"mKey":"common","sKey":"constructor"}#E#');
  raw({ not: 'text' });
  raw('{"mKey":{"toString":1},"sKey":"x"}#E#');
  raw(`{"mKey":"common","sKey":"deleteFavCharacter","favCNo":${'['.repeat(30000)}${']'.repeat(30000)}}#E#`);
  raw('{"mKey":"characterSelect","sKey":"getUserCharacters","page":"0; drop"}#E#');
  raw('{"mKey":"characterSelect","sKey":"createCharacter","slotNo":1,"cName":{"a":1},"jNo":1}#E#');
  raw('{"mKey":"common","sKey":"getNot');
  raw('iceList"}#E#{"mKey":"guild","sKey":"createGuild"}#E#');
  assert.ok((await client.receive('getNoticeList')).noticeList);
  assert.equal((await client.receive('createGuild')).result, 0);

  const closed = client.closed();
  raw('x'.repeat(40000));
  raw('x'.repeat(40000));
  await closed;

  for (const body of ['{"id":', '[1]', 'null', '{"isGuest":{"toString":1,"valueOf":1}}'])
    assert.notEqual((await client.post('/auth/login', body)).result, 1);
  assert.equal((await fetch(`${korea.address}/auth/login`, { method: 'POST', body: 'x'.repeat(100000) })).status, 413);
  await fetch(`${korea.address}//[`).catch(() => {});
  assert.equal((await fetch(`${korea.address}/resource/..%2f..%2fstate.json`)).status, 404);
  assert.equal((await client.checkVersion()).result, 1);
});

test('a request that says nothing is refused, with a character or without', async (t) => {
  const faults = t.mock.method(console, 'error', () => {});
  await start();
  const client = newClient();
  await client.enter('hero1');
  const created = await client.request('characterSelect', 'createCharacter', { slotNo: 1, cName: 'hero', jNo: 1 });
  for (const [mKey, handlers] of Object.entries(MODULES)) {
    for (const sKey of Object.keys(handlers))
      for (const cNo of [undefined, created.character.c_no]) client.send({ mKey, sKey, cNo });
  }
  assert.equal((await client.request('shop', 'getSaleItemList')).msg, '게임에 먼저 접속해 주세요.');
  assert.equal((await client.request('village', 'noSuchRequest')).result, 0);
  assert.deepEqual(
    faults.mock.calls.map(({ arguments: [error] }) => error.stack),
    [],
  );
});

test('a test can make each step fail once', async () => {
  await start();
  const client = newClient();
  await client.control('fault', { on: '/auth/checkVersion', reply: { reqVersion: '99.0' } });
  assert.equal((await client.checkVersion()).reqVersion, '99.0');
  assert.equal((await client.checkVersion()).reqVersion, '1.0.0');
  await client.control('fault', { on: '/getData/defaultData', text: '{"result":1,' });
  await assert.rejects(client.post('/getData/defaultData'), SyntaxError);

  const patch = () => fetch(`${korea.address}/resource/resource_1.zip`).then((response) => response.arrayBuffer());
  await client.control('fault', { on: '/resource/resource_1.zip', cut: 20 });
  await assert.rejects(patch());
  assert.ok((await patch()).byteLength > 20);

  await client.enter('hero1');
  await client.control('fault', { on: 'getNoticeList', delay: 80 });
  const late = client.request('common', 'getNoticeList');
  assert.equal(await Promise.race([late, wait(40, 'silence')]), 'silence');
  assert.equal((await late).result, 1);
  await client.control('push', { message: { mKey: 'notification', sKey: 'test', msg: '안녕' } });
  assert.equal((await client.receive('test')).msg, '안녕');
  const closed = client.closed();
  await client.control('drop');
  await closed;

  await start({ control: false });
  assert.equal((await fetch(`${korea.address}/test/drop`, { method: 'POST' })).status, 404);
});

test('resources are published once, and again when they change', async () => {
  const download = join(folder, 'download');
  addFile('item/item_1.png', 'apple');
  addFile('skin/1/character_1_thumb.png', 'face');
  addFile('map/1/map_1_left.png', 'field');
  addFile('map/4/map_4_thumb.png', 'small swamp');
  addFile('map/4/map_4_left.png', 'swamp');
  await start({ download });
  const names = async (pack) => {
    const response = await fetch(`${korea.address}/resource/${pack}.zip`);
    return Object.keys(unzipSync(new Uint8Array(await response.arrayBuffer())));
  };
  assert.equal((await newClient().post('/getData/patchVer')).patchVer.GOOGLE, 3);
  assert.deepEqual(await names('resource_2'), ['map/', 'skin/', 'skin/1/', 'skin/1/character_1_thumb.png']);
  assert.deepEqual(await names('resource_3'), [
    'map/',
    'map/1/',
    'map/1/map_1_left.png',
    'map/4/',
    'map/4/map_4_thumb.png',
  ]);
  assert.deepEqual(await names('chapter_2'), ['map/', 'map/4/', 'map/4/map_4_left.png']);

  addFile('item/item_1.png', 'better apple');
  await start({ download });
  assert.equal((await newClient().post('/getData/patchVer')).patchVer.GOOGLE, 4);
  assert.deepEqual(await names('resource_4'), ['map/', 'item/', 'item/item_1.png']);
  assert.deepEqual(await names('resource_1'), ['map/']);
});

test('a changed game-data document gets a higher version', async () => {
  const version = async () => (await newClient().post('/getData/patchVer')).patchVer.defaultData;
  await start({ addresses: ['http://one.example'] });
  const first = await version();
  assert.equal(await version(), first);
  await start({ addresses: ['http://two.example'] });
  assert.ok((await version()) > first);
});
