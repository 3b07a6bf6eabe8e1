import { putLetter } from '../post/mail.js';
import { Refusal } from '../refusal.js';
import { Goods } from './Goods.js';
import { kindRecord } from './items.js';

/*
 * What a battle or a fring's adventure has brought may find no room in the bag. It waits in the mailbox then, and the
 * result screen offers it there and then, by the number of the battle or adventure: the letters' `clearNo`.
 */

/** Puts all into the bag, or all into the mailbox; false is the mailbox. */
export function giveOrMail(owner, items, clearNo, { data, store }) {
  const goods = new Goods(owner, { data, store });
  const fits = goods.fits(items);
  items.forEach(({ no, count }, place) => {
    if (fits) goods.add(no, count);
    else putLetter(owner.account, { clearNo, place, itemNo: no, count }, store);
  });
  return fits;
}

export const itemForClient = ({ no, count }, data, i) =>
  kindRecord(data.item(no), { i_cnt: count, i_slotNo: i, isPrimary: i === 0 ? 1 : 0 });

export const leftovers = (account, clearNo, data) =>
  (account.mail ?? [])
    .filter((letter) => letter.clearNo && letter.clearNo === clearNo)
    .map(({ no, place, itemNo, count }) => ({ ...itemForClient({ no: itemNo, count }, data, place), rewardNo: no }));

export function takeLeftover(goods, rewardNo) {
  const { mail = [] } = goods.account;
  const index = mail.findIndex(({ no, clearNo }) => clearNo && no === rewardNo);
  if (index < 0) throw new Refusal('itemGone');
  const [{ itemNo, count }] = mail.splice(index, 1);
  goods.add(itemNo, count);
}
