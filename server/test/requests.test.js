import assert from 'node:assert/strict';
import { test } from 'node:test';

import { MODULES } from '../sockets.js';
import { TRIED } from '../support/directPlayer.js';
import { KEYS, REQUESTS } from '../support/gameSources.js';

const requests = [...REQUESTS.matchAll(/\("(\w+)",\s+(KEY_\w+)/g)].map(([, module, key]) => [module, KEYS.get(key)]);

test('every request that the game can send has an answer', () => {
  assert.ok(requests.length > 180);
  for (const [module, key] of requests) assert.equal(typeof MODULES[module]?.[key], 'function', `${module}/${key}`);
});

/** Those that change nothing that a player owns, beside the ones whose names say that they only look. */
const OWNS_NOTHING = `
  chatMsg pushOnOff shareCode recommenderWrite addFavCharacter deleteFavCharacter addBlackCharacter deleteBlackCharacter
  voteCharacterRate writeItemTalk likeItemTalk deleteItemTalk deleteMyRequestGuild enterGuildChat exitGuildChat
  transcendInfo feedFringInfo exploreRewardInvenList inviteCharacter inviteCount updateSocketForGuild`;
/** Those before the village, in a room or in a battle, where the player's way itself is tried. */
const ELSEWHERE = `
  enterGame enterVillage updateSocketForReconnect endTutorial
  enterDungeonLobby exitDungeonLobby quickEnterRoom updateQuickEnter throwOutOtherUser
  editSlotLockState editDungeonInRoom editRoomName inputReadyBtn inputStartBattleBtn finishBattle
  enterBattle createTutorialRoom requestBattleDetail battleDataLoading exitBattleRoom rud dungeonClear giveupOwner
  battleDisconnectAlert`;

test('every request that changes what a player owns is tried with late and lost answers', () => {
  const others = new Set(`${OWNS_NOTHING} ${ELSEWHERE}`.trim().split(/\s+/));
  const untried = requests.map(([, key]) => key).filter((key) => !/^(get|check|search|read)/.test(key));
  assert.deepEqual(untried.filter((key) => !TRIED.includes(key) && !others.has(key)), [],
    'a row is missing in tests/road/AnswerRoadTest.cpp');
});
