import { addTexts, Refusal } from '../refusal.js';

addTexts({
  skinOwned: { kr: '이미 가지고 있는 스킨이에요.', en: 'You already have this skin.' },
  skinNotOwned: { kr: '가지고 있지 않은 스킨이에요.', en: 'You do not have this skin.' },
});

/** What a job starts out in costs nothing and belongs to everybody. */
const owns = ({ skins = [] }, { js_no, js_price }) => js_price === 0 || skins.includes(js_no);

const skinsFor = ({ job }, data) => data.jobSkins.filter(({ js_job }) => js_job === job);

function findSkin(character, no, data) {
  const skin = skinsFor(character, data).find(({ js_no }) => js_no === no);
  if (!skin) throw new Refusal('badRequest');
  return skin;
}

export const ownedSkins = (character, data) => skinsFor(character, data).filter((skin) => owns(character, skin));

/** The item that comes with it needs room in the bag. */
export function buySkin(goods, no) {
  const { character, data } = goods;
  const skin = findSkin(character, no, data);
  if (owns(character, skin)) throw new Refusal('skinOwned');
  goods.pay(skin.js_price, 'DIAMOND');
  if (skin.bonusItem) goods.add(skin.bonusItem);
  character.skins = [...(character.skins ?? []), no];
}

export function wearSkin(character, no, data) {
  if (!owns(character, findSkin(character, no, data))) throw new Refusal('skinNotOwned');
  character.skin = no;
}
