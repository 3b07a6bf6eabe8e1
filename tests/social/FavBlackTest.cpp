#include "core/Texts.h"
#include "social/FavBlackLayer.h"
#include "support/FindText.h"
#include "support/game/GameTest.h"
#include "toolkit/Alert.h"
#include "toolkit/BackKey.h"

namespace game {
namespace {

class FavBlackTest : public GameTest {
protected:
    static constexpr Vec2 BLACK_LIST{170, 259};
    static constexpr Vec2 FIRST_REMOVE{349, 218};

    void SetUp() override {
        GameTest::SetUp();
        root = show(EmptyScreen::create());
        popup = FavBlackLayer::create([this] { ++closed; });
        root->addChild(popup);
        run(1);
    }
    static void answerList(int type, const std::string& people) {
        receive(R"({"mKey": "common", "sKey": "getFavList", "result": 1, "type": )" + std::to_string(type) +
                R"(, "favList": [)" + people + "]}");
    }
    bool canRead(const std::string& words) const { return findText(popup, words) != nullptr; }
    void removeFirst(int button) const {
        tap(FIRST_REMOVE);
        run(1);
        Alert* question = root->findChild<Alert>();
        ASSERT_TRUE(question);
        tap(question->findChild<NinePatch>()->findChild(button));
        run(0.5f);
    }

    Screen* root = nullptr;
    RefPtr<FavBlackLayer> popup;
    int closed = 0;
};

TEST_F(FavBlackTest, RemovesWhomTheServerHasRemoved) {
    EXPECT_EQ(lastRequest()["type"].asInt(), 2);
    answerList(2, R"({"c_no": 5, "c_name": "one"}, {"c_no": 6, "c_name": "two"})");
    sent.clear();
    removeFirst(Alert::BUTTON_1);
    EXPECT_TRUE(sent.empty());
    removeFirst(Alert::BUTTON_2);
    EXPECT_EQ(lastRequest()["sKey"].asText() + lastRequest()["favCNo"].asText(), "deleteFavCharacter6");
    EXPECT_TRUE(canRead("two"));
    receive(R"({"mKey": "common", "sKey": "deleteFavCharacter", "result": 1, "favCNo": 6, "msg": "gone"})");
    EXPECT_FALSE(canRead("two"));
    EXPECT_TRUE(canRead("one"));
    handleBackKey();
    EXPECT_EQ(closed, 1);
}

TEST_F(FavBlackTest, ShowsTheListThatWasAskedForLast) {
    tap(BLACK_LIST);
    EXPECT_EQ(lastRequest()["type"].asInt(), 4);
    answerList(2, R"({"c_no": 5, "c_name": "friend"})");
    EXPECT_FALSE(canRead("friend"));
    answerList(4, R"({"c_no": 7, "c_name": "foe", "is_online": 1})");
    EXPECT_TRUE(canRead("foe"));
    EXPECT_FALSE(canRead("ONLINE"));
    removeFirst(Alert::BUTTON_2);
    EXPECT_EQ(lastRequest()["sKey"].asText() + lastRequest()["blackCNo"].asText(), "deleteBlackCharacter7");
    receive(R"({"mKey": "common", "sKey": "deleteBlackCharacter", "result": 1, "blackCNo": 7, "msg": "gone"})");
    EXPECT_TRUE(canRead(text("0736")));
}

}  // namespace
}  // namespace game
