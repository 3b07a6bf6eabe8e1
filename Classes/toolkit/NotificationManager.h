#pragma once

#include <deque>
#include <string>

#include "lib/Game.h"

namespace game {

struct NotificationMessage {
    std::string type = "NORMAL";  // or "DAILY", "COMMON", "JOB", "HIDDEN", "EVENT"
    std::string msg;
};

// Banners that slide in from the top edge, one after the other, above every scene and across their changes.
class NotificationManager {
public:
    static NotificationManager* getInstance();

    void addMessage(NotificationMessage message);
    bool isShowing() const;

private:
    NotificationManager() = default;
    void showNotificationAlert();
    void finishNotification();

    std::deque<NotificationMessage> _waiting;
};

// An ordinary banner with this text.
inline void notify(const std::string& text) {
    NotificationManager::getInstance()->addMessage({.msg = text});
}

}  // namespace game
