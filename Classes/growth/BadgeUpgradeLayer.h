#pragma once

#include <functional>
#include <string>

#include "model/Currency.h"
#include "toolkit/Popup.h"

namespace engine {
class Label;
}

namespace game {

class RVKControlButton;
class WalletBox;

// Raises a badge level by level.
class BadgeUpgradeLayer : public Popup {
public:
    static constexpr int MAX_LEVEL = 20;

    // Tells at its end whether the badge has grown.
    using Closed = std::function<void(bool isUpgraded)>;

    static BadgeUpgradeLayer* create(int badgeNo, const std::string& name, Closed closed) {
        return make<BadgeUpgradeLayer>(badgeNo, name, std::move(closed));
    }
    bool init(int badgeNo, const std::string& name, Closed closed);

    void onNetworkCallback(const ServerMessage& message) override;
    void refreshWallet() override;

protected:
    void build() override;
    void ask() override;
    void onClickClose() override;

private:
    // What the next level costs and brings.
    struct Terms {
        int level = 0;
        int optionNo = 0;
        int valueNow = 0;
        int valueNext = 0;
        Currency currency = Currency::None;
        int64_t price = 0;
    };

    void showTerms();
    Node* makeColumn(int level, int value) const;
    void addUpgradeButton();
    void showPerfection();
    void onClickUpgradeBtn();
    void celebrate();

    void onTerms(const ServerMessage& message);
    void onUpgraded(const ServerMessage& message);
    void onRefused(const ServerMessage& message);

    int _badgeNo = 0;
    std::string _name;
    Closed _closed;
    Terms _terms;
    bool _isUpgraded = false;
    Label* _title = nullptr;
    Node* _badge = nullptr;
    Node* _shown = nullptr;                // what changes with the terms
    RVKControlButton* _upgrade = nullptr;  // only while there is a next level
    WalletBox* _wallet = nullptr;
};

}  // namespace game
