/*
 * Plays the way from the title through region, login, downloads and character list into the
 * village, and breaks it at many points to see whether the player can go on. Most tests begin with
 * startWithAccount(), arm a fault with breakServer(), act, and then wait for a text key, a layer
 * or a stored setting. A fault has to be armed before the tap that sends the request it is meant
 * for. A new launch() stands for a restart of the game, so what should survive it has to come from
 * the settings, the files or the server. The tests share the process-wide settings, handlers and
 * limits, and put back the handlers and limits they replace for a while.
 */
#include <gtest/gtest.h>

#include <sys/resource.h>

#include <array>
#include <csignal>
#include <fstream>

#include "core/JavaEvents.h"
#include "core/ServerAddresses.h"
#include "core/Store.h"
#include "core/Texts.h"
#include "engine/base/LogListener.h"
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
    // A write beyond the limit raises SIGXFSZ, which would end the process by default. With the
    // signal ignored the write fails with an error instead, and the game gets to handle it. Only
    // the soft limit is lowered; with the hard limit left alone, an ordinary process may raise the
    // soft one again.
    FullDisk() {
        std::signal(SIGXFSZ, SIG_IGN);
        getrlimit(RLIMIT_FSIZE, &_usual);
        const rlimit small{.rlim_cur = 20'000, .rlim_max = _usual.rlim_max};
        setrlimit(RLIMIT_FSIZE, &small);
    }
    // Restores the saved limit, so the scope of the object decides when the disk has room again.
    // The signal stays ignored.
    ~FullDisk() { setrlimit(RLIMIT_FSIZE, &_usual); }

private:
    rlimit _usual{};
};

// From the first start to the village.
class RoadTest : public ::testing::Test, protected Traveller {};

TEST_F(RoadTest, LeadsToTheVillageAndRemembersTheWay) {
    // The friend's account is registered first and then given its code; friendsCode holds the same
    // code before beginLife() runs.
    gamer.post("/join/register.xq", "ji=naru&jp=secret99&em=naru@example.com");
    friendsCode = "FRIEND77";
    gamer.post("/test/account", R"({"id": "naru", "code": "FRIEND77"})");
    ASSERT_NO_FATAL_FAILURE(beginLife("가람"));
    // Has to be fatal, as the next line follows the pointer.
    ASSERT_TRUE(myCharacter());
    EXPECT_EQ(myCharacter()->getName(), "가람");
    ASSERT_NO_FATAL_FAILURE(drawAttendance());
    ASSERT_NO_FATAL_FAILURE(visitBuildings());
    chat("안녕하세요");
    lookAtShareCode();
    earnBadge("용 사냥꾼");
    readBadge("용 사냥꾼");

    // The next day everything is here, and nobody asks who the player is.
    gamer.launch();
    passTitle();
    // The character made before the restart is in the list again, without a login in between.
    ASSERT_TRUE(gamer.waitForText("가람"));
    enterVillage();

    // Who comes from a battle is led straight there.
    gamer.launch();
    // The reply puts its own state, gold and character into the answer to enterGame, and the delay
    // leaves time between the connection and the arrival in the village. The badge below is earned
    // and read in that gap.
    gamer.breakServer(R"({"on": "enterGame", "delay": 1000, "reply": {"userState": "FINBATTLE", "gold": 77,
                           "userCharacter": {"c_no": 9, "c_name": "나루", "j_no": 1}}})");
    passTitle();
    ASSERT_TRUE(gamer.waitFor([] { return NetworkManager::getInstance()->isConnected(); }));
    earnBadge("불굴의 용사");
    readBadge("불굴의 용사");
    ASSERT_TRUE(gamer.waitFor([this] { return gamer.find<VillageScene>() != nullptr; }));
    // Name and gold are those of the altered reply, not of the character made above, which shows
    // that the answer itself was used.
    EXPECT_EQ(myCharacter()->getName(), "나루");
    EXPECT_EQ(player().getGold(), 77);
}

// The language of the region is that of all game data, whichever way the player moves.
TEST_F(RoadTest, SpeaksTheLanguageOfTheRegion) {
    startWithAccount();
    // Korea comes twice, so that both directions of a move are covered: the Korean names must give
    // way to the English ones and then return.
    constexpr struct {
        const char* name;
        const char* knight;
    } STAYS[] = {{"Korea", "기사"}, {"US-East", "Knight"}, {"Korea", "기사"}};
    for (const auto& [name, knight] : STAYS) {
        SCOPED_TRACE(name);
        // With -1 stored the next start asks for the region again, which chooseServer() needs.
        // Tests that want no question store 0 instead. The flush comes before launch(), so the new
        // start finds the value.
        Settings::getInstance()->setInt("serverNo", -1);
        Settings::getInstance()->flush();
        gamer.launch();
        region = name;
        chooseServer();
        startFromTitle();
        // A region visited for the first time has no user number yet; where one is stored, no
        // login is asked for and logIn() would wait for nothing.
        if (Settings::getInstance()->getInt("userNo") == 0) logIn("secret99");
        ASSERT_TRUE(waitForCharacters());
        EXPECT_EQ(gameData().findJob(1)->getName(), knight);
    }
}

TEST_F(RoadTest, WaitsForAServerThatIsDown) {
    startWithAccount();
    gamer.stopServer();
    // The alert is read while the server is still down; only then is it started, and the title
    // must follow without a new launch.
    readAlert("0119");
    gamer.startServer();
    EXPECT_TRUE(waitForTitle());
}

TEST_F(RoadTest, RefusesOldVersionsAndWrongPasswords) {
    startWithAccount();
    ASSERT_TRUE(waitForTitle());
    // A required version of 1.0.1 stops the player with an alert, while 0.9.9 below lets the login
    // go on and sets isInReview.
    gamer.breakServer(R"({"on": "/auth/checkVersion", "reply": {"reqVersion": "1.0.1"}})");
    gamer.tap(Vec2{240, 200});
    readAlert("0125");

    gamer.breakServer(R"({"on": "/auth/checkVersion", "reply": {"reqVersion": "0.9.9"}})");
    gamer.tap(Vec2{240, 200});
    logIn("secret98");
    EXPECT_TRUE(store().isInReview);
    // The wrong password has to be answered with an alert, which is closed before the title is
    // tapped for another try.
    ASSERT_TRUE(gamer.waitFor([this] { return gamer.find<Alert>() != nullptr; }));
    gamer.tapTextKey("0001");
    gamer.tap(Vec2{240, 200});
    logIn("secret99");
    EXPECT_TRUE(waitForCharacters());
    // This time the version check was answered without a fault, so the flag from the earlier
    // attempt must be gone.
    EXPECT_FALSE(store().isInReview);
}

// A Kakao account is enough to play, and whatever goes wrong on the way can be tried again.
TEST_F(RoadTest, LetsAKakaoAccountIn) {
    const auto tapKakao = [this] { gamer.tap(Vec2{180, 97}); };
    // The stream is a temporary, so the file is closed, and its content written, before the next
    // statement taps the button. It does not create directories, which is why rvk is made below
    // before the first mood is set.
    const auto setMood = [this](const char* mood) { std::ofstream(home / "rvk/kakao") << mood; };
    const auto openLogin = [this] {
        startFromTitle();
        ASSERT_TRUE(gamer.waitForTextKey("0753"));
    };
    std::filesystem::create_directories(home / "rvk");
    gamer.launch();
    Settings::getInstance()->setInt("serverNo", 0);
    openLogin();

    for (const char* mood : {"login fail", "auth fail", "localUser fail", "token fail"}) {
        SCOPED_TRACE(mood);
        setMood(mood);
        std::string answer;
        const auto deliver = javaEvents().kakaoAnswer;
        // The wrapper notes the answer and passes it on, so the game reacts as usual while the
        // test can see what was delivered.
        javaEvents().kakaoAnswer = [&](const std::string& json) { deliver(answer = json); };
        tapKakao();
        EXPECT_TRUE(gamer.waitFor([&] { return answer.find("failed") != std::string::npos; }));
        // Put back in each round: the wrapper refers to the local answer, which ends with the
        // round, and the next round would otherwise wrap the wrapper.
        javaEvents().kakaoAnswer = deliver;
        gamer.run(0.1f);
        // After a failure the loading layer must be gone, or it would lie over the button for the
        // next try.
        EXPECT_FALSE(gamer.find<LoadingLayer>());
    }

    // Here no answer comes at all, so the game itself has to end the wait: first the text 0786
    // appears, then the alert.
    setMood("localUser silent");
    tapKakao();
    ASSERT_TRUE(gamer.waitForTextKey("0786"));
    ASSERT_NO_FATAL_FAILURE(readAlert("0120"));

    // Given up while Kakao's page is open: its answer comes too late.
    setMood("");
    std::string late;
    // The exchange puts a catcher in place of the real handler and hands back the old one. The
    // answer is held in late until the player has left the login.
    const auto deliver = std::exchange(javaEvents().kakaoAnswer, [&late](const std::string& json) { late = json; });
    tapKakao();
    ASSERT_TRUE(gamer.waitFor([&late] { return !late.empty(); }));
    gamer.pressBackKey();
    ASSERT_TRUE(waitForTitle());
    javaEvents().kakaoAnswer = deliver;
    // Handed over by hand once the title is back, so the answer meets a game that has stopped
    // waiting for it.
    deliver(late);
    EXPECT_EQ(Settings::getInstance()->getText("access_token"), "");

    openLogin();
    setMood("auth refuse");
    tapKakao();
    ASSERT_TRUE(gamer.waitFor([this] { return gamer.find<Popup>() != nullptr; }));
    gamer.run(1);
    gamer.saveScreenshot("3 kakao");
    // The mood is changed while the popup is open, so that the tap on it is the attempt that
    // succeeds.
    setMood("");
    gamer.tap(Vec2{240, 167});
    ASSERT_TRUE(waitForCharacters());
    // Kept for the comparison at the end: logging in again must lead to this number and not to a
    // new account.
    const int userNo = Settings::getInstance()->getInt("userNo");
    EXPECT_GT(userNo, 0);

    // Logged out, the player finds the same account again.
    player().forgetLogin();
    EXPECT_EQ(Settings::getInstance()->getText("access_token"), "");
    gamer.launch();
    openLogin();
    tapKakao();
    ASSERT_TRUE(waitForCharacters());
    EXPECT_EQ(Settings::getInstance()->getInt("userNo"), userNo);
}

// Each step of the entry fails once; the title is always the way on, and what has arrived is not fetched again.
TEST_F(RoadTest, EntersAfterEachStepHasFailed) {
    // Each entry pairs a fault with the text key of the alert it must cause. The entries follow
    // the order of the entry itself: version, game data, resource packs, then the game connection.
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
    // The first fault is armed before the login; each later one is armed in the loop before the
    // title is tapped.
    gamer.breakServer(FAULTS[0].fault);
    logIn("secret99");
    for (size_t i = 0; i < std::size(FAULTS); ++i) {
        SCOPED_TRACE(FAULTS[i].fault);
        ASSERT_TRUE(enterUntil(FAULTS[i].message));
        gamer.tapTextKey("0001");
        ASSERT_TRUE(waitForTitle());
        // Arms the next fault while the title is waiting. In round 0 the alert for entry 0 is
        // closed and entry 1 is armed; in the last round, 8 of 0 to 8, there is nothing left to
        // arm, and the tap leads on without a fault.
        if (i + 1 < std::size(FAULTS)) gamer.breakServer(FAULTS[i + 1].fault);
        gamer.tap(Vec2{240, 200});
    }
    // The last one has cost the remembered login.
    logIn("secret99");
    EXPECT_TRUE(waitForCharacters());
}

TEST_F(RoadTest, GoesOnWhenTheDiskHasRoomAgain) {
    // The game complains of the disk, as it should.
    setLogListener(nullptr);
    startWithAccount();
    startFromTitle();
    {
        // The small limit holds only inside this block. It covers the download, and the closing
        // brace lifts it before the next attempt.
        const FullDisk disk;
        logIn("secret99");
        readAlert("0522");
    }
    // Data that could not be stored must not leave a version number behind, or the next start
    // would take it for present and not fetch it.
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
    // The line below cuts off the first character and supplies its own brace, which is right only
    // if the document starts with one.
    ASSERT_TRUE(document.starts_with("{"));
    // Puts a key in front of the unchanged content: {"a":1} would become {"key":"...","a":1},
    // still valid JSON.
    const std::string old = R"({"key":"0123456789abcdef0123456789abcdef",)" + document.substr(1);
    // The first version is complete but carries the extra key; the second is cut after 1000 bytes
    // and so cannot be parsed as a whole.
    for (const std::string& kept : {old, document.substr(0, 1000)}) {
        ASSERT_TRUE(Files::getInstance()->write(file, kept));
        gamer.launch();
        startFromTitle();
        EXPECT_TRUE(waitForCharacters());
        // In both cases the file has to be back to the full document, so the game replaces what it
        // kept and does not merely get past it.
        EXPECT_EQ(Files::getInstance()->readText(file), document);
    }
}

TEST_F(RoadTest, ReturnsToTheTitleWhenTheConnectionIsLost) {
    startWithAccount();
    startFromTitle();
    logIn("secret99");
    ASSERT_TRUE(waitForCharacters());
    // The server ends the connection while the character list is open; the alert must lead to the
    // title, from where the entry works again.
    gamer.post("/test/drop", "");
    ASSERT_TRUE(gamer.waitForTextKey("0338"));
    startFromTitle();
    EXPECT_TRUE(waitForCharacters());
}

TEST_F(RoadTest, BringsTheChaptersThatACharacterHasOpened) {
    startWithAccount();
    // Six cleared dungeons give this character chapters that the device does not have yet, which
    // brings up the question in acceptChapters().
    gamer.post("/test/account", R"({"id": "garam", "characters": [
        {"no": 900, "slotNo": 1, "name": "가람", "job": 1, "level": 15, "exp": 0, "fatigue": 100, "skillPoint": 1,
         "skills": {}, "talents": {}, "clearedDungeons": [1, 2, 3, 4, 5, 6]}]})");
    startFromTitle();
    logIn("secret99");
    // Used twice, since after the failed download and the dropped connection the question must
    // come again.
    const auto acceptChapters = [this] {
        ASSERT_TRUE(enterUntil("0406"));
        gamer.tapTextKey("0082");
    };
    // The first time it fails, and the connection with it.
    gamer.breakServer(R"({"on": "/resource/chapter_2.zip", "cut": 100})");
    acceptChapters();
    readAlert("0522");
    gamer.post("/test/drop", "");
    startFromTitle();
    acceptChapters();
    ASSERT_TRUE(gamer.waitForText("touch to continue"));
    gamer.saveScreenshot("chapter");
    // The new chapter number is already stored while the story still waits for a touch.
    EXPECT_EQ(Settings::getInstance()->getInt("chapter"), 3);
    gamer.tap(Vec2{240, 30});
    // Until then, the characters that did not have them lie behind it.
    ASSERT_TRUE(gamer.waitFor([this] { return !gamer.find<EnterGameLayer>(); }));
    ASSERT_TRUE(gamer.waitForText("가람"));
    // The question must not return once the chapters are there.
    EXPECT_FALSE(gamer.findText(text("0406")));
    gamer.tapText("가람");
    enterVillage();
}

TEST_F(RoadTest, FetchesThePacksAgainForWhoHoldsTheirNumbers) {
    startWithAccount();
    Settings* settings = Settings::getInstance();
    // Pretends that the device holds version 3 of everything, so that a reset can be told from a
    // value that was never set.
    for (const char* version : {"patchVer", "defulatDataVer", "chapter"}) settings->setInt(version, 3);
    ASSERT_TRUE(waitForTitle());
    const auto numbers = [settings] {
        return std::array{settings->getInt("patchVer"), settings->getInt("defulatDataVer"),
                          settings->getInt("chapter")};
    };
    const Vec2 patchNumber{30, 20};
    const Vec2 credits{440, 20};
    // Too short for a wish, and no tap on the title either.
    gamer.hold(patchNumber, 0.1f);
    EXPECT_FALSE(gamer.find<Alert>());
    // The same spot, held for 0.3 where 0.1 was too short, now brings the question.
    gamer.hold(patchNumber, 0.3f);
    ASSERT_TRUE(gamer.findText(text("0115")));
    gamer.tapTextKey("0003");
    readAlert("0117");
    // The first wish clears the patch and game data numbers and leaves the chapter alone. The
    // second, below, sets the chapter back to 1, not 0, and touches neither of the others.
    EXPECT_EQ(numbers(), (std::array{0, 0, 3}));
    gamer.hold(credits, 0.5f);
    ASSERT_TRUE(gamer.findText(text("0116")));
    gamer.tapTextKey("0003");
    readAlert("0118");
    EXPECT_EQ(numbers(), (std::array{0, 0, 1}));
    // Neither hold may count as a tap on the title, which would have opened the login.
    EXPECT_FALSE(gamer.find<LoginLayer>());
}

TEST_F(RoadTest, LetsThoseWhoKnowTheStoryGoOnAtOnce) {
    startWithAccount();
    startFromTitle();
    Settings::getInstance()->setInt("patchVer", 2);
    logIn("secret99");
    ASSERT_TRUE(gamer.waitForText("Downloading"));
    ASSERT_TRUE(gamer.waitFor([this] { return !gamer.findText("Downloading"); }));
    // Looked for at once and not waited for: the invitation to go on must be there as soon as the
    // download text has gone.
    EXPECT_TRUE(gamer.findText("touch to continue"));
}

// Players pay once and get their diamonds once, whatever happens on the way.
TEST_F(RoadTest, BuysDiamondsForANewSlot) {
    startWithAccount();
    // Starting from 0 diamonds, each total below is simply the sum of the purchases so far.
    gamer.post("/test/account", R"({"id": "garam", "diamond": 0, "recommender": 0})");
    startFromTitle();
    logIn("secret99");
    ASSERT_TRUE(waitForCharacters());
    const auto diamonds = [] { return player().getDiamond(); };

    gamer.tap(Vec2{453, 160});
    ASSERT_TRUE(gamer.waitForTextKey("0027"));
    gamer.run(0.5f);
    gamer.tap(Vec2{100, 250});
    // The slot's question has more than one button, so the one to press is picked by its tag.
    for (const auto* button : gamer.findAll<RVKControlButton>())
        if (button->getTag() == Alert::BUTTON_2) gamer.tap(button);
    // The picture's address is built from the server the test talks to, so the banner is loaded
    // from there.
    gamer.breakServer(R"({"on": "getBadgeInfo", "reply": {"purchaseEventInfo": {"bannerUrl": ")" +
                      serverAddresses().game + R"(/pictures/diamonds_kr.png"}}})");
    ASSERT_TRUE(gamer.tapTextKey("0143"));
    ASSERT_TRUE(gamer.waitFor([this] { return gamer.find<PicturePopup>() != nullptr; }));
    gamer.saveScreenshot("shop event");
    readAlert("0001");
    EXPECT_TRUE(gamer.findText(text("0578")));

    // A purchase that is under way keeps the prices from being pressed.
    const auto waitUntilReady = [this] {
        // The touch state belongs to the button around the price text, hence the parent. The shop
        // has to be open, since the text is followed without a check.
        return gamer.waitFor([this] { return gamer.findText("₩1,200")->getParent()->isTouchEnabled(); });
    };
    // The purchase fails before the store is asked, so it ends in an alert and adds nothing to the
    // later totals.
    gamer.breakServer(R"({"on": "/inapppurchase/setPurchase", "status": 500})");
    gamer.tapText("₩1,200");
    readAlert("0119");
    // The player thinks better of it in the store.
    std::filesystem::create_directories(home / "rvk");
    // As long as this file says cancel, the purchase is given up in the store. It is removed
    // before the next price is tapped.
    std::ofstream(home / "rvk/store") << "cancel";
    gamer.tapText("₩1,200");
    ASSERT_TRUE(waitUntilReady());
    EXPECT_FALSE(gamer.findText(text("0621")));
    std::filesystem::remove(home / "rvk/store");
    gamer.tapText("₩65,000");
    readAlert("0621");
    EXPECT_EQ(diamonds(), 8250);  // with what the event adds
    // The second one is paid for before the first one has arrived; the player reads of both at once.
    gamer.breakServer(R"({"on": "/inapppurchase/buyCashItem", "delay": 1000, "times": 2})");
    for (int purchase = 0; purchase < 2; ++purchase) {
        gamer.tapText("₩1,200");
        ASSERT_TRUE(waitUntilReady());
    }
    // Each small purchase brings 110, so 8250 + 2 * 110 = 8470. A receipt counted twice would
    // overshoot this sum.
    ASSERT_TRUE(gamer.waitFor([&] { return diamonds() == 8470; }));
    readAlert("0621");
    // Reading one alert must be enough; a second one for the other purchase would still be on
    // screen here.
    EXPECT_FALSE(gamer.findText(text("0621")));

    // The answer to the receipt never arrives.
    gamer.breakServer(R"({"on": "/inapppurchase/buyCashItem", "silent": true})");
    gamer.tapText("₩1,200");
    // The order is in the settings before the answer has come. That record is what lets the next
    // start finish the purchase, so the game is not relaunched earlier.
    ASSERT_TRUE(gamer.waitFor([] { return !Settings::getInstance()->getText("paidOrders").empty(); }));
    gamer.run(1);
    gamer.launch();
    startFromTitle();
    ASSERT_TRUE(waitForCharacters());
    readAlert("0621");
    // 8470 + 110: the paid order is credited once after the restart, and then leaves the settings.
    EXPECT_EQ(diamonds(), 8580);
    EXPECT_EQ(Settings::getInstance()->getText("paidOrders"), "");
    // Waits a little for a second alert, which would mean that the order had been delivered again.
    EXPECT_FALSE(gamer.waitForTextKey("0621", 2));

    // From anywhere else, the alert leads there at once.
    showNotEnoughDiamonds();
    gamer.run(1);
    gamer.tapTextKey("0143");
    ASSERT_TRUE(gamer.waitForText("₩1,200"));
    readAlert("0001");
    gamer.saveScreenshot("shop from alert");
    gamer.pressBackKey();
    // The back key closes the shop at once, without a wait.
    EXPECT_FALSE(gamer.findText("₩1,200"));
}

TEST_F(RoadTest, LetsAGuestIn) {
    gamer.launch();
    Settings::getInstance()->setInt("serverNo", 0);
    startFromTitle();
    ASSERT_TRUE(gamer.waitForTextKey("0753"));
    // Opens the guest question and answers it with the given button. The question must be gone
    // right after the tap, whichever answer was chosen.
    const auto askAsGuest = [this](const char* answer) {
        gamer.tap(Vec2{300, 97});
        ASSERT_TRUE(gamer.waitForText("입장"));
        gamer.saveScreenshot("guest");
        gamer.tapText(answer);
        EXPECT_FALSE(gamer.findText("입장"));
    };
    // Declining comes first and has to leave the login open, so that the same question can be
    // asked again.
    askAsGuest("취소");
    ASSERT_TRUE(gamer.findText(text("0753")));
    askAsGuest("입장");
    ASSERT_TRUE(waitForCharacters());
    createCharacter("손님");
    EXPECT_TRUE(Settings::getInstance()->getBool("isGuest"));
}

TEST_F(RoadTest, ForgetsALoginThatWasGivenUp) {
    startWithAccount();
    startFromTitle();
    // The delay keeps the login under way long enough for the back key to reach it.
    gamer.breakServer(R"({"on": "/auth/login", "delay": 500})");
    logIn("secret99");
    ASSERT_TRUE(gamer.waitForTextKey("0534"));
    gamer.pressBackKey();
    EXPECT_TRUE(gamer.findText(text("0023")));
    // The whole wait should run out: the late answer must not carry the player into the game after
    // the login was given up. The title text is checked on both sides of it.
    EXPECT_FALSE(gamer.waitFor([this] { return gamer.find<EnterGameLayer>() != nullptr; }, 1));
    EXPECT_TRUE(gamer.findText(text("0023")));
}

TEST_F(RoadTest, GoesBackWithTheBackKey) {
    gamer.launch();
    ASSERT_TRUE(gamer.waitForText("Korea"));
    gamer.pressBackKey();
    ASSERT_TRUE(gamer.waitForTextKey("0111"));
    // The back key both raises the question and takes it away again, so the choice of region is
    // still there for chooseServer().
    gamer.pressBackKey();
    EXPECT_FALSE(gamer.findText(text("0111")));
    chooseServer();
    passTitle();
    ASSERT_TRUE(gamer.waitForTextKey("0753"));
    // From here the back key has to undo one layer at a time, from the page opened by 0756 to the
    // login and from there to the title.
    gamer.tapTextKey("0756");
    ASSERT_TRUE(gamer.waitForTextKey("0759"));
    gamer.pressBackKey();
    ASSERT_TRUE(gamer.waitForTextKey("0753"));
    gamer.pressBackKey();
    ASSERT_TRUE(waitForTitle());
    EXPECT_FALSE(gamer.find<LoginLayer>());
    // The banner slides away before the question comes.
    ASSERT_TRUE(gamer.waitFor([this] {
        const auto* banner = gamer.find<BannerLayer>();
        // The banner layer alone is not enough; the test waits until it has more than one child,
        // so that there is a banner for the back key to send away.
        return banner && banner->getChildren().size() > 1;
    }));
    gamer.pressBackKey();
    EXPECT_FALSE(gamer.findText(text("0111")));
    // The first press was spent on the banner, so only this one may bring the question.
    gamer.pressBackKey();
    EXPECT_TRUE(gamer.findText(text("0111")));
}

}  // namespace
}  // namespace game
