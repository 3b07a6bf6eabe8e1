/*
 * Works the settings window by taps and checks what it stores, what it sends and which screen or
 * window follows. SetUp chooses a language and reloads the texts before the window is made, so
 * that its labels match the texts the tests search for. Some switches stay on the device while
 * others are sent on, and leaving goes through a review prompt or a question first.
 */
#include "core/Screens.h"
#include "core/SoundManager.h"
#include "core/Texts.h"
#include "engine/base/Director.h"
#include "social/ReviewPopupLayer.h"
#include "social/ShareCodeLayer.h"
#include "support/FindText.h"
#include "support/game/EmptyScreenTest.h"
#include "toolkit/Alert.h"
#include "toolkit/BackKey.h"
#include "village/NoticeLayer.h"
#include "village/SystemLayer.h"

namespace game {
namespace {

class SettingsTest : public EmptyScreenTest {
protected:
    static constexpr Vec2 NEWS_ALERTS{147, 211};
    static constexpr Vec2 MUSIC{271, 211};
    static constexpr Vec2 NEWS{157, 164};

    void SetUp() override {
        EmptyScreenTest::SetUp();
        settings()->setInt("langNo", 1);
        texts().reload();
        popup = SystemLayer::create();
        root->addChild(popup);
        run(1);
    }
    void TearDown() override {
        // The music switch outlives the window, so a test that turned it off must not leave it so.
        if (!SoundManager::isMusicOn()) SoundManager::toggleMusic();
        EmptyScreenTest::TearDown();
    }
    static Settings* settings() { return Settings::getInstance(); }
    template <class P>
    P* opened() const {
        return screens().getRoot()->template findChild<P>();
    }
    // True while the root has the role Other; leaving replaces it by a screen with the role
    // CharacterSelect.
    static bool isInVillage() { return screens().getRoot()->getRole() == ScreenRole::Other; }

    RefPtr<SystemLayer> popup;
};

TEST_F(SettingsTest, KeepsSwitchesAndTellsTheServer) {
    tap(NEWS_ALERTS);
    EXPECT_TRUE(settings()->getBool("notice"));
    // The key "pushOnOff" and the type "notice" are read as one word.
    EXPECT_EQ(lastKey() + lastRequest()["type"].asText(), "pushOnOffnotice");
    run(0.5f);
    tap(NEWS_ALERTS);
    EXPECT_FALSE(settings()->getBool("notice"));
    EXPECT_EQ(sent.size(), 2u);
    const bool hadMusic = SoundManager::isMusicOn();
    tap(MUSIC);
    EXPECT_NE(SoundManager::isMusicOn(), hadMusic);
    // The music is a matter of the device alone: the count stays at the two requests of the other
    // switch.
    EXPECT_EQ(sent.size(), 2u);
}

TEST_F(SettingsTest, AsksForOneReviewAVersionBeforeThePlayerLeaves) {
    const auto answerPrompt = [this](const char* key) {
        auto* prompt = opened<ReviewPopupLayer>();
        ASSERT_TRUE(prompt);
        // The back key must not dismiss the prompt, as its button is tapped right after. A failed
        // ASSERT_TRUE above leaves only this lambda, not the test.
        handleBackKey();
        tap(findText(prompt, text(key)));
        run(0.1f);
    };
    // The first wish to leave brings up the prompt, and answering it doesn't lead out: a second
    // later the player is still here.
    press(text("0127"), popup);
    answerPrompt("0824");
    EXPECT_FALSE(opened<ReviewPopupLayer>());
    EXPECT_TRUE(popup->isRunning());
    run(1);
    EXPECT_TRUE(isInVillage());

    // While the music fades nothing else can be done.
    tap(findText(popup, text("0127")));
    // Short enough for the music to be still fading. The prompt doesn't come again, and neither
    // the other button nor the back key opens an alert.
    run(0.05f);
    EXPECT_FALSE(opened<ReviewPopupLayer>());
    tap(findText(popup, text("0129")));
    handleBackKey();
    EXPECT_FALSE(opened<Alert>());
    EXPECT_TRUE(popup->isRunning());
    run(1);
    EXPECT_EQ(screens().getRoot()->getRole(), ScreenRole::CharacterSelect);
}

TEST_F(SettingsTest, LogsOutOnceThePlayerHasConfirmed) {
    settings()->setText("st", "token");
    settings()->setInt("serverNo", 1);
    press(text("0129"), popup);
    press(Alert::BUTTON_1);
    // The first button of the question declines, so the token is kept.
    EXPECT_EQ(settings()->getText("st"), "token");
    press(text("0129"), popup);
    confirm();
    EXPECT_EQ(settings()->getText("st"), "");
    // Logging out forgets the token but not the server.
    EXPECT_EQ(settings()->getInt("serverNo"), 1);
}

TEST_F(SettingsTest, WarnsAGuestWhoWouldLoseEverything) {
    // Each pair is the text of a button and that of the question it asks.
    constexpr std::pair<const char*, const char*> WAYS[] = {{"0129", "0136"}, {"0798", "0799"}};
    for (const auto& [way, question] : WAYS)
        for (const bool isGuest : {false, true}) {
            settings()->setBool("isGuest", isGuest);
            press(text(way), popup);
            EXPECT_TRUE(canRead(text(question)));
            // canRead() also finds part of a longer text, so the question is found in both cases
            // and only the warning below it tells guests apart.
            EXPECT_EQ(canRead(text(question) + "\n\n" + text("guestLogOut")), isGuest) << way;
            // Declining takes the question away; otherwise the next round couldn't reach the
            // button.
            press(Alert::BUTTON_1);
        }
}

TEST_F(SettingsTest, ForgetsServerAndLanguageToChooseAnew) {
    settings()->setText("st", "token");
    settings()->setInt("serverNo", 1);
    settings()->setInt("defulatDataVer", 7);
    press(text("0798"), popup);
    confirm();
    EXPECT_EQ(settings()->getText("st"), "");
    // Here -1 means that nothing is chosen. The data version goes back to 0 along with it.
    EXPECT_EQ(settings()->getInt("serverNo"), -1);
    EXPECT_EQ(settings()->getInt("langNo"), -1);
    EXPECT_EQ(settings()->getInt("defulatDataVer"), 0);
}

TEST_F(SettingsTest, ComesBackWhenTheNewsAreClosed) {
    tap(NEWS);
    ASSERT_TRUE(opened<NoticeLayer>());
    // The settings are only hidden while the news are open, not removed.
    EXPECT_FALSE(popup->isVisible());
    answer("getNoticeList", R"({"noticeList": [{"r_subject": "one"}]})");
    handleBackKey();
    EXPECT_FALSE(opened<NoticeLayer>());
    EXPECT_TRUE(popup->isVisible());

    press(text("0702"), popup);
    EXPECT_EQ(lastKey(), "getRecommendInfo");
    refuse("getRecommendInfo", "?");
    // The window waits for the answer, not for the press: a refusal leaves it closed.
    EXPECT_FALSE(opened<ShareCodeLayer>());
    answer("getRecommendInfo");
    EXPECT_TRUE(opened<ShareCodeLayer>());
}

}  // namespace
}  // namespace game
