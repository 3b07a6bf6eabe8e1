#pragma once

#include <string>

namespace game {

struct EnchantRequests {
    static void getDisassembleInfo(int rNo);
    static void getDisassembleValue(int rNo);
    static void getEnchantInfo(int rNo);
    static void enchantItem(int rNo, const std::string& priceType);
    static void getEnchantTicketInfo(int rNo, int consumeRNo);
    static void enchantItemByTicket(int rNo, int consumeRNo);
    static void getMagicEnchantInfo(int rNo, int recipeRNo);
    static void magicEnchantItem(int rNo, int recipeRNo);
    static void getSynthesisInfo(int rNo);
    static void synthesisItem(int rNo);
    static void reSynthesisItem(int rNo);
    static void transcendInfo(int rNo);
    static void transcendItem(int rNo);
};

}  // namespace game
