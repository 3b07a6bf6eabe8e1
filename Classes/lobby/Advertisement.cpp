/*
 * Lets a room's owner post a line about the room in the chat. offer() either shows why it refuses
 * or opens a question; only the player's consent sends the line and starts the pause, which
 * getSecondsToWait() measures from _sentAt.
 */
#include "lobby/Advertisement.h"

#include "core/Texts.h"
#include "engine/base/Clock.h"
#include "lobby/Room.h"
#include "network/CommonRequests.h"
#include "network/NetworkManager.h"
#include "toolkit/Alert.h"
#include "toolkit/ShortMessages.h"

namespace game {
namespace {

constexpr int PAUSE = 180;
constexpr int SHORT_PAUSE = 40;  // on the channels of the day and of the altar
constexpr const char* CHAT_TYPE = "NORMAL_SYSTEM_ADVERTISE";

}  // namespace

Node* Advertisement::offer(Node* asker, const Room& room) {
    const Dungeon* dungeon = room.getDungeon();
    std::string refusal;
    if (!room.isMine()) {
        refusal = text("0839");
    } else if (room.getKind() == ChannelKind::Normal && !(dungeon && dungeon->hasDifficulty("HERO"))) {
        refusal = text("0776");
    } else if (const int seconds = getSecondsToWait(room); seconds > 0) {
        refusal = text("0627", seconds);
    }
    if (!refusal.empty()) {
        showError(refusal);
        return nullptr;
    }
    // Put into words before the question opens and copied into the callback, which thus has no
    // need of the room.
    const std::string words = describe(room);
    return askPlayer(asker, words + text("0374"), [this, words] {
        // The connection may have gone while the question was open. Then nothing is sent and no
        // pause begins.
        if (!NetworkManager::getInstance()->isConnected()) return;
        request::sendChatMsg(words + text("0375"), CHAT_TYPE);
        _sentAt = Clock::getMilliseconds();
    });
}

std::string Advertisement::describe(const Room& room) {
    const RoomInfo& info = room.getInfo();
    const Dungeon* dungeon = room.getDungeon();
    const std::string name = dungeon ? dungeon->getName() : "";
    const int level = dungeon ? dungeon->getRequiredLevel() : 0;
    switch (room.getKind()) {
        case ChannelKind::Honor:
            return text("0644", info.roomName);
        case ChannelKind::Challenge:
            return text("0645", name, level, info.roomName);
        default:
            return text("0643", info.channelNo, name, level, info.roomName);
    }
}

// Zero or less means free to send. 50 seconds after a line, a normal room must wait 180 - 50 = 130
// more, while another kind gets 40 - 50 = -10. All kinds share the one _sentAt.
int Advertisement::getSecondsToWait(const Room& room) const {
    if (_sentAt == 0) return 0;
    const int pause = room.getKind() == ChannelKind::Normal ? PAUSE : SHORT_PAUSE;
    return pause - static_cast<int>((Clock::getMilliseconds() - _sentAt) / 1000);
}

}  // namespace game
