/*
 * Sorts a server message by its module and lets it change shared state before the screens see it.
 * A plain alert ends with its error text, while every other kind goes on to the battle screens. A
 * notification runs through a table of handlers and reaches the screens by onNotification; an
 * ordinary answer goes to updatePlayer, the chat and the screens outside battle. That order
 * matters, because the later receivers may read player data that the earlier steps have just
 * corrected.
 */
#include "session/MessageRouter.h"

#include <functional>

#include "battle/unit/BattleManager.h"
#include "constants/PushKeys.h"
#include "core/ChatWindow.h"
#include "core/Screens.h"
#include "core/Texts.h"
#include "lib/JsonValues.h"
#include "model/Character.h"
#include "model/Dungeon.h"
#include "model/GameData.h"
#include "model/Guild.h"
#include "model/Me.h"
#include "model/Player.h"
#include "network/BattleRequests.h"
#include "network/BingoRequests.h"
#include "network/DungeonLobbyRequests.h"
#include "network/GuildRequests.h"
#include "network/NetworkManager.h"
#include "network/VillageRequests.h"
#include "session/PlayerUpdates.h"
#include "session/TestTimer.h"
#include "toolkit/Alert.h"
#include "toolkit/NotificationManager.h"
#include "toolkit/ShortMessages.h"

namespace game {
namespace {

// Splits the screens into two groups: routeMessage serves those outside battle and routeToBattle
// the others, so no screen receives the same message twice.
bool isOfBattle(const Screen& screen) {
    return screen.getRole() == ScreenRole::EnterBattle || screen.getRole() == ScreenRole::Battle;
}

void offer(const std::function<void(Screen&)>& call) {
    screens().forEach(call);
}

bool isRoot(ScreenRole role) {
    const Screen* root = screens().getRoot();
    return root && root->getRole() == role;
}

// --- Notifications: what they change beside the screens ---

void onAchievement(const ServerMessage& message) {
    const bool inVillage = isRoot(ScreenRole::Village);
    if (inVillage || isRoot(ScreenRole::BattleScene)) request::getBadgeInfo("achievement");
    if (inVillage && message["achievementType"].asText() == "DAILY") ++player().dailyMissionCount;
    if (message["isBadge"].asInt() == 1) player().addBadgeNotice({message["b_no"].asInt(), message["b_name"].asText()});
}

void setMyGuild(const JsonView& info) {
    // Without info the character gets a blank guild rather than none, which is how onExiled takes
    // the guild away.
    Guild* guild = Guild::create();
    if (info) guild->setJsonData(info);
    if (Character* me = myCharacter()) me->setGuild(guild);
}

void onJoinedGuild(const ServerMessage& message) {
    setMyGuild(message["guildInfo"]);
    request::getGuildPeopleForVillageMap();
    // The request gets a pointer into this value, so it has to stay alive in a local until the
    // call is over.
    const Value guild = readValue(message["guildInfo"]);
    request::updateSocketForGuild("add", &guild.map());
}

void onExiled(const ServerMessage&) {
    setMyGuild({});
    player().forgetGuildPeople();
    request::updateSocketForGuild("remove", nullptr);
}

void onGuildNotice(const ServerMessage& message) {
    const Character* me = myCharacter();
    if (me && me->getGuild()) me->getGuild()->setNotice(message["guildNotice"].asText());
}

void onTodayChallenge(const ServerMessage& message) {
    Dungeon* dungeon = Dungeon::create();
    dungeon->setJsonData(message["gameConfig"]["todayChallenge"]);
    dungeon->setChallenge(true);
    // Stored for every root screen; the requests below are for the village alone.
    gameData().getGameConfig().todayChallengeDungeon = dungeon;
    if (!isRoot(ScreenRole::Village)) return;
    // Contests begin and end with the day.
    request::getBadgeInfo("all");
    if (!screens().find(ScreenRole::Attendance)) request::getBingoInfo();
}

// The only button of the message ends the connection.
void onBan(const ServerMessage& message) {
    // Has to go out before the message appears, since its button closes the connection.
    if (isRoot(ScreenRole::BattleScene)) request::battleDisconnectAlert();
    showMessage(nullptr, message.getText() + text("0388") + text("0500") + message["end_date"].asText() + text("0516"),
                [] { NetworkManager::getInstance()->disconnect(); });
}

// Ties a push key to the change it makes. A ban isn't in the table because it skips all that
// follows the table: the post count, the screens and the notice.
struct Notification {
    std::string_view key;
    void (*apply)(const ServerMessage&);
};
constexpr Notification NOTIFICATIONS[] = {
    {KEY_ACHIEVEMENT_COMPLETE, onAchievement},      {KEY_ACCEPT_GUILD_CHARACTER, onJoinedGuild},
    {KEY_EXILE_GUILD_MY_CHARACTER, onExiled},       {KEY_CHANGED_GUILD_NOTICE, onGuildNotice},
    {KEY_CHANGE_TODAY_CHALLENGE, onTodayChallenge},
};

void onNotification(const ServerMessage& message) {
    if (message.is(KEY_BAN_PLAYER)) {
        onBan(message);
        return;
    }
    for (const auto& [key, apply] : NOTIFICATIONS)
        if (message.is(key)) apply(message);
    // Any notification can carry this field, whatever its key, so it is read outside the table.
    if (message["addPost"]) player().setUnreadPostCount(player().getUnreadPostCount() + 1);

    // The handlers have run by now, so the screens refresh from the new counts and guild.
    screens().refreshNews();
    offer([&](Screen& screen) { screen.onNotification(message); });

    // Such a push asks for the new count and shows no notice of its own.
    if (message["addFring"]) {
        request::getBadgeInfo("fring");
        return;
    }
    const bool achievement = message.is(KEY_ACHIEVEMENT_COMPLETE);
    // Achievements pass on their own type, such as "DAILY"; everything else is announced as
    // "NORMAL".
    const std::string type = achievement ? message["achievementType"].asText() : "NORMAL";
    NotificationManager::getInstance()->addMessage({.type = type, .msg = message.getText()});
}

void onTest(const ServerMessage& message) {
    constexpr int END_OF_TIMER = 79;
    if (message["value"].asInt() == END_OF_TIMER && isRoot(ScreenRole::Village)) TestTimer::end(screens().getRoot());
}

// Whether another player may join the battle that is running.
bool isQuickJoinAllowed() {
    // While the entering screen is open the answer is no, even if there is no battle data yet.
    // After that, no battle counts as yes, and a running one decides for itself.
    if (screens().find(ScreenRole::EnterBattle)) return false;
    const BattleData* battle = battleData();
    return !battle || battle->isOpenToOthers();
}

// Whoever asked for the room may have closed the page, and the others would wait for somebody who isn't there.
void leaveUnseenRoom(const ServerMessage& message) {
    const bool isEntered = message.is(KEY_ENTER_ROOM);
    // The lobby enters its new room by itself.
    const bool isCreated = message.is(KEY_CREATE_ROOM) && !screens().find(ScreenRole::DungeonLobby);
    // Only a successful answer counts, and only in the village with no room open; a refused one
    // has put nobody into a room.
    if ((isEntered || isCreated) && message.isSuccess() && isRoot(ScreenRole::Village) && !screens().isRoomOpen())
        request::exitRoom();
}

void routeToBattle(const ServerMessage& message) {
    offer([&](Screen& screen) {
        if (isOfBattle(screen)) screen.receive(message);
    });
    // This question is answered even if no battle screen is open, and the room and player numbers
    // go back as they came.
    if (message.is(KEY_CHECK_QUICK_ROOM))
        request::checkQuickRoom(isQuickJoinAllowed(), message["roomNo"].asInt(), message["targetUserNo"].asInt());
}

}  // namespace

void routeMessage(const ServerMessage& message) {
    const std::string& module = message.getModule();
    if (module == "alert" || module == "alertDisconnect") {
        // Switched off before the error is shown. Unlike a plain alert, this one still travels on
        // to the battle.
        if (module == "alertDisconnect") NetworkManager::getInstance()->setReopens(false);
        showError("<SYSTEM> " + message.getText());
        if (module == "alert") return;
    } else if (module == "notification") {
        onNotification(message);
    } else if (module == "test") {
        onTest(message);
    } else {
        // Runs before the chat and the screens, so that what they read from the player already
        // includes this answer.
        updatePlayer(message);
        if (ChatWindow* chat = ChatWindow::find()) chat->onNetworkCallback(message);
        offer([&](Screen& screen) {
            if (!isOfBattle(screen)) screen.receive(message);
        });
        // Waits until the screens have had the message: a room that one of them opens on receiving
        // it then counts as open and isn't left.
        leaveUnseenRoom(message);
    }
    routeToBattle(message);
}

}  // namespace game
