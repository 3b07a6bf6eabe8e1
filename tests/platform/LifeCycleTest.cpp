/*
 * Calls the AppDelegate's entry points for launching, pausing and coming back, and checks their
 * effect on the connection, a running battle, the sound, the settings and the stage. A pause is a
 * call for the background followed by one for the foreground, with the test clock moved between
 * them where its length matters. What happens depends on the roles in the shared screens() list,
 * which the tests fill with empty screens. The store, the settings and the battle data are shared
 * as well, so the tests put them into a known state themselves.
 */
#include "core/Doors.h"
#include "core/Screens.h"
#include "core/ServerAddresses.h"
#include "core/SoundManager.h"
#include "core/Store.h"
#include "engine/audio/Audio.h"
#include "engine/render/SpriteFrame.h"
#include "net/Peer.h"
#include "platform/AppDelegate.h"
#include "support/RunUntil.h"
#include "support/game/BattleSetup.h"
#include "support/game/GameTest.h"

namespace game {
namespace {

// Has a role and nothing else, as the roles are what these tests vary. The autorelease() in the
// constructor lets open() create screens with a plain new and never delete them.
class OpenScreen : public Screen {
public:
    explicit OpenScreen(ScreenRole role) : _role(role) { autorelease(); }
    ScreenRole getRole() const override { return _role; }

private:
    ScreenRole _role;
};

class LifeCycleTest : public GameTest {
protected:
    using Roles = std::vector<ScreenRole>;

    // The purchase mark and the battle live in shared objects that outlast a test, so they are
    // reset for the next one.
    void TearDown() override {
        store().isBuying = false;
        BattleManager::getInstance()->removeBattleData();
        GameTest::TearDown();
    }

    // Replaces the whole list, keeping the order given. An empty list leaves no screen at all.
    static void open(const Roles& roles) {
        screens().clear();
        for (const ScreenRole role : roles) screens().add(new OpenScreen(role));
    }
    static Settings* settings() { return Settings::getInstance(); }

    AppDelegate game;
};

TEST_F(LifeCycleTest, TheLengthOfThePauseDecidesAboutTheConnection) {
    // STAYS keeps the connection open. CLOSES and REOPENS both end it, but only REOPENS also sets
    // the network's mark to connect again.
    enum Outcome { STAYS, CLOSES, REOPENS };
    using enum ScreenRole;
    // In the village, 20 seconds are still harmless, 21 end the connection and bring it back, and
    // at 120 it stays closed. A clock that went backwards counts as harmless. After 60 seconds a
    // dungeon lobby, a room or a battle closes the connection for good, wherever it is in the
    // list, while the title alone leaves it untouched.
    const struct {
        int seconds;
        Roles roles;
        Outcome outcome;
        // Goes into store().isBuying: during a purchase even 600 seconds do not end the
        // connection.
        bool ignored = false;
    } cases[] = {
        {20, {Village}, STAYS},
        {21, {Village}, REOPENS},
        {119, {Other, CharacterSelect}, REOPENS},
        {120, {Village}, CLOSES},
        {-5, {Village}, STAYS},
        {60, {Village, DungeonLobby}, CLOSES},
        {60, {Room, Village}, CLOSES},
        {60, {Village, ArenaRoom}, REOPENS},
        {60, {BattleScene, Battle}, CLOSES},
        {60, {Village, Other}, REOPENS},
        {60, {Title}, STAYS},
        {600, {Village}, STAYS, true},
    };
    const engine::Peer server;
    serverAddresses().game = server.getAddress();
    for (const auto& c : cases) {
        SCOPED_TRACE(std::to_string(c.seconds) + " seconds, first role " + std::to_string(int(c.roles[0])));
        network()->connect();
        // Holding a reference keeps the client alive to be asked about its state after the network
        // may have let go of it.
        const RefPtr<SocketIoClient> client = network()->getClient();
        // What its end leads to is no matter here.
        client->mute();
        ASSERT_TRUE(engine::runUntil([&] { return client->isOpen(); }));

        open(c.roles);
        store().isBuying = c.ignored;
        Clock::setForTest(START_TIME);
        game.applicationDidEnterBackground();
        EXPECT_FALSE(director()->isAnimating());
        // The clock counts milliseconds, so 21 seconds add 21000.
        Clock::setForTest(START_TIME + c.seconds * int64_t{1000});
        game.applicationWillEnterForeground();
        EXPECT_TRUE(director()->isAnimating());

        // Read before time goes on, so this is what coming to the foreground decided by itself.
        EXPECT_EQ(network()->reopens(), c.outcome == REOPENS);
        // Coming back ends the exception for a purchase, also in the row that had set it, so it
        // covers one pause only.
        EXPECT_FALSE(store().isBuying);
        run(0.1f);
        EXPECT_EQ(client->isOpen(), c.outcome == STAYS);
        // The mark would otherwise carry over into the next row.
        network()->setReopens(false);
    }
}

TEST_F(LifeCycleTest, OnlyAScreenOfTheGameCountsThePause) {
    // The 7 is a marker: it is still there if going to the background wrote no time.
    settings()->setInt("currentTimeForBattle", 7);
    open({ScreenRole::Title});
    game.applicationDidEnterBackground();
    EXPECT_EQ(settings()->getInt("currentTimeForBattle"), 7);

    // Without any screen, the purchase that is under way is not over.
    open({});
    store().isBuying = true;
    game.applicationWillEnterForeground();
    EXPECT_TRUE(store().isBuying);

    // One screen of the game in the list is enough, even behind the title.
    open({ScreenRole::Title, ScreenRole::Village});
    game.applicationDidEnterBackground();
    // Opening the file again reads the values from disk, which shows that the time was saved and
    // not just kept in memory.
    settings()->open((folder / "settings").string());
    // The setting holds seconds, the clock milliseconds.
    EXPECT_EQ(settings()->getInt("currentTimeForBattle"), START_TIME / 1000);
}

TEST_F(LifeCycleTest, TheOwnerOfABattleHandsItOver) {
    using enum ScreenRole;
    // The request needs everything at once: both battle screens, a running battle and being its
    // owner. Each of the later rows lacks at least one of these.
    const struct {
        Roles roles;
        bool inBattle, isOwner, sends;
    } cases[] = {
        {{BattleScene, Battle}, true, true, true}, {{BattleScene, Battle}, true, false, false},
        {{Village, Battle}, true, true, false},    {{BattleScene}, true, true, false},
        {{Battle}, false, false, false},
    };
    for (const auto& c : cases) {
        open(c.roles);
        // The battle of the row before would otherwise still count in the row without one.
        BattleManager::getInstance()->removeBattleData();
        if (c.inBattle) BattleSetup{.players = {{}, {}}, .owner = c.isOwner ? 0 : 1}.start();
        sent.clear();
        game.applicationDidEnterBackground();
        game.applicationWillEnterForeground();
        // Stops the test on a wrong count, as the checks below read the last request.
        ASSERT_EQ(sent.size(), c.sends ? 1u : 0u);
        if (!c.sends) continue;
        EXPECT_EQ(lastKey(), "giveupOwner");
        EXPECT_EQ(lastRequest()["roomNo"].asInt(), 7);
    }
}

TEST_F(LifeCycleTest, MusicPausesAndComesBackIfThePlayerWantsIt) {
    const Audio& audio = *Audio::getInstance();
    SoundManager::playSound(CHANNEL_BGM, "bgm_world.mp3", true);
    const int effect = SoundManager::playSoundWithPitch(CHANNEL_EFFECT, "fx_alim.mp3", true, 1, 0, 1);
    // The second round switches the music off first. The volumes come back to 1 in both rounds,
    // but the music plays again only in the first, and the effect in neither.
    for (const bool wanted : {true, false}) {
        if (!wanted) SoundManager::toggleMusic();
        game.applicationDidEnterBackground();
        EXPECT_FALSE(audio.isMusicPlaying());
        EXPECT_EQ(audio.getMusicVolume(), 0);
        game.applicationWillEnterForeground();
        EXPECT_EQ(audio.isMusicPlaying(), wanted);
        EXPECT_FALSE(audio.isEffectPlaying(effect));
        EXPECT_EQ(audio.getMusicVolume(), 1);
        EXPECT_EQ(audio.getEffectsVolume(), 1);
    }
    // Switches the music on again, undoing the toggle of the second round.
    SoundManager::toggleMusic();
    SoundManager::release();
}

TEST_F(LifeCycleTest, TheFirstRunSetsTheDays) {
    // Any year below 1900 counts as a first run, so 1899 is replaced and 1900 is kept.
    const std::tuple<int, bool> cases[] = {{INT_MIN, true}, {1899, true}, {1900, false}, {2026, false}};
    for (const auto& [year, first] : cases) {
        settings()->setInt("webViewYear", year);
        // The 12 and the 7 are markers: a first run turns them into 1 and 0, a later one leaves
        // them alone. They are set anew in each round because a launch may have replaced them.
        settings()->setInt("webViewMonth", 12);
        settings()->setInt("currentTimeForBattle", 7);
        ASSERT_TRUE(game.applicationDidFinishLaunching());
        EXPECT_EQ(settings()->getInt("webViewYear"), first ? 1900 : year);
        EXPECT_EQ(settings()->getInt("webViewMonth"), first ? 1 : 12);
        EXPECT_EQ(settings()->getInt("currentTimeForBattle"), first ? 0 : 7);
    }
}

TEST_F(LifeCycleTest, LaunchingPreparesTheStage) {
    ASSERT_TRUE(game.applicationDidFinishLaunching());
    step();
    const std::vector<std::string>& paths = Files::getInstance()->getSearchPaths();
    EXPECT_EQ(paths.size(), 26u);
    EXPECT_EQ(paths.front(), "images");
    EXPECT_EQ(paths.back(), "sound");
    EXPECT_EQ(director()->getContentScaleFactor(), 2);
    EXPECT_TRUE(findPicture("notification_bg.png"));
    EXPECT_NE(doors().title(""), nullptr);

    // Above every scene, unseen, and with what hangs on it.
    Node* overlay = director()->getNotificationNode();
    ASSERT_TRUE(overlay);
    EXPECT_EQ(overlay->getTag(), 1024);
    EXPECT_EQ(overlay->getOpacity(), 0);
    // The child gets the tag 5, by which it is found again after the change of scene. This shows
    // that the overlay is neither replaced nor emptied.
    overlay->addChild(Node::create(), 0, 5);
    showScene(Scene::create());
    EXPECT_TRUE(director()->getNotificationNode()->findChild(5));
}

}  // namespace
}  // namespace game
