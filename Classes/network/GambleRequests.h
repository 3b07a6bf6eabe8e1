#pragma once

#include <string>

namespace game {

struct GambleRequests {
    static void getGambleItemList(int gambleNo);
    static void refreshGambleItem(int gambleNo);
    static void buyGambleItem(int rNo);
    static void getDevilCubeList();
    static void getPriceDevilCube(int rNo);
    static void registerDevilCube(int rNo);
    static void takeoutDevilCube(int rNo);
    static void getDevilItemInfo(int rNo);
    static void getDealOfDevilList();
    static void dealOfDevil(int phaseNo, const std::string& type);
};

}  // namespace game
