#pragma once

#include <string>
#include <vector>

#include "toolkit/ListPage.h"

namespace engine {
class Label;
}

namespace game {

// All badges: how each is earned, what it gives, and which one the character wears.
class BadgeLayer : public ListPage {
public:
    static BadgeLayer* create() { return make<BadgeLayer>(); }

    void onExit() override;
    void onNetworkCallback(const ServerMessage& message) override;
    void onNotification(const ServerMessage& message) override;

protected:
    void build() override;
    void ask() override;

private:
    struct Badge {
        int no;
        std::string name;
        std::string desc;
        bool isEarned;
        int level;
        int optionNo;
        int optionValue;
    };

    Node* makeRow(const Badge& badge, RowPlace place);
    void addBonus(Node* row, const Badge& badge) const;
    void onClickRow(const Badge& badge);
    void onClickBtn(const Badge& badge);
    void wear(int badgeNo);
    void tick(int badgeNo);
    void tickWorn();
    std::string getTickedName() const;
    void showWorn();

    void onList(const ServerMessage& message);
    void onWorn(const ServerMessage& message);
    void onNotWorn(const ServerMessage& message);
    void onGrown(const ServerMessage& message);

    std::vector<Badge> _badges;
    int _tickedNo = 0;  // the player or the server may still have to agree
    Label* _count = nullptr;
    bool _isKnown = false;
    RefPtr<Node> _upgrade;  // the popup of the badge that grows
};

}  // namespace game
