/*
 * Plays the game by its screen: waits for a text or a layer, taps or types, and takes screenshots
 * on the way. Small steps such as chooseServer, logIn and enterVillage are strung together by
 * beginLife for a new account, and by returnToVillage and goToLobby for an existing one. A step
 * expects the screen that the one before it leaves. A failed ASSERT leaves just the method it
 * stands in, so callers that must stop there wrap the call in ASSERT_NO_FATAL_FAILURE.
 */
#include "road/Traveller.h"
#include "core/Texts.h"
#include "model/GameData.h"
#include "model/Me.h"
#include "model/Player.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <cstdlib>

#include "battle/hud/GuideLayer.h"
#include "battle/hud/TalkLayer.h"
#include "battle/scene/BattleLayer.h"
#include "battle/unit/BattleManager.h"
#include "constants/Languages.h"
#include "engine/base/Director.h"
#include "engine/control/EditBox.h"
#include "engine/render/NinePatch.h"
#include "engine/storage/Settings.h"
#include "lobby/CreateRoomLayer.h"
#include "lobby/DungeonChoice.h"
#include "lobby/DungeonLobbyLayer.h"
#include "lobby/RoomList.h"
#include "lobby/RoomScreen.h"
#include "lobby/SelectDungeonLayer.h"
#include "model/Character.h"
#include "model/Structure.h"
#include "model/StructureNo.h"
#include "network/NetworkManager.h"
#include "records/AttendanceLayer.h"
#include "social/ChatLayer.h"
#include "support/FindText.h"
#include "support/game/FindBuilding.h"
#include "title/CharacterCreateLayer.h"
#include "title/CharacterSelectScene.h"
#include "title/LoginLayer.h"
#include "title/PrologueView.h"
#include "toolkit/Alert.h"
#include "toolkit/DescriptionLayer.h"
#include "village/MenuLayer.h"
#include "village/NoticeLayer.h"
#include "village/VillageScene.h"

namespace game {
namespace {

// Makes a room and asks somebody into it: the server's port, and the number of the account and of the character. An
// invitation lasts half a minute, which a busy machine may well take to read it: they ask again and again.
constexpr const char* FRIEND = R"(
    const [, folder, port, inviteUserNo, inviteCNo] = process.argv;
    const { Client } = await import(`${folder}/support/client.js`);
    const client = new Client({ port });
    const ask = (sKey, params) => client.request('dungeonLobby', sKey, { cNo, channelNo: 1, ...params });
    await client.enter('dasom');
    const created = { slotNo: 1, cName: '다솜', jNo: 2 };
    const cNo = (await client.request('characterSelect', 'createCharacter', created)).character.c_no;
    await client.request('village', 'enterVillage', { cNo });
    await ask('enterDungeonLobby');
    const place = { difficulty: 'NORMAL', chapter: 1, dNo: 1 };
    const { roomNo } = await ask('createRoom', { roomName: '어서 와요', lockState: 0, ...place });
    await ask('enterRoom', { roomNo });
    const guest = { inviteUserNo: Number(inviteUserNo), inviteCNo: Number(inviteCNo), slotNo: 1 };
    const invite = () => ask('inviteCharacter', { roomNo, ...guest });
    console.log((await invite()).result);
    setInterval(invite, 1000);)";

// While an answer is due, many buttons only say so.
bool isBusy() {
    // press and confirm poll this before they tap, so that the tap is not spent on a button that
    // would refuse it.
    return NetworkManager::getInstance()->isLoading();
}

}  // namespace

// The process number keeps test processes that run side by side out of each other's folder:
// process 4711 gets road-4711. gamer is built from home, so home must stay declared before it in
// the class.
Traveller::Traveller(std::string account, const std::string& ports)
    : account(std::move(account)),
      home(std::filesystem::temp_directory_path() / ("road-" + std::to_string(getpid()))),
      gamer(home, ports) {
    // This replaces the default from the class. A test may still assign region later, as long as
    // it does so before chooseServer.
    if (const char* name = std::getenv("ROAD_REGION")) region = name;
}

// Finds the placeholder's text first and climbs from there to the nearest EditBox around it. The
// result is null when the text is not in sight or no box encloses it.
EditBox* Traveller::findBox(const char* placeholderKey) {
    EditBox* found = nullptr;
    Node* placeholder = gamer.findText(text(placeholderKey));
    for (Node* node = placeholder; node && !found; node = node->getParent()) found = dynamic_cast<EditBox*>(node);
    return found;
}

// The same button text is tapped twice, for two different screens. The wait for 0004 between them
// makes sure that the second tap meets the second screen.
void Traveller::chooseServer() {
    ASSERT_TRUE(gamer.waitForText(region));
    gamer.saveScreenshot("1 server");
    gamer.tapText(region);
    gamer.tapTextKey("0001");
    ASSERT_TRUE(gamer.waitForTextKey("0004"));
    gamer.tapTextKey("0001");
}

// Either an alert or the title's own text may come first, so the wait accepts both.
void Traveller::passTitle() {
    ASSERT_TRUE(
        gamer.waitFor([this] { return gamer.find<Alert>() != nullptr || gamer.findText(text("0023")) != nullptr; }));
    gamer.saveScreenshot("2 title");
    // At most five alerts are tapped away, so one that keeps coming back cannot hold the test here
    // forever. The tap on the title is left out if the login is already open.
    for (int i = 0; i < 5 && gamer.find<Alert>(); ++i) gamer.tapTextKey("0001");
    if (!gamer.find<LoginLayer>()) gamer.tap(Vec2{240, 200});
}

// The address is made from the id, and the password is the one that the logins in the tests use
// later.
void Traveller::registerAccount(const std::string& id) {
    ASSERT_TRUE(gamer.waitForTextKey("0753"));
    gamer.saveScreenshot("3 login");
    gamer.tapTextKey("0756");
    gamer.run(1);
    // Only in Korea; each box stands before its words.
    if (gamer.findText(text("0759"))) gamer.saveScreenshot("4 terms");
    // The point is given in the text's own space: 12 to the left of its edge, at half its height.
    // For words 20 high that is (-12, 10). Where no such text is shown, the loop has nothing to
    // tap.
    for (const Node* words : gamer.findTexts(text("0762")))
        gamer.tap(words->convertToStageSpace({-12, words->getHeight() / 2}));
    ASSERT_TRUE(gamer.waitForTextKey("0763"));
    gamer.type(findBox("0764"), id);
    gamer.type(findBox("0765"), id + "@example.com");
    gamer.type(findBox("0766"), "secret99");
    gamer.type(findBox("0767"), "secret99");
    gamer.saveScreenshot("5 register");
    gamer.tapTextKey("0001");
}

// Without a code, the back key brings up a second question, which 0003 answers. With one, the code
// is typed and the alert 0703 read. Both ways must end with the first question gone.
void Traveller::answerRecommender() {
    ASSERT_TRUE(gamer.waitForTextKey("0698"));
    gamer.saveScreenshot("8 recommender");
    if (friendsCode.empty()) {
        gamer.pressBackKey();
        ASSERT_TRUE(gamer.waitForTextKey("0697"));
        gamer.tapTextKey("0003");
    } else {
        gamer.type(gamer.find<EditBox>(), friendsCode);
        gamer.tapTextKey("0001");
        readAlert("0703");
    }
    EXPECT_FALSE(gamer.findText(text("0698")));
}

// Needs a player who is logged in, because the number stored as userNo becomes the friend's
// recommender: for 12, the posted text ends in "recommender": 12}. The friend is made before the
// page opens, so that they are there when it is filled.
void Traveller::lookAtShareCode() {
    const std::string me = std::to_string(Settings::getInstance()->getInt("userNo"));
    gamer.post("/test/account", R"({"id": "naru", "characters": [
        {"no": 900, "slotNo": 1, "name": "나루", "job": 2, "level": 12, "skills": {}, "talents": {},
         "clearedDungeons": []}], "recommender": )" +
                                    me + "}");
    showNotEnoughDiamonds();
    gamer.run(1);
    gamer.tapTextKey("0709");
    ASSERT_TRUE(gamer.waitForText("나루"));
    gamer.saveScreenshot("12 share code");
    gamer.pressBackKey();
    EXPECT_FALSE(gamer.findText("나루"));
}

// The server pushes the message as if the badge had just been earned; readBadge then waits for the
// same name. The name goes into the JSON as it is, so it must hold no quotes or backslashes.
void Traveller::earnBadge(const std::string& name) {
    gamer.post("/test/push", R"({"message": {"mKey": "notification", "sKey": "achievementComplete", "isBadge": 1,
        "b_no": 9, "msg": "!", "b_name": ")" +
                                 name + R"("}})");
}

void Traveller::readBadge(const std::string& name) {
    ASSERT_TRUE(gamer.waitForText(name));
    gamer.saveScreenshot("badge " + name);
    gamer.tapTextKey("0004");
    EXPECT_FALSE(gamer.findText(name));
}

// Works just for an account that is still asked for a recommender, since answerRecommender fails
// if that question does not come.
void Traveller::createCharacter(const std::string& name) {
    ASSERT_TRUE(gamer.waitFor([this] { return gamer.find<CharacterSelectScene>() != nullptr; }));
    answerRecommender();
    gamer.saveScreenshot("8 characters");
    gamer.tapTextKey("0400");
    ASSERT_TRUE(gamer.waitFor([this] { return gamer.find<CharacterCreateLayer>() != nullptr; }));
    gamer.saveScreenshot("9 create");
    gamer.type(findBox("0413"), name);
    gamer.tapTextKey("0001");
    ASSERT_TRUE(gamer.waitForText(name));
}

// A character must have been chosen before: this waits for the button 0011 but picks nobody.
void Traveller::enterVillage() {
    ASSERT_TRUE(gamer.waitForTextKey("0011"));
    gamer.tapTextKey("0011");
    ASSERT_TRUE(gamer.waitFor([this] { return gamer.find<VillageScene>() != nullptr; }));
}

void Traveller::closeNotices() {
    ASSERT_TRUE(gamer.waitFor([this] { return gamer.find<NoticeLayer>() != nullptr; }));
    gamer.run(1);
    gamer.pressBackKey();
    gamer.run(1);
}

// The box comes from a search and may be null, which is checked here for all callers. It must be
// open before text is inserted, and the return key sends the text.
void Traveller::say(EditBox* box, const std::string& words) {
    ASSERT_TRUE(box);
    gamer.tap(box);
    ASSERT_TRUE(box->isOpen());
    box->insertText(words);
    box->pressReturn();
    ASSERT_TRUE(gamer.waitForText(words));
}

// The search starts at the ChatLayer, so an EditBox elsewhere on the screen is not taken by
// mistake.
void Traveller::chatInPanel(const std::string& words) {
    ASSERT_TRUE(gamer.waitFor([this] { return gamer.find<ChatLayer>() != nullptr; }));
    say(engine::findBelow<EditBox>(gamer.find<ChatLayer>()), words);
    gamer.saveScreenshot("chat panel");
}

EditBox* Traveller::openChat(bool isForGuild) {
    gamer.tapAtEdge({-12, 12});
    if (isForGuild) gamer.tapTextKey("0068");
    return gamer.find<EditBox>();
}

// The chat's box doubles as the sign that the chat is open: after the back key, none may be left.
void Traveller::chat(const std::string& words, bool isForGuild) {
    ASSERT_NO_FATAL_FAILURE(say(openChat(isForGuild), words));
    gamer.saveScreenshot(isForGuild ? "13 chat of the guild" : "13 chat");
    gamer.pressBackKey();
    EXPECT_FALSE(gamer.find<EditBox>());
}

// The order is that of a first start: server, title, registration, story, character, first battle.
// The story can be left once toCharacters shows, and the tap at the bottom of the screen does it.
void Traveller::beginLife(const std::string& name) {
    gamer.launch();
    chooseServer();
    passTitle();
    registerAccount(account);

    // The first visit fetches the pictures and tells the story meanwhile.
    ASSERT_TRUE(gamer.waitFor([this] { return gamer.find<PrologueView>() != nullptr; }));
    gamer.run(5);
    gamer.saveScreenshot("6 prologue");
    ASSERT_TRUE(gamer.waitForTextKey("toCharacters"));
    gamer.saveScreenshot("7 continue");
    gamer.tap(Vec2{240, 60});
    createCharacter(name);
    ASSERT_TRUE(gamer.waitForTextKey("0011"));
    gamer.saveScreenshot("10 selected");
    gamer.tapTextKey("0011");
    ASSERT_NO_FATAL_FAILURE(passFirstBattle());
}

// Taps on every 40th check, before the condition is asked. Checks 1 to 39 only look, so a
// condition that soon holds costs no tap, and a slow one gets a tap again at 80, 120 and so on.
void Traveller::goOnUntil(const std::function<bool()>& condition) {
    int frames = 0;
    ASSERT_TRUE(gamer.waitFor([&] {
        if (++frames % 40 == 0) gamer.tap(Vec2{240, 100});
        return condition();
    }));
    gamer.run(1);
}

// Follows the fixed course of the battle: talk, a guide to the attack, a second guide, the fight,
// another talk, and the village with its description. The waits look for layers coming and going,
// so a changed order of these layers breaks it.
void Traveller::passFirstBattle() {
    const auto isGuided = [this] { return gamer.find<GuideLayer>() != nullptr; };
    goOnUntil([this] { return gamer.find<TalkLayer>() != nullptr; });
    gamer.saveScreenshot("11 first battle");
    goOnUntil(isGuided);
    gamer.saveScreenshot("11 first battle, attack");
    const Node* dragon = battleData()->getMonster(battleData()->getBossNo())->getFootBoard();
    gamer.tap(dragon);
    // The first guide must be seen to vanish before the next is awaited. Otherwise the second wait
    // would be met at once by the guide that is still on the screen.
    ASSERT_TRUE(gamer.waitFor([&] { return !isGuided(); }));
    ASSERT_TRUE(gamer.waitFor(isGuided));
    gamer.saveScreenshot("11 first battle, panels");
    goOnUntil([&] { return !isGuided(); });
    gamer.tap(dragon);
    gamer.run(4);
    gamer.saveScreenshot("11 first battle, fight");
    // Waits without tapping, unlike goOnUntil, so that the talk is still there for the screenshot.
    ASSERT_TRUE(gamer.waitFor([this] { return gamer.find<TalkLayer>() != nullptr; }));
    gamer.saveScreenshot("11 first battle, defeat");
    goOnUntil([this] { return gamer.find<VillageScene>() != nullptr; });
    ASSERT_TRUE(gamer.waitFor([this] { return gamer.find<DescriptionLayer>() != nullptr; }));
    gamer.saveScreenshot("11 village");
    goOnUntil([this] { return gamer.find<DescriptionLayer>() == nullptr; });
}

// The back key is pressed twice on purpose: before the draw it must leave the board open, and
// after it the same key must close it.
void Traveller::drawAttendance() {
    const auto isOpen = [this] { return gamer.find<AttendanceLayer>() != nullptr; };
    ASSERT_TRUE(gamer.waitFor(isOpen));
    gamer.run(1.5f);
    gamer.pressBackKey();
    EXPECT_TRUE(isOpen()) << "there is something to draw first";
    gamer.saveScreenshot("11 village, attendance");
    ASSERT_TRUE(gamer.tapText("BINGO!"));
    ASSERT_TRUE(gamer.waitFor([this] { return gamer.find<Alert>() != nullptr; }));
    gamer.tapTextKey("0001");
    gamer.run(1);
    gamer.pressBackKey();
    EXPECT_FALSE(isOpen());
}

// The server answers the next 100 questions about the board with isAvailable 0. This must be set
// before the game asks, which is why startWithAccount does it before the launch.
void Traveller::skipAttendance() {
    gamer.breakServer(R"({"on": "getBingoInfo", "reply": {"isAvailable": 0}, "times": 100})");
}

// Buildings that open no MenuLayer are treated apart: three are passed over, and the auction
// answers with an alert. For the rest, the menu must be gone before the next tap, or the next wait
// would be met by the old one.
void Traveller::visitBuildings() {
    const auto isOpen = [this] { return gamer.find<MenuLayer>() != nullptr; };
    for (const auto& structure : player().getStructureList()) {
        SCOPED_TRACE(structure->getName());
        const int no = structure->getNo();
        if (no == STRUCTURE_CHARACTER || no == STRUCTURE_DUNGEON || no == STRUCTURE_ARENA) continue;
        gamer.tap(findBuilding(no));
        if (no == STRUCTURE_AUCTION) {
            readAlert("0109");
            continue;
        }
        ASSERT_TRUE(gamer.waitFor(isOpen));
        gamer.run(1);
        gamer.saveScreenshot("11 village, building " + std::to_string(no));
        gamer.pressBackKey();
        ASSERT_TRUE(gamer.waitFor([&] { return !isOpen(); }));
    }
}

void Traveller::startWithAccount() {
    gamer.post("/join/register.xq", "ji=" + account + "&jp=secret99&em=" + account + "@example.com");
    skipAttendance();
    gamer.launch();
    Settings::getInstance()->setInt("serverNo", 0);
}

void Traveller::startOnOwnDevice() {
    startWithAccount();
    gamer.installPictures();
}

// The boxes are told apart by their order, the account first. Exactly two are demanded, so that
// another box on the screen fails here instead of receiving the password.
void Traveller::logIn(const std::string& password) {
    ASSERT_TRUE(gamer.waitForTextKey("0753"));
    const auto boxes = gamer.findAll<EditBox>();
    ASSERT_EQ(boxes.size(), 2u);
    gamer.type(boxes[0], account);
    gamer.type(boxes[1], password);
    gamer.tapTextKey("0001");
}

void Traveller::returnToVillage(const std::string& hero) {
    startFromTitle();
    logIn("secret99");
    ASSERT_TRUE(waitForCharacters());
    gamer.tapText(hero);
    ASSERT_NO_FATAL_FAILURE(enterVillage());
    ASSERT_NO_FATAL_FAILURE(closeNotices());
}

// Unlike a bare tapTextKey, this waits until the text is there and no answer is due. The text must
// still be there after the pause, and a failure names the key.
void Traveller::press(const char* key) {
    ASSERT_TRUE(gamer.waitFor([&] { return gamer.findText(text(key)) && !isBusy(); })) << key;
    gamer.run(1);
    ASSERT_TRUE(gamer.tapTextKey(key)) << key;
}

// The button is looked up by its number below the alert's NinePatch, so the wording of the
// question and the language do not matter.
void Traveller::confirm(int button) {
    ASSERT_TRUE(gamer.waitFor([this] { return gamer.find<Alert>() && !isBusy(); }));
    gamer.run(1);
    gamer.tap(gamer.find<Alert>()->findChild<NinePatch>()->findChild(button));
    gamer.run(1);
}

// Looks once and does nothing when no story waits, so it can be called on each check of a wait.
void Traveller::passStory() {
    if (gamer.findText("touch to continue") || gamer.findText(text("toCharacters"))) gamer.tap(Vec2{240, 30});
}

// What comes between login and character varies, so each check deals with whatever is there, until
// 0011 shows that the hero is chosen. The hero is tapped only while no alert covers the character
// screen.
void Traveller::goToLobby(const std::string& hero) {
    startFromTitle();
    logIn("secret99");
    ASSERT_TRUE(waitForCharacters());
    // The chapters that the player has opened come first.
    ASSERT_TRUE(gamer.waitFor([&] {
        if (gamer.findText(text("0406"))) gamer.tapTextKey("0082");
        passStory();
        if (!gamer.find<Alert>() && gamer.find<CharacterSelectScene>()) gamer.tapText(hero);
        return gamer.findText(text("0011")) != nullptr;
    }));
    ASSERT_NO_FATAL_FAILURE(enterVillage());
    // The player has been here before, and fought in the first dungeon.
    Settings::getInstance()->setBool(DescriptionLayer::getSettingKey(GUIDE_DUNGEON_LOBBY), true);
    // With a dungeon remembered, createRoom need not go through chooseDungeon. It is the place
    // that the inviting friend uses too: NORMAL, chapter 1, dungeon 1.
    DungeonChoice{"NORMAL", 1, 1}.remember();
    ASSERT_NO_FATAL_FAILURE(closeNotices());
    enterChannel();
}

// The channel's name is read from the game data, so it fits each region. 0042, the button that
// createRoom taps, tells that the lobby is there; a description on top is then tapped away.
void Traveller::enterChannel() {
    gamer.tap(findBuilding(STRUCTURE_DUNGEON));
    const std::string& channel = gameData().getChannels().front().channelName;
    ASSERT_TRUE(gamer.waitForText(channel));
    gamer.tapText(channel);
    ASSERT_TRUE(gamer.waitForTextKey("0042"));
    goOnUntil([this] { return !gamer.find<DescriptionLayer>(); });
}

// Searches only below the RoomScreen, because the same words may stand elsewhere. Null without a
// room lets callers use it as the condition of a wait.
Node* Traveller::findInRoom(const char* key) const {
    RoomScreen* room = gamer.find<RoomScreen>();
    return room ? engine::findText(room, text(key)) : nullptr;
}

void Traveller::leaveLobby() {
    gamer.pressBackKey();
    ASSERT_TRUE(gamer.waitFor([this] { return !gamer.find<DungeonLobbyLayer>(); }));
}

void Traveller::chooseDungeon(const std::string& level) {
    gamer.tapTextKey("0044");
    ASSERT_TRUE(gamer.waitFor([this] { return gamer.find<SelectDungeonLayer>() != nullptr; }));
    gamer.run(1);
    gamer.tapText(inLanguage("푸른 언덕", "Green Hills"));
    ASSERT_TRUE(gamer.waitForText(level));
    gamer.run(1);
    gamer.tapText(level);
    gamer.run(1);
    gamer.saveScreenshot("lobby choice");
    gamer.tapTextKey("0343");
    gamer.run(1);
}

// The searches start at the CreateRoomLayer, since the lobby may show the same words. The space in
// "LV 1 " is part of what is looked for, so LV 12 does not fit. 0361 then marks the room of
// whoever opened it, while a guest sees 0362.
void Traveller::createRoom() {
    gamer.tapTextKey("0042");
    ASSERT_TRUE(gamer.waitForTextKey("0385"));
    gamer.saveScreenshot("22 new room");
    // Who has not been in a dungeon yet.
    if (engine::findText(gamer.find<CreateRoomLayer>(), text("0044"))) chooseDungeon("LV 1 ");
    gamer.tap(engine::findText(gamer.find<CreateRoomLayer>(), text("0043")));
    ASSERT_TRUE(gamer.waitFor([this] { return findInRoom("0361") != nullptr; }));
    gamer.saveScreenshot("23 room");
}

// The tap that makes the player ready lands 110 to the right of their own name, as the text of the
// button alone could belong to another member. 0363 is the mark that startBattle counts.
void Traveller::joinRoom() {
    const Vec2 refresh{62, 51};
    int frames = 0;
    ASSERT_TRUE(gamer.waitFor([&] {
        // A room opened after the list was loaded may not be in it yet, so the list is asked for
        // anew on every 200th check.
        if (++frames % 200 == 0) gamer.tap(refresh);
        return engine::findText(gamer.find<RoomList>(), text("0399")) != nullptr;
    }));
    gamer.tap(engine::findText(gamer.find<RoomList>(), text("0399")));
    ASSERT_TRUE(gamer.waitFor([this] { return findInRoom("0362") != nullptr; }));
    // Others wait beside the player to be ready.
    gamer.tap(gamer.findText(myCharacter()->getName())->convertToStageSpace({110, 0}));
    ASSERT_TRUE(gamer.waitForTextKey("0363"));
}

// Needs a chosen character, whose number is passed on with the user's. Of ports such as
// "4000,4001" the friend gets the part before the comma, 4000; without a comma find returns npos
// and the whole text is passed.
std::unique_ptr<engine::ChildProcess> Traveller::letFriendInvite() const {
    const std::string ports = gamer.getPorts();
    auto friendsGame = std::make_unique<engine::ChildProcess>(std::vector<std::string>{
        "node", "--input-type=module", "-e", FRIEND, engine::getProjectPath("server"), ports.substr(0, ports.find(',')),
        std::to_string(Settings::getInstance()->getInt("userNo")), std::to_string(myCharacter()->getNo())});
    // The script prints the result of its first invitation, so this blocks until the server has
    // answered it. The caller owns the process and must keep it while invitations are needed.
    EXPECT_EQ(friendsGame->readLine(), "1");
    return friendsGame;
}

// Counts the ready marks on the whole screen; with 0 others the wait is over at once. Only the one
// who opened the room has the button 0361.
void Traveller::startBattle(size_t others) {
    ASSERT_TRUE(gamer.waitFor([&] { return gamer.findTexts(text("0363")).size() >= others; }));
    gamer.saveScreenshot("24 party");
    gamer.tap(findInRoom("0361"));
}

void Traveller::enterBattle() {
    ASSERT_TRUE(gamer.waitFor([this] {
        passStory();
        return gamer.find<BattleLayer>() != nullptr;
    }));
}

// The text must be gone right after the tap, as the last check does not wait.
void Traveller::readAlert(const char* key) {
    ASSERT_TRUE(gamer.waitForTextKey(key)) << key;
    EXPECT_TRUE(gamer.tapTextKey("0001"));
    EXPECT_FALSE(gamer.findText(text(key))) << key;
}

// Every language but Korean gets the English name.
std::string Traveller::inLanguage(const char* korean, const char* english) {
    return getLanguageNo() == LANGUAGE_KOREAN ? korean : english;
}

// Expects a title without alerts in front; passTitle is the one that clears them.
void Traveller::startFromTitle() {
    ASSERT_TRUE(waitForTitle());
    gamer.tap(Vec2{240, 200});
}

// Reports a timeout as false instead of failing, so callers have to assert on the result.
bool Traveller::enterUntil(const char* key) {
    return gamer.waitFor([this, key] {
        passStory();
        return gamer.findText(text(key)) != nullptr;
    });
}

}  // namespace game
