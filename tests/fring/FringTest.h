/*
 * Sets up a village with known dungeons, prices, purse and clock, and builds the JSON that the
 * tests hand in as the server's replies. The record helpers are made to be joined: fring makes a
 * whole record, while away and back make pieces that go into its second argument. The numbers set
 * here are the ones the tests calculate with.
 */
#pragma once

#include <string>

#include "lib/TextFormat.h"
#include "model/Dungeon.h"
#include "model/GameData.h"
#include "model/Player.h"
#include "support/game/HideNews.h"
#include "support/game/VillageTest.h"

namespace game {

// A player in the frings' house on the evening of 6 January, who knows two dungeons of the first chapter.
class FringTest : public VillageTest {
protected:
    // 901 seconds after the clock set in SetUp, so shortly after the start a fring due then has 14
    // whole minutes left.
    static constexpr const char* HALF_PAST = "Mon Jan 06 2020 20:30:00";

    void SetUp() override {
        hideNews();
        VillageTest::SetUp();
        // Experience at which the levels begin: the standard fring with level 2 and 40 points lies
        // between 30 and 110, and 240 points reach level 4.
        gameData().setFringExpList({0, 30, 110, 240}, 1);
        std::vector<RefPtr<Dungeon>> dungeons;
        for (const char* json :
             {R"({"d_no": 1, "d_imgNo": 1, "d_name": "Meadow", "d_chapter": 1, "d_difficulty": "NORMAL"})",
              R"({"d_no": 2, "d_imgNo": 2, "d_name": "Woods", "d_chapter": 1, "d_difficulty": "NORMAL"})"})
            dungeons.emplace_back(Dungeon::create(JsonDocument::parse(json)));
        gameData().setDungeons(std::move(dungeons));
        GameConfig config;
        config.invenSlotCount = 12;
        // Counted for every ten minutes begun, so 14 minutes cost 20 diamonds.
        config.fringFinishDiamonds = 10;
        config.addFringSlotDiamonds = 50;
        config.fringReleaseDiamonds = 100;
        gameData().setGameConfig(config);
        player().setGold(1000);
        player().setDiamond(100);
        // Sets the clock through a server message, as the time left on an adventure is measured
        // against it.
        receive(makeAnswer("serverTime", R"({"time": "Mon Jan 06 2020 20:14:59"})"));
    }
    void TearDown() override {
        VillageTest::TearDown();
        // Takes the dungeons and the experience list out again once the village has been torn
        // down.
        gameData().setDungeons({});
        gameData().setFringExpList({}, 1);
    }

    // A fring of level 2; the members of `more` take the place of its own.
    static std::string fring(int rNo, const std::string& more = "") {
        // `more` is put last because a repeated key is meant to override the earlier one. It has
        // to begin with a comma: fring(3, away(2)) names the record Fring3 and changes its adv_no,
        // d_no and end_date.
        return formatText(R"({"r_no": %d, "f_no": 1, "f_imgNo": 1, "f_name": "Fring%d", "f_level": 2, "f_exp": 40,
                              "f_grade": 1, "f_chapter": 1, "f_cTime": 1800, "adv_no": 0, "d_no": 0, "is_complete": 0,
                              "end_date": "" %s})",
                          rNo, rNo, more);
    }
    static std::string away(int dungeonNo, const std::string& end = HALF_PAST) {
        return formatText(R"(, "adv_no": 70, "d_no": %d, "end_date": "%s")", dungeonNo, end);
    }
    // Differs from away by is_complete alone. The end date still lies ahead, so it is the flag
    // that tells of the return.
    static std::string back(int dungeonNo) { return away(dungeonNo) + R"(, "is_complete": 1)"; }
    // `frings` holds records joined by commas; an empty string gives an empty list.
    static void answerList(const std::string& frings, int slots = 2) {
        answer("getFringInfo", R"({"fringList": [)" + frings + R"(], "fring_slotCnt": )" + std::to_string(slots) + "}");
    }
};

}  // namespace game
