/*
 * Draws the chat, as a window over the village and as panels that stand alone. The lines come in
 * as server messages through say(), the way they would arrive in the game, and a few are added
 * directly as system lines. The village pages open the window first, choose its view where needed,
 * and only then let people talk.
 */
#include "core/ChatWindow.h"
#include "core/Doors.h"
#include "core/Texts.h"
#include "model/Character.h"
#include "model/Player.h"
#include "screens/Gallery.h"
#include "screens/GameData.h"
#include "social/ChatLayer.h"
#include "social/EntireChatLayer.h"
#include "support/FindText.h"
#include "village/VillageScene.h"

namespace game {
namespace {

// The number 5 is also the sender of 가람's lines below, which makes them the player's own.
constexpr const char* ME = R"({"c_no": 5, "c_name": "가람", "c_level": 42, "j_no": 1, "c_jobSkin": 1, "g_no": 7})";

constexpr const char* EMBLEM = R"("gNo": 7, "gEmblem": {"shape": 2, "pattern": 3, "frame": 1, "sigil": 4,
    "pColor": {"r": 60, "g": 90, "b": 200}, "fColor": {"r": 230, "g": 190, "b": 70},
    "sColor": {"r": 250, "g": 250, "b": 250}})";

// The words go into the JSON as they are, so a quote or a backslash in them must already be
// escaped. `more` can't be empty, as a comma is written before it.
void say(Gallery& gallery, int cNo, const std::string& name, const std::string& msgType, const std::string& words,
         const std::string& more = R"("gNo": 0)") {
    gallery.answer("chatMsg", R"({"cNo": )" + std::to_string(cNo) + R"(, "cName": ")" + name + R"(", "msgType": ")" +
                                  msgType + R"(", "msg": ")" + words + "\", " + more + "}");
}

ChatWindow* openVillage(Gallery& gallery) {
    // The factory is set before the window is opened, so that open() finds it in place.
    doors().chatWindow = EntireChatLayer::create;
    ChatWindow::open();
    gallery.enterVillage(ME);
    return ChatWindow::find();
}

// Mixes the public and the guild's lines, with and without an emblem, so that a view which shows
// only some of them has something to leave out.
void talk(Gallery& gallery) {
    say(gallery, 1, "운영자", "NORMAL_SYSTEM", "주말 동안 모든 던전의 경험치가 두 배! Double experience all weekend!");
    say(gallery, 6, "Moonlight", "NORMAL_CHAT", "Hi everyone :) anyone up for the mine?");
    say(gallery, 8, "하늘", "NORMAL_CHAT", "저요! 사제예요");
    say(gallery, 8, "하늘", "NORMAL_SYSTEM_ADVERTISE", "[1채널 3번 방] 버려진 광산, 사제님 모셔요!");
    say(gallery, 5, "가람", "NORMAL_CHAT", "같이 가요~", EMBLEM);
    // A long name and words without a single space, so there is no gap at which the line could
    // wrap.
    say(gallery, 9, "새벽별의수호자이자", "NORMAL_CHAT",
        "가나다라마바사아자차카타파하가나다라마바사아자차카타파하가나다라마바사아자차카", EMBLEM);
    say(gallery, 1, "GM", "NORMAL_SYSTEM",
        "The servers close for maintenance at midnight and open again at two. Please finish your battles by then, "
        "and fetch what waits for you at the post office.");
    say(gallery, 6, "길드", "GUILD_SYSTEM", "Moonlight님이 길드에 들어왔어요.");
    say(gallery, 6, "Moonlight", "GUILD_CHAT", "Thanks for having me!", EMBLEM);
    say(gallery, 5, "가람", "GUILD_CHAT", "어서 오세요!", EMBLEM);
}

const GalleryPage folded("chat_folded", [](Gallery& gallery) {
    openVillage(gallery);
    say(gallery, 6, "Moonlight", "NORMAL_CHAT", "Hi everyone :) anyone up for the abandoned mine tonight?");
    gallery.run(1);
});

const GalleryPage unfolded("chat_unfolded", [](Gallery& gallery) {
    ChatWindow* chat = openVillage(gallery);
    chat->updateView(2);
    talk(gallery);
    chat->addSystemLine(text("0123"));
    gallery.run(1);
});

const GalleryPage inGuild("chat_guild", [](Gallery& gallery) {
    ChatWindow* chat = openVillage(gallery);
    chat->updateView(2);
    talk(gallery);
    // Searches inside the chat window only, so the same words elsewhere in the village are not
    // touched.
    gallery.tap(findText(chat, text("0068")));
    gallery.run(1);
});

const GalleryPage panel("chat_panel", [](Gallery& gallery) {
    loadGameData();
    // No village is entered here, so the page provides the game data and the player's character
    // itself.
    player().setCharacter(Character::create(JsonDocument::parse(ME)));
    gallery.showLandscape();
    ChatLayer* alone = gallery.show(ChatLayer::create({.size = {192, 264}}));
    alone->setPosition(30, 28);
    ChatLayer* inRoom = gallery.show(ChatLayer::create({.size = {192, 264}, .infoHeight = 100}));
    // The panels are 192 wide and stand 220 apart, which leaves 28 between them.
    inRoom->setPosition(250, 28);
    alone->addSystemLine("가람님이 방에 들어왔어요.");
    say(gallery, 6, "Moonlight", "NORMAL", "Hello! Shall we take the long way through the northern cave today?");
    say(gallery, 5, "가람", "NORMAL", "좋아요", EMBLEM);
    // This replaces the default member, so the message carries no gNo.
    say(gallery, 8, "하늘", "SYSTEM", "던전이 바뀌었어요.", R"("changeDNo": 1)");
    say(gallery, 8, "SYSTEM", "COUNTDOWN", "3");
    gallery.run(1);
});

}  // namespace
}  // namespace game
