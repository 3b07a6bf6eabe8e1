#include "road/Gamer.h"

#include <algorithm>
#include "core/MessageKey.h"
#include "core/Screens.h"
#include "core/Texts.h"
#include "model/Player.h"
#include "network/NetworkManager.h"

#include <gtest/gtest.h>

#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <thread>

#include "core/Deployment.h"
#include "engine/base/Clock.h"
#include "engine/base/Director.h"
#include "engine/base/LogListener.h"
#include "engine/control/EditBox.h"
#include "engine/net/Http.h"
#include "engine/platform/Application.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Layer.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"
#include "lib/JsonView.h"
#include "model/Structure.h"
#include "platform/JavaCallbacks.h"
#include "support/FindText.h"
#include "support/WindowInput.h"

namespace game {
namespace {

constexpr float FRAME = 1.0f / 60;
// Waiting is done faster than the game's clock, but the server needs its time.
constexpr auto PAUSE = std::chrono::milliseconds(2);
// The game gives up on an answer after 15 of its seconds, which a busy server may well need.
constexpr auto PAUSE_FOR_ANSWER = std::chrono::milliseconds(8);

// What a player feels as a hitch.
constexpr std::clock_t SLOW_FRAME = 50;  // milliseconds
constexpr float LOGO_SECONDS = 2.4f;
constexpr int DRAWN_FRAMES = 20;

Director& director() {
    return *Director::getInstance();
}

// ROAD_SIZE is that of another device, as in "2340x1080".
Size getWatchedSize() {
    Size size{960, 640};
    if (const char* wanted = std::getenv("ROAD_SIZE")) std::sscanf(wanted, "%fx%f", &size.width, &size.height);
    return size;
}

// What the game itself calls an error is one, whatever the screen shows; and where a picture is missing, players see a
// gap.
void noticeFault(LogLevel level, const std::string& line) {
    const bool isGap = level == LogLevel::Warning && line.find("icture") != std::string::npos;
    if (level == LogLevel::Error || isGap) ADD_FAILURE() << line;
}

// For the game and its server it is between three and four in the afternoon: a new day or a hot time would open what
// the player doesn't expect.
void moveToAfternoon() {
    const int hour = static_cast<int>(std::time(nullptr) / 3600 % 24);
    const int east = hour > 0 ? 15 - hour : -9;
    const std::string zone = "Etc/GMT" + std::string(east > 0 ? "-" : "+") + std::to_string(std::abs(east));
    if (std::filesystem::exists("/usr/share/zoneinfo/" + zone)) setenv("TZ", zone.c_str(), 1);
    tzset();
}

Vec2 findCentre(const Node* node) {
    return node->convertToStageSpace({node->getWidth() / 2, node->getHeight() / 2});
}

}  // namespace

Gamer::Gamer(const std::filesystem::path& home, std::string ports) : _home(home), _ports(std::move(ports)) {
    std::filesystem::create_directories(_home / "files");
    setLogListener(noticeFault);
    if (_ports.empty()) moveToAfternoon();
    Clock::setForTest(Clock::getMilliseconds());
    if (_ports.empty()) {
        startServer();
    } else {
        findServer();
    }
    // Where the device keeps its key and the store its mood.
    setenv("XDG_DATA_HOME", _home.c_str(), 1);
    if (const char* classes = std::getenv("GAME_JAVA_CLASSES")) startJava(classes);
    Files::getInstance()->setResourceRoot(std::getenv("GAME_RESOURCES"));
    Files::getInstance()->setWritablePath((_home / "files/").string());
    // Drawing takes the time: only who looks at the pictures gets all pixels.
    const bool isWatched = std::getenv("ROAD_PICTURES") || std::getenv("ROAD_TIMES");
    openWindow({.title = "Test", .size = isWatched ? getWatchedSize() : Size{240, 160}});
}

Gamer::~Gamer() {
    // Its end would surprise the next player.
    NetworkManager::getInstance()->disconnect();
    waitFor([] { return !NetworkManager::getInstance()->getClient(); }, 5);
    // The next one finds neither this one's news nor their village.
    player().forgetLogin();
    player().setStructureList({});
    screens().clear();
    director().replaceScene(Scene::create());
    director().step(0);
    closeWindow();
    setLogListener(nullptr);
    // Last of all: the game has saved its settings until now, and the server writes there, too. Whatever they left
    // would greet the next player.
    stopServer();
    std::filesystem::remove_all(_home);
}

void Gamer::startServer() {
    _server = std::make_unique<engine::ChildProcess>(
        std::vector<std::string>{"node", engine::getProjectPath("server/main.js"), "--port",
                                 _ports.empty() ? "0" : _ports, "--state", (_home / "server.json").string(),
                                 "--download", engine::getProjectPath("build/download"), "--control", "--quiet"});
    const std::string line = _server->readLine();
    ASSERT_NE(line.find(','), std::string::npos) << line;
    // The same ones after a restart.
    _ports = line.substr(line.rfind(' ') + 1);
    findServer();
}

void Gamer::findServer() {
    const std::string host = "http://127.0.0.1:";
    const size_t comma = _ports.find(',');
    _address = host + _ports.substr(0, comma);
    Deployment::setServer(_address, host + _ports.substr(comma + 1));
}

void Gamer::launch() {
    Settings::getInstance()->open((_home / "settings").string());
    screens().clear();
    messageKey().set("");
    ASSERT_TRUE(_game.applicationDidFinishLaunching());
    _game.applicationWillEnterForeground();
    run(LOGO_SECONDS);
}

void Gamer::installPictures() const {
    const std::string folder = (_home / "files").string();
    const JsonDocument answer = JsonDocument::parse(post("/test/install", R"({"folder": ")" + folder + R"("})"));
    Settings::getInstance()->setInt("patchVer", answer["version"].asInt());
}

void Gamer::runFrame(float dt) {
    static const bool isTimed = std::getenv("ROAD_TIMES") != nullptr;
    // The eye does without most of them, and drawing is what takes the time.
    director().setDrawing(isTimed || director().getFrameCount() % DRAWN_FRAMES == 0);
    // The processor's time: other programs may be busy beside this one.
    const std::clock_t start = std::clock();
    engine::runFrame(dt);
    if (!isTimed) return;
    // Drivers draw later; what is read must be there.
    director().getRenderer().readScreen();
    const auto milliseconds = 1000 * (std::clock() - start) / CLOCKS_PER_SEC;
    if (milliseconds > SLOW_FRAME)
        std::printf("%4ld ms in frame %d\n", static_cast<long>(milliseconds), director().getFrameCount());
}

bool Gamer::waitFor(const std::function<bool()>& condition, float seconds) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::duration<float>(seconds);
    while (!condition()) {
        if (std::chrono::steady_clock::now() > end) {
            saveScreenshot("stuck");
            return false;
        }
        runFrame(FRAME);
        std::this_thread::sleep_for(NetworkManager::getInstance()->isLoading() ? PAUSE_FOR_ANSWER : PAUSE);
    }
    // What has just come may still be on its way in.
    run(0.6f);
    return true;
}

bool Gamer::waitForText(const std::string& words, float seconds) {
    return waitFor([&] { return findText(words) != nullptr; }, seconds);
}

bool Gamer::waitForTextKey(const char* key, float seconds) {
    return waitFor([key, this] { return findText(text(key)) != nullptr; }, seconds);
}

void Gamer::run(float seconds) {
    for (float time = 0; time < seconds; time += FRAME) runFrame(FRAME);
}

void Gamer::visit(const std::function<void(Node*)>& call) const {
    const std::function<void(Node*)> walk = [&](Node* node) {
        if (!node->isVisible()) return;
        call(node);
        for (const auto& child : node->getChildren()) walk(child);
    };
    for (Node* stage : {static_cast<Node*>(director().getRunningScene()), director().getNotificationNode()})
        if (stage) walk(stage);
}

std::vector<Node*> Gamer::findTexts(const std::string& words) const {
    const Rect screen(director().getVisibleOrigin(), director().getVisibleSize());
    std::vector<Node*> found;
    visit([&](Node* node) {
        const std::string* shown = engine::getShownText(node);
        if (!shown || words.empty() || shown->find(words) == std::string::npos) return;
        if (screen.contains(findCentre(node))) found.push_back(node);
    });
    return found;
}

Node* Gamer::findText(const std::string& words) const {
    const std::vector<Node*> found = findTexts(words);
    // A button's own word also stands within titles.
    const auto whole = std::find_if(found.rbegin(), found.rend(),
                                    [&words](const Node* node) { return *engine::getShownText(node) == words; });
    if (whole != found.rend()) return *whole;
    return found.empty() ? nullptr : found.back();
}

void Gamer::tap(const Node* node) {
    ASSERT_TRUE(node);
    tap(findCentre(node));
}

void Gamer::tap(Vec2 stagePoint) {
    WindowInput::press(stagePoint);
    runFrame(FRAME);
    WindowInput::release(stagePoint);
    // Buttons take a second tap for one of a trembling finger.
    run(0.32f);
}

void Gamer::tapAtEdge(Vec2 distance) {
    const Size screen = director().getVisibleSize();
    const Vec2 corner{distance.x < 0 ? screen.width : 0, distance.y < 0 ? screen.height : 0};
    tap(director().getVisibleOrigin() + corner + distance);
}

void Gamer::carry(Vec2 from, Vec2 to) {
    WindowInput::press(from);
    run(0.2f);
    WindowInput::move(to);
    run(0.1f);
    WindowInput::release(to);
    run(0.1f);
}
void Gamer::hold(Vec2 stagePoint, float seconds) {
    WindowInput::press(stagePoint);
    run(seconds);
    WindowInput::release(stagePoint);
    run(0.1f);
}

bool Gamer::tapText(const std::string& words) {
    const Node* label = findText(words);
    if (label) tap(label);
    return label != nullptr;
}

bool Gamer::tapTextKey(const char* key) {
    return tapText(text(key));
}

void Gamer::type(EditBox* box, const std::string& words) {
    tap(box);
    ASSERT_TRUE(box->isOpen());
    WindowInput::typeBackspace(static_cast<int>(box->getText().size()));
    WindowInput::typeText(words);
    WindowInput::pressReturn();
    run(0.1f);
    ASSERT_EQ(box->getText(), words);
}

void Gamer::pressBackKey() {
    WindowInput::pressBackKey();
    run(0.4f);
}

void Gamer::stayAway(int seconds) {
    _game.applicationDidEnterBackground();
    Clock::setForTest(Clock::getMilliseconds() + seconds * int64_t{1000});
    _game.applicationWillEnterForeground();
}

std::string Gamer::post(const std::string& path, const std::string& body) const {
    bool done = false;
    std::string answer;
    Http::send({.method = "POST", .address = _address + path, .body = body}, [&](const HttpResponse& response) {
        EXPECT_TRUE(response.success) << response.code << response.body;
        answer = response.body;
        done = true;
    });
    while (!done) {
        runFrame(0);
        std::this_thread::sleep_for(PAUSE);
    }
    return answer;
}

void Gamer::saveScreenshot(const std::string& name) const {
    if (std::getenv("ROAD_TIMES")) std::printf("        %s\n", name.c_str());
    const char* folder = std::getenv("ROAD_PICTURES");
    if (!folder) return;
    director().setDrawing(true);
    director().saveScreenshot(std::string(folder) + "/" + name + ".png");
}

void Gamer::film(const std::string& name, float seconds) {
    constexpr int FRAMES_A_PICTURE = 4;
    if (!std::getenv("ROAD_PICTURES")) {
        run(seconds);
        return;
    }
    auto next = std::chrono::steady_clock::now();
    for (int frame = 0; static_cast<float>(frame) * FRAME < seconds; ++frame) {
        runFrame(FRAME);
        if (frame % FRAMES_A_PICTURE == 0)
            saveScreenshot(name + " " + std::to_string(1000 + frame / FRAMES_A_PICTURE).substr(1));
        std::this_thread::sleep_until(next += std::chrono::microseconds(1'000'000 / 60));
    }
}

}  // namespace game
