// What the activity calls. It may do so on any of its threads; the game hears of it on its own.

#include "platform/JavaCallbacks.h"

#include <iterator>
#include <utility>

#include "core/JavaEvents.h"
#include "core/Store.h"
#include "engine/base/Director.h"
#include "engine/platform/Java.h"

namespace {

using engine::Java;
using game::JavaEvents;
using game::javaEvents;

using TextEvent = std::function<void(const std::string&)> JavaEvents::*;

// The event is a pointer to a member, so the handler is looked up when the posted task runs, not
// when Java calls. A handler set or removed in between is respected, and without one the event is
// dropped. The text travels by value because the task outlives this call.
void post(TextEvent event, std::string text) {
    engine::Director::getInstance()->post([event, text = std::move(text)] {
        if (javaEvents().*event) (javaEvents().*event)(text);
    });
}

}  // namespace

extern "C" {

// Java calls this when it loads the game as a library, and the return value tells it which JNI
// version the code needs. A program that starts Java itself goes through `startJava` instead.
JNIEXPORT jint JNICALL JNI_OnLoad(JavaVM* machine, void*) {
    Java::setVirtualMachine(machine);
    return JNI_VERSION_1_6;
}

// The name follows JNI's scheme of package, class and method, by which Java finds the function in
// a loaded library. The text is converted here because `env` and `prices` are valid only on this
// thread and during this call.
JNIEXPORT void JNICALL Java_com_vandrell_games_RVK_RVK_sendProductInfo(JNIEnv* env, jclass, jstring prices) {
    post(&JavaEvents::productInfo, Java::fromJava(env, prices));
}

// All five parameters are texts, so neither the compiler nor the signature notices a changed
// order; it has to agree with the Java declaration and with the fields of `StoreReceipt`.
JNIEXPORT void JNICALL Java_com_vandrell_games_RVK_RVK_sendReceipt(JNIEnv* env, jclass, jstring recordNo,
                                                                   jstring secretToken, jstring orderId,
                                                                   jstring message, jstring receipt) {
    game::StoreReceipt purchase{Java::fromJava(env, recordNo), Java::fromJava(env, secretToken),
                                Java::fromJava(env, orderId), Java::fromJava(env, message),
                                Java::fromJava(env, receipt)};
    engine::Director::getInstance()->post([purchase = std::move(purchase)] {
        if (javaEvents().receipt) javaEvents().receipt(purchase);
    });
}

JNIEXPORT void JNICALL Java_com_vandrell_games_RVK_RVK_didFinishFacebookLogin(JNIEnv* env, jclass, jstring userId) {
    post(&JavaEvents::facebookLogin, Java::fromJava(env, userId));
}

JNIEXPORT void JNICALL Java_com_vandrell_games_RVK_RVK_didFinishGPGSLogin(JNIEnv* env, jclass, jstring userId) {
    post(&JavaEvents::gpgsLogin, Java::fromJava(env, userId));
}

JNIEXPORT void JNICALL Java_com_vandrell_games_RVK_RVK_didAnswerKakao(JNIEnv* env, jclass, jstring answer) {
    post(&JavaEvents::kakaoAnswer, Java::fromJava(env, answer));
}

JNIEXPORT void JNICALL Java_com_vandrell_games_RVK_RVK_setIsIgnoreDisconnect(JNIEnv*, jclass, jboolean ignore) {
    // At once: between here and the return from the background there may be no further frame.
    game::store().isBuying = ignore != JNI_FALSE;
}

}  // extern "C"

namespace game {
namespace {

// The casts are needed because JNI declares these fields without const and as an untyped pointer.
// Nothing compares the signature with the function's real parameters, so the two must be matched
// by hand.
template <class Function>
JNINativeMethod makeNative(const char* name, const char* signature, Function* function) {
    return {const_cast<char*>(name), const_cast<char*>(signature), reinterpret_cast<void*>(function)};
}

}  // namespace

bool startJava(const std::string& classPath) {
    if (!Java::startVirtualMachine(classPath)) return false;
    JNIEnv* env = Java::getEnvironment();
    // A class that is not found leaves an exception pending, which must be cleared before the next
    // JNI call.
    const jclass activity = env->FindClass("com/vandrell/games/RVK/RVK");
    if (Java::clearException(env, "startJava")) return false;

    constexpr const char* TEXT = "(Ljava/lang/String;)V";
    constexpr const char* FIVE_TEXTS =
        "(Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;)V";
    // A new callback needs an entry here besides its exported function. The signature leaves out
    // the environment and the class, so a function taking one `jboolean` after them is "(Z)V".
    const JNINativeMethod natives[] = {
        makeNative("sendProductInfo", TEXT, Java_com_vandrell_games_RVK_RVK_sendProductInfo),
        makeNative("sendReceipt", FIVE_TEXTS, Java_com_vandrell_games_RVK_RVK_sendReceipt),
        makeNative("didFinishFacebookLogin", TEXT, Java_com_vandrell_games_RVK_RVK_didFinishFacebookLogin),
        makeNative("didFinishGPGSLogin", TEXT, Java_com_vandrell_games_RVK_RVK_didFinishGPGSLogin),
        makeNative("didAnswerKakao", TEXT, Java_com_vandrell_games_RVK_RVK_didAnswerKakao),
        makeNative("setIsIgnoreDisconnect", "(Z)V", Java_com_vandrell_games_RVK_RVK_setIsIgnoreDisconnect),
    };
    // Needed because these functions sit in the program itself, not in a library that Java has
    // loaded and would search. A name or signature that the class does not declare as native
    // raises an exception, and the start then counts as failed.
    env->RegisterNatives(activity, natives, static_cast<jint>(std::size(natives)));
    return !Java::clearException(env, "startJava");
}

}  // namespace game
