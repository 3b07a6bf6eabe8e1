#pragma once

#include <string>

#include "engine/base/Ref.h"
#include "lib/Game.h"

namespace game {

class LoginLayer;
struct Account;

// Hands the platforms' login results to the login screen, while there is one.
class LoginManager {
public:
    static LoginManager* getInstance();

    void setLayer(LoginLayer* layer);
    void removeLayer();

    // A login to Facebook has ended; the identifier is empty when it did not succeed.
    void didFinishFacebookLogin(const std::string& userId);
    void didFinishGPGSLogin(const std::string& userId);

    // Logs a player in for whom the account server has vouched elsewhere.
    void tryLogin(const Account& account);
    // Ends the login, as its close button does.
    void removeLoginLayer();

private:
    LoginManager() = default;

    RefPtr<LoginLayer> _layer;
};

}  // namespace game
