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
#include "records/AttendanceLayer.h"
#include "social/ChatLayer.h"
#include "support/FindText.h"
#include "title/CharacterCreateLayer.h"
#include "title/CharacterSelectScene.h"
#include "title/LoginLayer.h"
#include "title/PrologueView.h"
#include "toolkit/Alert.h"
#include "toolkit/DescriptionLayer.h"
#include "village/MenuLayer.h"
#include "village/NoticeLayer.h"
#include "village/StructureNo.h"
#include "village/VillageScene.h"

namespace game {

Traveller::Traveller(std::string account, const std::string& ports)
    : account(std::move(account)),
      home(std::filesystem::temp_directory_path() / ("road-" + std::to_string(getpid()))),
      player(home, ports) {
    if (const char* name = std::getenv("ROAD_REGION")) region = name;
}

Traveller::~Traveller() {
    // It writes there.
    player.stopServer();
    std::filesystem::remove_all(home);
}

EditBox* Traveller::findBox(const char* placeholderKey) {
    EditBox* found = nullptr;
    Node* placeholder = player.findText(text(placeholderKey));
    for (Node* node = placeholder; node && !found; node = node->getParent()) found = dynamic_cast<EditBox*>(node);
    return found;
}

void Traveller::chooseServer() {
    ASSERT_TRUE(player.waitForText(region));
    player.saveScreenshot("1 server");
    player.tapText(region);
    player.tapTextKey("0001");
    ASSERT_TRUE(player.waitForTextKey("0004"));
    player.tapTextKey("0001");
}

void Traveller::passTitle() {
    ASSERT_TRUE(
        player.waitFor([this] { return player.find<Alert>() != nullptr || player.findText(text("0023")) != nullptr; }));
    player.saveScreenshot("2 title");
    for (int i = 0; i < 5 && player.find<Alert>(); ++i) player.tapTextKey("0001");
    if (!player.find<LoginLayer>()) player.tap(Vec2{240, 200});
}

void Traveller::registerAccount(const std::string& id) {
    ASSERT_TRUE(player.waitForTextKey("0753"));
    player.saveScreenshot("3 login");
    player.tapTextKey("0756");
    player.run(1);
    // Only in Korea; each box stands before its words.
    if (player.findText(text("0759"))) player.saveScreenshot("4 terms");
    for (const Node* words : player.findTexts(text("0762")))
        player.tap(words->convertToStageSpace({-12, words->getHeight() / 2}));
    ASSERT_TRUE(player.waitForTextKey("0763"));
    player.type(findBox("0764"), id);
    player.type(findBox("0765"), id + "@example.com");
    player.type(findBox("0766"), "secret99");
    player.type(findBox("0767"), "secret99");
    player.saveScreenshot("5 register");
    player.tapTextKey("0001");
}

void Traveller::answerRecommender() {
    ASSERT_TRUE(player.waitForTextKey("0698"));
    player.saveScreenshot("8 recommender");
    if (friendsCode.empty()) {
        player.pressBackKey();
        ASSERT_TRUE(player.waitForTextKey("0697"));
        player.tapTextKey("0003");
    } else {
        player.type(player.find<EditBox>(), friendsCode);
        player.tapTextKey("0001");
        readAlert("0703");
    }
    EXPECT_FALSE(player.findText(text("0698")));
}

void Traveller::lookAtShareCode() {
    const std::string me = std::to_string(Settings::getInstance()->getInt("userNo"));
    player.post("/test/account", R"({"id": "naru", "characters": [
        {"no": 900, "slotNo": 1, "name": "나루", "job": 2, "level": 12, "skills": {}, "talents": {},
         "clearedDungeons": []}], "recommender": )" +
                                     me + "}");
    showNotEnoughDiamonds();
    player.run(1);
    player.tapTextKey("0709");
    ASSERT_TRUE(player.waitForText("나루"));
    player.saveScreenshot("12 share code");
    player.pressBackKey();
    EXPECT_FALSE(player.findText("나루"));
}

void Traveller::earnBadge(const std::string& name) {
    player.post("/test/push", R"({"message": {"mKey": "notification", "sKey": "achievementComplete", "isBadge": 1,
        "b_no": 9, "msg": "!", "b_name": ")" +
                                  name + R"("}})");
}

void Traveller::readBadge(const std::string& name) {
    ASSERT_TRUE(player.waitForText(name));
    player.saveScreenshot("badge " + name);
    player.tapTextKey("0004");
    EXPECT_FALSE(player.findText(name));
}

void Traveller::createCharacter(const std::string& name) {
    ASSERT_TRUE(player.waitFor([this] { return player.find<CharacterSelectScene>() != nullptr; }));
    answerRecommender();
    player.saveScreenshot("8 characters");
    player.tapTextKey("0400");
    ASSERT_TRUE(player.waitFor([this] { return player.find<CharacterCreateLayer>() != nullptr; }));
    player.saveScreenshot("9 create");
    player.type(findBox("0413"), name);
    player.tapTextKey("0001");
    ASSERT_TRUE(player.waitForText(name));
}

void Traveller::enterVillage() {
    ASSERT_TRUE(player.waitForTextKey("0011"));
    player.tapTextKey("0011");
    ASSERT_TRUE(player.waitFor([this] { return player.find<VillageScene>() != nullptr; }));
}

void Traveller::closeNotices() {
    ASSERT_TRUE(player.waitFor([this] { return player.find<NoticeLayer>() != nullptr; }));
    player.run(1);
    player.pressBackKey();
    player.run(1);
}

void Traveller::say(EditBox* box, const std::string& words) {
    ASSERT_TRUE(box);
    player.tap(box);
    ASSERT_TRUE(box->isOpen());
    box->insertText(words);
    box->pressReturn();
    ASSERT_TRUE(player.waitForText(words));
}

void Traveller::chatInPanel(const std::string& words) {
    ASSERT_TRUE(player.waitFor([this] { return player.find<ChatLayer>() != nullptr; }));
    say(engine::findBelow<EditBox>(player.find<ChatLayer>()), words);
    player.saveScreenshot("chat panel");
}

EditBox* Traveller::openChat(bool isForGuild) {
    player.tapAtEdge({-12, 12});
    if (isForGuild) player.tapTextKey("0068");
    return player.find<EditBox>();
}

void Traveller::chat(const std::string& words, bool isForGuild) {
    ASSERT_NO_FATAL_FAILURE(say(openChat(isForGuild), words));
    player.saveScreenshot(isForGuild ? "13 chat of the guild" : "13 chat");
    player.pressBackKey();
    EXPECT_FALSE(player.find<EditBox>());
}

void Traveller::beginLife(const std::string& name) {
    player.launch();
    chooseServer();
    passTitle();
    registerAccount(account);

    // The first visit fetches the pictures and tells the story meanwhile.
    ASSERT_TRUE(player.waitFor([this] { return player.find<PrologueView>() != nullptr; }));
    player.run(5);
    player.saveScreenshot("6 prologue");
    ASSERT_TRUE(player.waitForText("touch to continue"));
    player.saveScreenshot("7 continue");
    player.tap(Vec2{240, 60});
    createCharacter(name);
    ASSERT_TRUE(player.waitForTextKey("0011"));
    player.saveScreenshot("10 selected");
    player.tapTextKey("0011");
    ASSERT_NO_FATAL_FAILURE(passFirstBattle());
}

void Traveller::goOnUntil(const std::function<bool()>& condition) {
    int frames = 0;
    ASSERT_TRUE(player.waitFor([&] {
        if (++frames % 40 == 0) player.tap(Vec2{240, 100});
        return condition();
    }));
    player.run(1);
}

void Traveller::passFirstBattle() {
    const auto isGuided = [this] { return player.find<GuideLayer>() != nullptr; };
    goOnUntil([this] { return player.find<TalkLayer>() != nullptr; });
    player.saveScreenshot("11 first battle");
    goOnUntil(isGuided);
    player.saveScreenshot("11 first battle, attack");
    const Node* dragon = battleData()->getMonster(battleData()->getBossNo())->getFootBoard();
    player.tap(dragon);
    ASSERT_TRUE(player.waitFor([&] { return !isGuided(); }));
    ASSERT_TRUE(player.waitFor(isGuided));
    player.saveScreenshot("11 first battle, panels");
    goOnUntil([&] { return !isGuided(); });
    player.tap(dragon);
    player.run(4);
    player.saveScreenshot("11 first battle, fight");
    ASSERT_TRUE(player.waitFor([this] { return player.find<TalkLayer>() != nullptr; }));
    player.saveScreenshot("11 first battle, defeat");
    goOnUntil([this] { return player.find<VillageScene>() != nullptr; });
    ASSERT_TRUE(player.waitFor([this] { return player.find<DescriptionLayer>() != nullptr; }));
    player.saveScreenshot("11 village");
    goOnUntil([this] { return player.find<DescriptionLayer>() == nullptr; });
}

void Traveller::drawAttendance() {
    const auto isOpen = [this] { return player.find<AttendanceLayer>() != nullptr; };
    ASSERT_TRUE(player.waitFor(isOpen));
    player.run(1.5f);
    player.pressBackKey();
    EXPECT_TRUE(isOpen()) << "there is something to draw first";
    player.saveScreenshot("11 village, attendance");
    ASSERT_TRUE(player.tapText("BINGO!"));
    ASSERT_TRUE(player.waitFor([this] { return player.find<Alert>() != nullptr; }));
    player.tapTextKey("0001");
    player.run(1);
    player.pressBackKey();
    EXPECT_FALSE(isOpen());
}

void Traveller::skipAttendance() {
    player.breakServer(R"({"on": "getBingoInfo", "reply": {"isAvailable": 0}, "times": 100})");
}

void Traveller::visitBuildings() {
    const auto isOpen = [this] { return player.find<MenuLayer>() != nullptr; };
    for (const auto& structure : player().getStructureList()) {
        SCOPED_TRACE(structure->getName());
        const int no = structure->getNo();
        if (no == STRUCTURE_CHARACTER || no == STRUCTURE_DUNGEON || no == STRUCTURE_ARENA) continue;
        player.tap(structure->getSprite());
        if (no == STRUCTURE_AUCTION) {
            readAlert("0109");
            continue;
        }
        ASSERT_TRUE(player.waitFor(isOpen));
        player.run(1);
        player.saveScreenshot("11 village, building " + std::to_string(no));
        player.pressBackKey();
        ASSERT_TRUE(player.waitFor([&] { return !isOpen(); }));
    }
}

void Traveller::startWithAccount() {
    player.post("/join/register.xq", "ji=" + account + "&jp=secret99&em=" + account + "@example.com");
    skipAttendance();
    player.launch();
    Settings::getInstance()->setInt("serverNo", 0);
}

void Traveller::logIn(const std::string& password) {
    ASSERT_TRUE(player.waitForTextKey("0753"));
    const auto boxes = player.findAll<EditBox>();
    ASSERT_EQ(boxes.size(), 2u);
    player.type(boxes[0], account);
    player.type(boxes[1], password);
    player.tapTextKey("0001");
}

void Traveller::returnToVillage(const std::string& hero) {
    startFromTitle();
    logIn("secret99");
    ASSERT_TRUE(waitForCharacters());
    player.tapText(hero);
    ASSERT_NO_FATAL_FAILURE(enterVillage());
    ASSERT_NO_FATAL_FAILURE(closeNotices());
}

void Traveller::press(const char* key) {
    ASSERT_TRUE(player.waitForTextKey(key)) << key;
    player.run(1);
    ASSERT_TRUE(player.tapTextKey(key)) << key;
}

void Traveller::confirm(int button) {
    ASSERT_TRUE(player.waitFor([this] { return player.find<Alert>() != nullptr; }));
    player.run(1);
    player.tap(player.find<Alert>()->findChild<NinePatch>()->findChild(button));
    player.run(1);
}

void Traveller::goToLobby(const std::string& hero) {
    startFromTitle();
    logIn("secret99");
    ASSERT_TRUE(waitForCharacters());
    // The chapters that the player has opened come first.
    ASSERT_TRUE(player.waitFor([&] {
        if (player.findText(text("0406"))) player.tapTextKey("0082");
        if (player.findText("touch to continue")) player.tap(Vec2{240, 30});
        if (!player.find<Alert>() && player.find<CharacterSelectScene>()) player.tapText(hero);
        return player.findText(text("0011")) != nullptr;
    }));
    ASSERT_NO_FATAL_FAILURE(enterVillage());
    // The player has been here before, and fought in the first dungeon.
    Settings::getInstance()->setBool(DescriptionLayer::getSettingKey(GUIDE_DUNGEON_LOBBY), true);
    DungeonChoice{"NORMAL", 1, 1}.remember();
    ASSERT_NO_FATAL_FAILURE(closeNotices());
    enterChannel();
}

void Traveller::enterChannel() {
    player.tap(player().findStructure(STRUCTURE_DUNGEON)->getSprite());
    const std::string& channel = gameData().getCfgChannelInfoList().front().channelName;
    ASSERT_TRUE(player.waitForText(channel));
    player.tapText(channel);
    ASSERT_TRUE(player.waitForTextKey("0042"));
    goOnUntil([this] { return !player.find<DescriptionLayer>(); });
}

Node* Traveller::findInRoom(const char* key) const {
    RoomScreen* room = player.find<RoomScreen>();
    return room ? engine::findText(room, text(key)) : nullptr;
}

void Traveller::leaveLobby() {
    player.pressBackKey();
    ASSERT_TRUE(player.waitFor([this] { return !player.find<DungeonLobbyLayer>(); }));
}

void Traveller::chooseDungeon(const std::string& level) {
    player.tapTextKey("0044");
    ASSERT_TRUE(player.waitFor([this] { return player.find<SelectDungeonLayer>() != nullptr; }));
    player.run(1);
    player.tapText(inLanguage("푸른 언덕", "Green Hills"));
    ASSERT_TRUE(player.waitForText(level));
    player.run(1);
    player.tapText(level);
    player.run(1);
    player.saveScreenshot("lobby choice");
    player.tapTextKey("0343");
    player.run(1);
}

void Traveller::createRoom() {
    player.tapTextKey("0042");
    ASSERT_TRUE(player.waitForTextKey("0385"));
    player.saveScreenshot("22 new room");
    // Who has not been in a dungeon yet.
    if (engine::findText(player.find<CreateRoomLayer>(), text("0044"))) chooseDungeon("LV 1 ");
    player.tap(engine::findText(player.find<CreateRoomLayer>(), text("0043")));
    ASSERT_TRUE(player.waitFor([this] { return findInRoom("0361") != nullptr; }));
    player.saveScreenshot("23 room");
}

void Traveller::joinRoom() {
    const Vec2 refresh{62, 51};
    int frames = 0;
    ASSERT_TRUE(player.waitFor([&] {
        if (++frames % 200 == 0) player.tap(refresh);
        return engine::findText(player.find<RoomList>(), text("0399")) != nullptr;
    }));
    player.tap(engine::findText(player.find<RoomList>(), text("0399")));
    ASSERT_TRUE(player.waitFor([this] { return findInRoom("0362") != nullptr; }));
    // Others wait beside the player to be ready.
    player.tap(player.findText(myCharacter()->getName())->convertToStageSpace({110, 0}));
    ASSERT_TRUE(player.waitForTextKey("0363"));
}

void Traveller::startBattle(size_t others) {
    ASSERT_TRUE(player.waitFor([&] { return player.findTexts(text("0363")).size() >= others; }));
    player.saveScreenshot("24 party");
    player.tap(findInRoom("0361"));
}

void Traveller::enterBattle() {
    ASSERT_TRUE(player.waitFor([this] {
        if (player.findText("touch to continue")) player.tap(Vec2{240, 30});
        return player.find<BattleLayer>() != nullptr;
    }));
}

void Traveller::readAlert(const char* key) {
    ASSERT_TRUE(player.waitForTextKey(key)) << key;
    EXPECT_TRUE(player.tapTextKey("0001"));
    EXPECT_FALSE(player.findText(text(key))) << key;
}

std::string Traveller::inLanguage(const char* korean, const char* english) {
    return getLanguageNo() == LANGUAGE_KOREAN ? korean : english;
}

void Traveller::startFromTitle() {
    ASSERT_TRUE(waitForTitle());
    player.tap(Vec2{240, 200});
}

bool Traveller::enterUntil(const char* key) {
    return player.waitFor([this, key] {
        if (player.findText("touch to continue")) player.tap(Vec2{240, 30});
        return player.findText(text(key)) != nullptr;
    });
}

}  // namespace game
