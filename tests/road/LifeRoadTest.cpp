/*
 * Plays long stretches of the game in one go, from the first start through battle, trade and guild
 * to a login on an emptied device, and a second time with the connection cut at awkward moments.
 * Both tests share livesAmongOthers, whose visits also lose and restore the connection once
 * isUnlucky is set. growUp writes progress straight to the server, and the later steps live on the
 * items, points and money it gives.
 */
#include <gtest/gtest.h>

#include "engine/control/EditBox.h"
#include "engine/storage/Settings.h"
#include "inventory/InvenLayer.h"
#include "lobby/DungeonLobbyLayer.h"
#include "lobby/RoomScreen.h"
#include "model/Character.h"
#include "model/Guild.h"
#include "model/Me.h"
#include "model/Player.h"
#include "model/Skill.h"
#include "model/StructureNo.h"
#include "records/AttendanceLayer.h"
#include "road/Companion.h"
#include "road/Villager.h"
#include "support/FindText.h"
#include "village/MenuLayer.h"
#include "village/SystemLayer.h"

namespace game {
namespace {

// These must match the item numbers that growUp writes into the bag, or the later steps look for
// things that are not there.
constexpr int ORE = 42;
constexpr int EGG = 48;
constexpr int SWORD = 10;

// Buys what the first player offers: the server's folder and port, and the goods' name.
constexpr const char* BUYER = R"(
    const [, folder, port, text] = process.argv;
    const { Client } = await import(`${folder}/support/client.js`);
    const client = new Client({ port });
    await client.enter('dasom');
    await client.control('account', { id: 'dasom', gold: 1e7 });
    const created = { slotNo: 1, cName: '다솜', jNo: 2 };
    const cNo = (await client.request('characterSelect', 'createCharacter', created)).character.c_no;
    await client.request('village', 'enterVillage', { cNo });
    const search = { cNo, useJob: -1, limit: 20, text };
    const { auctionList } = await client.request('auction', 'getAuctionList', search);
    const { r_no: rNo } = auctionList.find(({ user_no: seller }) => seller > 0);
    console.log((await client.request('auction', 'buyAuctionItem', { cNo, rNo })).result);
    client.close();)";

// One player's life from the first start, on the real server. Only what takes days is skipped.
class LifeRoadTest : public ::testing::Test, protected Villager {
protected:
    // Follows the pointer unchecked, so it may be called only while a character is in play.
    static const Character& hero() { return *myCharacter(); }

    // Back to the village.
    void leaveRoom() {
        gamer.pressBackKey();
        gamer.run(1);
        // The question does not have to appear, so it is answered only if it is there.
        if (gamer.find<Alert>()) confirm();
        ASSERT_TRUE(gamer.waitFor([this] { return gamer.find<DungeonLobbyLayer>() != nullptr; }));
        gamer.run(1);
        leaveLobby();
        gamer.run(1);
    }

    // What the player has won lies behind the things that were there.
    int findGain() const {
        const auto& things = *bag()->getItemTable();
        int found = 0;
        // Does not stop at the first hit, so the last piece of equipment wins: with some in slots
        // 1 and 4 it returns the one in slot 4. Without any it returns 0.
        for (int slot = 0; slot < things.getOpenCount(); ++slot)
            if (const Item* item = things.getShownItem(slot); item && item->getType() == "EQUIP") found = item->getNo();
        return found;
    }

    // What a player does where others are.
    void livesAmongOthers() {
        // The order matters: the guild must exist before anyone writes in its chat, and the offer
        // must be up before a buyer can take it and the mail can tell of the sale.
        ASSERT_NO_FATAL_FAILURE(visit(STRUCTURE_GUILD));
        ASSERT_NO_FATAL_FAILURE(foundGuild("우리길드"));
        ASSERT_TRUE(gamer.waitForText("우리길드"));
        ASSERT_NO_FATAL_FAILURE(recruitMember());
        ASSERT_NO_FATAL_FAILURE(leaveBuilding());
        if (isUnlucky) {
            ASSERT_NO_FATAL_FAILURE(loseChats());
        }
        ASSERT_NO_FATAL_FAILURE(chat(inLanguage("안녕하세요", "Hello there")));
        ASSERT_NO_FATAL_FAILURE(chat(inLanguage("길드에 잘 왔어요", "Welcome to the guild"), true));

        ASSERT_NO_FATAL_FAILURE(visit(STRUCTURE_AUCTION, 3));
        ASSERT_NO_FATAL_FAILURE(offer(ORE));
        ASSERT_NO_FATAL_FAILURE(leaveBuilding());
        sellOffer();
        ASSERT_NO_FATAL_FAILURE(visit(STRUCTURE_POST, 1));
        gamer.saveScreenshot("life 04 mail");
        // Taken before the letter is opened, since the money for the sale comes with the letter.
        // Only a rise is checked, not the sum.
        const int64_t gold = player().getGold();
        ASSERT_NO_FATAL_FAILURE(openLetter(inLanguage("팔렸", "sold")));
        EXPECT_TRUE(gamer.waitFor([gold] { return player().getGold() > gold; }));
        ASSERT_NO_FATAL_FAILURE(leaveBuilding());

        ASSERT_NO_FATAL_FAILURE(visit(STRUCTURE_FRING, 2));
        const std::string fring = inLanguage("새싹이", "Sprout");
        ASSERT_NO_FATAL_FAILURE(giveToFrings(EGG, fring));
        ASSERT_NO_FATAL_FAILURE(watchFring("0910", "fring born"));
        ASSERT_TRUE(chooseTab(1));
        ASSERT_NO_FATAL_FAILURE(sendOut(fring));
        ASSERT_NO_FATAL_FAILURE(fetchHome());
        ASSERT_NO_FATAL_FAILURE(leaveBuilding());

        ASSERT_NO_FATAL_FAILURE(visit(STRUCTURE_ACHIEVEMENT, 2));
        ASSERT_NO_FATAL_FAILURE(claimAchievement());
        ASSERT_NO_FATAL_FAILURE(leaveBuilding());
        ASSERT_NO_FATAL_FAILURE(visit(STRUCTURE_HONOR, 1));
        ASSERT_TRUE(gamer.waitForTextKey("0106"));
        gamer.saveScreenshot("life 06 ranking");
        ASSERT_NO_FATAL_FAILURE(leaveBuilding());
    }

    void visit(int structureNo, int tab = FIRST_TAB) {
        // Either way it ends inside the building on the wanted tab, so the caller goes on the same
        // with or without a lost connection.
        ASSERT_TRUE(enterBuilding(structureNo, tab));
        if (!isUnlucky) return;
        // Adds the building's number to failure messages, as the same steps run for each of the
        // six buildings.
        SCOPED_TRACE(structureNo);
        ASSERT_NO_FATAL_FAILURE(loseConnectionAndComeBack());
        ASSERT_TRUE(enterBuilding(structureNo, tab));
    }

    // The title is the way back to the village.
    void loseConnectionAndComeBack() {
        gamer.post("/test/drop", "");
        ASSERT_TRUE(gamer.waitForTextKey("0338"));
        gamer.saveScreenshot("lost");
        startFromTitle();
        // Needs no check of its own as the last step: callers wrap the whole method, and that also
        // catches fatal failures from deeper calls.
        enterAgain();
    }

    // Who owns a room leaves it so, and can open another one at once.
    void loseRoom() {
        // The first round ends with the connection lost while the room's text box is in use. The
        // second opens a new room and keeps it, which leaveRoom after the loop needs.
        for (const bool isLost : {true, false}) {
            ASSERT_NO_FATAL_FAILURE(enterChannel());
            ASSERT_NO_FATAL_FAILURE(createRoom());
            ASSERT_NO_FATAL_FAILURE(chatInPanel(inLanguage("같이 갈 사람?", "Anybody for a dungeon?")));
            if (isLost) {
                gamer.tap(engine::findBelow<EditBox>(gamer.find<RoomScreen>()));
                ASSERT_NO_FATAL_FAILURE(loseConnectionAndComeBack());
            }
        }
        ASSERT_NO_FATAL_FAILURE(leaveRoom());
    }

    // In the middle of a line.
    void loseChats() {
        // The guild's chat comes second and needs a guild, so this may run only after one is
        // founded. The box is looked up anew in each round, as the game has gone through the title
        // in between.
        for (const bool isForGuild : {false, true}) {
            EditBox* box = openChat(isForGuild);
            ASSERT_TRUE(box);
            gamer.tap(box);
            ASSERT_TRUE(box->isOpen());
            ASSERT_NO_FATAL_FAILURE(loseConnectionAndComeBack());
        }
    }

    // While the numbers still run: the day's one is drawn all the same, and only once.
    void loseBingo() {
        const auto isOpen = [this] { return gamer.find<AttendanceLayer>() != nullptr; };
        const auto count = [] { return player().getDiamond(); };
        gamer.post("/test/clear", "");
        ASSERT_NO_FATAL_FAILURE(loseConnectionAndComeBack());
        ASSERT_TRUE(gamer.waitFor(isOpen));
        // Diamonds serve as the sign that the day's number was drawn: the connection is cut as
        // soon as they rise, and after the return they must be neither fewer nor more.
        const auto before = count();
        ASSERT_TRUE(gamer.tapText("BINGO!"));
        ASSERT_TRUE(gamer.waitFor([&] { return count() > before; }));
        const auto after = count();
        ASSERT_NO_FATAL_FAILURE(loseConnectionAndComeBack());
        // That something stays away cannot be waited for, so the sheet gets three seconds in which
        // it could still open.
        gamer.run(3);
        EXPECT_FALSE(isOpen());
        EXPECT_EQ(count(), after);
    }

    void enterAgain() {
        ASSERT_TRUE(waitForCharacters());
        gamer.tapText(name);
        ASSERT_NO_FATAL_FAILURE(enterVillage());
        ASSERT_NO_FATAL_FAILURE(closeNotices());
        // Being in the village is not enough: callers open buildings next, so the list of them
        // must have arrived.
        ASSERT_TRUE(gamer.waitFor([] { return !player().getStructureList().empty(); }));
    }

    void logOut() {
        // Negative distances count from the right and the upper edge, so this taps 20 inside the
        // upper right corner.
        gamer.tapAtEdge({-20, -20});
        ASSERT_TRUE(gamer.waitFor([this] { return gamer.find<SystemLayer>() != nullptr; }));
        gamer.run(1);
        gamer.tapTextKey("0129");
        gamer.run(1);
        gamer.tapTextKey("0003");
        ASSERT_TRUE(waitForTitle());
    }

    void sellOffer() {
        const std::string ports = gamer.getPorts();
        // The ports are a list with commas, of which the buyer gets the first: "a,b" gives "a",
        // and a single port is passed whole. With -e, node puts the arguments right after its own
        // path, so the script skips just one entry.
        engine::ChildProcess buyer({"node", "--input-type=module", "-e", BUYER, engine::getProjectPath("server"),
                                    ports.substr(0, ports.find(',')), "철광석"});
        // Reading the line also waits for the purchase to be answered, so the sale is done before
        // the player looks at the mail.
        EXPECT_EQ(buyer.readLine(), "1");
    }

    // What weeks of adventures bring.
    void growUp(int no) const {
        // Replaces the character's things on the server only; the running game does not learn of
        // it from this call. Achievements 104 and 105 are announced but not received, unlike 106
        // and 107. The three items are those of SWORD, ORE and EGG.
        gamer.post("/test/character",
                   R"({"no": )" + std::to_string(no) + R"(, "level": 60, "skillPoint": 2, "skills": {},
            "achievements": {"ever": {"deeds": {}, "received": [106, 107], "announced": [104, 105, 106, 107]}},
            "unborn": 3, "items": [{"rNo": 9001, "no": 10, "count": 1, "slotNo": 1},
            {"rNo": 9002, "no": 42, "count": 10, "slotNo": 2}, {"rNo": 9003, "no": 48, "count": 1, "slotNo": 3}]})");
        gamer.post("/test/account", R"({"id": "garam", "gold": 50000, "diamond": 500})");
    }

    const std::string name = "가람";
    bool isUnlucky = false;  // loses the connection in each building
};

TEST_F(LifeRoadTest, LivesFromTheFirstStartToAFreshDevice) {
    ASSERT_NO_FATAL_FAILURE(beginLife(name));
    ASSERT_NO_FATAL_FAILURE(drawAttendance());
    skipAttendance();
    // The character was made during play, so its number is asked for and not fixed as in the other
    // test.
    growUp(hero().getNo());

    // A party of three.
    for (const Hero& hero :
         {Hero{.account = "naru", .name = "나루", .job = 3}, Hero{.account = "haneul", .name = "하늘", .job = 2}})
        addFriend(hero);
    ASSERT_NO_FATAL_FAILURE(enterChannel());
    ASSERT_NO_FATAL_FAILURE(createRoom());
    {
        // The block keeps both companions alive through the battle and the way back to the room.
        // They end with it, before the player leaves the room.
        const Companion naru("naru", gamer.getPorts(), home, Companion::Way::Guest);
        const Companion haneul("haneul", gamer.getPorts(), home, Companion::Way::Guest);
        ASSERT_NO_FATAL_FAILURE(startBattle(2));
        ASSERT_NO_FATAL_FAILURE(enterBattle());
        ASSERT_TRUE(fell(findBoss()));
        ASSERT_NO_FATAL_FAILURE(leaveResults());
        // Gets 60 seconds in place of the usual 300.
        ASSERT_TRUE(gamer.waitFor([this] { return returnsToRoom(); }, 60));
        gamer.saveScreenshot("life 01 room again");
    }
    ASSERT_NO_FATAL_FAILURE(leaveRoom());
    // growUp told only the server, so level 60 here shows that the game has taken over the new
    // state, on which all that follows relies.
    ASSERT_EQ(hero().getLevel(), 60);

    // What the player has won, bought and learned.
    ASSERT_TRUE(enterBuilding(STRUCTURE_CHARACTER, 1));
    ASSERT_TRUE(gamer.waitFor([this] { return countInBag(SWORD) > 0; }));
    gamer.saveScreenshot("life 02 bag");
    // findGain reads the open bag, so this has to happen before the building is left.
    ASSERT_NO_FATAL_FAILURE(wear(findGain()));
    gamer.saveScreenshot("life 03 dressed");
    ASSERT_TRUE(chooseTab(2));
    ASSERT_NO_FATAL_FAILURE(learnSkill());
    ASSERT_NO_FATAL_FAILURE(leaveBuilding());
    ASSERT_TRUE(enterBuilding(STRUCTURE_SHOP, 2));
    ASSERT_NO_FATAL_FAILURE(buyCap());
    ASSERT_NO_FATAL_FAILURE(leaveBuilding());
    ASSERT_TRUE(enterBuilding(STRUCTURE_BLACKSMITH, 1));
    // The ten pieces of ore from growUp must last for this and for the offer at the auction later.
    ASSERT_NO_FATAL_FAILURE(enchant(SWORD));
    ASSERT_NO_FATAL_FAILURE(leaveBuilding());

    ASSERT_NO_FATAL_FAILURE(livesAmongOthers());

    // Logged out here, the player is unknown to another device.
    const auto count = [] { return std::pair{player().getGold(), player().getDiamond()}; };
    // Noted before logging out, while the player's data is still at hand, to be compared after the
    // login on the emptied device.
    const auto wealth = count();
    ASSERT_NO_FATAL_FAILURE(logOut());
    // Files and settings go after the logout and before the launch, so the new start finds
    // neither. The folder itself is made again, empty.
    std::filesystem::remove_all(home / "files");
    std::filesystem::remove(home / "settings");
    std::filesystem::create_directories(home / "files");
    gamer.launch();
    ASSERT_NO_FATAL_FAILURE(chooseServer());
    passTitle();
    logIn("secret99");
    ASSERT_NO_FATAL_FAILURE(enterAgain());
    EXPECT_EQ(count(), wealth);
    // The skill learned before the logout, the guild and the fring can now come only from the
    // server, as the device has kept nothing.
    EXPECT_EQ(hero().getActiveSkillList().front()->getLevel(), 1);
    ASSERT_TRUE(hero().getGuild());
    EXPECT_EQ(hero().getGuild()->getName(), "우리길드");
    ASSERT_TRUE(enterBuilding(STRUCTURE_CHARACTER, 1));
    ASSERT_TRUE(gamer.waitFor([this] { return countInBag(SWORD) > 0; }));
    gamer.saveScreenshot("life 08 fresh device");
    ASSERT_NO_FATAL_FAILURE(leaveBuilding());
    ASSERT_TRUE(enterBuilding(STRUCTURE_FRING, 1));
    EXPECT_TRUE(gamer.waitForText(inLanguage("새싹이", "Sprout")));
}

// In the other region. The player is in the middle of something each time, and can always go on.
TEST_F(LifeRoadTest, GoesOnWheneverTheConnectionIsLost) {
    startWithAccount();
    addHero({.level = 60});
    growUp(905);
    region = "US-East";
    Settings::getInstance()->setInt("serverNo", -1);
    // The changed setting must be written out before the launch, which starts the game anew.
    Settings::getInstance()->flush();
    gamer.launch();
    ASSERT_NO_FATAL_FAILURE(chooseServer());
    startFromTitle();
    logIn("secret99");
    ASSERT_NO_FATAL_FAILURE(enterAgain());
    // Read only by livesAmongOthers and its visits. The two steps before that cut the connection
    // by themselves.
    isUnlucky = true;
    ASSERT_NO_FATAL_FAILURE(loseBingo());
    ASSERT_NO_FATAL_FAILURE(loseRoom());
    ASSERT_NO_FATAL_FAILURE(livesAmongOthers());
}

}  // namespace
}  // namespace game
