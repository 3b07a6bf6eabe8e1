/*
 * Drives the game against a local Node server started as a child process, to check what the player
 * sees when replies are late, connections drop or messages are nonsense. The suite starts the
 * server, registers an account and stores the login in the settings; each test then launches the
 * app and works its way from the title to the character selection. Game and server share the
 * static port and address, so the server must run before anything is posted. Replies reach the
 * game only while the director is stepped, which is why waiting goes through waitFor() or run().
 */
#include <gtest/gtest.h>

#include <unistd.h>

#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <functional>
#include <memory>
#include <thread>

#include "core/Deployment.h"
#include "core/MessageKey.h"
#include "core/Screens.h"
#include "engine/base/Clock.h"
#include "engine/base/Director.h"
#include "engine/net/Http.h"
#include "engine/scene/Layer.h"
#include "engine/scene/TouchDispatcher.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"
#include "lib/JsonValues.h"
#include "model/GameData.h"
#include "network/CharacterSelectRequests.h"
#include "network/NetworkManager.h"
#include "network/RVKHttpRequest.h"
#include "platform/AppDelegate.h"
#include "platform/JavaCallbacks.h"
#include "support/ChildProcess.h"
#include "support/FindText.h"
#include "toolkit/Alert.h"
#include "toolkit/RVKControlButton.h"

namespace game {
namespace {

constexpr float FRAME = 1.0f / 60;
constexpr int64_t START_TIME = 1'577'872'800'000;

// The whole game against the real local server, undrawn and on a clock of its own: network time passes in frames that
// take no time, game time in frames that do not wait.
class ConnectionTest : public testing::Test {
protected:
    // The order matters: the settings must be open before registerAccount() stores the login
    // there, and startServer() must have filled in the address that its requests go to.
    static void SetUpTestSuite() {
        std::filesystem::create_directories(home / "files");
        if (const char* classes = std::getenv("GAME_JAVA_CLASSES")) startJava(classes);
        Files::getInstance()->setResourceRoot(std::getenv("GAME_RESOURCES"));
        Files::getInstance()->setWritablePath((home / "files/").string());
        Settings::getInstance()->open((home / "settings").string());
        startServer();
        registerAccount();
    }
    static void TearDownTestSuite() {
        server.reset();
        std::filesystem::remove_all(home);
    }

    // Tests rely on starting at the character selection with a request just answered. Faults left
    // by the test before are cleared ahead of reachCharacters(), since a silent or dropping server
    // would keep it from arriving.
    void SetUp() override {
        Clock::setForTest(START_TIME);
        screens().clear();
        messageKey().set("");
        ASSERT_TRUE(app.applicationDidFinishLaunching());
        control("clear");
        ASSERT_TRUE(reachCharacters());
    }
    void TearDown() override {
        network()->setReopens(false);
        network()->disconnect();
        step(0);
        screens().clear();
        director()->replaceScene(Scene::create());
        step(0);
        director()->setNotificationNode(nullptr);
        Clock::setForTest(-1);
    }

    // --- The server ---
    static void startServer() {
        // The first start passes port 0 and learns the real one from the server's output. A later
        // start passes that same port and the same state file, so the address and the account
        // still hold after a restart.
        server = std::make_unique<engine::ChildProcess>(
            std::vector<std::string>{"node", engine::getProjectPath("server/main.js"), "--port", std::to_string(port),
                                     "--state", (home / "server.json").string(), "--control", "--quiet"});
        const std::string line = server->readLine();
        // The port is what follows the last space. Without a space, rfind() gives npos, and npos +
        // 1 wraps to 0, so the whole line is read; text that is no number becomes 0 and fails the
        // assertion.
        port = std::atoi(line.substr(line.rfind(' ') + 1).c_str());
        ASSERT_GT(port, 0) << line;
        address = "http://127.0.0.1:" + std::to_string(port);
        Deployment::setServer(address);
    }

    static JsonDocument post(const std::string& path, RVKHttpRequest request) {
        request.address = address + path;
        // Stays empty until the callback has run, so that a failed answer also ends the wait and
        // is told apart from none at all.
        std::optional<HttpResponse> answer;
        request.send(nullptr, [&](const HttpResponse& response) { answer = response; });
        EXPECT_TRUE(waitFor([&] { return answer.has_value(); }));
        EXPECT_TRUE(answer && answer->success) << path;
        return JsonDocument::parse(answer ? answer->body : "");
    }

    // So that the device knows who plays.
    static void registerAccount() {
        const JsonDocument account =
            post("/join/register.xq",
                 {.parameters = {{"ji", "garam"}, {"jp", "secret99"}, {"em", "g@example.com"}, {"gi", "RVK"}},
                  .body = RVKHttpRequest::Body::Form});
        const JsonDocument login = post("/auth/login", {.parameters = {{"id", account["id"].asText()},
                                                                       {"an", account["an"].asInt()},
                                                                       {"at", account["at"].asText()},
                                                                       {"sig", account["sig"].asText()}}});
        Settings* settings = Settings::getInstance();
        settings->setInt("serverNo", 0);
        settings->setInt("patchVer", 99);
        settings->setInt("userNo", login["userNo"].asInt());
        settings->setText("userId", login["userId"].asText());
        settings->setText("st", login["st"].asText());
    }

    // What tests may do to the server; see its README.
    static void control(const std::string& command, const std::string& parameters = "{}") {
        // Set by a successful response alone: a command that the server refuses shows up as a
        // failure after waitFor() has used up its 120 seconds.
        bool done = false;
        Http::send({.method = "POST", .address = address + "/test/" + command, .body = parameters},
                   [&](const HttpResponse& response) { done = response.success; });
        EXPECT_TRUE(waitFor([&] { return done; })) << command;
    }
    static void push(const std::string& message, int times = 1) {
        // The message goes in unquoted, so it must be valid JSON itself: "7" is sent as
        // {"times":1,"message":7}. Broken text has to go through control() as a string.
        control("push", R"({"times":)" + std::to_string(times) + R"(,"message":)" + message + "}");
    }

    // --- Time ---
    static void step(float dt) { director()->step(dt); }

    // The game's clock stands still meanwhile.
    static bool waitFor(const std::function<bool()>& condition, float dt = 0) {
        // The limit is in real time because game time may stand still. The condition is tested
        // before the first step, so one that already holds returns without a frame.
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(120);
        while (!condition()) {
            if (std::chrono::steady_clock::now() > end) return false;
            step(dt);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return true;
    }
    static void run(float seconds) {
        // Half a frame is taken off so that rounding in the sum cannot add a step: run(1) makes 60
        // steps, run(14.9f) 894.
        for (float time = 0; time < seconds - FRAME / 2; time += FRAME) step(FRAME);
    }

    // --- The player ---
    static ScreenRole getScreen() {
        const Screen* root = screens().getRoot();
        return root ? root->getRole() : ScreenRole::Other;
    }

    // The player reads what it says, presses the first button, and taps on the title.
    static bool reachCharacters() {
        return waitFor(
            [] {
                // A copy, since pressing an alert's button may change the list of open screens
                // during the loop.
                const auto open = screens().getAll();
                for (const auto& screen : open)
                    if (auto* alert = dynamic_cast<Alert*>(screen.get())) press(alert);
                if (getScreen() == ScreenRole::Title) tap({240, 200});
                // The request within isServed() comes last, so it is sent only once the character
                // selection is shown and nothing else is loading.
                return getScreen() == ScreenRole::CharacterSelect && !network()->isLoading() && isServed();
            },
            FRAME);
    }
    static void press(Alert* alert) {
        std::function<void(Node*)> visit = [&](Node* node) {
            auto* button = dynamic_cast<RVKControlButton*>(node);
            if (button && button->getTag() == Alert::BUTTON_1) button->click();
            // Copied for the same reason as the screens: a click may take nodes out of the tree
            // that is being walked.
            const auto children = node->getChildren();
            for (const auto& child : children) visit(child);
        };
        visit(alert);
    }
    static void tap(Vec2 point) {
        director()->getTouchDispatcher().touchBegan(0, point);
        director()->getTouchDispatcher().touchEnded(0, point);
    }

    // The screen asks and is answered.
    static bool isServed() {
        request::getUserCharacters(0);
        // The request has to count as loading at once; if it does not, nothing was sent and there
        // is no reply to wait for. True means that the loading ended, not that the reply was a
        // good one.
        if (!network()->isLoading()) return false;
        return waitFor([] { return !network()->isLoading(); });
    }

    // The game in the background, and back.
    void pause(int seconds) {
        app.applicationDidEnterBackground();
        // The clock moves between the two calls, so the game finds on its return that this many
        // seconds have gone by, though no frame was run.
        Clock::advanceForTest(seconds);
        app.applicationWillEnterForeground();
        step(0);
    }
    static bool isPlaying() {
        // A connection being restored is waited for first. Being back is not enough: the screen
        // must not have fallen back to the title, and a request must still be answered.
        return waitFor([] { return !network()->reopens(); }) && getScreen() == ScreenRole::CharacterSelect &&
               isServed();
    }

    static Director* director() { return Director::getInstance(); }
    static NetworkManager* network() { return NetworkManager::getInstance(); }

    static inline const std::filesystem::path home =
        std::filesystem::temp_directory_path() / ("connection-test-" + std::to_string(getpid()));
    static inline std::unique_ptr<engine::ChildProcess> server;
    static inline int port = 0;
    static inline std::string address;
    AppDelegate app;
};

constexpr const char* LATE_REPLY = R"({"mKey":"characterSelect","sKey":"getUserCharacters","result":0,"msg":"late"})";

TEST_F(ConnectionTest, WaitsFifteenSecondsForAReply) {
    // Two requests stay unanswered, one for each half of the test; the one that reachCharacters()
    // makes at the end gets its reply again.
    control("fault", R"({"on":"getUserCharacters","silent":true,"times":2})");
    request::getUserCharacters(0);
    run(14.9f);
    push(LATE_REPLY);
    ASSERT_TRUE(waitFor([] { return !network()->isLoading(); }));
    // Takes the time since the request to about 15.9 seconds. Had the late reply not stopped the
    // time-out, the title would be showing now.
    run(1);
    EXPECT_EQ(getScreen(), ScreenRole::CharacterSelect);

    request::getUserCharacters(0);
    run(15.1f);
    EXPECT_EQ(getScreen(), ScreenRole::Title);
    // This reply belongs to a request already given up. It must not disturb the title or the way
    // back from it.
    push(LATE_REPLY);
    run(1);
    EXPECT_TRUE(reachCharacters());
}

TEST_F(ConnectionTest, LeadsToTheTitleWhenItIsLost) {
    // Emptied so that a filled list further down can only come from the way through the title.
    gameData().setFreeDiamondGames({});
    control("drop");
    ASSERT_TRUE(waitFor([] { return getScreen() == ScreenRole::Title; }));
    // The game has a message key now; whom it asks on this way refuses what is enciphered.
    EXPECT_TRUE(reachCharacters());
    EXPECT_TRUE(waitFor([] { return !gameData().getFreeDiamondGames().empty(); }));

    // With the server gone, the way ends at the title until it is back.
    server.reset();
    ASSERT_TRUE(waitFor([] { return getScreen() == ScreenRole::Title; }));
    tap({240, 200});
    run(2);
    EXPECT_EQ(getScreen(), ScreenRole::Title);
    startServer();
    EXPECT_TRUE(reachCharacters());
}

TEST_F(ConnectionTest, TellsAtTheTitleWhyTheServerEndedIt) {
    for (const bool wasAway : {false, true}) {
        if (wasAway) {
            // One round has the player come back after a minute to a refusal that carries the
            // text; the other gets the text pushed just before the connection is dropped. Both
            // must end with the same alert at the title.
            control("fault", R"({"on":"updateSocketForReconnect",
                "reply":{"result":0,"msg":"You have logged in on another device."}})");
            pause(60);
        } else {
            push(R"({"mKey":"alertDisconnect","msg":"You have logged in on another device."})");
            control("drop");
        }
        ASSERT_TRUE(waitFor([] { return getScreen() == ScreenRole::Title; }));
        // One frame for the title to put up its alert before it is looked for.
        step(FRAME);
        auto* message = screens().getRoot()->findChild<Alert>();
        ASSERT_TRUE(message);
        EXPECT_TRUE(findText(message, "You have logged in on another device."));
        control("clear");
        EXPECT_TRUE(reachCharacters());
    }
}

TEST_F(ConnectionTest, KeepsOrRestoresTheConnection) {
    // The three absences lie on both sides of two limits: 15 seconds keep the connection, 60 have
    // it reopened, and 130 lead to the title.
    pause(15);
    EXPECT_FALSE(network()->reopens());
    EXPECT_TRUE(isPlaying());

    pause(60);
    EXPECT_TRUE(network()->reopens());
    EXPECT_TRUE(isPlaying());
    // Longer than the 15 seconds allowed for a reply, so a time-out left running from the
    // reopening would strike here.
    run(20);
    EXPECT_TRUE(isPlaying()) << "the overlay and its time-out have gone";

    pause(130);
    EXPECT_EQ(getScreen(), ScreenRole::Title);
    EXPECT_TRUE(reachCharacters());
}

TEST_F(ConnectionTest, EndsAtTheTitleWhenTheServerDoesNotTakeThePlayerBack) {
    // A refusal without a text, no answer at all, and a connection that is cut at every attempt.
    constexpr const char* FAULTS[] = {
        R"({"on":"updateSocketForReconnect","reply":{"result":0}})",
        R"({"on":"updateSocketForReconnect","silent":true})",
        R"({"on":"updateSocketForReconnect","drop":true,"times":1000})",
    };
    for (const char* fault : FAULTS) {
        control("fault", fault);
        pause(60);
        float waited = 0;
        EXPECT_TRUE(waitFor(
            [&] {
                // The condition is tested once per frame, so this counts game seconds. Silence
                // uses up the 15 seconds for a reply, which leaves one more to reach the title.
                waited += FRAME;
                return getScreen() == ScreenRole::Title;
            },
            FRAME))
            << fault;
        EXPECT_LT(waited, 16) << fault;
        control("clear");
        EXPECT_TRUE(reachCharacters()) << fault;
    }
}

TEST_F(ConnectionTest, SurvivesFloodsAndNonsense) {
    push(
        R"({"mKey":"notification","sKey":"achievementComplete","achievementType":"DAILY","addPost":1,"addFring":1,"msg":"done"})",
        10000);
    push(R"({"mKey":"alert","msg":"again"})", 10000);
    EXPECT_TRUE(isServed());
    run(1);

    // These travel inside a JSON string, so the command stays valid whatever they hold. The last
    // one is decoded to a single NUL character.
    for (const char* text : {"", "#E#", "{", "nonsense", "[[[[", "\\u0000"})
        control("push", R"({"text":")" + std::string(text) + "\"}");
    // Valid JSON of the wrong shape: no map at the top, maps and lists where texts or numbers
    // belong, a negative count, and null among the characters.
    for (
        const char* message : {
            "7",
            "[]",
            "{}",
            R"("text")",
            R"({"mKey":{},"sKey":[1],"result":{},"msg":[]})",
            R"({"mKey":"notification","sKey":"acceptGuildCharacter","guildInfo":"x"})",
            R"({"mKey":"notification","sKey":"changeTodayChallenge","gameConfig":[7]})",
            R"({"mKey":"characterSelect","sKey":"getUserCharacters","result":1,"slotCnt":"x","characters":{"c_no":[]}})",
            R"({"mKey":"characterSelect","sKey":"getUserCharacters","result":1,"slotCnt":-9,"characters":[7,null,{}]})",
        })
        push(message);
    EXPECT_TRUE(isServed());

    // 5 << 20 is 5,242,880 characters, once in a field beside the short message and twice as the
    // message itself.
    const std::string large(5 << 20, 'x');
    push(R"({"mKey":"characterSelect","sKey":"getUserCharacters","result":0,"msg":"short","more":")" + large + "\"}");
    push(R"({"mKey":"notification","msg":")" + large + "\"}");
    push(R"({"mKey":"alert","msg":")" + large + "\"}");
    run(6);
    EXPECT_TRUE(isServed());
    EXPECT_EQ(getScreen(), ScreenRole::CharacterSelect);
}

}  // namespace
}  // namespace game
