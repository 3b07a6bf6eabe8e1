/*
 * Gives one spelling to the keys by which messages are told apart. The text must match the
 * server's letter for letter, odd capitals included, while a constant's own name is free to
 * change. These are plain character pointers, so == between two of them compares addresses; one
 * side has to be a std::string or a std::string_view.
 */
#pragma once

namespace game {

// The "sKey" of what the server says by itself; a battle's go both ways. Requests have theirs beside their functions, in
// `network/`.
inline constexpr const char* KEY_SERVER_TIME = "serverTime";
inline constexpr const char* KEY_ENTER_ROOM_OF_OTHER_USER = "enterRoomOfOtherUser";
inline constexpr const char* KEY_EXIT_ROOM_OF_OTHER_USER = "exitRoomOfOtherUser";
inline constexpr const char* KEY_CHANGE_FATIGUE = "changeFatigue";
inline constexpr const char* KEY_UPDATE_GUILD_PEOPLE = "updateGuildPeople";
inline constexpr const char* KEY_ENTER_CHAT_OF_OTHER_USER = "enterChatOfOtherUser";
inline constexpr const char* KEY_EXIT_CHAT_OF_OTHER_USER = "exitChatOfOtherUser";
inline constexpr const char* KEY_INVITE_FROM_ROOM = "inviteFromRoom";
inline constexpr const char* KEY_INVITE_OF_OTHER_USER = "inviteOfOtherUser";
inline constexpr const char* KEY_INVITE_TIME_OUT = "inviteTimeOut";
inline constexpr const char* KEY_ACHIEVEMENT_COMPLETE = "achievementComplete";
inline constexpr const char* KEY_ACCEPT_GUILD_CHARACTER = "acceptGuildCharacter";
inline constexpr const char* KEY_EXILE_GUILD_MY_CHARACTER = "exileGuildMyCharacter";
inline constexpr const char* KEY_CHANGED_GUILD_NOTICE = "changedGuildNotice";
inline constexpr const char* KEY_CHANGED_GUILD_PERMISSION = "changedGuildPermission";
inline constexpr const char* KEY_REJECT_GUILD_CHARACTER = "rejectGuildCharacter";
inline constexpr const char* KEY_CHANGE_TODAY_CHALLENGE = "changeTodayChallenge";
inline constexpr const char* KEY_BAN_PLAYER = "banPlayer";
// The capital C belongs to the key as it is sent.
inline constexpr const char* KEY_DIS_CONNECT_FOR_BATTLE = "disConnectForBattle";
inline constexpr const char* KEY_BROADCAST_FOR_BATTLE = "broadcastForBattle";
// What happens in the battle is told by its "type", whose codes are in RelayTypes.h: "1" is a unit
// that walks.
inline constexpr const char* KEY_BFB = "bfb";
// Not the same key as "getBattleDetail", under which bench/start.cpp hands over the battle.
inline constexpr const char* KEY_RESPONSE_BATTLE_DETAIL = "responseBattleDetail";
inline constexpr const char* KEY_RECONNECT_OTHER_USER = "reconnectOtherUser";
inline constexpr const char* KEY_ADD_QUICK_USER = "addQuickUser";
inline constexpr const char* KEY_REQ_UPDATE_DATA = "reqUpdateData";
// The key begins with "exit", which the constant's name leaves out.
inline constexpr const char* KEY_BATTLE_ESCAPE_ALERT = "exitBattleEscapeAlert";
inline constexpr const char* KEY_JOINED_QUICK_ROOM = "joinedQuickRoom";

}  // namespace game
