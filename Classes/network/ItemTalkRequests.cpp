/*
 * Sends the requests to list, write, like and delete talk about an item. Their group is "item";
 * listing and writing go by iNo, liking and deleting by tNo.
 */
#include "network/ItemTalkRequests.h"

#include "network/Request.h"

namespace game {

namespace request {

void getItemTalkList(int iNo, int type, int limit) {
    ask("item", KEY_GET_ITEM_TALK_LIST, {{"limit", limit}, {"type", type}, {"iNo", iNo}});
}

// The text passes through withoutTerminator before it is sent.
void writeItemTalk(int iNo, const std::string& talk) {
    ask("item", KEY_WRITE_ITEM_TALK, {{"iNo", iNo}, {"talk", withoutTerminator(talk)}});
}

void likeItemTalk(int tNo) {
    ask("item", KEY_LIKE_ITEM_TALK, {{"tNo", tNo}});
}

void deleteItemTalk(int tNo) {
    ask("item", KEY_DELETE_ITEM_TALK, {{"tNo", tNo}});
}

}  // namespace request
}  // namespace game
