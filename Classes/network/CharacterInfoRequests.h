#pragma once

#include <string>

namespace game {

namespace request {

void getCharacterDetail(int cNo);
void getCharacterDetail(const std::string& searchName);
void getCharacterSkillInfo();
void upgradeSkill(int skillNo);
void upgradeAttribute(int attNo);
void resetSkill(int price);
void getCharacterSkinList();
void buyCharacterSkin(int skinNo);
void equipCharacterSkin(int skinNo);
void getBadgeList();
void getBadgeEnchantInfo(int badgeNo);
void enchantBadge(int badgeNo);
void useBadge(int badgeNo);
void equipItem(int rNo);
void releaseItem(int rNo);
void addQuickSlot(int rNo, int slotNo);
void removeQuickSlot(int rNo);
void voteCharacterRate(int targetCNo, int rate);
void getCharacterRate(int targetCNo);
void getTopRateCharacter(int targetJNo);

}  // namespace request

}  // namespace game
