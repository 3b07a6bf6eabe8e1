/*
 * Sends the requests of the server's "post" module. Receiving and sending go through `trade`,
 * because their answers also say what the player owns now; the others use the plain `ask`.
 */
#include "network/PostRequests.h"

#include "network/Request.h"

namespace game {

namespace request {

void getPostList(int limit) {
    ask("post", KEY_GET_POST_LIST, {{"limit", limit}});
}

void readPost(int rNo) {
    ask("post", KEY_READ_POST, {{"rNo", rNo}});
}

void receivePost(int rNo) {
    trade("post", KEY_RECEIVE_POST, {{"rNo", rNo}});
}

void deletePost() {
    // No number goes along, so the request itself names no single post.
    ask("post", KEY_DELETE_POST);
}

void getSendPostPrice() {
    ask("post", KEY_GET_SEND_POST_PRICE);
}

void getPostItemInfo(int rNo) {
    ask("post", KEY_GET_POST_ITEM_INFO, {{"rNo", rNo}});
}

void searchCharacter(const std::string& targetName) {
    ask("post", KEY_SEARCH_CHARACTER, {{"targetName", targetName}});
}

void sendPost(int targetUserNo, int rNo, int count) {
    trade("post", KEY_SEND_POST, {{"targetUserNo", targetUserNo}, {"rNo", rNo}, {"count", count}});
}

}  // namespace request
}  // namespace game
