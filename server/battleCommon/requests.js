import { countDeeds } from '../achievement/achievements.js';
import { ladderRecord } from '../battle/points.js';
import { hotTimeAt } from '../calendar.js';
import { rewardRecommender } from '../common/friends.js';
import { recordClear } from '../honor/clears.js';
import { addCatch } from '../honor/hunt.js';
import { tell } from '../notify.js';
import { Refusal } from '../refusal.js';
import { receiveReport } from './reports.js';

/** Does something in the player's battle, and tells the party all that came of it, even when it broke off. */
function inBattle(player, { roomNo }, { battles }, act) {
  const member = battles.get(player);
  const { battle } = member;
  if (roomNo !== battle.no) throw new Refusal('badRequest');
  try {
    if (!member.isRunning) battle.showVotes(member);
    member.isRunning = member.hasFought = true;
    battle.hear();
    return act(battle, member);
  } finally {
    battle.flush();
  }
}

function countClear(battle, result, game) {
  const { outcome, entries, eventPoints } = result;
  if (outcome !== 'CLEAR') return;
  const hotClear = hotTimeAt(game.clock(), game.data) ? 1 : 0;
  for (const { member, gold = 0, isLevelUp } of entries) {
    addCatch(member, eventPoints, game);
    if (isLevelUp) rewardRecommender(member.account, game);
    countDeeds(member, { clear: 1, gold, hotClear }, game);
  }
  recordClear(battle, result, game);
}

function close(battle, member, game) {
  const { battles, store } = game;
  if (battle.isTutorial) {
    Object.assign(member.character, { isNew: false, awaitsTour: true });
    store.save();
    battles.sendHome(member);
    return { isTutorial: 1 };
  }
  if (!battle.isOver && battle.present.length > 1) {
    battle.showVotes(member);
    throw new Refusal('badRequest');
  }
  const { data } = member.player;
  const { clearNo, ladder } = battles.finish(battle, (result) => countClear(battle, result, game));
  return {
    clearNo,
    ...(battle.kind.isAltar && { isAltar: 1 }),
    ...(ladder && { isArena: 1, arenaUserList: ladder.map((row) => ladderRecord(row, data)) }),
  };
}

/** Closes battles whose end could not be saved. Called every second. */
export function closeUnsaved({ battles, store }) {
  for (const player of [...battles.unsaved]) {
    battles.unsaved.delete(player);
    const member = battles.find(player.account);
    if (member?.player !== player) continue;
    store.tryToChange(() => {
      const reply = requests.dungeonClear(player, { roomNo: member.battle.no }, player.game);
      tell(player, { mKey: 'battleCommon', sKey: 'dungeonClear', result: 1, ...reply }, { store });
    });
  }
}

const requests = {
  /** What a client reports of the battle. There is no answer; what makes no sense is dropped and logged. */
  bfb(player, report, game) {
    try {
      inBattle(player, report, game, (battle, member) => {
        try {
          receiveReport(battle, member, report, game.store);
        } catch (error) {
          if (error.textName !== 'notSaved') throw error;
          battle.refuse(member, error.textName);
        }
      });
    } catch (error) {
      if (!(error instanceof Refusal)) throw error;
      game.log(`${player.account?.id} report ${JSON.stringify(report).slice(0, 200)} ${error.textName}`);
    }
  },

  /** The client's sign of life, once a second. */
  rud(player, params, game) {
    if (game.battles.find(player.account)?.player !== player) return;
    inBattle(player, params, game, (battle) => battle.catchUp());
  },

  /** Clients report the end only once, so that they hear of it later when it can't be saved now. */
  dungeonClear(player, params, game) {
    try {
      return inBattle(player, params, game, (battle, member) => close(battle, member, game));
    } catch (error) {
      if (error.textName === 'notSaved') game.battles.unsaved.add(player);
      throw error;
    }
  },

  /** The app goes to the background: somebody else takes the monsters over. */
  giveupOwner(player, params, game) {
    inBattle(player, params, game, (battle, member) => {
      const next = battle.present.find((one) => one !== member && one.isRunning);
      if (battle.owner === member && next) battle.makeOwner(next);
    });
  },

  battleDisconnectAlert(player, params, { battles }) {
    battles.disconnect(player);
  },
};

export default requests;
