/*
 * Builds gallery pages that show the guild screens with hand-written server replies. Typically a
 * page's function enters the village with a character's JSON, opens a menu tab, popup or layer,
 * and then hands over the reply by its request name. The order matters: the screen is opened
 * first, then answered, then run again so that the result can play out. Deeper states are reached
 * by calling a simpler page's function and tapping on from there. The JSON fragments are shared,
 * so changing one guild or person changes several pages.
 */
#include "core/Texts.h"
#include "engine/render/Sprite.h"
#include "engine/storage/Settings.h"
#include "guild/GuildCreateLayer.h"
#include "guild/GuildDetailPopup.h"
#include "guild/GuildPage.h"
#include "model/Emblem.h"
#include "model/StructureNo.h"
#include "records/RewardDetailPopup.h"
#include "screens/Gallery.h"
#include "support/FindText.h"
#include "toolkit/EmblemPicture.h"
#include "village/MenuLayer.h"
#include "village/VillageScene.h"

namespace game {
namespace {

// Guild 3 is the one DAWN describes. Pages that need someone without a guild pass "{}" instead.
constexpr const char* MEMBER_OF = R"({"g_no": 3, "g_name": "새벽별", "g_level": 4, "g_permission": 2})";

// Members of a guild's record, to stand between braces.
const std::string DAWN = R"("g_no": 3, "g_name": "새벽별", "g_level": 4, "g_exp": 31200, "g_peopleCnt": 9,
    "g_maxPeopleCnt": 18, "g_minTaxRate": 5, "reg_date": "2026-03-02", "g_notice": "주말 대항전에서 만나요!",
    "g_intro": "매일 저녁 던전을 도는 활기찬 길드예요.",
    "g_emblem": {"special": 0, "shape": 5, "frame": 3, "pattern": 6, "sigil": 7,
        "pColor": {"code": 7, "r": 52, "g": 104, "b": 196}, "fColor": {"code": 4, "r": 240, "g": 196, "b": 48},
        "sColor": {"code": 1, "r": 245, "g": 245, "b": 245}})";
// Full with 34 of 34 people, with a fraction in g_minTaxRate and no g_notice, unlike DAWN.
const std::string OAK = R"("g_no": 5, "g_name": "IronOak", "g_level": 12, "g_exp": 1064000, "g_peopleCnt": 34,
    "g_maxPeopleCnt": 34, "g_minTaxRate": 12.5, "reg_date": "2025-11-30", "g_intro": "A calm home for steady players.",
    "g_emblem": {"special": 0, "shape": 1, "frame": 2, "pattern": 2, "sigil": 13,
        "pColor": {"code": 5, "r": 76, "g": 160, "b": 64}, "fColor": {"code": 11, "r": 120, "g": 126, "b": 140},
        "sColor": {"code": 4, "r": 240, "g": 196, "b": 48}})";
const std::string LIONS = R"("g_no": 8, "g_name": "붉은사자단", "g_level": 9, "g_exp": 205000, "g_peopleCnt": 20,
    "g_maxPeopleCnt": 28, "g_intro": "", "g_emblem": {"special": 1, "shape": 1, "frame": 1, "pattern": 1, "sigil": 1})";

// Left without its closing brace so that showMembers can append EVENT and then the brace. The rows
// differ on purpose of layout: 1002 is online with a channelNo and a long message, 1003 has an
// empty message, and 1004 has neither is_online nor g_rankPoint.
constexpr const char* PEOPLE = R"({"maxPeopleCnt": 18, "guildPeople": [
    {"c_no": 5, "c_name": "Garam", "c_level": 12, "j_no": 1, "c_jobSkin": 1, "g_permission": 2, "is_online": 1,
     "g_msg": "오늘도 힘내요!", "g_regDate": "2026-03-02", "access_time": "방금", "g_rankPoint": 1280},
    {"c_no": 1002, "c_name": "Moonlight", "c_level": 31, "j_no": 2, "c_jobSkin": 2, "g_permission": 1, "is_online": 1,
     "channelNo": 2, "g_msg": "Night dungeons, anyone? Meet me in channel two", "g_regDate": "2026-04-11",
     "access_time": "방금", "g_rankPoint": 940},
    {"c_no": 1003, "c_name": "새벽안개", "c_level": 24, "j_no": 3, "c_jobSkin": 3, "g_permission": 0,
     "g_msg": "", "g_regDate": "2026-09-30", "access_time": "3일 전", "g_rankPoint": 15},
    {"c_no": 1004, "c_name": "Nightingale", "c_level": 44, "j_no": 4, "c_jobSkin": 4, "g_permission": 0,
     "g_msg": "물약 나눠 드려요", "g_regDate": "2026-12-01", "access_time": "12시간 전"}])";
// One JSON member without outer braces, to be spliced into a larger object. The numbers 11 to 16
// reappear as reward_no in the ranking_rewards page, so the two lists have to change together.
constexpr const char* EVENT = R"("eventInfo": {"e_no": 4, "title": "주말 길드 대항전", "begin_date": "2026-12-25",
    "end_date": "2026-12-27", "reward": {"gold": [11, 12], "silver": [13], "bronze": [14], "10": [15], "30": [16]}})";

// Opens one tab of the guild menu and returns the menu's left node, which showCreation needs to
// open its layer over. It gives no reply itself; callers answer the tab's request afterwards.
Node* openPage(Gallery& gallery, int tab, const char* character = MEMBER_OF) {
    // Set before the village and the menu are made, so whatever reads it while they are built
    // finds it true.
    Settings::getInstance()->setBool("guildGuide", true);
    VillageScene* village = gallery.enterVillage(character);
    MenuLayer* menu = village->openMenu(STRUCTURE_GUILD, tab);
    gallery.run(1);
    return menu->getLeft();
}

void showHome(Gallery& gallery) {
    openPage(gallery, 0);
    gallery.answer("getGuildInfo", R"({"guild": {)" + DAWN + R"(, "g_peopleList": [
        {"c_no": 5, "c_name": "Garam", "g_permission": 2}]}})");
    gallery.run(1);
}
const GalleryPage home("guild_home", showHome);

const GalleryPage noGuild("guild_none", [](Gallery& gallery) {
    openPage(gallery, 0, "{}");
    gallery.run(1);
});

// The tab is a template argument so that each instance is a function taking just the gallery,
// which can be handed to GalleryPage. Every tab other than 1 would be answered as
// getGuildEventRankList.
template <int TAB>
void showMembers(Gallery& gallery) {
    openPage(gallery, TAB);
    // PEOPLE becomes a std::string first because two character pointers cannot be added. Both tabs
    // get the same body, with eventInfo following the list of people.
    gallery.answer(TAB == 1 ? "getGuildPeople" : "getGuildEventRankList", std::string(PEOPLE) + ", " + EVENT + "}");
    gallery.run(1);
}
const GalleryPage members("guild_members", showMembers<1>);
const GalleryPage standings("guild_standings", showMembers<5>);

const GalleryPage memberCard("guild_member_card", [](Gallery& gallery) {
    showMembers<1>(gallery);
    // The card's reply below repeats c_no 1002, the number Moonlight has in PEOPLE, so that list
    // and card describe the same person.
    gallery.tapText("Moonlight");
    gallery.run(0.5f);
    gallery.answer("getCharacterDetail", R"({"equipList": [], "character": {"c_no": 1002,
        "c_name": "Moonlight", "c_level": 31, "j_no": 2, "c_jobSkin": 2, "c_hp": 812, "c_mp": 430}})");
    gallery.run(1);
});

const GalleryPage requests("guild_requests", [](Gallery& gallery) {
    openPage(gallery, 2);
    gallery.answer("getGuildRequestList", R"({"g_permission": 2, "requestList": [
        {"c_no": 1007, "c_name": "떠돌이별", "c_level": 8, "j_no": 4, "c_jobSkin": 4},
        {"c_no": 1008, "c_name": "Wayfarer", "c_level": 17, "j_no": 8, "c_jobSkin": 8}]})");
    gallery.run(1);
});

const GalleryPage history("guild_history", [](Gallery& gallery) {
    openPage(gallery, 3);
    // Newest first, with each timeline counted from the day of the first entry: the last one lies
    // 298 days before it.
    gallery.answer("getGuildHistory", R"({"guildHistoryList": [
        {"reg_date": "2026-12-25", "timeline": "3시간 전", "content": "Moonlight님이 부길드장이 되었어요."},
        {"reg_date": "2026-12-24", "timeline": "1일 전", "content": "Nightingale joined."},
        {"reg_date": "2026-12-21", "timeline": "4일 전", "content": "길드가 레벨 4에 올랐어요."},
        {"reg_date": "2026-03-02", "timeline": "298일 전", "content": "가람님이 길드를 세웠어요."}]})");
    gallery.run(1);
});

const GalleryPage search("guild_search", [](Gallery& gallery) {
    openPage(gallery, 4);
    gallery.answer("getGuildRecruitList", R"({"guildList": [{)" + DAWN + "}, {" + OAK + "}, {" + LIONS + "}]}");
    gallery.run(1);
});

// The viewer either has no guild or belongs to guild 3. Both look at guild 5, so the second case
// is a member looking at another guild than their own.
template <bool MAY_JOIN>
void showCard(Gallery& gallery) {
    gallery.enterVillage(MAY_JOIN ? "{}" : MEMBER_OF);
    openPopup(GuildDetailPopup::create(5));
    gallery.answer("getGuildDetail", R"({"guild": {)" + OAK + R"(, "c_name": "Oakley"}})");
    gallery.run(1);
}
const GalleryPage card("guild_card", showCard<true>);
const GalleryPage cardOfOther("guild_card_member", showCard<false>);

const GalleryPage myRequests("guild_my_requests", [](Gallery& gallery) {
    openPage(gallery, 6, "{}");
    gallery.answer("getMyRequestGuildList", R"({"guildList": [{)" + DAWN +
                                                R"(, "request_date": "2026-12-24", "reject_flag": 1}, {)" + OAK +
                                                R"(, "request_date": "2026-12-25", "reject_flag": 0}]})");
    gallery.run(1);
});

// Built from DAWN during static initialisation, which runs from top to bottom within a source
// file, so it must stay below DAWN. Both settings pages answer getGuildMessage with it.
const std::string SETTINGS = R"({"g_permission": 2, "g_msg": "오늘도 힘내요!", "g_taxRate": 12.5, )" + DAWN + "}";

const GalleryPage ownSettings("guild_settings_member", [](Gallery& gallery) {
    showMembers<1>(gallery);
    // The walker in the village has the same name.
    gallery.tap(findText(VillageScene::find()->getMenu(), "Garam"));
    gallery.run(0.5f);
    gallery.answer("getGuildMessage", SETTINGS);
    gallery.run(1);
});

void showMastersSettings(Gallery& gallery) {
    showHome(gallery);
    // The label is looked up by its text number, so the tap does not rely on the wording.
    gallery.tapText(text("0256"));
    gallery.run(0.5f);
    gallery.answer("getGuildMessage", SETTINGS);
    gallery.run(1);
}

const GalleryPage guildSettings("guild_settings_master", showMastersSettings);

const GalleryPage recruiting("guild_recruiting", [](Gallery& gallery) {
    showMastersSettings(gallery);
    gallery.tapText(text("0077"));
    gallery.run(1);
});

// Some parts of each kind; guild 3 owns a shape.
std::string makeItems() {
    std::string items;
    // Counts the items of add and of the colour loop. The two shapes written out below leave it
    // alone, so the frames go on at 5 after shapes 1 to 4.
    int no = 0;
    // Appends count items with codes from 1 upwards. Only the very first item goes without a
    // separator. The text in more must begin with a comma because it lands right after the code,
    // as in {"no": 1, "type": "SHAPE", "code": 1, "price": 0}.
    const auto add = [&](const char* type, int count, const char* more) {
        for (int code = 1; code <= count; ++code)
            items += std::string(items.empty() ? "" : ", ") + R"({"no": )" + std::to_string(++no) + R"(, "type": ")" +
                     type + R"(", "code": )" + std::to_string(code) + more + "}";
    };
    add("SHAPE", 4, R"(, "price": 0)");
    // Begins with a comma, so at least one item must have been added before it. Code 5 is also the
    // shape in DAWN's emblem.
    items += R"(, {"no": 50, "type": "SHAPE", "code": 5, "price": 30, "g_no": 3})";
    // The only price of exactly 50, which is the text the guild_emblem_part page taps.
    items += R"(, {"no": 51, "type": "SHAPE", "code": 6, "price": 50, "g_no": 0})";
    add("FRAME", 4, R"(, "price": 0)");
    add("PATTERN", 8, R"(, "price": 0)");
    add("SIGIL", 16, R"(, "price": 0)");
    add("SPECIAL", 6, R"(, "price": 150)");
    // Read at code - 1, so the loop's limit of 6 must match the number of entries: code 3 gives
    // "240|196|48".
    const char* colors[] = {"245|245|245", "200|44|44", "240|196|48", "76|160|64", "52|104|196", "44|46|56"};
    for (const char* type : {"SIGIL_COLOR", "PATTERN_COLOR", "FRAME_COLOR"})
        for (int code = 1; code <= 6; ++code)
            items += R"(, {"no": )" + std::to_string(++no) + R"(, "type": ")" + type + R"(", "code": )" +
                     std::to_string(code) + R"(, "rgb": ")" + colors[code - 1] + "\"}";
    return R"({"itemList": [)" + items + "]}";
}

void showCreation(Gallery& gallery) {
    Node* page = openPage(gallery, 0, "{}");
    openOver(page, GuildCreateLayer::create());
    gallery.run(0.5f);
    gallery.answer("getEmblemItemList", makeItems());
    gallery.run(1);
}
const GalleryPage creation("guild_create", showCreation);
const GalleryPage colors("guild_create_colors", [](Gallery& gallery) {
    showCreation(gallery);
    gallery.tapText(text("0277"));
    gallery.run(0.5f);
});

void showEditor(Gallery& gallery) {
    showHome(gallery);
    gallery.tapText("touch!");
    gallery.run(0.5f);
    gallery.answer("getEmblemItemList", makeItems());
    gallery.run(1);
}
const GalleryPage editor("guild_emblem", showEditor);
const GalleryPage part("guild_emblem_part", [](Gallery& gallery) {
    showEditor(gallery);
    gallery.tapText("50");
    gallery.run(1);
});

// Both instances send the same guilds and points; only eventInfo changes, from EVENT to an
// explicit null. The viewer's own guild comes apart from the list, with rank 1057.
template <bool IS_EVENT>
void showRanking(Gallery& gallery) {
    gallery.enterVillage(MEMBER_OF)->openMenu(STRUCTURE_HONOR, 3);
    gallery.run(1);
    gallery.answer("getGuildRankList", R"({"rankList": [{)" + OAK + R"(, "g_eventPoint": 15800}, {)" + LIONS +
                                           R"(, "g_eventPoint": 9120}], "myGuildInfo": {)" + DAWN +
                                           R"(, "rank": 1057, "g_eventPoint": 31}, )" +
                                           (IS_EVENT ? EVENT : "\"eventInfo\": null") + "}");
    gallery.run(1);
}
const GalleryPage ranking("guild_ranking", showRanking<true>);
const GalleryPage rankingByExp("guild_ranking_no_event", showRanking<false>);

const GalleryPage rewards("ranking_rewards", [](Gallery& gallery) {
    gallery.enterVillage();
    // The parsed document is a temporary that is gone after this statement, so the popup is given
    // a copy of its reward member.
    openPopup(RewardDetailPopup::create(
        JsonDocument::copy(JsonDocument::parse("{" + std::string(EVENT) + "}")["eventInfo"]["reward"])));
    gallery.answer("getRewardInfo", R"({"rewardList": [
        {"reward_no": 11, "i_no": 107, "i_name": "장비 상자", "i_type": "CONSUME", "i_grade": 4, "i_cnt": 1},
        {"reward_no": 12, "i_no": 8, "i_name": "Pouch of Diamonds", "i_type": "ETC", "i_grade": 4, "i_cnt": 50},
        {"reward_no": 13, "i_no": 50, "i_name": "고대의 금화 상자", "i_type": "CONSUME", "i_grade": 4, "i_cnt": 2},
        {"reward_no": 14, "i_no": 50, "i_name": "Ancient Coin Chest", "i_type": "CONSUME", "i_grade": 4, "i_cnt": 1},
        {"reward_no": 15, "i_no": 106, "i_name": "수수께끼 상자", "i_type": "CONSUME", "i_grade": 3, "i_cnt": 2},
        {"reward_no": 16, "i_no": 101, "i_name": "Adventurer's Feast", "i_type": "CONSUME", "i_grade": 3, "i_cnt": 1}]})");
    gallery.run(1);
});

// The same emblem as rows of chat and as the editor show it.
const GalleryPage emblems("guild_emblem_sizes", [](Gallery& gallery) {
    gallery.showLandscape();
    float x = 60;
    for (const float height : {12.0f, 24.0f, 48.0f, 120.0f}) {
        Sprite* emblem =
            gallery.show(makeEmblemPicture(Emblem::read(JsonDocument::parse("{" + DAWN + "}")["g_emblem"])));
        // The ratio of wanted to own height brings each copy to 12, 24, 48 or 120, whatever size
        // the picture is made in.
        emblem->setScale(height / emblem->getHeight());
        emblem->setPosition({x, 160});
        // The step grows with the picture just placed, so x takes the values 60, 112, 176 and 264.
        x += 40 + height;
    }
});

}  // namespace
}  // namespace game
