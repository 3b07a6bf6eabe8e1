#pragma once

#include <functional>
#include <string>

#include "toolkit/MessagePopup.h"

namespace game {

// Which accounts this device has been used with, when the server lets no further one in.
class DeviceAccountsPopup : public MessagePopup {
public:
    static DeviceAccountsPopup* create(const std::string& reason, const std::string& accounts,
                                       std::function<void()> onClose = {}) {
        return make<DeviceAccountsPopup>(reason, accounts, std::move(onClose));
    }

    // Lists the accounts, of which each stands on a line of the text.
    bool init(const std::string& reason, const std::string& accounts, std::function<void()> onClose);

protected:
    void build() override;

private:
    std::string _reason;
    std::string _accounts;
};

}  // namespace game
