import { Refusal } from '../refusal.js';

export default {
  /** Slots run on across the pages. */
  getStorageItemList({ goods, data }, { storageNo }) {
    const last = storageNo * data.gameConfig.storageSlotCnt;
    if (!(storageNo >= 1) || last > goods.storageSlots) throw new Refusal('slotClosed');
    const isOnPage = ({ slotNo }) => slotNo <= last && slotNo > last - data.gameConfig.storageSlotCnt;
    return { storageItemList: goods.records(goods.storage.filter(isOnPage)) };
  },
};
