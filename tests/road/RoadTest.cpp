#include <gtest/gtest.h>

#include <sys/resource.h>

#include <array>
#include <csignal>
#include <fstream>

#include "core/JavaEvents.h"
#include "core/ServerAddresses.h"
#include "core/Store.h"
#include "core/Texts.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"
#include "model/Character.h"
#include "model/GameData.h"
#include "model/Job.h"
#include "model/Me.h"
#include "model/Player.h"
#include "network/NetworkManager.h"
#include "road/Traveller.h"
#include "title/BannerLayer.h"
#include "title/EnterGameLayer.h"
#include "title/LoginLayer.h"
#include "toolkit/Alert.h"
#include "toolkit/LoadingLayer.h"
#include "toolkit/PicturePopup.h"
#include "toolkit/Popup.h"
#include "toolkit/RVKControlButton.h"
#include "village/VillageScene.h"

namespace game {
namespace {

// While it lives, no file can grow beyond a few kilobytes.
class FullDisk {
public:
    FullDisk() {
        std::signal(SIGXFSZ, SIG_IGN);
        getrlimit(RLIMIT_FSIZE, &_usual);
        const rlimit small{.rlim_cur = 20'000, .rlim_max = _usual.rlim_max};
        setrlimit(RLIMIT_FSIZE, &small);
    }
    ~FullDisk() { setrlimit(RLIMIT_FSIZE, &_usual); }

private:
    rlimit _usual{};
};

// From the first start to the village.
class RoadTest : public ::testing::Test, protected Traveller {};

TEST_F(RoadTest, LeadsToTheVillageAndRemembersTheWay) {
    player.post("/join/register.xq", "ji=naru&jp=secret99&em=naru@example.com");
    friendsCode = "FRIEND77";
    player.post("/test/account", R"({"id": "naru", "code": "FRIEND77"})");
    ASSERT_NO_FATAL_FAILURE(beginLife("가람"));
    ASSERT_TRUE(myCharacter());
    EXPECT_EQ(myCharacter()->getName(), "가람");
    ASSERT_NO_FATAL_FAILURE(drawAttendance());
    ASSERT_NO_FATAL_FAILURE(visitBuildings());
    chat("안녕하세요");
    lookAtShareCode();
    earnBadge("용 사냥꾼");
    readBadge("용 사냥꾼");

    // The next day everything is here, and nobody asks who the player is.
    player.launch();
    passTitle();
    ASSERT_TRUE(player.waitForText("가람"));
    enterVillage();

    // Who comes from a battle is led straight there.
    player.launch();
    player.breakServer(R"({"on": "enterGame", "delay": 1000, "reply": {"userState": "FINBATTLE", "gold": 77,
                           "userCharacter": {"c_no": 9, "c_name": "나루", "j_no": 1}}})");
    passTitle();
    ASSERT_TRUE(player.waitFor([] { return NetworkManager::getInstance()->getIsConnnect(); }));
    earnBadge("불굴의 용사");
    readBadge("불굴의 용사");
    ASSERT_TRUE(player.waitFor([this] { return player.find<VillageScene>() != nullptr; }));
    EXPECT_EQ(myCharacter()->getName(), "나루");
    EXPECT_EQ(player().getGold(), 77);
}

// The language of the region is that of all game data, whichever way the player moves.
TEST_F(RoadTest, SpeaksTheLanguageOfTheRegion) {
    startWithAccount();
    constexpr struct {
        const char* name;
        const char* knight;
    } STAYS[] = {{"Korea", "기사"}, {"US-East", "Knight"}, {"Korea", "기사"}};
    for (const auto& [name, knight] : STAYS) {
        SCOPED_TRACE(name);
        Settings::getInstance()->setInt("serverNo", -1);
        Settings::getInstance()->flush();
        player.launch();
        region = name;
        chooseServer();
        startFromTitle();
        if (Settings::getInstance()->getInt("userNo") == 0) logIn("secret99");
        ASSERT_TRUE(waitForCharacters());
        EXPECT_EQ(gameData().getJobAtNo(1)->getName(), knight);
    }
}

TEST_F(RoadTest, WaitsForAServerThatIsDown) {
    startWithAccount();
    player.stopServer();
    readAlert("0119");
    player.startServer();
    EXPECT_TRUE(waitForTitle());
}

TEST_F(RoadTest, RefusesOldVersionsAndWrongPasswords) {
    startWithAccount();
    ASSERT_TRUE(waitForTitle());
    player.breakServer(R"({"on": "/auth/checkVersion", "reply": {"reqVersion": "1.0.1"}})");
    player.tap(Vec2{240, 200});
    readAlert("0125");

    player.breakServer(R"({"on": "/auth/checkVersion", "reply": {"reqVersion": "0.9.9"}})");
    player.tap(Vec2{240, 200});
    logIn("secret98");
    EXPECT_TRUE(store().isInReview);
    ASSERT_TRUE(player.waitFor([this] { return player.find<Alert>() != nullptr; }));
    player.tapTextKey("0001");
    player.tap(Vec2{240, 200});
    logIn("secret99");
    EXPECT_TRUE(waitForCharacters());
    EXPECT_FALSE(store().isInReview);
}

// A Kakao account is enough to play, and whatever goes wrong on the way can be tried again.
TEST_F(RoadTest, LetsAKakaoAccountIn) {
    const auto tapKakao = [this] { player.tap(Vec2{180, 97}); };
    const auto setMood = [this](const char* mood) { std::ofstream(home / "rvk/kakao") << mood; };
    const auto openLogin = [this] {
        startFromTitle();
        ASSERT_TRUE(player.waitForTextKey("0753"));
    };
    std::filesystem::create_directories(home / "rvk");
    player.launch();
    Settings::getInstance()->setInt("serverNo", 0);
    openLogin();

    for (const char* mood : {"login fail", "auth fail", "localUser fail", "token fail"}) {
        SCOPED_TRACE(mood);
        setMood(mood);
        std::string answer;
        const auto deliver = javaEvents().kakaoAnswer;
        javaEvents().kakaoAnswer = [&](const std::string& json) { deliver(answer = json); };
        tapKakao();
        EXPECT_TRUE(player.waitFor([&] { return answer.find("failed") != std::string::npos; }));
        javaEvents().kakaoAnswer = deliver;
        player.run(0.1f);
        EXPECT_FALSE(player.find<LoadingLayer>());
    }

    setMood("localUser silent");
    tapKakao();
    ASSERT_TRUE(player.waitForTextKey("0786"));
    ASSERT_NO_FATAL_FAILURE(readAlert("0120"));

    // Given up while Kakao's page is open: its answer comes too late.
    setMood("");
    std::string late;
    const auto deliver = std::exchange(javaEvents().kakaoAnswer, [&late](const std::string& json) { late = json; });
    tapKakao();
    ASSERT_TRUE(player.waitFor([&late] { return !late.empty(); }));
    player.pressBackKey();
    ASSERT_TRUE(waitForTitle());
    javaEvents().kakaoAnswer = deliver;
    deliver(late);
    EXPECT_EQ(Settings::getInstance()->getText("access_token"), "");

    openLogin();
    setMood("auth refuse");
    tapKakao();
    ASSERT_TRUE(player.waitFor([this] { return player.find<Popup>() != nullptr; }));
    player.run(1);
    player.saveScreenshot("3 kakao");
    setMood("");
    player.tap(Vec2{240, 167});
    ASSERT_TRUE(waitForCharacters());
    const int userNo = Settings::getInstance()->getInt("userNo");
    EXPECT_GT(userNo, 0);

    // Logged out, the player finds the same account again.
    player().cleanUserDefault();
    EXPECT_EQ(Settings::getInstance()->getText("access_token"), "");
    player.launch();
    openLogin();
    tapKakao();
    ASSERT_TRUE(waitForCharacters());
    EXPECT_EQ(Settings::getInstance()->getInt("userNo"), userNo);
}

// Each step of the entry fails once; the title is always the way on, and what has arrived is not fetched again.
TEST_F(RoadTest, EntersAfterEachStepHasFailed) {
    constexpr struct {
        const char* fault;
        const char* message;
    } FAULTS[] = {
        {R"({"on": "/getData/patchVer", "status": 500})", "0119"},
        {R"({"on": "/getData/patchVer", "text": "<html>"})", "0121"},
        {R"({"on": "/getData/defaultData", "cut": 20000})", "0119"},
        {R"({"on": "/getData/defaultData", "text": "{\"result\": 1, \"jobList\": []}"})", "0121"},
        {R"({"on": "/resource/resource_1.zip", "cut": 5000})", "0522"},
        {R"({"on": "/resource/resource_2.zip", "text": "<html>"})", "0523"},
        {R"({"on": "enterGame", "drop": true})", "0338"},
        {R"({"on": "enterGame", "silent": true})", "0338"},
        {R"({"on": "enterGame", "reply": {"result": 0}})", "0521"},
    };
    startWithAccount();
    startFromTitle();
    player.breakServer(FAULTS[0].fault);
    logIn("secret99");
    for (size_t i = 0; i < std::size(FAULTS); ++i) {
        SCOPED_TRACE(FAULTS[i].fault);
        ASSERT_TRUE(enterUntil(FAULTS[i].message));
        player.tapTextKey("0001");
        ASSERT_TRUE(waitForTitle());
        if (i + 1 < std::size(FAULTS)) player.breakServer(FAULTS[i + 1].fault);
        player.tap(Vec2{240, 200});
    }
    // The last one has cost the remembered login.
    logIn("secret99");
    EXPECT_TRUE(waitForCharacters());
}

TEST_F(RoadTest, GoesOnWhenTheDiskHasRoomAgain) {
    startWithAccount();
    startFromTitle();
    {
        const FullDisk disk;
        logIn("secret99");
        readAlert("0522");
    }
    EXPECT_EQ(Settings::getInstance()->getInt("defulatDataVer"), 0);
    startFromTitle();
    EXPECT_TRUE(waitForCharacters());
}

// The game data that the device keeps may be current, and yet bring a message key of its own day.
TEST_F(RoadTest, EntersWithKeptDataThatIsOldOrDamaged) {
    startWithAccount();
    startFromTitle();
    logIn("secret99");
    ASSERT_TRUE(waitForCharacters());
    const std::string file = Files::getInstance()->getWritablePath() + "defaultData.json";
    const std::string document = Files::getInstance()->readText(file).value_or("");
    ASSERT_TRUE(document.starts_with("{"));
    const std::string old = R"({"key":"0123456789abcdef0123456789abcdef",)" + document.substr(1);
    for (const std::string& kept : {old, document.substr(0, 1000)}) {
        ASSERT_TRUE(Files::getInstance()->write(file, kept));
        player.launch();
        startFromTitle();
        EXPECT_TRUE(waitForCharacters());
        EXPECT_EQ(Files::getInstance()->readText(file), document);
    }
}

TEST_F(RoadTest, ReturnsToTheTitleWhenTheConnectionIsLost) {
    startWithAccount();
    startFromTitle();
    logIn("secret99");
    ASSERT_TRUE(waitForCharacters());
    player.post("/test/drop", "");
    ASSERT_TRUE(player.waitForTextKey("0338"));
    startFromTitle();
    EXPECT_TRUE(waitForCharacters());
}

TEST_F(RoadTest, BringsTheChaptersThatACharacterHasOpened) {
    startWithAccount();
    player.post("/test/account", R"({"id": "garam", "characters": [
        {"no": 900, "slotNo": 1, "name": "가람", "job": 1, "level": 15, "exp": 0, "fatigue": 100, "skillPoint": 1,
         "skills": {}, "talents": {}, "clearedDungeons": [1, 2, 3, 4, 5, 6]}]})");
    startFromTitle();
    logIn("secret99");
    const auto acceptChapters = [this] {
        ASSERT_TRUE(enterUntil("0406"));
        player.tapTextKey("0082");
    };
    // The first time it fails, and the connection with it.
    player.breakServer(R"({"on": "/resource/chapter_2.zip", "cut": 100})");
    acceptChapters();
    readAlert("0522");
    player.post("/test/drop", "");
    startFromTitle();
    acceptChapters();
    ASSERT_TRUE(player.waitForText("touch to continue"));
    player.saveScreenshot("chapter");
    EXPECT_EQ(Settings::getInstance()->getInt("chapter"), 3);
    player.tap(Vec2{240, 30});
    // Until then, the characters that did not have them lie behind it.
    ASSERT_TRUE(player.waitFor([this] { return !player.find<EnterGameLayer>(); }));
    ASSERT_TRUE(player.waitForText("가람"));
    EXPECT_FALSE(player.findText(text("0406")));
    player.tapText("가람");
    enterVillage();
}

TEST_F(RoadTest, FetchesThePacksAgainForWhoHoldsTheirNumbers) {
    startWithAccount();
    Settings* settings = Settings::getInstance();
    for (const char* version : {"patchVer", "defulatDataVer", "chapter"}) settings->setInt(version, 3);
    ASSERT_TRUE(waitForTitle());
    const auto numbers = [settings] {
        return std::array{settings->getInt("patchVer"), settings->getInt("defulatDataVer"),
                          settings->getInt("chapter")};
    };
    const Vec2 patchNumber{30, 20};
    const Vec2 credits{440, 20};
    // Too short for a wish, and no tap on the title either.
    player.hold(patchNumber, 0.1f);
    EXPECT_FALSE(player.find<Alert>());
    player.hold(patchNumber, 0.3f);
    ASSERT_TRUE(player.findText(text("0115")));
    player.tapTextKey("0003");
    readAlert("0117");
    EXPECT_EQ(numbers(), (std::array{0, 0, 3}));
    player.hold(credits, 0.5f);
    ASSERT_TRUE(player.findText(text("0116")));
    player.tapTextKey("0003");
    readAlert("0118");
    EXPECT_EQ(numbers(), (std::array{0, 0, 1}));
    EXPECT_FALSE(player.find<LoginLayer>());
}

// Players pay once and get their diamonds once, whatever happens on the way.
TEST_F(RoadTest, BuysDiamondsForANewSlot) {
    startWithAccount();
    player.post("/test/account", R"({"id": "garam", "diamond": 0, "recommender": 0})");
    startFromTitle();
    logIn("secret99");
    ASSERT_TRUE(waitForCharacters());
    const auto diamonds = [] { return player().getDiamond(); };

    player.tap(Vec2{453, 160});
    ASSERT_TRUE(player.waitForTextKey("0027"));
    player.run(0.5f);
    player.tap(Vec2{100, 250});
    for (const auto* button : player.findAll<RVKControlButton>())
        if (button->getTag() == Alert::BUTTON_2) player.tap(button);
    player.breakServer(R"({"on": "getBadgeInfo", "reply": {"purchaseEventInfo": {"bannerUrl": ")" +
                       serverAddresses().game + R"(/pictures/diamonds_kr.png"}}})");
    ASSERT_TRUE(player.tapTextKey("0143"));
    ASSERT_TRUE(player.waitFor([this] { return player.find<PicturePopup>() != nullptr; }));
    player.saveScreenshot("shop event");
    readAlert("0001");
    EXPECT_TRUE(player.findText(text("0578")));

    // A purchase that is under way keeps the prices from being pressed.
    const auto waitUntilReady = [this] {
        return player.waitFor([this] { return player.findText("₩1,200")->getParent()->isTouchEnabled(); });
    };
    player.breakServer(R"({"on": "/inapppurchase/setPurchase", "status": 500})");
    player.tapText("₩1,200");
    readAlert("0119");
    // The player thinks better of it in the store.
    std::filesystem::create_directories(home / "rvk");
    std::ofstream(home / "rvk/store") << "cancel";
    player.tapText("₩1,200");
    ASSERT_TRUE(waitUntilReady());
    EXPECT_FALSE(player.findText(text("0621")));
    std::filesystem::remove(home / "rvk/store");
    player.tapText("₩65,000");
    readAlert("0621");
    EXPECT_EQ(diamonds(), 8250);  // with what the event adds
    // The second one is paid for before the first one has arrived; the player reads of both at once.
    player.breakServer(R"({"on": "/inapppurchase/buyCashItem", "delay": 1000, "times": 2})");
    for (int purchase = 0; purchase < 2; ++purchase) {
        player.tapText("₩1,200");
        ASSERT_TRUE(waitUntilReady());
    }
    ASSERT_TRUE(player.waitFor([&] { return diamonds() == 8470; }));
    readAlert("0621");
    EXPECT_FALSE(player.findText(text("0621")));

    // The answer to the receipt never arrives.
    player.breakServer(R"({"on": "/inapppurchase/buyCashItem", "silent": true})");
    player.tapText("₩1,200");
    ASSERT_TRUE(player.waitFor([] { return !Settings::getInstance()->getText("paidOrders").empty(); }));
    player.run(1);
    player.launch();
    startFromTitle();
    ASSERT_TRUE(waitForCharacters());
    readAlert("0621");
    EXPECT_EQ(diamonds(), 8580);
    EXPECT_EQ(Settings::getInstance()->getText("paidOrders"), "");
    EXPECT_FALSE(player.waitForTextKey("0621", 2));

    // From anywhere else, the alert leads there at once.
    showNotEnoughDiamonds();
    player.run(1);
    player.tapTextKey("0143");
    ASSERT_TRUE(player.waitForText("₩1,200"));
    readAlert("0001");
    player.saveScreenshot("shop from alert");
    player.pressBackKey();
    EXPECT_FALSE(player.findText("₩1,200"));
}

TEST_F(RoadTest, LetsAGuestIn) {
    player.launch();
    Settings::getInstance()->setInt("serverNo", 0);
    startFromTitle();
    ASSERT_TRUE(player.waitForTextKey("0753"));
    const auto askAsGuest = [this](const char* answer) {
        player.tap(Vec2{300, 97});
        ASSERT_TRUE(player.waitForText("입장"));
        player.saveScreenshot("guest");
        player.tapText(answer);
        EXPECT_FALSE(player.findText("입장"));
    };
    askAsGuest("취소");
    ASSERT_TRUE(player.findText(text("0753")));
    askAsGuest("입장");
    ASSERT_TRUE(waitForCharacters());
    createCharacter("손님");
    EXPECT_TRUE(Settings::getInstance()->getBool("isGuest"));
}

TEST_F(RoadTest, ForgetsALoginThatWasGivenUp) {
    startWithAccount();
    startFromTitle();
    player.breakServer(R"({"on": "/auth/login", "delay": 500})");
    logIn("secret99");
    ASSERT_TRUE(player.waitForTextKey("0534"));
    player.pressBackKey();
    EXPECT_TRUE(player.findText(text("0023")));
    EXPECT_FALSE(player.waitFor([this] { return player.find<EnterGameLayer>() != nullptr; }, 1));
    EXPECT_TRUE(player.findText(text("0023")));
}

TEST_F(RoadTest, GoesBackWithTheBackKey) {
    player.launch();
    ASSERT_TRUE(player.waitForText("Korea"));
    player.pressBackKey();
    ASSERT_TRUE(player.waitForTextKey("0111"));
    player.pressBackKey();
    EXPECT_FALSE(player.findText(text("0111")));
    chooseServer();
    passTitle();
    ASSERT_TRUE(player.waitForTextKey("0753"));
    player.tapTextKey("0756");
    ASSERT_TRUE(player.waitForTextKey("0759"));
    player.pressBackKey();
    ASSERT_TRUE(player.waitForTextKey("0753"));
    player.pressBackKey();
    ASSERT_TRUE(waitForTitle());
    EXPECT_FALSE(player.find<LoginLayer>());
    // The banner slides away before the question comes.
    ASSERT_TRUE(player.waitFor([this] {
        const auto* banner = player.find<BannerLayer>();
        return banner && banner->getChildren().size() > 1;
    }));
    player.pressBackKey();
    EXPECT_FALSE(player.findText(text("0111")));
    player.pressBackKey();
    EXPECT_TRUE(player.findText(text("0111")));
}

}  // namespace
}  // namespace game
