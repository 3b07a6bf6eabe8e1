/*
 * Plays battles from start to end against a running server, as a player would: by touching the
 * screen and waiting for what appears. The hero has a device of their own, and Companion objects
 * stand for further devices that host, join or fight along. Tests reach the battle through the
 * title, where the server already has one running, or through a room. From enterBattle on,
 * battleData() tells what the hero's device knows of the fight. Lost connections, a vanishing host
 * and the way back to the room or village are tried too.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <memory>

#include "battle/rules/Reach.h"
#include "battle/scene/BattleLayer.h"
#include "battle/scene/BattleScene.h"
#include "battle/unit/BattleManager.h"
#include "core/ChatWindow.h"
#include "core/Texts.h"
#include "lobby/BattleStart.h"
#include "lobby/PartyRoad.h"
#include "lobby/RoomScreen.h"
#include "model/Character.h"
#include "model/Player.h"
#include "model/Structure.h"
#include "model/StructureNo.h"
#include "road/Companion.h"
#include "road/Fighter.h"
#include "support/FindText.h"
#include "support/game/FindBuilding.h"
#include "toolkit/Alert.h"
#include "village/VillageScene.h"

namespace game {
namespace {

// From one player's device and from several.
class BattleRoadTest : public ::testing::Test, protected Fighter {
protected:
    // Into the room of somebody who starts as soon as another guest is ready.
    void joinHost() {
        // The order matters. The host has to be there before the hero can join, and the guest
        // comes last, because the host starts as soon as that guest is ready and would otherwise
        // leave without the hero.
        startOnOwnDevice();
        addHero({});
        addFriend({.account = "naru", .name = "나루", .job = 3});
        addFriend({.account = "haneul", .name = "하늘", .job = 2});
        host = std::make_unique<Companion>("naru", gamer.getPorts(), home, Companion::Way::Host);
        ASSERT_NO_FATAL_FAILURE(goToLobby("가람"));
        ASSERT_NO_FATAL_FAILURE(joinRoom());
        guest = std::make_unique<Companion>("haneul", gamer.getPorts(), home, Companion::Way::Guest);
    }
    // Meant as the condition of a waitFor. The host goes dark in the very check in which the
    // moment has come, and the true it returns ends the wait, so vanish is called once and with no
    // delay.
    bool vanishesWhen(bool isTime) const {
        if (isTime) host->vanish();
        return isTime;
    }

    // Held by pointer because the companions are made in the middle of joinHost and have to live
    // on until the test ends.
    std::unique_ptr<Companion> host;
    std::unique_ptr<Companion> guest;
};

// Also when the device lacks the chapter.
TEST_F(BattleRoadTest, FightsWhereABattleIsRunning) {
    startOnOwnDevice();
    // The hero gets what the test needs later: skill 13 for the fireball and an item in slot -9
    // for the rune. Dungeons 1 to 3 are cleared, and the running battle is in dungeon 4.
    addHero({.job = 2,
             .level = 15,
             .skills = R"({"13": 3})",
             .cleared = "1, 2, 3",
             .items = R"({"no": 33, "slotNo": -9, "count": 1})"});
    gamer.post("/test/battle", R"({"ids": ["garam"], "dungeon": 4})");
    startFromTitle();
    logIn("secret99");
    ASSERT_TRUE(enterUntil("0406"));
    gamer.tapTextKey("0082");
    ASSERT_NO_FATAL_FAILURE(enterBattle());
    // A RefPtr keeps the unit alive for the test even after it has fallen and the battle has let
    // go of it.
    const RefPtr<Unit> enemy = findNearest();
    ASSERT_TRUE(enemy);
    EXPECT_TRUE(fell(enemy));

    const Vec2 fireball{345, 21};
    const RefPtr<Unit> next = findNearest();
    ASSERT_TRUE(next);
    gamer.tap(fireball);
    tapTowards(next.get());
    gamer.film("battle fireball", 2);
    // A touch can be lost, for instance while the hero is busy, so it is repeated, but not during
    // a cast. Mana below its maximum shows that the spell has been paid for.
    EXPECT_TRUE(gamer.waitFor([&] {
        if (me()->getState() != UnitState::Cast) {
            gamer.tap(fireball);
            tapTowards(next.get());
        }
        return me()->getMp() < me()->getMaxMp();
    }));
    // The cast alone is not enough: the fireball also has to reach the enemy, which takes a while.
    EXPECT_TRUE(gamer.waitFor([&] { return next->getHp() < next->getMaxHp(); }));
    gamer.saveScreenshot("battle");

    const Vec2 rune{205, 16};
    EXPECT_TRUE(gamer.waitFor([&] {
        gamer.tap(rune);
        // The cool time is kept under the slot number as text, so "-9" is the slot in which
        // addHero has put the item.
        return battleData()->findCoolTime("-9") != nullptr;
    }));
    gamer.saveScreenshot("battle rune");
}

// The connection breaks, and then the game ends; each time the battle has waited. The hero fells the boss, sees what
// that has brought, and goes home with the badge.
TEST_F(BattleRoadTest, ComesHomeFromABattleThatWasCutShort) {
    startOnOwnDevice();
    addHero({});
    gamer.post("/test/battle", R"({"ids": ["garam"], "dungeon": 1})");
    startFromTitle();
    logIn("secret99");
    ASSERT_NO_FATAL_FAILURE(enterBattle());
    const RefPtr<Unit> first = findNearest();
    ASSERT_TRUE(fell(first));

    constexpr int UNFOLDED = 2;
    // The chat is unfolded on purpose before the connection breaks, to see below that it does not
    // lie over the battle after the return.
    ChatWindow::setView(UNFOLDED);
    EXPECT_TRUE(gamer.waitForTextKey("chatField"));
    gamer.post("/test/drop", "");
    ASSERT_TRUE(gamer.waitForTextKey("0338"));
    gamer.saveScreenshot("battle lost");
    startFromTitle();
    ASSERT_NO_FATAL_FAILURE(enterBattle());
    EXPECT_FALSE(gamer.findText(text("chatField"))) << "the chat covers the battle";
    // The unit of the old battle serves just for its number. The new battle has units of its own,
    // and the one with that number has to be dead already, so the fight goes on and does not start
    // again.
    EXPECT_TRUE(battleData()->getUnit(first->getId())->isDead());

    // Starts the whole game anew, which forgets everything held in memory. That the enemy is still
    // dead can then come only from the server.
    gamer.launch();
    passTitle();
    ASSERT_NO_FATAL_FAILURE(enterBattle());
    EXPECT_TRUE(battleData()->getUnit(first->getId())->isDead());
    gamer.saveScreenshot("battle again");
    earnBadge("용 사냥꾼");
    // The badge has to be set up before the boss falls, since that victory is what brings it.
    ASSERT_TRUE(fell(findBoss()));
    gamer.saveScreenshot("battle won");
    ASSERT_NO_FATAL_FAILURE(leaveResults());
    // The others are for the player's level.
    for (const char* badge : {"용 사냥꾼", "새내기 모험가", "숙련된 모험가", "이름난 영웅", "살아 있는 전설"})
        readBadge(badge);
    ASSERT_TRUE(gamer.waitFor([this] { return gamer.find<VillageScene>() != nullptr; }));
    EXPECT_GT(player().getGold(), 0);
}

// Two teams, one of them played by the hero's own device. It ends when one of them lies on the ground.
TEST_F(BattleRoadTest, FightsInTheArena) {
    startOnOwnDevice();
    addHero({.level = 30});
    ASSERT_NO_FATAL_FAILURE(goToLobby("가람"));
    // The lobby is just the way in; the arena is a building of the village, so the hero has to go
    // back there first.
    ASSERT_NO_FATAL_FAILURE(leaveLobby());
    gamer.tap(findBuilding(STRUCTURE_ARENA));
    ASSERT_TRUE(gamer.waitForTextKey("0821"));
    gamer.saveScreenshot("arena record");
    gamer.tapTextKey("0821");
    ASSERT_TRUE(gamer.waitFor([this] { return findInRoom("0361") != nullptr; }));
    gamer.saveScreenshot("arena room");
    // The player leaves the game for a while with the room open. Afterwards the room and its
    // button must still be there.
    gamer.stayAway(30);
    ASSERT_TRUE(gamer.waitForTextKey("0712"));
    ASSERT_TRUE(findInRoom("0361")) << "the room has waited for the player";
    gamer.tap(findInRoom("0361"));
    ASSERT_NO_FATAL_FAILURE(enterBattle());
    EXPECT_EQ(battleData()->getAllHeroes().size(), 3u);
    // The opposing team is kept in the list of monsters, so three against three means three
    // entries in both lists.
    EXPECT_EQ(battleData()->getAllMonsters().size(), 3u);
    gamer.run(3);
    gamer.saveScreenshot("arena");
    // Companions and opponents find each other by themselves.
    const auto isHurt = [](const Unit* unit) { return unit->getHp() < unit->getMaxHp(); };
    // The hero is not moved here, so an opponent who loses health shows that the fighters act on
    // their own.
    EXPECT_TRUE(gamer.waitFor([&] {
        return std::ranges::any_of(battleData()->getAllMonsters(),
                                   [&](const auto& entry) { return isHurt(entry.second); });
    }));
    gamer.saveScreenshot("arena fight");
    // Nobody steers the fight to its end, so it gets far more time than the usual wait.
    ASSERT_TRUE(gamer.waitForTextKey("0368", 300));
    gamer.run(3);
    gamer.saveScreenshot("arena result");
    ASSERT_NO_FATAL_FAILURE(leaveRecord());
    ASSERT_TRUE(gamer.waitFor([this] { return returnsToRoom(); }));
    gamer.saveScreenshot("arena room again");
}

// Two devices show the same fight. When the one that leads it goes dark, the other one leads on.
TEST_F(BattleRoadTest, FightsBesideAnotherPlayer) {
    startOnOwnDevice();
    addHero({});
    addFriend({.account = "naru", .name = "나루", .job = 3});
    gamer.post("/test/battle", R"({"ids": ["naru", "garam"], "dungeon": 1})");
    // Who is there first leads.
    Companion naru("naru", gamer.getPorts(), home);
    // A description that is no longer empty shows that the other device is in the battle. Logging
    // in the hero sooner could make the hero's device the leader.
    ASSERT_TRUE(gamer.waitFor([&] { return !naru.look().empty(); }));
    startFromTitle();
    logIn("secret99");
    ASSERT_NO_FATAL_FAILURE(enterBattle());
    EXPECT_FALSE(battleData()->isOwner());
    // Two devices learn of a change at different moments, so their descriptions are compared until
    // they agree once, not at a single instant.
    const auto seeTheSame = [&] { return gamer.waitFor([&] { return naru.look() == describeBattle(); }); };
    EXPECT_TRUE(seeTheSame()) << naru.look() << "---\n" << describeBattle();
    ASSERT_TRUE(fell(findNearest()));
    gamer.saveScreenshot("battle of two");
    EXPECT_TRUE(seeTheSame()) << naru.look() << "---\n" << describeBattle();

    naru.vanish();
    // Leading passes on by itself, and after that an enemy must still fall with just this device
    // left to run the fight.
    EXPECT_TRUE(gamer.waitFor([] { return battleData()->isOwner(); }));
    ASSERT_TRUE(fell(findNearest()));
    gamer.saveScreenshot("battle alone");
}

// Three devices: from the lobby into one room, one battle, and back into the room.
TEST_F(BattleRoadTest, GathersAPartyAndReturnsToItsRoom) {
    startOnOwnDevice();
    addHero({});
    addFriend({.account = "naru", .name = "나루", .job = 3});
    addFriend({.account = "haneul", .name = "하늘", .job = 2});
    ASSERT_NO_FATAL_FAILURE(goToLobby("가람"));
    ASSERT_NO_FATAL_FAILURE(createRoom());
    Companion naru("naru", gamer.getPorts(), home, Companion::Way::Guest);
    Companion haneul("haneul", gamer.getPorts(), home, Companion::Way::Guest);
    const std::string joined = inLanguage("님이 들어왔어요", " has joined");
    // The searched text is the part after the name, so it fits both guests, and two finds mean
    // that both have come.
    EXPECT_TRUE(gamer.waitFor([&] { return gamer.findTexts(joined).size() == 2; })) << "the chat says who has come";
    ASSERT_NO_FATAL_FAILURE(startBattle(2));
    ASSERT_NO_FATAL_FAILURE(enterBattle());
    EXPECT_EQ(battleData()->getAllHeroes().size(), 3u);
    const auto seeTheSame = [&] {
        // Both guests are compared with the hero's device in the same check, so the three views
        // have to agree at one time.
        return gamer.waitFor([&] { return naru.look() == describeBattle() && haneul.look() == describeBattle(); });
    };
    EXPECT_TRUE(seeTheSame()) << naru.look() << "---\n" << haneul.look() << "---\n" << describeBattle();
    ASSERT_TRUE(fell(findBoss()));
    ASSERT_NO_FATAL_FAILURE(leaveResults());
    ASSERT_TRUE(gamer.waitFor([this] { return returnsToRoom(); }));
    // The text appears once for each guest who is not back yet, hence two.
    EXPECT_TRUE(gamer.waitFor([this] { return gamer.findTexts(text("0364")).size() == 2; }))
        << "the others look at their results";
    gamer.saveScreenshot("25 room again");
}

// Nobody knows before where it leads; it takes material in place of stamina.
TEST_F(BattleRoadTest, OffersAtTheAltar) {
    startOnOwnDevice();
    // Builds the list "1, 2, 3" and so on up to 16, because the altar is tried with a hero who has
    // cleared these dungeons.
    std::string cleared = "1";
    for (int dungeon = 2; dungeon <= 16; ++dungeon) cleared += ", " + std::to_string(dungeon);
    addHero({.cleared = cleared, .items = R"({"no": 5, "slotNo": 1, "count": 2})"});
    ASSERT_NO_FATAL_FAILURE(goToLobby("가람"));
    ASSERT_NO_FATAL_FAILURE(leaveLobby());
    openDungeonLobby(4);
    ASSERT_TRUE(gamer.waitForTextKey("0042"));
    ASSERT_NO_FATAL_FAILURE(createRoom());
    gamer.saveScreenshot("altar room");
    gamer.tap(findInRoom("0361"));
    ASSERT_NO_FATAL_FAILURE(enterBattle());
    EXPECT_TRUE(battleData()->isAltar());
    gamer.saveScreenshot("altar battle");
}

// The host's device goes dark just before the battle; the room and its guest stay.
TEST_F(BattleRoadTest, InheritsTheRoomOfAHostWhoVanishes) {
    ASSERT_NO_FATAL_FAILURE(joinHost());
    // isUnderWay is true between the start and the battle, so the host is lost when the room has
    // begun to leave but no battle is there.
    ASSERT_TRUE(gamer.waitFor([this] { return vanishesWhen(gamer.find<BattleStart>()->isUnderWay()); }));
    // The button to start belongs to the host. That it appears for the hero shows that the room
    // has been handed on.
    ASSERT_TRUE(gamer.waitFor([this] { return findInRoom("0361") != nullptr; }));
    gamer.saveScreenshot("26 inherited room");
    gamer.tapTextKey("0001");
    // Nobody needs to wait for who has gone.
    const auto isThere = [this] { return engine::findText(gamer.find<RoomScreen>(), "나루") != nullptr; };
    ASSERT_TRUE(isThere());
    gamer.tap(engine::findText(gamer.find<RoomScreen>(), "나루")->convertToStageSpace({-20, 0}));
    ASSERT_TRUE(gamer.waitFor([this] { return findInRoom("0365") != nullptr; }));
    gamer.tap(findInRoom("0365"));
    gamer.run(1);
    // BUTTON_2 agrees to the question. The name then has to leave the room, which takes an answer
    // from the server, hence the wait below.
    gamer.tap(gamer.find<Alert>()->findChild<NinePatch>()->findChild(Alert::BUTTON_2));
    EXPECT_TRUE(gamer.waitFor([&] { return !isThere(); }));
}

// Now while everybody loads the battle.
TEST_F(BattleRoadTest, LeadsTheBattleOfAHostWhoVanishes) {
    ASSERT_NO_FATAL_FAILURE(joinHost());
    // The scene is there before the battle is ready, so the host is lost while the hero's device
    // is still loading. enterBattle then has to succeed without them.
    ASSERT_TRUE(gamer.waitFor([this] { return vanishesWhen(gamer.find<BattleScene>() != nullptr); }));
    ASSERT_NO_FATAL_FAILURE(enterBattle());
    EXPECT_TRUE(gamer.waitFor([] { return battleData()->isOwner(); }));
    EXPECT_TRUE(fell(findNearest()));
}

}  // namespace
}  // namespace game
