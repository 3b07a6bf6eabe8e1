#pragma once

#include <functional>
#include <string>

#include "engine/scene/Node.h"
#include "lib/Game.h"

namespace game {

struct KakaoLoginOptions {
    std::function<void()> onWait;  // the player has let the game use the account
    std::function<void(const std::string& userId)> onUser;
    std::function<void()> onFail;  // after `onWait`, and after the player was told why
};

// The way through a Kakao account: its login page, then whether the game may use it, then who the player is.
class KakaoLogin : public Node {
public:
    static KakaoLogin* create(KakaoLoginOptions options) { return make<KakaoLogin>(std::move(options)); }

    bool init(KakaoLoginOptions options);
    void start();
    void cancel();

    void onExit() override;
    void update(float dt) override;

private:
    void askWhetherAllowed();
    void askWho();
    void askForToken();
    // Ends the wait for the data, and says why in the system's own box.
    void fail(const std::string& message, const char* title);
    void fail();

    KakaoLoginOptions _options;
    float _seconds = 0;  // that the player has waited for the data
};

}  // namespace game
