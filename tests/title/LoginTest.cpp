/*
 * Plays the way from the title to a made character as a player would: it shows layers and scenes,
 * taps texts, and reads what is on the screen. The server address is set to one where requests
 * fail, except in the notice test, which starts a small server of its own. Settings must be
 * written before the layer or scene is shown, because that is when a remembered login or the
 * server number is taken up. Callbacks count into local variables, which shows how often each
 * outcome was reported.
 */
#include "core/Deployment.h"
#include "core/GameSetup.h"
#include "core/Texts.h"
#include "developer/MapEditor.h"
#include "engine/control/EditBox.h"
#include "platform/JNIManager.h"
#include "support/ChildProcess.h"
#include "support/FindText.h"
#include "support/RunUntil.h"
#include "support/game/GameTest.h"
#include "title/CharacterCreateLayer.h"
#include "title/LoginLayer.h"
#include "title/LoginManager.h"
#include "title/RegistrationForm.h"
#include "title/ServerSelectLayer.h"
#include "title/TitleScene.h"
#include "toolkit/Alert.h"
#include "toolkit/BackKey.h"

namespace game {
namespace {

class LoginTest : public GameTest {
protected:
    // The stage is built after the base has set itself up, and the address is set before a test
    // shows its first layer, so no request can go elsewhere.
    void SetUp() override {
        GameTest::SetUp();
        setUpStage();
        // Nobody answers there.
        Deployment::setServer("http://127.0.0.1:1");
    }
    // The address is set on Deployment itself and not on the fixture, so it has to be put back or
    // later tests would inherit it.
    void TearDown() override {
        Deployment::setServer("");
        GameTest::TearDown();
    }
};

// Google's own sign-in may end while the remembered login is on its way; a second one would make that one invalid.
TEST_F(LoginTest, LetsOneLoginRunAtATime) {
    Settings::getInstance()->setInt("userNo", 7);
    Settings::getInstance()->setText("userId", "naru");
    const LoginLayer* login = show(LoginLayer::create());
    ASSERT_TRUE(findText(scene(), text("0534")));
    // The remembered login started when the layer was shown, so this second one must change
    // nothing: text 0534 stays, and the layer stays on the stage.
    LoginManager::getInstance()->didFinishGPGSLogin("google-1");
    EXPECT_TRUE(canRead(text("0534")));
    EXPECT_FALSE(canRead(text("0786")));
    EXPECT_TRUE(login->isRunning());
}

// With no remembered user the layer waits on text 0753 until an account is handed to the
// LoginManager from outside.
TEST_F(LoginTest, TakesAnAccountFromOutsideUntilItIsGivenUp) {
    int givenUp = 0;
    show(LoginLayer::create([&givenUp] { ++givenUp; }));
    EXPECT_TRUE(canRead(text("0753")));
    LoginManager* login = LoginManager::getInstance();
    login->tryLogin({.id = "naru", .accountNo = 7, .token = "at", .signature = "sig"});
    EXPECT_TRUE(canRead(text("0534")));

    login->removeLoginLayer();
    EXPECT_FALSE(scene()->findChild<LoginLayer>());
    // The layer is gone by now. Neither a second removal nor a late account may crash or report
    // again, so the count stays at 1.
    login->removeLoginLayer();
    login->tryLogin({.id = "naru"});
    EXPECT_EQ(givenUp, 1);
}

// Cut off unseen, it would never open the account again.
TEST_F(LoginTest, RefusesAPasswordThatIsTooLong) {
    int registered = 0;
    show(RegistrationForm::create([&registered](const Registration&) { ++registered; }, {}));
    // Tapping the caption opens its box, and the letters then go in one at a time, as from a
    // keyboard. A failed ASSERT leaves just this lambda, and the test goes on with the next field.
    const auto fillIn = [](const char* field, const std::string& words) {
        tap(findText(scene(), text(field)));
        ASSERT_TRUE(EditBox::getOpenBox());
        for (const char letter : words) EditBox::getOpenBox()->insertText({&letter, 1});
    };
    fillIn("0764", "naru");
    fillIn("0765", "naru@example.com");
    // Both password fields get the same 21 letters, so the refusal can't come from two entries
    // that differ.
    fillIn("0766", std::string(21, 'a'));
    fillIn("0767", std::string(21, 'a'));
    tap(findText(scene(), text("0001")));
    EXPECT_TRUE(canRead(text("0772")));
    EXPECT_EQ(registered, 0);
}

// A label held for half a second opens text 0115. If the system takes the touch away first, the
// time must stop counting.
TEST_F(LoginTest, ForgetsAHeldLabelWhenTheTouchIsTakenAway) {
    Settings::getInstance()->setInt("serverNo", 0);
    showScene(TitleScene::scene());
    auto* title = scene()->findChild<TitleScene>();
    ASSERT_TRUE(title);
    // The news can't be had; without its alert the title takes touches.
    ASSERT_TRUE(runUntil([&] { return title->findChild<Alert>() != nullptr; }));
    title->findChild<Alert>()->removeFromParent();
    const Node* patches = findText(scene(), "patch ver 0");
    ASSERT_TRUE(patches);
    // Presses the label for half a second, or has the touch cancelled after one frame and lets the
    // same time pass. It returns whether text 0115 has appeared.
    const auto hold = [&](bool cancelled) {
        finger().touchBegan(0, centreOf(patches));
        step();
        if (cancelled) finger().touchCancelled(0);
        run(0.5f);
        if (!cancelled) finger().touchEnded(0, centreOf(patches));
        return findText(scene(), text("0115")) != nullptr;
    };
    // The cancelled touch has to come first: a full hold leaves text 0115 on the screen, where the
    // next search would find it.
    EXPECT_FALSE(hold(true));
    EXPECT_TRUE(hold(false));
}

// The way into the game begins by itself once the login is open, and would sweep the rest away.
TEST_F(LoginTest, WaitsUntilAllNoticesHaveBeenRead) {
    // Answers each request with the same two notices and with the version given on the command
    // line. Port 0 lets the system pick a free port, which is printed once the server listens.
    constexpr const char* SERVER = R"(
        const notice = [{ cont: 'First' }, { cont: 'Second' }];
        const reply = JSON.stringify({ stat: 1, result: 1, notice, reqVersion: process.argv[1] });
        const server = require('node:http').createServer((request, response) => response.end(reply));
        server.listen(0, '127.0.0.1', () => console.log(server.address().port));
    )";
    // With -e there is no script file, so the app's version is process.argv[1] in the script.
    ChildProcess server({"node", "-e", SERVER, JNI::JNIManager::getAppVersion()});
    // Reading the line waits until the server is listening; a title shown earlier could ask too
    // soon.
    Deployment::setServer("http://127.0.0.1:" + server.readLine());
    Settings::getInstance()->setInt("serverNo", 0);
    showScene(TitleScene::scene());
    // The second notice lies on top of the first, so it is read and closed first.
    ASSERT_TRUE(runUntil([] { return canRead("Second"); }));
    press(Alert::BUTTON_1);
    ASSERT_TRUE(runUntil([] { return !canRead(text("0114")); }));
    EXPECT_TRUE(canRead("First"));
    // One notice is still open here, so the login has to wait; closing that one brings it.
    EXPECT_FALSE(findBelow<LoginLayer>(scene()));
    press(Alert::BUTTON_1);
    EXPECT_TRUE(findBelow<LoginLayer>(scene()));
}

#ifndef NDEBUG
// The shortcuts are tested in debug builds alone, as NDEBUG removes this test from the others.
TEST_F(LoginTest, OffersShortWaysToDevelopers) {
    Settings::getInstance()->setInt("serverNo", 0);
    Settings::getInstance()->setInt("patchVer", 1);
    showScene(TitleScene::scene());
    auto* title = scene()->findChild<TitleScene>();
    ASSERT_TRUE(runUntil([&] { return title->findChild<Alert>() != nullptr; }));
    title->findChild<Alert>()->removeFromParent();
    tap(findText(scene(), "MAP EDITOR"));
    EXPECT_TRUE(title->findChild<MapEditor>());
    handleBackKey();
    // The back key closes the editor and goes no further; the title below must not take the same
    // press as a wish to leave.
    EXPECT_FALSE(title->findChild<MapEditor>());
    EXPECT_FALSE(title->findChild<Alert>()) << "it asked whether to leave the game";

    // The version starts at 1. The first tap brings it to 0, and the second must leave it there
    // instead of going to -1.
    for (int i = 0; i < 2; ++i) {
        tap(findText(scene(), "PATCH -1"));
        EXPECT_TRUE(canRead("patch ver 0"));
    }
    tap(findText(scene(), "SERVER"));
    EXPECT_TRUE(title->findChild<ServerSelectLayer>());
}
#endif

// A popup that left before the reply would take the new character with it.
TEST_F(LoginTest, StaysUntilTheCharacterIsMade) {
    int closed = 0;
    int created = 0;
    // The reference keeps the popup alive after it has left the stage, so isRunning can still be
    // asked at the end.
    const RefPtr<CharacterCreateLayer> popup =
        CharacterCreateLayer::create({.onCreated = [&](const Character*) { ++created; }, .onClose = [&] { ++closed; }});
    show(popup.get());
    // The search finds the text inside the edit box, so the loop climbs through the parents to the
    // box itself. If there is none, it ends at null and the ASSERT stops the test.
    Node* box = findText(popup, text("0413"));
    while (box && !dynamic_cast<EditBox*>(box)) box = box->getParent();
    ASSERT_TRUE(box);
    static_cast<EditBox*>(box)->setText("가람");
    run(0.6f);
    tap(findText(popup, text("0001")));
    ASSERT_EQ(lastKey(), "createCharacter");
    // The request is on its way, so the back key must do nothing until the answer has come.
    handleBackKey();
    EXPECT_TRUE(popup->isRunning());
    answer("createCharacter", R"({"character": {"c_no": 5}})");
    // A made character is told through onCreated alone; the popup then leaves without calling
    // onClose.
    EXPECT_EQ(created, 1);
    EXPECT_EQ(closed, 0);
    EXPECT_FALSE(popup->isRunning());
}

}  // namespace
}  // namespace game
