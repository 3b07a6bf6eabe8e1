import { createHmac, randomBytes } from 'node:crypto';

import { sameText } from '../accounts.js';
import { deliver } from '../post/mail.js';
import { addTexts, Refusal } from '../refusal.js';

addTexts({
  notPaid: { kr: '결제가 확인되지 않았어요.', en: 'The payment could not be confirmed.' },
});

/** Tells the device that asking again with the same receipt is of no use. */
const FINAL = { isFinal: 1 };

const productsOf = ({ cashProducts, packages }) => [...cashProducts, ...packages];
/** What comes by mail. */
const giftsOf = ({ items, bonusItem, bonusCount = 1 }) =>
  items ?? (bonusItem ? [{ itemNo: bonusItem, count: bonusCount }] : []);

const ordersOf = (store) => (store.data.orders ??= []);

/** An order is made before the store asks for money; its token is known to the device that made it only. */
export function registerOrder({ userNo, pNo, pId }, { accounts, data, store }) {
  const account = accounts.all.find((one) => one.no === Number(userNo));
  const product = productsOf(data).find((one) => one.p_no === Number(pNo) && one.p_id === pId);
  if (!account || !product) throw new Refusal('badRequest');
  const order = { no: store.nextNo(), userNo: account.no, pNo: product.p_no, token: randomBytes(24).toString('hex') };
  ordersOf(store).push(order);
  return { result: 1, rNo: order.no, secretToken: order.token, pId };
}

/** Credits an order once. Whoever asks again, since they missed the answer, hears the same without getting more. */
export function confirmOrder({ rNo, secretToken, receipt }, game) {
  const { accounts, data, store } = game;
  const order = ordersOf(store).find((one) => one.no === Number(rNo));
  if (!order || !sameText(secretToken, order.token)) throw new Refusal('badRequest', FINAL);
  const account = accounts.all.find((one) => one.no === order.userNo);
  if (!order.storeOrder) {
    const product = productsOf(data).find((one) => one.p_no === order.pNo);
    order.storeOrder = checkReceipt(receipt, order, product, store);
    account.diamond += Math.floor(product.p_diamond_cnt * (1 + (data.events.purchase?.addPercent ?? 0) / 100));
    for (const gift of giftsOf(product)) deliver(game, account, gift);
  }
  return { result: 1, gold: account.gold, diamond: account.diamond };
}

/** The store's own number of the purchase, if the receipt is for this order and has paid for no other. */
function checkReceipt(text, { token }, product, store) {
  let receipt;
  try {
    receipt = JSON.parse(text);
  } catch {
    throw new Refusal('notPaid', FINAL);
  }
  const { order, product: productId, seal } = receipt ?? {};
  const expected = createHmac('sha256', token).update(`${order}\n${productId}`).digest('hex');
  const isUsed = ordersOf(store).some((one) => one.storeOrder === order);
  if (!order || productId !== product.p_id || isUsed || !sameText(seal, expected)) throw new Refusal('notPaid', FINAL);
  return order;
}
