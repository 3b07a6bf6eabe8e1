/*
 * Remembers which week is on show between a request and its answer, together with the box and the
 * ranking that each new answer refills.
 */
#pragma once

#include "records/ClearTeam.h"
#include "records/Ranking.h"
#include "toolkit/ListPage.h"

namespace game {

class WeekBox;

// The fastest teams in the challenge dungeon, week by week.
class WeeklyRecordLayer : public ListPage {
public:
    static WeeklyRecordLayer* create() { return make<WeeklyRecordLayer>(); }

    void onNetworkCallback(const ServerMessage& message) override;

protected:
    void build() override;
    void ask() override;

private:
    void turn(int weeks);
    void onRecords(const ServerMessage& message);
    void onRefused(const ServerMessage& message);
    void showWeek(const Dungeon& dungeon, const ServerMessage& message);

    // From 0, the current week, to 7; turn refuses steps beyond either end.
    int _weeksAgo = 0;
    WeekBox* _week = nullptr;
    Ranking<ClearTeam> _ranking;
};

}  // namespace game
