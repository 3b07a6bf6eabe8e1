/*
 * Passes the results of logins made elsewhere to whichever login layer is registered, and drops
 * them when there is none.
 */
#include "title/LoginManager.h"

#include "title/LoginLayer.h"

namespace game {

LoginManager* LoginManager::getInstance() {
    static auto* instance = new LoginManager();
    return instance;
}

void LoginManager::setLayer(LoginLayer* layer) {
    _layer = layer;
}
void LoginManager::removeLayer() {
    _layer = nullptr;
}

void LoginManager::didFinishFacebookLogin(const std::string& userId) {
    if (_layer && !userId.empty()) _layer->requestFacebookLogin(userId);
}

void LoginManager::didFinishGPGSLogin(const std::string& userId) {
    if (_layer && !userId.empty()) _layer->requestGPGSLogin(userId);
}

void LoginManager::tryLogin(const Account& account) {
    if (_layer) _layer->enter(account);
}

// The local reference keeps the layer alive until giveUp returns, although _layer is cleared on
// the way.
void LoginManager::removeLoginLayer() {
    // It forgets itself here when it leaves.
    if (const RefPtr<LoginLayer> layer = _layer) layer->giveUp();
}

}  // namespace game
