import { everybody } from '../accounts.js';
import { isReady, isWorn, makeReady, takeBack, takeOff, wear } from '../goods/equipment.js';
import { itemRecord } from '../goods/items.js';
import { tellGuild } from '../guild/people.js';
import { addTexts, Refusal } from '../refusal.js';
import { badgeList, upgradeBadge, upgradeTerms, wearBadge, wornBadgeRecord } from './badges.js';
import { characterForClient } from './characters.js';
import { bestRated, rateCharacter, ratingFor } from './ratings.js';
import { forgetSkills, learnSkill, learnTalent, resetPrice, skillLevels, talentNumbers } from './skills.js';
import { buySkin, ownedSkins, wearSkin } from './skins.js';

addTexts({
  priceChanged: { kr: '가격이 바뀌었어요. 다시 확인해 주세요.', en: 'The price has changed. Please check it again.' },
});

/** A character's sheet: its numbers and what it wears. The quick slots are for its own player only. */
function sheet({ account, character }, data, isOwn = true) {
  const items = character.items.filter((item) => isWorn(item) || (isOwn && isReady(item)));
  return {
    character: { ...characterForClient(character, account, data), ...wornBadgeRecord(character, data) },
    equipList: items.map((item) => itemRecord(item, character.no, data)),
  };
}

/** `cNo` names the character to look at here, not the one who asks. */
function findCharacter({ cNo, searchName }, { data, store }) {
  const isMeant = (one) => (typeof searchName === 'string' ? data.isCalled(one, searchName) : one.no === cNo);
  const found = everybody(store).find(({ character }) => isMeant(character));
  if (!found) throw new Refusal('noCharacter');
  return found;
}

/** What a stack that came back into the bag adds there. */
const backInBag = (goods, { item, count }) => ({ ...goods.record(item), i_cnt: count });

export default {
  getCharacterDetail({ account }, params, game) {
    const found = findCharacter(params, game);
    return sheet(found, game.data, found.account === account);
  },

  equipItem({ goods, data }, { rNo }) {
    const { item, before } = wear(goods, rNo);
    return {
      ...sheet(goods, data),
      equipedItem: goods.record(item),
      ...(before && { releaseItem: goods.record(before) }),
    };
  },

  releaseItem({ goods, data }, { rNo }) {
    const releaseItem = goods.record(takeOff(goods, rNo));
    return { ...sheet(goods, data), releaseItem };
  },

  addQuickSlot({ goods }, { rNo, slotNo }) {
    const { item, before } = makeReady(goods, rNo, slotNo);
    return { itemInfo: goods.record(item), ...(before && { releaseItem: backInBag(goods, before) }) };
  },

  removeQuickSlot: ({ goods }, { rNo }) => ({ itemInfo: goods.record(takeBack(goods, rNo)) }),

  getCharacterSkillInfo: ({ goods, account, data }) => characterForClient(goods.character, account, data),

  upgradeSkill({ goods, data }, { skillNo }) {
    const { character } = goods;
    const skillType = learnSkill(character, skillNo, data);
    return { skillType, skillPoint: character.skillPoint, newSkillList: skillLevels(character, skillType, data) };
  },

  upgradeAttribute({ goods, data }, { attNo }) {
    learnTalent(goods.character, attNo, data);
    return { newAttributList: talentNumbers(goods.character, data) };
  },

  /** At the price that the player has agreed to, or not at all. */
  resetSkill({ goods, data }, { price }, { clock }) {
    if (price !== resetPrice(clock(), data)) throw new Refusal('priceChanged');
    forgetSkills(goods.character);
    goods.pay(price, 'DIAMOND');
    return { skillInit: 1, ...goods.wallet };
  },

  getCharacterSkinList: ({ goods, data }) => ({
    skinNoList: ownedSkins(goods.character, data).map(({ js_no }) => ({ skin_no: js_no })),
  }),

  buyCharacterSkin({ goods }, { skinNo }) {
    buySkin(goods, skinNo);
    return { skinNo, ...goods.wallet };
  },

  /** The guild sees the new clothes in the village. */
  equipCharacterSkin({ goods, data }, { skinNo }, game) {
    wearSkin(goods.character, skinNo, data);
    if (goods.character.guild) tellGuild(goods.character, game);
    return { skinNo };
  },

  getBadgeList: ({ goods }, params, game) => ({ badgeList: badgeList(goods, game) }),

  useBadge({ goods }, { badgeNo }, game) {
    wearBadge(goods, badgeNo, game);
    return { badgeNo };
  },

  getBadgeEnchantInfo: ({ goods }, { badgeNo }, game) => upgradeTerms(goods, badgeNo, game),

  enchantBadge({ goods }, { badgeNo }, game) {
    upgradeBadge(goods, badgeNo, game);
    return goods.wallet;
  },

  getCharacterRate: (player, { targetCNo: cNo }, game) => ratingFor(findCharacter({ cNo }, game).character, player),

  voteCharacterRate(player, { targetCNo: cNo, rate }, game) {
    rateCharacter(findCharacter({ cNo }, game).character, rate, player);
    return { rate };
  },

  getTopRateCharacter: ({ data }, { targetJNo }, { store }) => ({
    topCharacterList: bestRated(targetJNo, { data, store }),
  }),
};
