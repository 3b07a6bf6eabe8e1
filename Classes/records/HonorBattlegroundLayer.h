#pragma once

#include <string>

#include "model/Character.h"
#include "records/Ranking.h"
#include "toolkit/ListPage.h"

namespace game {

class TabBar;
class WeekBox;

// Who has earned the most honor on the altar this week or last week: from the top, or around the player's own place.
class HonorBattlegroundLayer : public ListPage {
public:
    static HonorBattlegroundLayer* create() { return make<HonorBattlegroundLayer>(); }

    void onNetworkCallback(const ServerMessage& message) override;

protected:
    void build() override;
    void ask() override;

private:
    // Which of the four lists.
    struct Choice {
        bool isTop = true;
        bool isThisWeek = true;
    };
    struct Entry {
        RefPtr<Character> character;
        int honor = 0;
    };

    std::string getType() const;
    void askForPage();
    void choose(Choice choice);
    void turn(int weeks);
    void onRanking(const ServerMessage& message);
    void onNobody(const ServerMessage& message);
    void onRefused(const ServerMessage& message);
    void goBack();
    void showWeek(const JsonView& reward);
    void makeRanking();
    void scrollToMe();

    Choice _choice;
    Choice _shown;  // to return to when the chosen list is empty
    int _limit = 0;
    WeekBox* _week = nullptr;
    TabBar* _tabs = nullptr;
    ListView* _rows = nullptr;
    Ranking<Entry> _ranking;
};

}  // namespace game
