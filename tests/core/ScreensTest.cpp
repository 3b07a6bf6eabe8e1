#include <climits>

#include "core/BackKeyStack.h"
#include "core/ChatWindow.h"
#include "core/Deployment.h"
#include "core/Doors.h"
#include "core/MessageKey.h"
#include "core/Screens.h"
#include "core/SoundManager.h"
#include "core/Store.h"
#include "engine/render/Sprite.h"
#include "engine/text/BitmapLabel.h"
#include "engine/text/Label.h"
#include "model/Player.h"
#include "support/game/GameTest.h"

namespace game {
namespace {

using ScreensTest = GameTest;

// Begins with touches set to true, so a false can only have come from a call to
// setVillageTouchable().
class PlainScreen : public Screen {
public:
    static PlainScreen* create(ScreenRole role = ScreenRole::Other) {
        auto* screen = make<PlainScreen>();
        screen->role = role;
        return screen;
    }
    ScreenRole getRole() const override { return role; }
    void setVillageTouchable(bool enabled) override { touches = enabled; }

    ScreenRole role = ScreenRole::Other;
    bool touches = true;
};

TEST_F(ScreensTest, KeepsScreensFromTheOldestToTheNewest) {
    PlainScreen *a = PlainScreen::create(), *b = PlainScreen::create(), *c = PlainScreen::create();
    EXPECT_EQ(screens().getRoot(), nullptr);
    EXPECT_EQ(screens().remove(a), 0);
    // The same screen may stand in the list twice: it now holds a, b, c, a.
    for (Screen* screen : {a, b, c, a}) screens().add(screen);
    EXPECT_EQ(screens().getRoot(), a);
    EXPECT_EQ(screens().getLast(), a);
    // The result is the number of screens left: four less one is 3, while the earlier call on the
    // empty list gave 0. The search goes from the oldest, so b becomes the root and the later a
    // stays last.
    EXPECT_EQ(screens().remove(a), 3);
    EXPECT_EQ(screens().getRoot(), b);
    EXPECT_EQ(screens().getLast(), a) << "only the first of its places is given up";

    // Who loses screens to a lost connection loses what their popups wanted of the back key, too.
    backKeyStack().add(b);
    screens().clear();
    EXPECT_EQ(screens().getLast(), nullptr);
    EXPECT_EQ(backKeyStack().getTop(), nullptr);
}

TEST_F(ScreensTest, TheBackKeyActsOnWhatCameLast) {
    Node *a = Node::create(), *b = Node::create();
    backKeyStack().add(a);
    backKeyStack().add(b);
    EXPECT_EQ(backKeyStack().getTop(), b);
    // getAll() lists the newest first, against the order of adding.
    EXPECT_EQ(backKeyStack().getAll(), (std::vector<RefPtr<Ref>>{b, a}));
    // Null must take nothing away. If it removed the top, the next line would find no b and the
    // result would look the same only by luck.
    backKeyStack().remove(nullptr);
    backKeyStack().remove(b);
    EXPECT_EQ(backKeyStack().getTop(), a);
    backKeyStack().clear();
}

TEST_F(ScreensTest, OnlyTheVillageIsSwitchedOff) {
    for (const ScreenRole role : {ScreenRole::Village, ScreenRole::DungeonLobby}) {
        PlainScreen* root = PlainScreen::create(role);
        screens().add(root);
        screens().setVillageTouchable(false);
        // The village's screen is told and turns to false. The lobby's screen keeps its initial
        // true, because the call is not passed on to it.
        EXPECT_EQ(root->touches, role != ScreenRole::Village);
        screens().remove(root);
    }
    // Both roots have been removed by now, so the call has to cope with an empty list.
    screens().setVillageTouchable(true);
}

// Appends a word for each recorded call to one string, so a single comparison covers the calls,
// their values, their order and their number.
class Chat : public ChatWindow {
public:
    static Chat* create() { return make<Chat>(); }
    void setAllVisible(bool visible) override { calls += visible ? "shown " : "hidden "; }
    void updateLocation(int preset) override { calls += "at " + std::to_string(preset) + " "; }
    void updateView(int mode) override { calls += "view " + std::to_string(mode) + " "; }
    void clearLines() override { calls += "empty"; }
    void showPublicChannel() override {}
    void pressCloseButton() override {}
    void addSystemLine(const std::string&) override {}

    std::string calls;
};

TEST_F(ScreensTest, OneChatStaysAboveAllScenes) {
    const auto callAll = [] {
        ChatWindow::show(false);
        ChatWindow::moveTo(3);
        ChatWindow::setView(2);
        ChatWindow::forgetLines();
    };
    // No window exists yet, so these four static calls must simply do nothing.
    callAll();
    doors().chatWindow = [] { return Chat::create(); };
    ChatWindow::open();
    ChatWindow* chat = ChatWindow::find();
    // A second open() must not add another window, which the count of 1 below confirms.
    ChatWindow::open();
    // The window hangs on the director's notification node rather than in the scene, so it keeps
    // running when the scene is replaced.
    showScene(Scene::create());
    EXPECT_EQ(director()->getNotificationNode()->getChildrenCount(), 1);
    EXPECT_TRUE(chat->isRunning());
    callAll();
    // The exact text also shows that neither open() nor the change of scene made a recorded call
    // of its own.
    EXPECT_EQ(static_cast<Chat*>(chat)->calls, "hidden at 3 view 2 empty");
    doors().chatWindow = nullptr;
}

TEST_F(ScreensTest, TheChatReturnsOnceNoScreenHidesIt) {
    // Asks for the chat to be hidden as soon as it is built, and never asks for it back; leaving
    // the stage has to do that.
    class Hiding : public Screen {
    public:
        static Hiding* create() { return make<Hiding>(); }
        void build() override { hideChat(); }
    };
    doors().chatWindow = [] { return Chat::create(); };
    ChatWindow::open();
    ChatWindow::show(true);
    auto& calls = static_cast<Chat*>(ChatWindow::find())->calls;
    // Runs the step and returns the last 7 characters of the record. "hidden " fills them exactly,
    // while "shown " has only 6, so the blank that ends the word before comes along: " shown ".
    // The record must hold at least 7 characters, or substr() throws.
    const auto afterwards = [&calls](const auto& act) {
        act();
        return calls.substr(calls.size() - 7);
    };
    // The test holds a reference to the outer screen because it is added again after its removal.
    // The inner one is used once and is left to its parent.
    const RefPtr<Hiding> outer(Hiding::create());
    Hiding* inner = Hiding::create();
    EXPECT_EQ(afterwards([&] { scene()->addChild(outer); }), "hidden ");
    EXPECT_EQ(afterwards([&] { scene()->addChild(inner); }), "hidden ");
    // The outer screen still hides the chat, so the end of the inner one must not bring it back.
    EXPECT_EQ(afterwards([&] { inner->removeFromParent(); }), "hidden ");
    EXPECT_EQ(afterwards([&] { outer->removeFromParent(); }), " shown ");
    EXPECT_EQ(afterwards([&] { scene()->addChild(outer); }), "hidden ") << "once more";
    // Even an explicit wish to show the chat has to wait while a screen hides it.
    EXPECT_EQ(afterwards([&] { ChatWindow::show(true); }), "hidden ");
    EXPECT_EQ(afterwards([&] { outer->removeFromParent(); }), " shown ");
    doors().chatWindow = nullptr;
}

TEST_F(ScreensTest, TurnsTheMessageKeyAround) {
    std::string key;
    // Fifty consecutive characters, all different, so that any misplaced one is noticed.
    for (char c = '0'; key.size() < 50; ++c) key += c;
    // The first 16 characters move behind those that follow them, and at most 48 are used. A key
    // of 17 gives its last character and then the first 16; a key of 50 gives characters 16 to 47,
    // then 0 to 15, and drops the last two. Up to 16 nothing changes.
    const std::pair<size_t, std::string> cases[] = {
        {0, ""},
        {7, key.substr(0, 7)},
        {16, key.substr(0, 16)},
        {17, key.substr(16, 1) + key.substr(0, 16)},
        {32, key.substr(16, 16) + key.substr(0, 16)},
        {50, key.substr(16, 32) + key.substr(0, 16)},
    };
    for (const auto& [length, turned] : cases) {
        messageKey().set(key.substr(0, length));
        EXPECT_EQ(messageKey().getTurned(), turned) << length;
    }
}

TEST_F(ScreensTest, SoundSwitchesOutliveTheProcess) {
    const bool before = SoundManager::isMusicOn();
    SoundManager::toggleMusic();
    EXPECT_EQ(SoundManager::isMusicOn(), !before);
    // Opens the settings file anew before reading, so the answer comes from what was written and
    // not from memory.
    const auto stored = [this] {
        Settings::getInstance()->open((folder / "settings").string());
        return Settings::getInstance()->getBool("isSndBgm", true);
    };
    EXPECT_EQ(stored(), !before);
    SoundManager::toggleMusic();
    EXPECT_EQ(stored(), before);
}

TEST_F(ScreensTest, ReadsPricesOfKnownProductsOnly) {
    const auto& prices = store().getPrices();
    const auto receive = [this](const char* json) { store().setPrices(JsonDocument::parse(json)); };
    // Text is taken as it is and the number 2.5 becomes "2.5", but a list counts as no price. The
    // unknown product "other" adds no entry, so the size stays at 9.
    receive(R"({"rvk_diamond_1":"₩1,100","rvk_diamond_2":2.5,"rvk_package_4":["x"],"other":"1"})");
    EXPECT_EQ(prices.at("rvk_diamond_1"), "₩1,100");
    EXPECT_EQ(prices.at("rvk_diamond_2"), "2.5");
    EXPECT_EQ(prices.at("rvk_diamond_3"), "");
    EXPECT_EQ(prices.at("rvk_package_4"), "");
    EXPECT_EQ(prices.size(), 9u);
    EXPECT_TRUE(store().hasPrices());
    // Whatever is not a JSON object leaves the earlier prices alone. An empty object, below, is a
    // valid answer and clears them.
    for (const char* useless : {"[1]", "\"text\"", "not json", ""}) receive(useless);
    EXPECT_EQ(prices.at("rvk_diamond_1"), "₩1,100");
    receive("{}");
    EXPECT_FALSE(store().hasPrices());
}

TEST_F(ScreensTest, RemembersRoomsAndBadges) {
    player().addClosedRoom(7);
    EXPECT_FALSE(!player().isClosed(7));
    EXPECT_TRUE(!player().isClosed(8));

    // Achievements count from 1 but the list from 0, so 1 reads entry 0 and 20 reads entry 19.
    // INT_MIN has to be turned away before 1 is subtracted, as that would overflow.
    EXPECT_EQ(Store::getAchievementId(1), Deployment::get("achievementIds")[0].asText());
    EXPECT_EQ(Store::getAchievementId(20), Deployment::get("achievementIds")[19].asText());
    for (const int none : {0, 21, -1, INT_MIN, INT_MAX}) EXPECT_EQ(Store::getAchievementId(none), "NOT_FOUND");
}

}  // namespace
}  // namespace game
