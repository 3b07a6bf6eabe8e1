/*
 * Names the messages of the "enchant" group and declares their senders. Items are passed by
 * number, and a second number is added where a ticket or recipe takes part.
 */
#pragma once

#include "model/Currency.h"

namespace game {

inline constexpr const char* KEY_GET_DISASSEMBLE_INFO = "getDisassembleInfo";
inline constexpr const char* KEY_GET_DISASSEMBLE_VALUE = "getDisassembleValue";
inline constexpr const char* KEY_GET_ENCHANT_INFO = "getEnchantInfo";
inline constexpr const char* KEY_GET_MAGIC_ENCHANT_INFO = "getMagicEnchantInfo";
inline constexpr const char* KEY_GET_ENCHANT_TICKET_INFO = "getEnchantTicketInfo";
inline constexpr const char* KEY_ENCHANT_ITEM_BY_TICKET = "enchantItemByTicket";
inline constexpr const char* KEY_ENCHANT_ITEM = "enchantItem";
inline constexpr const char* KEY_MAGIC_ENCHANT_ITEM = "magicEnchantItem";
inline constexpr const char* KEY_GET_SYNTHESIS_INFO = "getSynthesisInfo";
// Serves both synthesisItem and reSynthesisItem; a change to this text affects both.
inline constexpr const char* KEY_SYNTHESIS_ITEM = "synthesisItem";
inline constexpr const char* KEY_TRANSCEND_INFO = "transcendInfo";
inline constexpr const char* KEY_TRANSCEND_ITEM = "transcendItem";

namespace request {

void getDisassembleInfo(int rNo);
void getDisassembleValue(int rNo);
void getEnchantInfo(int rNo);
// Of the functions here, only this one lets the caller choose a currency.
void enchantItem(int rNo, Currency currency);
void getEnchantTicketInfo(int rNo, int consumeRNo);
// Takes the same two numbers, in the same order, as getEnchantTicketInfo. Both are ints, so a swap
// of item and ticket compiles.
void enchantItemByTicket(int rNo, int consumeRNo);
void getMagicEnchantInfo(int rNo, int recipeRNo);
void magicEnchantItem(int rNo, int recipeRNo);
void getSynthesisInfo(int rNo);
void synthesisItem(int rNo);
void reSynthesisItem(int rNo);
void transcendInfo(int rNo);
void transcendItem(int rNo);

}  // namespace request

}  // namespace game
