#pragma once

#include <string>

#include "engine/net/Http.h"
#include "engine/text/Label.h"
#include "toolkit/MainScreen.h"

namespace game {

class DeveloperMenu;

// The title: it settles on a server, shows its news, checks the app's version and opens the login.
class TitleScene : public MainScreen<TitleScene> {
public:
    // Begins with what went wrong before, if anything did.
    bool init(const std::string& errorMessage = {});

    ScreenRole getRole() const override { return ScreenRole::Title; }
    bool onTouchBegan(Touch* touch) override;
    void onTouchEnded(Touch* touch) override;
    void onTouchCancelled(Touch* touch) override;

protected:
    void build() override;

private:
    enum class HeldLabel { None, Patch, Credit };

    void makeUi();
    void makeLabels(Node* layer);
    void refreshPatchLabel();
    void showServerChoice();
    void makeConnectingLabel(const std::string& message);
    void removeConnectingLabel();
    void openLogin();
    void setTouchable(bool enabled);

    void onServerChosen(int serverNo);
    static void setServerAddresses(int serverNo);
    void requestVandrellNotice();
    void onNotice(const HttpResponse& response);
    void requestCheckVersion();
    void onVersion(const HttpResponse& response);
    void checkVersion(const std::string& required, const std::string& message);

    // Shows a failure that only a new start can mend.
    void showFailure(const std::string& message);

    void checkLongPress();
    void resetHeldLabel();

    std::string _errorMessage;
    Node* _titleLayer = nullptr;
    Label* _touchLabel = nullptr;
    Label* _patchLabel = nullptr;
    Label* _creditLabel = nullptr;
    DeveloperMenu* _developerMenu = nullptr;  // in developers' builds
    int _unreadNotices = 0;
    bool _isLoginDue = false;  // once they are read
    HeldLabel _held = HeldLabel::None;
    float _holdTime = 0;
};

}  // namespace game
