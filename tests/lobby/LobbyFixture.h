#pragma once

#include <string>
#include <vector>

#include "core/Texts.h"
#include "model/Character.h"
#include "model/Dungeon.h"
#include "model/GameData.h"
#include "support/game/EmptyScreenTest.h"
#include "toolkit/BackKey.h"
#include "toolkit/RVKControlButton.h"

namespace game {

// A player of level 9 who has cleared the first of two chapters, and a small world around them.
class LobbyTest : public EmptyScreenTest {
protected:
    LobbyTest() : EmptyScreenTest(ScreenRole::Village) {}

    void SetUp() override {
        EmptyScreenTest::SetUp();
        setUpStage();  // what is touched has the size of its picture
        Settings::getInstance()->setBool("dungeonLobbyGuide", true);
        gameData().setChannels({{1, "One", "normal"}, {4, "Altar", "honor"}, {5, "Challenge", "challenge"}});
        gameData().setChapters({{1, "Hills", "", LEVELS}, {2, "Marsh", "", LEVELS}, {3, "Tombs", "", LEVELS}});
        gameData().setDungeons({makeDungeon(1, 1), makeDungeon(2, 2), makeDungeon(3, 3), makeDungeon(4, 2, "HERO"),
                                makeDungeon(5, 2, "NORMAL", 99), makeDungeon(6, 2, "NORMAL", 10, false)});
        me = signIn(R"({"c_no": 7, "c_level": 9, "c_fatigue": 10, "d_1": 1, "d_2": 0,
            "d_3": 0, "d_4": 0, "d_5": 0, "d_6": 0})");
    }
    void TearDown() override {
        EmptyScreenTest::TearDown();
        gameData().setChannels({});
        gameData().setChapters({});
        gameData().setDungeons({});
        gameData().getGameConfig().todayChallengeDungeon = nullptr;
    }

    static Dungeon* makeDungeon(int no, int chapter, const char* difficulty = "NORMAL", int fatigue = 10,
                                bool isEnabled = true) {
        Dungeon* dungeon = Dungeon::create();
        dungeon->setNo(no);
        dungeon->setImgNo(no);
        dungeon->setName("Dungeon " + std::to_string(no));
        dungeon->setChapter(chapter);
        dungeon->setDifficulty(difficulty);
        dungeon->setRequiredFatigue(fatigue);
        dungeon->setJsonData(JsonDocument::parse(isEnabled ? R"({"d_isEnable": 1})" : R"({"d_isEnable": 0})"));
        return dungeon;
    }

    // Whether the player has just been told so; a name may stand before it. Waits until it is gone.
    static bool wasTold(const char* key) {
        const bool isThere = canRead(text(key)) || canRead(" " + text(key));
        run(4);
        return isThere;
    }

    static constexpr const char* LEVELS = R"({"normal": {"min": 1, "max": 9}, "hero": {"min": 30, "max": 30}})";
    RefPtr<Character> me;
};

}  // namespace game
