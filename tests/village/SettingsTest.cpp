#include "core/Screens.h"
#include "core/SoundManager.h"
#include "core/Texts.h"
#include "engine/base/Director.h"
#include "social/ReviewPopUpLayer.h"
#include "social/ShareCodeLayer.h"
#include "support/FindText.h"
#include "support/game/GameTest.h"
#include "toolkit/Alert.h"
#include "toolkit/BackKey.h"
#include "village/NoticeLayer.h"
#include "village/SystemLayer.h"

namespace game {
namespace {

class SettingsTest : public GameTest {
protected:
    static constexpr Vec2 NEWS_ALERTS{147, 211};
    static constexpr Vec2 MUSIC{271, 211};
    static constexpr Vec2 NEWS{157, 164};

    void SetUp() override {
        GameTest::SetUp();
        settings()->setInt("langNo", 1);
        texts().reload();
        root = show(EmptyScreen::create());
        popup = SystemLayer::create();
        root->addChild(popup);
        run(1);
    }
    void TearDown() override {
        if (!SoundManager::isMusicOn()) SoundManager::toggleMusic();
        GameTest::TearDown();
    }
    static Settings* settings() { return Settings::getInstance(); }
    void tapText(const char* key) const {
        run(0.5f);
        const Label* label = findText(popup, text(key));
        ASSERT_TRUE(label) << key;
        tap(label);
        run(0.5f);
    }
    template <class P>
    P* opened() const {
        return screens().getRoot()->template findChild<P>();
    }
    void answerQuestion(int button) const {
        Alert* question = opened<Alert>();
        ASSERT_TRUE(question);
        run(0.5f);
        tap(question->findChild<NinePatch>()->findChild(button));
        run(0.5f);
    }
    static bool isInVillage() { return screens().getRoot()->getRole() == ScreenRole::Other; }

    Screen* root = nullptr;
    RefPtr<SystemLayer> popup;
};

TEST_F(SettingsTest, KeepsSwitchesAndTellsTheServer) {
    tap(NEWS_ALERTS);
    EXPECT_TRUE(settings()->getBool("notice"));
    EXPECT_EQ(lastRequest()["sKey"].asText() + lastRequest()["type"].asText(), "pushOnOffnotice");
    run(0.5f);
    tap(NEWS_ALERTS);
    EXPECT_FALSE(settings()->getBool("notice"));
    EXPECT_EQ(sent.size(), 2u);
    const bool hadMusic = SoundManager::isMusicOn();
    tap(MUSIC);
    EXPECT_NE(SoundManager::isMusicOn(), hadMusic);
    EXPECT_EQ(sent.size(), 2u);
}

TEST_F(SettingsTest, AsksForOneReviewAVersionBeforeThePlayerLeaves) {
    const auto answerPrompt = [this](const char* key) {
        auto* prompt = opened<ReviewPopUpLayer>();
        ASSERT_TRUE(prompt);
        handleBackKey();
        tap(findText(prompt, text(key)));
        run(0.1f);
    };
    tapText("0127");
    answerPrompt("0824");
    EXPECT_FALSE(opened<ReviewPopUpLayer>());
    EXPECT_TRUE(popup->isRunning());
    run(1);
    EXPECT_TRUE(isInVillage());

    // While the music fades nothing else can be done.
    tap(findText(popup, text("0127")));
    run(0.05f);
    EXPECT_FALSE(opened<ReviewPopUpLayer>());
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
    tapText("0129");
    answerQuestion(Alert::BUTTON_1);
    EXPECT_EQ(settings()->getText("st"), "token");
    tapText("0129");
    answerQuestion(Alert::BUTTON_2);
    EXPECT_EQ(settings()->getText("st"), "");
    EXPECT_EQ(settings()->getInt("serverNo"), 1);
}

TEST_F(SettingsTest, ForgetsServerAndLanguageToChooseAnew) {
    settings()->setText("st", "token");
    settings()->setInt("serverNo", 1);
    settings()->setInt("defulatDataVer", 7);
    tapText("0798");
    answerQuestion(Alert::BUTTON_2);
    EXPECT_EQ(settings()->getText("st"), "");
    EXPECT_EQ(settings()->getInt("serverNo"), -1);
    EXPECT_EQ(settings()->getInt("langNo"), -1);
    EXPECT_EQ(settings()->getInt("defulatDataVer"), 0);
}

TEST_F(SettingsTest, ComesBackWhenTheNewsAreClosed) {
    tap(NEWS);
    ASSERT_TRUE(opened<NoticeLayer>());
    EXPECT_FALSE(popup->isVisible());
    receive(R"({"mKey": "common", "sKey": "getNoticeList", "result": 1, "noticeList": [{"r_subject": "one"}]})");
    handleBackKey();
    EXPECT_FALSE(opened<NoticeLayer>());
    EXPECT_TRUE(popup->isVisible());

    tapText("0702");
    EXPECT_EQ(lastRequest()["sKey"].asText(), "getRecommendInfo");
    receive(R"({"mKey": "common", "sKey": "getRecommendInfo", "result": 0, "msg": "?"})");
    EXPECT_FALSE(opened<ShareCodeLayer>());
    receive(R"({"mKey": "common", "sKey": "getRecommendInfo", "result": 1})");
    EXPECT_TRUE(opened<ShareCodeLayer>());
}

}  // namespace
}  // namespace game
