#include "core/Texts.h"
#include "model/Character.h"
#include "model/Player.h"
#include "social/PostDetailPopup.h"
#include "social/PostLayer.h"
#include "support/FindText.h"
#include "support/game/GameTest.h"
#include "toolkit/Alert.h"

namespace game {
namespace {

class MailTest : public GameTest {
protected:
    void SetUp() override {
        GameTest::SetUp();
        root = show(EmptyScreen::create());
        root->addChild(PostLayer::create());
        run(0.1f);
    }
    void TearDown() override {
        player().setUnreadPostCount(0);
        GameTest::TearDown();
    }
    static void answer(const std::string& key, const std::string& more, int result = 1) {
        receive(R"({"mKey": "post", "sKey": ")" + key + R"(", "result": )" + std::to_string(result) +
                R"(, "msg": "no", )" + more + "}");
        run(0.1f);
    }
    // Unread letters of these numbers, the first one on top; each is a delivery from "sender" and its number.
    static void answerList(int first, int last) {
        std::string list;
        for (int no = first; no >= last; --no)
            list += (list.empty() ? "" : ", ") + (R"({"r_no": )" + std::to_string(no) + R"(, "sender": "sender)" +
                                                  std::to_string(no) + R"(.", "title": "hello\nyou#words",
                                                     "gift_item": {"type": "ITEM"}})");
        answer("getPostList", R"("newPostCount": 12, "postList": [)" + list + "]");
    }
    bool sees(const std::string& words) const { return findText(root, words) != nullptr; }
    void scrollDown() const {
        for (int i = 0; i < 10; ++i) swipe({90, 60}, {90, 200}, 2);
        run(1);
    }
    int unread() const { return player().getUnreadPostCount(); }

    Screen* root = nullptr;
};

TEST_F(MailTest, ComesInPagesAndStartsAnewWithNewMail) {
    answerList(30, 21);
    ASSERT_TRUE(sees("sender30.") && sees("hello"));
    EXPECT_EQ(findText(root, "hello")->getText(), "hello") << "the subject's first line";
    scrollDown();
    EXPECT_EQ(lastRequest()["limit"].asInt(), 20);
    answerList(21, 18);
    EXPECT_TRUE(sees("sender21."));
    scrollDown();
    EXPECT_TRUE(sees("sender18."));
    EXPECT_EQ(lastRequest()["limit"].asInt(), 20);

    receive(R"({"mKey": "notification", "sKey": "newPost", "result": 1, "addPost": 1, "msg": "mail"})");
    EXPECT_EQ(lastRequest()["limit"].asInt(), 10);
    answerList(31, 22);
    EXPECT_TRUE(sees("sender31."));
}

TEST_F(MailTest, ReadsALetterAndMarksWhatWasTaken) {
    answerList(3, 1);
    EXPECT_EQ(unread(), 12);
    tap(findText(root, "sender2."));
    EXPECT_EQ(unread(), 11);
    EXPECT_EQ(lastRequest()["rNo"].asInt(), 2);
    answer("readPost", R"("postInfo": {"r_no": 2, "title": "a#b#c", "sender": "x", "itemInfo": {"i_no": 42}})");
    EXPECT_TRUE(sees("a#b\n\nc"));
    answer("getInvenList", R"("slotCnt": 8, "invenItemList": [])");
    // A list that comes meanwhile does not change which letter it is.
    answerList(4, 1);
    run(0.6f);
    tap(findText(root, text("0007")));
    EXPECT_EQ(lastRequest()["rNo"].asInt(), 2);
    answer("receivePost", R"("itemInfo": {"i_name": "ore"})");
    EXPECT_TRUE(sees(text("0156")));
    EXPECT_FALSE(sees(text("0007")));

    // What has gone meanwhile closes the letter.
    answer("receivePost", "\"more\": 0", 0);
    EXPECT_FALSE(root->findChild<PostDetailPopup>());
}

TEST_F(MailTest, AsksAgainWhenTheConnectionIsBack) {
    answerList(2, 1);
    tap(findText(root, "sender2."));
    ASSERT_TRUE(root->findChild<PostDetailPopup>());
    receive(R"({"mKey": "common", "sKey": "updateSocketForReconnect", "result": 1})");
    EXPECT_FALSE(root->findChild<PostDetailPopup>()) << "its letter won't come any more";
    EXPECT_EQ(lastRequest()["sKey"].asText(), "getPostList");
}

TEST_F(MailTest, DeletesWhatIsRead) {
    answerList(0, 1);
    tap(findText(root, text("0026")));
    EXPECT_TRUE(sees(text("0153")));
    answerList(2, 1);
    run(0.6f);
    tap(findText(root, text("0026")));
    run(0.6f);
    ASSERT_TRUE(root->findChild<Alert>());
    tap(findText(root->findChild<Alert>(), text("0001")));
    EXPECT_EQ(lastRequest()["sKey"].asText(), "deletePost");
    answer("deletePost", "\"more\": 0");
    EXPECT_EQ(lastRequest()["sKey"].asText(), "getPostList");
    answerList(2, 2);
    EXPECT_TRUE(sees("sender2.") && !sees("sender1."));
}

}  // namespace
}  // namespace game
