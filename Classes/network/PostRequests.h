#pragma once

#include <string>

namespace game {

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
