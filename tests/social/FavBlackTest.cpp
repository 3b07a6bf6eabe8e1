/*
 * Tests a layer that shows one of two lists of people and asks the server for each by type: 2 on
 * opening, 4 after a tap on the other list. A reply counts only if its type is the one asked for
 * last. A removal passes through a question and a request, and the name goes when the server has
 * answered.
 */
#include "core/Texts.h"
#include "social/FavBlackLayer.h"
#include "support/game/EmptyScreenTest.h"
#include "toolkit/Alert.h"
#include "toolkit/BackKey.h"

namespace game {
namespace {

class FavBlackTest : public EmptyScreenTest {
protected:
    static constexpr Vec2 BLACK_LIST{170, 259};
    static constexpr Vec2 FIRST_REMOVE{349, 218};

    void SetUp() override {
        EmptyScreenTest::SetUp();
        popup = FavBlackLayer::create([this] { ++closed; });
        root->addChild(popup);
        run(1);
    }
    static void answerList(int type, const std::string& people) {
        answer("getFavList", R"({"type": )" + std::to_string(type) + R"(, "favList": [)" + people + "]}");
    }
    void removeFirst(int button) const {
        // The tap brings up the question and `button` answers it: BUTTON_1 keeps the person,
        // BUTTON_2 sends the request.
        tap(FIRST_REMOVE);
        press(button);
        run(0.5f);
    }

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
    // The top row is number 6, the second in the reply, so rows do not follow the reply's order.
    EXPECT_EQ(lastKey() + lastRequest()["favCNo"].asText(), "deleteFavCharacter6");
    EXPECT_TRUE(canRead("two"));
    answer("deleteFavCharacter", R"({"favCNo": 6, "msg": "gone"})");
    EXPECT_FALSE(canRead("two"));
    EXPECT_TRUE(canRead("one"));
    handleBackKey();
    EXPECT_EQ(closed, 1);
}

TEST_F(FavBlackTest, ShowsTheListThatWasAskedForLast) {
    tap(BLACK_LIST);
    EXPECT_EQ(lastRequest()["type"].asInt(), 4);
    // A late reply to the first request, which must not fill the list now chosen.
    answerList(2, R"({"c_no": 5, "c_name": "friend"})");
    EXPECT_FALSE(canRead("friend"));
    answerList(4, R"({"c_no": 7, "c_name": "foe", "is_online": 1})");
    EXPECT_TRUE(canRead("foe"));
    // The reply says that 7 is online, but this list does not show it.
    EXPECT_FALSE(canRead("ONLINE"));
    removeFirst(Alert::BUTTON_2);
    EXPECT_EQ(lastKey() + lastRequest()["blackCNo"].asText(), "deleteBlackCharacter7");
    answer("deleteBlackCharacter", R"({"blackCNo": 7, "msg": "gone"})");
    // Number 7 was the only entry, so this text stands in an empty list.
    EXPECT_TRUE(canRead(text("0736")));
}

}  // namespace
}  // namespace game
