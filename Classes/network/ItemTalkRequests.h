#pragma once

#include <string>

namespace game {

namespace request {

void getItemTalkList(int iNo, int type, int limit);
void writeItemTalk(int iNo, const std::string& talk);
void likeItemTalk(int tNo);
void deleteItemTalk(int tNo);

}  // namespace request

}  // namespace game
