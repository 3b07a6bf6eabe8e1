#include "network/ItemTalkRequests.h"

#include "constants/RequestKeys.h"
#include "network/Request.h"

namespace game {

void ItemTalkRequests::getItemTalkList(int iNo, int type, int limit) {
    ask("item", KEY_GET_ITEM_TALK_LIST, {{"limit", limit}, {"type", type}, {"iNo", iNo}});
}

void ItemTalkRequests::writeItemTalk(int iNo, const std::string& talk) {
    ask("item", KEY_WRITE_ITEM_TALK, {{"iNo", iNo}, {"talk", withoutTerminator(talk)}});
}

void ItemTalkRequests::likeItemTalk(int tNo) {
    ask("item", KEY_LIKE_ITEM_TALK, {{"tNo", tNo}});
}

void ItemTalkRequests::deleteItemTalk(int tNo) {
    ask("item", KEY_DELETE_ITEM_TALK, {{"tNo", tNo}});
}

}  // namespace game
