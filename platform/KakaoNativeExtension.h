#pragma once

#include <functional>
#include <string>

namespace game {

class JsonView;

// The player as their Kakao account knows them.
struct KakaoLocalUser {
    static KakaoLocalUser* getInstance();

    std::string userId;
    std::string nickname;
    std::string hashedTalkUserId;
    std::string profileImageUrl;
    std::string countryIso;
    bool isMessageBlocked = false;
    bool isVerified = false;
};

// The player's Kakao account, through the Java side. One request at a time: a new one takes the place of the last.
class KakaoNativeExtension {
public:
    using OnComplete = std::function<void()>;
    using OnError = std::function<void(const std::string& status, const std::string& message)>;

    static KakaoNativeExtension* getInstance();

    // Shows Kakao's login page and keeps the "access_token" it gives. Whoever was logged in before is forgotten.
    void login(OnComplete onComplete, OnError onError);
    // Asks for another "access_token", for a login that gave none.
    void token(OnComplete onComplete, OnError onError);
    // Asks whether the player has let the game use their account.
    void auth(std::function<void(bool authorized)> onComplete, OnError onError);
    // Asks who the player is, and fills in `KakaoLocalUser`.
    void localUser(OnComplete onComplete, OnError onError);
    // Lets the player choose whether the game may send messages; Kakao keeps the choice.
    void showMessageBlockDialog(OnComplete onComplete, OnError onError);
    // Forgets the request that is under way.
    void cancel() { _onAnswer = nullptr; }

    // Hands in the Java side's answer, as JSON.
    void onAnswer(const std::string& json);

private:
    using OnAnswer = std::function<void(const JsonView& answer)>;

    void requestToken(const char* what, OnComplete onComplete, OnError onError);
    void request(const char* what, OnAnswer onAnswer, OnError onError);

    int _request = 0;
    OnAnswer _onAnswer;
    OnError _onError;
};

}  // namespace game
