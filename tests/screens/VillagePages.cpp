/*
 * Puts the whole village scene into the gallery, fed with ready server replies. It appears while
 * waiting for its buildings, busy with people, in winter, and with a building's menu open; one
 * more page shows the menu frame alone. setMe() fills the shared player, and showVillage() adds
 * the scene and the replies on top of that. The pages then wait, send further replies or open a
 * menu. Game data has to be loaded before setMe(), which looks up the job and the experience in
 * it.
 */
#include <iterator>
#include <string>

#include "constants/Languages.h"
#include "core/MessageKey.h"
#include "core/Texts.h"
#include "engine/storage/Settings.h"
#include "lib/TextFormat.h"
#include "model/Character.h"
#include "model/GameData.h"
#include "model/Guild.h"
#include "model/Player.h"
#include "model/Structure.h"
#include "model/StructureNo.h"
#include "screens/Gallery.h"
#include "screens/GameData.h"
#include "support/FindText.h"
#include "support/RunUntil.h"
#include "support/game/HideNews.h"
#include "support/game/ServerData.h"
#include "village/MapLayer.h"
#include "village/MenuLayer.h"
#include "village/VillageScene.h"

namespace game {
namespace {

void setMe(Gallery& gallery) {
    auto* me = gallery.keep(Character::create());
    me->setNo(5);
    me->setName(inLanguage("가람", "Moonlight"));
    me->setJob(gameData().findJob(1));
    me->setJobSkin(1);
    me->setLevel(9);
    // The list starts at 0, so level 9 has index 8. If that entry were 5000, the character would
    // have 5700.
    me->setExp(gameData().getCharacterExpList()[8] + 700);
    me->setFatigue(64);
    me->setSkillPoint(3);
    auto* guild = gallery.keep(Guild::create());
    guild->setNo(3);
    guild->setLevel(14);
    guild->setEmblem(JsonDocument::parse(R"({"shape": 2, "pattern": 3, "frame": 1, "sigil": 5,
        "pColor": {"r": 40, "g": 80, "b": 190}, "fColor": {"r": 240, "g": 200, "b": 80},
        "sColor": {"r": 250, "g": 250, "b": 250}})"));
    guild->setNotice(inLanguage("토요일 저녁 9시, 용을 잡으러 가요!", "Dragon hunt this Saturday at 9 p.m.!"));
    me->setGuild(guild);
    player().setCharacter(me);
    player().setGold(1'284'350);
    player().setDiamond(870);
}

// A guild member for the reply below; inLanguage() picks one of the two names.
struct Member {
    const char* korean;
    const char* english;
    int job;
    int skin;
};
// The order gives the members their numbers, and the last one is whom the village page waits for.
// Skin and job are equal except for that last member, who wears skin 15 with job 7.
constexpr Member GUILD[] = {{"별지기", "Stella", 1, 1},  {"은하수", "MilkyWay", 3, 3}, {"새벽안개", "DawnMist", 4, 4},
                            {"북극성", "Polaris", 2, 2}, {"유성우", "Meteora", 6, 6},  {"초승달", "Crescent", 5, 5},
                            {"샛별이", "Vesper", 8, 8},  {"혜성", "Comet", 7, 7},      {"밤부엉이", "NightOwl", 7, 15}};

// Starts with the player's own character, number 5 as in setMe(), so each member can be added with
// a comma in front. Members are numbered from 101, because no is raised before it is used.
std::string listGuild() {
    std::string list = R"({"c_no": 5, "is_online": 1})";
    int no = 100;
    for (const auto& [korean, english, job, skin] : GUILD)
        list += formatText(R"(, {"c_no": %d, "c_name": "%s", "j_no": %d, "c_jobSkin": %d, "is_online": 1})", ++no,
                           inLanguage(korean, english), job, skin);
    return R"({"guildPeople": [)" + list + "]}";
}

// With everything at work that can be.
void showVillage(Gallery& gallery) {
    const std::string language = languageCode(getLanguageNo());
    loadGameData();
    // The replies below are no ciphers.
    messageKey().set("");
    setMe(gallery);
    hideNews();
    // The scene must be up before the first answer, so that it is there to take the replies.
    gallery.show(make<VillageScene>());
    gallery.answer("getStructureList", R"({"structureList": )" + getStructureList(language) + "}");
    gallery.answer("getGuildPeopleForVillageMap", listGuild());
    // The text is left open inside desc so that the words in the current language can go in. The
    // last piece closes the string, purchaseEventInfo and the whole reply.
    gallery.answer("getBadgeInfo",
                   R"({"newPostCount": 12, "fringCompleteCnt": 1, "guildReqCount": 2, "SHOP": 1, "PRIVATE": 1,
        "devilCompleteCnt": 1, "achievementCountList": [{"ach_type": "DAILY", "cnt": 4}],
        "dailyMissionInfo": [{"ach_type": "DAILY", "isComplete": 1}, {"ach_type": "DAILY", "isComplete": 1}],
        "purchaseEventInfo": {"desc": ")" +
                       inLanguage("구매하면 다이아 10% 더!", "10% more diamonds!") + "\"}}");
    // The receive_level of 10 is one above the level that setMe() gives the character.
    gallery.answer("getQuestInfo", R"({"receive_level": 10, "itemInfo": )" +
                                       askGameData("{...data.item(48), i_cnt: 1}", language) + "}");
    gallery.answer("serverTime", R"({"time": "Mon Jun 01 2020 20:15:30"})");
    gallery.answer("inviteFromRoom", R"({"roomNo": 7, "msg": ""})");
}

// On a slow line, before the server has told the buildings.
const GalleryPage waiting("village_waiting", [](Gallery& gallery) {
    loadGameData();
    setMe(gallery);
    gallery.show(make<VillageScene>());
    gallery.run(0.5f);
});

// People come as their pictures are decoded.
void waitForPeople(const std::string& name) {
    // Looks for the name on the map instead of waiting a fixed time, since decoding can take
    // longer on one machine than on another.
    runUntil([&] { return findText(VillageScene::find()->getMapLayer(), name) != nullptr; });
}

const GalleryPage village("village", [](Gallery& gallery) {
    showVillage(gallery);
    // Takes the last entry of GUILD, so the wait follows the table when members are added at its
    // end.
    waitForPeople(inLanguage(std::end(GUILD)[-1].korean, std::end(GUILD)[-1].english));
    gallery.run(5);
    // Number 102 is the second member of GUILD, as the first gets 101. The wait above lets people
    // appear before one of them speaks.
    gallery.answer("chatMsg", formatText(R"({"cNo": 102, "cName": "", "msgType": "GUILD_CHAT", "msg": "%s"})",
                                         inLanguage("던전 가실 분?", "Who's up for a dungeon?")));
    gallery.run(1);
});

// In winter, and without a guild.
const GalleryPage winter("village_winter", [](Gallery& gallery) {
    showVillage(gallery);
    // Waits for the player's own character, who is still expected after the guild is left.
    waitForPeople(inLanguage("가람", "Moonlight"));
    gallery.answer("dropOutGuild", R"({"msg": ""})");
    // Replaces the June time from showVillage() with one in January, and five seconds follow for
    // the village to change.
    gallery.answer("serverTime", R"({"time": "Mon Jan 06 2020 20:15:30"})");
    gallery.run(5);
});

// What a touch on each building leads to.
template <int STRUCTURE_NO>
void showMenu(Gallery& gallery) {
    Settings::getInstance()->setText("userId", "garam");
    // Set before the scene exists, so a menu that asks for these guides finds them marked as true.
    for (const char* guide : {"characterInfoGuide", "enchantGuide", "guildGuide", "auctionGuide"})
        Settings::getInstance()->setBool(guide, true);
    showVillage(gallery);
    gallery.run(3);
    // Opens the menu by number instead of by a touch, so the page doesn't depend on where the
    // building stands. find() needs the scene that showVillage() has put up.
    VillageScene::find()->openMenu(STRUCTURE_NO);
    gallery.run(1);
}
const GalleryPage character("village_character", showMenu<STRUCTURE_CHARACTER>);
const GalleryPage smithy("village_smithy", showMenu<STRUCTURE_BLACKSMITH>);
const GalleryPage guild("village_guild", showMenu<STRUCTURE_GUILD>);
const GalleryPage auction("village_auction", showMenu<STRUCTURE_AUCTION>);

// The empty first record moves the storage to index 1, the same as its s_no and the structureNo
// asked for below. Six tabs, one more than s_maxGrade, fill the frame.
constexpr const char* STORAGE = R"([{}, {"s_no": 1, "s_name": "Storage", "s_grade": 2, "s_maxGrade": 5,
    "s_subTabList": ["About", "Storage 1", "Storage 2", "Storage 3", "Storage 4", "Storage 5"]}])";

const GalleryPage menu("menu_frame", [](Gallery& gallery) {
    loadGameData();
    gallery.showLandscape();
    // The menu is given just a number, so the list it belongs to must be on the player before the
    // menu is created.
    player().setStructureList(readRecords<Structure>(JsonDocument::parse(STORAGE)));
    gallery.show(MenuLayer::create({.structureNo = 1, .dims = true}));
    gallery.run(1);
});

}  // namespace
}  // namespace game
