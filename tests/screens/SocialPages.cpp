/*
 * Defines the gallery pages for an earned badge, the recommender, the share code and the lists of
 * favourites and blocked players. The last two get replies written out here: ShareCodeLayer takes
 * its message when it is created, while FavBlackLayer is opened first and receives it through
 * onNetworkCallback. In both cases a template parameter picks the variant, so that one function
 * serves two pages.
 */
#include "engine/storage/Settings.h"
#include "growth/BadgeAlertLayer.h"
#include "screens/Gallery.h"
#include "screens/GameData.h"
#include "social/FavBlackLayer.h"
#include "social/RecommenderLayer.h"
#include "social/ShareCodeLayer.h"
#include "support/FindText.h"
#include "toolkit/TabBar.h"

namespace game {
namespace {

// This is a complete message with its keys and result, since it is made into a ServerMessage as it
// stands.
constexpr const char* FRIENDS = R"({"mKey": "common", "sKey": "getRecommendInfo", "result": 1,
    "rewardList": [
        {"i_no": 7, "i_imgNo": 7, "i_type": "EQUIP", "i_grade": 2, "recommended_cnt": 2, "recommend_max": 3},
        {"i_no": 8, "i_imgNo": 8, "i_type": "EQUIP", "i_grade": 3, "recommended_cnt": 1, "recommend_max": 3},
        {"i_no": 9, "i_imgNo": 9, "i_type": "EQUIP", "i_grade": 5, "recommended_cnt": 1, "recommend_max": 3}],
    "userList": [
        {"c_no": 5, "c_name": "나루", "c_level": 12, "j_no": 1, "c_jobSkin": 1, "isRelation": 1},
        {"c_no": 6, "c_name": "Moonlight", "c_level": 31, "j_no": 2, "c_jobSkin": 2},
        {"c_no": 7, "c_name": "하늘", "c_level": 3, "j_no": 4, "c_jobSkin": 4},
        {"c_no": 8, "c_name": "Nightingale", "c_level": 1, "j_no": 5, "c_jobSkin": 5}]})";

const GalleryPage badge("badge_earned", [](Gallery& gallery) {
    gallery.showLandscape();
    gallery.show(BadgeAlertLayer::create({.badgeNo = 9, .badgeName = "Dragon Slayer"}));
    gallery.run(1);
});

const GalleryPage recommender("recommender", [](Gallery& gallery) {
    gallery.showLandscape();
    gallery.show(RecommenderLayer::create("GARAM123", [] {}));
    gallery.run(1);
});

template <bool HAS_FRIENDS>
void showCode(Gallery& gallery) {
    loadGameData();
    gallery.showLandscape();
    // Both settings are stored before the layer is created, so it opens with them in place.
    Settings::getInstance()->setText("userId", "garam");
    Settings::getInstance()->setText("userCode", "7F3A90C2");
    std::string reply = FRIENDS;
    // The 8 is the length of userList. Renaming the key keeps the JSON valid but leaves no list
    // under that name, while the rewards stay.
    if (!HAS_FRIENDS) reply.replace(reply.find("userList"), 8, "none");
    gallery.show(ShareCodeLayer::create(ServerMessage(reply), [] {}));
    gallery.run(1);
}

const GalleryPage shareCode("share_code", showCode<true>);
const GalleryPage shareCodeAlone("share_code_alone", showCode<false>);

template <int TYPE>
void showRelations(Gallery& gallery) {
    loadGameData();
    gallery.showLandscape();
    auto* popup = gallery.show(FavBlackLayer::create([] {}));
    gallery.run(0.5f);
    // Type 2 stays on the tab that the layer opens with, and type 4 taps the one with index 1. The
    // tap comes before the reply, which is the same for both pages.
    if (TYPE == 4) gallery.tap(findBelow<TabBar>(popup)->getTab(1));
    popup->onNetworkCallback(ServerMessage(R"({"mKey": "common", "sKey": "getFavList", "result": 1, "favList": [
        {"c_no": 5, "c_name": "나루", "c_level": 12, "j_no": 1, "c_jobSkin": 1, "access_time": "3일 전"},
        {"c_no": 6, "c_name": "Moonlight", "c_level": 31, "j_no": 2, "c_jobSkin": 2, "is_online": 1, "channelNo": 4},
        {"c_no": 7, "c_name": "하늘", "c_level": 3, "j_no": 4, "c_jobSkin": 4, "is_online": 1, "channelNo": 12},
        {"c_no": 9, "c_name": "새벽별의수호자이자방랑자", "c_level": 60, "j_no": 3, "c_jobSkin": 3, "is_online": 1},
        {"c_no": 8, "c_name": "Nightingale", "c_level": 1, "j_no": 5, "c_jobSkin": 5,
         "access_time": "12 minutes ago"}]})"));
    gallery.run(1);
}

const GalleryPage favorites("favorites", showRelations<2>);
const GalleryPage blackList("black_list", showRelations<4>);

}  // namespace
}  // namespace game
