#include "network/CharacterInfoRequests.h"

#include "constants/RequestKeys.h"
#include "network/Request.h"

namespace game {

void CharacterInfoRequests::getCharacterDetail(int cNo) {
    askAsAccount("characterInfo", KEY_GET_CHARACTER_DETAIL, {{"cNo", cNo}});
}

void CharacterInfoRequests::getCharacterDetail(const std::string& searchName) {
    askAsAccount("characterInfo", KEY_GET_CHARACTER_DETAIL, {{"searchName", searchName}});
}

void CharacterInfoRequests::getCharacterSkillInfo() {
    ask("characterInfo", KEY_GET_CHARACTER_SKILL_INFO);
}

void CharacterInfoRequests::upgradeSkill(int skillNo) {
    ask("characterInfo", KEY_UPGRADE_SKILL, {{"skillNo", skillNo}});
}

void CharacterInfoRequests::upgradeAttribute(int attNo) {
    ask("characterInfo", KEY_UPGRADE_ATTRIBUTE, {{"attNo", attNo}});
}

void CharacterInfoRequests::resetSkill(int price) {
    ask("characterInfo", KEY_RESET_SKILL, {{"price", price}});
}

void CharacterInfoRequests::getCharacterSkinList() {
    ask("characterInfo", KEY_GET_CHARACTER_SKIN_LIST);
}

void CharacterInfoRequests::buyCharacterSkin(int skinNo) {
    ask("characterInfo", KEY_BUY_CHARACTER_SKIN, {{"skinNo", skinNo}});
}

void CharacterInfoRequests::equipCharacterSkin(int skinNo) {
    ask("characterInfo", KEY_EQUIP_CHARACTER_SKIN, {{"skinNo", skinNo}});
}

void CharacterInfoRequests::getBadgeList() {
    ask("characterInfo", KEY_GET_BADGE_LIST);
}

void CharacterInfoRequests::getBadgeEnchantInfo(int badgeNo) {
    ask("characterInfo", KEY_GET_BADGE_ENCHANT_INFO, {{"badgeNo", badgeNo}});
}

void CharacterInfoRequests::enchantBadge(int badgeNo) {
    ask("characterInfo", KEY_ENCHANT_BADGE, {{"badgeNo", badgeNo}});
}

void CharacterInfoRequests::useBadge(int badgeNo) {
    ask("characterInfo", KEY_USE_BADGE, {{"badgeNo", badgeNo}});
}

void CharacterInfoRequests::equipItem(int rNo) {
    ask("characterInfo", KEY_EQUIP_ITEM, {{"rNo", rNo}});
}

void CharacterInfoRequests::releaseItem(int rNo) {
    ask("characterInfo", KEY_RELEASE_ITEM, {{"rNo", rNo}});
}

void CharacterInfoRequests::addQuickSlot(int rNo, int slotNo) {
    ask("characterInfo", KEY_ADD_QUICK_SLOT, {{"rNo", rNo}, {"slotNo", slotNo}});
}

void CharacterInfoRequests::removeQuickSlot(int rNo) {
    ask("characterInfo", KEY_REMOVE_QUICK_SLOT, {{"rNo", rNo}});
}

void CharacterInfoRequests::voteCharacterRate(int targetCNo, int rate) {
    ask("characterInfo", KEY_VOTE_CHARACTER_RATE, {{"targetCNo", targetCNo}, {"rate", rate}});
}

void CharacterInfoRequests::getCharacterRate(int targetCNo) {
    ask("characterInfo", KEY_GET_CHARACTER_RATE, {{"targetCNo", targetCNo}});
}

void CharacterInfoRequests::getTopRateCharacter(int targetJNo) {
    ask("characterInfo", KEY_GET_TOP_RATE_CHARACTER, {{"targetJNo", targetJNo}});
}

}  // namespace game
