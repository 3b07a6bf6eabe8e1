#pragma once

#include <string>
#include <vector>

#include "model/Item.h"
#include "toolkit/ListPage.h"

namespace game {

class TabBar;

// One tab of the achievement hall: what there is to achieve, how far the player has come, and the rewards.
class AchievementLayer : public ListPage {
public:
    // `tab` is the hall's; the first one holds the daily missions.
    static AchievementLayer* create(int tab) { return make<AchievementLayer>(tab); }
    bool init(int tab);

    void onNetworkCallback(const ServerMessage& message) override;

protected:
    void build() override;
    void ask() override;

private:
    struct Achievement {
        int no = 0;
        std::string type;
        int category = 0;
        std::string title;
        int count = 0;
        int goal = 0;
        bool isComplete = false;
        bool isReceived = false;
        std::string timeLeft;
        std::vector<RefPtr<Item>> rewards;

        static Achievement read(const JsonView& json);
    };

    void onList(const ServerMessage& message);
    void onListRefused(const ServerMessage& message);
    void onReward(const ServerMessage& message);
    void showCategory(bool keepsPlace);
    void setControlsEnabled(bool enabled);
    void claim(const Achievement& achievement);

    Node* makeRow(const Achievement& achievement, RowPlace place);
    void addRewards(Node* row, const Achievement& achievement, float left);
    // Lets the row of a claimed achievement leave the list.
    Node* slideOut(Node* row) const;

    int _tab = 1;
    int _claimedNo = 0;  // whose row is leaving
    std::vector<Achievement> _all;
    std::vector<Achievement> _shown;
    TabBar* _categories = nullptr;
    ListView* _rows = nullptr;
};

}  // namespace game
