/*
 * Names the requests about posts and declares the functions that send them. A key goes out as
 * `sKey`, and an answer finds its request by the same name, so a string here can't change without
 * the server.
 */
#pragma once

#include <string>

namespace game {

inline constexpr const char* KEY_GET_POST_LIST = "getPostList";
inline constexpr const char* KEY_RECEIVE_POST = "receivePost";
inline constexpr const char* KEY_READ_POST = "readPost";
inline constexpr const char* KEY_DELETE_POST = "deletePost";
inline constexpr const char* KEY_GET_SEND_POST_PRICE = "getSendPostPrice";
inline constexpr const char* KEY_SEARCH_CHARACTER = "searchCharacter";
inline constexpr const char* KEY_SEND_POST = "sendPost";
inline constexpr const char* KEY_GET_POST_ITEM_INFO = "getPostItemInfo";

namespace request {

void getPostList(int limit);
void readPost(int rNo);
void receivePost(int rNo);
void deletePost();
void getSendPostPrice();
void getPostItemInfo(int rNo);
void searchCharacter(const std::string& targetName);
void sendPost(int targetUserNo, int rNo, int count);

}  // namespace request

}  // namespace game
