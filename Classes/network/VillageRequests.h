/*
 * Names the requests about the village and declares the functions that send them. None returns an
 * answer: that comes later as a message with the same key, which a screen has to recognise.
 */
#pragma once

#include <string>

#include "model/Currency.h"

namespace game {

inline constexpr const char* KEY_GET_SERVER_TIME = "getServerTime";
inline constexpr const char* KEY_GET_DUMMY_DATA = "getDummyData";
inline constexpr const char* KEY_ENTER_VILLAGE = "enterVillage";
inline constexpr const char* KEY_GET_STRUCTURE_LIST = "getStructureList";
inline constexpr const char* KEY_UPGRADE_STRUCTURE = "upgradeStructure";
inline constexpr const char* KEY_GET_BADGE_INFO = "getBadgeInfo";

namespace request {

void getServerTime();
void getBadgeInfo(const std::string& type);
void getDummyData();
void enterVillage();
void getStructureList();
void upgradeStructure(int structureNo, Currency currency);

}  // namespace request

}  // namespace game
