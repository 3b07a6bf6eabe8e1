import { wornSlot } from '../goods/equipment.js';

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

/** The plainest weapon and clothes of a job. */
function outfit(job, data, store) {
  const isFirst = ({ i_part, i_useJob, i_reqLevel }, part) =>
    i_part === part && i_reqLevel === 1 && [0, job].includes(i_useJob);
  return WORN.map((part) => {
    const kind = data.items.find((one) => isFirst(one, part));
    return { rNo: store.nextNo(), no: kind.i_no, count: 1, slotNo: wornSlot(kind) };
  });
}

/** What a new character sets out with: armed and dressed, potions at hand, and something to try on and to open. */
export function startingItems(job, data, store) {
  const own = (no, count, slotNo) => ({ rNo: store.nextNo(), no, count, slotNo });
  return [
    ...outfit(job, data, store),
    ...READY.map(([no, count], i) => own(no, count, -100 - i)),
    ...IN_BAG.map(([no, count], i) => own(no, count, i + 1)),
  ];
}

/** What a character has who takes the place of a deleted one: it can be worn, but brings nothing. */
export const lentItems = ({ no, job }, data, store) =>
  outfit(job, data, store).map((item) => ({ ...item, owner: no, isLent: true }));
