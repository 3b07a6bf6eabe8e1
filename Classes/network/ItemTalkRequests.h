#pragma once

#include <string>

namespace game {

struct ItemTalkRequests {
    static void getItemTalkList(int iNo, int type, int limit);
    static void writeItemTalk(int iNo, const std::string& talk);
    static void likeItemTalk(int tNo);
    static void deleteItemTalk(int tNo);
};

}  // namespace game
