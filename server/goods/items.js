import { forClient } from '../gameData.js';
import { isWorn } from './equipment.js';

/** What one of each currency is worth in gold. */
export const IN_GOLD = { GOLD: 1, DIAMOND: 100 };
const SOLD_FOR = 0.25;

/** What one of a kind costs, in gold. */
const goldPrice = ({ i_price, i_priceType }) => i_price * IN_GOLD[i_priceType];

/** What the shop gives for one, in gold. */
export const salePrice = (kind) => Math.ceil(goldPrice(kind) * SOLD_FOR);

/** What players may expect to pay each other for one. */
export function worthOf({ no }, data) {
  const kind = data.item(no);
  return IN_GOLD[kind.i_desc?.money] ?? goldPrice(kind);
}

/**
 * An item's base ability: `plain` as it came, `full` with what enchanting has added. A rune's falls instead. Each level
 * changes it by one at least, however weak the item is.
 */
export function abilityOf({ base, enchant = 0 }, { i_baseAbil = 0, i_part }) {
  const plain = base ?? i_baseAbil;
  const change = Math.max(enchant, Math.ceil((plain * enchant * (i_part === 'RUNE' ? 3 : 6)) / 100));
  return { plain, full: i_part === 'RUNE' ? plain - change : plain + change };
}

/** An item's options, as a list of [number, value]: its own, or those of its kind. */
export function optionsOf({ options }, { i_optAbil = [], i_optValue = [] }, data) {
  return options ?? i_optAbil.map((no, i) => [no, i_optValue[i] ?? data.itemOptions[no - 1].o_value]);
}

/** An owned item as the client reads it; that of an account's storage belongs to character 0. */
export function itemRecord(item, cNo, data) {
  const kind = data.item(item.no);
  const { plain, full } = abilityOf(item, kind);
  const options = optionsOf(item, kind, data);
  const magic = data.magicEnchants.find(({ me_no }) => me_no === item.magic);
  return forClient({
    ...kind,
    ...{ r_no: item.rNo, c_no: cNo, i_cnt: item.count, i_slotNo: item.slotNo },
    ...{ i_price: item.isLent ? 0 : salePrice(kind), i_priceType: 'GOLD' },
    ...{ i_grade: item.grade ?? kind.i_grade, i_orgGrade: kind.i_grade, i_ownerNo: item.owner ?? 0 },
    ...(kind.i_type === 'EQUIP' && {
      ...{ i_baseAbil: full, i_defaultAbil: plain, i_enchant: item.enchant ?? 0 },
      ...{ i_dura: item.dura ?? data.gameConfig.maxEnchantDuration, i_orgAbil: kind.i_optAbil ?? [] },
      ...{ i_optAbil: options.map(([no]) => no), i_optValue: options.map(([, value]) => value) },
    }),
    ...(magic && {
      ...{ i_magicEnchant: magic.me_no, m_grade: magic.me_grade, m_name: magic.me_name },
      ...{ m_desc: magic.me_desc, m_part: magic.me_part },
    }),
  });
}

/** What a character wears, for others to see. */
export const wornRecords = (character, data) =>
  character.items.filter(isWorn).map((item) => itemRecord(item, character.no, data));

/** One that nobody owns yet, such as in a shop. */
export function kindRecord(kind, more = {}) {
  const { i_baseAbil = 0, i_optAbil = [] } = kind;
  return forClient({ ...kind, i_defaultAbil: i_baseAbil, i_orgGrade: kind.i_grade, i_orgAbil: i_optAbil, ...more });
}
