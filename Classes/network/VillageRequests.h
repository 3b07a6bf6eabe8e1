#pragma once

#include <string>

namespace game {

struct VillageRequests {
    static void getServerTime();
    static void getBadgeInfo(const std::string& type);
    static void getDumyInfo();
    static void enterVillage();
    static void getStructureList();
    static void upgradeStructure(int structureNo, const std::string& costType);
};

}  // namespace game
