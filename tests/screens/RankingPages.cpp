/*
 * Builds the pages for achievements, the weekly, honor and event rankings, a clear team's popup
 * and the attendance board. Small helpers glue JSON text together, and the page functions pass the
 * result to the gallery as server replies. The halls are reached through openHall, the board by
 * entering the village alone. The pages that claim a reward or draw a number first replay the
 * simpler page and then go on from it.
 */
#include "core/Texts.h"
#include "engine/storage/Settings.h"
#include "model/GameData.h"
#include "model/StructureNo.h"
#include "records/ClearTeamDetailPopup.h"
#include "screens/Gallery.h"
#include "village/MenuLayer.h"
#include "village/VillageScene.h"

// The halls of achievements and of honor, and the attendance board.
namespace game {
namespace {

MenuLayer* openHall(Gallery& gallery, int structureNo, int tab) {
    // Both flags are set whichever hall is asked for, and before openMenu, so neither setting
    // depends on which page ran earlier.
    for (const char* guide : {"honorGuide", "achievementGuide"}) Settings::getInstance()->setBool(guide, true);
    MenuLayer* menu = gallery.enterVillage()->openMenu(structureNo, tab);
    gallery.run(1);
    return menu;
}

// --- Achievements ---

constexpr const char* POTION = R"({"i_no": 51, "i_imgNo": 1, "i_name": "작은 생명력 물약", "i_type": "USE", "i_cnt": 10,
    "i_grade": 1, "i_isBundle": 1})";
constexpr const char* SCROLL = R"({"i_no": 106, "i_imgNo": 9, "i_name": "Mystery Box", "i_type": "CONSUME",
    "i_cnt": 3, "i_grade": 3, "i_isBundle": 1})";

// Takes rewards as bare objects parted by commas, since the brackets are added here. The text in
// more lands behind the closing bracket of rewardList, so it must start with a comma or be empty.
// isComplete follows from the counts: 3 of 3 gives 1, 7 of 10 gives 0.
std::string achievement(int no, const std::string& title, int count, int goal, const std::string& rewards,
                        const std::string& more = {}) {
    return R"({"ach_no": )" + std::to_string(no) + R"(, "ach_type": "DAILY", "ach_type2": "DUNGEON", "ach_desc": ")" +
           title + R"(", "currentCnt": )" + std::to_string(count) + R"(, "ach_endCnt": )" + std::to_string(goal) +
           R"(, "isComplete": )" + (count >= goal ? "1" : "0") + R"(, "rewardList": [)" + rewards + "]" + more + "}";
}

void showAchievements(Gallery& gallery) {
    openHall(gallery, STRUCTURE_ACHIEVEMENT, 1);
    const std::string both = std::string(POTION) + ", " + SCROLL;
    // The rows cover finished, unstarted and half-done goals, one and two rewards, a long title, a
    // time limit, and a reward already received.
    gallery.answer("getAchievementList",
                   R"({"achievementList": [)" + achievement(1, "던전 3회 완료", 3, 3, POTION) + ", " +
                       achievement(2, "Bring home 500 gold from dungeons during the hot time", 500, 500, both) + ", " +
                       achievement(3, "채팅으로 인사하기", 0, 1, SCROLL) + ", " +
                       achievement(4, "Clear 10 dungeons", 7, 10, both, R"(, "remainTime": "2일 3시간")") + ", " +
                       achievement(5, "핫타임에 던전 1회 완료", 1, 1, POTION, R"(, "isReceived": 1)") + "]}");
    gallery.run(1);
}
const GalleryPage achievements("achievements", showAchievements);
const GalleryPage claimed("achievements_claimed", [](Gallery& gallery) {
    showAchievements(gallery);
    gallery.tapText(text("0075"));
    gallery.run(0.2f);
    // The reply grants POTION alone, which is what achievement 1 lists. POTION is a plain char
    // pointer, so the text before it has to be a std::string for + to compile.
    gallery.answer("getAchievementReward", std::string(R"({"itemInfoList": [)") + POTION + "]}");
    gallery.run(0.5f);
});

// --- Rankings ---

constexpr const char* REWARD = R"("reward": {"gold": [11, 12], "silver": [13], "bronze": [14], "10": [15]})";

// One number serves as both j_no and c_jobSkin, so each fighter wears the skin numbered like the
// job. As in achievement, more must bring its own leading comma.
std::string fighter(int no, const std::string& name, int job, int level, const std::string& more = {}) {
    const std::string skin = std::to_string(job);
    return R"({"c_no": )" + std::to_string(no) + R"(, "c_name": ")" + name + R"(", "c_level": )" +
           std::to_string(level) + R"(, "j_no": )" + skin + R"(, "c_jobSkin": )" + skin + more + "}";
}

// Members of a clear's record, to stand between braces.
std::string clear(int no, const std::string& time, const std::string& members) {
    // Without braces of its own, the result can be joined by other members: the weekly page puts
    // "rank": 14 in front of it within myTeamInfo.
    return R"("clear_no": )" + std::to_string(no) + R"(, "d_no": 5, "isChallenge": 1, "clear_time": ")" + time +
           R"(", "reg_date": "2026-12-23", "characterList": [)" + members + "]";
}

// Teams of five, two and one. In LIONS the owner stands second, so nothing may count on the owner
// coming first. The three strings are defined ahead of the pages that use them, which also fixes
// their order of initialization within the file.
const std::string LIONS = fighter(21, "사자왕", 5, 30) + ", " + fighter(22, "Leona", 1, 29, R"(, "owner": 1)") + ", " +
                          fighter(23, "붉은갈기", 8, 28) + ", " + fighter(24, "Ember", 7, 27) + ", " +
                          fighter(25, "황금발톱", 6, 26);
const std::string PAIR = fighter(31, "Polaris", 2, 23, R"(, "owner": 1)") + ", " + fighter(32, "샛별이", 8, 17);
const std::string ALONE = fighter(5, "Garam", 1, 12, R"(, "owner": 1)");

const GalleryPage records("weekly_records", [](Gallery& gallery) {
    openHall(gallery, STRUCTURE_HONOR, 1);
    gallery.answer("getPastDungeonRankList",
                   R"({"dungeonNo": 5, "date": "12.21 ~ 12.27", "rankList": [{)" + clear(1, "01 : 24 . 3", LIONS) +
                       "}, {" + clear(2, "01 : 51 . 0", PAIR) + "}], " + R"("myTeamInfo": {"rank": 14, )" +
                       clear(3, "03 : 07 . 8", ALONE) + "}, " + REWARD + "}");
    gallery.run(1);
});

template <bool IS_HEROIC>
void showTeam(Gallery& gallery) {
    gallery.enterVillage();
    // The result is dereferenced without a check, so the game data must hold dungeons 5 and 14.
    const Dungeon* dungeon = gameData().findDungeon(IS_HEROIC ? 14 : 5);
    // clear writes d_no 5 for the heroic team as well; dungeon 14 reaches the record through the
    // second argument of read and the clone below.
    const std::string team = "{" + clear(1, "01 : 24 . 3", IS_HEROIC ? ALONE : LIONS) + "}";
    ClearTeam record = ClearTeam::read(JsonDocument::parse(team), *dungeon);
    record.dungeon = Dungeon::clone(*dungeon);
    openPopup(ClearTeamDetailPopup::create(record));
    gallery.run(1);
}
const GalleryPage team("clear_team", showTeam<false>);
const GalleryPage heroicTeam("clear_team_heroic", showTeam<true>);

const GalleryPage honor("honor_ranking", [](Gallery& gallery) {
    openHall(gallery, STRUCTURE_HONOR, 2);
    // Builds the tail for fighter: place(1, 1284) yields , "c_rank": 1, "c_honorPoint": 1284.
    const auto place = [](int rank, int points) {
        return R"(, "c_rank": )" + std::to_string(rank) + R"(, "c_honorPoint": )" + std::to_string(points);
    };
    gallery.answer("getHonorRankList", R"({"honorRankList": [)" + fighter(21, "사자왕", 5, 30, place(1, 1284)) + ", " +
                                           fighter(32, "Polaris", 2, 23, place(2, 960)) + ", " +
                                           fighter(5, "Garam", 1, 12, place(3, 85)) + ", " +
                                           fighter(33, "샛별이", 8, 17, place(4, 40)) + "], " + REWARD + "}");
    gallery.run(1);
});

template <bool IS_EVENT>
void showEventRanking(Gallery& gallery) {
    openHall(gallery, STRUCTURE_HONOR, 4);
    const auto points = [](int exp, int gathered) {
        return R"(, "c_exp": )" + std::to_string(exp) + R"(, "c_eventPoint": )" + std::to_string(gathered);
    };
    // Without an event the key eventInfo stays in the reply and holds the JSON literal null, not a
    // quoted word.
    const std::string event = IS_EVENT ? R"({"e_no": 4, "title": "주중 사냥 대회", "begin_date": "2026-12-21",
        "end_date": "2026-12-24", )" + std::string(REWARD) +
                                             "}"
                                       : "null";
    gallery.answer("getPrivateRankList",
                   R"({"rankList": [)" + fighter(21, "사자왕", 5, 30, points(1284000, 1024)) + ", " +
                       fighter(32, "Polaris", 2, 23, points(96000, 310)) +
                       "], \"myRankInfo\": " + fighter(5, "Garam", 1, 12, points(12400, 25) + R"(, "rank": 1042)") +
                       ", \"eventInfo\": " + event + "}");
    gallery.run(1);
}
const GalleryPage eventRanking("event_ranking", showEventRanking<true>);
const GalleryPage noEvent("event_ranking_idle", showEventRanking<false>);

// --- The attendance board ---

std::string board(const std::string& marks, int isAvailable) {
    std::string rewards;
    // Eleven entries, with a comma before each but the first. Only index 1 is cleared and
    // received; indexes 0, 3, 6 and 9 give SCROLL and the other seven POTION.
    for (int line = 0; line < 11; ++line)
        rewards += std::string(line ? ", " : "") + R"({"isClear": )" + (line == 1 ? "1" : "0") + R"(, "isReceive": )" +
                   (line == 1 ? "1" : "0") + R"(, "reward": )" + (line % 3 ? POTION : SCROLL) + "}";
    return R"({"isAvailable": )" + std::to_string(isAvailable) +
           R"(, "bingoInfo": {"remain_date": 6, "until": "2026-12-31", "check_numbers": [)" + marks +
           R"(], "check_reward": [)" + rewards + "]}}";
}

void showBoard(Gallery& gallery) {
    gallery.enterVillage();
    // Read as rows of five, the marks 6 to 10 fill the second row, which agrees with the cleared
    // entry at index 1. The marks 1, 6, 11 and 16 leave just 21 open in the first column, the
    // number that draw hands out.
    gallery.answer("getBingoInfo", board("1, 6, 7, 8, 9, 10, 11, 16, 14, 18, 25", 1));
    gallery.run(2);
}
const GalleryPage bingo("bingo", showBoard);

// Stops right after the reply without running on, so each page below chooses the moment of the
// animation it shows.
void draw(Gallery& gallery) {
    showBoard(gallery);
    gallery.tapText("BINGO!");
    gallery.run(0.2f);
    gallery.answer("checkBingo", R"({"selectNumber": 21, "rewardDiamond": 3})");
}
const GalleryPage roulette("bingo_roulette", [](Gallery& gallery) {
    draw(gallery);
    gallery.run(1.5f);
});
const GalleryPage diamonds("bingo_diamonds", [](Gallery& gallery) {
    draw(gallery);
    gallery.run(6);
});
const GalleryPage line("bingo_line", [](Gallery& gallery) {
    gallery.allowCrowdedTexts();  // the reward swells over its neighbours
    draw(gallery);
    gallery.run(6);
    gallery.tapText(text("0001"));
    gallery.run(1.4f);
});
// Takes the same steps as bingo_line but runs 3 instead of 1.4 after the tap, so it shows a later
// moment.
const GalleryPage prize("bingo_reward", [](Gallery& gallery) {
    draw(gallery);
    gallery.run(6);
    gallery.tapText(text("0001"));
    gallery.run(3);
});

}  // namespace
}  // namespace game
