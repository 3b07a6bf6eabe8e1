import { forClient } from './gameData.js';
import { Refusal } from './refusal.js';

/**
 * All about an item that the character owns, or else about its kind, and about what is worn in its place.
 * An owned item is `{ rNo, no, count, slotNo }`; the slots of what is worn lie below 0.
 */
export function itemInfo({ items = [], no: cNo }, { rNo, iNo }, data) {
  const find = (no) => data.items.find((item) => item.i_no === no);
  const wornItems = items.filter(({ slotNo }) => slotNo < 0);
  const fullItem = ({ rNo, no, count, slotNo }) => {
    const kind = find(no);
    const isEquipment = kind.i_type === 'EQUIP';
    return forClient({
      ...kind,
      ...{ r_no: rNo, c_no: rNo ? cNo : 0, i_cnt: count, i_slotNo: slotNo ?? 1 },
      ...{ i_orgGrade: kind.i_grade, i_orgAbil: kind.i_optAbil ?? [], i_defaultAbil: kind.i_baseAbil },
      ...(isEquipment && { i_dura: data.gameConfig.maxEnchantDuration }),
      ...setInfo(kind, wornItems, data),
    });
  };

  const asked = items.find((item) => item.rNo === rNo) ?? { rNo: 0, no: iNo, count: 1, slotNo: 0 };
  const kind = find(asked.no);
  if (!kind) throw new Refusal('badRequest');
  const worn =
    kind.i_type === 'EQUIP' && !(asked.slotNo < 0) && wornItems.find((item) => find(item.no).i_part === kind.i_part);
  return { itemInfo: fullItem(asked), ...(worn && { equipInfo: fullItem(worn) }) };
}

/** A set's bonuses begin with the number of pieces that they need and name it again before the colon. */
function setInfo({ i_no }, wornItems, data) {
  const set = data.itemSets.find(({ items }) => items.includes(i_no));
  if (!set) return {};
  const members = set.items.map((no) => data.items.find((item) => item.i_no === no));
  return {
    setItems: members.map((item) => ({
      ...{ i_no: item.i_no, i_name: item.i_name },
      isEquip: wornItems.some(({ no }) => no === item.i_no) ? 1 : 0,
    })),
    setItemDesc: JSON.stringify(set.bonuses.map(({ pieces, name, gain }) => `${pieces}${name}${pieces}: ${gain}`)),
  };
}
