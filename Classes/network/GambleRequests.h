#pragma once

#include <string>

namespace game {

namespace request {

void getGambleItemList(int gambleNo);
void refreshGambleItem(int gambleNo);
void buyGambleItem(int rNo);
void getDevilCubeList();
void getPriceDevilCube(int rNo);
void registerDevilCube(int rNo);
void takeoutDevilCube(int rNo);
void getDevilItemInfo(int rNo);
void getDealOfDevilList();
void dealOfDevil(int phaseNo, const std::string& type);

}  // namespace request

}  // namespace game
