#include "network/EnchantRequests.h"

#include "constants/RequestKeys.h"
#include "network/Request.h"

namespace game {

void EnchantRequests::getDisassembleInfo(int rNo) {
    ask("enchant", KEY_GET_DISASSEMBLE_INFO, {{"rNo", rNo}});
}

void EnchantRequests::getDisassembleValue(int rNo) {
    ask("enchant", KEY_GET_DISASSEMBLE_VALUE, {{"rNo", rNo}});
}

void EnchantRequests::getEnchantInfo(int rNo) {
    ask("enchant", KEY_GET_ENCHANT_INFO, {{"rNo", rNo}});
}

void EnchantRequests::enchantItem(int rNo, const std::string& priceType) {
    ask("enchant", KEY_ENCHANT_ITEM, {{"rNo", rNo}, {"priceType", priceType}});
}

void EnchantRequests::getEnchantTicketInfo(int rNo, int consumeRNo) {
    ask("enchant", KEY_GET_ENCHANT_TICKET_INFO, {{"rNo", rNo}, {"consumeRNo", consumeRNo}});
}

void EnchantRequests::enchantItemByTicket(int rNo, int consumeRNo) {
    ask("enchant", KEY_ENCHANT_ITEM_BY_TICKET, {{"rNo", rNo}, {"consumeRNo", consumeRNo}});
}

void EnchantRequests::getMagicEnchantInfo(int rNo, int recipeRNo) {
    ask("enchant", KEY_GET_MAGIC_ENCHANT_INFO, {{"rNo", rNo}, {"recipeRNo", recipeRNo}});
}

void EnchantRequests::magicEnchantItem(int rNo, int recipeRNo) {
    ask("enchant", KEY_MAGIC_ENCHANT_ITEM, {{"rNo", rNo}, {"recipeRNo", recipeRNo}});
}

void EnchantRequests::getSynthesisInfo(int rNo) {
    ask("enchant", KEY_GET_SYNTHESIS_INFO, {{"rNo", rNo}});
}

void EnchantRequests::synthesisItem(int rNo) {
    ask("enchant", KEY_SYNTHESIS_ITEM, {{"rNo", rNo}});
}

void EnchantRequests::reSynthesisItem(int rNo) {
    ask("enchant", KEY_SYNTHESIS_ITEM, {{"rNo", rNo}, {"retry", 1}});
}

void EnchantRequests::transcendInfo(int rNo) {
    ask("enchant", KEY_TRANSCEND_INFO, {{"rNo", rNo}});
}

void EnchantRequests::transcendItem(int rNo) {
    ask("enchant", KEY_TRANSCEND_ITEM, {{"rNo", rNo}});
}

}  // namespace game
