/*
 * Names the messages of the "gamble" group and declares their senders. What the player's own
 * record supplies is absent from the signatures, so a caller cannot ask on behalf of another job
 * or level.
 */
#pragma once

#include "model/Currency.h"

namespace game {

inline constexpr const char* KEY_GET_GAMBLE_ITEM_LIST = "getGambleItemList";
inline constexpr const char* KEY_BUY_GAMBLE_ITEM = "buyGambleItem";
inline constexpr const char* KEY_REFRESH_GAMBLE_ITEM = "refreshGambleItem";
inline constexpr const char* KEY_GET_PRICE_DEVIL_CUBE = "getPriceDevilCube";
inline constexpr const char* KEY_GET_DEVIL_CUBE_LIST = "getDevilCubeList";
inline constexpr const char* KEY_REGISTER_DEVIL_CUBE = "registerDevilCube";
inline constexpr const char* KEY_TAKEOUT_DEVIL_CUBE = "takeoutDevilCube";
inline constexpr const char* KEY_GET_DEVIL_ITEM_INFO = "getDevilItemInfo";
inline constexpr const char* KEY_GET_DEAL_OF_DEVIL_LIST = "getDealOfDevilList";
inline constexpr const char* KEY_DEAL_OF_DEVIL = "dealOfDevil";

namespace request {

void getGambleItemList(int gambleNo);
void refreshGambleItem(int gambleNo);
// Takes no gambleNo, unlike the list and refresh requests; the item number alone says what is
// bought.
void buyGambleItem(int rNo);
void getDevilCubeList();
void getPriceDevilCube(int rNo);
void registerDevilCube(int rNo);
void takeoutDevilCube(int rNo);
void getDevilItemInfo(int rNo);
void getDealOfDevilList();
// The caller chooses both the phase and the currency to pay with.
void dealOfDevil(int phaseNo, Currency currency);

}  // namespace request

}  // namespace game
