/*
 * Declares the requests about item talk with their names; the functions return nothing, listing
 * and writing go by `iNo`, liking and deleting by `tNo`.
 */
#pragma once

#include <string>

namespace game {

inline constexpr const char* KEY_GET_ITEM_TALK_LIST = "getItemTalkList";
inline constexpr const char* KEY_WRITE_ITEM_TALK = "writeItemTalk";
inline constexpr const char* KEY_LIKE_ITEM_TALK = "likeItemTalk";
inline constexpr const char* KEY_DELETE_ITEM_TALK = "deleteItemTalk";

namespace request {

void getItemTalkList(int iNo, int type, int limit);
void writeItemTalk(int iNo, const std::string& talk);
void likeItemTalk(int tNo);
void deleteItemTalk(int tNo);

}  // namespace request

}  // namespace game
