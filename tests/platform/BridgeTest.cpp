/*
 * Runs the JNIManager calls against a real Java machine and checks what comes back, as a return
 * value or as an event. The suite's setup first tries the calls without Java, then moves the data
 * folder and the PATH to a temporary folder and starts the machine. Store and login answers come
 * later through the handlers in javaEvents(), so those tests wait with runUntil() or turn the
 * Director by hand. All tests share the one machine and folder, and the handlers are cleared after
 * each test.
 */
#include <gtest/gtest.h>
#include <sys/stat.h>

#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <thread>

#include "core/JavaEvents.h"
#include "core/Store.h"
#include "engine/base/Director.h"
#include "engine/platform/Java.h"
#include "platform/JNIManager.h"
#include "platform/JavaCallbacks.h"
#include "support/ChildProcess.h"
#include "support/RunUntil.h"

extern "C" {
void Java_com_vandrell_games_RVK_RVK_setIsIgnoreDisconnect(JNIEnv*, jclass, jboolean);
void Java_com_vandrell_games_RVK_RVK_sendReceipt(JNIEnv*, jclass, jstring, jstring, jstring, jstring, jstring);
}

namespace game {
namespace {

namespace fs = std::filesystem;
using JNI::JNIManager;

std::string read(const fs::path& path) {
    std::ifstream file(path);
    return {std::istreambuf_iterator<char>(file), {}};
}

// With the desktop's own activity, on a user's folder of its own. The Java machine starts once in a process.
class BridgeTest : public testing::Test {
protected:
    // The order matters: the answers without Java can only be seen before startJava(), and the
    // folder and environment are prepared before the machine starts.
    static void SetUpTestSuite() {
        // What the game gets where no Java is installed.
        EXPECT_EQ(JNIManager::encrypt("text", "key"), "");
        EXPECT_EQ(JNIManager::getMarketType(), "");
        EXPECT_TRUE(JNIManager::checkMemory(1 << 30));
        EXPECT_TRUE(JNIManager::isAppInstalled("any"));
        JNIManager::openURL("http://example.com");

        fs::create_directories(folder);
        setenv("XDG_DATA_HOME", folder.c_str(), 1);
        std::ofstream(folder / "xdg-open") << "#!/bin/sh\necho \"$#:$1\" > '" << opened.string() << "'\n";
        fs::permissions(folder / "xdg-open", fs::perms::owner_all);
        setenv("PATH", (folder.string() + ":" + std::getenv("PATH")).c_str(), 1);
        ASSERT_TRUE(startJava(std::getenv("GAME_JAVA_CLASSES")));
    }
    static void TearDownTestSuite() { fs::remove_all(folder); }
    // The handlers hold references to a test's local variables and must not be called once the
    // test is over.
    void TearDown() override { javaEvents() = {}; }

    // The process number keeps test runs at the same time out of each other's folders. It stands
    // before `opened`, which is built from it.
    static inline const fs::path folder = fs::temp_directory_path() / ("bridge-test-" + std::to_string(getpid()));
    static inline const fs::path opened = folder / "opened";
};

TEST_F(BridgeTest, CipherIsTheServers) {
    const std::string key = "0123456789abcdefghijklmnopqrstuv";
    const std::string text = "{\"msg\": \"안녕 \xF0\x9F\x98\x80\"}";
    const std::string sealed = JNIManager::encrypt(text, key);
    EXPECT_NE(sealed, JNIManager::encrypt(text, key)) << "each message has its own start value";
    EXPECT_EQ(JNIManager::decrypt(sealed, key), text);
    EXPECT_EQ(JNIManager::decrypt(sealed, "another key"), "");
    std::string damaged = sealed;
    // One character always really changes: 'A' becomes 'B' and anything else becomes 'A'.
    // Decrypting must then give the empty text, not garbled text.
    damaged[20] = damaged[20] == 'A' ? 'B' : 'A';
    for (const std::string& broken : {damaged, std::string("AAAA"), std::string("no base64!"), std::string()}) {
        EXPECT_EQ(JNIManager::decrypt(broken, key), "");
    }

    // The server takes the key's parts in their other order.
    const std::string script = "import('" + engine::getProjectPath("server/cipher.js") +
                               "').then(({ cipherKey, decipher, encipher }) => {" + "const key = cipherKey('" +
                               key.substr(16) + key.substr(0, 16) + "');" + "console.log(decipher('" + sealed +
                               "', key)); console.log(encipher('답', key)); });";
    // The key has 32 characters, so the script gets "ghijklmnopqrstuv" followed by
    // "0123456789abcdef". It prints two lines, first our message deciphered and then one of its
    // own for us to decrypt, and they must be read in that order.
    engine::ChildProcess server({"node", "-e", script});
    EXPECT_EQ(server.readLine(), text);
    EXPECT_EQ(JNIManager::decrypt(server.readLine(), key), "답");
}

TEST_F(BridgeTest, KnowsTheDevice) {
    const std::string key = JNIManager::getDeviceKey();
    EXPECT_EQ(key.size(), 36u);
    // The key is stored below XDG_DATA_HOME. The comparison is exact, so the file holds no line
    // break after it.
    EXPECT_EQ(read(folder / "rvk/device-key"), key);
    struct stat status {};
    ASSERT_EQ(stat((folder / "rvk/device-key").c_str(), &status), 0);
    // The mask drops the file type from the mode and leaves the permissions: the owner may read
    // and write, nobody else may do anything.
    EXPECT_EQ(status.st_mode & 0777, 0600u);

    EXPECT_EQ(JNIManager::getPushKey(), "");
    EXPECT_EQ(JNIManager::getAppVersion(), "1.0.0");
    EXPECT_EQ(JNIManager::getMarketType(), "GOOGLE");
    EXPECT_TRUE(JNIManager::checkMemory(1));
    // The same call gave true before Java was started, so this answer really comes from the Java
    // side.
    EXPECT_FALSE(JNIManager::checkMemory(1 << 30));
    EXPECT_FALSE(JNIManager::isAppInstalled("com.example.other"));
}

TEST_F(BridgeTest, OpensPagesWithoutAShell) {
    // In a shell, the semicolon, the quotes, $HOME and the ampersand of the first address would
    // split or change it. It has to arrive unchanged as a single argument.
    for (const std::string address :
         {"http://example.com/?a=1;b='$HOME'&c", "https://example.com", "market://details?id=x"}) {
        JNIManager::openURL(address);
        EXPECT_TRUE(engine::runUntil([&] { return read(opened) == "1:" + address + "\n"; })) << read(opened);
    }
    // The last address is still recorded here. Without removing it, the check at the end could not
    // tell whether something new was opened.
    fs::remove(opened);
    for (const char* address : {"file:///etc/passwd", "--help", "", "javascript:alert(1)", "not an address"}) {
        JNIManager::openURL(address);
    }
    // There is no event to wait for when nothing should happen, so a wrongly started opener gets a
    // moment to write its file.
    std::this_thread::sleep_for(std::chrono::milliseconds(100));
    EXPECT_FALSE(fs::exists(opened));
}

TEST_F(BridgeTest, AnswersComeOnTheMainThread) {
    std::vector<std::string> events;
    // The thread is taken when the lambda is made, which is on the test's own thread, and each
    // event is compared with it.
    const auto add = [&events, thread = std::this_thread::get_id()](const std::string& event) {
        EXPECT_EQ(std::this_thread::get_id(), thread);
        events.push_back(event);
    };
    javaEvents().productInfo = add;
    javaEvents().facebookLogin = add;
    javaEvents().gpgsLogin = add;
    // A receipt becomes one line of text like the other events, such as "12 token paid". Order and
    // receipt text must be both there or both missing.
    javaEvents().receipt = [&add](const StoreReceipt& receipt) {
        EXPECT_EQ(receipt.orderId.empty(), receipt.receipt.empty());
        add(receipt.recordNo + " " + receipt.secretToken + " " + receipt.message);
    };
    // Only the newest event is compared. This works because each request below expects a text that
    // differs from the one before.
    const auto answers = [&events](const std::string& event) {
        return engine::runUntil([&] { return !events.empty() && events.back() == event; });
    };

    JNIManager::requestProductInfo("[ \"rvk_diamond_1\", \"rvk_package_4\" ]\n");
    EXPECT_TRUE(answers("{\"rvk_diamond_1\": \"₩1,200\", \"rvk_package_4\": \"₩36,000\"}"));
    JNIManager::requestMarket(12, "device", 34, "token", "rvk_diamond_1", 0);
    EXPECT_TRUE(answers("12 token paid"));
    fs::create_directories(folder / "rvk");
    // The word in this file turns the store's answer from "paid" to "cancel". The folder is
    // created first, as this test may run without the others.
    std::ofstream(folder / "rvk/store") << "cancel\n";
    JNIManager::requestMarket(13, "device", 34, "token", "rvk_diamond_1", 0);
    EXPECT_TRUE(answers("13 token cancel"));
    JNIManager::showFacebookLogin();
    EXPECT_TRUE(answers("facebook-" + JNIManager::getDeviceKey()));
    JNIManager::showGPGSLogin(1);
    EXPECT_TRUE(answers("gpgs-" + JNIManager::getDeviceKey()));

    // The handlers go away before the answer to the next login can arrive, and the step must get
    // by without them.
    javaEvents() = {};
    JNIManager::showFacebookLogin();
    std::this_thread::sleep_for(std::chrono::milliseconds(50));
    Director::getInstance()->step(0);  // nobody listens
}

TEST_F(BridgeTest, TakesWhatAPhoneMayCallBesides) {
    for (const bool ignore : {true, false}) {
        // The native functions are called directly, as Java would call them. Their effect is
        // checked only after a step of the Director. Ending with false leaves the shared store as
        // it was.
        Java_com_vandrell_games_RVK_RVK_setIsIgnoreDisconnect(nullptr, nullptr, ignore);
        Director::getInstance()->step(0);
        EXPECT_EQ(store().isBuying, ignore);
    }

    std::optional<StoreReceipt> received;
    javaEvents().receipt = [&received](const StoreReceipt& receipt) { received = receipt; };
    JNIEnv* env = engine::Java::getEnvironment();
    const jstring recordNo = engine::Java::toJava(env, "7");
    Java_com_vandrell_games_RVK_RVK_sendReceipt(env, nullptr, recordNo, nullptr, nullptr, nullptr, nullptr);
    Director::getInstance()->step(0);
    // Reading an empty optional is undefined, so the test has to stop here if no receipt came.
    ASSERT_TRUE(received);
    EXPECT_EQ(received->recordNo, "7");
    EXPECT_EQ(received->orderId, "") << "null counts as the empty text";
}

}  // namespace
}  // namespace game
