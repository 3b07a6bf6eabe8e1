/*
 * Tests the chat window of the whole server and the smaller panel that a place has for itself.
 * Lines come in through hear or addLine, say types and sends one through the edit box, and read
 * lists the texts that are visible. The window starts folded, flashing one line at a time, and a
 * tap on CHAT_BUTTON opens it; only then can the channel switch and the input be tapped. It is
 * made through doors().chatWindow, which openWindow sets and TearDown takes back.
 */
#include <gmock/gmock.h>

#include "core/BackKeyStack.h"
#include "core/ChatWindow.h"
#include "core/Doors.h"
#include "core/Texts.h"
#include "engine/control/EditBox.h"
#include "model/Character.h"
#include "model/Guild.h"
#include "model/Player.h"
#include "social/ChatLayer.h"
#include "social/EntireChatLayer.h"
#include "support/FindText.h"
#include "support/game/EmptyScreenTest.h"
#include "toolkit/BackKey.h"
#include "toolkit/Layout.h"

namespace game {
namespace {

using ::testing::ElementsAre;
using ::testing::IsEmpty;

class ChatTest : public EmptyScreenTest {
protected:
    ChatTest() : EmptyScreenTest(ScreenRole::Village) {}

    // Places on the stage that have to match the layout of the window. SWITCH changes between the
    // public channel and that of the guild.
    static constexpr Vec2 CHAT_BUTTON{467.5f, 11.5f};
    static constexpr Vec2 SWITCH{25, 20};
    static constexpr Vec2 INPUT{200, 20};

    void SetUp() override {
        EmptyScreenTest::SetUp();
        // The guild opens the guild channel to the player. Number 5 differs from the 6 that hear
        // uses, so lines heard come from someone else.
        me = Character::create(JsonDocument::parse(R"({"c_no": 5, "c_name": "me", "g_no": 7})"));
        player().setCharacter(me);
    }

    void openWindow() {
        // The maker has to be in place before open() needs it. Lines that are already there are
        // dropped, so that read finds only those of the test.
        doors().chatWindow = EntireChatLayer::create;
        ChatWindow::open();
        chat = ChatWindow::find();
        chat->clearLines();
    }
    void TearDown() override {
        doors().chatWindow = nullptr;
        EmptyScreenTest::TearDown();
    }

    static void hear(const std::string& msgType, const std::string& msg, int cNo = 6) {
        // The text goes into the JSON as it is, so a quote or a backslash in it would break the
        // message.
        receive(makeAnswer("chatMsg", R"({"cName": "you", "cNo": )" + std::to_string(cNo) + R"(, "msgType": ")" +
                                          msgType + R"(", "msg": ")" + msg + "\"}"));
    }
    // Types a line into the box that stands there and sends it; returns what went out, or nothing.
    std::string say(const std::string& words, Vec2 box = INPUT) {
        // An older request must not pass for this line. The result is type and words in one, such
        // as "NORMAL_CHATa"; "no box" tells a box that didn't open from a line that was held back.
        sent.clear();
        tap(box);
        if (!EditBox::getOpenBox()) return "no box";
        EditBox::getOpenBox()->insertText(words);
        EditBox::getOpenBox()->pressReturn();
        return lastRequest()["msgType"].asText() + lastRequest()["msg"].asText();
    }

    // What can be read on a node, except a button's title.
    static std::vector<std::string> read(const Node* node) {
        std::vector<std::string> texts;
        // An invisible node hides everything below it, whatever its children say of themselves.
        if (!node->isVisible()) return texts;
        if (const std::string* shown = getShownText(node)) texts.push_back(*shown);
        // A control adds its own text but is not searched further, which keeps button titles out.
        if (dynamic_cast<const Control*>(node)) return texts;
        for (const auto& child : node->getChildren())
            for (std::string& text : read(child)) texts.push_back(std::move(text));
        return texts;
    }

    // Keeps the character alive even when the player gets another one.
    RefPtr<Character> me;
    // Null until openWindow; tests of a panel alone leave it so.
    ChatWindow* chat = nullptr;
};

TEST_F(ChatTest, FlashesEachLineWhileFolded) {
    openWindow();
    hear("NORMAL_CHAT", "hello");
    EXPECT_THAT(read(chat), ElementsAre("you: hello"));
    hear("GUILD_SYSTEM", std::string(50, 'x'));
    // Folded, a line is cut after 40 characters and gets two dots: of 50 letters, 40 remain.
    EXPECT_THAT(read(chat), ElementsAre(std::string(40, 'x') + ".."));
    // Of a script whose characters are of another length.
    hear("NORMAL_SYSTEM", "é" + std::string(38, 'x') + "ééééé");
    // "\xC3" is the first of the two bytes of "é". A dot right behind it would mean that the cut
    // went through the letter.
    EXPECT_EQ(read(chat).front().find("\xC3."), std::string::npos);
    run(3);
    EXPECT_THAT(read(chat), IsEmpty());

    chat->setAllVisible(false);
    hear("NORMAL_CHAT", "unseen");
    EXPECT_THAT(read(chat), IsEmpty());
    chat->updateView(2);
    EXPECT_THAT(read(chat), IsEmpty()) << "another screen covers it";
    chat->setAllVisible(true);
    // Three lines of two texts each: "hello", the one with accents and "unseen", which was kept
    // although it never flashed.
    EXPECT_EQ(read(chat).size(), 6u) << "names and texts of all lines but the guild's";
}

TEST_F(ChatTest, SortsLinesByWhoMayReadThem) {
    openWindow();
    tap(CHAT_BUTTON);
    const std::string types[] = {"NORMAL_SYSTEM_ADMIN",
                                 "NORMAL_SYSTEM",
                                 "NORMAL_SYSTEM_ADVERTISE",
                                 "GUILD_SYSTEM",
                                 "NORMAL_CHAT",
                                 "GUILD_CHAT",
                                 "NORMAL",
                                 "?"};
    for (const std::string& type : types) hear(type, type);
    // Has no "cName", and no line comes of it.
    receive(makeAnswer("chatMsg", R"({"cNo": 6, "msgType": "NORMAL_CHAT", "msg": "?"})"));
    // The newest line comes first, and "# " marks those of the system. The advertisement belongs
    // to the public channel only; "NORMAL" and the unknown type appear in neither.
    EXPECT_THAT(read(chat),
                ElementsAre("you:", "NORMAL_CHAT", "# you:", types[2], "# you:", types[1], "# you:", types[0]));
    EXPECT_EQ(say("a"), "NORMAL_CHATa");

    tap(SWITCH);
    EXPECT_THAT(read(chat),
                ElementsAre("you:", "GUILD_CHAT", "# you:", types[3], "# you:", types[1], "# you:", types[0]));
    EXPECT_EQ(say("b"), "GUILD_CHATb");
    chat->showPublicChannel();
    me->setGuild(nullptr);
    // Two lines have just been sent; the pause keeps the third from being refused as flooding.
    run(5);
    tap(SWITCH);
    // Without a guild the switch leads nowhere: a notice appears and the next line still goes to
    // the public channel.
    EXPECT_EQ(read(chat)[1], text("0124"));
    EXPECT_EQ(say("c"), "NORMAL_CHATc");
}

TEST_F(ChatTest, GivesALongAnnouncementFurtherLines) {
    openWindow();
    tap(CHAT_BUTTON);
    hear("NORMAL_SYSTEM", "before");
    std::string announcement = "Maintenance";
    for (int i = 0; i < 20; ++i) announcement += " begins soon";
    hear("NORMAL_SYSTEM", announcement);
    hear("NORMAL_SYSTEM", "after");
    run(0.1f);
    const Rect words = getStageRect(findText(chat, announcement));
    const Rect before = getStageRect(findText(chat, "before"));
    EXPECT_GE(words.size.height, 1.9f * before.size.height) << "two lines of the usual size";
    EXPECT_LE(words.maxX(), chat->getWidth());
    // Heights count upwards and newer lines stand lower, so the announcement must end below
    // "before" and begin above "after". One unit is allowed for rounding.
    EXPECT_LE(words.maxY(), before.minY() + 1);
    EXPECT_GE(words.minY(), getStageRect(findText(chat, "after")).maxY() - 1);
}

TEST_F(ChatTest, BeginsAnewForTheNextCharacter) {
    openWindow();
    tap(CHAT_BUTTON);
    tap(SWITCH);
    tap(INPUT);
    ASSERT_TRUE(EditBox::getOpenBox());
    EditBox::getOpenBox()->insertText("half a ");
    // Drops not just the lines but also the half-written text and the chosen channel: "word" goes
    // out alone, and publicly.
    ChatWindow::forgetLines();
    EXPECT_EQ(say("word"), "NORMAL_CHATword");
}

TEST_F(ChatTest, KeepsWhatCantLeaveNow) {
    openWindow();
    tap(CHAT_BUTTON);
    network()->setConnected(false);
    // The line can't be sent, so it stays in the box and the next words are added to it.
    EXPECT_EQ(say("wait "), "");
    network()->setConnected(true);
    EXPECT_EQ(say("for me"), "NORMAL_CHATwait for me");
}

TEST_F(ChatTest, LeavesTheGuildWithThePlayer) {
    openWindow();
    tap(CHAT_BUTTON);
    tap(SWITCH);
    announce("exileGuildMyCharacter");
    EXPECT_EQ(say("a"), "NORMAL_CHATa");

    // What was begun for the guild reaches nobody else by itself.
    me->setGuild(Guild::create(JsonDocument::parse(R"({"g_no": 7})")));
    run(1);
    tap(SWITCH);
    tap(INPUT);
    ASSERT_TRUE(EditBox::getOpenBox());
    EditBox::getOpenBox()->insertText("b");
    announce("exileGuildMyCharacter");
    // The first return sends nothing and shows the notice instead. The "b" stays in the box, and
    // only a second return gives it to the public channel.
    EXPECT_EQ(say(""), "");
    EXPECT_EQ(read(chat)[1], text("0124"));
    EXPECT_EQ(say(""), "NORMAL_CHATb");
}

TEST_F(ChatTest, GivesNewTipsOnlyToThoseWhoTalk) {
    openWindow();
    tap(CHAT_BUTTON);
    std::string last;
    for (int i = 0; i < 8; ++i) {
        hear("NORMAL_CHAT", "hello");
        // Just over ten minutes after somebody spoke, one tip has come. Newest first, its text is
        // at 1 and the "hello" before it at 3; a second tip would push that further back. Each tip
        // must differ from the one before.
        run(601);
        const std::vector<std::string> lines = read(chat);
        ASSERT_GE(lines.size(), 4u);
        EXPECT_EQ(lines[3], "hello") << "one tip is enough";
        EXPECT_NE(lines[1], last);
        last = lines[1];
    }
}

TEST_F(ChatTest, KeepsPlayersFromFlooding) {
    openWindow();
    tap(CHAT_BUTTON);
    // An empty line is neither sent nor answered with a refusal.
    EXPECT_EQ(say(""), "");
    EXPECT_THAT(read(chat), IsEmpty());
    const struct {
        const char* words;
        float pause;  // before them
        bool isSent;
    } cases[] = {
        {"a", 0, true}, {"a", 3, true},  {"b", 1, false}, {"c", 1.5f, true},
        {"c", 5, true}, {"c", 6, false}, {"d", 0, true},
    };
    // The pauses add up. "b" comes 4 seconds after the first "a" and is refused as the third line
    // in a short time; "c", at 5.5 seconds, passes. The third "c" in a row is refused despite 6
    // seconds of waiting, while "d" passes right after it, so repeating is held back separately.
    for (const auto& [words, pause, isSent] : cases) {
        run(pause);
        const size_t lines = read(chat).size();
        EXPECT_EQ(!say(words).empty(), isSent) << words;
        // A refusal adds a name and a text, hence 2. A line that was sent appears only when the
        // server returns it.
        EXPECT_EQ(read(chat).size(), lines + (isSent ? 0 : 2)) << "only a refusal shows at once";
    }
}

TEST_F(ChatTest, TheBackKeyFoldsIt) {
    openWindow();
    tap(CHAT_BUTTON);
    tap(INPUT);
    EXPECT_EQ(backKeyStack().getTop(), chat);
    // The window and its place on the stack outlast a change of scene. The back key then closes
    // the edit box too, and the next line flashes as it does in a folded window.
    showScene(Scene::create());
    handleBackKey();
    EXPECT_EQ(backKeyStack().getTop(), nullptr);
    EXPECT_FALSE(EditBox::getOpenBox());
    hear("NORMAL_CHAT", "hello");
    EXPECT_THAT(read(chat), ElementsAre("you: hello"));
}

TEST_F(ChatTest, ForgetsTheOldestLines) {
    ChatHistory history;
    for (int i = 0; i < 102; ++i) history.add({.cNo = i});
    // 101 lines are kept, with the newest at 0. Of the numbers 0 to 101, only the first one added
    // is gone.
    EXPECT_EQ(history.size(), 101);
    EXPECT_EQ(history[0].cNo, 101);
    EXPECT_EQ(history[100].cNo, 1);
}

TEST_F(ChatTest, ShowsWhatItsOwnGameAdds) {
    openWindow();
    auto* window = dynamic_cast<EntireChatLayer*>(chat);
    window->addLine({.cNo = 6, .name = "you", .msgType = "GUILD_CHAT", .msg = "hello"});
    EXPECT_THAT(read(chat), ElementsAre("you: hello"));

    ChatLayer* panel = ChatLayer::create({.size = {192, 264}, .maxLines = 2, .font = FONT_BOLD, .fontSize = 12});
    root->addChild(panel);
    // What the server sends of this kind, the window of the whole server shows.
    for (const char* words : {"a", "b", "c"}) panel->addLine(ChatLine::fromSystem("GUILD_SYSTEM", words));
    EXPECT_THAT(read(panel), ElementsAre("SYSTEM", "c", "SYSTEM", "b"));
}

TEST_F(ChatTest, APlaceHasAChatOfItsOwn) {
    // The middle of the input across the panel's width of 192.
    constexpr Vec2 box{96, 25};
    ChatLayer* panel = ChatLayer::create({.size = {192, 264}});
    root->addChild(panel);
    for (const char* type : {"NORMAL_CHAT", "GUILD_SYSTEM", "NORMAL_SYSTEM_ADMIN", "?"}) hear(type, "elsewhere");
    // From the server the panel takes only "NORMAL", the type that the big window leaves out.
    EXPECT_THAT(read(panel), IsEmpty());
    hear("NORMAL", "hello");
    panel->addSystemLine("notice");
    EXPECT_THAT(read(panel), ElementsAre("SYSTEM", "notice", "you", "> hello"));
    panel->setTakesMessages(false);
    hear("NORMAL", "late");
    EXPECT_EQ(read(panel).size(), 4u);

    // Closing the panel to incoming messages doesn't stop the player from sending.
    EXPECT_EQ(say("a", box), "NORMALa");
    tap(box);
    EditBox* input = EditBox::getOpenBox();
    input->insertText("b");
    panel->setAllTouchEnabled(false);
    sent.clear();
    // The box was opened before touch was turned off, so return still reaches it. The text is then
    // thrown away, not sent and not kept for later.
    input->pressReturn();
    EXPECT_THAT(sent, IsEmpty());
    EXPECT_EQ(input->getText(), "");
}

}  // namespace
}  // namespace game
