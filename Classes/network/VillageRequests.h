#pragma once

#include <string>

namespace game {

namespace request {

void getServerTime();
void getBadgeInfo(const std::string& type);
void getDummyData();
void enterVillage();
void getStructureList();
void upgradeStructure(int structureNo, const std::string& costType);

}  // namespace request

}  // namespace game
