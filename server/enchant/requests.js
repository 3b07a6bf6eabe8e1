import { addMagic, dismantle, dismantleInfo, magicInfo, synthesis, synthesisInfo } from './crafting.js';
import { enchant, enchantByTicket, enchantInfo, ticketInfo, transcend, transcendInfo } from './enchanting.js';

/** The smithy. What only describes an upgrade changes nothing. */
export default {
  getEnchantInfo: ({ goods }, { rNo }) => enchantInfo(goods, rNo),
  enchantItem: ({ goods }, { rNo, priceType }, { random }) => ({
    ...enchant(goods, rNo, priceType, random),
    ...goods.wallet,
  }),

  getEnchantTicketInfo: ({ goods }, { rNo, consumeRNo }) => ticketInfo(goods, rNo, consumeRNo),
  enchantItemByTicket: ({ goods }, { rNo, consumeRNo }, { random }) => enchantByTicket(goods, rNo, consumeRNo, random),

  getMagicEnchantInfo: ({ goods }, { rNo, recipeRNo }) => magicInfo(goods, rNo, recipeRNo),
  magicEnchantItem: ({ goods }, { rNo, recipeRNo }) => ({ ...addMagic(goods, rNo, recipeRNo), ...goods.wallet }),

  getDisassembleInfo: ({ goods }, { rNo }) => dismantleInfo(goods, rNo),
  getDisassembleValue: ({ goods }, { rNo }, { random }) => dismantle(goods, rNo, random),

  /** New options for gear, other materials for materials. */
  getSynthesisInfo: ({ goods }, { rNo }) => synthesisInfo(goods, rNo),
  synthesisItem: ({ goods }, { rNo, retry }, game) => ({
    ...synthesis(goods, rNo, retry === 1, game),
    ...goods.wallet,
  }),

  transcendInfo: ({ goods }, { rNo }) => transcendInfo(goods, rNo),
  transcendItem: ({ goods }, { rNo }) => transcend(goods, rNo),
};
