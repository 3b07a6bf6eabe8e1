#pragma once

#include <string>

namespace game::JNI {

// What the game asks of the device, the store and the outside platforms, through static methods of the app's Java
// class. Where a method is missing, a text is empty, a question is answered with true, and a command does nothing.
class JNIManager {
public:
    static std::string encrypt(const std::string& text, const std::string& key);
    static std::string decrypt(const std::string& text, const std::string& key);

    static std::string getDeviceKey();
    static std::string getPushKey();
    static std::string getAppVersion();
    static std::string getMarketType();
    static bool checkMemory(int megabytes);
    static bool isAppInstalled(const std::string& id);

    static void openURL(const std::string& address);
    static void showWebView(const std::string& address);
    static void removeWebView();
    static void requestNewVersion();
    static void requestReview();

    // Asks the store for prices; `products` is a JSON array of product ids.
    static void requestProductInfo(const std::string& products);
    static void requestMarket(int recordNo, const std::string& deviceKey, int userNo, const std::string& secretToken,
                              const std::string& productId, int flag);

    static void showFacebookLogin();
    // Signs in to the play service: 1 when the player asked for it, 0 for the automatic sign-in.
    static void showGPGSLogin(int byPlayer);
    // Asks Kakao for "login", "token", "auth", "localUser" or "messageBlock"; the answer carries the request's number.
    static void requestKakao(int request, const std::string& what);
    static void showGPGSAchievement();
    static void releaseGPGSAchievement(const std::string& id);
    static void shareBadge(int badgeNo, const std::string& name);
    static void shareMyCode(const std::string& picture, const std::string& code);
    static void closeAllSession();

    // Whether the game runs on this device. Part of the bridge's interface, but without a task here.
    static bool isSupportDevice() { return true; }
    static std::string getDeviceModel() { return {}; }
    static void updateURL(const std::string&) {}
    static void didFinishFacebookLogin(const std::string&) {}
    static void didFinishGPGSLogin(const std::string&) {}
    static void sendReceipt(const std::string&, const std::string&, const std::string&, const std::string&,
                            const std::string&) {}
    static void CallToast() {}
    static void CallIntTest(int) {}
    static void CallFloatTest(float) {}
    static void CallBoolTest(bool) {}
    static void CallCharTest(const std::string&) {}
};

}  // namespace game::JNI
