/*
 * Checks that the screens agree with the server after requests for characters, slots and rooms,
 * with one test for each row of a table. The fixtures fill in the steps that Unlucky asks for:
 * prepare restores a known state, open goes to the right screen, ask makes the request, close
 * leaves the screen and compare holds the game against the server. The row's message key goes to
 * tryEverything. Steps can meet screens left over from an earlier try, so many of them first look
 * at what is open.
 */
#include <gtest/gtest.h>

#include "core/Texts.h"
#include "engine/render/NinePatch.h"
#include "engine/storage/Settings.h"
#include "lobby/CreateRoomLayer.h"
#include "lobby/DungeonChoice.h"
#include "lobby/DungeonLobbyLayer.h"
#include "lobby/InvitationLayer.h"
#include "lobby/PartyRoad.h"
#include "lobby/RoomList.h"
#include "lobby/RoomScreen.h"
#include "model/Character.h"
#include "model/Me.h"
#include "model/Player.h"
#include "network/CharacterSelectRequests.h"
#include "network/DungeonLobbyRequests.h"
#include "road/Unlucky.h"
#include "support/FindText.h"
#include "title/CharacterCreateLayer.h"
#include "title/CharacterSelectScene.h"
#include "title/CharacterSlot.h"
#include "toolkit/DescriptionLayer.h"
#include "toolkit/RVKControlButton.h"
#include "village/MapLayer.h"
#include "village/VillageScene.h"

namespace game {
namespace {

// Both names are repeated in the JSON of reset and must match it. This one is chosen at the end of
// each comparison, so it is the other that gets removed.
constexpr const char* HERO = "가람";
constexpr const char* OTHER = "나람";

// What the player does on the second page of the character selection, where slot 4 is the first.
struct Choice {
    // Also serves as the test's name, so each row needs a key of its own.
    const char* key;
    void (*ask)(Gamer& gamer);
    // The slots the server gives the account before the request, not after it.
    int slots;
    int heroes;    // there are two at first
    int diamonds;  // what is left of 1000
};

// Does nothing if no question has come up within half a second, so it can follow a tap whose
// outcome is open.
void answerYes(Gamer& gamer) {
    gamer.run(0.5f);
    if (const auto* question = gamer.find<Alert>())
        gamer.tap(question->findChild<NinePatch>()->findChild(Alert::BUTTON_2));
}

// With the creation layer still open, only the last button is tapped again; the name is typed just
// after opening it.
void createThird(Gamer& gamer) {
    if (!gamer.find<CharacterCreateLayer>()) {
        gamer.tapTextKey("0400");
        gamer.run(0.5f);
        gamer.type(gamer.find<EditBox>(), "새람");
    }
    gamer.tapTextKey("0001");
}

void removeOther(Gamer& gamer) {
    // The character has to be selected first, as the button that follows names nobody.
    gamer.tapText(OTHER);
    gamer.run(0.5f);
    gamer.tapTextKey("0012");
    answerYes(gamer);
}

void buySlot(Gamer& gamer) {
    gamer.tapTextKey("0028");
    answerYes(gamer);
}

// Creating turns two heroes into three and removing leaves one, both without cost. A slot costs
// 150, so 1000 becomes 850; paid twice, it would be 700. Six slots leave one free on the page
// beside slots 4 and 5, while buying starts from five.
const Choice CHOICES[] = {
    {KEY_CREATE_CHARACTER, createThird, 6, 3, 1000},
    {KEY_REMOVE_CHARACTER, removeOther, 6, 1, 1000},
    {KEY_ADD_CHARACTER_SLOT, buySlot, 5, 2, 850},
};

// The selection shows the characters and slots that the server has, nothing was paid twice, and the chosen character
// comes into the village.
class ChoiceRoadTest : public ::testing::TestWithParam<Choice>, protected Unlucky {
protected:
    void arrive() {
        startOnOwnDevice();
        // Pages count from 0, so this is the second one, which begins with slot 4. It is set
        // before the selection opens.
        Settings::getInstance()->setInt("characterSelectPage", 1);
        reset();
        startFromTitle();
        logIn("secret99");
        // The story may come up at any moment of the wait, so each round tries to pass it before
        // looking for the hero.
        ASSERT_TRUE(gamer.waitFor([this] {
            passStory();
            return gamer.findText(HERO) != nullptr;
        }));
    }
    // Changes the server's side only; the game learns of it when the selection is loaded again.
    void reset() const {
        gamer.post("/test/account", R"({"id": "garam", "recommender": 0, "diamond": 1000, "removed": null, "slots": )" +
                                        std::to_string(GetParam().slots) + R"(, "characters": [
            {"no": 905, "slotNo": 4, "name": "가람", "job": 1, "level": 10, "skills": {}},
            {"no": 906, "slotNo": 5, "name": "나람", "job": 2, "level": 20, "skills": {}}]})");
    }
    void comeBack() {
        CharacterSelectScene::comeBack();
        // A few frames go by first, so that slots of a scene that is just leaving don't end the
        // wait at once.
        gamer.run(0.1f);
        ASSERT_TRUE(gamer.waitFor([this] { return gamer.find<CharacterSlot>() != nullptr; }));
    }

    // The server comes first: the other way round, the selection would show the account as the
    // last try left it.
    void prepare() override {
        reset();
        comeBack();
    }
    void open() override {}
    // Whatever the player tries now.
    void close() override {
        gamer.tapText(HERO);
        gamer.tapTextKey("0011");
        if (gamer.find<Popup>()) gamer.pressBackKey();
        gamer.tap(Vec2{453, 160});
        gamer.run(1);
    }
    void ask() override { GetParam().ask(gamer); }
    void compare() override {
        EXPECT_FALSE(gamer.find<CharacterCreateLayer>());
        // The number of tries is limited, so a popup that won't close can't hold up the test.
        for (int i = 0; i < 5 && gamer.find<Popup>(); ++i) gamer.pressBackKey();
        // Read before anything is loaded anew: this is what the game made of the answer by itself,
        // to be compared further down with a fresh selection.
        const std::string shown = readSlots();
        EXPECT_EQ(player().getDiamond(), GetParam().diamonds);
        ASSERT_TRUE(gamer.tapText(HERO));
        ASSERT_NO_FATAL_FAILURE(enterVillage());
        ASSERT_TRUE(gamer.waitFor([this] { return gamer.find<MapLayer>() != nullptr; }));
        EXPECT_EQ(myCharacter()->getName(), HERO);

        ASSERT_NO_FATAL_FAILURE(comeBack());
        EXPECT_EQ(shown, readSlots());
        // Each character shows its level, so these labels count the heroes, while empty slots add
        // none.
        EXPECT_EQ(gamer.findTexts("LV ").size(), static_cast<size_t>(GetParam().heroes));
        EXPECT_EQ(player().getDiamond(), GetParam().diamonds);
    }
    // One line for each slot, so two readings differ as soon as a single slot does.
    std::string readSlots() const {
        std::string text;
        for (const auto* slot : gamer.findAll<CharacterSlot>()) text += readPage(slot) + "\n";
        return text;
    }
};

TEST_P(ChoiceRoadTest, ShowsWhatTheServerSays) {
    ASSERT_NO_FATAL_FAILURE(arrive());
    tryEverything({GetParam().key});
}

INSTANTIATE_TEST_SUITE_P(Requests, ChoiceRoadTest, ::testing::ValuesIn(CHOICES),
                         [](const auto& choice) { return std::string(choice.param.key); });

class PartyRoadTest;

// Holds pointers to methods of the fixture, for which its name must be declared beforehand. One
// key can be reached in two ways, so the test takes its name from a separate field.
struct Way {
    const char* key;
    const char* name;
    void (PartyRoadTest::*open)();
    void (PartyRoadTest::*ask)();
};

// The same on the way to a party and back: the game shows the room in which the server has the player, or none.
class PartyRoadTest : public ::testing::TestWithParam<Way>, protected Unlucky {
public:
    void openInvitationList() {
        openInvitations();
        settle();
    }
    void openLobby() {
        if (gamer.find<DungeonLobbyLayer>()) return;
        openDungeonLobby(1);
        // Waits for a room in the list and not just for the lobby, as enterFromLobby taps nothing
        // when there is no entry.
        ASSERT_TRUE(gamer.waitFor([this] { return findEntry(gamer.find<RoomList>()) != nullptr; }));
    }
    void openNewRoom() {
        openLobby();
        gamer.tapTextKey("0042");
        ASSERT_TRUE(gamer.waitFor([this] { return gamer.find<CreateRoomLayer>() != nullptr; }));
    }
    // Goes through the lobby into the listed room, unless the player already sits in one, so that
    // leaving has something to leave.
    void openRoom() {
        if (gamer.find<RoomScreen>()) return;
        openLobby();
        enterFromLobby();
        ASSERT_TRUE(gamer.waitFor([this] { return findInRoom("0362") != nullptr; }));
    }

    // Without an invitation in the list nothing is tapped, and answerYes then finds no question
    // either.
    void accept() {
        if (const Node* entry = findEntry(gamer.find<InvitationLayer>())) gamer.tap(entry);
        answerYes(gamer);
    }
    void enterFromLobby() {
        // That the last room has gone may be said late.
        if (gamer.find<Alert>()) gamer.pressBackKey();
        if (const Node* entry = findEntry(gamer.find<RoomList>())) gamer.tap(entry);
    }
    // Searches below the layer only, so the same word elsewhere on the screen isn't tapped.
    void createRoom() { gamer.tap(engine::findText(gamer.find<CreateRoomLayer>(), text("0043"))); }
    void leaveRoom() {
        gamer.pressBackKey();
        answerYes(gamer);
    }

protected:
    void arrive() {
        startOnOwnDevice();
        addHero({});
        ASSERT_NO_FATAL_FAILURE(returnToVillage(HERO));
        // Marked as seen before the lobby is first opened, so that its description doesn't lie
        // over the rooms.
        Settings::getInstance()->setBool(DescriptionLayer::getSettingKey(GUIDE_DUNGEON_LOBBY), true);
        DungeonChoice{"NORMAL", 1, 1}.remember();
        // Kept in the fixture, as the friend's game must outlast this method.
        friendsGame = letFriendInvite();
    }
    // Takes a missing list as one without entries, so callers can pass on whatever find returns.
    static Node* findEntry(Node* list) { return list ? engine::findText(list, text("0399")) : nullptr; }

    // Back to the village with an invitation at hand. Leaving a room leads to the lobby, which
    // must have come before close can leave it in turn; the invitation is awaited last, as accept
    // needs one to tap.
    void prepare() override {
        if (gamer.find<RoomScreen>()) {
            leaveRoom();
            ASSERT_TRUE(gamer.waitFor([this] { return gamer.find<DungeonLobbyLayer>() != nullptr; }));
        }
        close();
        ASSERT_TRUE(gamer.waitFor([] { return !player().getInvitations().empty(); }));
    }
    void open() override { (this->*GetParam().open)(); }
    void close() override {
        if (auto* list = gamer.find<InvitationLayer>()) gamer.tap(engine::findBelow<RVKControlButton>(list));
        // Alerts and the layer for a new room go first, in at most three presses, before the lobby
        // itself is left.
        for (int i = 0; i < 3 && (gamer.find<Alert>() || gamer.find<CreateRoomLayer>()); ++i) gamer.pressBackKey();
        if (gamer.find<DungeonLobbyLayer>()) leaveLobby();
    }
    void ask() override { (this->*GetParam().ask)(); }
    void compare() override {
        // Whoever comes into a room that is gone learns it there.
        ASSERT_NO_FATAL_FAILURE(settle());
        const auto* room = gamer.find<Room>();
        // No room counts as 0 on both sides: a game that shows none passes only if the server has
        // the player in none, and otherwise the numbers must be equal.
        EXPECT_EQ(room ? room->getInfo().roomNo : 0, askServer()["roomNo"].asInt());
        // The right number isn't enough: the player must also be among those the room shows.
        EXPECT_TRUE(!room || room->findMe());
        // A lobby shows the rooms that there are.
        EXPECT_TRUE(!gamer.find<RoomList>() || findEntry(gamer.find<RoomList>()));
    }

    std::unique_ptr<engine::ChildProcess> friendsGame;
};

const Way WAYS[] = {
    {KEY_ENTER_ROOM, "Invited", &PartyRoadTest::openInvitationList, &PartyRoadTest::accept},
    {KEY_ENTER_ROOM, "FromTheLobby", &PartyRoadTest::openLobby, &PartyRoadTest::enterFromLobby},
    {KEY_CREATE_ROOM, "Host", &PartyRoadTest::openNewRoom, &PartyRoadTest::createRoom},
    {KEY_EXIT_ROOM, "Leaving", &PartyRoadTest::openRoom, &PartyRoadTest::leaveRoom},
};

TEST_P(PartyRoadTest, SitsWhereTheServerSays) {
    ASSERT_NO_FATAL_FAILURE(arrive());
    tryEverything({GetParam().key});
}

INSTANTIATE_TEST_SUITE_P(Ways, PartyRoadTest, ::testing::ValuesIn(WAYS),
                         [](const auto& way) { return std::string(way.param.name); });

}  // namespace
}  // namespace game
