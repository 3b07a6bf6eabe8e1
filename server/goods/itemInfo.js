import { mysteryKind } from '../gamble/gambling.js';
import { Refusal } from '../refusal.js';
import { isWorn } from './equipment.js';
import { itemRecord, kindRecord } from './items.js';

/**
 * All about an item that the player owns, or else about `foreign`, somebody else's item, or about a kind; and about
 * what the player's character wears in its place.
 */
export function itemInfo({ character, account }, { rNo, iNo }, data, foreign = null) {
  const items = character?.items ?? [];
  const worn = items.filter(isWorn);
  const kept = [...(account?.storage ?? []), ...(account?.devilCube ?? [])];
  const own = items.find((item) => item.rNo === rNo);
  const item = own ?? kept.find((one) => one.rNo === rNo) ?? foreign;
  const kind = data.item(item?.no ?? iNo) ?? mysteryKind(iNo, data);
  if (!kind) throw new Refusal('badRequest');
  const record = item
    ? itemRecord(item, own ? character.no : 0, data)
    : kindRecord(kind, {
        i_cnt: 1,
        i_slotNo: 0,
        i_dura: kind.i_type === 'EQUIP' ? data.gameConfig.maxEnchantDuration : -1,
      });
  const rival =
    kind.i_type === 'EQUIP' && !(own && isWorn(own)) && worn.find(({ no }) => data.item(no).i_part === kind.i_part);
  return {
    itemInfo: { ...record, ...setInfo(kind, worn, data) },
    ...(rival && {
      equipInfo: { ...itemRecord(rival, character.no, data), ...setInfo(data.item(rival.no), worn, data) },
    }),
  };
}

/** A set's bonuses begin with the number of pieces that they need and name it again before the colon. */
function setInfo({ i_no }, wornItems, data) {
  const set = data.itemSets.find(({ items }) => items.includes(i_no));
  if (!set) return {};
  const gainText = ([no, value]) => `${data.itemOptions[no - 1].o_desc} +${value}`;
  return {
    setItems: set.items.map((no) => ({
      ...{ i_no: no, i_name: data.item(no).i_name },
      isEquip: wornItems.some((item) => item.no === no) ? 1 : 0,
    })),
    setItemDesc: JSON.stringify(
      set.bonuses.map(({ pieces, name, gain }) => `${pieces}${name}${pieces}: ${gainText(gain)}`),
    ),
  };
}
