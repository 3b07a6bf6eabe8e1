#pragma once

#include <string>

namespace game {

namespace request {

void getDisassembleInfo(int rNo);
void getDisassembleValue(int rNo);
void getEnchantInfo(int rNo);
void enchantItem(int rNo, const std::string& priceType);
void getEnchantTicketInfo(int rNo, int consumeRNo);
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
