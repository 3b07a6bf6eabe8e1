/*
 * Carries the game's requests to static methods of the Java activity. A call passes from a
 * JNIManager method to its C-linkage function and on to `call`, which finds the Java method by its
 * name and a signature built from the C++ types, converts the arguments, makes the call and turns
 * the answer back into a C++ value. A missing method or a Java exception leaves the default answer
 * in place, so callers get no separate sign of failure. The only state held here is three texts,
 * kept once Java has given a non-empty answer.
 */
#include "platform/JNIManager.h"

#include <type_traits>

#include "engine/platform/Java.h"

namespace game::JNI {
namespace {

using engine::Java;
using engine::JavaMethod;

// In the slashed form that JNI uses for class names. `startJava` looks up the same class, and the
// exported callbacks carry its name in theirs, so a renamed class has to be changed in all these
// places.
constexpr const char* ACTIVITY = "com/vandrell/games/RVK/RVK";
// Room asked for in the local frame. The largest request, `requestMarket`, passes three texts, so
// this leaves plenty to spare.
constexpr int LOCAL_REFERENCES = 16;

// Takes the place of `void`, of which no variable can be made: `call` can then declare and return
// its result in the same way for commands.
struct Nothing {};

// Every type not named here counts as a text. Another kind of argument, such as a float, needs a
// line of its own here and a matching `toJava`.
template <class Type>
std::string getSignature() {
    if constexpr (std::is_same_v<Type, Nothing>) return "V";
    if constexpr (std::is_same_v<Type, bool>) return "Z";
    if constexpr (std::is_same_v<Type, int>) return "I";
    return "Ljava/lang/String;";
}

// A `jvalue` is a union, and Java reads the member that the signature names: "I" goes with `.i`, a
// text with `.l`. The unused environment lets `call` treat both overloads alike.
jvalue toJava(JNIEnv*, int number) {
    return {.i = number};
}

jvalue toJava(JNIEnv* env, const std::string& text) {
    return {.l = Java::toJava(env, text)};
}

// Calls the activity's static method of this name; its Java types follow from ours. Without such a method, or when it
// throws, a text is empty and a question is answered with true.
template <class Result, class... Arguments>
Result call(const char* name, const Arguments&... arguments) {
    // Built once for each combination of types; the name has no part in it. An int and a text
    // without a result give "(ILjava/lang/String;)V". The empty string that starts the fold lets a
    // call without arguments come out as "()V".
    static const std::string signature =
        "(" + (std::string() + ... + getSignature<Arguments>()) + ")" + getSignature<Result>();
    Result result{};
    // Set before the lookup, so that a missing method and an exception both leave a question at
    // true.
    if constexpr (std::is_same_v<Result, bool>) result = true;
    const JavaMethod method = Java::findStaticMethod(ACTIVITY, name, signature.c_str());
    if (!method) return result;

    JNIEnv* env = method.env;
    // References made from here on are released together by `PopLocalFrame`. Without the frame
    // they could pile up for as long as the thread stays in native code. Between the two calls
    // there must be no early return.
    env->PushLocalFrame(LOCAL_REFERENCES);
    // The extra empty value keeps the array from having no elements, which C++ does not allow.
    // Java reads only as many values as the signature has parameters.
    const jvalue values[] = {toJava(env, arguments)..., jvalue{}};
    if constexpr (std::is_same_v<Result, std::string>) {
        const auto text = static_cast<jstring>(env->CallStaticObjectMethodA(method.owner, method.id, values));
        // The exception has to be cleared first, since JNI forbids most calls while one is
        // pending. The text is copied into a C++ string before the frame, and the reference with
        // it, goes away.
        if (!Java::clearException(env, name)) result = Java::fromJava(env, text);
    } else if constexpr (std::is_same_v<Result, bool>) {
        const jboolean answer = env->CallStaticBooleanMethodA(method.owner, method.id, values);
        if (!Java::clearException(env, name)) result = answer != JNI_FALSE;
    } else {
        env->CallStaticVoidMethodA(method.owner, method.id, values);
        Java::clearException(env, name);
    }
    // Null, because no reference has to outlive the frame: the result is a C++ value by now.
    env->PopLocalFrame(nullptr);
    return result;
}

// For what stays the same while the program runs and goes out with every request.
std::string askOnce(std::string& known, const char* name) {
    // An empty answer is not kept, so after a failed call the next one asks Java again. Once a
    // text has come, Java is no longer asked.
    if (known.empty()) known = call<std::string>(name);
    return known;
}

}  // namespace

// The bridge proper has C linkage; the class below hands its calls on to it.
extern "C" {

// An empty result can also mean that the Java method was missing or threw; the caller cannot tell
// these cases apart.
std::string encryptionJNI(const std::string& text, const std::string& key) {
    return call<std::string>("encryption", text, key);
}

std::string decryptionJNI(const std::string& text, const std::string& key) {
    return call<std::string>("decryption", text, key);
}

std::string getDeviceKeyJNI() {
    static std::string known;
    return askOnce(known, "getDeviceKey");
}

// Asked anew each time, unlike the device key, so a key that changes while the program runs is
// noticed.
std::string getPushKeyJNI() {
    return call<std::string>("getPushKey");
}

std::string getCurVersionJNI() {
    static std::string known;
    return askOnce(known, "getCurVersion");
}

std::string getMarketTypeJNI() {
    static std::string known;
    return askOnce(known, "getMarketType");
}

bool checkMemoryJNI(int megabytes) {
    return call<bool>("checkMemory", megabytes);
}

// True is also the answer when Java could not be asked, so it does not prove that the app is
// there.
bool isInstalledAppJNI(const std::string& id) {
    return call<bool>("isInstalledApp", id);
}

void openURLJNI(const std::string& address) {
    call<Nothing>("openURL", address);
}

void showWebViewJNI(const std::string& address) {
    call<Nothing>("showWebView", address);
}

void removeWebViewJNI() {
    call<Nothing>("removeWebView");
}

void requestNewVersionJNI() {
    call<Nothing>("requestNewVersion");
}

void requestReviewJNI() {
    call<Nothing>("requestReview");
}

void requestProductInfoJNI(const std::string& products) {
    call<Nothing>("requestProductInfo", products);
}

// The order of the arguments has to be that of the Java method. Swapping a number with a text
// changes the signature and the method is not found, but two swapped texts go through unnoticed.
void requestMarketJNI(int recordNo, const std::string& deviceKey, int userNo, const std::string& secretToken,
                      const std::string& productId, int flag) {
    call<Nothing>("requestMarket", recordNo, deviceKey, userNo, secretToken, productId, flag);
}

void showFacebookLoginJNI() {
    call<Nothing>("showFacebookLogin");
}

// An int rather than a bool, which makes the signature "(I)V"; a bool would look for "(Z)V".
void showGPGSLoginJNI(int byPlayer) {
    call<Nothing>("showGPGSLogin", byPlayer);
}

// The answer brings the number back, and `KakaoNativeExtension::onAnswer` uses it to drop answers
// to earlier requests.
void requestKakaoJNI(int request, const std::string& what) {
    call<Nothing>("requestKakao", request, what);
}

void showGPGSAchievementJNI() {
    call<Nothing>("showGPGSAchievement");
}

void releaseGPGSAchievementJNI(const std::string& id) {
    call<Nothing>("releaseGPGSAchievement", id);
}

void shareBadgeJNI(int badgeNo, const std::string& name) {
    call<Nothing>("shareBadge", badgeNo, name);
}

void shareMyCodeJNI(const std::string& picture, const std::string& code) {
    call<Nothing>("shareMyCode", picture, code);
}

void closeAllSessionJNI() {
    call<Nothing>("closeAllSession");
}

}  // extern "C"

std::string JNIManager::encrypt(const std::string& text, const std::string& key) {
    return encryptionJNI(text, key);
}

std::string JNIManager::decrypt(const std::string& text, const std::string& key) {
    return decryptionJNI(text, key);
}

std::string JNIManager::getDeviceKey() {
    return getDeviceKeyJNI();
}

std::string JNIManager::getPushKey() {
    return getPushKeyJNI();
}

// The Java method behind this one is called `getCurVersion`; its answer is kept after the first
// success.
std::string JNIManager::getAppVersion() {
    return getCurVersionJNI();
}

std::string JNIManager::getMarketType() {
    return getMarketTypeJNI();
}

bool JNIManager::checkMemory(int megabytes) {
    return checkMemoryJNI(megabytes);
}

bool JNIManager::isAppInstalled(const std::string& id) {
    return isInstalledAppJNI(id);
}

void JNIManager::openURL(const std::string& address) {
    openURLJNI(address);
}

void JNIManager::showWebView(const std::string& address) {
    showWebViewJNI(address);
}

void JNIManager::removeWebView() {
    removeWebViewJNI();
}

void JNIManager::requestNewVersion() {
    requestNewVersionJNI();
}

void JNIManager::requestReview() {
    requestReviewJNI();
}

void JNIManager::requestProductInfo(const std::string& products) {
    requestProductInfoJNI(products);
}

void JNIManager::requestMarket(int recordNo, const std::string& deviceKey, int userNo, const std::string& secretToken,
                               const std::string& productId, int flag) {
    requestMarketJNI(recordNo, deviceKey, userNo, secretToken, productId, flag);
}

void JNIManager::showFacebookLogin() {
    showFacebookLoginJNI();
}

void JNIManager::showGPGSLogin(int byPlayer) {
    showGPGSLoginJNI(byPlayer);
}

void JNIManager::requestKakao(int request, const std::string& what) {
    requestKakaoJNI(request, what);
}

void JNIManager::showGPGSAchievement() {
    showGPGSAchievementJNI();
}

void JNIManager::releaseGPGSAchievement(const std::string& id) {
    releaseGPGSAchievementJNI(id);
}

void JNIManager::shareBadge(int badgeNo, const std::string& name) {
    shareBadgeJNI(badgeNo, name);
}

void JNIManager::shareMyCode(const std::string& picture, const std::string& code) {
    shareMyCodeJNI(picture, code);
}

void JNIManager::closeAllSession() {
    closeAllSessionJNI();
}

}  // namespace game::JNI
