import { everybody } from '../accounts.js';
import { countDeeds } from '../achievement/achievements.js';
import { characterForClient } from '../characterInfo/characters.js';
import { changeGear, consume, takeMaterial } from '../goods/consume.js';
import { isWorn } from '../goods/equipment.js';
import { itemInfo } from '../goods/itemInfo.js';
import { tidyBag } from '../goods/slots.js';
import { guildPeople, setPlaying } from '../guild/people.js';
import { membershipRecord } from '../guild/records.js';
import { gearInClears } from '../honor/clears.js';
import { addTexts, Refusal, textFor } from '../refusal.js';
import { addPerson, marksOf, peopleOf, recommendInfo, removePerson, setRecommender } from './friends.js';
import { questInfo, receiveQuestReward } from './quests.js';

addTexts({
  allBagOpen: { kr: '가방의 모든 칸이 열려 있어요.', en: 'All bag slots are open.' },
  favoriteAdded: { kr: '즐겨찾기에 추가했어요.', en: 'Added to your favorites.' },
  favoriteRemoved: { kr: '즐겨찾기에서 삭제했어요.', en: 'Removed from your favorites.' },
  blocked: { kr: '차단했어요.', en: 'Blocked.' },
  unblocked: { kr: '차단을 풀었어요.', en: 'Unblocked.' },
  otherDevice: { kr: '다른 기기에서 접속하여 연결을 종료해요.', en: 'You have logged in on another device.' },
});

const BAG_ROW = 4;
const NEWS_MS = 7 * 24 * 60 * 60 * 1000;
const MAX_CHAT = 100;
const CHAT_TYPES = ['NORMAL_CHAT', 'GUILD_CHAT', 'NORMAL', 'GUILD', 'NORMAL_SYSTEM_ADVERTISE'];

/** Ties the connection to the account that owns the login token; an older connection of the account ends. */
function bindAccount(player, token, game) {
  const account = game.accounts.findByToken(token);
  // A token ends with the next login.
  if (!account) throw new Refusal('otherDevice');
  for (const other of game.players) {
    if (other === player || other.account !== account) continue;
    other.send({ mKey: 'alertDisconnect', msg: textFor('otherDevice', other.language) });
    other.socket.disconnect(true);
  }
  player.account = account;
}

/** What somebody wears or wore, for others to look at. By its own slot they would take it for something of theirs. */
function findGear({ rNo, iNo }, game) {
  const isMeant = (item) => item.rNo === rNo && item.no === iNo;
  const worn = everybody(game.store).flatMap(({ character }) => character.items.filter(isWorn));
  const found = worn.find(isMeant) ?? gearInClears(game).find(isMeant);
  return found && { ...found, slotNo: 1 };
}

export default {
  /**
   * An empty "userState" leads to the character selection, "INBATTLE" into the battle that still runs, and
   * "FINBATTLE" from a battle back to the village, which only a connection that was there takes.
   */
  enterGame(player, { st }, game) {
    const { battles, data, rooms } = game;
    const isNewHere = !player.account;
    bindAccount(player, st, game);
    const { account } = player;
    const wallet = { gold: account.gold, diamond: account.diamond, seal: account.seal ?? 0 };
    const enter = (userState, { character }) => ({
      ...{ userState, userCharacter: characterForClient(character, account, data) },
      ...wallet,
    });
    if (isNewHere) rooms.startOver(player);
    const fighter = battles.find(account);
    if (fighter?.battle.result) {
      battles.sendHome(fighter);
    } else if (fighter) {
      fighter.isReentry = true;
      setPlaying(player, fighter.character, game);
      return enter('INBATTLE', fighter);
    }
    if (isNewHere) battles.arrive(account);
    const returning = battles.returning(account);
    return returning ? enter('FINBATTLE', returning) : { userState: '', ...wallet };
  },

  updateSocketForReconnect(player, { st, cNo }, game) {
    bindAccount(player, st, game);
    setPlaying(player, player.account.characters.find(({ no }) => no === cNo) ?? null, game);
    game.rooms.resume(player);
    // What the player did last may have lost its answer.
    const { account, playing, data } = player;
    const guildInfo = playing && membershipRecord(playing, data);
    return { gold: account.gold, diamond: account.diamond, seal: account.seal ?? 0, guildInfo };
  },

  /** The tutorial was over with its battle; this says that the player is being shown around the village. */
  endTutorial({ character }) {
    delete character.awaitsTour;
    return {};
  },

  getQuestInfo: (player, params, { data }) => questInfo(player, data),

  /** The answer tells what comes next. */
  receiveQuestItem(player, params, { data }) {
    receiveQuestReward(player, data);
    return questInfo(player, data);
  },

  /** A switch of the settings; the next login shows how it stands. */
  pushOnOff({ account }, { type }) {
    if (!['notice', 'postBox'].includes(type)) throw new Refusal('badRequest');
    account.push = { ...account.push, [type]: !account.push?.[type] };
    return {};
  },

  getNoticeList(player, params, { address, clock, data }) {
    const { noticeList, updateList, bannerList } = data.notices;
    const entry = (notice) => ({
      ...notice,
      r_link: notice.r_link && address + notice.r_link,
      is_new: clock() - Date.parse(notice.reg_date) < NEWS_MS ? 1 : 0,
    });
    return {
      noticeList: noticeList.map(entry),
      updateList: updateList.map(entry),
      bannerList: bannerList.map((banner) => ({ ...entry(banner), r_img_url: address + banner.r_img_url })),
    };
  },

  getItemInfo: (player, params, game) => itemInfo(player, params, game.data, findGear(params, game)),

  getInvenList: ({ goods }) => ({ invenItemList: goods.records(goods.bag), slotCnt: goods.character.bagSlots }),

  autoCleanInven({ goods }) {
    tidyBag(goods);
    return {};
  },

  /** One more row. */
  addInvenSlot({ goods, character, data }) {
    const { addInvenSlotPrice, invenSlotCnt } = data.gameConfig;
    if (character.bagSlots >= invenSlotCnt) throw new Refusal('allBagOpen');
    goods.pay(addInvenSlotPrice, 'DIAMOND');
    character.bagSlots += BAG_ROW;
    return { slotCnt: character.bagSlots, ...goods.wallet };
  },

  useConsumeItem(player, { rNo }, { random, rooms, store }) {
    const { account, character, goods, language } = player;
    const reply = consume(goods, rNo, { language, random });
    const { addFatigue } = reply;
    const news = { sKey: 'changeFatigue', cNo: character.no, addFatigue };
    if (addFatigue) store.afterSave(() => rooms.find(account)?.room.tell(news));
    return reply;
  },

  materialExchange({ goods }, { rNo, iNo }) {
    takeMaterial(goods, rNo, iNo);
    return {};
  },

  equipExchange({ goods }, { rNo, targetRNo }) {
    changeGear(goods, rNo, targetRNo);
    return {};
  },

  /** A new player names who recommended the game, or declines. */
  recommenderWrite({ account }, { userCode, isCancel }, { accounts }) {
    if (isCancel) account.recommender ??= 0;
    else setRecommender(account, userCode, accounts);
    return {};
  },

  getRecommendInfo: ({ account }, params, game) => recommendInfo(account, game),

  shareCode: () => ({}),

  /** The maker's other games, and which of them have brought the account its diamonds. */
  getFreeDiamondInfo: ({ account, data }) => ({
    freeDiamondList: data.partnerGames.en.map(({ no, cnt }) => ({
      ...{ no, cnt, isReceived: account.partnerGames?.includes(no) ? 1 : 0 },
    })),
  }),

  /** Once for each of the maker's other games: the client has seen that it is installed. */
  receiveFreeDiamond({ goods, data }, { pNo }) {
    const { account } = goods;
    const game = data.partnerGames.en.find(({ no }) => no === pNo);
    if (!game || account.partnerGames?.includes(pNo)) throw new Refusal('noReward');
    account.partnerGames = [...(account.partnerGames ?? []), pNo];
    goods.earn(game.cnt, 'DIAMOND');
    return goods.wallet;
  },

  /** 1 is asked by a room, 3 for the guild. */
  getFavList({ account, character }, { type }, game) {
    if (type === 1) return { type, ...marksOf(account) };
    if (type !== 3) return { type, favList: peopleOf(account, type, game) };
    const people = guildPeople(character.guild?.g_no, game);
    return { type, favList: people.filter(({ c_no: no }) => no !== character.no) };
  },

  addFavCharacter(player, { favCNo }, game) {
    const isNew = !player.account.favorites?.includes(favCNo);
    addPerson(player.account, 'favorites', favCNo, game);
    if (isNew) countDeeds(player, { friend: 1 }, game);
    return { favCNo, msg: textFor('favoriteAdded', game.language) };
  },

  deleteFavCharacter({ account }, { favCNo }, game) {
    removePerson(account, 'favorites', favCNo);
    return { favCNo, msg: textFor('favoriteRemoved', game.language) };
  },

  addBlackCharacter({ account }, { blackCNo }, game) {
    addPerson(account, 'blackList', blackCNo, game);
    return { blackCNo, msg: textFor('blocked', game.language) };
  },

  deleteBlackCharacter({ account }, { blackCNo }, game) {
    removePerson(account, 'blackList', blackCNo);
    return { blackCNo, msg: textFor('unblocked', game.language) };
  },

  /** Answered by the push that all who may hear it get, the sender too. */
  chatMsg(player, { msg, msgType }, game) {
    const { character } = player;
    const isLine = typeof msg === 'string' && [...msg].length <= MAX_CHAT;
    if (!isLine || !CHAT_TYPES.includes(msgType)) throw new Refusal('badRequest');
    const { guild } = character;
    const isForGuild = msgType.startsWith('GUILD');
    const isForPlace = msgType === 'NORMAL'; // the room, or the channel of the lobby
    const placeOf = ({ account, channelNo }) => game.rooms.find(account)?.room ?? channelNo;
    if (isForGuild && !guild) throw new Refusal('badRequest');
    const line = {
      mKey: 'common',
      sKey: 'chatMsg',
      result: 1,
      cNo: character.no,
      cName: character.name,
      msgType,
      msg,
      ...(guild && { gNo: guild.g_no, gEmblem: guild.g_emblem }),
    };
    const mayHear = (listener) =>
      listener.account &&
      (!isForGuild || listener.playing?.guild?.g_no === guild.g_no) &&
      (!isForPlace || placeOf(listener) === placeOf(player));
    for (const listener of game.players) if (mayHear(listener)) listener.send(line);
    countDeeds(player, { chat: 1 }, game);
  },
};
