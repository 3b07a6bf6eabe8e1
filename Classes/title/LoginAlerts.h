#pragma once

namespace game {

// The login's alerts; all but the guest's and the form's end the login.
enum LoginAlert {
    ALERT_GUEST = 400,
    ALERT_GAME_SERVER = 1000,
    ALERT_ACCOUNT = 2000,
    ALERT_FORM = 3000,
    ALERT_BANNED = 6666,
};

}  // namespace game
