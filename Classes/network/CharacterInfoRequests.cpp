/*
 * Sends what concerns a character's skills, skins, badges, equipment and ratings, all under
 * "characterInfo". Three ways out are used: askAsAccount for the two detail lookups, trade for
 * resetting skills, buying a skin and enchanting a badge, and ask for the rest. A new request has
 * to pick among them here, as the caller has no say in it.
 */
#include "network/CharacterInfoRequests.h"

#include "network/Request.h"

namespace game {

namespace request {

void getCharacterDetail(int cNo) {
    askAsAccount("characterInfo", KEY_GET_CHARACTER_DETAIL, {{"cNo", cNo}});
}

// Shares its key with the lookup by number; only the name of the value sent, searchName instead of
// cNo, tells the two apart.
void getCharacterDetail(const std::string& searchName) {
    askAsAccount("characterInfo", KEY_GET_CHARACTER_DETAIL, {{"searchName", searchName}});
}

void getCharacterSkillInfo() {
    ask("characterInfo", KEY_GET_CHARACTER_SKILL_INFO);
}

void upgradeSkill(int skillNo) {
    ask("characterInfo", KEY_UPGRADE_SKILL, {{"skillNo", skillNo}});
}

void upgradeAttribute(int attNo) {
    ask("characterInfo", KEY_UPGRADE_ATTRIBUTE, {{"attNo", attNo}});
}

// The price comes from the caller, while buying a skin and enchanting a badge send only a number
// and no price.
void resetSkill(int64_t price) {
    trade("characterInfo", KEY_RESET_SKILL, {{"price", price}});
}

void getCharacterSkinList() {
    ask("characterInfo", KEY_GET_CHARACTER_SKIN_LIST);
}

void buyCharacterSkin(int skinNo) {
    trade("characterInfo", KEY_BUY_CHARACTER_SKIN, {{"skinNo", skinNo}});
}

void equipCharacterSkin(int skinNo) {
    ask("characterInfo", KEY_EQUIP_CHARACTER_SKIN, {{"skinNo", skinNo}});
}

void getBadgeList() {
    ask("characterInfo", KEY_GET_BADGE_LIST);
}

void getBadgeEnchantInfo(int badgeNo) {
    ask("characterInfo", KEY_GET_BADGE_ENCHANT_INFO, {{"badgeNo", badgeNo}});
}

void enchantBadge(int badgeNo) {
    trade("characterInfo", KEY_ENCHANT_BADGE, {{"badgeNo", badgeNo}});
}

void useBadge(int badgeNo) {
    ask("characterInfo", KEY_USE_BADGE, {{"badgeNo", badgeNo}});
}

void equipItem(int rNo) {
    ask("characterInfo", KEY_EQUIP_ITEM, {{"rNo", rNo}});
}

void releaseItem(int rNo) {
    ask("characterInfo", KEY_RELEASE_ITEM, {{"rNo", rNo}});
}

void addQuickSlot(int rNo, int slotNo) {
    ask("characterInfo", KEY_ADD_QUICK_SLOT, {{"rNo", rNo}, {"slotNo", slotNo}});
}

// Takes the item's number and not the slot's, so the caller needn't know which slot the item sits
// in.
void removeQuickSlot(int rNo) {
    ask("characterInfo", KEY_REMOVE_QUICK_SLOT, {{"rNo", rNo}});
}

void voteCharacterRate(int targetCNo, int rate) {
    ask("characterInfo", KEY_VOTE_CHARACTER_RATE, {{"targetCNo", targetCNo}, {"rate", rate}});
}

void getCharacterRate(int targetCNo) {
    ask("characterInfo", KEY_GET_CHARACTER_RATE, {{"targetCNo", targetCNo}});
}

void getTopRateCharacter(int targetJNo) {
    ask("characterInfo", KEY_GET_TOP_RATE_CHARACTER, {{"targetJNo", targetJNo}});
}

}  // namespace request
}  // namespace game
