#pragma once

#include <string>

namespace game {

struct CharacterInfoRequests {
    static void getCharacterDetail(int cNo);
    static void getCharacterDetail(const std::string& searchName);
    static void getCharacterSkillInfo();
    static void upgradeSkill(int skillNo);
    static void upgradeAttribute(int attNo);
    static void resetSkill(int price);
    static void getCharacterSkinList();
    static void buyCharacterSkin(int skinNo);
    static void equipCharacterSkin(int skinNo);
    static void getBadgeList();
    static void getBadgeEnchantInfo(int badgeNo);
    static void enchantBadge(int badgeNo);
    static void useBadge(int badgeNo);
    static void equipItem(int rNo);
    static void releaseItem(int rNo);
    static void addQuickSlot(int rNo, int slotNo);
    static void removeQuickSlot(int rNo);
    static void voteCharacterRate(int targetCNo, int rate);
    static void getCharacterRate(int targetCNo);
    static void getTopRateCharacter(int targetJNo);
};

}  // namespace game
