/**
 * One battle for a client that stands on the other side of the pipe. The argument is a JSON object:
 * {job, dungeon, level, gear, maps, distance}; see usualHero.js. With a `distance` the hero stands so many cells from
 * the boss, who has lost most of its strength.
 * Prints the game data, then the battle's detail. Each line that comes in is a request; "TICK ms" moves the clock, and
 * "PUT x y" the hero.
 * What the server sends is printed a message a line, with an empty line after the detail and after each tick.
 */
import { createInterface } from 'node:readline';

import { Battles } from '../battle/Battles.js';
import { sendDetails } from '../battle/entry.js';
import battleCommon from '../battleCommon/requests.js';
import { GameData } from '../gameData.js';
import { Store } from '../store.js';
import { usualHero } from './usualHero.js';

const { dungeon: dungeonNo, maps, distance, language = 'en', ...hero } = JSON.parse(process.argv[2]);
const print = (value) => process.stdout.write(`${JSON.stringify(value)}\n`);
const endTurn = () => process.stdout.write('\n');

let now = 0;
const store = new Store();
const data = new GameData(language, store);
const battles = new Battles(store, { clock: () => now, maps });
const character = usualHero({ level: data.dungeon(dungeonNo).d_reqLv, ...hero }, data, store);
const account = { no: 7, id: 'hero', gold: 0, diamond: 0, characters: [character] };
const player = { account, character, data, language, send: print };
// A report that makes no sense is a fault of one of the two sides.
const game = { battles, data, store, log: (text) => print({ sKey: 'fault', text }) };

print(data.document(''));
const [member] = battles.create({ dungeonNo, data, fighters: [{ account, character, player }] }).members;
if (distance) {
  const { boss, ground } = member.battle;
  const reach = (boss.size >> 1) + distance;
  const sides = [-reach, reach].flatMap((step) => [
    { x: boss.x + step, y: boss.y },
    { x: boss.x, y: boss.y + step },
  ]);
  member.battle.place(member.unit, sides.find((cell) => ground.isFree(cell)));
  boss.hp = Math.round(boss.maxHp / 4);
}
sendDetails(member.battle, member, 'getBattleDetail');
endTurn();

for await (const line of createInterface({ input: process.stdin })) {
  if (line.startsWith('TICK ')) {
    now += Number(line.slice(5));
    endTurn();
    continue;
  }
  if (line.startsWith('PUT ')) {
    const [x, y] = line.slice(4).split(' ').map(Number);
    member.battle.place(member.unit, { x, y });
    member.battle.putBack(member.unit);
    member.battle.flush();
    continue;
  }
  const request = JSON.parse(line.replace('#E#', ''));
  const reply = battleCommon[request.sKey]?.(player, request, game);
  if (reply) print({ mKey: 'battleCommon', sKey: request.sKey, result: 1, ...reply });
}
