/*
 * Checks the bridge between C++ and Java against a real virtual machine. The suite's setup
 * compiles Sample.java with javac, starts the machine on the folder of classes and binds the C++
 * function tell to Sample, and the tests rely on that one start. Calls into Java look a static
 * method up by name and signature and then use the environment that came with it. Calls back from
 * Java go through the Director's queue, so their effect shows only after a step.
 */
#include "engine/platform/Java.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <thread>

#include "engine/base/Director.h"
#include "support/ChildProcess.h"

namespace engine {
namespace {

constexpr const char* TEXT_TO_TEXT = "(Ljava/lang/String;)Ljava/lang/String;";

// Only the function that tell posts writes these two. It runs inside the Director's step, on the
// thread that also reads them, so they need no lock.
std::vector<std::string> told;
std::thread::id toldOn;

// The text is converted before posting, because a jstring and its environment are valid only
// during this call and on this thread.
void tell(JNIEnv* env, jclass, jstring text, jboolean flag) {
    Director::getInstance()->post([text = Java::fromJava(env, text), flag] {
        told.push_back(text + (flag ? " yes" : " no"));
        toldOn = std::this_thread::get_id();
    });
}

// The machine can be started only once in a process.
class JavaTest : public testing::Test {
protected:
    // The first three checks need a process without a machine, so they must stay ahead of
    // startVirtualMachine.
    static void SetUpTestSuite() {
        EXPECT_FALSE(Java::isRunning());
        EXPECT_EQ(Java::getEnvironment(), nullptr);
        EXPECT_FALSE(Java::findStaticMethod("Sample", "reverse", TEXT_TO_TEXT)) << "without Java a call falls back";

        // The process number keeps test runs at the same time out of each other's folder.
        const std::string folder = testing::TempDir() + "java-test-" + std::to_string(getpid());
        ASSERT_EQ(runCommand({"javac", "-d", folder, getProjectPath("tests/java/Sample.java")}), 0);
        ASSERT_TRUE(Java::startVirtualMachine(folder));
        env = Java::getEnvironment();
        // The signature must match tell: a String and a boolean (Z) go in, nothing (V) comes back.
        const JNINativeMethod native{const_cast<char*>("tell"), const_cast<char*>("(Ljava/lang/String;Z)V"),
                                     reinterpret_cast<void*>(tell)};
        ASSERT_EQ(env->RegisterNatives(env->FindClass("Sample"), &native, 1), JNI_OK);
        // The folder can go now, since FindClass has already loaded Sample from it.
        std::filesystem::remove_all(folder);
    }

    // Uses the environment found with the method and not the fixture's env, because a JNIEnv
    // belongs to one thread and this also runs on others. The exception is cleared before the
    // result is read, as a result means nothing after a throw.
    static std::string call(const char* name, const std::string& text) {
        const JavaMethod method = Java::findStaticMethod("Sample", name, TEXT_TO_TEXT);
        const jstring argument = Java::toJava(method.env, text);
        const auto result = static_cast<jstring>(method.env->CallStaticObjectMethod(method.owner, method.id, argument));
        return Java::clearException(method.env, name) ? "thrown" : Java::fromJava(method.env, result);
    }

    static inline JNIEnv* env = nullptr;
};

TEST_F(JavaTest, EveryCharacterPassesBothWays) {
    EXPECT_EQ(call("reverse", "\xF0\x9F\x98\x80 한글 a"), "a 글한 \xF0\x9F\x98\x80");
    // The length is given because the text holds a zero byte, at which a plain literal would end.
    EXPECT_EQ(call("reverse", std::string("\0b", 2)), std::string("b\0", 2));
    EXPECT_EQ(call("reverse", ""), "");
    // ED A0 80 encodes half a surrogate pair and EA is a character cut short. Each becomes one
    // U+FFFD, and the reversal brings them to the front.
    EXPECT_EQ(call("reverse", "cut \xED\xA0\x80\xEA"), "\uFFFD\uFFFD tuc");

    const JavaMethod count = Java::findStaticMethod("Sample", "countUnits", "(Ljava/lang/String;)I");
    // Four bytes of UTF-8 become one surrogate pair, which Java counts as 2 units.
    EXPECT_EQ(env->CallStaticIntMethod(count.owner, count.id, Java::toJava(env, "\xF0\x9F\x98\x80")), 2);
    const JavaMethod cut = Java::findStaticMethod("Sample", "cutEmoji", "()Ljava/lang/String;");
    const auto half = static_cast<jstring>(env->CallStaticObjectMethod(cut.owner, cut.id));
    EXPECT_EQ(Java::fromJava(env, half), "a\uFFFD");
    EXPECT_EQ(Java::fromJava(env, nullptr), "");
}

TEST_F(JavaTest, FailuresLeaveNothingBehind) {
    // The second round would show a failed lookup that had changed what the next one finds.
    for (int i = 0; i < 2; ++i) {
        EXPECT_FALSE(Java::findStaticMethod("Missing", "reverse", TEXT_TO_TEXT));
        EXPECT_FALSE(Java::findStaticMethod("Sample", "missing", TEXT_TO_TEXT));
        EXPECT_FALSE(Java::findStaticMethod("Sample", "reverse", "()V"));
        EXPECT_FALSE(env->ExceptionCheck());
    }
    EXPECT_EQ(call("fail", "secret"), "thrown");
    EXPECT_EQ(call("reverse", "ab"), "ba");
}

TEST_F(JavaTest, WorksFromAndToOtherThreads) {
    // This thread was not started by Java, so the lookup has to supply an environment that is
    // valid on it.
    std::thread([] { EXPECT_EQ(call("reverse", "ab"), "ba"); }).join();

    const JavaMethod method = Java::findStaticMethod("Sample", "callBackFromAnotherThread", "()V");
    env->CallStaticVoidMethod(method.owner, method.id);
    EXPECT_FALSE(Java::clearException(env, "callBackFromAnotherThread"));
    EXPECT_TRUE(told.empty()) << "it waits for the next frame";
    Director::getInstance()->step(0);
    EXPECT_EQ(told, std::vector<std::string>{"안녕 \xF0\x9F\x98\x80 yes"});
    EXPECT_EQ(toldOn, std::this_thread::get_id());
}

}  // namespace
}  // namespace engine
