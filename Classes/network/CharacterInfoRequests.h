/*
 * Declares the requests about characters, each with a key of its own except the two forms of
 * getCharacterDetail, which share one. None returns an answer or reports a failure to its caller.
 */
#pragma once

#include <string>

namespace game {

// The keys are char pointers: == between two such pointers compares addresses, so hold a received
// text against them as a std::string.
inline constexpr const char* KEY_GET_CHARACTER_DETAIL = "getCharacterDetail";
inline constexpr const char* KEY_UPGRADE_SKILL = "upgradeSkill";
inline constexpr const char* KEY_UPGRADE_ATTRIBUTE = "upgradeAttribute";
inline constexpr const char* KEY_RESET_SKILL = "resetSkill";
inline constexpr const char* KEY_GET_CHARACTER_SKILL_INFO = "getCharacterSkillInfo";
inline constexpr const char* KEY_GET_CHARACTER_SKIN_LIST = "getCharacterSkinList";
inline constexpr const char* KEY_BUY_CHARACTER_SKIN = "buyCharacterSkin";
inline constexpr const char* KEY_EQUIP_CHARACTER_SKIN = "equipCharacterSkin";
inline constexpr const char* KEY_GET_BADGE_LIST = "getBadgeList";
inline constexpr const char* KEY_GET_BADGE_ENCHANT_INFO = "getBadgeEnchantInfo";
inline constexpr const char* KEY_ENCHANT_BADGE = "enchantBadge";
inline constexpr const char* KEY_USE_BADGE = "useBadge";
inline constexpr const char* KEY_EQUIP_ITEM = "equipItem";
inline constexpr const char* KEY_RELEASE_ITEM = "releaseItem";
inline constexpr const char* KEY_ADD_QUICK_SLOT = "addQuickSlot";
inline constexpr const char* KEY_REMOVE_QUICK_SLOT = "removeQuickSlot";
inline constexpr const char* KEY_VOTE_CHARACTER_RATE = "voteCharacterRate";
inline constexpr const char* KEY_GET_CHARACTER_RATE = "getCharacterRate";
inline constexpr const char* KEY_GET_TOP_RATE_CHARACTER = "getTopRateCharacter";

namespace request {

void getCharacterDetail(int cNo);
// Chosen when the argument is a text; a number kept as text would go out as a name to search for,
// so convert it first.
void getCharacterDetail(const std::string& searchName);
void getCharacterSkillInfo();
void upgradeSkill(int skillNo);
void upgradeAttribute(int attNo);
void resetSkill(int64_t price);
void getCharacterSkinList();
void buyCharacterSkin(int skinNo);
void equipCharacterSkin(int skinNo);
void getBadgeList();
void getBadgeEnchantInfo(int badgeNo);
void enchantBadge(int badgeNo);
void useBadge(int badgeNo);
void equipItem(int rNo);
// Like equipItem, it names only the item and not the place where it is worn.
void releaseItem(int rNo);
void addQuickSlot(int rNo, int slotNo);
void removeQuickSlot(int rNo);
void voteCharacterRate(int targetCNo, int rate);
void getCharacterRate(int targetCNo);
// Takes targetJNo where the two above take targetCNo; all are plain ints, so the compiler won't
// catch one passed for the other.
void getTopRateCharacter(int targetJNo);

}  // namespace request

}  // namespace game
