#pragma once

#include <string>

namespace game {

struct PostRequests {
    static void getPostList(int limit);
    static void readPost(int rNo);
    static void receivePost(int rNo);
    static void deletePost();
    static void getSendPostPrice();
    static void getPostItemInfo(int rNo);
    static void searchCharacter(const std::string& targetName);
    static void sendPost(int targetUserNo, int rNo, int count);
};

}  // namespace game
