import { everybody } from '../accounts.js';
import { dayNumber } from '../calendar.js';
import { characterForClient, newCharacter, slots } from '../characterInfo/characters.js';
import { isAskedForRecommender } from '../common/friends.js';
import { abandon } from '../guild/membership.js';
import { setPlaying } from '../guild/people.js';
import { checkName } from '../names.js';
import { addTexts, Refusal } from '../refusal.js';
import { lentItems, startingItems } from './startingItems.js';

addTexts({
  slotTaken: { kr: '이미 캐릭터가 있는 슬롯이에요.', en: 'This slot already has a character.' },
  slotEmpty: { kr: '캐릭터가 없는 슬롯이에요.', en: 'This slot has no character.' },
  manyRemoved: { kr: '오늘은 더 이상 캐릭터를 삭제할 수 없어요.', en: 'You cannot delete any more characters today.' },
  badJob: { kr: '선택할 수 없는 직업이에요.', en: 'This job cannot be chosen.' },
});

const REMOVED_A_DAY = 5;

/** Nobody shall live on what new characters begin with and are rewarded for, so an account deletes only a few a day. */
function countRemoved(account, { clock }) {
  const day = dayNumber(clock());
  const { ever = 0, ...last } = account.removed ?? {};
  const today = last.day === day ? last.today + 1 : 1;
  if (today > REMOVED_A_DAY) throw new Refusal('manyRemoved');
  account.removed = { ever: ever + 1, day, today };
}

/** As many characters as there are slots begin with goods of their own; all others take the place of a deleted one. */
const isReplacement = (account) => account.characters.length + (account.removed?.ever ?? 0) >= account.slots;

export default {
  /** A page that the account does not have yet is empty: the device may remember it from another account. */
  getUserCharacters(player, { page }, game) {
    const { account } = player;
    const { data } = game;
    if (!Number.isInteger(page) || page < 0) throw new Refusal('badRequest');
    setPlaying(player, null, game);
    return {
      gold: account.gold,
      diamond: account.diamond,
      addSlotPrice: slots.nextPrice(account),
      maxCharacterPage: slots.pages(account),
      slotCnt: slots.onPage(account, page),
      characters: account.characters
        .filter((character) => slots.pageOf(character.slotNo) === page)
        .map((character) => characterForClient(character, account, data)),
      ...(isAskedForRecommender(account) && { isRecommenderWrite: account.code }),
    };
  },

  createCharacter({ account }, { slotNo, cName, jNo }, { data, options, store }) {
    if (!Number.isInteger(slotNo) || slotNo < 1 || slotNo > account.slots) throw new Refusal('slotClosed');
    if (account.characters.some((character) => character.slotNo === slotNo)) throw new Refusal('slotTaken');
    if (!data.job(jNo)) throw new Refusal('badJob');
    checkName(cName, () => everybody(store).some(({ character }) => data.isCalled(character, cName)));

    const firstSkill = data.skills.find((skill) => skill.skill_useJob === jNo && skill.skill_type === 'ACTIVE');
    const no = store.nextNo();
    const character = newCharacter({
      ...{ no, slotNo, name: cName, job: jNo },
      skills: { [firstSkill.skill_no]: 1 },
      items: isReplacement(account) ? lentItems({ no, job: jNo }, data, store) : startingItems(jNo, data, store),
      isNew: !options.skipTutorial,
    });
    account.characters.push(character);
    return { character: characterForClient(character, account, data) };
  },

  removeCharacter({ account }, { slotNo }, game) {
    const index = account.characters.findIndex((character) => character.slotNo === slotNo);
    if (index < 0) throw new Refusal('slotEmpty');
    countRemoved(account, game);
    const [removed] = account.characters.splice(index, 1);
    for (const places of [game.battles, game.rooms])
      if (places.find(account)?.character === removed) places.leave(account);
    abandon(removed, game);
    return {};
  },

  addCharacterSlot({ account }) {
    if (!slots.canGrow(account)) throw new Refusal('allSlotsOpen');
    const price = slots.nextPrice(account);
    if (account.diamond < price) throw new Refusal('noDiamonds');
    account.diamond -= price;
    account.slots += 1;
    return { diamond: account.diamond };
  },
};
