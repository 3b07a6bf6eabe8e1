/*
 * Sends the requests for taking items apart, enchanting, synthesis and transcending, all in the
 * group "enchant". Most kinds of work come as a pair, one request for information and one for the
 * act, and both take the same item number. Nothing here makes the first come before the second.
 */
#include "network/EnchantRequests.h"

#include "network/Request.h"

namespace game {

namespace request {

void getDisassembleInfo(int rNo) {
    ask("enchant", KEY_GET_DISASSEMBLE_INFO, {{"rNo", rNo}});
}

void getDisassembleValue(int rNo) {
    ask("enchant", KEY_GET_DISASSEMBLE_VALUE, {{"rNo", rNo}});
}

void getEnchantInfo(int rNo) {
    ask("enchant", KEY_GET_ENCHANT_INFO, {{"rNo", rNo}});
}

// The currency travels as text under "priceType", in the form getCapitalName gives; dealOfDevil in
// the gamble group uses getSmallName instead.
void enchantItem(int rNo, Currency currency) {
    trade("enchant", KEY_ENCHANT_ITEM, {{"rNo", rNo}, {"priceType", getCapitalName(currency)}});
}

void getEnchantTicketInfo(int rNo, int consumeRNo) {
    ask("enchant", KEY_GET_ENCHANT_TICKET_INFO, {{"rNo", rNo}, {"consumeRNo", consumeRNo}});
}

void enchantItemByTicket(int rNo, int consumeRNo) {
    ask("enchant", KEY_ENCHANT_ITEM_BY_TICKET, {{"rNo", rNo}, {"consumeRNo", consumeRNo}});
}

void getMagicEnchantInfo(int rNo, int recipeRNo) {
    ask("enchant", KEY_GET_MAGIC_ENCHANT_INFO, {{"rNo", rNo}, {"recipeRNo", recipeRNo}});
}

void magicEnchantItem(int rNo, int recipeRNo) {
    trade("enchant", KEY_MAGIC_ENCHANT_ITEM, {{"rNo", rNo}, {"recipeRNo", recipeRNo}});
}

void getSynthesisInfo(int rNo) {
    ask("enchant", KEY_GET_SYNTHESIS_INFO, {{"rNo", rNo}});
}

void synthesisItem(int rNo) {
    trade("enchant", KEY_SYNTHESIS_ITEM, {{"rNo", rNo}});
}

// Uses the same key as synthesisItem and differs only by "retry" set to 1, so the key alone does
// not tell the two apart.
void reSynthesisItem(int rNo) {
    trade("enchant", KEY_SYNTHESIS_ITEM, {{"rNo", rNo}, {"retry", 1}});
}

void transcendInfo(int rNo) {
    ask("enchant", KEY_TRANSCEND_INFO, {{"rNo", rNo}});
}

void transcendItem(int rNo) {
    ask("enchant", KEY_TRANSCEND_ITEM, {{"rNo", rNo}});
}

}  // namespace request
}  // namespace game
