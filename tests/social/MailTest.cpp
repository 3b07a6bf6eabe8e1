/*
 * Tests the mailbox and the popup that shows one letter, with the test giving the server's
 * replies. answerList() serves a page of letters and sets the unread count to 12; taps then open,
 * take or delete, and the requests they cause are checked. Replies that come late, twice or after
 * a popup has gone are part of what is tested.
 */
#include "core/Texts.h"
#include "model/Player.h"
#include "social/PostDetailPopup.h"
#include "social/PostLayer.h"
#include "support/FindText.h"
#include "support/game/EmptyScreenTest.h"
#include "toolkit/Alert.h"

namespace game {
namespace {

class MailTest : public EmptyScreenTest {
protected:
    void SetUp() override {
        EmptyScreenTest::SetUp();
        root->addChild(PostLayer::create());
        run(0.1f);
    }
    void TearDown() override {
        // The player outlives the test, so the count that answerList() set has to go.
        player().setUnreadPostCount(0);
        EmptyScreenTest::TearDown();
    }
    // Unread letters of these numbers, the first one on top; each is a delivery from "sender" and its number.
    static void answerList(int first, int last) {
        std::string list;
        // Counts down and includes both ends: (3, 1) gives 3, 2, 1. With `first` below `last`, as
        // in (0, 1), the list is empty.
        for (int no = first; no >= last; --no)
            list += (list.empty() ? "" : ", ") + (R"({"r_no": )" + std::to_string(no) + R"(, "sender": "sender)" +
                                                  std::to_string(no) + R"(.", "title": "hello\nyou#words",
                                                     "gift_item": {"type": "ITEM"}})");
        answer("getPostList", R"({"newPostCount": 12, "postList": [)" + list + "]}");
    }
    void scrollDown() const {
        // The finger moves up by 140 points ten times, which brings the end of the list into
        // sight.
        for (int i = 0; i < 10; ++i) swipe({90, 60}, {90, 200}, 2);
        run(1);
    }
    int unread() const { return player().getUnreadPostCount(); }
};

TEST_F(MailTest, ComesInPagesAndStartsAnewWithNewMail) {
    answerList(30, 21);
    ASSERT_TRUE(canRead("sender30.") && canRead("hello"));
    EXPECT_EQ(*getShownText(findText(root, "hello")), "hello") << "the subject's first line";
    scrollDown();
    // Ten letters have come, and reaching their end raises the limit from 10 to 20.
    EXPECT_EQ(lastRequest()["limit"].asInt(), 20);
    // Number 21 was in the first page already. Four letters are less than a page, so the next
    // scroll leaves the limit at 20.
    answerList(21, 18);
    EXPECT_TRUE(canRead("sender21."));
    scrollDown();
    EXPECT_TRUE(canRead("sender18."));
    EXPECT_EQ(lastRequest()["limit"].asInt(), 20);

    announce("newPost", R"({"addPost": 1, "msg": "mail"})");
    EXPECT_EQ(lastRequest()["limit"].asInt(), 10);
    answerList(31, 22);
    EXPECT_TRUE(canRead("sender31."));
}

TEST_F(MailTest, ReadsALetterAndMarksWhatWasTaken) {
    answerList(3, 1);
    EXPECT_EQ(unread(), 12);
    tap(findText(root, "sender2."));
    // The count falls with the tap, before the server has answered readPost.
    EXPECT_EQ(unread(), 11);
    EXPECT_EQ(lastRequest()["rNo"].asInt(), 2);
    answer("readPost", R"({"postInfo": {"r_no": 2, "title": "a#b#c", "sender": "x", "itemInfo": {"i_no": 42}}})");
    // Only the last # parts subject and body: "a#b#c" becomes "a#b", an empty line and "c".
    EXPECT_TRUE(canRead("a#b\n\nc"));
    answer("getInvenList", R"({"slotCnt": 8, "invenItemList": []})");
    // A list that comes meanwhile does not change which letter it is.
    answerList(4, 1);
    run(0.6f);
    tap(findText(root, text("0007")));
    // Letter 2 has moved from the second row to the third. If the popup went by the row, this
    // would be 3.
    EXPECT_EQ(lastRequest()["rNo"].asInt(), 2);
    answer("receivePost", R"({"itemInfo": {"i_name": "ore"}})");
    EXPECT_TRUE(canRead(text("0156")));
    EXPECT_FALSE(canRead(text("0007")));

    // What has gone meanwhile closes the letter.
    refuse("receivePost");
    EXPECT_FALSE(root->findChild<PostDetailPopup>());
}

TEST_F(MailTest, AsksAgainWhenTheConnectionIsBack) {
    answerList(2, 1);
    tap(findText(root, "sender2."));
    ASSERT_TRUE(root->findChild<PostDetailPopup>());
    reconnect();
    EXPECT_FALSE(root->findChild<PostDetailPopup>()) << "its letter won't come any more";
    EXPECT_EQ(lastKey(), "getPostList");
}

TEST_F(MailTest, DeletesWhatIsRead) {
    // An empty list: the tap on delete gives a message at once.
    answerList(0, 1);
    tap(findText(root, text("0026")));
    EXPECT_TRUE(canRead(text("0153")));
    answerList(2, 1);
    run(0.6f);
    tap(findText(root, text("0026")));
    run(0.6f);
    ASSERT_TRUE(root->findChild<Alert>());
    // Looked for below the alert only, so that the same words elsewhere on the screen can't catch
    // the tap.
    tap(findText(root->findChild<Alert>(), text("0001")));
    EXPECT_EQ(lastKey(), "deletePost");
    answer("deletePost");
    EXPECT_EQ(lastKey(), "getPostList");
    // The letters on the screen come from the list that is fetched after the deletion, and it
    // holds just number 2.
    answerList(2, 2);
    EXPECT_TRUE(canRead("sender2.") && !canRead("sender1."));
}

TEST_F(MailTest, TheLastLetterTappedIsTheOneThatOpens) {
    answerList(3, 1);
    tap(findText(root, "sender3."));
    push("chatMsg", R"({"cNo": 1, "cName": "x", "msgType": "NORMAL_CHAT", "msg": "hi"})");
    // The popup goes while its letter is still on the way, so two readPost replies are due when
    // the next one opens. The reply for letter 3 comes first and must not take the place of letter
    // 1.
    root->findChild<PostDetailPopup>()->removeFromParent();
    run(0.2f);
    tap(findText(root, "sender1."));
    ASSERT_EQ(countSent("readPost"), 2u);
    answer("readPost", R"({"postInfo": {"r_no": 3, "title": "letter three", "sender": "x"}})");
    answer("readPost", R"({"postInfo": {"r_no": 1, "title": "letter one", "sender": "x"}})");
    EXPECT_TRUE(canRead("letter one")) << "the letter before stays open";
}

}  // namespace
}  // namespace game
