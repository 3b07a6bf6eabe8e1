import { wornSlot } from './equipment.js';

const WORN = ['HAND', 'CHEST'];
const READY = [
  [51, 10],
  [53, 10],
];
const IN_BAG = [
  [26, 1],
  [30, 1],
  [57, 3],
  [106, 1],
];

/** What a new character sets out with: armed and dressed, potions at hand, and something to try on and to open. */
export function startingItems(job, data, store) {
  const own = (no, count, slotNo) => ({ rNo: store.nextNo(), no, count, slotNo });
  const first = (part) => data.items.find((item) => item.i_part === part && [0, job].includes(item.i_useJob));
  return [
    ...WORN.map((part) => own(first(part).i_no, 1, wornSlot(first(part)))),
    ...READY.map(([no, count], i) => own(no, count, -100 - i)),
    ...IN_BAG.map(([no, count], i) => own(no, count, i + 1)),
  ];
}
