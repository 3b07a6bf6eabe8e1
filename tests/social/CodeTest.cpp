/*
 * Drives two popups with taps and the back key, and plays the server's part itself: a tap leads to
 * a request, which the test inspects and then answers or refuses by its key. The popups report
 * their end through a callback that counts in `closed`. Messages are taken away with
 * closeMessage(), whose result also tells whether one had come up.
 */
#include "engine/control/EditBox.h"
#include "social/RecommenderLayer.h"
#include "social/ShareCodeLayer.h"
#include "support/game/EmptyScreenTest.h"
#include "toolkit/Alert.h"
#include "toolkit/BackKey.h"

namespace game {
namespace {

// With the screen on which the popups, their questions and messages show.
class CodeTest : public EmptyScreenTest {
protected:
    // False when there was none.
    bool closeMessage() const {
        // At most one Alert goes per call, so the result speaks of a single message.
        Alert* alert = root->findChild<Alert>();
        if (alert) alert->removeFromParent();
        return alert != nullptr;
    }
};

class RecommenderTest : public CodeTest {
protected:
    static constexpr Vec2 SUBMIT{240, 120};

    void SetUp() override {
        CodeTest::SetUp();
        popup = open(RecommenderLayer::create("MYCODE", [this] { ++closed; }));
    }
    void submit(const std::string& code) const {
        // The text goes straight into the box, without typing.
        popup->findChild<NinePatch>()->findChild<EditBox>()->setText(code);
        run(0.5f);
        tap(SUBMIT);
    }

    RefPtr<RecommenderLayer> popup;
    int closed = 0;
};

TEST_F(RecommenderTest, SendsACodeOnceAndLetsThePlayerCorrectIt) {
    // None of these may reach the server: nothing, a space, a hyphen, and the player's own code as
    // given to create().
    for (const char* wrong : {"", "two words", "a-b", "MYCODE"}) {
        submit(wrong);
        EXPECT_TRUE(sent.empty()) << wrong;
    }
    submit("FRIEND7");
    // The first request is still unanswered here, so the second tap must add nothing.
    submit("FRIEND7");
    ASSERT_EQ(sent.size(), 1u);
    EXPECT_EQ(lastRequest()["userCode"].asText(), "FRIEND7");

    // A refusal leaves the popup open for another code; only the answer to FRIEND8 closes it and
    // calls back.
    refuse("recommenderWrite");
    EXPECT_TRUE(closeMessage());
    submit("FRIEND8");
    EXPECT_EQ(lastRequest()["userCode"].asText(), "FRIEND8");
    EXPECT_EQ(closed, 0);
    answer("recommenderWrite");
    EXPECT_EQ(closed, 1);
    EXPECT_FALSE(popup->isRunning());
    EXPECT_TRUE(closeMessage());
}

TEST_F(RecommenderTest, AsksBeforeItIsDeclined) {
    // The back key only raises a question. The request goes out after confirm(), and the popup
    // closes without waiting for a reply.
    handleBackKey();
    run(1);
    EXPECT_TRUE(sent.empty());
    confirm();
    EXPECT_EQ(lastRequest()["isCancel"].asInt(), 1);
    EXPECT_EQ(closed, 1);
    EXPECT_FALSE(popup->isRunning());
}

TEST_F(CodeTest, ChangesAndSharesWhatTheServerHasAgreedTo) {
    // Of the first friend; it stands beside the name.
    constexpr Vec2 STAR{297, 237};
    constexpr Vec2 SHARE{366, 86};
    int closed = 0;
    auto* popup = open(ShareCodeLayer::create(ServerMessage(R"({"rewardList": [{"i_no": 1, "recommend_max": 3}],
        "userList": [{"c_no": 6, "c_name": "two"}, {"c_no": 5, "c_name": "one", "c_level": 31}]})"),
                                              [&closed] { ++closed; }));
    // Joins the request's key and its number, so that one comparison checks both, as in
    // "addFavCharacter5".
    const auto pressStar = [&] {
        run(0.5f);
        tap(STAR);
        return lastKey() + lastRequest()["favCNo"].asText();
    };
    constexpr const char* FIRST_FRIEND = R"({"favCNo": 5, "msg": "done"})";
    EXPECT_EQ(pressStar(), "addFavCharacter5");
    refuse("addFavCharacter");
    EXPECT_TRUE(closeMessage());
    // Still "add": the refusal has not turned the star. It turns once an answer comes, so the next
    // press deletes.
    EXPECT_EQ(pressStar(), "addFavCharacter5");
    answer("addFavCharacter", FIRST_FRIEND);
    EXPECT_TRUE(closeMessage());
    EXPECT_EQ(pressStar(), "deleteFavCharacter5");
    answer("deleteFavCharacter", FIRST_FRIEND);
    // The same reply text brought a message after adding; after deleting it brings none.
    EXPECT_FALSE(closeMessage());
    EXPECT_EQ(pressStar(), "addFavCharacter5");
    refuse("addFavCharacter");
    EXPECT_TRUE(closeMessage());

    tap(SHARE);
    EXPECT_EQ(lastKey(), "shareCode");
    answer("shareCode");
    EXPECT_TRUE(popup->isRunning());
    handleBackKey();
    EXPECT_EQ(closed, 1);
}

}  // namespace
}  // namespace game
